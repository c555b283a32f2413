using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Presentation;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Gods;

// Frigg's fates are about luck, mana and random effects.

/// <summary>Increases all later luck gains.</summary>
public sealed class Frigg01() : StatGainAbility(LUCK);

/// <summary>Grants thorn based on the player's god skill echo chance.</summary>
public sealed class Frigg02() : StatEnhancerByOtherTypeAbility(TRAIL_ECHO, every: 5, THORN, by: 25, upgraded: 50);

/// <summary>Picking up a healing herb has a chance to fire a missile at a random enemy, which explodes and applies burn.</summary>
public sealed class Frigg03 : ItemSelectAbility
{
    const float radius = 3;

    BaseStatusEffectSO? statusEffectSO;

    public Frigg03() => hasModify = false;

    public override void AbilityStart()
    {
        base.AbilityStart();
        statusEffectSO = (Status(FateEffectType.Burn, 5) as BurnEffectSO) is { } burn ? burn with { ElapseTime = 1 } : null;
    }

    public override void Consumable(ItemConfigSO item)
    {
        if (Spawner is not { } spawner || GameCore.CurrentGameController is not { IsInGameplay: true }) return;
        if (!(Random.Value < (isUpgrade ? 0.33f : 0.25f)) || !spawner.HasEnemySpawned()) return;
        if (spawner.GetRandomEnemy() is not { } enemy || !IsLiving(enemy) || player is not { } from || !CanShow) return;

        var missile = BaseGodManager.Fly(EffectObject, from.Object, enemy.Object, new(Effects.Random.Range(-1, 1), 10, 0), new(0, 4, 0), FlightSeconds)!;
        var explosion = missile.Get<SupObject>()?.supObject;
        var last = enemy.Object.Position;
        manager.DelayAction(() => Explosion(explosion, enemy.Alive()?.Object.Position ?? last), FlightSeconds);
        Cue("Frigg03 Missile", missile);
    }

    void Explosion(ObjectTemplate? explosion, Vector3 at)
    {
        if (explosion == null) return;
        float damage = isUpgrade ? 200 + 3 * Stat(LUCK) : 100 + 2 * Stat(LUCK);
        Strike(at + new Vector3(0, 1.5f, 0), damage, radius, "Frigg03 Explode", duration: 0.3f, status: statusEffectSO, other: explosion);
    }
}

/// <summary>Using the god skill grants a regeneration buff.</summary>
public sealed class Frigg04 : FateAbility, IGodSkillActiveable
{
    public void GodSkillActive() => player?.ActiveBuff(isUpgrade ? BuffType.RegenerationII : BuffType.RegenerationI, 5);
}

/// <summary>Using the god skill has a 10 % (upgraded: 20 %) chance to collect all coins and experience on the ground.</summary>
public sealed class Frigg05 : FateAbility, IGodSkillActiveable
{
    public void GodSkillActive()
    {
        if (!(Random.Value < (isUpgrade ? 0.2f : 0.1f)) || player is not { } collector) return;
        GameCore.CurrentItemSpawner?.StartCollectItems(collector, ItemSpawner.InteractionObject.Coin | ItemSpawner.InteractionObject.Exp);
    }
}

/// <summary>Each healing herb raises devotion for the rest of the chamber.</summary>
public sealed class Frigg06() : StatOfInChamberAbility(TRAIL_PRAY, value: 3, upgraded: 6), ISelectItemable
{
    public void SelectItem(ItemConfigSO? item)
    {
        if (item?.ItemID == HEALING_HERB_ITEM_ID) ActiveAbility(1);
    }

    public List<StatModifier>? ModifierItem(ItemConfigSO item) => null;
}

/// <summary>Grants extra damage based on the player's luck.</summary>
public sealed class Frigg07() : StatEnhancerByOtherTypeAbility(LUCK, every: 5, EXTRA_DAMAGE, by: 4, upgraded: 6);

/// <summary>Life steal restores mana. The upgrade adds 8 life steal.</summary>
public sealed class Frigg08 : FateAbility, IFloorStartable, IAfterRevivable
{
    readonly ManaStealEffectSO manaSteal = new() { Duration = 0.1f, HasExists = true };

    public override void Upgrade()
    {
        base.Upgrade();
        AddStat(LIFE_STEAL, 8, isMain: true, isStable: true);
    }

    public void FloorStart() => player?.SetPassiveEffect(manaSteal);
    public void Revival() => player?.SetPassiveEffect(manaSteal);
}

/// <summary>Each attack has a 1 % chance to grant a berserker buff (upgraded: also deadly strike).</summary>
public sealed class Frigg09 : FateAbility, Fate.IAttackable
{
    public StatModifier[]? Attack()
    {
        if (!(Random.Value < 0.01f)) return null;
        player?.ActiveBuff(isUpgrade ? BuffType.BerserkerVI : BuffType.BerserkerV, 2);
        if (isUpgrade) player?.ActiveBuff(BuffType.DeadlyStrikeI, 2);
        return null;
    }
}

/// <summary>Every 7 seconds, if the player is moving, has a 77 % chance to deal 777 damage to 7 random (upgraded: all) enemies.</summary>
public sealed class Frigg10 : FateAbility, IMoveDistanceable, IFloorStartable
{
    const int chance = 77, enemyAmount = 7;

    static readonly DamageInfo damageInfo = new(damage: 777);

    public Frigg10() => cooldown = 7;

    public void FloorStart() => ResetCooldown();

    public void MoveDistance(float value)
    {
        if (IsCooldown() || value <= 0 || Random.Range(0, 100) >= chance || Spawner is not { } spawner) return;
        IEnumerable<EnemyCharacter> struck = isUpgrade ? spawner.GetEnemyCharacterObjectsActive() : spawner.GetRandomEnemy(enemyAmount) ?? [];
        foreach (var enemy in struck)
        {
            if (IsLiving(enemy)) enemy.TakeDamage(damageInfo);
        }
        ShowOnPlayer("Frigg10 Explode", new(0, 1.5f, 0));
    }
}

/// <summary>Every second of standing still grants 5 (upgraded: 7.5) mana.</summary>
public sealed class Frigg11() : StandStillAbility(everyTime: 1)
{
    public override void FloorStart() => ResetStandStillState();

    public override void OnStandStillTrigger()
    {
        player?.IncreaseCurrentMana(isUpgrade ? 7.5f : 5);
        ShowOnPlayer("Frigg11 Mana", new(0, 1.5f, 0));
    }
}

/// <summary>Dashing damages and knocks back nearby enemies, scaled by luck.</summary>
public sealed class Frigg12 : FateAbility, IStartDashable
{
    public void StartDash()
    {
        if (Spawner == null) return;
        if (isUpgrade) StrikeAroundPlayer(200 + 2 * Stat(LUCK), 6, "Frigg12 MAGIC", knockBack: 4);
        else StrikeAroundPlayer(100 + Stat(LUCK), 4, "Frigg12 MAGIC", knockBack: 4);
    }
}

/// <summary>Raises devotion based on the player's luck.</summary>
public sealed class Frigg13() : StatEnhancerByOtherTypeAbility(LUCK, every: 5, TRAIL_PRAY, by: 2, upgraded: 5);

/// <summary>Each use of the god skill raises its echo chance for the rest of the chamber.</summary>
public sealed class Frigg14() : StatOfInChamberAbility(TRAIL_ECHO, value: 3, upgraded: 6), IGodSkillActiveable
{
    public void GodSkillActive() => ActiveAbility(1);
}
