namespace Kelvara.Presentation;

/// <summary>Keeps the shaders of lava, flames and clouds animating while the game is paused.</summary>
public sealed class ShaderGlobalTime : Component
{
    const float Still = 0.01f;    // a time scale up to this counts as paused

    protected override void OnLateFrame()
    {
        if (Time.Scale <= Still) World.Single<Drawables>().StillSeconds += Time.RealDelta;
    }
}
