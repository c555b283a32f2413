using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;
using RetreatType = Kelvara.Enemies.EnemyMovement.RetreatType;

namespace Kelvara.Enemies;

/// <summary>The final boss. He fights on horseback, then with his fists, then with a burning sword. One routine at a time controls him; between moves
/// he walks towards the player until the state machine picks the next one.</summary>
public sealed class SurtrCharacter : BossCharacter
{
    const float FirstMoveDelay = 2, HighestLavaDelay = 2;
    const float RoomForCamera = 10;

    readonly SurtrMoves moves;
    readonly List<EnemyCharacter> horses = [];    // that charge without him
    Routine? _coroutineBossState;
    bool isStateDone = true;    // False while a move is running, or if it ended with an error.
    SurtrAnimationType _currentAnimation;
    EnemyPhase _currentSkillPhase = EnemyPhase.PHASE_ONE;

    // The damage zones that must be cancelled when their move is interrupted.
    internal DoDamageInstance? _move08DamageInstance, _move09DamageInstance, _move12ArrowDamageInstance, _move12DamageInstance;
    internal Tween? _moveTweener;

    /// <summary>Raised with the name of a move event and the object where it happens, for the sound listener.</summary>
    public Action<string, SceneObject>? onSurtrMoveEventAction;

    public required SceneObject vfxHorseRun { get; init; }
    public required SurtrHorseAnimation surtrHorseAnimation { get; init; }
    public required ParticleEffect changephase2Vfx { get; init; }

    public SurtrConfigSO _config { get; private set; } = null!;    // set by EnemyInitialize
    public SurtrStateType SurtrStateType { get; private set; }
    /// <summary>If false, he is invulnerable.</summary>
    public bool IsAllowedDamage { get; set; } = true;
    public bool IsReachedLastPhase { get; private set; }
    public SurtrGameController? SurtrGameController { get; private set; }
    public override bool IsFinalBoss => true;

    public SurtrCharacter() => moves = new(this);

    // ---- spawn and death ----

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        isStateDone = true;    // He may have left the last chamber in the middle of a move.
        _currentAnimation = default;
        _config = (SurtrConfigSO)configSO;
        _move09DamageInstance = null;
        _currentSkillPhase = EnemyPhase.PHASE_ONE;
        IsReachedLastPhase = false;
        IsAllowedDamage = true;
        horses.Clear();
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));

        ChangeState(EnemyPhase.PHASE_ONE);
        vfxHorseRun.Active = false;
        surtrHorseAnimation.SetAnimation(SurtrHorseAnimationType.RUN, restart: true);
        SurtrGameController = World.Find<SurtrGameController>();
        SetSurtrState(SurtrStateType.RETREAT_WALK_TO_PLAYER);
        CancelAfter(RequestNextState);
        After(FirstMoveDelay, RequestNextState);
    }

    protected override void OnCreate()
    {
        if (GetAnimator() is { } animator) animator.OnEvent += (name, value) => { if (name == "PlayRockTrap") PlayRockTrap(value); };
    }

    protected override void OnPhysicsStep()
    {
        if (isDie || _config == null) return;
        this.ProcessNextStateRequest();
        if (isStateDone || _coroutineBossState is { IsRunning: true }) return;

        // A move that ended with an error must not leave him idle and invulnerable.
        Log.Error($"[SurtrCharacter] {SurtrStateType} broke off.");
        IsAllowedDamage = true;
        RequestNextState();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        StopStateTransition();
    }

    public override void TakeDamage(DamageInfo damageInfo)
    {
        if (!IsAllowedDamage) return;
        if (GameCore.DifficultyLevel == DifficultyLevel.Ragnarok && CurrentPhase == EnemyPhase.PHASE_THREE) damageInfo.damage *= 0.6f;
        base.TakeDamage(damageInfo);
    }

    public override void Die(DamageCauseType cause = DamageCauseType.DEFAULT)
    {
        surtrHorseAnimation.SetHorseVisible(false);
        vfxHorseRun.Active = false;
        StopStateTransition();
        StopDamageInstant();
        FaceOpenFloor();
        base.Die(cause);
        if (GameCore.RunProgressionData is { IsEndless: true }) SendHorsesAway();
    }

    /// <summary>Leaves his burnt-out body in the chamber, where it stays after he has gone back to the pool.</summary>
    public override void HideBody()
    {
        base.HideBody();
        var remains = new SceneObject("FallenSurtr") { LocalPosition = Object.Position with { Y = 0 }, LocalRotation = Object.Rotation };
        if (GameCore.RunProgressionData is not { IsEndless: true } && GameCore.Player.Alive() is { } victor)
        {
            // The victory picture is taken across the player's shoulder, so he falls not too close, with his face towards them. The explosion hides it.
            const float Closest = 6;
            var way = Maths.Flat(Object.Position - victor.Object.Position);
            var direction = way == default ? -Object.Forward : Maths.Normalize(way);
            remains.LocalPosition = Maths.Flat(victor.Object.Position) + direction * MathF.Max(way.Length(), Closest);
            remains.LocalRotation = Maths.Turn(Maths.Yaw(-direction));
        }

        remains.Add(new ModelView("surtr_fallen") { RevealsPlayer = true });
        World.Find<ChamberView>()?.Object.Add(remains);
    }

    /// <summary>Turns him towards open floor, because the victory camera needs room in front of him.</summary>
    void FaceOpenFloor()
    {
        if (RoomAlong(Object.Forward) >= RoomForCamera) return;
        var widest = Enumerable.Range(0, 8).Select(static i => Maths.Forward(i * 45)).MaxBy(RoomAlong);
        Object.Rotation = Maths.LookAlong(widest) ?? Object.Rotation;

        float RoomAlong(Vector3 direction) => Vector3.Distance(Object.Position, this.GetEndMapPosition(0.5f, direction));
    }

    // ---- choosing moves ----

    // ORDER: the state machine checks the transitions in this order. Each index refers to the condition list in his config.
    public override BaseEnemyTransition[] GetEnemyTransitions()
    {
        (int Index, SurtrStateType State, EnemyPhase Phase, bool IsAllowRandom)[] order =
        [
            (14, SurtrStateType.P1TOP2, EnemyPhase.PHASE_ONE, false),
            (15, SurtrStateType.P2TOP3, EnemyPhase.PHASE_TWO, false),
            (0, SurtrStateType.MOVE01_ST01, EnemyPhase.PHASE_ONE, true),
            (1, SurtrStateType.MOVE02_ST01, EnemyPhase.PHASE_ONE, true),
            (2, SurtrStateType.MOVE03_ST02, EnemyPhase.PHASE_TWO, true),
            (3, SurtrStateType.MOVE04_ST02, EnemyPhase.PHASE_TWO, true),
            (4, SurtrStateType.MOVE05_ST02, EnemyPhase.PHASE_TWO, true),
            (5, SurtrStateType.MOVE06_ST02, EnemyPhase.PHASE_TWO, true),
            (6, SurtrStateType.MOVE07_ST03, EnemyPhase.PHASE_THREE, true),
            (7, SurtrStateType.MOVE08_ST03, EnemyPhase.PHASE_THREE, true),
            (8, SurtrStateType.MOVE09_ST03, EnemyPhase.PHASE_THREE, true),
            (9, SurtrStateType.MOVE10_ST03, EnemyPhase.PHASE_THREE, true),
            (10, SurtrStateType.MOVE11_ST03, EnemyPhase.PHASE_THREE, true),
            (11, SurtrStateType.MOVE12_ST03, EnemyPhase.PHASE_THREE, true),
            (12, SurtrStateType.MOVE13_ST03, EnemyPhase.PHASE_THREE, true),
            (13, SurtrStateType.MOVE14, EnemyPhase.PHASE_TWO, false),
        ];
        var transitions = new List<BaseEnemyTransition>();
        foreach (var (index, state, phase, isAllowRandom) in order)
        {
            if (this.BuildTransition(index, state, phase) is not { } transition) continue;
            transition.IsAllowRandom = isAllowRandom;
            transitions.Add(transition);
        }

        return [.. transitions];
    }

    public override void OnNextStateEnter(string key)
    {
        base.OnNextStateEnter(key);
        SetSurtrState(Enum.Parse<SurtrStateType>(key), RequestNextState);
    }

    public override void RequestNextState()
    {
        base.RequestNextState();
        SetSurtrState(SurtrStateType.RETREAT_WALK_TO_PLAYER);
    }

    /// <summary>Switches the state machine off or on, so that tests can run single moves.</summary>
    public void SetEnableDevTestMode(bool isEnabled)
    {
        _isEnableTestMoveMode = isEnabled;
        CancelAfter(RequestNextState);
        if (!isEnabled) RequestNextState();
    }

    // ---- states ----

    public void SetSurtrState(SurtrStateType stateType, Action? onComplete = null)
    {
        StopCoroutineBossState();
        this.StopTweener();
        if (isDie || !Object.ActiveInHierarchy) return;
        var before = CurrentPhase;
        SurtrStateType = stateType;
        _currentSkillPhase = SkillPhaseOf(stateType) ?? _currentSkillPhase;
        isStateDone = false;
        _coroutineBossState = Run(Perform(stateType, onComplete));
        ChangeState(_currentSkillPhase);
        if (CurrentPhase == before || IsReachedLastPhase) return;
        IsReachedLastPhase = CurrentPhase == EnemyPhase.PHASE_THREE;
        ActionManager.OnBossChangePhase?.Invoke(CurrentPhase);
    }

    static EnemyPhase? SkillPhaseOf(SurtrStateType state) => state switch
    {
        >= SurtrStateType.RETREAT_WALK_AROUND_PLAYER => null,
        SurtrStateType.P1TOP2 or SurtrStateType.MOVE14 => EnemyPhase.PHASE_TWO,
        SurtrStateType.P2TOP3 => EnemyPhase.PHASE_THREE,
        _ => (EnemyPhase)(state.ToString()[^1] - '0'),
    };

    IEnumerator<Wait> Perform(SurtrStateType state, Action? onComplete) => state switch
    {
        SurtrStateType.RETREAT_WALK_AROUND_PLAYER => Retreat(state, RetreatType.WALK_AROUND_PLAYER, 1, "RetreatMoveAroundPlayer", onComplete),
        SurtrStateType.RETREAT_WALK_TO_PLAYER => Retreat(state, RetreatType.WALK_TO_PLAYER, 1, "RetreatWalkToPlayer", onComplete),
        SurtrStateType.RETREAT_RUN_TO_PLAYER => Retreat(state, RetreatType.RUN_TO_PLAYER, 0.2f, "RetreatRunToPlayer", onComplete),
        SurtrStateType.P1TOP2 => Then(Dismount(), onComplete),
        SurtrStateType.P2TOP3 => Then(DrawSword(), onComplete),
        _ when moves.Find(state) is { } move => Then(move, onComplete),
        _ => Then(Show(Enum.Parse<SurtrAnimationType>(state.ToString())), onComplete),
    };

    IEnumerator<Wait> Then(IEnumerator<Wait> steps, Action? onComplete)
    {
        yield return Wait.For(steps);
        isStateDone = true;
        onComplete?.Invoke();
    }

    IEnumerator<Wait> Show(SurtrAnimationType animation)
    {
        SetAnimation(animation, restart: true);
        yield return Wait.Frame;
    }

    /// <summary>Walks for a time and then restarts itself, until another state takes over.</summary>
    IEnumerator<Wait> Retreat(SurtrStateType state, RetreatType type, float seconds, string name, Action? onComplete)
    {
        RaiseMoveEvent(name);
        yield return Wait.For(this.CoroutineRETREATTask(seconds, type));
        SetSurtrState(state, onComplete);
        onComplete?.Invoke();
    }

    IEnumerator<Wait> Dismount()
    {
        ChangeState(EnemyPhase.PHASE_TWO);
        RaiseMoveEvent("P1TOP2");
        IsAllowedDamage = false;
        stateController?.LookAtTargetImmediate();
        SetAnimation(SurtrAnimationType.P1TOP2, restart: true);
        surtrHorseAnimation.SetAnimation(SurtrHorseAnimationType.P1TOP2, restart: true);
        yield return Wait.Seconds(2.05f);

        var from = Object.Position;
        var end = Vector3.Lerp(from, this.GetEndMapPosition(0.5f, Object.Forward), 0.85f);
        surtrHorseAnimation.SetAnimation(SurtrHorseAnimationType.RUN, restart: true);
        var horse = surtrHorseAnimation.Object;
        horse.MoveTo(end, this.GetTravelTime(from, end, out _, speedScale: 1)).Ease(Ease.Linear).Then(() =>
        {
            surtrHorseAnimation.SetHorseVisible(false);
            if (!isDie) SpawnHorse(horse.Position, horse.Rotation);
        });
        yield return Wait.Seconds(2);
        IsAllowedDamage = true;
    }

    IEnumerator<Wait> DrawSword()
    {
        ChangeState(EnemyPhase.PHASE_THREE);
        RaiseMoveEvent("P2TOP3");
        IsAllowedDamage = false;
        SetAnimation(SurtrAnimationType.P2TOP3, restart: true);
        changephase2Vfx.Restart();
        yield return Wait.Seconds(5);
        IsAllowedDamage = true;
    }

    public void StopCoroutineBossState()
    {
        _coroutineBossState?.Stop();
        _coroutineBossState = null;
    }

    public override void StopStateTransition()
    {
        StopCoroutineBossState();
        this.StopTweener();
        StopDamageInstant();
        _moveTweener?.Stop();
    }

    public void StopDamageInstant()
    {
        this.StopTweener();
        foreach (var zone in new[] { _move08DamageInstance, _move09DamageInstance, _move12ArrowDamageInstance, _move12DamageInstance })
        {
            if (zone is { IsDone: false }) zone.Cancel();
        }

        _move08DamageInstance = _move09DamageInstance = _move12ArrowDamageInstance = _move12DamageInstance = null;
    }

    // ---- animation and walking ----

    public SurtrAnimationType GetCurrentAnimation() => _currentAnimation;

    public void SetAnimation(SurtrAnimationType type, bool restart)
    {
        if (isDie || (type == _currentAnimation && !restart)) return;
        _currentAnimation = type;
        string name = type.ToString();
        surtrHorseAnimation.ResetHorsePosition();
        surtrHorseAnimation.SetHorseVisible(name.Contains("ST01"));
        AnimPlayByHash(Animator.Hash(name), fade: 0.12f);
    }

    /// <summary>He keeps this distance so that his large model does not hide the player.</summary>
    public override float GetNearestDistance() => 4;

    public override float GetWalkSpeedScale(RetreatType type) => (type, _currentSkillPhase == EnemyPhase.PHASE_ONE) switch
    {
        (RetreatType.RUN_TO_PLAYER, true) => _config.RunToPlayerOnHorseSpeedScale,
        (RetreatType.WALK_TO_PLAYER, true) => _config.WalkToPlayerOnHorseSpeedScale,
        (RetreatType.WALK_AROUND_PLAYER, true) => _config.WalkAroundOnHorseSpeedScale,
        (RetreatType.RUN_TO_PLAYER, false) => _config.RunToPlayerSpeedScale,
        (RetreatType.WALK_TO_PLAYER, false) => _config.WalkToPlayerSpeedScale,
        (RetreatType.WALK_AROUND_PLAYER, false) => _config.WalkAroundSpeedScale,
        _ => 1,
    };

    public override void RetreatAnimation(RetreatType type, Vector3 target)
    {
        const float AlmostAhead = 0.9848f;    // The cosine of ten degrees.
        bool isMounted = _currentSkillPhase == EnemyPhase.PHASE_ONE;
        if (isMounted)
        {
            surtrHorseAnimation.SetAnimation(type == RetreatType.RUN_TO_PLAYER ? SurtrHorseAnimationType.RUN : SurtrHorseAnimationType.RETEAT, restart: false);
        }
        bool isRight = type == RetreatType.WALK_AROUND_PLAYER && player.IsAlive()
            && Vector3.Dot(Object.Forward, Maths.Normalize(player.Object.Position - target)) < AlmostAhead;
        SetAnimation((type, _currentSkillPhase) switch
        {
            (RetreatType.RUN_TO_PLAYER, EnemyPhase.PHASE_ONE) => SurtrAnimationType.RUN_ST01,
            (RetreatType.RUN_TO_PLAYER, EnemyPhase.PHASE_TWO) => SurtrAnimationType.RUN_ST02,
            (RetreatType.RUN_TO_PLAYER, _) => SurtrAnimationType.RUN_ST03,
            (RetreatType.WALK_TO_PLAYER, EnemyPhase.PHASE_ONE) => SurtrAnimationType.RET_ST01_F,
            (RetreatType.WALK_TO_PLAYER, EnemyPhase.PHASE_TWO) => SurtrAnimationType.RET_ST02_F,
            (RetreatType.WALK_TO_PLAYER, _) => SurtrAnimationType.RET_ST03_F,
            (_, EnemyPhase.PHASE_ONE) => isRight ? SurtrAnimationType.RET_ST01_R : SurtrAnimationType.RET_ST01_L,
            (_, EnemyPhase.PHASE_TWO) => isRight ? SurtrAnimationType.RET_ST02_R : SurtrAnimationType.RET_ST02_L,
            _ => isRight ? SurtrAnimationType.RET_ST03_R : SurtrAnimationType.RET_ST03_L,
        }, restart: false);
    }

    public void RaiseMoveEvent(string moveEvent, SceneObject? at = null) => onSurtrMoveEventAction?.Invoke(moveEvent, at ?? Object);

    // ---- helpers for the moves ----

    public float GetDamageByScale(float scale) => GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE) * scale;
    public float GetRockTrapDamage() => (player.Alive()?.GetFinalStatClampedValue(CharacterStatType.MAX_HP) ?? 0) * 0.2f;

    Vector3 WayToPlayer => player.IsAlive() ? Maths.Normalize(player.Object.Position - Object.Position) : Object.Forward;

    /// <summary>Returns the direction to the player, rotated by a random angle of up to <paramref name="maxDegree"/> to either side.</summary>
    public Vector3 GetRandomDirectionToPlayer(float maxDegree) => Vector3.Transform(WayToPlayer, Maths.Turn(World.Random.Range(-maxDegree, maxDegree)));
    public bool IsPlayerRightSide() => Vector3.Dot(WayToPlayer, Object.Right) > 0;
    public bool CheckPlayerFov(float fov) => MathF.Acos(Math.Clamp(Vector3.Dot(WayToPlayer, Object.Forward), -1, 1)) * 180 / MathF.PI < fov;

    public void SpawnHorse(Vector3 point, Quaternion rotation)
    {
        if (GameCore.CurrentEnemySpawner?.SpawnObject(_config.HorseConfigSO.Value, point) is { } horse)
        {
            horse.Object.Position = point;
            horse.Object.Rotation = rotation;
            horses.Add(horse);
        }
    }

    /// <summary>Spawns lava pools at random positions in the chamber.</summary>
    public void PlayLava(int count)
    {
        float damage = GetDamageByScale(_config.Move6LavaDamageScale);
        for (int i = 0; i < count; i++)
        {
            GameCore.CurrentGameController?.GetTrapController()?.PlayLavaTrap(this, damage, _config.Move6LavaDamageInterval,
                _config.Move6LavaDuration, _config.Move6LavaRadius, World.Random.Range(1, HighestLavaDelay));
        }
    }

    /// <summary>Removes his horses. Nobody can kill them, so in an endless chamber they would become more with each Surtr.</summary>
    void SendHorsesAway()
    {
        foreach (var horse in horses)
        {
            if (!horse.IsAlive() || !horse.Object.Active) continue;
            PlayEffect("body_blast", "HORSE_LEAVES", horse.Object.Position, horse.Object.Rotation);
            GameCore.CurrentEnemySpawner?.Forget(horse);
            horse.Object.Active = false;
        }

        horses.Clear();
    }

    /// <summary>Drops rocks at random positions in the chamber. The difficulty sets their number, which is multiplied by the factor.</summary>
    public void PlayRockTrap(float percentFactor)
    {
        foreach (var row in _config.RockTrapData)
        {
            if (row.DifficultyLevel != GameCore.DifficultyLevel) continue;
            int count = (int)MathF.Ceiling(World.Random.Range((int)row.RockFallAmount.X, (int)row.RockFallAmount.Y) * percentFactor);
            for (int i = 0; i < count; i++)
            {
                float delay = World.Random.Range(row.RockFallDelay.X, row.RockFallDelay.Y);
                GameCore.CurrentGameController?.GetTrapController()?.PlayRockTrapWithDelay(delay);
            }
        }
    }

    internal static SceneObject? Take(ObjectTemplate template, string key) => TakeEffect(template, key);
}

/// <summary>Surtr's states are empty. The controller only tracks and faces the player, while routines run his moves.</summary>
public sealed class SurtrState : StateController<SurtrIdleState, SurtrMovingState, SurtrAttackState, SurtrDieState>;
public sealed class SurtrIdleState : IdleState;
public sealed class SurtrMovingState : MovingState;
public sealed class SurtrAttackState : AttackState;
public sealed class SurtrDieState : DieState;
