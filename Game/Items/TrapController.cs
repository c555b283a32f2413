using Kelvara.Enemies;

namespace Kelvara.Items;

/// <summary>Drives the traps of a combat chamber: spikes, falling rocks, lava.</summary>
public sealed class TrapController : Component
{
    public IEnumerator<Wait> CoroutineInitialize() { yield return Wait.Frame; }

    /// <summary>From now on rocks fall.</summary>
    public void StartPlayRockTrap() { }
    public void StopActiveTrap() { }

    /// <summary>After the delay a rock falls somewhere in the chamber.</summary>
    public void PlayRockTrapWithDelay(float delay) { }

    /// <summary>After the delay a pool of lava opens somewhere in the chamber, on behalf of an enemy.</summary>
    public void PlayLavaTrap(EnemyCharacter enemyCharacter, float damage, float damageInterval, float duration, float radius, float delay) { }
}
