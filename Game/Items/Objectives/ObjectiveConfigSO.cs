namespace Kelvara.Items;

/// <summary>The challenges that a chamber may hold.</summary>
public sealed record ObjectiveConfigSO : Asset
{
    public required IReadOnlyList<BaseObjective> Objectives { get; init; }

    /// <summary>A copy of one of them. When all are excluded, any may come.</summary>
    public BaseObjective RandomObjective(IReadOnlyCollection<string> excludeObjectiveIds)
    {
        var candidates = Objectives.Where(o => !excludeObjectiveIds.Contains(o.Id)).ToList();
        return World.Current.Random.Pick(candidates.Count > 0 ? candidates : Objectives).Clone();
    }

    public BaseObjective? GetObjectiveForName(string objective) => Objectives.LastOrDefault(o => o.Id == objective)?.Clone();
}

/// <summary>What a completed challenge may pay.</summary>
public sealed record ObjectiveRewardConfigSO : Asset
{
    public required IReadOnlyList<BaseObjectiveReward> Rewards { get; init; }

    public BaseObjectiveReward RandomReward() => World.Current.Random.Pick(Rewards).Clone();
    public BaseObjectiveReward? GetRewardForName(string rewardName) => Rewards.LastOrDefault(r => r.Id == rewardName)?.Clone();
}
