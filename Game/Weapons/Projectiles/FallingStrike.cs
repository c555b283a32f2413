using Kelvara.Core;

namespace Kelvara.Weapons;

/// <summary>An object that falls from the sky when activated and deals area damage where it lands.</summary>
public sealed class FallingStrike : Component
{
    static readonly Vector3 sky = new(-5, 15, 4);

    /// <summary>The falling model, which is hidden on impact.</summary>
    public required SceneObject body { get; init; }

    /// <summary>The damage area, which starts on impact and hides the whole object when it ends.</summary>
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
