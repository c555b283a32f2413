using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>A rune stone that floats beside the player or over an enemy and damages the enemies around it twice a second.</summary>
public sealed class W015_RunarFragment : Component
{
    const float BaseDamage = 200;

    PlayerCharacter player = null!;    // This field and the next are set by Initialize.
    Ability ability = null!;
    SceneObject? currentTarget;
    int fragmentIndex;
    float attackTimer;

    public float followDistance { get; init; } = 2.5f;
    public float followHeight { get; init; } = 2;
    public float followSpeed { get; init; } = 5;
    public float findTargetRange { get; init; } = 25;
    public ObjectTemplate? attackVfxPrefab { get; init; }
    /// <summary>The seconds between attacks.</summary>
    public float attackSpeed { get; init; } = 0.5f;
    public float attackRadius { get; init; } = 7;
    /// <summary>The bonus damage per point of thorn.</summary>
    public float thornDamageScale { get; init; } = 0.15f;

    public void Initialize(PlayerCharacter player, int index, Ability ability)
    {
        this.player = player;
        fragmentIndex = index;
        this.ability = ability;
        currentTarget = null;
        attackTimer = 0;
    }

    protected override void OnFrame()
    {
        if (!player.IsAlive()) return;
        attackTimer += Time.Delta;
        if (attackTimer >= attackSpeed)
        {
            attackTimer -= attackSpeed;
            Strike();
            currentTarget = FindTarget();
        }

        Float();
    }

    /// <summary>Returns a random nearby enemy, or null, in which case the stone returns to the player.</summary>
    SceneObject? FindTarget()
    {
        if (!ability.IsAlive() || !ability.IsAttacking) return null;
        using var enemies = GlobalBuffers.EnemyBuffer;
        GetNearestEnemyByObject.FindNearbyEnemies(Object.Position, findTargetRange, enemies.Value);
        return enemies.Value.Count > 0 && World.Random.Pick(enemies.Value) is { isDie: false } enemy ? enemy.Object : null;
    }

    void Float()
    {
        var home = player.Object;
        float step = followSpeed * Time.Delta;
        if (currentTarget.Alive() is { } target)
        {
            Object.Position = Maths.MoveTowards(Object.Position, target.Position with { Y = home.Position.Y + followHeight }, step);
            return;
        }

        float side = fragmentIndex % 2 == 1 ? 1 : -1;
        Object.Position = Maths.MoveTowards(Object.Position, home.Position + home.Right * (followDistance * side) + Vector3.UnitY * followHeight, step);
        Object.Rotation = Maths.LookAlong(home.Forward) ?? Object.Rotation;
    }

    void Strike()
    {
        RunEffects.Show(attackVfxPrefab, Object.Position);
        float damage = player.GetFinalStatValue(CharacterStatType.THORN) * thornDamageScale + BaseDamage;
        GetNearestEnemyByObject.StrikeNearbyEnemies(Object.Position, attackRadius, new(player, damage, isWeapon: true));
    }
}
