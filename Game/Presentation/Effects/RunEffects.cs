namespace Kelvara.Presentation;

/// <summary>Takes effects and projectiles from the pool of the run. Both methods return null outside a run or without a template.</summary>
public static class RunEffects
{
    /// <summary>Places a copy of the template and switches it on.</summary>
    public static SceneObject? Show(ObjectTemplate? template, Vector3 position, Quaternion? rotation = null) =>
        EffectTemplates.RunPool is { } pool ? Tools.ShowPooled(pool, template, position, rotation) : null;

    /// <summary>Returns a copy that is still switched off, for the caller to set up and activate.</summary>
    public static SceneObject? Take(ObjectTemplate? template) =>
        EffectTemplates.RunPool is { } pool ? Tools.UseObjectPooling(pool, template) : null;
}
