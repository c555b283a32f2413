namespace Kelvara.Presentation;

/// <summary>Keeps lava, flames and clouds moving while the game stands still.</summary>
public sealed class ShaderGlobalTime : Component
{
    const float Still = 0.01f;    // of the usual speed

    protected override void OnLateFrame()
    {
        if (Time.Scale <= Still) World.Single<Drawables>().StillSeconds += Time.RealDelta;
    }
}
