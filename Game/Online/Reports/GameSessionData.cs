using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Persistence;

namespace Kelvara.Online;

/// <summary>One inventory slot of a report.</summary>
public sealed class ItemData
{
    public string? id;
    public int amount;
}

/// <summary>One chamber that the player chose on the map.</summary>
public sealed class ChamberData
{
    public int floor;
    public string? chamberType;
}

/// <summary>The summary of a run as the web API takes it. Field names are the JSON keys.</summary>
public sealed class GameSessionData
{
    public string? version;
    public string? matchId;
    public string? playerUid;
    public string? playerName;
    public string? platform;
    public string? difficulty;
    public string? status;
    public int floor;
    public string? character;
    public string? weapon;
    public List<string>? augments;
    public string? godTrail;
    public List<string>? fateFlavors;
    public List<ItemData>? items;
    public float totalGold;
    public float totalGoldUse;
    public int enemiesKill;
    public float damageResult;
    public float damageReceived;
    public List<string>? prophetChoice;
    public List<ChamberData>? chambers;
    public int revival;
    public int time;
    public float endlessTime;

    /// <summary>The run as it stands now; null when the game's managers are not there.</summary>
    public static GameSessionData? OfCurrentRun()
    {
        if (!CoreGameManager.hasInstance) return null;
        var core = CoreGameManager.Instance;
        if (!core.PlayerData.IsAlive() || !core.AbilityManager.IsAlive()) return null;

        var save = core.SaveLoadSystem.GetCurrentGameData();
        var run = core.RunProgressionData ?? save.RunProgressionData;
        var result = core.PlayerData.ResultGameData;
        return new()
        {
            version = GameData.ProgramVersion,
            matchId = run.Id,
            playerUid = save.PlayerUid,
            playerName = save.PlayerName,
            platform = World.Current.Machine.PlatformName,
            difficulty = DifficultyConfig.GenerateId(core.DifficultyLevel),
            status = result.EndGameResult.ToString(),
            floor = core.CurrentFloor,
            character = core.PlayerData.GetCharacterConfig()?.CharacterId ?? "Unknown",
            weapon = core.AbilityManager.CurrentWeaponData?.ItemID ?? "Unknown",
            augments = [.. core.AbilityManager.ActiveAugment.Select(augment => augment.ItemID)],
            godTrail = GodTrailsManager.GodActive()?.GodId ?? "None",
            fateFlavors = [.. FateManager.GetFateActive.Values.SelectMany(fates => fates).Select(fate => fate.Id)],
            items = [.. core.PlayerData.GetInventoryItemSlots().Select(slot => new ItemData { id = slot.ItemData.ItemID, amount = slot.Amount })],
            totalGold = Finite(result.ReceivedNorseCoin),
            totalGoldUse = Finite(result.UsedNorseCoin),
            enemiesKill = result.EnemyKilledData.GetTotalKilledData(),
            damageResult = Finite(result.PlayerDoesDamage),
            damageReceived = Finite(result.PlayerTakeDamage),
            prophetChoice = [.. result.SelectProphetRewards],
            chambers = [.. run.SelectedChamber.Select(node => new ChamberData { floor = node.Depth + 1, chamberType = node.MapType.ToString() })],
            revival = result.PlayerRevivalCount,
            time = (int)run.TimeElapsed,
            endlessTime = run.IsEndless ? Finite(result.EndlessTime) : 0,
        };
    }

    /// <summary>JSON has no infinity, and a counter that overflowed must not cost the whole report.</summary>
    static float Finite(float counter) => float.IsNaN(counter) ? 0 : Math.Clamp(counter, 0, float.MaxValue);
}
