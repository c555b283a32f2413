namespace Kelvara.Presentation;

/// <summary>A lamp that lights the characters who walk into its trigger.</summary>
public sealed class CharacterLight : Component
{
    PointLight thisLight = null!;    // set in OnStart

    /// <summary>True for the chamber's main lamp.</summary>
    public bool importance { get; init; }

    protected override void OnStart() => thisLight = Object.Require<PointLight>();
    protected override void OnTriggerEnter(Collider other) => other.Get<CharacterShaderController>()?.SetLight(thisLight, importance);
    protected override void OnTriggerExit(Collider other) => other.Get<CharacterShaderController>()?.RemoveLight(thisLight, importance);
}
