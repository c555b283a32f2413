using System.Globalization;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Online;
using Kelvara.Persistence;
using Kelvara.Player;

namespace Kelvara.Core;

public enum EndResult { Alive = 0, Dead = 1 }

/// <summary>The counters and logs of a run, used by the result screen, the statistics and the reports.</summary>
public sealed class ResultGameData
{
    public SelectCharacterDataLog SelectCharacterData { get; set; } = new("", "", "");
    public List<BuyItemDataLog> BuyItemShopDatas { get; set; } = [];
    public List<EnemyKilledDataLog> EnemyKilledDatas { get; set; } = [];
    public EnemyKilledData EnemyKilledData { get; set; } = new();
    public List<string> SelectProphetRewards { get; set; } = [];
    public float EndlessTime { get; set; }
    public float PlayerDoesDamage { get; set; }
    public bool PlayerDead { get; set; }
    public float PlayerTakeDamage { get; set; }
    public int PlayerSuccessEvasion { get; set; }
    public int PlayerDashCount { get; set; }
    public int PlayerDieCount { get; set; }
    public int PlayerRevivalCount { get; set; }
    public int PlayerRevivalBought { get; set; }
    public float ReceivedExp { get; set; }
    public float ReceivedNorseCoin { get; set; }
    public float UsedNorseCoin { get; set; }
    public float WeaponDamageDealt { get; set; }
    public int AugmentsCost { get; set; }
    public int GodSkillUsed { get; set; }
    public int TrailEchoActivated { get; set; }
    public Fertilizer ReceivedFertilizer { get; set; }

    public EndResult EndGameResult => PlayerDead ? EndResult.Dead : EndResult.Alive;

    static int CurrentFloor => GameCore.CurrentFloor;

    public void SetSelectCharacterDataLog(string characterId, string weaponId, string godId)
    {
        SelectCharacterData = new(characterId, weaponId, godId);
        AnalyticsInitializer.SendSelectCharacterToAnalytics();
    }

    public void AddBuyItemShopDataLog(int floor, string itemId, string price)
    {
        var purchases = BuyItemShopDatas.Find(log => log.floor == floor);
        if (purchases == null) BuyItemShopDatas.Add(purchases = new(floor, []));
        purchases.itemShopData.Add(new(itemId, price));
    }

    public void ClearData()
    {
        SelectCharacterData = new("", "", "");
        BuyItemShopDatas = [];
        EnemyKilledDatas = [];
        EnemyKilledData.ResetKilledData();
        SelectProphetRewards = [];
        PlayerDead = false;
        EndlessTime = PlayerDoesDamage = PlayerTakeDamage = ReceivedExp = ReceivedNorseCoin = UsedNorseCoin = WeaponDamageDealt = 0;
        PlayerSuccessEvasion = PlayerDashCount = PlayerDieCount = PlayerRevivalCount = PlayerRevivalBought = 0;
        AugmentsCost = GodSkillUsed = TrailEchoActivated = 0;
        ReceivedFertilizer = default;
    }

    /// <summary>Writes the counters and logs into a snapshot. The lists are shared, not copied.</summary>
    public void WriteTo(PlayerDataDTO snapshot)
    {
        snapshot.PlayerDoesDamage = PlayerDoesDamage;
        snapshot.PlayerDead = PlayerDead;
        snapshot.PlayerTakeDamage = PlayerTakeDamage;
        snapshot.PlayerSuccessEvasion = PlayerSuccessEvasion;
        snapshot.PlayerDashCount = PlayerDashCount;
        snapshot.PlayerDieCount = PlayerDieCount;
        snapshot.PlayerRevivalCount = PlayerRevivalCount;
        snapshot.PlayerRevivalBought = PlayerRevivalBought;
        snapshot.ReceivedExp = ReceivedExp;
        snapshot.ReceivedNorseCoin = ReceivedNorseCoin;
        snapshot.UsedNorseCoin = UsedNorseCoin;
        snapshot.WeaponDamageDealt = WeaponDamageDealt;
        snapshot.AugmentsCost = AugmentsCost;
        snapshot.GodSkillUsed = GodSkillUsed;
        snapshot.TrailEchoActivated = TrailEchoActivated;
        snapshot.ReceivedFertilizer = ReceivedFertilizer;
        snapshot.NewEnemyKilledData = EnemyKilledData;
        snapshot.SelectedLoadoutData = SelectCharacterData;
        snapshot.BuyItemShopData = BuyItemShopDatas;
        snapshot.EnemyKilledData = EnemyKilledDatas;
        snapshot.SelectProphetRewardIds = SelectProphetRewards;
    }

    /// <summary>Reads the counters and logs from a snapshot. The lists are shared, not copied.</summary>
    public void ReadFrom(PlayerDataDTO snapshot)
    {
        PlayerDoesDamage = snapshot.PlayerDoesDamage;
        PlayerDead = snapshot.PlayerDead;
        PlayerTakeDamage = snapshot.PlayerTakeDamage;
        PlayerSuccessEvasion = snapshot.PlayerSuccessEvasion;
        PlayerDashCount = snapshot.PlayerDashCount;
        PlayerDieCount = snapshot.PlayerDieCount;
        PlayerRevivalCount = snapshot.PlayerRevivalCount;
        PlayerRevivalBought = snapshot.PlayerRevivalBought;
        ReceivedExp = snapshot.ReceivedExp;
        ReceivedNorseCoin = snapshot.ReceivedNorseCoin;
        UsedNorseCoin = snapshot.UsedNorseCoin;
        WeaponDamageDealt = snapshot.WeaponDamageDealt;
        AugmentsCost = snapshot.AugmentsCost;
        GodSkillUsed = snapshot.GodSkillUsed;
        TrailEchoActivated = snapshot.TrailEchoActivated;
        ReceivedFertilizer = snapshot.ReceivedFertilizer;
        SelectCharacterData = snapshot.SelectedLoadoutData ?? new("", "", "");
        BuyItemShopDatas = snapshot.BuyItemShopData ?? [];
        EnemyKilledDatas = snapshot.EnemyKilledData ?? [];
        SelectProphetRewards = snapshot.SelectProphetRewardIds ?? [];
        EnemyKilledData = snapshot.NewEnemyKilledData ?? FromOldLog();
    }

    public void RegisterEvents()
    {
        ActionManager.OnPlayerEvasion += CountEvasion;
        ActionManager.OnKillEnemy += CountKill;
        ActionManager.OnPlayerAfterTakeDamage += CountDamageTaken;
        ActionManager.OnEnemyAfterTakeDamage += CountDamageDealt;
        ActionManager.OnBuyItem += LogPurchase;
        ActionManager.OnUseGodTrail += CountGodSkill;
        ActionManager.OnEchoGodTrail += CountEcho;
    }

    public void UnregisterEvents()
    {
        ActionManager.OnPlayerEvasion -= CountEvasion;
        ActionManager.OnKillEnemy -= CountKill;
        ActionManager.OnPlayerAfterTakeDamage -= CountDamageTaken;
        ActionManager.OnEnemyAfterTakeDamage -= CountDamageDealt;
        ActionManager.OnBuyItem -= LogPurchase;
        ActionManager.OnUseGodTrail -= CountGodSkill;
        ActionManager.OnEchoGodTrail -= CountEcho;
    }

    EnemyKilledData FromOldLog()
    {
        var kills = new EnemyKilledData();
        foreach (var log in EnemyKilledDatas) kills.AddKilledData(log.floor, log.enemyId, log.killed);
        EnemyKilledDatas = [];
        return kills;
    }

    void CountEvasion(DamageInfo hit, PlayerCharacter player) => PlayerSuccessEvasion++;
    void CountKill(DamageInfo hit, EnemyCharacter enemy) => EnemyKilledData.AddKilledData(CurrentFloor, enemy.enemyId, 1);
    void CountDamageTaken(DamageInfo hit, PlayerCharacter player) => PlayerTakeDamage += hit.damage;

    void CountDamageDealt(DamageInfo hit, EnemyCharacter enemy)
    {
        PlayerDoesDamage += hit.damage;
        if (hit.isWeapon) WeaponDamageDealt += hit.damage;
    }

    void LogPurchase(BaseItemConfigSO item, int price)
    {
        AddBuyItemShopDataLog(CurrentFloor, item.ItemID, price.ToString(CultureInfo.InvariantCulture));
        if (item is WeaponAugmentSO) AugmentsCost += price;
    }

    void CountGodSkill() => GodSkillUsed++;
    void CountEcho() => TrailEchoActivated++;
}
