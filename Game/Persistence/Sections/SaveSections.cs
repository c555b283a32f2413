using Kelvara.Items;

namespace Kelvara.Persistence;

/// <summary>The save section for consent, one-time prompts and other flags that belong nowhere else.</summary>
public sealed class GeneralData(string id) : ISaveable
{
    public string Id { get; set; } = id;
    public bool IsConsentAllowed;
    public long LastConsentUtcTicks;
    public bool IsConsentFormSubmitted;
    public bool IsDefaultLanguageSelected;
    public bool IsShownRankedInfo;
    public bool HasSeenReviewPrompt;
    public DateTime LastReviewPromptTime;
    public DateTime LastDailyFertilizerClaimTime;    // DateTime.MinValue if never claimed.
    [NotStored] public bool IsUpdateRequired;

    public void ValidateData() => Id = SaveIds.OrNew(Id);

    /// <summary>Stores the player's answer with its time, since the last answer counts when two saves are merged.</summary>
    public void AnswerConsent(bool isAllowed)
    {
        IsConsentAllowed = isAllowed;
        LastConsentUtcTicks = SaveTimes.After(LastConsentUtcTicks);
    }
}

/// <summary>The fertilizer balance, and the totals needed to recompute it after two saves are merged.</summary>
public sealed class CurrencyData(string id) : ISaveable
{
    public string Id { get; set; } = id;
    public Fertilizer fertilizer;
    public double TotalReceivedInGame;
    public double TransientSpentFertilizer;
    public bool AccumulatorsSeeded;

    public void ValidateData() => Id = SaveIds.OrNew(Id);

    public void AddFertilizer(Fertilizer amount)
    {
        fertilizer += amount;
        TotalReceivedInGame += amount.Value;
    }

    /// <summary>Spends fertilizer on upgrades and unlocks, whose cost can later be derived from the save.</summary>
    public void SpendFertilizer(Fertilizer amount) => fertilizer = new(Math.Max(0, (fertilizer - amount).Value));

    /// <summary>Spends fertilizer on revivals and rerolls, which the save does not otherwise record. The full amount is counted even if the balance
    /// is too low.</summary>
    public void SpendTransientFertilizer(Fertilizer amount)
    {
        SpendFertilizer(amount);
        TransientSpentFertilizer += amount.Value;
    }

    public void RefundFertilizer(Fertilizer amount) => fertilizer += amount;
}

/// <summary>The ids of everything that the player has unlocked.</summary>
public sealed class UnlockedContentData(string id) : ISaveable
{
    public string Id { get; set; } = id;
    public HashSet<string> CharacterIds = [];
    public HashSet<string> WeaponIds = [];
    public HashSet<string> GodIds = [];
    public HashSet<string> DifficultyIds = [];

    public void ValidateData()
    {
        Id = SaveIds.OrNew(Id);
        CharacterIds ??= [];
        WeaponIds ??= [];
        GodIds ??= [];
        DifficultyIds ??= [];
    }
}

/// <summary>The purchased level of each permanent upgrade. An upgrade that was never bought has no entry.</summary>
public sealed class UpgradedPermaStatData(string id) : ISaveable
{
    public string Id { get; set; } = id;
    public List<PermaStaItemInfo> StatList = [];
    public int ResetCount;    // How often the player has given all upgrades back.

    public void ValidateData()
    {
        Id = SaveIds.OrNew(Id);
        StatList ??= [];
        StatList.RemoveAll(static upgrade => upgrade.Id == null);
    }
}

public struct PermaStaItemInfo(string id, int currentLevel)
{
    public string Id = id;
    public int CurrentLevel = currentLevel;
}
