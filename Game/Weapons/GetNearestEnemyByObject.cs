using Kelvara.Core;
using Kelvara.Enemies;

namespace Kelvara.Weapons;

/// <summary>Finds enemies around a place.</summary>
public static class GetNearestEnemyByObject
{
    /// <summary>All enemies that a sphere touches. Empties the list first.</summary>
    public static void FindNearbyEnemies(Vector3 position, float radius, List<EnemyCharacter> result, EnemyCharacter? excluded = null)
    {
        result.Clear();
        using var colliders = GlobalBuffers.ColliderBuffer;
        int count = World.Current.Physics.OverlapSphere(position, radius, colliders.Value, LayerMasks.Enemy);
        for (int i = 0; i < count; i++)
        {
            if (colliders.Value[i].Get<EnemyCharacter>() is { } enemy && enemy != excluded) result.Add(enemy);
        }
    }
}
