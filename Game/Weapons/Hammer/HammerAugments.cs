using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Hammers fall from above and hit a wider area.</summary>
public sealed class W001_DropHammerAugment : BaseAugmentComponent<W001>
{
    protected override void Switch(W001 hammer, bool on) => hammer.dropHammerMode = on;
}

/// <summary>Every 16th kill gives 5 shield.</summary>
public sealed class W001_WardguardAugment : BaseAugmentComponent<W001>
{
    protected override void Switch(W001 hammer, bool on)
    {
        hammer.wardguardEnable = on;
        Listen(ref ActionManager.OnKillEnemy, hammer.OnGetKill, on);
    }
}

/// <summary>Each attack has a 20 % chance to be repeated by a twin hammer.</summary>
public sealed class W001_TrollhideAugment : BaseAugmentComponent<W001>
{
    protected override void Switch(W001 hammer, bool on) => hammer.trollhideEnable = on;
}

/// <summary>Each hit has a 50 % chance to cast chain lightning.</summary>
public sealed class W001_MjolnirAugment : BaseAugmentComponent<W001>
{
    protected override void Switch(W001 hammer, bool on)
    {
        hammer.mjolnirEnable = on;
        if (on) hammer.chainLightning = GameCore.AbilityManager.chainLightning;
    }
}

/// <summary>Each attack has a 15 % chance to stun for one second.</summary>
public sealed class W001_StunOnhitAugment : BaseAugmentComponent<W001>
{
    protected override void Switch(W001 hammer, bool on)
    {
        hammer.stunOnhitEnabled = on;
        if (on) hammer.duration = 1;
    }
}

/// <summary>Every 11th attack of a hammer adds the player's coins to its damage and gives the enemies hit a chance to drop a treasure box.</summary>
public sealed class W001_TreasureforgedAugment : BaseAugmentComponent<W001>
{
    protected override void Switch(W001 hammer, bool on) => hammer.treasureforgedEnable = on;
}

/// <summary>Every 4th attack fires an ice fang that pierces and freezes enemies.</summary>
public sealed class W001_IceFangsAugment : BaseAugmentComponent<W001>
{
    protected override void Switch(W001 hammer, bool on) => hammer.iceFangsEnable = on;
}

/// <summary>Doubles the number of hammers.</summary>
public sealed class W001_LokiAugment : BaseAugmentComponent<W001>
{
    protected override void Switch(W001 hammer, bool on)
    {
        if (on) hammer.Run(WaitForAugmentSetup(hammer));
        else hammer.RemoveHammer();
    }

    IEnumerator<Wait> WaitForAugmentSetup(W001 hammer)
    {
        while (!Ability.initAugmentDone || hammer.SlotCount == 0) yield return Wait.Frame;
        yield return Wait.Seconds(1);
        hammer.DuplicateHammer();
    }
}

/// <summary>Every 5th attack drops burning stars on random enemies in the chamber.</summary>
public sealed class W001_DragonSpiritAugment : BaseAugmentComponent<W001>
{
    const string EVENT_STARS = "Event_stars";

    int attackCounter;

    public int attackCountThreshold { get; init; } = 5;
    public int starCount { get; init; } = 10;
    public float damageBase { get; init; } = 100;
    /// <summary>The bonus damage per point of spell damage.</summary>
    public float damageRatio { get; init; } = 2;
    public ObjectTemplate? burningStarPrefab { get; init; }
    public BurnEffectSO? burnEffect { get; init; }

    protected override void Switch(W001 hammer, bool on) => Listen(ref ActionManager.OnAttack, HandleAttack, on);

    public void HandleAttack(IAttackable attacker)
    {
        if (attacker != OwningWeapon || ++attackCounter < attackCountThreshold) return;
        attackCounter = 0;
        OwningWeapon.Run(CastBurningStars());
    }

    IEnumerator<Wait> CastBurningStars()
    {
        if (GameCore.CurrentEnemySpawner?.GetRandomEnemy(starCount) is not { } enemies) yield break;
        float damage = damageBase + Player.GetFinalStatValue(CharacterStatType.SPELL_DAMAGE) * damageRatio;
        foreach (var enemy in enemies)
        {
            if (enemy.IsAlive()) DropStar(enemy, damage);
            yield return Wait.Seconds(0.1f);
        }
    }

    void DropStar(EnemyCharacter enemy, float damage)
    {
        if (RunEffects.Take(burningStarPrefab) is not { } o) return;
        if (o.Get<W001_BurningStarProjectile>() is not { } star)
        {
            Log.Error("Prefab for Burning Star is missing the W001_BurningStarProjectile script.");
            o.Active = false;
            return;
        }

        star.Initialize(enemy, damage, burnEffect);
        ActionManager.OnAttackAugmentString?.Invoke(EVENT_STARS, o);
    }
}

/// <summary>When the player takes damage, grants a shield and damages nearby enemies. Has a cooldown and works with any weapon.</summary>
public sealed class W001_RetaliationShieldAugment : BaseAugmentComponent
{
    bool onCooldown;

    public float cooldownDuration { get; init; } = 10;
    public float effectRadius { get; init; } = 9;
    /// <summary>The shield as a fraction of max HP (0.2 is 20 %).</summary>
    public float shieldPercentage { get; init; } = 0.2f;
    public float baseDamage { get; init; } = 200;
    /// <summary>The bonus damage per point of thorn.</summary>
    public float thornDamageRatio { get; init; } = 1;
    public ObjectTemplate? retaliationVfxPrefab { get; init; }

    public override void Activate() => ActionManager.OnPlayerAfterTakeDamage += HandlePlayerAttacked;
    public override void Deactivate() => ActionManager.OnPlayerAfterTakeDamage -= HandlePlayerAttacked;

    public void HandlePlayerAttacked(DamageInfo hit, PlayerCharacter player)
    {
        if (onCooldown || !player.IsAlive()) return;
        OwningWeapon.Run(CooldownCoroutine());    // ORDER: the cooldown starts first, because a dying enemy may damage the player again.
        player.IncreaseShield(player.GetFinalStatValue(CharacterStatType.MAX_HP) * shieldPercentage);
        RunEffects.Show(retaliationVfxPrefab, player.Object.Position);
        float damage = baseDamage + player.GetFinalStatValue(CharacterStatType.THORN) * thornDamageRatio;
        GetNearestEnemyByObject.StrikeNearbyEnemies(player.Object.Position, effectRadius, new(player, damage, isWeapon: true));
    }

    IEnumerator<Wait> CooldownCoroutine()
    {
        onCooldown = true;
        yield return Wait.Seconds(cooldownDuration);
        onCooldown = false;
    }
}

/// <summary>Every 30th kill grants thorn for the rest of the run, up to ten times per chamber. Works with any weapon.</summary>
public sealed class W001_ThornOnKillAugment : BaseAugmentComponent
{
    int killCount, currentStacks;
    StatModifier thornModifier;

    public int killThreshold { get; init; } = 30;
    public float thornBonus { get; init; } = 50;
    public int maxStacks { get; init; } = 10;

    public override void Initialize(BaseWeapon weapon)
    {
        base.Initialize(weapon);
        thornModifier = new(CharacterStatType.THORN, StatModifierType.FLAT, thornBonus);
    }

    public override void Activate() => ActionManager.OnKillEnemy += OnEnemyKilled;
    public override void Deactivate() => ActionManager.OnKillEnemy -= OnEnemyKilled;

    public void OnEnemyKilled(DamageInfo hit, EnemyCharacter enemy)
    {
        if (currentStacks >= maxStacks || ++killCount < killThreshold) return;
        killCount = 0;
        currentStacks++;
        AddStatForRun(thornModifier.statType, thornModifier.value);
    }
}
