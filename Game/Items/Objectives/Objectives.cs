using System.Text.Json.Serialization;
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Gods;
using Kelvara.Player;
using Kelvara.Ui;

namespace Kelvara.Items;

/// <summary>A small task for one chamber. The content holds templates; a chamber plays a copy.</summary>
public abstract class BaseObjective
{
    /// <summary>The target of what must not be done.</summary>
    public const int Forbidden = -1;

    const int FloorsPerTarget = 6;

    int _current;
    protected int target;

    public string Id { get; init; } = "";

    /// <summary>One for each six floors; the last one holds from there on.</summary>
    public IReadOnlyList<int> ObjectiveTarget { get; init; } = [];

    /// <summary>The progress now, and the target.</summary>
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

    /// <summary>A fresh copy with the target of the current floor.</summary>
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

    /// <summary>Listens from now on.</summary>
    public abstract void StartObjective();

    /// <summary>Listens no more. More than once does no harm.</summary>
    public abstract void EndObjective();

    public void ForgetListeners() => OnProgress = null;

    public virtual string GetLocalizedDetails() => Text.Fill(target);

    protected string Text => LocalizeManager.Get($"objective.{Id}");

    protected void Count() => current++;
}

/// <summary>Use the god's skill.</summary>
public sealed class OB_ActiveGod : BaseObjective
{
    public override bool CanBeMetIn(GameController chamber) => GodTrailsManager.IsUnlocked();
    public override void StartObjective() => ActionManager.OnUseGodTrail += Count;
    public override void EndObjective() => ActionManager.OnUseGodTrail -= Count;
}

/// <summary>Collect coins.</summary>
public sealed class OB_CollectCoin : BaseObjective
{
    public override void StartObjective() => ActionManager.OnCollectedNorseCoin += Collect;
    public override void EndObjective() => ActionManager.OnCollectedNorseCoin -= Collect;
    void Collect(float amount) => current += Maths.WholePart(amount);
}

/// <summary>Pick up healing herbs.</summary>
public sealed class OB_CollectHerb : BaseObjective
{
    public override void StartObjective() => ActionManager.OnItemSelection += Collect;
    public override void EndObjective() => ActionManager.OnItemSelection -= Collect;

    void Collect(ItemConfigSO item)
    {
        if (item.ItemType == ItemType.CONSUMABLE) Count();
    }
}

/// <summary>Dash.</summary>
public sealed class OB_DashTime : BaseObjective
{
    public override void StartObjective() => ActionManager.OnPlayerDashComplete += CountDash;
    public override void EndObjective() => ActionManager.OnPlayerDashComplete -= CountDash;
    void CountDash(PlayerController player) => Count();
}

/// <summary>Break things.</summary>
public sealed class OB_DestroyInteractiveObject : BaseObjective
{
    public override void StartObjective() => ActionManager.OnObjectInterctivonTrigger += Count;
    public override void EndObjective() => ActionManager.OnObjectInterctivonTrigger -= Count;
}

/// <summary>Die, whether revived or not.</summary>
public sealed class OB_Die : BaseObjective
{
    public override bool CanBeMetIn(GameController chamber) =>
        GameCore.PlayerData.GetFinalStatByType(CharacterStatType.REVIVALS, isClamped: true) > 0;

    public override void StartObjective() => ActionManager.OnPlayerDie += CountDeath;
    public override void EndObjective() => ActionManager.OnPlayerDie -= CountDeath;
    void CountDeath(DamageCauseType cause) => Count();
}

/// <summary>Break eggs.</summary>
public sealed class OB_KillEgg : BaseObjective
{
    public override bool CanBeMetIn(GameController chamber) => chamber.eggCharacters.Count >= ObjectiveTarget.Max();
    public override void StartObjective() => ActionManager.OnKillEgg += Count;
    public override void EndObjective() => ActionManager.OnKillEgg -= Count;
}

/// <summary>Kill enemies.</summary>
public sealed class OB_KillInChamber : BaseObjective
{
    public override void StartObjective() => ActionManager.OnKillEnemy += CountKill;
    public override void EndObjective() => ActionManager.OnKillEnemy -= CountKill;
    void CountKill(DamageInfo hit, EnemyCharacter enemy) => Count();
}

/// <summary>Kill enemies in the last seconds of the chamber.</summary>
public sealed class OB_KillLastTime : BaseObjective
{
    bool isCount;

    /// <summary>The last seconds.</summary>
    public float Duration { get; init; }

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

/// <summary>Stay unhurt for some seconds on end.</summary>
public sealed class OB_NoDamage : BaseObjective
{
    float damageTime;
    float currentTime;

    public override void StartObjective()
    {
        ActionManager.OnChamberTimeUpdate += Watch;
        ActionManager.OnPlayerAfterTakeDamage += StartAnew;
    }

    public override void EndObjective()
    {
        ActionManager.OnChamberTimeUpdate -= Watch;
        ActionManager.OnPlayerAfterTakeDamage -= StartAnew;
    }

    void Watch(float left, float full)
    {
        currentTime = full - left;
        int seconds = Maths.WholePart(currentTime - damageTime);
        if (seconds != current) current = seconds;
    }

    void StartAnew(DamageInfo hit, PlayerCharacter player)
    {
        current = 0;
        damageTime = currentTime;
    }
}

/// <summary>Get hurt.</summary>
public sealed class OB_TakeDamage : BaseObjective
{
    public override void StartObjective() => ActionManager.OnPlayerAfterTakeDamage += CountHit;
    public override void EndObjective() => ActionManager.OnPlayerAfterTakeDamage -= CountHit;
    void CountHit(DamageInfo hit, PlayerCharacter player) => Count();
}

/// <summary>Get hurt by eggs.</summary>
public sealed class OB_TakeEggDamage : BaseObjective
{
    const int FewestEggs = 4;    // only some eggs explode

    public override bool CanBeMetIn(GameController chamber) => chamber.eggCharacters.Count >= FewestEggs;
    public override void StartObjective() => ActionManager.OnPlayerAfterTakeDamage += CountHit;
    public override void EndObjective() => ActionManager.OnPlayerAfterTakeDamage -= CountHit;

    void CountHit(DamageInfo hit, PlayerCharacter player)
    {
        if (hit.character is EnemyCharacter enemy && enemy.GetEnemyType() == EnemyType.EGG) Count();
    }
}

/// <summary>Run into traps.</summary>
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

/// <summary>Stay in a circle that wanders about.</summary>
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

/// <summary>Something that must not be done, or not so often.</summary>
public abstract class ForbiddingObjective : BaseObjective
{
    /// <summary>So many times, and it has failed.</summary>
    public int Limit { get; init; } = 1;

    public sealed override void StartObjective()
    {
        current = target - Limit;
        Listen();
    }

    protected abstract void Listen();
}

/// <summary>Leave the god in peace.</summary>
public sealed class OB_DontActiveGod : ForbiddingObjective
{
    public override bool CanBeMetIn(GameController chamber) => GodTrailsManager.IsUnlocked();
    protected override void Listen() => ActionManager.OnUseGodTrail += Count;
    public override void EndObjective() => ActionManager.OnUseGodTrail -= Count;
}

/// <summary>Do not dash.</summary>
public sealed class OB_DontDash : ForbiddingObjective
{
    protected override void Listen() => ActionManager.OnPlayerDashComplete += CountDash;
    public override void EndObjective() => ActionManager.OnPlayerDashComplete -= CountDash;
    public override string GetLocalizedDetails() => Text;
    void CountDash(PlayerController player) => Count();
}

/// <summary>Do not get hurt.</summary>
public sealed class OB_DontTakeDamage : ForbiddingObjective
{
    protected override void Listen() => ActionManager.OnPlayerAfterTakeDamage += CountHit;
    public override void EndObjective() => ActionManager.OnPlayerAfterTakeDamage -= CountHit;
    public override string GetLocalizedDetails() => Text;
    void CountHit(DamageInfo hit, PlayerCharacter player) => Count();
}
