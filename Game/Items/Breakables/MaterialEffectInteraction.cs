namespace Kelvara.Items;

/// <summary>A breakable prop that disappears with a particle effect. Not placed in any scene.</summary>
public sealed class MaterialEffectInteraction : BaseObjectInteraction
{
    public ParticleEffect? particle { get; init; }
    public required ModelView mesh { get; init; }
    public float dissolveTime { get; init; } = 2;
    public bool isDestroyObject { get; init; } = true;

    /// <summary>An optional solid collider outside the mesh's object, which is disabled on the break.</summary>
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
