using System.Text.Json.Serialization;
using Kelvara.Items;

namespace Kelvara.Core;

/// <summary>The game-wide settings that belong to no realm: difficulties, tiers, prices, colours and the bounds of every stat.</summary>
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
    /// <summary>The loose parts of enemies, such as tails.</summary>
    public JiggleSettings EnemyCharacterJiggleSettings { get; init; } = new();
    /// <summary>The loose parts of players' characters, such as capes.</summary>
    public JiggleSettings PlayerCharacterJiggleSettings { get; init; } = new();

    /// <summary>The stat configs by stat type. If a type is listed twice, the first entry is used.</summary>
    [JsonIgnore]
    public IReadOnlyDictionary<CharacterStatType, CharacterStatConfig> StatConfigs =>
        field ??= CharacterStatConfigs.DistinctBy(c => c.StatType).ToDictionary(c => c.StatType);

    /// <summary>Returns every stat of the game, using the character's own base value where it has one and the default otherwise.</summary>
    public List<CharacterStat> CompleteStats(IReadOnlyDictionary<CharacterStatType, float> own) =>
        [.. CharacterStatConfigs.Select(c => new CharacterStat(c.StatType, c.ModifierType, own.GetValueOrDefault(c.StatType, c.BaseValue)))];

    /// <summary>Returns the config of a level. If there is none, logs an error and
    /// returns a placeholder without a realm, with which no run may start.</summary>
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

    /// <summary>Returns the price of the next reroll after <paramref name="rerollTime"/>
    /// rerolls. Unlisted floors use the price of the highest listed one.</summary>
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
    public string GetNameItemTier(ItemTier itemTier) => FindRarity(itemTier) is { } rarity ? Locales.Get(rarity.ItemTierNameUI) : "";
    public string GetNameWeaponTier(ItemTier itemTier) => FindRarity(itemTier) is { } rarity ? Locales.Get(rarity.WeaponTierNameUI) : "";

    public (Color Background, Color Text) GetItemTierVisualConfig(ItemTier itemTier) =>
        FindRarity(itemTier) is { } rarity ? (rarity.BackgroundIconColor, rarity.TextHeaderColor) : default;

    /// <summary>Returns the colour of a keyword in descriptions, or white for an unknown keyword.</summary>
    public Color GetColorOfDescriptionColor(string prefixStr) => FindKeyword(prefixStr)?.Color ?? Color.White;
    public string GetHexStringOfDescriptionColor(string prefixStr) => FindKeyword(prefixStr)?.ColorToHEXString() ?? "#FFFFFF";

    /// <summary>Formats a time as rich text with minutes, seconds and smaller
    /// hundredths, plus hours if there are any. All parts are truncated.</summary>
    public static string GetTimeFormat(double time)
    {
        int hours = (int)(time / 3600), minutes = (int)(time % 3600 / 60), seconds = (int)(time % 60);
        int hundredths = (int)((time % 60 - seconds) * 100);
        string start = hours == 0 ? $"{minutes:D2}" : $"{hours}:{minutes:D2}";
        return $"{start}:{seconds:D2}.<size=80%>{hundredths:D2}</size>";
    }

    /// <summary>Rolls whether a killed enemy drops coins and experience. The chance falls with each floor.</summary>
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

/// <summary>The chance of an item tier by floor, and the tier's names and colours.</summary>
public sealed record ItemConfigRarity
{
    public ItemTier ItemTier { get; init; }
    public float AvailableFloor { get; init; }
    public float MinFloor { get; init; }
    public float BaseChance { get; init; }
    public float ChancePerFloor { get; init; }
    public float MaxChance { get; init; }

    // The text ids of the tier's name for items and for weapons.
    public string ItemTierNameUI { get; init; } = "";
    public string WeaponTierNameUI { get; init; } = "";

    public Color BackgroundIconColor { get; init; } = Color.White;
    public Color TextHeaderColor { get; init; } = Color.White;
    public Color SelectionColor { get; init; } = Color.White;
}

/// <summary>The reroll prices. The first price depends on the floor, and each further reroll multiplies it by MultiplyValue.</summary>
public sealed record PriceMultiplierConfig
{
    public float MultiplyValue { get; init; }
    public required IReadOnlyList<FloorPriceConfig> FloorPriceRerollConfigs { get; init; }
}

public sealed record FloorPriceConfig(int Floor, float StartPrice);

/// <summary>A keyword in descriptions and the colour in which it is shown.</summary>
public sealed record DescriptionColorConfig(string PrefixStrReplace, Color Color)
{
    public string ColorToHEXString() => Color.ToHex();
}

/// <summary>The config of one stat: its bounds, its default value for players and the text ids that describe it.</summary>
public sealed record CharacterStatConfig(CharacterStatType StatType, float MinValue, float MaxValue)
{
    /// <summary>The default base value for player characters that do not set their own.</summary>
    public float BaseValue { get; init; }

    /// <summary>Whether the player's stat is applied to other values as a flat amount or as a percentage.</summary>
    public StatModifierType ModifierType { get; init; }

    /// <summary>The part of the text ids that identifies this stat.</summary>
    public string Text { get; init; } = "";

    [JsonIgnore] public string DisplayText => $"statsdesc.{Text}";
    [JsonIgnore] public string DescriptionExtra => $"statsdesc.{Text}_extra";
    [JsonIgnore] public string DescriptionNeutral => $"statsdesc.{Text}_neutral";
    [JsonIgnore] public string DescriptionPositive => $"statsdesc.{Text}_positive";
    [JsonIgnore] public string DescriptionNegative => $"statsdesc.{Text}_negative";
}

/// <summary>The chance in percent that an enemy drops coins. It falls by DecreaseRate with each floor, down to MinChance.</summary>
public readonly record struct CoinsDropChanceConfig(float BaseChance, float DecreaseRate, float MinChance);
