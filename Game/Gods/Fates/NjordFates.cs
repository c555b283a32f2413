using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Presentation;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Gods;

// Njord's fates are about earning and spending coins. The coins that they take count as spent.

/// <summary>Shortly after each fight starts, spends 10 % of the player's coins on bonus attack damage for that fight.</summary>
public sealed class Njord01 : FateAbility, Fate.IAttackable, IFloorStartable, IFloorEndable
{
    const float coinThreshold = 0.1f;

    StatModifier[]? stats;

    public void FloorStart()
    {
        stats = null;
        if (GameCore.CurrentGameController != null) manager.DelayAction(StartEffect, 3);
    }

    public StatModifier[]? Attack() => stats;
    public void FloorEnd() => stats = null;

    void StartEffect()
    {
        ShowOnPlayer("Njord2Coin");
        float coinValue = PlayerData.CurrentNorseCoin * coinThreshold;
        PlayerData.DecreaseCoin(coinValue);
        stats = [new(BONUS_DAMAGE, StatModifierType.FLAT, coinValue * (isUpgrade ? 2.5f : 1.5f))];
    }
}

/// <summary>At chamber start, grants 5 % (upgraded: 10 %) of the player's coins as interest.</summary>
public sealed class Njord02 : FateAbility, IFloorStartable
{
    const int coinVisual = 10;

    public void FloorStart() => manager.DelayAction(StartVFX, 1);

    void StartVFX()
    {
        PlayerData.IncreaseCoin(PlayerData.CurrentNorseCoin * (isUpgrade ? 0.1f : 0.05f));
        if (ShowOnPlayer() is not { } effect || player is not { } from) return;
        if (effect.Get<SupObject>()?.supObject is not { } coin || World.Current.Single<Drawables>().Camera is not { } camera) return;
        Cue("Njord1Coin", effect);
        for (int i = 0; i < coinVisual; i++) FlyToCoinCounter(coin, from.Object, camera.Object, seconds: 0.2f + 0.08f * i);
    }

    /// <summary>Animates a coin flying to the coin counter in the corner of the screen.</summary>
    static void FlyToCoinCounter(ObjectTemplate template, SceneObject from, SceneObject camera, float seconds)
    {
        if (BaseGodManager.Take(template) is not { } coin) return;
        var arc = new Vector3(Effects.Random.Range(-10f, 10f), Effects.Random.Range(0f, 5f), Effects.Random.Range(-10f, 10f));
        coin.Require<AutoHide>().lifetime = seconds;
        var flight = coin.Require<ParabolicMovement>();
        flight.Init(from, camera, arc, default, seconds);
        flight.TargetOffset = ScreenCameraPos3D.GetPos(0.98f, 0.93f) - camera.Position;
        flight.SetupTransform();
        coin.Active = true;
        flight.StartMovement();
    }
}

/// <summary>Dashing leaves a decoy that distracts enemies. Has a 10 second cooldown.</summary>
public sealed class Njord03 : FateAbility, IStartDashable, IFloorStartable
{
    public Njord03() => cooldown = 10;

    public void FloorStart() => timeStamp = -999;

    public void StartDash()
    {
        if (IsCooldown() || player is not { } dashing || TakeEffect(dashing.Object.Position) is not { } decoy) return;
        decoy.Require<PlayerDummy>().InitDummy(radius: isUpgrade ? 7 : 5, time: isUpgrade ? 10 : 5);
        Cue("NjordDummyDash", decoy);
    }
}

/// <summary>Every 20 (upgraded: 15) seconds, spends coins to damage all enemies, scaled by the coins held.</summary>
public sealed class Njord04 : FateAbility, IUpdateable, IFloorStartable
{
    public Njord04() => cooldown = 20;

    public override void Upgrade()
    {
        base.Upgrade();
        cooldown = 15;
    }

    public void FloorStart() => ResetCooldown();

    public void RunUpdate()
    {
        float coins = PlayerData.CurrentNorseCoin, price = isUpgrade ? 50 : 30;
        if (!IsReady || coins < price || Spawner?.GetEnemyCharacterObjectsActive() is not { Length: > 0 } enemies) return;
        ResetCooldown();
        float damage = isUpgrade ? 800 + 9 * coins : 300 + 4.5f * coins;
        foreach (var enemy in enemies)
        {
            if (!IsLiving(enemy)) continue;
            var at = enemy.Object.Position;
            Hit(enemy, damage);
            ShowEffect(at, "NjordLossCoinInterval");
        }

        PlayerData.DecreaseCoin(price);
    }
}

/// <summary>Every 30 kills in a chamber grant 5 (upgraded: 25) coins.</summary>
public sealed class Njord05() : KillCountAbility(killTarget: 30)
{
    public override void OnKillTarget()
    {
        PlayerData.IncreaseCoin(isUpgrade ? 25 : 5);
        ShowOnPlayer();
    }
}

/// <summary>At chamber start, grants one damage nullifier per 500 (upgraded: 400) coins held.</summary>
public sealed class Njord06 : FateAbility, IFloorStartable
{
    public void FloorStart()
    {
        int charges = Maths.WholePart(PlayerData.CurrentNorseCoin / (isUpgrade ? 400 : 500));
        if (charges > 0) player?.AddFlatStatValue(DAMAGE_NULLIFIER, charges);
    }
}

/// <summary>At the start of a fight, grants HP regeneration for that chamber for every 100 coins spent since the last fight began.</summary>
public sealed class Njord07() : StatOfInChamberAbility(HP_REGENERATION, value: 5, upgraded: 10), IUseNorseCoinable, IFloorStartable
{
    const float everyVal = 100;

    float coinUsed;

    public void UseNorseCoin(float value) => coinUsed += value;

    public void FloorStart()
    {
        if (!manager.IsInFloor) return;    // A chamber without a fight keeps the count for the next fight.
        int amount = Maths.WholePart(coinUsed / everyVal);
        coinUsed = 0;
        ActiveAbility(amount);
    }

    public override Dictionary<CharacterStatType, float>? GetStatForSave() => coinUsed > 0 ? new() { [NORSE_COIN_GAIN_RATE] = coinUsed } : null;

    public override void SetStatForSave(Dictionary<CharacterStatType, float> stat) => coinUsed = stat.GetValueOrDefault(NORSE_COIN_GAIN_RATE);
}

/// <summary>Grants 2 extra damage (upgraded: also 1 evasion) for every 300 coins spent since the fate was chosen.</summary>
public sealed class Njord08() : StatEnhancerByOtherTypeAbility(NORSE_COIN_GAIN_RATE, every: 300, EXTRA_DAMAGE, by: 2, upgraded: 2), IUseNorseCoinable
{
    float coinUsed;

    int Steps => Maths.WholePart(coinUsed / everyVal);

    /// <summary>Ignores stat changes, because this fate counts spent coins instead of a stat.</summary>
    public override void StatChange(CharacterStatType statType, bool isMainStat) { }

    public override void Change(bool isMainStat)
    {
        if (!IsActiveStatLayer(isMainStat)) return;
        Enhance(EXTRA_DAMAGE, Steps * multiplyEnhance, isMainStat);
        if (isUpgrade) Enhance(EVASION, Steps, isMainStat);
    }

    public void UseNorseCoin(float value)
    {
        int before = Steps;
        coinUsed += value;
        if (Steps == before) return;
        Change(isMainStat: true);
        Change(isMainStat: false);
        if (!IsActiveStatLayer(isMainStat: true)) return;
        ActionManager.OnPlayerDataStatChange?.Invoke(EXTRA_DAMAGE);
        if (isUpgrade) ActionManager.OnPlayerDataStatChange?.Invoke(EVASION);
    }

    /// <summary>Saves the bonus, and the exact coins spent under the coin stat's
    /// key. If a save lacks that count, it is derived from the bonus.</summary>
    public override Dictionary<CharacterStatType, float>? GetStatForSave() =>
        coinUsed > 0 ? new() { [EXTRA_DAMAGE] = Steps * multiplyEnhance, [NORSE_COIN_GAIN_RATE] = coinUsed } : null;

    public override void SetStatForSave(Dictionary<CharacterStatType, float> stat)
    {
        coinUsed = stat.GetValueOrDefault(NORSE_COIN_GAIN_RATE, stat.GetValueOrDefault(EXTRA_DAMAGE) / multiplyEnhance * everyVal);
        Change(isMainStat: true);
    }
}

/// <summary>Grants 10 (upgraded: 20) coins for every 10 seconds without being hit by an enemy.</summary>
public sealed class Njord09 : FateAbility, ITakeDamageable, IUpdateable, IFloorStartable
{
    public Njord09() => cooldown = 10;

    public void FloorStart() => ResetCooldown();

    public float TakeDamage(EnemyCharacter enemy, float damage)
    {
        ResetCooldown();
        return 0;
    }

    public void RunUpdate()
    {
        if (IsCooldown()) return;
        PlayerData.IncreaseCoin(isUpgrade ? 20 : 10);
        ShowOnPlayer();
    }
}

/// <summary>Each healing herb grants 5 (upgraded: 20) coins.</summary>
public sealed class Njord10 : FateAbility, ISelectItemable
{
    public void SelectItem(ItemConfigSO? item)
    {
        if (item?.ItemID != HEALING_HERB_ITEM_ID) return;
        PlayerData.IncreaseCoin(isUpgrade ? 20 : 5);
        ShowOnPlayer();
    }

    public List<StatModifier>? ModifierItem(ItemConfigSO item) => null;
}

/// <summary>The base of fates that trigger for every 50 coins picked up in a chamber.</summary>
public abstract class CoinCountAbility : FateAbility, ICollectedNorseCoinable, IFloorStartable
{
    const float coinTarget = 50;

    float count;

    public void FloorStart() => count = 0;

    public void CollectedNorseCoin(float value)
    {
        for (count += value; count >= coinTarget; count -= coinTarget) OnCoinTarget();
    }

    protected abstract void OnCoinTarget();
}

/// <summary>Every 50 coins picked up heal 10 % (upgraded: 20 %) of max HP.</summary>
public sealed class Njord11 : CoinCountAbility
{
    protected override void OnCoinTarget() =>
        player?.HealCurrentHp(player.GetFinalStatClampedValue(MAX_HP) * (isUpgrade ? 0.2f : 0.1f));
}

/// <summary>Dashing spends 10 coins to damage nearby enemies, scaled by the coins held.</summary>
public sealed class Njord12 : FateAbility, IStartDashable
{
    const float radius = 9, loseCoin = 10;

    public void StartDash()
    {
        float coins = PlayerData.CurrentNorseCoin;
        if (coins < loseCoin || Spawner == null) return;
        StrikeAroundPlayer(isUpgrade ? 500 + 3 * coins : 200 + 2 * coins, radius, "NjordLossCoinDash");
        PlayerData.DecreaseCoin(loseCoin);
    }
}

/// <summary>Every 50 coins picked up grant the quick step and iron spike buffs.</summary>
public sealed class Njord13 : CoinCountAbility
{
    protected override void OnCoinTarget()
    {
        player?.ActiveBuff(isUpgrade ? BuffType.QuickStepII : BuffType.QuickStepI, 2);
        player?.ActiveBuff(isUpgrade ? BuffType.IronSpikeII : BuffType.IronSpikeI, 5);
    }
}

/// <summary>Every tenth attack deals bonus damage that scales with the coins held.</summary>
public sealed class Njord14 : AttackHitAddDamageAbility
{
    public override StatModifier[] CalculateStat()
    {
        float coins = MathF.Max(0, PlayerData.CurrentNorseCoin);
        return Bonus(isUpgrade ? 200 + 0.5f * coins : 100 + 0.25f * coins);
    }
}
