using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Prepares a run for the chosen difficulty: selects the realm, generates the map and grants the bonus items.</summary>
public static class RunStart
{
    /// <summary>Prepares the run and calls <paramref name="ready"/> once the map
    /// exists. It never calls it for a difficulty without a realm.</summary>
    public static void Prepare(DifficultyLevel level, Action ready)
    {
        if (GameCore.GameConfig.GetDifficultyConfig(level).GameplayData?.Value is not { } realm) return;    // Already logged.
        GameCore.CurrentGameplayData = realm;
        GameCore.DifficultyLevel = level;
        // ORDER: generate the map first. That sets the floor under which the items are logged, and its random draws come before theirs.
        UICanvasManager.Instance.EnsureUI<UIChamberSelection>(UIKey.ChamberSelection, map =>
        {
            if (map == null) return;
            map.GenerateNewPathUI(realm.PathData);
            GameCore.MaxFloor = realm.PathData.Value.MaxFloor;
            GrantBonusItems(realm);
            ready();
        });
    }

    public static void GrantBonusItems(GameplayDataConfigSO realm)
    {
        foreach (string id in realm.BonusItems)
        {
            if (GameCore.ItemCollector.RequestItemInPoolsByItemId(id) is { } item) GameCore.PlayerData.AddItem(item);
            else Log.Warning($"[RunStart] No bonus item '{id}' is left.");
        }
    }
}
