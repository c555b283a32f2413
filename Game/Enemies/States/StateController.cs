using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Enemies;

/// <summary>An enemy's state machine. Every frame, the current state names the next one. The controller also moves the enemy with its navigation
/// agent towards its target, which is usually the player.</summary>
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
    float stateDelay;
    double delayTargetStamp = double.NegativeInfinity;

    /// <summary>Raised with the key of the new state, or with null if that state is not registered.</summary>
    public event Action<string?>? OnStateChanged;

    public string? currentStateStr { get; private set; }
    public EnemyCharacter? enemyCharacter { get; private set; }

    /// <summary>A position to move to instead of the target, or null to move to the target.</summary>
    public Vector3? targetPosition { get; private set; }

    /// <summary>True while the enemy is stunned, frozen or knocked back and does
    /// nothing. Status effects set it; knockback sets <see cref="IsPushed"/>.</summary>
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

    /// <summary>True during a knockback. It is separate from <see cref="IsHeld"/>, so that the end of one does not end the other.</summary>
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
        if (currentStateStr == Idle) ResetPath();    // Some enemies walk in their idle state.
        else ChangeState(GetState(Idle));
    }

    /// <summary>Creates the states for a new spawn and enters the idle state.</summary>
    public void Initialize(PlayerCharacter? target, EnemyCharacter enemyCharacter)
    {
        states.Clear();
        currentState = null;
        stateDelay = 1;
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

    /// <summary>Adds this enemy's states to the dictionary by key.</summary>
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
        foreach (var (key, known) in states)
        {
            if (known == state) return key;
        }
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

    /// <summary>Sets a position to move to instead of the target. The zero vector clears it.</summary>
    public void SetTargetPosition(Vector3 position) => targetPosition = position.LengthSquared() < 1e-10f ? null : position;

    public Vector3 GetTargetPosition()
    {
        if (targetPosition is { } point) return point;
        if (player.IsAlive() && targetTransform.Alive() is not { ActiveInHierarchy: true }) targetTransform = player.Object;
        return targetTransform.Alive()?.Position ?? Object.Position;
    }

    /// <summary>Returns the squared distance to the target, or NaN if there is no player or no agent.</summary>
    public float GetSqrMagnitude() => agent.IsAlive() && player.IsAlive() ? GetSqrMagnitude(GetTargetPosition()) : float.NaN;
    public float GetSqrMagnitude(Vector3 position) => Vector3.DistanceSquared(Object.Position, position);

    // ---- moving ----

    public NavAgent? GetAgent() => agent;
    public void SetEnableAgent(bool on) { if (agent != null) agent.Enabled = on; }
    public void ToggleAgent() { if (agent != null) agent.Enabled = !agent.Enabled; }
    public void SetVelocity(Vector3 velocity) { if (agent is { Enabled: true }) agent.Velocity = velocity; }
    public void ResetPath() { if (agent is { IsLive: true }) agent.Destination = null; }

    public void MoveToTarget(float stopDistance) => MoveToTarget(GetTargetPosition(), stopDistance);

    /// <summary>Moves towards a position. Call it every frame; the path is updated
    /// ten times a second. A stop distance of -1 uses the default.</summary>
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

/// <summary>A state controller with one class for each of the four common states.</summary>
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
