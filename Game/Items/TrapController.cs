namespace Kelvara.Items;

/// <summary>Drives the traps of a combat chamber: spikes, falling rocks, lava.</summary>
public sealed class TrapController : Component
{
    public IEnumerator<Wait> CoroutineInitialize() { yield return Wait.Frame; }

    /// <summary>From now on rocks fall.</summary>
    public void StartPlayRockTrap() { }
    public void StopActiveTrap() { }
}
