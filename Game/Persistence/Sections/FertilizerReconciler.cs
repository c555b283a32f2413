using Kelvara.Core;
using Kelvara.Items;

namespace Kelvara.Persistence;

/// <summary>Computes the fertilizer balance as total income minus the spending recorded in the save.</summary>
public static class FertilizerMath
{
    public static double ReconstructBalance(double income, double permaSpent, double unlockSpent, double transientSpent) =>
        Math.Max(0, income - permaSpent - unlockSpent - transientSpent);

    public static double SeedIncomeForLegacy(double balance, double permaSpent, double unlockSpent) => balance + permaSpent + unlockSpent;
}

/// <summary>Computes the fertilizer spent on upgrades and unlocks from what the player owns.</summary>
public static class FertilizerSpend
{
    /// <summary>Sums the cost of the purchased upgrades. Returns false if any is unknown to this build; the known ones are still summed.</summary>
    public static bool TryGetPermaSpent(UpgradedPermaStatData? perma, out double total)
    {
        total = 0;
        bool isComplete = true;
        foreach (var bought in perma?.StatList ?? [])
        {
            if (GameDataCenter.PermaStatItemDatabase.GetById(bought.Id) is not { } upgrade)
            {
                isComplete = false;
                continue;
            }

            int levels = Math.Min(bought.CurrentLevel, upgrade.MaxLevel);    // A corrupt level must not cause a huge loop.
            for (int level = 0; level < levels; level++) total += upgrade.GetUpgradeCost(level, upgrade.IsStableUpdateCost);
        }

        return isComplete;
    }

    public static bool TryGetUnlockSpent(UnlockedContentData? unlocked, out double total)
    {
        total = 0;
        if (unlocked == null) return true;
        bool characters = AddUnlocks(unlocked.CharacterIds, GameDataCenter.CharacterConfigDatabase.GetById, ref total);
        bool weapons = AddUnlocks(unlocked.WeaponIds, GameDataCenter.WeaponConfigDatabase.GetById, ref total);
        bool gods = AddUnlocks(unlocked.GodIds, GameDataCenter.GodsTrailsConfigDatabase.GetById, ref total);
        return characters && weapons && gods;
    }

    public static double GetPermaSpent(UpgradedPermaStatData? perma)
    {
        TryGetPermaSpent(perma, out double total);
        return total;
    }

    public static double GetUnlockSpent(UnlockedContentData? unlocked)
    {
        TryGetUnlockSpent(unlocked, out double total);
        return total;
    }

    static bool AddUnlocks(HashSet<string>? ids, Func<string, IUnlockable?> find, ref double total)
    {
        bool isComplete = true;
        foreach (string id in ids ?? [])
        {
            var content = find(id);
            isComplete &= content != null;
            if (content?.UnlockCondition is FertilizerUnlockCondition price) total += price.Amount;
        }

        return isComplete;
    }
}

public static class FertilizerReconciler
{
    /// <summary>Migrates saves from before income was tracked, by setting the income to the balance plus everything spent.</summary>
    public static void EnsureIncomeSeeded(CurrencyData? currency, UpgradedPermaStatData? perma, UnlockedContentData? unlocked)
    {
        if (currency is not { AccumulatorsSeeded: false }) return;
        currency.TotalReceivedInGame =
            FertilizerMath.SeedIncomeForLegacy(currency.fertilizer.Value, FertilizerSpend.GetPermaSpent(perma), FertilizerSpend.GetUnlockSpent(unlocked));
        currency.TransientSpentFertilizer = 0;
        currency.AccumulatorsSeeded = true;
    }

    /// <summary>Updates the lifetime fertilizer total at startup. It never lowers it, since the sum omits spending during runs and an unlock may
    /// depend on it.</summary>
    public static void UpdateTotalReceived(GameData data)
    {
        double total = data.CurrencyData.fertilizer.Value
            + FertilizerSpend.GetPermaSpent(data.UpgradedPermaStatData) + FertilizerSpend.GetUnlockSpent(data.UnlockedContentData);
        var statistics = data.AllTimeProgressionData;
        statistics.TotalFertilizerReceived = new(Math.Max(statistics.TotalFertilizerReceived.Value, (float)total));
    }
}
