namespace Kelvara.Core;

/// <summary>Whether a run is being resumed, being played, or neither.</summary>
public enum GameState
{
    None = 0,
    Loading = 1,    // a saved run is being resumed: its events are replayed
    Playing = 2,
}

public enum GameMode { None = 0, Casual = 1, Rank = 2 }

/// <summary>The difficulty of a run. Saved runs store the number, so the values must not change.</summary>
public enum DifficultyLevel
{
    Normal = 0,
    Hard = 1,
    Hell = 2,
    Ragnarok = 3,
    Ranking = 4,    // Used by every ranked run.
}
