using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Enemies;

/// <summary>Drives an enemy by named states, each of which says in every frame which one comes next.
/// Moves it with its navigation agent towards its target, as a rule the player.</summary>
public abstract class StateController : Component
{
    public const string Idle = "IDLE", Moving = "MOVING", Attack = "ATTACK", Die = "DIE";

    const float DEFAULT_DISTANCE = 2, ROTATE_SPEED = 5, ShortestState = 0.1f, DestinationInterval = 0.1f;

    readonly Dictionary<string, BaseState> states = [];
    NavAgent? agent;
    PlayerCharacter? player;
    SceneObject? targetTransform;
    BaseState? currentState;
    bool isTransition;
    float stateDelay = 1;
    double delayTargetStamp = double.NegativeInfinity;

    /// <summary>The key of the new state; null for one that is not registered.</summary>
    public event Action<string?>? OnStateChanged;

    public string? currentStateStr { get; private set; }
    public EnemyCharacter? enemyCharacter { get; private set; }

    /// <summary>Where to go instead of to the target; null: to the target.</summary>
    public Vector3? targetPosition { get; private set; }

    /// <summary>True while stunned, frozen or pushed: the enemy does nothing at all. Status effects set it; a push sets <see cref="IsPushed"/>.</summary>
    public bool IsStopState
    {
        get => IsHeld || IsPushed;
        set
        {
            IsHeld = value;
            if (value) Halt();
        }
    }

    /// <summary>True while stunned or frozen.</summary>
    public bool IsHeld { get; private set; }

    /// <summary>Kept apart from the hold of a status effect, so that the end of one does not end the other.</summary>
    public bool IsPushed
    {
        get;
        set
        {
            field = value;
            if (value) Halt();
        }
    }

    void Halt()
    {
        if (enemyCharacter is not { isDie: false }) return;
        if (currentStateStr == Idle) ResetPath();    // some kinds walk in their idle state
        else ChangeState(GetState(Idle));
    }

    /// <summary>For each life: the states are made anew and begin with "IDLE".</summary>
    public void Initialize(PlayerCharacter? target, EnemyCharacter enemyCharacter)
    {
        states.Clear();
        currentState = null;
        this.enemyCharacter = enemyCharacter;
        IsStopState = false;
        IsPushed = false;
        agent = Object.Get<NavAgent>();
        if (agent != null) agent.Speed = enemyCharacter.GetFinalStatClampedValue(CharacterStatType.MOVEMENT_SPEED);
        InitializeState(states);
        player = target;
        SetTarget(target?.Object);
        ChangeState(GetState(Idle));
        SetEnableAgent(true);
    }

    /// <summary>Adds the states of this kind by their keys.</summary>
    protected abstract void InitializeState(Dictionary<string, BaseState> states);

    protected override void OnFrame()
    {
        if (IsStopState || currentState == null || !player.IsAlive() || player.IsDead()) return;
        stateDelay += Time.Delta;
        var nextState = currentState.GetNextState();
        if (isTransition) return;
        if (nextState == currentState)
        {
            currentState.OnUpdate();
        }
        else if (stateDelay > ShortestState)
        {
            stateDelay = 0;
            ChangeState(nextState);
        }
    }

    public void ChangeState(BaseState? newState)
    {
        if (newState == null) return;
        isTransition = true;
        currentState?.OnExit();
        currentStateStr = KeyOf(newState);
        currentState = newState;
        newState.OnEnter(this);
        isTransition = false;
        OnStateChanged?.Invoke(currentStateStr);
    }

    public BaseState? GetState(string key)
    {
        if (states.TryGetValue(key, out var state)) return state;
        Log.Error($"[{GetType().Name}] No state '{key}'.");
        return null;
    }

    string? KeyOf(BaseState state)
    {
        foreach (var (key, known) in states) if (known == state) return key;
        return null;
    }

    // ---- target ----

    public PlayerCharacter? GetPlayerCharacter() => player;
    public SceneObject? GetTarget() => targetTransform;

    public void SetTarget(SceneObject? target)
    {
        if (target.Alive()?.Get<PlayerCharacter>() is { } found) player = found;
        targetTransform = target;
    }

    public void RestoreTarget()
    {
        targetTransform = player.Alive()?.Object;
        targetPosition = null;
    }

    /// <summary>The middle of the world counts as no point.</summary>
    public void SetTargetPosition(Vector3 position) => targetPosition = position.LengthSquared() < 1e-10f ? null : position;

    public Vector3 GetTargetPosition()
    {
        if (targetPosition is { } point) return point;
        if (player.IsAlive() && targetTransform.Alive() is not { ActiveInHierarchy: true }) targetTransform = player.Object;
        return targetTransform.Alive()?.Position ?? Object.Position;
    }

    /// <summary>Not a number without a player to measure to.</summary>
    public float GetSqrMagnitude() => agent.IsAlive() && player.IsAlive() ? GetSqrMagnitude(GetTargetPosition()) : float.NaN;
    public float GetSqrMagnitude(Vector3 position) => Vector3.DistanceSquared(Object.Position, position);

    // ---- moving ----

    public NavAgent? GetAgent() => agent;
    public void SetEnableAgent(bool on) { if (agent != null) agent.Enabled = on; }
    public void ToggleAgent() { if (agent != null) agent.Enabled = !agent.Enabled; }
    public void SetVelocity(Vector3 velocity) { if (agent is { Enabled: true }) agent.Velocity = velocity; }
    public void ResetPath() { if (agent is { IsLive: true }) agent.Destination = null; }

    public void MoveToTarget(float stopDistance) => MoveToTarget(GetTargetPosition(), stopDistance);

    /// <summary>Call it in every frame: the way is looked for ten times a second. -1 stops at the usual distance.</summary>
    public void MoveToTarget(Vector3 position, float stopDistance)
    {
        if (IsStopState || Time.Now < delayTargetStamp + DestinationInterval || agent is not { IsLive: true }) return;
        delayTargetStamp = Time.Now;
        if (World.Navigation.Nearest(position, 100, out var found)) agent.Destination = found;
        agent.StoppingDistance = stopDistance == -1 ? DEFAULT_DISTANCE : stopDistance;
    }

    // ---- turning ----

    public void LookAtTarget() => LookAtTarget(GetTargetPosition());

    public void LookAtTarget(Vector3 target)
    {
        if (LookTo(target) is { } look) Object.Rotation = Quaternion.Slerp(Object.Rotation, look, Math.Clamp(Time.Delta * ROTATE_SPEED, 0, 1));
    }

    public void LookAtTargetImmediate()
    {
        if (LookTo(GetTargetPosition()) is { } look) Object.Rotation = look;
    }

    Quaternion? LookTo(Vector3 target) => Maths.LookAlong(Maths.Flat(target - Object.Position));
}

/// <summary>Drives a kind that has one class for each of the four common states.</summary>
public abstract class StateController<TIdle, TMoving, TAttack, TDie> : StateController
    where TIdle : BaseState, new() where TMoving : BaseState, new() where TAttack : BaseState, new() where TDie : BaseState, new()
{
    protected override void InitializeState(Dictionary<string, BaseState> states)
    {
        states.Add(Idle, new TIdle());
        states.Add(Moving, new TMoving());
        states.Add(Attack, new TAttack());
        states.Add(Die, new TDie());
    }
}
