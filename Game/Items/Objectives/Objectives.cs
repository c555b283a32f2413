using System.Text.Json.Serialization;
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Gods;
using Kelvara.Player;

namespace Kelvara.Items;

/// <summary>The base class of chamber challenges. The content holds templates, and each chamber uses a copy.</summary>
public abstract class BaseObjective
{
    /// <summary>The target value that marks a "do not" challenge.</summary>
    public const int Forbidden = -1;

    const int FloorsPerTarget = 6;

    int _current;
    protected int target;

    public string Id { get; init; } = "";

    /// <summary>The targets, one for every six floors. The last applies to all later floors.</summary>
    public IReadOnlyList<int> ObjectiveTarget { get; init; } = [];

    /// <summary>Raised with the current progress and the target.</summary>
    public event Action<int, int>? OnProgress;

    [JsonIgnore] public virtual string GetId => Id;
    [JsonIgnore] public virtual int GetTarget => target;

    protected int current
    {
        get => _current;
        set
        {
            _current = Math.Min(value, target);
            OnProgress?.Invoke(_current, target);
            if (_current >= target) EndObjective();
        }
    }

    /// <summary>Returns a copy without progress and with the target of the current floor.</summary>
    public BaseObjective Clone()
    {
        var copy = (BaseObjective)MemberwiseClone();
        copy.OnProgress = null;
        copy._current = 0;
        copy.target = ObjectiveTarget[Math.Min((GameCore.CurrentFloor - 1) / FloorsPerTarget, ObjectiveTarget.Count - 1)];
        return copy;
    }

    /// <summary>False when the chamber or the player lacks what the challenge needs.</summary>
    public virtual bool CanBeMetIn(GameController chamber) => true;

    /// <summary>False in the final boss's chamber: few enemies join him, and the fight ends with his death.</summary>
    protected static bool HasManyEnemies(GameController chamber) => chamber.MapType != MapType.Boss;

    /// <summary>Subscribes to the events that count as progress.</summary>
    public abstract void StartObjective();

    /// <summary>Unsubscribes the challenge's listeners. It is safe to call more than once.</summary>
    public abstract void EndObjective();

    public void ForgetListeners() => OnProgress = null;

    public virtual string GetLocalizedDetails() => Text.Fill(target);

    protected string Text => Locales.Get($"objective.{Id}");

    protected void Count() => current++;
}

/// <summary>The challenge to use the god's skill.</summary>
public sealed class OB_ActiveGod : BaseObjective
{
    public override bool CanBeMetIn(GameController chamber) => GodTrailsManager.IsUnlocked();
    public override void StartObjective() => ActionManager.OnUseGodTrail += Count;
    public override void EndObjective() => ActionManager.OnUseGodTrail -= Count;
}

/// <summary>The challenge to collect coins.</summary>
public sealed class OB_CollectCoin : BaseObjective
{
    public override bool CanBeMetIn(GameController chamber) => HasManyEnemies(chamber);
    public override void StartObjective() => ActionManager.OnCollectedNorseCoin += Collect;
    public override void EndObjective() => ActionManager.OnCollectedNorseCoin -= Collect;
    void Collect(float amount) => current += Maths.WholePart(amount);
}

/// <summary>The challenge to pick up healing herbs.</summary>
public sealed class OB_CollectHerb : BaseObjective
{
    public override void StartObjective() => ActionManager.OnItemSelection += Collect;
    public override void EndObjective() => ActionManager.OnItemSelection -= Collect;

    void Collect(ItemConfigSO item)
    {
        if (item.ItemType == ItemType.CONSUMABLE) Count();
    }
}

/// <summary>The challenge to dash a number of times.</summary>
public sealed class OB_DashTime : BaseObjective
{
    public override void StartObjective() => ActionManager.OnPlayerDashComplete += CountDash;
    public override void EndObjective() => ActionManager.OnPlayerDashComplete -= CountDash;
    void CountDash(PlayerController player) => Count();
}

/// <summary>The challenge to break props.</summary>
public sealed class OB_DestroyInteractiveObject : BaseObjective
{
    public override void StartObjective() => ActionManager.OnObjectInterctivonTrigger += Count;
    public override void EndObjective() => ActionManager.OnObjectInterctivonTrigger -= Count;
}

/// <summary>The challenge to die. It is offered only if the player has a revival.</summary>
public sealed class OB_Die : BaseObjective
{
    public override bool CanBeMetIn(GameController chamber) =>
        GameCore.PlayerData.GetFinalStatByType(CharacterStatType.REVIVALS, isClamped: true) > 0;

    public override void StartObjective() => ActionManager.OnPlayerDie += CountDeath;
    public override void EndObjective() => ActionManager.OnPlayerDie -= CountDeath;
    void CountDeath(DamageCauseType cause) => Count();
}

/// <summary>The challenge to break eggs.</summary>
public sealed class OB_KillEgg : BaseObjective
{
    public override bool CanBeMetIn(GameController chamber) => chamber.eggCharacters.Count >= ObjectiveTarget.Max();
    public override void StartObjective() => ActionManager.OnKillEgg += Count;
    public override void EndObjective() => ActionManager.OnKillEgg -= Count;
}

/// <summary>The challenge to kill enemies.</summary>
public sealed class OB_KillInChamber : BaseObjective
{
    public override bool CanBeMetIn(GameController chamber) => HasManyEnemies(chamber);
    public override void StartObjective() => ActionManager.OnKillEnemy += CountKill;
    public override void EndObjective() => ActionManager.OnKillEnemy -= CountKill;
    void CountKill(DamageInfo hit, EnemyCharacter enemy) => Count();
}

/// <summary>The challenge to kill enemies in the last seconds of the chamber.</summary>
public sealed class OB_KillLastTime : BaseObjective
{
    bool isCount;

    /// <summary>The number of final seconds in which kills count.</summary>
    public float Duration { get; init; }

    public override bool CanBeMetIn(GameController chamber) => HasManyEnemies(chamber);

    public override void StartObjective()
    {
        ActionManager.OnChamberTimeUpdate += Watch;
        ActionManager.OnKillEnemy += CountKill;
    }

    public override void EndObjective()
    {
        ActionManager.OnChamberTimeUpdate -= Watch;
        ActionManager.OnKillEnemy -= CountKill;
    }

    public override string GetLocalizedDetails() => Text.Fill(target).Fill("seconds", Duration);

    void Watch(float left, float full) => isCount |= left <= Duration;

    void CountKill(DamageInfo hit, EnemyCharacter enemy)
    {
        if (isCount) Count();
    }
}

/// <summary>The challenge to take no damage for a number of consecutive seconds.</summary>
public sealed class OB_NoDamage : BaseObjective
{
    float damageTime;
    float currentTime;

    public override void StartObjective()
    {
        ActionManager.OnChamberTimeUpdate += Watch;
        ActionManager.OnPlayerAfterTakeDamage += RestartTimer;
    }

    public override void EndObjective()
    {
        ActionManager.OnChamberTimeUpdate -= Watch;
        ActionManager.OnPlayerAfterTakeDamage -= RestartTimer;
    }

    void Watch(float left, float full)
    {
        currentTime = full - left;
        int seconds = Maths.WholePart(currentTime - damageTime);
        if (seconds != current) current = seconds;
    }

    void RestartTimer(DamageInfo hit, PlayerCharacter player)
    {
        current = 0;
        damageTime = currentTime;
    }
}

/// <summary>The challenge to take a number of hits.</summary>
public sealed class OB_TakeDamage : BaseObjective
{
    public override void StartObjective() => ActionManager.OnPlayerAfterTakeDamage += CountHit;
    public override void EndObjective() => ActionManager.OnPlayerAfterTakeDamage -= CountHit;
    void CountHit(DamageInfo hit, PlayerCharacter player) => Count();
}

/// <summary>The challenge to take damage from exploding eggs.</summary>
public sealed class OB_TakeEggDamage : BaseObjective
{
    const int FewestEggs = 4;    // Only some eggs explode.

    public override bool CanBeMetIn(GameController chamber) => chamber.eggCharacters.Count >= FewestEggs;
    public override void StartObjective() => ActionManager.OnPlayerAfterTakeDamage += CountHit;
    public override void EndObjective() => ActionManager.OnPlayerAfterTakeDamage -= CountHit;

    void CountHit(DamageInfo hit, PlayerCharacter player)
    {
        if (hit.character is EnemyCharacter enemy && enemy.GetEnemyType() == EnemyType.EGG) Count();
    }
}

/// <summary>The challenge to be hit by traps.</summary>
public sealed class OB_TakeTrap : BaseObjective
{
    public override bool CanBeMetIn(GameController chamber) => chamber.trapController?.groundTraps.Any(trap => trap.Object.Active) == true;
    public override void StartObjective() => ActionManager.OnTrapDamage += CountTrap;
    public override void EndObjective() => ActionManager.OnTrapDamage -= CountTrap;

    void CountTrap(BaseTrap trap, BaseCharacter character)
    {
        if (character is PlayerCharacter) Count();
    }
}

/// <summary>The challenge to stay inside a wandering circle.</summary>
public sealed class OB_InArea : BaseObjective
{
    SceneObject? currentObj;

    public float Radius { get; init; } = 9;

    public override void StartObjective()
    {
        var area = CheckInArea.Build(Radius);
        area.Position = GameCore.Player?.Object.Position ?? default;
        area.Require<CheckInArea>().OnUpdate += seconds => current = seconds;
        currentObj = World.Current.Add(area);
    }

    public override void EndObjective()
    {
        currentObj.Alive()?.Destroy();
        currentObj = null;
    }

    public override string GetLocalizedDetails() => Text.Fill(target).Fill("radius", Radius);
}

/// <summary>The base of "do not" challenges, which fail when the player does something too often.</summary>
public abstract class ForbiddingObjective : BaseObjective
{
    /// <summary>The number of times at which the challenge fails.</summary>
    public int Limit { get; init; } = 1;

    public sealed override void StartObjective()
    {
        current = target - Limit;
        Listen();
    }

    protected abstract void Listen();
}

/// <summary>The challenge not to use the god's skill.</summary>
public sealed class OB_DontActiveGod : ForbiddingObjective
{
    public override bool CanBeMetIn(GameController chamber) => GodTrailsManager.IsUnlocked();
    protected override void Listen() => ActionManager.OnUseGodTrail += Count;
    public override void EndObjective() => ActionManager.OnUseGodTrail -= Count;
}

/// <summary>The challenge not to dash.</summary>
public sealed class OB_DontDash : ForbiddingObjective
{
    protected override void Listen() => ActionManager.OnPlayerDashComplete += CountDash;
    public override void EndObjective() => ActionManager.OnPlayerDashComplete -= CountDash;
    public override string GetLocalizedDetails() => Text;
    void CountDash(PlayerController player) => Count();
}

/// <summary>The challenge not to take damage.</summary>
public sealed class OB_DontTakeDamage : ForbiddingObjective
{
    protected override void Listen() => ActionManager.OnPlayerAfterTakeDamage += CountHit;
    public override void EndObjective() => ActionManager.OnPlayerAfterTakeDamage -= CountHit;
    public override string GetLocalizedDetails() => Text;
    void CountHit(DamageInfo hit, PlayerCharacter player) => Count();
}
