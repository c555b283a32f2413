namespace Kelvara.Gods;

/// <summary>A decoy that does nothing yet. Not placed in any scene.</summary>
public sealed class TuantDummy : Component
{
    public float activeTime { get; private set; }

    public void Setup(float activeTime) => this.activeTime = activeTime;
}
