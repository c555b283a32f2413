namespace Kelvara.Desktop;

/// <summary>Starts the game.</summary>
static class Program
{
    static int Main() => 0;
}
