using Kelvara.Core;
using Kelvara.Gods;

namespace Kelvara.DevTools;

/// <summary>The keys Z X C V B N M and Comma each choose a god, grant nine fates and full mana, and use the god's skill.</summary>
sealed class FightRoomGods : Component
{
    const int Fates = 9;

    static readonly string[] keys = ["z", "x", "c", "v", "b", "n", "m", "comma"];

    protected override void OnFrame()
    {
        foreach (var device in World.Input.Devices)
        {
            for (int i = 0; i < keys.Length; i++) if (device.IsPressed(keys[i])) Run(Call((GodType)(i + 1)));
        }
    }

    IEnumerator<Wait> Call(GodType god)
    {
        if (GodTrailsManager.GetGodsTrailData(god) == null) GodTrailsManager.Init();
        var data = GodTrailsManager.GetGodsTrailData(god)!;
        ActionManager.OnGodSelection?.Invoke(god);
        GodTrailsManager.InitVFXPooling();
        foreach (var fate in data.FateDetails.Take(Fates).Skip(FateManager.GetFateCount(god))) ActionManager.OnFateSelection?.Invoke(fate.Id);
        yield return Wait.Frames(3);
        GameCore.Player?.IncreaseCurrentMana(1000);
        GodTrailsManager.PlayGodSkill();
    }
}
