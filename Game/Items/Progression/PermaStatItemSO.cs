using System.Text.Json.Serialization;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Items;

/// <summary>An upgrade that is bought with fertilizer and acts in every later run.</summary>
public sealed record PermaStatItemSO : Asset
{
    public float BaseCost { get; init; }

    /// <summary>The price of every level when above 0; else prices grow from the base cost.</summary>
    public float StableUpgradeCost { get; init; }

    public int MaxLevel { get; init; }

    /// <summary>The first entry belongs to level 1. Each holds the whole value of its level.</summary>
    [JsonPropertyName("effects")] public IReadOnlyList<PermaStatEffect> EffectLevelInfos { get; init; } = [];

    /// <summary>Shows a text of its own before the first level is bought.</summary>
    public bool UseLevel0EffectInfo { get; init; }

    [JsonIgnore] public string Name => LocalizeManager.Get($"permastat.{Id}_name");
    [JsonIgnore] public string Description => LocalizeManager.Get($"permastat.{Id}_desc");
    [JsonIgnore] public bool IsStableUpdateCost => StableUpgradeCost > 0;

    /// <summary>The price of the next level for someone who has bought <paramref name="level"/> of them.</summary>
    public float GetUpgradeCost(int level, bool isStable) => isStable ? StableUpgradeCost : CostCalculator.Calculate(level + 1, BaseCost);

    public PermaStatEffect? GetPermaEffect(int level)
    {
        if (level >= 1 && level <= EffectLevelInfos.Count) return EffectLevelInfos[level - 1];
        Log.Error(new ArgumentOutOfRangeException(nameof(level), level, $"'{Id}' has {EffectLevelInfos.Count} levels.").ToString());
        return null;
    }

    /// <summary>The short text of what so many levels give, with its colours.</summary>
    public string GetDisplayEffectInfo(int level)
    {
        string text = LocalizeManager.Get($"permastat.{Id}_effect");
        if (Math.Min(MaxLevel, level) > 0) text = $"<color=POSITIVE>{text}</color>";
        return Tools.ApplyDescriptionColors(Insert(text, level));
    }

    public string GetDetailEffectInfo(int level)
    {
        bool isLevel0 = UseLevel0EffectInfo && Math.Min(MaxLevel, level) <= 0;
        return Insert(LocalizeManager.Get(isLevel0 ? $"permastat.{Id}_detail0" : $"permastat.{Id}_detail"), level);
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
    /// <summary>Half as much again for each level, in whole tens.</summary>
    public static float Calculate(int nextLevel, float baseCost) =>
        MathF.Round(MathF.Pow(1.5f, nextLevel - 1) * baseCost / 10, MidpointRounding.ToEven) * 10;
}
