namespace Kelvara.Items;

/// <summary>What one level of a permanent upgrade does during a run.</summary>
public abstract class PermaStatEffect
{
    public float StatValue { get; init; }

    public abstract void Activate();
    public abstract void Deactivate();
}
