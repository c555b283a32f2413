using Kelvara.Core;
using Kelvara.Ui;

namespace Kelvara.Items;

/// <summary>The base of challenge rewards, which are given at the end of the chamber. Cloning one scales its value to the current floor.</summary>
public abstract class BaseObjectiveReward
{
    public string Id { get; init; } = "";

    protected static int FloorsBehind => GameCore.CurrentFloor - 1;

    public abstract BaseObjectiveReward Clone();
    public abstract void GetReward();
    public virtual string GetLocalizedDetails() => Locales.Get($"objective.{Id}");

    protected string Describe(float value) => Locales.Get($"objective.{Id}").Fill(value);
}

public sealed class OB_CoinReward : BaseObjectiveReward
{
    public float CoinReward { get; init; }

    public override BaseObjectiveReward Clone() => new OB_CoinReward { Id = Id, CoinReward = CoinReward + 10 * FloorsBehind };
    public override void GetReward() => GameCore.PlayerData.IncreaseCoin(CoinReward);
    public override string GetLocalizedDetails() => Describe(CoinReward);
}

public sealed class OB_EXPReward : BaseObjectiveReward
{
    public float EXPReward { get; init; } = 50;

    public override BaseObjectiveReward Clone() => new OB_EXPReward { Id = Id, EXPReward = EXPReward + 25 * FloorsBehind };
    public override void GetReward() => GameCore.PlayerData.IncreaseExp(EXPReward);
    public override string GetLocalizedDetails() => Describe(EXPReward);
}

/// <summary>A challenge reward that raises a stat for the rest of the run.</summary>
public sealed class OB_StatReward : BaseObjectiveReward
{
    public CharacterStatType StatType { get; init; }
    public float StatReward { get; init; }

    public override BaseObjectiveReward Clone() => new OB_StatReward { Id = Id, StatType = StatType, StatReward = StatReward * (FloorsBehind / 6 + 1) };

    public override void GetReward()
    {
        var given = GameCore.PlayerData.AddStatModifier(new(StatType, StatModifierType.FLAT, StatReward), calWithMod: true);
        GameCore.RunProgressionData?.AddItemSaveStat(StatType, given.value);
    }

    public override string GetLocalizedDetails() => Describe(StatReward);
}

/// <summary>A challenge reward that gives a random item, shown after the chamber like one from a treasure box.</summary>
public sealed class OB_TreasureReward : BaseObjectiveReward
{
    public override BaseObjectiveReward Clone() => new OB_TreasureReward { Id = Id };

    public override void GetReward()
    {
        float luck = GameCore.Player?.GetFinalStatClampedValue(CharacterStatType.LUCK) ?? 0;
        if (GameCore.ItemCollector.GetRandomItem(GameCore.CurrentFloor, luck) is not { } item) return;
        UICanvasManager.Instance.EnsureUI<UIItemFound>(UIKey.ItemFound, screen => screen?.AddItemFound(item));
        GameCore.PlayerData.CurrentTreasureBox++;
    }
}
