using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Items;

namespace Kelvara.Persistence;

/// <summary>The type of an action in a run's log. Saved runs store the number, so the values must not change.</summary>
public enum InGameAction
{
    None = 0,
    AddItem = 1,
    AddAugment = 2,
    AddFateFlavor = 3,
    StartChamber = 4,
    EndChamber = 5,
    PlayerLevelUp = 6,
    PlayerRevive = 7,
    EndPreState = 8,
    EndMainState = 9,
    EndPostState = 10,
}

/// <summary>One logged action with the id of the item, augment or fate it was about.</summary>
public struct ActionDTO(InGameAction action, string id = "")
{
    /// <summary>The id that marks a purchased revival, which does not use up the player's REVIVALS stat.</summary>
    public const string Bought = "bought";

    public InGameAction Action = action;
    public string Id = id;
}

/// <summary>A saved state of the gameplay random generator. Restoring it repeats the same draws.</summary>
public struct GeneratorState
{
    public int s0;
    public int s1;
    public int s2;
    public int s3;

    public static GeneratorState Current
    {
        get
        {
            var state = World.Current.Random.State;
            return new() { s0 = state.S0, s1 = state.S1, s2 = state.S2, s3 = state.S3 };
        }
    }

    /// <summary>Restores the generator to this state. An all-zero state, as in a
    /// save that lacks it, is ignored because it would produce only zeros.</summary>
    public readonly void Restore() => World.Current.Random.State = new(s0, s1, s2, s3);
}

/// <summary>A chosen node of the run map. Its neighbours are stored one level deep.</summary>
public sealed class ChamberNodeDTO
{
    public MapType MapType;
    public int Depth;
    public int IndexFromLeft;
    public List<ChamberNodeDTO> InAdjacentNode = [];
    public List<ChamberNodeDTO> OutAdjacentNode = [];

    public ChamberNodeDTO Clone() => (ChamberNodeDTO)MemberwiseClone();
}

/// <summary>A saved fate card of the level-up screen.</summary>
public sealed class FateItemDTO
{
    public FateDetails FateDetail = null!;
    public bool IsLock;

    public FateItemDTO DeepClone() => new() { FateDetail = FateDetail?.DeepClone()!, IsLock = IsLock };
}

/// <summary>A saved offer of the shop or the blacksmith.</summary>
public sealed class SaleItemDTO
{
    public string ItemId = "";
    public bool IsLock;
    public int Price;

    public SaleItemDTO DeepClone() => (SaleItemDTO)MemberwiseClone();
}

/// <summary>The player's run-time data and the run's counters as of the last saved phase.</summary>
public sealed class PlayerDataDTO
{
    public string CharacterId = "";
    public float NorseCoin;
    public int LevelUp;
    public int TreasureBox;
    public int Reroll;
    public float StoreNorseCoin;
    public float StoreExp;
    public float CurrentExp;
    public float PlayerDoesDamage;
    public bool PlayerDead;
    public float PlayerTakeDamage;
    public int PlayerSuccessEvasion;
    public int PlayerDashCount;
    public int PlayerDieCount;
    public int PlayerRevivalCount;
    public int PlayerRevivalBought;
    public float ReceivedExp;
    public float ReceivedNorseCoin;
    public float UsedNorseCoin;
    public float WeaponDamageDealt;
    public int AugmentsCost;
    public int GodSkillUsed;
    public int TrailEchoActivated;
    public Fertilizer ReceivedFertilizer;
    public EnemyKilledData? NewEnemyKilledData;
    public SelectCharacterDataLog SelectedLoadoutData = new("", "", "");
    public List<BuyItemDataLog> BuyItemShopData = [];
    public List<EnemyKilledDataLog> EnemyKilledData = [];
    public List<string> SelectProphetRewardIds = [];

    public PlayerDataDTO DeepClone()
    {
        var copy = (PlayerDataDTO)MemberwiseClone();
        copy.NewEnemyKilledData = NewEnemyKilledData?.DeepClone();
        copy.SelectedLoadoutData = SelectedLoadoutData?.DeepClone()!;
        copy.BuyItemShopData = BuyItemShopData?.ConvertAll(b => b.DeepClone())!;
        copy.EnemyKilledData = EnemyKilledData?.ConvertAll(e => e.DeepClone())!;
        copy.SelectProphetRewardIds = [.. SelectProphetRewardIds ?? []];
        return copy;
    }
}
