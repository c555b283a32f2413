using Kelvara.Core;

namespace Kelvara.Gods;

/// <summary>Stores the fates chosen in a run, the stats they have changed, and a listener list for each fate hook.</summary>
public abstract class BaseFateData : Component
{
    // ORDER: fates are called in the order in which they were chosen.
    protected readonly List<ISelectItemable> selectItems = [];
    protected readonly List<Fate.IAttackable> attacks = [];
    protected readonly List<ITakeDamageable> takeDamages = [];
    protected readonly List<IEnemyTakeDamageable> enemyTakeDamages = [];
    protected readonly List<IDashDoDamageable> dashDoDamages = [];
    protected readonly List<IFloorStartable> floorStarts = [];
    protected readonly List<IFloorEndable> floorEnds = [];
    protected readonly List<IShieldBreakingable> shieldBreakings = [];
    protected readonly List<IStatChangeable> statChanges = [];
    protected readonly List<IIncreaseStatable> increaseStats = [];
    protected readonly List<IKilledable> killed = [];
    protected readonly List<IFloorTimingable> floorTimings = [];
    protected readonly List<IHpChangeable> hpChanges = [];
    protected readonly List<IGodSkillActiveable> godSkillActives = [];
    protected readonly List<IAfterRevivable> afterRevivables = [];
    protected readonly List<IDashable> dashCompletes = [];
    protected readonly List<IStartDashable> startDashables = [];
    protected readonly List<IUpdateable> runUpdates = [];
    protected readonly List<IHealable> healings = [];
    protected readonly List<IMoveDistanceable> moveDistances = [];
    protected readonly List<IEvasionable> evasions = [];
    protected readonly List<IReceiveNorseCoin> receiveNorseCoin = [];
    protected readonly List<ICollectedNorseCoinable> collectedNorseCoin = [];
    protected readonly List<IUseNorseCoinable> useNorseCoin = [];

    /// <summary>The chosen main fates by god. Each can be upgraded once.</summary>
    protected readonly Dictionary<GodType, List<FateAbility>> fateActive = [];

    /// <summary>The chosen repeatable fates, with one instance for each time one was chosen.</summary>
    protected readonly List<FateAbility> supFateActive = [];

    // The total stat changes of all fates, on the run's player data and on the current chamber's character.
    protected readonly Dictionary<CharacterStatType, float> fateMainStat = [];
    protected Dictionary<CharacterStatType, float> fateCharacterStat = [];

    /// <summary>The god of this run.</summary>
    public GodType GodFate { get; protected set; }

    /// <summary>Adds a fate to the listener list of each hook that it implements.</summary>
    public void Register(FateAbility fate)
    {
        Add(selectItems, fate);
        Add(attacks, fate);
        Add(takeDamages, fate);
        Add(enemyTakeDamages, fate);
        Add(dashDoDamages, fate);
        Add(floorStarts, fate);
        Add(floorEnds, fate);
        Add(shieldBreakings, fate);
        Add(statChanges, fate);
        Add(increaseStats, fate);
        Add(killed, fate);
        Add(floorTimings, fate);
        Add(hpChanges, fate);
        Add(godSkillActives, fate);
        Add(afterRevivables, fate);
        Add(dashCompletes, fate);
        Add(startDashables, fate);
        Add(runUpdates, fate);
        Add(healings, fate);
        Add(moveDistances, fate);
        Add(evasions, fate);
        Add(receiveNorseCoin, fate);
        Add(collectedNorseCoin, fate);
        Add(useNorseCoin, fate);
    }

    protected void ForgetFates()
    {
        System.Collections.IList[] lists =
        [
            selectItems, attacks, takeDamages, enemyTakeDamages, dashDoDamages, floorStarts, floorEnds, shieldBreakings,
            statChanges, increaseStats, killed, floorTimings, hpChanges, godSkillActives, afterRevivables, dashCompletes,
            startDashables, runUpdates, healings, moveDistances, evasions, receiveNorseCoin, collectedNorseCoin, useNorseCoin, supFateActive,
        ];
        foreach (var list in lists) list.Clear();
        fateActive.Clear();
        fateMainStat.Clear();
        fateCharacterStat.Clear();
    }

    static void Add<T>(List<T> hooks, FateAbility fate) where T : class
    {
        if (fate is T hook) hooks.Add(hook);
    }
}
