using Kelvara.Core;
using Kelvara.Items;

namespace Kelvara.Player;

/// <summary>The Midguarian's passive: each level adds 1 to the coin and experience gain rates.</summary>
public sealed class PC001SpecialEffectTrigger : CharacterPassive
{
    protected override void LevelUp() => Grant(1, CharacterStatType.NORSE_COIN_GAIN_RATE, CharacterStatType.EXP_GAIN_RATE);
}

/// <summary>The Valkyrian's passive: each level adds 3 attack range.</summary>
public sealed class PC002SpecialEffectTrigger : CharacterPassive
{
    protected override void LevelUp() => Grant(3, CharacterStatType.ATTACK_RANGE);
}

/// <summary>The Follower of Mimir's passive: each level adds 2 spell damage.</summary>
public sealed class PC003SpecialEffectTrigger : CharacterPassive
{
    protected override void LevelUp() => Grant(2, CharacterStatType.SPELL_DAMAGE);
}

/// <summary>Vorundr's passive: +1 extra damage per 3 max HP, and healing herbs heal 3 more. Each level adds 3 max HP.</summary>
public sealed class PC004SpecialEffectTrigger() : ReferenceStatPassive(CharacterStatType.MAX_HP, 3, CharacterStatType.EXTRA_DAMAGE, 1)
{
    const float ADD_HEALING_AMOUNT = 3;

    public override void Initialize(PlayerData playerData)
    {
        base.Initialize(playerData);
        var herb = playerData.ItemEffects.OfType<HealOnInteractionItemEffect>().FirstOrDefault();
        herb?.AddHealingStatModifier(new(CharacterStatType.MAX_HP, StatModifierType.FLAT, ADD_HEALING_AMOUNT));
    }

    protected override void LevelUp() => Grant(3, CharacterStatType.MAX_HP);
}

/// <summary>The Norn Weaver's passive: +1 extra damage per 3 evasion. Each level adds 3 evasion.</summary>
public sealed class PC005SpecialEffectTrigger() : ReferenceStatPassive(CharacterStatType.EVASION, 3, CharacterStatType.EXTRA_DAMAGE, 1)
{
    protected override void LevelUp() => Grant(3, CharacterStatType.EVASION);
}

/// <summary>The Spectral Warden's passive: +1 extra damage per point of movement speed. Each level adds 1 movement speed, and every fifth adds 5 dash
/// range and a dash charge (at most 3).</summary>
public sealed class PC006SpecialEffectTrigger() : ReferenceStatPassive(CharacterStatType.MOVEMENT_SPEED, 1, CharacterStatType.EXTRA_DAMAGE, 1)
{
    const int LevelsPerBonus = 5, _maxDashChargeBonus = 3;

    int _dashChargeBonusCounter, _levelsSinceLastBonus;

    protected override void LevelUp()
    {
        Grant(1, CharacterStatType.MOVEMENT_SPEED);
        if (++_levelsSinceLastBonus < LevelsPerBonus) return;
        _levelsSinceLastBonus = 0;
        Grant(5, CharacterStatType.DASH_RANGE);
        if (_dashChargeBonusCounter >= _maxDashChargeBonus) return;
        _dashChargeBonusCounter++;
        Grant(1, CharacterStatType.DASH_CHARGE);
    }
}

/// <summary>The Eternal Keeper's passive: 150% of luck is added to weapon damage. Each level adds 5 luck.</summary>
public sealed class PC007SpecialEffectTrigger : CharacterPassive
{
    const float LuckAsDamagePercent = 150;

    public override void Initialize(PlayerData playerData)
    {
        base.Initialize(playerData);
        GameCore.AbilityManager.AddCharacterDamageStat(new(CharacterStatType.LUCK, StatModifierType.PERCENT, LuckAsDamagePercent));
    }

    protected override void LevelUp() => Grant(5, CharacterStatType.LUCK);
}

/// <summary>The Risen King's passive: each revival raises several stats by his
/// level (at most 30). Every fifth level grants a damage nullifier.</summary>
public sealed class PC011SpecialEffectTrigger : CharacterPassive
{
    const int LevelsPerBonus = 5, MostLevels = 30;

    /// <summary>The stats gained on each revival, per player level.</summary>
    static readonly (CharacterStatType Type, float PerLevel)[] revivalBonus =
    [
        (CharacterStatType.MAX_HP, 1), (CharacterStatType.ARMOR, 1), (CharacterStatType.EXTRA_DAMAGE, 1),
        (CharacterStatType.ATTACK_SPEED, 2), (CharacterStatType.EVASION, 2), (CharacterStatType.MOVEMENT_SPEED, 1),
    ];

    int _levelsSinceLastBonus;

    public override void TriggerSpecialEffect(SpecialEffectTriggerEvent playerEvent)
    {
        base.TriggerSpecialEffect(playerEvent);
        if (playerEvent == SpecialEffectTriggerEvent.WhenRevived) GrantRevivalBonus();
    }

    protected override void LevelUp()
    {
        if (++_levelsSinceLastBonus < LevelsPerBonus) return;
        _levelsSinceLastBonus = 0;
        Grant(1, CharacterStatType.DAMAGE_NULLIFIER);
    }

    void GrantRevivalBonus()
    {
        if (_playerData is not { } data) return;
        float level = Math.Min(data.CurrentLevel, MostLevels);
        foreach (var (type, perLevel) in revivalBonus) data.AddUnstableStat(type, perLevel * level, calWithMod: true);
        if (GameCore.Player is not { } player) return;
        foreach (var (type, perLevel) in revivalBonus) player.AddUnstableStatValue(type, perLevel * level, calWithMod: true);
    }
}

/// <summary>The Bramble Ram's passive: +100 thorns per 20 max HP, and a 10% chance when hit to gain a shield of 20% max HP (5 s cooldown). Each level
/// adds 50 thorns.</summary>
public sealed class PC018SpecialEffectTrigger() : ReferenceStatPassive(CharacterStatType.MAX_HP, 20, CharacterStatType.THORN, 100)
{
    const float SHIELD_CHANCE = 0.1f, SHIELD_PERCENT = 0.2f, SHIELD_COOLDOWN = 5;

    float _cooldownTimer;

    public override void Initialize(PlayerData playerData)
    {
        base.Initialize(playerData);
        ActionManager.OnPlayerAfterTakeDamage += MaybeShield;
        ActionManager.OnTickUpdate += CoolDown;
    }

    public override void ClearData()
    {
        ActionManager.OnPlayerAfterTakeDamage -= MaybeShield;
        ActionManager.OnTickUpdate -= CoolDown;
        base.ClearData();
    }

    protected override void LevelUp() => Grant(50, CharacterStatType.THORN);

    void CoolDown()
    {
        if (_cooldownTimer > 0) _cooldownTimer -= World.Current.Time.Delta;
    }

    void MaybeShield(DamageInfo hit, PlayerCharacter player)
    {
        if (_cooldownTimer > 0 || World.Current.Random.Value > SHIELD_CHANCE || _playerCharacter.Alive() is not { } owner) return;
        owner.IncreaseShield(SHIELD_PERCENT * owner.GetFinalStatClampedValue(CharacterStatType.MAX_HP));
        _cooldownTimer = SHIELD_COOLDOWN;
    }
}
