using Kelvara.Core;
using Kelvara.Gods;

namespace Kelvara.DevTools;

/// <summary>Chooses a god by hand, and raises the event that tells fates and the HUD that the god's skill was used.</summary>
sealed class GodTrailsExample : Component
{
    public GodType godType { get; set; } = GodType.Forseti;

    public void Init() => GodTrailsManager.Init();
    public void SelectGod() => ActionManager.OnGodSelection?.Invoke(godType);
    public void UseGodTrail() => ActionManager.OnUseGodTrail?.Invoke();
}
