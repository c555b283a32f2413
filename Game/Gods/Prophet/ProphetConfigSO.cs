using System.Text.Json.Serialization;
using Kelvara.Core;

namespace Kelvara.Gods;

public interface IConditionAble { bool Condition(); }

/// <summary>The definition of a prophet: a story in four parts, and the rewards from which a visit offers three sets.</summary>
public sealed record ProphetConfigSO : Asset, IConditionAble
{
    /// <summary>The name of the picture that is shown above the speech.</summary>
    public string Picture { get; init; } = "";
    public string Story { get; init; } = "";
    public IReadOnlyList<string> Paragraph { get; init; } = [];
    public bool IsAvailable { get; init; }
    [JsonPropertyName("conditions")] public IReadOnlyList<BaseProphetCondition>? prophetConditions { get; init; }
    [JsonPropertyName("rewards")] public IReadOnlyList<BaseProphetReward> prophetRewards { get; init; } = [];

    [JsonIgnore] public string LocalizedStory => Locales.Get(Story);

    /// <summary>What the prophet says after the first, second and third choice.</summary>
    [JsonIgnore] public string[] LocalizedParagraph => [.. Paragraph.Select(Locales.Get)];

    public bool Condition() => prophetConditions?.All(condition => condition.Condition()) ?? true;

    /// <summary>Returns random available rewards. These are the shared definitions, so use a <see cref="BaseProphetReward.Clone"/> of each.</summary>
    public List<BaseProphetReward> GetNewRandomProphetRewards(int maxRewardCount, ICollection<BaseProphetReward> exclude)
    {
        var candidates = prophetRewards.Where(reward => !exclude.Contains(reward) && reward.IsAvailable && reward.Condition()).ToList();
        if (CoreGameManager.hasInstance && GameCore.CurrentGameMode == GameMode.Rank)
            candidates.RemoveAll(reward => reward is FertilizerProphetReward);
        return candidates.GetRandomElements(maxRewardCount);
    }
}

/// <summary>A condition that must be met for a prophet to appear.</summary>
public abstract class BaseProphetCondition : IConditionAble
{
    public abstract bool Condition();
}
