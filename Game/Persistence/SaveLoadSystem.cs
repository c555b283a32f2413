namespace Kelvara.Persistence;

/// <summary>Owns the save document of the current slot and the working record of the casual run.</summary>
public sealed class SaveLoadSystem : Component
{
    /// <summary>The casual run in progress as it stands now. It reaches the document by <c>SaveGame(true)</c>.</summary>
    public RunProgression TempRunProgression { get; private set; } = null!;

    public void Initialize() { }
    public GameData GetCurrentGameData() => null!;
    public void SaveGame(bool saveRunProgression) { }
}
