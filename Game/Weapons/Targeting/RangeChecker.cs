using Kelvara.Enemies;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Picks the player's targets among the enemies in range, first by enemy type priority and then by distance. With manual aiming, enemies in
/// the aimed direction are preferred.</summary>
public sealed class RangeChecker : Component
{
    const float Refresh = 0.1f, CosThreshold = 0.5f;    // CosThreshold is the cosine of the aim cone's half angle, 60 degrees.

    public static readonly ObjectTemplate Template = new("RangeChecker", static () =>
    {
        var o = new SceneObject("RangeChecker");
        o.Add(new RangeChecker());
        return o;
    });

    readonly List<EnemyCharacter> enemiesInRange = [], foundEnemies = [], validCandidates = [];
    readonly Dictionary<EnemyType, int> enemyPrioritySettings = [];
    EnemyCharacter? nearestEnemy;
    float nearestEnemyDistance = float.MaxValue, highestPriority = float.MaxValue, range, timeCounter;
    ManualFocus? manualFocus;

    public Vector3 GetBasePosition() => Object.Position;
    public void UpdateBasePosition(Vector3 position) => Object.Position = position;

    protected override void OnCreate()
    {
        LoadPriority(EnemyType.BOSS, "BossPriority", 1);
        LoadPriority(EnemyType.MINIBOSS, "MiniBossPriority", 2);
        LoadPriority(EnemyType.ELITE, "ElitePriority", 3);
        LoadPriority(EnemyType.NORMAL, "NormalPriority", 4);
        LoadPriority(EnemyType.EGG, "EggPriority", 5);
        manualFocus = ManualFocus.instance.Alive() ?? World.Add(ManualFocus.Build()).Require<ManualFocus>();
    }

    void LoadPriority(EnemyType type, string key, int usual) => enemyPrioritySettings[type] = World.Preferences.GetInt(key, usual);

    protected override void OnFrame()
    {
        timeCounter += Time.Delta;
        if (timeCounter < Refresh) return;
        timeCounter = 0;
        ForgetNearest();
        GetNearestEnemyByObject.FindNearbyEnemies(Object.Position, range, enemiesInRange);
    }

    protected override void OnDisable() => Object.Destroy();

    /// <summary>Sets the search range and returns the best target, or null. The enemies in range are refreshed only every 0.1 seconds.</summary>
    public SceneObject? GetNearest(float range)
    {
        this.range = range;
        return GetNearestEnemy();
    }

    public SceneObject? GetNearestEnemy()
    {
        var candidates = GetAimedAt();
        for (int i = candidates.Count - 1; i >= 0; i--)
        {
            var enemy = candidates[i];
            if (!IsValid(enemy)) continue;
            float priority = GetPriority(enemy), distance = GetDistance(enemy);
            if (priority > highestPriority || (priority == highestPriority && distance >= nearestEnemyDistance)) continue;
            nearestEnemy = enemy;
            highestPriority = priority;
            nearestEnemyDistance = distance;
        }

        return nearestEnemy.Alive()?.Object;
    }

    public SceneObject? GetRandomInRange(float range)
    {
        this.range = range;
        FindValid();
        return validCandidates.Count == 0 ? null : validCandidates[World.Random.Range(0, validCandidates.Count)].Object;
    }

    public SceneObject? GetNearestBossOrMiniBoss()
    {
        FindValid();
        validCandidates.RemoveAll(static enemy => enemy.GetEnemyType() is not (EnemyType.BOSS or EnemyType.MINIBOSS));
        validCandidates.Sort(Compare);
        return validCandidates.Count == 0 ? null : validCandidates[0].Object;
    }

    /// <summary>Returns up to <paramref name="amount"/> targets, sorted by priority and then by distance.</summary>
    public List<SceneObject> GetNearestEnemies(int amount)
    {
        FindValid();
        validCandidates.Sort(Compare);
        var best = new List<SceneObject>();
        for (int i = 0; i < amount && i < validCandidates.Count; i++) best.Add(validCandidates[i].Object);
        return best;
    }

    public void ClearTarget()
    {
        ForgetNearest();
        enemiesInRange.Clear();
    }

    void ForgetNearest()
    {
        nearestEnemy = null;
        nearestEnemyDistance = float.MaxValue;
        highestPriority = float.MaxValue;
    }

    void FindValid()
    {
        validCandidates.Clear();
        foreach (var enemy in GetAimedAt())
        {
            if (IsValid(enemy)) validCandidates.Add(enemy);
        }
    }

    /// <summary>Returns the enemies inside the aim cone, or all enemies in range if auto aim is on or the cone is empty.</summary>
    List<EnemyCharacter> GetAimedAt()
    {
        if (ManualFocus.IsAutoAim || manualFocus.Alive() is not { } aim || GameCore.Player is not { } player) return enemiesInRange;
        foundEnemies.Clear();
        foreach (var enemy in enemiesInRange)
        {
            if (!enemy.IsAlive()) continue;
            if (Vector3.Dot(aim.Direction, Maths.Normalize(enemy.Object.Position - player.Object.Position)) > CosThreshold) foundEnemies.Add(enemy);
        }

        return foundEnemies.Count > 0 ? foundEnemies : enemiesInRange;
    }

    int Compare(EnemyCharacter a, EnemyCharacter b)
    {
        int order = GetPriority(a).CompareTo(GetPriority(b));
        return order != 0 ? order : GetDistance(a).CompareTo(GetDistance(b));
    }

    float GetDistance(EnemyCharacter enemy) => Vector3.DistanceSquared(enemy.Object.Position, Object.Position);

    /// <summary>Returns the target priority, where lower comes first. A treasure box soon runs away, so it comes before any boss.</summary>
    int GetPriority(EnemyCharacter enemy) => enemy is TreasureBoxCharacter ? 0 : enemyPrioritySettings[enemy.GetEnemyType()];

    static bool IsValid(EnemyCharacter enemy) => enemy.IsAlive() && enemy is { IsIgnoredTargetByPlayer: false, isDie: false };
}
