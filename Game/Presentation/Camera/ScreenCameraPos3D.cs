namespace Kelvara.Presentation;

/// <summary>Finds points of the world by their place on the screen, and can move its object to one.</summary>
public sealed class ScreenCameraPos3D : Component
{
    const float Ahead = 10;

    /// <summary>From (0, 0) at the lower left to (1, 1).</summary>
    public Vector2 position { get; set; }

    /// <summary>Asks the camera each time, so it holds in any pose and after the window was resized.</summary>
    public static Vector3 GetPos(float x, float y) =>
        World.Current.Single<Drawables>().Camera is { } camera ? camera.ToWorld(new Vector2(x, y) * camera.ScreenSize, Ahead) : Vector3.Zero;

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
}
