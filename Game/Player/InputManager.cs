namespace Kelvara.Player;

/// <summary>Turns the devices' input into what the player does in play and on screens.</summary>
public sealed class InputManager : IDisposable
{
    public void Tick() { }
    public void Dispose() { }
}
