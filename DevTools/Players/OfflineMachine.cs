namespace Kelvara.DevTools;

/// <summary>A computer without a window and without a network.</summary>
sealed class OfflineMachine : Machine
{
    public override bool HasNetwork => false;
}
