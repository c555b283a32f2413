using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Presentation;
using Kelvara.Ui;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Gods;

/// <summary>Frigg's skill: a slot machine that grants one of six rewards. Luck improves their amounts.</summary>
public sealed class GodFrigg : GodBaseAbility
{
    public enum GodFriggRewardType { DAMAGE_ENEMY = 0, BUFF_STAT = 1, GAIN_COIN = 2, GAIN_XP = 3, GAIN_SHIELD = 4, GAIN_ITEM = 5 }

    const float GrantDelay = 1.2f, EchoDelay = 2;

    // The inclusive amount ranges for tiers one to four. The curse tier gives 0.
    static readonly (int Least, int Most)[] damage = [(50, 200), (50, 400), (100, 800), (200, 999)];
    static readonly (int Least, int Most)[] stat = [(1, 5), (1, 10), (1, 15), (1, 25)];
    static readonly (int Least, int Most)[] coins = [(25, 75), (25, 100), (50, 150), (75, 200)];
    static readonly (int Least, int Most)[] experience = [(10, 75), (25, 100), (50, 150), (75, 200)];
    static readonly (int Least, int Most)[] shieldPercent = [(10, 25), (20, 50), (30, 75), (50, 100)];

    public float buffTime { get; init; } = 30;

    /// <summary>The chance of each reward in percent: weights01 at god level 1, weights02 above it.</summary>
    public IReadOnlyList<int> weights01 { get; init; } = [75, 5, 10, 10, 0, 0];
    public IReadOnlyList<int> weights02 { get; init; } = [50, 5, 10, 10, 20, 5];

    static Rng Random => World.Current.Random;
    static PlayerData PlayerData => GameCore.PlayerData;
    static float Luck => PlayerData.GetFinalStatByType(LUCK, isClamped: true);

    public override void Initialize(BaseGodManager manager)
    {
        base.Initialize(manager);
        InitPooling(GodTemplates.Of(GodType.Frigg).SkillDamageVFX, 50);
        InitPooling(GodTemplates.Of(GodType.Frigg).SkillParabolicVFX, 50);
    }

    public override void UseAbility(BaseGodManager manager)
    {
        manager.echoDelay = EchoDelay;
        if (manager.level == 3) manager.echoTime++;
        base.UseAbility(manager);
    }

    public override void ActiveAbility(BaseGodManager manager)
    {
        var reward = DrawReward(manager.level == 1 ? weights01 : weights02, Random.Range(0, 100));
        // An endless fight has no end at which items are handed out. Its eggs also hold experience instead.
        if (reward == GodFriggRewardType.GAIN_ITEM && GameCore.RunProgressionData is { IsEndless: true }) reward = GodFriggRewardType.GAIN_XP;
        switch (reward)
        {
            case GodFriggRewardType.BUFF_STAT:
                BuffStat(manager);
                break;
            case GodFriggRewardType.GAIN_COIN:
                GainCoin(manager);
                break;
            case GodFriggRewardType.GAIN_XP:
                GainXP(manager);
                break;
            case GodFriggRewardType.GAIN_SHIELD:
                GainShield(manager);
                break;
            case GodFriggRewardType.GAIN_ITEM:
                GainItem(manager);
                break;
            default:
                DamageAllEnemy(manager);
                break;
        }
    }

    /// <summary>Returns the reward for a roll from 0 to 99. A roll beyond the sum of the weights gives the damage reward.</summary>
    internal static GodFriggRewardType DrawReward(IReadOnlyList<int> weights, int roll)
    {
        for (int i = 0; i < weights.Count; roll -= weights[i++])
        {
            if (roll < weights[i]) return (GodFriggRewardType)i;
        }
        return GodFriggRewardType.DAMAGE_ENEMY;
    }

    // ---- rewards, which are shown at once and granted when the reels stop ----

    void DamageAllEnemy(BaseGodManager manager)
    {
        int amount = Draw(damage);
        float value = amount + 3 * PlayerStat(manager, LUCK) + 1.5f * PlayerStat(manager, PHYSICAL_DAMAGE) + 1.5f * PlayerStat(manager, SPELL_DAMAGE);
        Spin(manager, SlotMachine.Symbol.Damage, amount, 333, 666);
        Grant(manager, GodFriggRewardType.DAMAGE_ENEMY, () => DamageAllEnemy(manager, value, damageDelay: 0.1f));
    }

    void BuffStat(BaseGodManager manager)
    {
        int sum = 0;
        bool isTold = false;
        foreach (var type in AllStat.Get)
        {
            int amount = Draw(stat);
            sum += amount;
            manager.DelayActionOff(() => Give(type, amount), GrantDelay);
        }

        float mean = sum / (float)AllStat.Get.Length;
        Spin(manager, SlotMachine.Symbol.Stats, match: mean < 7 ? 0 : mean < 15 ? 1 : 2);
        BuffActiveVFX(manager, buffTime);
        IconBuffActive(manager, buffTime);

        void Give(CharacterStatType type, int amount)
        {
            if (amount > 0) ActiveStat(manager, type, amount, buffTime);
            if (!isTold) GodTrailsManager.OnGodFriggReward?.Invoke(GodFriggRewardType.BUFF_STAT);
            isTold = true;
        }
    }

    void GainCoin(BaseGodManager manager)
    {
        int amount = Draw(coins);
        Spin(manager, SlotMachine.Symbol.Coins, amount, 75, 150);
        Grant(manager, GodFriggRewardType.GAIN_COIN, () => PlayerData.IncreaseCoin(amount));
        GodDebug($"Increase Coin : {amount}");
    }

    void GainXP(BaseGodManager manager)
    {
        int amount = Draw(experience);
        Spin(manager, SlotMachine.Symbol.Experience, amount, 75, 150);
        Grant(manager, GodFriggRewardType.GAIN_XP, () => PlayerData.IncreaseExp(amount));
    }

    void GainShield(BaseGodManager manager)
    {
        int amount = Draw(shieldPercent);
        Spin(manager, SlotMachine.Symbol.Shield, amount, 33, 66);
        Grant(manager, GodFriggRewardType.GAIN_SHIELD, () => manager.playerCharacter?.IncreaseShield(PlayerStat(manager, MAX_HP) * amount / 100));
        GodDebug($"Increase Shield : {amount}");
    }

    void GainItem(BaseGodManager manager)
    {
        Spin(manager, SlotMachine.Symbol.Item, match: 2);
        Grant(manager, GodFriggRewardType.GAIN_ITEM, FindItem);
    }

    static void FindItem()
    {
        var core = CoreGameManager.Instance;
        if (core.ItemCollector.GetRandomItem(core.CurrentFloor, Luck) is not { } item) return;
        UICanvasManager.Instance.EnsureUI<UIItemFound>(UIKey.ItemFound, screen => screen?.AddItemFound(item));
        GodDebug("Get Item");
        PlayerData.CurrentTreasureBox++;
    }

    /// <summary>Fires a missile at each enemy.</summary>
    public override void DamageAllEnemy(BaseGodManager manager, float value, float damageDelay)
    {
        var hit = new DamageInfo(damage: MathF.Max(value, 1), isGodSkill: true);
        foreach (var enemy in ActiveEnemies())
        {
            var arc = new Vector3(Effects.Random.Range(-7f, 7f), Effects.Random.Range(5f, 10f), Effects.Random.Range(-7f, 7f));
            manager.DamageVFX_Parabolic(enemy, hit, Random.Range(0f, 0.2f), Random.Range(0.2f, 0.4f), arc);
            GodTrailsManager.OnGodDamageEnemy?.Invoke(new(manager, enemy));
        }

        GodDebug($"Damage All Enemy : {value}");
    }

    static void Grant(BaseGodManager manager, GodFriggRewardType type, Action reward) => manager.DelayActionOff(() =>
    {
        reward();
        GodTrailsManager.OnGodFriggReward?.Invoke(type);
    }, GrantDelay);

    // ---- luck ----

    static int Draw((int Least, int Most)[] amounts)
    {
        int tier = RandomTier() - ItemTier.TIER_ONE;
        return tier >= 0 && tier < amounts.Length ? Random.Range(amounts[tier].Least, amounts[tier].Most + 1) : 0;
    }

    static ItemTier RandomTier()
    {
        var chances = ItemCollector.GetItemRarityChance(GameCore.CurrentFloor, Luck);
        while (true)
        {
            float roll = Random.Range(0.001f, 100f), bound = 100;
            foreach (var (tier, chance) in chances)
            {
                if (roll >= (bound -= chance)) return tier;
            }
        }
    }

    static void Spin(BaseGodManager manager, SlotMachine.Symbol symbol, int amount, int small, int large) =>
        Spin(manager, symbol, match: amount <= small ? 0 : amount <= large ? 1 : 2);

    static void Spin(BaseGodManager manager, SlotMachine.Symbol symbol, int match) =>
        manager.supVFX.Alive()?.Get<SlotMachine>()?.SetEffect((int)symbol, match);
}

/// <summary>The stats that Frigg's stat reward raises.</summary>
public static class AllStat
{
    public static CharacterStatType[] Get { get; } =
    [
        HP_REGENERATION, ARMOR, EVASION, LIFE_STEAL, PHYSICAL_DAMAGE, CRIT_CHANCE, CRIT_DAMAGE, IGNORE_ARMOR, SPELL_DAMAGE, ATTACK_SPEED, ATTACK_RANGE,
    ];
}
