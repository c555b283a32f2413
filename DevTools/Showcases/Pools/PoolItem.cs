namespace Kelvara.DevTools;

/// <summary>The object that the pool showcases take from their pools.</summary>
sealed class PoolItem : Component
{
    const float ScatterRadius = 20;

    public static PoolItem Build(string model)
    {
        var item = new SceneObject("Pool item") { LocalScale = new(1.5f) };
        item.Add(new ModelView(model));
        return item.Add(new PoolItem());
    }

    public static Vector3 RandomPointOnGround()
    {
        var point = Effects.Random.InUnitCircle() * ScatterRadius;
        return new(point.X, 0, point.Y);
    }

    public static Vector3 RandomPointInBall() => Effects.Random.InUnitSphere() * ScatterRadius;
}
