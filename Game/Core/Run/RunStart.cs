using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Turns a chosen difficulty into a run: its realm, its map and what the realm gives along.</summary>
public static class RunStart
{
    /// <summary>Goes on when the run's map is there; not at all for a difficulty without a realm.</summary>
    public static void Prepare(DifficultyLevel level, Action ready)
    {
        if (GameCore.GameConfig.GetDifficultyConfig(level).GameplayData?.Value is not { } realm) return;    // said why
        GameCore.CurrentGameplayData = realm;
        GameCore.DifficultyLevel = level;
        // ORDER: the map first. It sets the floor under which the items are logged, and draws before them.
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
