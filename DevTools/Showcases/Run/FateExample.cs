using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Player;

namespace Kelvara.DevTools;

/// <summary>Gives the player fates by hand.</summary>
sealed class FateExample : Component
{
    const float ShieldStep = 10;

    PlayerData playerData = null!;    // set when enabled
    PlayerCharacter? player;

    /// <summary>The id of a fate, or of a god for <see cref="AddAllFate"/>.</summary>
    public string id { get; set; } = "";

    protected override void OnEnable()
    {
        playerData = GameCore.PlayerData;
        player = GameCore.Player;
    }

    public void Init()
    {
        if (player == null) return;
        player.Object.Active = true;
        player.Run(player.Initialize(playerData));
        FateManager.Initialize();
        FateManager.SetCharacter(player);
    }

    public void RandomFate() => id = FateManager.RandomFate()?.Id ?? id;

    public void AddFate() => ActionManager.OnFateSelection?.Invoke(id);

    public void AddAllFate()
    {
        var god = GameDataCenter.GodsTrailsConfigDatabase.GetAll().Find(candidate => candidate.Id == id);
        foreach (var fate in god?.FateDetails ?? []) ActionManager.OnFateSelection?.Invoke(fate.Id);
    }

    public void TestIncreaseShield() => player?.IncreaseShield(ShieldStep);
}
