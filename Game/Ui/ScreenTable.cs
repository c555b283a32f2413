using static Kelvara.Ui.UIPoolingManager;

namespace Kelvara.Ui;

/// <summary>Lists all screens and pooled elements of the game's UI.</summary>
public static class ScreenTable
{
    /// <summary>Every screen that is built on demand, with its sort order, its class and the scene that preloads it.</summary>
    public static UIAssetRegistrySO Registry { get; } = new(
        new UIEntry(UIKey.Gameplay, 100, () => new UIGameplay(), UIPreloadGroup.Gameplay),
        new UIEntry(UIKey.GameplayInfo, 500, () => new UIGameplayInfo(), UIPreloadGroup.Gameplay),
        new UIEntry(UIKey.KelvaraCodex, 700, () => new UIKelvaraCodex()),
        new UIEntry(UIKey.GameShop, 700, () => new UIGameShop()),
        new UIEntry(UIKey.OptionMenu, 700, () => new UIOptionMenu(), UIPreloadGroup.Global),
        new UIEntry(UIKey.PauseMenu, 600, () => new UIPauseMenu(), UIPreloadGroup.Gameplay),
        new UIEntry(UIKey.GodAndFateInfoPanel, 675, () => new UIGodAndFateInfoPanel()),
        new UIEntry(UIKey.SceneLoading, 1000, () => new UISceneLoading(), UIPreloadGroup.Global),
        new UIEntry(UIKey.ChamberSelection, 400, () => new UIChamberSelection(), UIPreloadGroup.CharSelection),
        new UIEntry(UIKey.DifficultySelection, 400, () => new UIDifficultySelection(), UIPreloadGroup.CharSelection),
        new UIEntry(UIKey.ItemFound, 400, () => new UIItemFound(), UIPreloadGroup.Gameplay),
        new UIEntry(UIKey.LevelUpFate, 400, () => new UILevelUpFate(), UIPreloadGroup.Gameplay),
        new UIEntry(UIKey.Shop, 400, () => new UIShop(), UIPreloadGroup.Gameplay),
        new UIEntry(UIKey.Blacksmith, 400, () => new UIBlacksmith()),
        new UIEntry(UIKey.Prophet, 400, () => new UIProphet()),
        new UIEntry(UIKey.StatBooster, 400, () => new UIStatBooster()),
        new UIEntry(UIKey.GameEnd, 650, () => new UIGameEnd()),
        new UIEntry(UIKey.GameProgress, 650, () => new UIGameProgress()),
        new UIEntry(UIKey.GameResult, 650, () => new UIGameResult()),
        new UIEntry(UIKey.ConfirmationPopup, 900, () => new UIConfirmationPopup(), UIPreloadGroup.Global));

    // The screens that are released when each scene is left. The loadout keeps the map and the header, because the run needs them.
    public static UICleanupConfigSO LeavingMainMenu { get; } = new() { KeysToRelease = [UIKey.GameShop] };
    public static UICleanupConfigSO LeavingLoadout { get; } = new() { KeysToRelease = [UIKey.DifficultySelection] };
    public static UICleanupConfigSO LeavingRun { get; } = new()
    {
        KeysToRelease =
        [
            UIKey.Gameplay, UIKey.GameplayInfo, UIKey.ChamberSelection, UIKey.PauseMenu, UIKey.GodAndFateInfoPanel, UIKey.GameShop,
            UIKey.StatBooster, UIKey.ItemFound, UIKey.LevelUpFate, UIKey.Shop, UIKey.Blacksmith, UIKey.Prophet,
            UIKey.GameEnd, UIKey.GameProgress, UIKey.GameResult,
        ],
    };

    /// <summary>The templates of the pooled elements.</summary>
    public static Dictionary<ElementType, ElementTemplate> Elements { get; } = new()
    {
        [ElementType.SlotButton] = ElementTemplate.Of(static () => new UISlotButton { IsCanSubmit = false }, static b => b.ClearAllEvents()),
        [ElementType.SlotButtonGodsTrail] = ElementTemplate.Of(static () => new UISlotButtonGodsTrail { IsShowAmountOnSingleItem = true },
            static b => b.ClearAllEvents()),
        [ElementType.ItemStat] = ElementTemplate.Of(static () => new UIItemStat { UseSingleTextFormat = true }),
        [ElementType.NormalSlotInfo] = ElementTemplate.Of(static () => new UINormalInfoPanel()),
        [ElementType.GodSlotInfo] = ElementTemplate.Of(static () => new UIGodsTrailsInfoPanel()),
        [ElementType.UnlockSlotInfo] = ElementTemplate.Of(static () => new UIUnlockInfoPanel(), static p => p.ClearEvents()),
        [ElementType.StatInfo] = ElementTemplate.Of(static () => new UIStatInfoPanel()),
        [ElementType.ChamberInfo] = ElementTemplate.Of(static () => new UIChamberInfoPanel()),
    };
}
