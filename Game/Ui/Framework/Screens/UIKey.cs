namespace Kelvara.Ui;

/// <summary>Identifies a screen. Content files store the numeric values.</summary>
public enum UIKey
{
    None = 0,
    Gameplay = 1,
    StatBooster = 2,
    Shop = 3,
    LevelUpFate = 4,
    ItemFound = 5,
    GameResult = 6,
    GameProgress = 7,
    Blacksmith = 8,
    Prophet = 9,
    ChamberSelection = 10,
    DifficultySelection = 11,
    PauseMenu = 12,
    GameplayInfo = 13,
    GodAndFateInfoPanel = 14,
    ConfirmationPopup = 15,
    KelvaraCodex = 16,
    OptionMenu = 17,
    SceneLoading = 18,
    GameShop = 19,
    GameEnd = 20,
}

/// <summary>Which scene builds a screen ahead of its first use.</summary>
public enum UIPreloadGroup { None = 0, Global = 1, MainMenu = 2, CharSelection = 3, Gameplay = 4 }
