namespace Kelvara.Items;

/// <summary>Is gone in a puff. Not placed in any scene.</summary>
public sealed class MaterialEffectInteraction : BaseObjectInteraction
{
    public ParticleEffect? particle { get; init; }
    public required ModelView mesh { get; init; }
    public float dissolveTime { get; init; } = 2;
    public bool isDestroyObject { get; init; } = true;

    /// <summary>What stands in the way, when that is not part of the mesh's object.</summary>
    public Collider? supCollider { get; init; }

    public override void Activate()
    {
        collider.Enabled = mesh.Object.Active = false;
        if (supCollider != null) supCollider.Enabled = false;
        particle?.Play();
        DestroyAfter(dissolveTime, isDestroyObject);
        OnObjectInteractionActiveEvent();
    }
}
