using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;

namespace Kelvara.Items;

/// <summary>The base of stat bonuses that stack during a fight. They are temporary stats, so the stacks are reapplied when the character is
/// initialised again, such as after a revival.</summary>
public abstract class CountedStatItemEffect : FightItemEffect
{
    int count;

    protected abstract IReadOnlyList<StatModifier> Bonuses { get; }

    /// <summary>The maximum number of stacks per fight. With 0 or less there is no limit.</summary>
    protected abstract float MostTriggers { get; }

    protected bool IsAtLimit => MostTriggers > 0 && count >= MostTriggers;

    protected override void StartFight() => count = 0;
    protected override void EndFight() => count = 0;
    protected override void OnPlayerFinishInitialize(PlayerCharacter player) => Add(player, count);

    protected void Earn()
    {
        count++;
        Add(currentPlayer, 1);
    }

    void Add(PlayerCharacter? player, int times)
    {
        foreach (var bonus in Bonuses) player.Alive()?.AddUnstableStatValue(bonus.statType, bonus.value * times, calWithMod: true);
    }
}

/// <summary>Measures elapsed seconds on the chamber's clock, which may count up or down.</summary>
struct ChamberTimer
{
    float start;
    float now;
    bool isRunning;

    public readonly float Elapsed => isRunning ? MathF.Abs(start - now) : 0;

    /// <summary>Stops the timer. It starts again with the next <see cref="Update"/>.</summary>
    public void Reset() => isRunning = false;

    public void Restart() => start = now;

    public void Update(float time)
    {
        now = time;
        if (!isRunning) start = time;
        isRunning = true;
    }
}

/// <summary>Grants a stacking stat bonus each time the player takes damage.</summary>
public sealed class BonusStatOnTakeDamageItemEffect : CountedStatItemEffect
{
    ChamberTimer timer;

    public StatModifier BonusStat { get; init; }
    public float MaximumTrigger { get; init; } = -1;
    public float Cooldown { get; init; }

    protected override IReadOnlyList<StatModifier> Bonuses => [BonusStat];
    protected override float MostTriggers => MaximumTrigger;

    protected override void StartFight()
    {
        base.StartFight();
        timer.Reset();
        ActionManager.OnPlayerAfterTakeDamage += OnPlayerHit;
        ActionManager.OnChamberTimeUpdate += UpdateTime;
    }

    protected override void EndFight()
    {
        base.EndFight();
        ActionManager.OnPlayerAfterTakeDamage -= OnPlayerHit;
        ActionManager.OnChamberTimeUpdate -= UpdateTime;
    }

    protected override void OnPlayerStartInitialize(PlayerCharacter player)
    {
        base.OnPlayerStartInitialize(player);
        timer.Reset();
    }

    void UpdateTime(float time, float fullTime) => timer.Update(time);

    void OnPlayerHit(DamageInfo hit, PlayerCharacter player)
    {
        if (IsAtLimit || timer.Elapsed < Cooldown) return;
        timer.Restart();
        Earn();
    }
}

/// <summary>Grants a stacking stat bonus every few seconds of a fight.</summary>
public sealed class BonusStatOnElapsedTimeItemEffect : CountedStatItemEffect
{
    ChamberTimer timer;

    public IReadOnlyList<StatModifier> BonusStats { get; init; } = [];
    public float TriggerTime { get; init; } = 5;
    public float MaximumTrigger { get; init; } = -1;

    protected override IReadOnlyList<StatModifier> Bonuses => BonusStats;
    protected override float MostTriggers => MaximumTrigger;

    protected override void StartFight()
    {
        base.StartFight();
        timer.Reset();
        ActionManager.OnChamberTimeUpdate += UpdateTime;
    }

    protected override void EndFight()
    {
        base.EndFight();
        ActionManager.OnChamberTimeUpdate -= UpdateTime;
    }

    protected override void OnPlayerStartInitialize(PlayerCharacter player)
    {
        base.OnPlayerStartInitialize(player);
        timer.Reset();
    }

    void UpdateTime(float time, float fullTime)
    {
        if (IsAtLimit) return;
        timer.Update(time);
        if (timer.Elapsed < TriggerTime) return;
        timer.Restart();
        Earn();
    }
}

/// <summary>Grants a stacking stat bonus for each healing herb picked up.</summary>
public sealed class BonusStatOnInteractionItemEffect : CountedStatItemEffect
{
    public StatModifier BonusStat { get; init; }

    /// <summary>The maximum number of herbs that count per fight. With 0 or less there is no limit.</summary>
    public int Limit { get; init; }

    protected override IReadOnlyList<StatModifier> Bonuses => [BonusStat];
    protected override float MostTriggers => Limit;

    protected override void StartFight()
    {
        base.StartFight();
        ActionManager.OnInteractItem += TakePickup;
    }

    protected override void EndFight()
    {
        base.EndFight();
        ActionManager.OnInteractItem -= TakePickup;
    }

    void TakePickup(BaseItemInteraction pickup)
    {
        if (pickup is HealingHerbInteraction && !IsAtLimit) Earn();
    }
}

/// <summary>Grants a stat bonus for the rest of the run at the start of each chamber.</summary>
public sealed class BonusStatOnStartChamberItemEffect : ChamberStartItemEffect
{
    public IReadOnlyList<StatModifier> StatModifiers { get; init; } = [];

    /// <summary>Also true while a saved run is being replayed, because its chambers start again then.</summary>
    public override bool Condition() => IsChamberInGameplay || (GameCore.CurrentChamberController != null && GameCore.CurrentGameState == GameState.Loading);

    protected override void StartChamber()
    {
        foreach (var modifier in StatModifiers)
        {
            currentPlayer.Alive()?.AddStatValue(modifier, calWithMod: true);    // For this chamber; later ones read the player data.
            PlayerData.AddStatModifier(modifier, calWithMod: true);
        }
    }
}

/// <summary>Grants a stat bonus for the rest of the run at the end of each chamber.</summary>
public sealed class BonusStatOnEndChamberItemEffect : ItemEffectOneTimeActive
{
    IChamberController? chamber;    // Set for a chamber without a fight, which raises its own end event.

    public IReadOnlyList<StatModifier> StatModifiers { get; init; } = [];

    public override bool Condition() => IsChamberInGameplay || (GameCore.CurrentChamberController != null && GameCore.CurrentGameState == GameState.Loading);

    protected override void ActivateEffect()
    {
        if (GameCore.CurrentChamberController is GameController) ActionManager.OnEndGameController += AddBonus;
        else if ((chamber = GameCore.CurrentChamberController) != null) chamber.OnEndChamber += AddBonus;
    }

    protected override void DeactivateEffect()
    {
        ActionManager.OnEndGameController -= AddBonus;
        if (chamber != null) chamber.OnEndChamber -= AddBonus;
        chamber = null;
    }

    void AddBonus(IChamberController.ChamberEndData data) => AddBonus();

    void AddBonus()
    {
        foreach (var modifier in StatModifiers) PlayerData.AddStatModifier(modifier, calWithMod: true);
    }
}

/// <summary>Grants a stat bonus for the rest of the run on each level-up.</summary>
public sealed class BonusStatOnLevelUpItemEffect : ItemEffectOneTimeActive
{
    public IReadOnlyList<StatModifier> BonusStats { get; init; } = [];

    protected override void ActivateEffect() => PlayerData.OnLevelUp += AddBonus;
    protected override void DeactivateEffect() => PlayerData.OnLevelUp -= AddBonus;

    void AddBonus(int level)
    {
        foreach (var bonus in BonusStats)
        {
            currentPlayer.Alive()?.AddStatValue(bonus, calWithMod: true);
            PlayerData.AddStatModifier(bonus, calWithMod: true);
        }
    }
}

/// <summary>Grants a stat bonus while the player stands still.</summary>
public sealed class BonusStatOnStandStillItemEffect : FightItemEffect
{
    float given;    // The amount that was really applied, so that it can be removed exactly.
    SceneObject? visual;

    public StatModifier BonusStat { get; init; }

    /// <summary>The name of the particle effect shown around the player while the bonus is active.</summary>
    public string? EffectVFX { get; init; }

    protected override void OnPlayerStartInitialize(PlayerCharacter player)
    {
        base.OnPlayerStartInitialize(player);
        given = 0;    // The newly initialised character does not have the bonus.
    }

    protected override void StartFight()
    {
        given = 0;
        ActionManager.OnUpdateMoveDistance += FollowMovement;
    }

    protected override void EndFight()
    {
        ActionManager.OnUpdateMoveDistance -= FollowMovement;
        ItemEffectVisuals.Stop(visual);
    }

    void FollowMovement(float distance)
    {
        if (currentPlayer.Alive() is not { } player) return;
        bool isStill = distance == 0;
        if (isStill == (given != 0)) return;
        if (isStill)
        {
            given = player.AddFlatStatValue(BonusStat.statType, GetAmount(BonusStat, player.GetFinalStatValue(BonusStat.statType)), calWithMod: true);
            visual = ItemEffectVisuals.PlayAround(player, EffectVFX, visual);
        }
        else
        {
            player.RemoveFlatStatValue(BonusStat.statType, given, calWithMod: false);
            given = 0;
            ItemEffectVisuals.Stop(visual);
        }
    }
}

/// <summary>Grants a stat bonus for each living enemy.</summary>
public sealed class BonusStatPerEnemyLivingItemEffect : FightItemEffect
{
    Dictionary<BaseCharacter, float>? given;    // Created on first use, so that copies of the effect do not share it.
    EnemySpawner? spawner;

    public StatModifier BonusStat { get; init; }

    protected override void StartFight()
    {
        spawner = GameCore.CurrentEnemySpawner;
        if (spawner != null) spawner.OnEnemySpawn += AddBonus;
    }

    protected override void EndFight()
    {
        if (spawner != null) spawner.OnEnemySpawn -= AddBonus;
        spawner = null;
        foreach (var enemy in given?.Keys.ToArray() ?? []) enemy.OnDie -= TakeBack;
        given?.Clear();
    }

    /// <summary>Reapplies the bonuses of the living enemies, which the character loses on a revival.</summary>
    protected override void OnPlayerFinishInitialize(PlayerCharacter player)
    {
        foreach (float amount in given?.Values.ToArray() ?? []) player.AddFlatStatValue(BonusStat.statType, amount, calWithMod: false);
    }

    void AddBonus(EnemySpawner from, EnemyCharacter enemy)
    {
        if (currentPlayer.Alive() is not { } player) return;
        float amount = GetAmount(BonusStat, player.GetFinalStatValue(BonusStat.statType));
        (given ??= [])[enemy] = player.AddFlatStatValue(BonusStat.statType, amount, calWithMod: true);
        enemy.OnDie += TakeBack;
    }

    void TakeBack(BaseCharacter enemy, DamageCauseType cause)
    {
        enemy.OnDie -= TakeBack;
        if (given!.Remove(enemy, out float amount)) currentPlayer.Alive()?.RemoveFlatStatValue(BonusStat.statType, amount, calWithMod: false);
    }
}

/// <summary>Grants a bonus to one stat for every <see cref="RefStatValue"/> points of another, and updates it when that stat changes.</summary>
public sealed class BonusStatPerAnotherStatItemEffect : ItemEffectOneTimeActive
{
    Share inPlayerData;    // The bonus on the run's player data.
    Share inCharacter;    // The bonus on the chamber's character, which starts as a copy of the player data.

    public CharacterStatType BonusStatType { get; init; }
    public float BonusStatValue { get; init; }
    public CharacterStatType RefStatType { get; init; }
    public float RefStatValue { get; init; }

    protected override void ActivateEffect()
    {
        inPlayerData = inCharacter = default;
        UpdatePlayerData(RefStatType);
        UpdateCharacter(RefStatType, 0);
        ActionManager.OnPlayerDataStatChange += UpdatePlayerData;
        ActionManager.OnWeaponStatChange += UpdatePlayerData;
        ActionManager.OnPlayerFinishInitialize += FollowNewCharacter;
    }

    protected override void DeactivateEffect()
    {
        ActionManager.OnPlayerDataStatChange -= UpdatePlayerData;
        ActionManager.OnWeaponStatChange -= UpdatePlayerData;
        ActionManager.OnPlayerFinishInitialize -= FollowNewCharacter;
        if (currentPlayer != null) currentPlayer.OnSetStat -= UpdateCharacter;

        // The bonus is removed here, because activating the effect again starts from zero.
        PlayerData.AddUnstableStat(BonusStatType, -inPlayerData.Applied, calWithMod: false);
        currentPlayer.Alive()?.AddUnstableStatValue(BonusStatType, -inCharacter.Applied, calWithMod: false);
        inPlayerData = inCharacter = default;
    }

    protected override void OnPlayerStartInitialize(PlayerCharacter player)
    {
        if (currentPlayer != null) currentPlayer.OnSetStat -= UpdateCharacter;
        base.OnPlayerStartInitialize(player);
        player.OnSetStat += UpdateCharacter;
    }

    void FollowNewCharacter(PlayerCharacter player)
    {
        inCharacter = inPlayerData;
        UpdateCharacter(RefStatType, 0);
    }

    void UpdatePlayerData(CharacterStatType type)
    {
        if (type != RefStatType) return;
        float change = GetTarget(PlayerData.GetStatByType(type, isClamped: false)) - inPlayerData.Target;
        if (change != 0) inPlayerData.Add(change, PlayerData.AddUnstableStat(BonusStatType, change, calWithMod: true));
    }

    void UpdateCharacter(CharacterStatType type, float value)
    {
        if (type != RefStatType || currentPlayer.Alive() is not { } player) return;
        float change = GetTarget(player.GetStatValue(type)) - inCharacter.Target;
        if (change != 0) inCharacter.Add(change, player.AddUnstableStatValue(BonusStatType, change, calWithMod: true));
    }

    float GetTarget(float reference) =>
        RefStatValue == 0 ? 0 : MathF.Truncate(MathF.Max(reference, 0) / RefStatValue) * BonusStatValue;

    /// <summary>The bonus on one layer: the intended amount, and the amount that was applied after stat gain modifiers.</summary>
    struct Share
    {
        public float Target;
        public float Applied;

        public void Add(float change, float applied)
        {
            Target += change;
            Applied += applied;
        }
    }
}
