namespace Kelvara.Presentation;

/// <summary>Finds points of the world by their place on the screen, measured once when the scene starts.</summary>
public sealed class ScreenCameraPos3D : Component
{
    const float Ahead = 10;

    static ScreenCameraPos3D? instance;

    GameCamera? cam;
    Vector3 buttonLeft, topRight, startPos;

    /// <summary>From (0, 0) at the lower left to (1, 1).</summary>
    public Vector2 position { get; set; }

    public static Vector3 GetPos(float x, float y)
    {
        if (instance.Alive() is not { } found) return Vector3.Zero;
        var size = found.topRight - found.buttonLeft;
        var moved = (found.cam.Alive()?.Object.Position ?? found.startPos) - found.startPos;
        return found.buttonLeft + new Vector3(x * size.X, y * size.Y, size.Z) + moved;
    }

    public void Move()
    {
        var from = Object.Position;
        Run(Glide());

        IEnumerator<Wait> Glide()
        {
            for (float t = 0; t < 1;)
            {
                t += Time.Delta;
                Object.Position = Vector3.Lerp(from, GetPos(position.X, position.Y), 1 - MathF.Pow(1 - Math.Clamp(t, 0, 1), 2));
                yield return Wait.Frame;
            }
        }
    }

    protected override void OnStart()
    {
        if (instance.IsAlive() || World.Single<Drawables>().Camera is not { } camera) return;
        (instance, cam, startPos) = (this, camera, camera.Object.Position);
        buttonLeft = camera.ToWorld(Vector2.Zero, Ahead);
        topRight = camera.ToWorld(camera.ScreenSize, Ahead);
    }
}
