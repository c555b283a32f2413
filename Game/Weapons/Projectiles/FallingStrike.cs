using Kelvara.Core;

namespace Kelvara.Weapons;

/// <summary>Falls from the sky when it is shown, and hurts all who stand where it lands.</summary>
public sealed class FallingStrike : Component
{
    static readonly Vector3 sky = new(-5, 15, 4);

    /// <summary>What falls; out of sight after the impact.</summary>
    public required SceneObject body { get; init; }

    /// <summary>Opens at the impact and ends the whole.</summary>
    public required AoeDamage area { get; init; }
    public float fallSeconds { get; init; } = 0.4f;
    public float radius { get; init; } = 4;
    public float baseDamage { get; init; }
    public StatModifier additionalDamageStat { get; init; }

    protected override void OnEnable()
    {
        area.Object.Active = false;
        body.Active = true;
        body.LocalPosition = sky;
        body.MoveLocalTo(default, fallSeconds).Ease(Ease.InQuad);
        After(fallSeconds, Land);
    }

    void Land()
    {
        body.Active = false;
        area.Init(radius, new(damage: baseDamage + DamageModifier.ShareOf(additionalDamageStat), isWeapon: true));
    }
}
