namespace Kelvara.Persistence;

/// <summary>Something that went wrong with the save file and that the player has to be told.</summary>
public enum SaveProblem
{
    /// <summary>The file could not be read, so it was renamed and a new save was created.</summary>
    SetAside,
    /// <summary>Only the saved run could not be read.</summary>
    RunDropped,
    /// <summary>The file could not be written.</summary>
    NotWritten,
}
