namespace Kelvara.Enemies;

/// <summary>Finds walkable points. The methods return the zero vector if there is none.</summary>
public static class NavMeshUtility
{
    const int Tries = 99;

    public static Vector3 GetRandomNavPositionWithRange(SceneObject around, float range)
    {
        var world = around.World;
        for (int i = 0; i < Tries; i++)
        {
            if (world.Navigation.Nearest(around.Position + world.Random.InUnitSphere() * range, 1, out var found)) return found;
        }

        return Vector3.Zero;
    }

    /// <summary>Returns the walkable point at this distance from the target, in the direction of <paramref name="myPosition"/>.</summary>
    public static Vector3 GetOppositeNavPositionWithLength(Vector3 targetPosition, Vector3 myPosition, float length)
    {
        var point = targetPosition + Maths.Normalize(myPosition - targetPosition) * length;
        return World.Current.Navigation.Nearest(point, 1, out var found) ? found : Vector3.Zero;
    }
}
