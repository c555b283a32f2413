using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;

namespace Kelvara.Weapons;

/// <summary>Finds and damages enemies around a position.</summary>
public static class GetNearestEnemyByObject
{
    /// <summary>Returns the nearest enemy within the radius, including dying ones, or null if there is none.</summary>
    public static SceneObject? FindNearestEnemy(Vector3 position, float radius, EnemyCharacter? excluded = null)
    {
        using var colliders = GlobalBuffers.ColliderBuffer;
        int count = World.Current.Physics.OverlapSphere(position, radius, colliders.Value, LayerMasks.Enemy);
        SceneObject? nearest = null;
        float least = float.PositiveInfinity;
        for (int i = 0; i < count; i++)
        {
            if (colliders.Value[i].Get<EnemyCharacter>() is not { } enemy || enemy == excluded) continue;
            float distance = Vector3.DistanceSquared(position, enemy.Object.Position);
            if (distance < least)
            {
                least = distance;
                nearest = enemy.Object;
            }
        }

        return nearest;
    }

    /// <summary>Clears the list and fills it with all enemies within the radius.</summary>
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

    /// <summary>Applies the damage and then the status effect to each enemy within the radius. Either may be null.</summary>
    public static void StrikeNearbyEnemies(Vector3 position, float radius, DamageInfo? hit, BaseStatusEffectSO? effect = null)
    {
        using var enemies = GlobalBuffers.EnemyBuffer;
        FindNearbyEnemies(position, radius, enemies.Value);
        foreach (var enemy in enemies.Value)
        {
            if (hit is { } blow) enemy.TakeDamage(blow);
            if (effect != null) enemy.ApplyStatusEffect(effect);
        }
    }
}
