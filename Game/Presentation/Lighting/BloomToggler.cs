using Kelvara.Core;

namespace Kelvara.Presentation;

/// <summary>Switches bloom on or off according to the player's HDR setting.</summary>
public sealed class BloomToggler : Component
{
    PostVolume postProcessVolume = null!;    // set in OnCreate

    public void ToggleBloom(bool on) => postProcessVolume.Bloom = on;

    protected override void OnCreate() => postProcessVolume = Object.Require<PostVolume>();

    protected override void OnEnable()
    {
        ToggleBloom(World.Preferences.GetInt(PreferenceKeys.Bloom) == 1);
        ActionManager.OnToggleHDR += ToggleBloom;
    }

    protected override void OnDisable() => ActionManager.OnToggleHDR -= ToggleBloom;
}
