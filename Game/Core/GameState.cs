namespace Kelvara.Core;

/// <summary>Where the program is.</summary>
public enum GameState
{
    None = 0,
    Loading = 1,    // a saved run is being resumed: its events are replayed
    Playing = 2,
}

public enum GameMode { None = 0, Casual = 1, Rank = 2 }

/// <summary>Saved runs store the number.</summary>
public enum DifficultyLevel
{
    Normal = 0,
    Hard = 1,
    Hell = 2,
    Ragnarok = 3,
    Ranking = 4,    // of every ranked run
}
