using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Items;

/// <summary>The base of coin and experience pickups, which merge into larger amounts. What is collected after the fight goes into a bank, which
/// doubles the first pickups of the next chamber.</summary>
public abstract class AmountInteraction : BaseItemInteraction
{
    protected sealed override bool isCanMerge => true;

    protected abstract int Bank { get; }
    protected abstract string Sprite { get; }
    protected abstract string Color { get; }
    protected abstract string Effect { get; }
    protected abstract void Store(float amount);
    protected abstract void TakeFromBank(float amount);
    protected abstract void Pay();

    protected sealed override void CompleteMovement()
    {
        if (GameCore.GameplaySceneManager is not { } run) return;
        if (run.GameplayStage == GameplayStage.END_GAME)
        {
            Store(value);
        }
        else if (run.GameplayStage == GameplayStage.START_GAME)
        {
            AddBonusOfBank();
            Pay();
        }

        World.Single<Drawables>().Burst(Effect, Object.Position);
    }

    void AddBonusOfBank()
    {
        int bank = Bank;
        if (bank < 1) return;
        bool isDoubled = bank >= value;
        value += isDoubled ? value : bank;
        TakeFromBank(isDoubled ? value : bank);
        player.Alive()?.PlayerPopText($"{(isDoubled ? "x2" : $"+{bank}")}<sprite name={Sprite}>", Tools.HexToColor(Color), 0.7f);
    }

    protected int Draw((int Min, int Max) range) => World.Random.Range(range.Min, range.Max + 1);
}

public class CoinInteraction : AmountInteraction
{
    /// <summary>The inclusive range of the value of one coin drop.</summary>
    public (int Min, int Max) coinValue { get; init; } = (1, 3);
    /// <summary>The number of coin drops that this pickup is worth. Set it before activating the object.</summary>
    public int coinMultiply { get; set; } = 1;

    protected override int Bank => PlayerData.CurrentStoreCoin;
    protected override string Sprite => "GameInfo_NorseCoin";
    protected override string Color => "#FF9900";
    protected override string Effect => "coin_pickup";
    protected override void Store(float amount) => PlayerData.IncreaseStoreCoinFloor(amount);
    protected override void TakeFromBank(float amount) => PlayerData.DecreaseStoreCoinFloor(amount);

    protected override void Pay()
    {
        ActionManager.OnCollectedNorseCoin?.Invoke(value);
        PlayerData.IncreaseCoin(value);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        value = 0;
        for (int i = 0; i < coinMultiply; i++) value += Draw(coinValue);
        if (GameCore.CurrentChamberController?.MapType == MapType.Horde) value *= 0.75f;
        value = PlayerData.CalculateResultValueFromCurrentStat(CharacterStatType.NORSE_COIN_GAIN_RATE, value, calWithClampedStat: true);
        FiniteMerge();
    }
}

public class ExpInteraction : AmountInteraction
{
    /// <summary>The inclusive range of the value of one experience shard.</summary>
    public (int Min, int Max) expValue { get; init; } = (1, 3);

    protected override int Bank => PlayerData.CurrentStoreExp;
    protected override string Sprite => "GameInfo_Exp";
    protected override string Color => "#8CCBFF";
    protected override string Effect => "xp_pickup";
    protected override void Store(float amount) => PlayerData.IncreaseStoreExpFloor(amount * 0.5f);
    protected override void TakeFromBank(float amount) => PlayerData.DecreaseStoreExpFloor(amount);
    protected override void Pay() => PlayerData.IncreaseExp(value);

    protected override void OnEnable()
    {
        base.OnEnable();
        value = Draw(expValue) * GameCore.CurrentChamberController?.MapType switch
        {
            MapType.Horde => 0.5f,
            MapType.Contest => 0.3f,
            _ => 1,
        };
        value = PlayerData.CalculateResultValueFromCurrentStat(CharacterStatType.EXP_GAIN_RATE, value, calWithClampedStat: true);
        SetLevelObject(0, 1);
    }
}

/// <summary>A healing herb, which heals through its item's effects. At full HP, the player must stand on it to pick it up.</summary>
public class HealingHerbInteraction : BaseItemInteraction
{
    const float WantedDistance = 2;

    public string itemId { get; init; } = PlayerData.HEALING_HERB_ITEM_ID;

    public override void OnInteraction(PlayerCharacter player)
    {
        bool isUnhurt = player.CurrentHp >= player.GetFinalStatClampedValue(CharacterStatType.MAX_HP);
        bool isWanted = !isUnhurt || GameCore.CurrentChamberController is not { IsInGameplay: true }
            || Vector3.DistanceSquared(player.Object.Position, Object.Position) < WantedDistance * WantedDistance;
        if (isWanted) base.OnInteraction(player);
    }

    protected override void CompleteMovement()
    {
        if (GameDataCenter.Assets.Find<ItemConfigSO>(itemId) is { } herb) ActionManager.OnItemSelection?.Invoke(herb.Clone());
        (player.Alive()?.BaseStatusVFX as PlayerStatusVFX)?.Heal();
    }
}

/// <summary>A treasure box, which gives a random item on the screen after the fight. It cannot be picked up until its smoke has cleared.</summary>
public class BoxItemInteraction : BaseItemInteraction
{
    const float SmokeTime = 1, NoticeDelay = 0.05f;

    /// <summary>Raised shortly after the box has dropped.</summary>
    public event Action? OnBoxSpawned;

    public SceneObject? vfxSmoke { get; init; }

    public override void OnInteraction(PlayerCharacter player)
    {
        if (vfxSmoke is not { Active: true }) base.OnInteraction(player);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Run(Smoke());
    }

    protected override void CompleteMovement()
    {
        if (DrawItem() is { } item && UICanvasManager.hasInstance)
        {
            UICanvasManager.Instance.EnsureUI<UIItemFound>(UIKey.ItemFound, screen => screen?.AddItemFound(item));
        }
        PlayerData.CurrentTreasureBox++;
    }

    protected virtual ItemConfigSO? DrawItem() => GameCore.ItemCollector.GetRandomItem(GameCore.CurrentFloor, Luck);

    protected static float Luck => PlayerData.GetFinalStatByType(CharacterStatType.LUCK, isClamped: true);

    IEnumerator<Wait> Smoke()
    {
        if (vfxSmoke != null) vfxSmoke.Active = true;
        yield return Wait.Seconds(NoticeDelay);
        OnBoxSpawned?.Invoke();
        yield return Wait.Seconds(SmokeTime - NoticeDelay);
        if (vfxSmoke != null) vfxSmoke.Active = false;
    }
}

/// <summary>The treasure box that a boss drops, which gives an item of the highest tier.</summary>
public class RedBoxItemInteraction : BoxItemInteraction
{
    protected override ItemConfigSO? DrawItem() =>
        GameCore.ItemCollector.GetRandomItemByTier(GameCore.CurrentFloor, Luck, ItemTier.TIER_FOUR);
}
