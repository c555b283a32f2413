namespace Kelvara.Presentation;

/// <summary>Finds points of the world by their place on the screen, and can move its object to one.</summary>
public sealed class ScreenCameraPos3D : Component
{
    const float Ahead = 10;

    /// <summary>The screen position, from (0, 0) at the lower left to (1, 1) at the upper right.</summary>
    public Vector2 position { get; set; }

    /// <summary>Returns the world point at a screen position. It uses the current camera, so it stays correct after a move or a resize.</summary>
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
