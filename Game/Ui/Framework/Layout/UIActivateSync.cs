namespace Kelvara.Ui;

/// <summary>Switches another object on and off together with its own.</summary>
public sealed class UIActivateSync(SceneObject other) : Component
{
    protected override void OnEnable() => other.Active = true;
    protected override void OnDisable() => other.Active = false;
}
