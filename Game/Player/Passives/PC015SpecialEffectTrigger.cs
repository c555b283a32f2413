using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Gods;

namespace Kelvara.Player;

/// <summary>The Wolfskin's passive: the dash deals extra damage and gives a speed buff, and dash fates add physical damage and dash charges. Kills
/// have a 25% chance to heal 1 HP, and each level adds 2 physical damage.</summary>
public sealed class PC015SpecialEffectTrigger : CharacterPassive
{
    const int DamagePerFate = 10, FatesPerCharge = 3;
    const float QuickSeconds = 1, DashDamagePerPoint = 3, DashKnockback = 10, HealChance = 0.25f;

    float _lastBonusDamage;
    int _lastBonusDashCharge;

    static PlayerCharacter? Player => GameCore.Player;

    public override void Initialize(PlayerData playerData)
    {
        base.Initialize(playerData);
        ActionManager.OnPlayerDashPerform += GrantSpeedBuff;
        ActionManager.OnCalculateDashDamage += BoostDashDamage;
        ActionManager.OnFateSelected += CountFates;
        ActionManager.OnKillEnemy += MaybeHeal;
    }

    public override void ClearData()
    {
        ActionManager.OnPlayerDashPerform -= GrantSpeedBuff;
        ActionManager.OnCalculateDashDamage -= BoostDashDamage;
        ActionManager.OnFateSelected -= CountFates;
        ActionManager.OnKillEnemy -= MaybeHeal;
        base.ClearData();
    }

    public override void TriggerSpecialEffect(SpecialEffectTriggerEvent playerEvent)
    {
        base.TriggerSpecialEffect(playerEvent);
        if (playerEvent == SpecialEffectTriggerEvent.WhenAddDashRelate) CountFates("");
    }

    protected override void LevelUp() => Grant(2, CharacterStatType.PHYSICAL_DAMAGE);

    /// <summary>Updates the bonuses for dash fates. They go into the player data, so they take effect from the next chamber.</summary>
    void CountFates(string fateId)
    {
        int fates = FateManager.GetFateDashCount();
        float damage = DamagePerFate * fates;
        _playerData?.AddUnstableStat(CharacterStatType.PHYSICAL_DAMAGE, damage - _lastBonusDamage, calWithMod: true);
        _lastBonusDamage = damage;

        int charges = fates / FatesPerCharge;
        if (charges <= _lastBonusDashCharge) return;
        _playerData?.AddUnstableStat(CharacterStatType.DASH_CHARGE, charges - _lastBonusDashCharge, calWithMod: true);
        _lastBonusDashCharge = charges;
    }

    static void GrantSpeedBuff(PlayerController controller) => Player?.ActiveBuff(BuffType.QuickStepII, QuickSeconds);

    /// <summary>Adds damage and knockback to a dash hit. The new hit has no attacker, so that no further bonuses are applied to it.</summary>
    static void BoostDashDamage(DashDamageInfo hit)
    {
        float physicalDamage = Player?.GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE) ?? 0;
        hit.DamageInfo = new(damage: DashDamagePerPoint * physicalDamage + hit.DamageInfo.damage, knockback: hit.DamageInfo.knockback + DashKnockback);
    }

    static void MaybeHeal(DamageInfo hit, EnemyCharacter enemy)
    {
        if (World.Current.Random.Value <= HealChance) Player?.HealCurrentHp(1);
    }
}
