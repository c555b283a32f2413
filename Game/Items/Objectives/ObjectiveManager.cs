using Kelvara.Core;

namespace Kelvara.Items;

/// <summary>A chamber's challenge with its reward.</summary>
public sealed record ObjectiveInfo(BaseObjective Objective, BaseObjectiveReward Reward);

/// <summary>Picks a chamber's challenge, tracks whether it is completed, and gives its reward at the end.</summary>
public sealed class ObjectiveManager : Component
{
    const string CoinObjective = "OBJ005", BreakObjective = "OBJ006";    // Contests drop no coins, and the first chamber has nothing to break.
    const string FirstChamber = "Muspelheim_01";

    static ObjectiveManager? instance;

    ObjectiveInfo? infoInUse;
    bool isComplete;

    /// <summary>The chance in percent that a chamber has a challenge.</summary>
    public float chance { get; set; } = 10;
    public required ObjectiveConfigSO objectiveConfig { get; init; }
    public required ObjectiveRewardConfigSO rewardConfig { get; init; }

    /// <summary>For testing: if set, every challenge is this one, with the reward named below.</summary>
    public string testObjectiveID { get; set; } = "";
    public string testRewardID { get; set; } = "";

    public static bool IsCompleted => instance.Alive()?.isComplete ?? false;

    protected override void OnEnable()
    {
        if (!instance.IsAlive()) instance = this;
    }

    protected override void OnDisable() => Drop();

    /// <summary>Rolls the chamber's challenge and returns it, or null if there is none. It tracks no progress until it is started.</summary>
    public static ObjectiveInfo? CreateObjective(Action<int, int>? onProgress) => instance.Alive()?.Create(onProgress);

    public static ObjectiveInfo? CreateObjective(Action<int, int>? onProgress, string objectiveName, string rewardName) =>
        instance.Alive()?.Create(onProgress, objectiveName, rewardName);

    public static void StartCreatedObjective() => instance.Alive()?.infoInUse?.Objective.StartObjective();

    /// <summary>Ends the challenge and gives its reward if it was completed.</summary>
    public static void EndObjective()
    {
        if (instance.Alive() is not { infoInUse: { } info } manager)
        {
            Log.Error("No objective to end.");
            return;
        }

        if (manager.isComplete) info.Reward.GetReward();
        manager.Drop();
    }

    /// <summary>Ends the challenge without a reward.</summary>
    public static void RemoveExistObjective() => instance.Alive()?.Drop();

    ObjectiveInfo? Create(Action<int, int>? onProgress)
    {
        // ORDER: chance, challenge, reward. A resumed chamber repeats these draws.
        if (testObjectiveID != "") return Create(onProgress, testObjectiveID, testRewardID);
        isComplete = false;
        if (!RollChance()) return null;

        var excluded = new List<string>();
        if (CoreGameManager.hasInstance && GameCore.CurrentGameController is { } chamber)
        {
            if (chamber.MapType == MapType.Endless) return null;
            if (chamber.MapType == MapType.Contest) excluded.Add(CoinObjective);
            if (chamber.Object.Scene?.Name == FirstChamber) excluded.Add(BreakObjective);
            excluded.AddRange(objectiveConfig.Objectives.Where(objective => !objective.CanBeMetIn(chamber)).Select(objective => objective.Id));
        }

        return Use(objectiveConfig.RandomObjective(excluded), rewardConfig.RandomReward(), onProgress);
    }

    ObjectiveInfo? Create(Action<int, int>? onProgress, string objectiveName, string rewardName)
    {
        isComplete = false;
        if (!RollChance()) return null;
        if (objectiveConfig.GetObjectiveForName(objectiveName) is { } objective && rewardConfig.GetRewardForName(rewardName) is { } reward)
            return Use(objective, reward, onProgress);
        Log.Error($"[ObjectiveManager] No challenge '{objectiveName}' with reward '{rewardName}'.");
        return null;
    }

    bool RollChance() => chance > World.Random.Range(0, 100);

    ObjectiveInfo Use(BaseObjective objective, BaseObjectiveReward reward, Action<int, int>? onProgress)
    {
        Drop();
        objective.OnProgress += UpdateCompletion;
        objective.OnProgress += onProgress;
        return infoInUse = new(objective, reward);
    }

    /// <summary>Updates the completed state. A "do not" challenge counts as completed
    /// until it fails; any other stays completed once its target is reached.</summary>
    void UpdateCompletion(int current, int target)
    {
        if (target == BaseObjective.Forbidden) isComplete = current < BaseObjective.Forbidden;
        else isComplete |= current >= target;
    }

    void Drop()
    {
        if (infoInUse == null) return;
        infoInUse.Objective.EndObjective();
        infoInUse.Objective.ForgetListeners();
        infoInUse = null;
    }
}
