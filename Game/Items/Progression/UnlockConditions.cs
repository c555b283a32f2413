using Kelvara.Core;
using Kelvara.Persistence;

namespace Kelvara.Items;

/// <summary>The base of the conditions and prices for unlocking content.</summary>
public abstract class BaseUnlockCondition
{
    /// <summary>Returns the text of the requirement that a locked slot shows.</summary>
    public abstract string GetUnlockConditionText();

    public virtual bool IsCanUnlock()
    {
        if (CoreGameManager.hasInstance) return true;
        Log.Error("Cannot unlock because no instance of CoreGameManager.");
        return false;
    }

    /// <summary>Pays the price, if there is one. The caller records the unlock and saves the game.</summary>
    public virtual void Unlock() { }

    protected static CurrencyData Currency => GameCore.CurrencyData;
    protected static AllTimeProgressionData Statistics => GameCore.AllTimeProgressionData;

    protected static string GetText(string id, string value) => Locales.Get(id).Fill("value", value);
    protected static string GetText(string id, int amount) => Locales.Get(id).Fill(amount);
}

public sealed class FreeUnlockCondition : BaseUnlockCondition
{
    public override string GetUnlockConditionText() => Locales.Get("lockcondition.unlock_free");
    public override bool IsCanUnlock() => true;
}

/// <summary>Unlocks content for a price in fertilizer.</summary>
public sealed class FertilizerUnlockCondition : BaseUnlockCondition
{
    public int Amount { get; init; }

    public override string GetUnlockConditionText() => GetText("lockcondition.unlock_ByFertilizer", Amount);
    public override bool IsCanUnlock() => base.IsCanUnlock() && Currency.fertilizer.Value >= Amount;
    public override void Unlock() => Currency.SpendFertilizer(new(Amount));
}

/// <summary>Unlocks content once the player has received enough fertilizer in total, spent or not.</summary>
public sealed class CollectFertilizerUnlockCondition : BaseUnlockCondition
{
    public int Amount { get; init; }

    public override string GetUnlockConditionText() => GetText("lockcondition.unlock_ByCollectFertilizer", Amount);
    public override bool IsCanUnlock() => base.IsCanUnlock() && Statistics.TotalFertilizerReceived.Value >= Amount;
}

/// <summary>Unlocks content after a run is won on a given difficulty.</summary>
public sealed class DifficultyUnlockCondition : BaseUnlockCondition
{
    public DifficultyLevel PrerequisiteLevel { get; init; }

    public override string GetUnlockConditionText() => GetText("lockcondition.unlock_ByDifficulty", GetLevelName());

    public override bool IsCanUnlock() =>
        base.IsCanUnlock() && Statistics.WinDifficultyIds.Contains(DifficultyConfig.GenerateId(PrerequisiteLevel));

    string GetLevelName()
    {
        if (PrerequisiteLevel is >= DifficultyLevel.Normal and <= DifficultyLevel.Ragnarok)
            return Locales.Get($"difficulty.dfc{(int)PrerequisiteLevel:D3}");
        Log.Error($"Unsupported difficulty level {PrerequisiteLevel} in DifficultyUnlockCondition.");
        return PrerequisiteLevel.ToString();
    }
}

public sealed class SingleRunCollectCoinUnlockCondition : BaseUnlockCondition
{
    public int Amount { get; init; }

    public override string GetUnlockConditionText() => GetText("lockcondition.unlock_BySingleRunCollectCoin", Amount);
    public override bool IsCanUnlock() => base.IsCanUnlock() && Statistics.HighestCoinsReceived >= Amount;
}

public sealed class SingleRunKillEnemyUnlockCondition : BaseUnlockCondition
{
    public int Amount { get; init; }

    public override string GetUnlockConditionText() => GetText("lockcondition.unlock_BySingleRunKillEnemy", Amount);
    public override bool IsCanUnlock() => base.IsCanUnlock() && Statistics.HighestEnemiesKilled >= Amount;
}

public sealed class TotalDashUnlockCondition : BaseUnlockCondition
{
    public int Amount { get; init; }

    public override string GetUnlockConditionText() => GetText("lockcondition.unlock_ByTotalDash", Amount);
    public override bool IsCanUnlock() => base.IsCanUnlock() && Statistics.TotalDashes >= Amount;
}

public sealed class WinRunWithCharacterUnlockCondition : BaseUnlockCondition
{
    public required string CharacterId { get; init; }

    public override string GetUnlockConditionText() =>
        GetText("lockcondition.unlock_ByWinWithCharacter", GameDataCenter.CharacterConfigDatabase.GetById(CharacterId)?.CharacterName ?? "");

    public override bool IsCanUnlock() => base.IsCanUnlock() && Statistics.WinCharacterIds.Values.Any(ids => ids.Contains(CharacterId));
}

public sealed class WinRunWithGodUnlockCondition : BaseUnlockCondition
{
    public required string GodId { get; init; }

    public override string GetUnlockConditionText() =>
        GetText("lockcondition.unlock_ByWinWithGod", GameDataCenter.GodsTrailsConfigDatabase.GetById(GodId)?.GodName ?? "");

    public override bool IsCanUnlock() => base.IsCanUnlock() && Statistics.WinGodIds.Values.Any(ids => ids.Contains(GodId));
}
