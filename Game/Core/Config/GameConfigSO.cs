using System.Globalization;
using System.Text.Json.Serialization;
using Kelvara.Items;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>The tuning of the game that belongs to no realm: difficulties, tiers, prices, colours, and the bounds of every stat.</summary>
public sealed record GameConfigSO : Asset
{
    [Between(1, 1000)] public int EnemyMaxPerFloor { get; init; } = 100;
    public IReadOnlyList<DifficultyConfig> DifficultyConfigs { get; init; } = [];
    public IReadOnlyList<ChamberConfig> ChamberConfigs { get; init; } = [];
    public IReadOnlyList<ItemConfigRarity> ItemConfigRarities { get; init; } = [];
    public required PriceMultiplierConfig PriceMultiplierConfig { get; init; }
    public IReadOnlyList<DescriptionColorConfig> DescriptionColorConfigs { get; init; } = [];
    public IReadOnlyList<CharacterStatConfig> CharacterStatConfigs { get; init; } = [];
    public CoinsDropChanceConfig CoinsDropChanceConfig { get; init; }

    /// <summary>By kind; the first of two wins.</summary>
    [JsonIgnore]
    public IReadOnlyDictionary<CharacterStatType, CharacterStatConfig> StatConfigs =>
        field ??= CharacterStatConfigs.DistinctBy(c => c.StatType).ToDictionary(c => c.StatType);

    /// <summary>Every stat, with a character's own base value where it has one.</summary>
    public List<CharacterStat> CompleteStats(IReadOnlyDictionary<CharacterStatType, float> own) =>
        [.. CharacterStatConfigs.Select(c => new CharacterStat(c.StatType, c.ModifierType, own.GetValueOrDefault(c.StatType, c.BaseValue)))];

    /// <summary>An empty one, without a realm, for a level that has none: no run may start with it.</summary>
    public DifficultyConfig GetDifficultyConfig(DifficultyLevel level)
    {
        foreach (var config in DifficultyConfigs)
        {
            if (config.Level == level) return config;
        }

        Log.Error($"Cannot find difficulty config for {level} difficulty.");
        return new();
    }

    public ChamberConfig GetChamberConfig(MapType type)
    {
        foreach (var config in ChamberConfigs)
        {
            if (config.Type == type) return config;
        }

        Log.Error($"Cannot find chamber config for {type} map.");
        return default;
    }

    /// <summary>What the next reroll costs after so many. Floors beyond the last listed one cost as that.</summary>
    public int GetPriceReroll(int rerollTime, int floor)
    {
        var floors = PriceMultiplierConfig.FloorPriceRerollConfigs;
        var config = floors.LastOrDefault(f => f.Floor == floor) ?? floors.Last(f => f.Floor == floors.Max(g => g.Floor));
        float price = config.StartPrice;
        for (int i = 0; i < rerollTime; i++) price = MathF.Floor(price * PriceMultiplierConfig.MultiplyValue);
        return Maths.WholePart(price);
    }

    public Color GetTextColorItemTier(ItemTier itemTier) => FindRarity(itemTier)?.TextHeaderColor ?? Color.White;
    public Color GetBackgroundIconColorItemTier(ItemTier itemTier) => FindRarity(itemTier)?.BackgroundIconColor ?? Color.White;
    public Color GetSelectionColorItemTier(ItemTier itemTier) => FindRarity(itemTier)?.SelectionColor ?? Color.White;
    public string GetNameItemTier(ItemTier itemTier) => FindRarity(itemTier) is { } rarity ? LocalizeManager.Get(rarity.ItemTierNameUI) : "";
    public string GetNameWeaponTier(ItemTier itemTier) => FindRarity(itemTier) is { } rarity ? LocalizeManager.Get(rarity.WeaponTierNameUI) : "";

    public (Color Background, Color Text) GetItemTierVisualConfig(ItemTier itemTier) =>
        FindRarity(itemTier) is { } rarity ? (rarity.BackgroundIconColor, rarity.TextHeaderColor) : default;

    /// <summary>The colour in which descriptions write a keyword.</summary>
    public Color GetColorOfDescriptionColor(string prefixStr) => FindKeyword(prefixStr)?.Color ?? Color.White;
    public string GetHexStringOfDescriptionColor(string prefixStr) => FindKeyword(prefixStr)?.ColorToHEXString() ?? "#FFFFFF";

    /// <summary>Minutes, seconds and small hundredths, with hours from one hour on. Nothing is rounded up.</summary>
    public static string GetTimeFormat(double time)
    {
        int hours = (int)(time / 3600), minutes = (int)(time % 3600 / 60), seconds = (int)(time % 60);
        int hundredths = (int)((time % 60 - seconds) * 100);
        string start = hours == 0 ? $"{minutes:D2}" : $"{hours}:{minutes:D2}";
        return $"{start}:{seconds:D2}.<size=80%>{hundredths:D2}</size>";
    }

    /// <summary>Whether a killed enemy drops coins and experience.</summary>
    public bool ShouldDropMaterial(int currentFloor, float luck)
    {
        if (currentFloor == 1) return true;
        var drop = CoinsDropChanceConfig;
        float chance = Math.Max(drop.MinChance, drop.BaseChance - drop.DecreaseRate * (currentFloor - 1));
        return World.Current.Random.Range(0f, 100f) < chance;
    }

    ItemConfigRarity? FindRarity(ItemTier tier) => ItemConfigRarities.FirstOrDefault(r => r.ItemTier == tier);
    DescriptionColorConfig? FindKeyword(string prefix) => DescriptionColorConfigs.FirstOrDefault(c => c.PrefixStrReplace == prefix);
}

/// <summary>How likely an item tier is by floor, and how it looks.</summary>
public sealed record ItemConfigRarity
{
    public ItemTier ItemTier { get; init; }
    public float AvailableFloor { get; init; }
    public float MinFloor { get; init; }
    public float BaseChance { get; init; }
    public float ChancePerFloor { get; init; }
    public float MaxChance { get; init; }

    // Text ids.
    public string ItemTierNameUI { get; init; } = "";
    public string WeaponTierNameUI { get; init; } = "";

    public Color BackgroundIconColor { get; init; } = Color.White;
    public Color TextHeaderColor { get; init; } = Color.White;
    public Color SelectionColor { get; init; } = Color.White;
}

/// <summary>Each reroll costs the multiple of the one before; the first price grows with the floor.</summary>
public sealed record PriceMultiplierConfig
{
    public float MultiplyValue { get; init; }
    public required IReadOnlyList<FloorPriceConfig> FloorPriceRerollConfigs { get; init; }
}

public sealed record FloorPriceConfig(int Floor, float StartPrice);

/// <summary>A keyword of descriptions and its colour.</summary>
public sealed record DescriptionColorConfig(string PrefixStrReplace, Color Color)
{
    public string ColorToHEXString()
    {
        static string Hex(float share) => Maths.Round(Math.Clamp(share, 0, 1) * 255).ToString("X2", CultureInfo.InvariantCulture);
        return $"#{Hex(Color.R)}{Hex(Color.G)}{Hex(Color.B)}";
    }
}

/// <summary>A stat of the game: its bounds, what players start with, and the texts that explain its value.</summary>
public sealed record CharacterStatConfig(CharacterStatType StatType, float MinValue, float MaxValue)
{
    /// <summary>For player characters that name no value of their own.</summary>
    public float BaseValue { get; init; }

    /// <summary>How the player's stat changes other values.</summary>
    public StatModifierType ModifierType { get; init; }

    /// <summary>The stat's word in the ids of its texts.</summary>
    public string Text { get; init; } = "";

    [JsonIgnore] public string DisplayText => $"statsdesc.{Text}";
    [JsonIgnore] public string DescriptionExtra => $"statsdesc.{Text}_extra";
    [JsonIgnore] public string DescriptionNeutral => $"statsdesc.{Text}_neutral";
    [JsonIgnore] public string DescriptionPositive => $"statsdesc.{Text}_positive";
    [JsonIgnore] public string DescriptionNegative => $"statsdesc.{Text}_negative";
}

/// <summary>In percent; falls with each floor.</summary>
public readonly record struct CoinsDropChanceConfig(float BaseChance, float DecreaseRate, float MinChance);
