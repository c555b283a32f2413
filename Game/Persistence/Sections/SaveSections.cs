using Kelvara.Items;

namespace Kelvara.Persistence;

/// <summary>Answers and flags that belong to no other section.</summary>
public sealed class GeneralData(string id) : ISaveable
{
    public string Id { get; set; } = id;
    public bool IsConsentAllowed;
    public bool IsConsentFormSubmitted;
    public bool IsDefaultLanguageSelected;
    public bool IsShownRankedInfo;
    public bool HasSeenReviewPrompt;
    public DateTime LastReviewPromptTime;
    public DateTime LastDailyFertilizerClaimTime;    // the minimum date: never claimed
    [NotStored] public bool IsUpdateRequired;

    public void ValidateData() => Id = SaveIds.OrNew(Id);
}

/// <summary>The fertilizer balance, and what it takes to rebuild it after two saves were merged.</summary>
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

    /// <summary>For what the document records by itself: upgrades and unlocks.</summary>
    public void SpendFertilizer(Fertilizer amount) => fertilizer = new(Math.Max(0, (fertilizer - amount).Value));

    /// <summary>For what leaves no other trace: revives and rerolls. Counts in full, also when the balance was short.</summary>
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

/// <summary>The levels bought of each permanent upgrade. One never bought has no entry.</summary>
public sealed class UpgradedPermaStatData(string id) : ISaveable
{
    public string Id { get; set; } = id;
    public List<PermaStaItemInfo> StatList = [];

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
