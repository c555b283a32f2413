namespace Kelvara.Items;

/// <summary>The list of challenges that a chamber can have.</summary>
public sealed record ObjectiveConfigSO : Asset
{
    public required IReadOnlyList<BaseObjective> Objectives { get; init; }

    /// <summary>Returns a copy of a random challenge. If all are excluded, the exclusions are ignored.</summary>
    public BaseObjective RandomObjective(IReadOnlyCollection<string> excludeObjectiveIds)
    {
        var candidates = Objectives.Where(o => !excludeObjectiveIds.Contains(o.Id)).ToList();
        return World.Current.Random.Pick(candidates.Count > 0 ? candidates : Objectives).Clone();
    }

    public BaseObjective? GetObjectiveForName(string objective) => Objectives.LastOrDefault(o => o.Id == objective)?.Clone();
}

/// <summary>The list of rewards for completing a challenge.</summary>
public sealed record ObjectiveRewardConfigSO : Asset
{
    public required IReadOnlyList<BaseObjectiveReward> Rewards { get; init; }

    public BaseObjectiveReward RandomReward() => World.Current.Random.Pick(Rewards).Clone();
    public BaseObjectiveReward? GetRewardForName(string rewardName) => Rewards.LastOrDefault(r => r.Id == rewardName)?.Clone();
}
