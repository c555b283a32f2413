using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>A rune stone that floats at the player's side, or over an enemy, and strikes all below it twice a second.</summary>
public sealed class W015_RunarFragment : Component
{
    const float BaseDamage = 200;

    PlayerCharacter player = null!;    // set by Initialize, like the driver
    Ability ability = null!;
    SceneObject? currentTarget;
    int fragmentIndex;
    float attackTimer;

    public float followDistance { get; init; } = 2.5f;
    public float followHeight { get; init; } = 2;
    public float followSpeed { get; init; } = 5;
    public float findTargetRange { get; init; } = 25;
    public ObjectTemplate? attackVfxPrefab { get; init; }
    /// <summary>Seconds from strike to strike.</summary>
    public float attackSpeed { get; init; } = 0.5f;
    public float attackRadius { get; init; } = 7;
    /// <summary>For each point of thorn.</summary>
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

    /// <summary>None: it stays with the player.</summary>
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
