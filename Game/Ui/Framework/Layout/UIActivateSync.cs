namespace Kelvara.Ui;

/// <summary>Switches another object on and off together with its own. Not placed in any scene.</summary>
public sealed class UIActivateSync(SceneObject other) : Component
{
    protected override void OnEnable() => other.Active = true;
    protected override void OnDisable() => other.Active = false;
}
