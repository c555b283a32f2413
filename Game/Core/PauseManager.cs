namespace Kelvara.Core;

/// <summary>Stops the game's time, not that of its menus.</summary>
public sealed class PauseManager : Component
{
    public bool IsPaused { get; private set; }

    public void Pause() { }
}
