using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.DevTools;

/// <summary>Raises one of the player's stats, or the modification that scales its gains.</summary>
sealed class AddStatTest : Component
{
    PlayerCharacter? player;

    public CharacterStatType type { get; set; }
    public float value { get; set; }

    StatModifier Modifier => new(type, StatModifierType.FLAT, value);

    protected override void OnEnable() => player = World.Find<PlayerCharacter>();

    public void AddBaseFlatStat()
    {
        GameCore.PlayerData.AddStatModifier(Modifier, calWithMod: true);
        player.Alive()?.AddFlatStatValue(type, value);
        ActionManager.OnPlayerDataStatChange?.Invoke(type);
    }

    public void AddModificationStat()
    {
        GameCore.PlayerData.AddModificationStat(Modifier);
        player.Alive()?.AddModificationStat(Modifier);
        ActionManager.OnPlayerDataStatChange?.Invoke(type);
    }
}
