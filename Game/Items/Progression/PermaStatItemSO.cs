using System.Text.Json.Serialization;
using Kelvara.Presentation;

namespace Kelvara.Items;

/// <summary>A permanent upgrade, which is bought with fertilizer and applies to every later run.</summary>
public sealed record PermaStatItemSO : Asset
{
    public float BaseCost { get; init; }

    /// <summary>If above 0, every level has this price. Otherwise the price grows from the base cost.</summary>
    public float StableUpgradeCost { get; init; }

    public int MaxLevel { get; init; }

    /// <summary>The effect of each level, starting with level 1. Each entry holds the level's total value, not an increment.</summary>
    [JsonPropertyName("effects")] public IReadOnlyList<PermaStatEffect> EffectLevelInfos { get; init; } = [];

    /// <summary>If true, a separate description is shown until the first level is bought.</summary>
    public bool UseLevel0EffectInfo { get; init; }

    [JsonIgnore] public string Name => Locales.Get($"permastat.{Id}_name");
    [JsonIgnore] public string Description => Locales.Get($"permastat.{Id}_desc");
    [JsonIgnore] public bool IsStableUpdateCost => StableUpgradeCost > 0;

    /// <summary>The price of the next level for someone who has bought <paramref name="level"/> of them.</summary>
    public float GetUpgradeCost(int level, bool isStable) => isStable ? StableUpgradeCost : CostCalculator.Calculate(level + 1, BaseCost);

    public PermaStatEffect? GetPermaEffect(int level)
    {
        if (level >= 1 && level <= EffectLevelInfos.Count) return EffectLevelInfos[level - 1];
        Log.Error(new ArgumentOutOfRangeException(nameof(level), level, $"'{Id}' has {EffectLevelInfos.Count} levels.").ToString());
        return null;
    }

    /// <summary>Returns the short, coloured description of the upgrade's effect at a level.</summary>
    public string GetDisplayEffectInfo(int level)
    {
        string text = Locales.Get($"permastat.{Id}_effect");
        if (Math.Min(MaxLevel, level) > 0) text = $"<color=POSITIVE>{text}</color>";
        return Tools.ApplyDescriptionColors(Insert(text, level));
    }

    public string GetDetailEffectInfo(int level)
    {
        bool isLevel0 = UseLevel0EffectInfo && Math.Min(MaxLevel, level) <= 0;
        return Insert(Locales.Get(isLevel0 ? $"permastat.{Id}_detail0" : $"permastat.{Id}_detail"), level);
    }

    string Insert(string text, int level)
    {
        level = Math.Min(MaxLevel, level);
        float value = level > 0 ? GetPermaEffect(level)?.StatValue ?? 0 : 0;
        return text.Fill(value);
    }
}

/// <summary>How the price of an upgrade grows with its level.</summary>
public static class CostCalculator
{
    /// <summary>Returns a level's price, which grows by 50 % per level and is rounded to tens.</summary>
    public static float Calculate(int nextLevel, float baseCost) =>
        MathF.Round(MathF.Pow(1.5f, nextLevel - 1) * baseCost / 10, MidpointRounding.ToEven) * 10;
}
