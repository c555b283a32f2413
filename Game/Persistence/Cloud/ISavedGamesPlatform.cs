namespace Kelvara.Persistence;

public enum SignInStatus { Success, InternalError, Canceled }

public enum SavedGameStatus { Success, TimeoutError, InternalError, AuthenticationError, BadInputError }

/// <summary>One version of a saved game. A game that was never saved has no data.</summary>
public sealed record SavedGame(string FileName, string Description, TimeSpan TotalTimePlayed, byte[] Data);

/// <summary>Decides between two versions of which neither descends from the other: returns one of them, or one with new data.</summary>
public delegate SavedGame ConflictResolver(SavedGame stored, SavedGame competing);

/// <summary>A platform's sign-in and saved games. No operation throws for a failure of the platform;
/// each calls back exactly once, inside <see cref="Dispatch"/>.</summary>
public interface ISavedGamesPlatform
{
    string UserId { get; }

    void SignIn(bool isInteractive, Action<SignInStatus> done);

    /// <summary>Reads a saved game. Conflicts are resolved and stored first, two versions at a time. The game is null after a failure.</summary>
    void Open(string name, ConflictResolver resolve, Action<SavedGameStatus, SavedGame?> done);

    /// <summary>Stores a new version of a game that was opened.</summary>
    void Commit(SavedGame game, Action<SavedGameStatus, SavedGame?> done);

    /// <summary>Runs the callbacks of finished operations. It waits at most <paramref name="patience"/> for pending ones.</summary>
    void Dispatch(TimeSpan patience);
}
