using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>An ice bolt that flies a short distance and pierces every enemy in its path.</summary>
public sealed class W011IceBullet : BaseBullet, IAttackAugment
{
    const float Arrived = 0.1f * 0.1f;

    public event Action<EnemyCharacter>? OnHit;

    protected override void Move() { if (Step(Arrived)) DeActiveBullet(); }

    protected override void OnHitEnemy(EnemyCharacter enemy)
    {
        if (!isMove) return;
        OnHit?.Invoke(enemy);
        ShowHit(enemy.Object);
        enemy.TakeDamage(damage);
    }

    protected override void OnHitObstruction(SceneObject obstruction)
    {
        if (!isMove) return;
        ShowHit(obstruction);
        DeActiveBullet();
    }

    protected override void OnHitPlayer(PlayerCharacter player) { }

    void ShowHit(SceneObject hit) =>
        World.Single<Drawables>().Burst("ice_hit", hit.Get<Collider>()?.ClosestPoint(Object.Position) ?? Object.Position, Object.Forward);
}

/// <summary>An orb that orbits the player, explodes when it touches an enemy and respawns after a delay.</summary>
public sealed class W011A4 : Component
{
    const string W011A4_HIT_TYPE = "W011A4_HIT_TYPE";
    const float Height = 2;

    Vector3 orbitOffset;
    PlayerCharacter? player;
    bool canOrbit = true;

    /// <summary>The orbit speed in degrees per second.</summary>
    public float orbitSpeed { get; init; } = 500;
    public float orbitRadius { get; init; } = 2;
    public float respawnTime { get; init; } = 5;

    /// <summary>The template of the explosion, which needs a <see cref="W011A4BombEffect"/> component.</summary>
    public ObjectTemplate? explosionPrefab { get; init; }
    public required Collider col { get; init; }

    /// <summary>The visible model, which is hidden until the orb respawns.</summary>
    public required SceneObject body { get; init; }

    public void Init(PlayerCharacter player, Vector3 spawnPosition)
    {
        this.player = player;
        canOrbit = true;
        Object.Position = spawnPosition;
        orbitOffset = Maths.Normalize(spawnPosition - player.Object.Position) * orbitRadius;
    }

    protected override void OnEnable() => ActionManager.OnEndChamber += Rest;
    protected override void OnDisable() => ActionManager.OnEndChamber -= Rest;

    void Rest()
    {
        canOrbit = false;
        CancelAfter(Respawn);
        Hide();
    }

    protected override void OnFrame()
    {
        if (!canOrbit || player.Alive() is not { } owner) return;
        orbitOffset = Vector3.Transform(orbitOffset, Maths.Turn(orbitSpeed * Time.Delta));
        Object.Position = Maths.Flat(owner.Object.Position) + orbitOffset + Vector3.UnitY * Height;
        if (!owner.Object.ActiveInHierarchy) Hide();
    }

    void Hide() => body.Active = col.Enabled = false;

    void Respawn()
    {
        if (!canOrbit) return;
        body.Active = col.Enabled = true;
        ActionManager.OnAttackAugmentString?.Invoke(W011.ORB_SPAWN, Object);
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Get<EnemyCharacter>() is { } enemy)
        {
            if (col.Enabled) Explode();    // Two enemies may touch the orb in the same step.
            ActionManager.OnBulletHit?.Invoke(new CharacterBulletHitArg(W011A4_HIT_TYPE, enemy));
        }
        else
        {
            other.Get<BaseObjectInteraction>()?.ActivateInteraction();
        }
    }

    void Explode()
    {
        Hide();
        After(respawnTime, Respawn);
        if (player.IsAlive()) RunEffects.Show(explosionPrefab, Object.Position, Object.Rotation)?.Require<W011A4BombEffect>().Init(player);
    }
}

/// <summary>An orb's explosion. It damages the enemies that are inside it or enter it while it lasts.</summary>
public sealed class W011A4BombEffect : Component
{
    const float GlowSeconds = 2;

    PlayerCharacter? character;

    public float baseDamage { get; init; }
    public StatModifier statModifier { get; init; }

    public void Init(PlayerCharacter player)
    {
        character = player;
        After(GlowSeconds, () => Object.Active = false);
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Get<EnemyCharacter>() is { } enemy) enemy.TakeDamage(new(character, baseDamage + DamageModifier.ShareOf(statModifier), isWeapon: true));
        else other.Get<BaseObjectInteraction>()?.ActivateInteraction();
    }
}

/// <summary>A trap that explodes after a delay, damaging and freezing nearby enemies.</summary>
public sealed class W011_FrozenTrap : Component
{
    public float detonationDelay { get; init; } = 2;
    public float explosionRadius { get; init; } = 7;
    public float baseDamage { get; init; } = 50;
    /// <summary>The bonus damage per point of spell damage.</summary>
    public float spellDamageRatio { get; init; } = 1;
    public FreezeEffectSO? freezeEffectSO { get; init; }
    public float freezeDuration { get; init; } = 2;
    public ObjectTemplate? explosionVfxPrefab { get; init; }

    protected override void OnEnable() => After(detonationDelay, Detonate);

    void Detonate()
    {
        RunEffects.Show(explosionVfxPrefab, Object.Position);
        var player = GameCore.Player;
        float damage = baseDamage + (player?.GetFinalStatValue(CharacterStatType.SPELL_DAMAGE) ?? 0) * spellDamageRatio;
        var freeze = (FreezeEffectSO?)freezeEffectSO?.CloneFresh();
        if (freeze != null) freeze.Duration = freezeDuration;
        GetNearestEnemyByObject.StrikeNearbyEnemies(Object.Position, explosionRadius, new(player, damage, isWeapon: true), freeze);
        Object.Active = false;
    }
}

/// <summary>Attaches to one enemy, slows it and damages it once a second. If the enemy dies, it jumps to another.</summary>
public sealed class W011_DemonicPulse : Component
{
    const float JumpRange = 10;

    EnemyCharacter? currentTarget;
    Routine? damageCoroutine;

    /// <summary>The duration in seconds, which is also the number of hits.</summary>
    public float duration { get; init; } = 6;
    public float damagePerSecond { get; init; } = 666;
    /// <summary>The bonus damage per point of spell damage.</summary>
    public float spellDamageMultiplier { get; init; } = 6.66f;
    public SlowEffectSO? slowEffectBase { get; init; }
    public float SlowPercentValue { get; init; } = 66;

    public void Initialize(EnemyCharacter target)
    {
        Release();
        currentTarget = target;
        Object.Require<SnapTarget>().SetUp(target.Object, Vector3.UnitY * target.characterHeight);
        ActionManager.OnKillEnemy += SeekNext;
        damageCoroutine = Run(DamageOverTime(target));
    }

    protected override void OnDisable() => Release();

    void Release()
    {
        ActionManager.OnKillEnemy -= SeekNext;
        damageCoroutine?.Stop();
    }

    IEnumerator<Wait> DamageOverTime(EnemyCharacter target)
    {
        yield return Wait.Seconds(World.Random.Range(0.3f, 0.6f));
        if (GameCore.Player is { } player && IsHeld(target))
        {
            DamageInfo hit = new(player, damagePerSecond + player.GetFinalStatValue(CharacterStatType.SPELL_DAMAGE) * spellDamageMultiplier, isWeapon: true);
            if (slowEffectBase != null) target.ApplyStatusEffect(slowEffectBase with { Duration = duration, SlowPercentValue = SlowPercentValue });
            for (float timer = duration; timer > 0 && IsHeld(target); timer--)
            {
                target.TakeDamage(hit);    // A kill stops this routine and starts a new one for the next enemy.
                yield return Wait.Seconds(1);
            }
        }

        Object.Active = false;
    }

    static bool IsHeld(EnemyCharacter target) => target.IsAlive() && !target.isDie && target.Object.ActiveInHierarchy;

    void SeekNext(DamageInfo hit, EnemyCharacter enemy)
    {
        if (enemy != currentTarget) return;
        if (FindNext(enemy) is { } next) Initialize(next);
        else Object.Active = false;
    }

    /// <summary>Returns the nearest other enemy, a random one if none is within jump range, or null if there is none.</summary>
    EnemyCharacter? FindNext(EnemyCharacter last)
    {
        var candidates = (GameCore.CurrentEnemySpawner?.GetEnemyCharacterObjectsActive() ?? []).Where(e => e != last && !e.isDie).ToArray();
        if (candidates.Length == 0) return null;
        float Distance(EnemyCharacter e) => Vector3.DistanceSquared(e.Object.Position, Object.Position);
        var nearest = candidates.MinBy(Distance)!;
        return Distance(nearest) < JumpRange * JumpRange ? nearest : World.Random.Pick(candidates);
    }
}
