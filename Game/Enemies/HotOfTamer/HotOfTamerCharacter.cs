using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Weapons;

namespace Kelvara.Enemies;

public sealed record HotOfTamerConfigSO : EnemyCharacterConfigSO
{
    public int MinionAmount { get; init; } = 4;
    public float SpawnRadius { get; init; } = 3;
    public Ref<EnemyCharacterConfigSO>? MinionConfigSO { get; init; }
    /// <summary>The model name of its projectile.</summary>
    public string MageBullet { get; init; } = "mage_bolt";
    public int MageCount { get; init; }
    [Between(1, 100)] public float MageSpeed { get; init; } = 14;
}

/// <summary>An enemy that keeps its distance, summons minions when it has none, and casts bolts.</summary>
public sealed class HotOfTamerCharacter : TimedEnemyCharacter
{
    const string MAGE_POOL_KEY = "HOT OF TAMER MAGIC";
    const float MINION_SPAWN_DELAY = 1, KeepDistance = 14, HandHeight = 1.5f;

    readonly List<BaseCharacter> minions = [];
    HotOfTamerConfigSO _hotOfTamerConfig = null!;    // set by EnemyInitialize
    Routine? summon;
    float attackRange;

    public event Action<EnemyCharacter, Vector3>? OnSummonEnemy;
    public event Action<BaseBullet>? OnMage;

    public required GroundIndicator attackIndicator { get; init; }

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config, "hot_of_tamer");
        enemy.Add(new HotOfTamerState());
        enemy.Add(new HotOfTamerCharacter
        {
            model = model,
            enemyCollider = collider,
            animationFeedbacks = EnemyFeedbacks.Build(enemy, model),
            attackIndicator = EnemyTemplates.AddSign(enemy, new GroundIndicator(SignShape.Circle) { Radius = 1.8f }),
        });
        enemy.Add(new HotOfTamerSoundListener());
        return enemy;
    }

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        _hotOfTamerConfig = (HotOfTamerConfigSO)configSO;
        ForgetMinions();
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
        attackRange = GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE);
    }

    public override float GetKeepDistance() => KeepDistance;

    public void FillIndicator(float value)
    {
        attackIndicator.Fill = value;
        attackIndicator.Enabled = value > 0.1f;
    }

    // ---- minions ----

    public bool ShouldSummonMinion() => minions.Count == 0;

    public void SummonMinionGroup()
    {
        summon?.Stop();
        for (int i = 0; i < _hotOfTamerConfig.MinionAmount; i++) summon = Run(Summon());
    }

    IEnumerator<Wait> Summon()
    {
        if (_hotOfTamerConfig.MinionConfigSO is not { } kind || GameCore.CurrentEnemySpawner is not { } spawner) yield break;
        var point = NavMeshUtility.GetRandomNavPositionWithRange(Object, _hotOfTamerConfig.SpawnRadius);
        if (point == Vector3.Zero) point = Object.Position;
        spawner.PlaySpawnVFXEffect(point);
        yield return Wait.Seconds(MINION_SPAWN_DELAY);
        if (spawner.SpawnObject(kind.Value, point) is not { } minion) yield break;
        minion.OnDie += OnMinionDeath;
        minions.Add(minion);
        OnSummonEnemy?.Invoke(minion, point);
    }

    void OnMinionDeath(BaseCharacter minion, DamageCauseType cause)
    {
        minion.OnDie -= OnMinionDeath;
        minions.Remove(minion);
    }

    void ForgetMinions()
    {
        foreach (var minion in minions) minion.OnDie -= OnMinionDeath;
        minions.Clear();
    }

    // ---- bolts ----

    public void Shoot()
    {
        var hit = new DamageInfo(this, GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE));
        var from = Object.Position with { Y = HandHeight };
        for (int i = 0; i < _hotOfTamerConfig.MageCount; i++)
        {
            if (TakeEffect(EnemyBulletTemplates.Of(_hotOfTamerConfig.MageBullet), MAGE_POOL_KEY) is not { } bolt) break;
            var bullet = bolt.Require<NormalBullet>();
            bullet.Initialize(hit, from, from + Maths.Normalize(Maths.Flat(Object.Forward)) * attackRange, _hotOfTamerConfig.MageSpeed);
            bullet.StartMove();
            OnMage?.Invoke(bullet);
        }

        FillIndicator(0);
    }

    public override void Die(DamageCauseType cause = DamageCauseType.DEFAULT)
    {
        FillIndicator(0);
        base.Die(cause);
        summon?.Stop();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        FillIndicator(0);
        ForgetMinions();
    }
}

public sealed class HotOfTamerState : StateController<HotOfTamerIdleState, HotOfTamerMovingState, HotOfTamerAttackState, HotOfTamerDieState>;

public sealed class HotOfTamerIdleState : CasterIdleState;

public sealed class HotOfTamerMovingState : CasterMovingState
{
    public override BaseState? GetNextState() => enemy.GetDistanceType() switch
    {
        EnemyMovement.DistanceType.TOO_CLOSE when enemy.IsReadyToAttack() => sc.GetState(StateController.Attack),
        EnemyMovement.DistanceType.IN_RANGE => sc.GetState(StateController.Idle),
        _ => this,
    };
}

/// <summary>Summons minions if the tamer has none, then casts its bolts.</summary>
public sealed class HotOfTamerAttackState : AttackState
{
    enum AttackStep { Summon = 0, Mage = 1, Done = 2 }

    const float SUMMON_SPEED = 0.5f, SUMMON_DELAY = 1, MAGE_SPEED = 1.5f, MAGE_DELAY = 0.25f;

    HotOfTamerCharacter tamer = null!;    // set by OnEnter
    AttackStep step;
    float attackTimer, delayExit;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        tamer = (HotOfTamerCharacter)character;
        sc.ResetPath();
        Begin(tamer.ShouldSummonMinion() ? AttackStep.Summon : AttackStep.Mage);
    }

    void Begin(AttackStep next)
    {
        step = next;
        attackTimer = 0;
        delayExit = 0;
        isAttacking = false;
        if (step != AttackStep.Done) tamer.AnimPlayByHash(step == AttackStep.Summon ? EnemyCharacter.ANIM_ATK_2 : EnemyCharacter.ANIM_ATK_1);
    }

    public override void OnUpdate()
    {
        switch (step)
        {
            case AttackStep.Summon:
                Process(SUMMON_SPEED, tamer.SummonMinionGroup, SUMMON_DELAY, AttackStep.Mage);
                break;
            case AttackStep.Mage:
                Process(MAGE_SPEED, Cast, MAGE_DELAY, AttackStep.Done);
                break;
        }
    }

    void Process(float windUp, Action act, float rest, AttackStep next)
    {
        if (isAttacking)
        {
            delayExit += sc.Time.Delta;
            if (delayExit >= rest) Begin(next);
            return;
        }

        sc.LookAtTarget();
        sc.SetVelocity(Vector3.Zero);
        attackTimer += sc.Time.Delta;
        tamer.FillIndicator(attackTimer / windUp);
        if (attackTimer < windUp) return;
        isAttacking = true;
        tamer.FillIndicator(0);
        act();
    }

    void Cast()
    {
        tamer.AnimPlayByHash(EnemyCharacter.ANIM_ATK, from: 0.4f);
        tamer.Shoot();
    }

    public override void OnExit() => tamer.FillIndicator(0);
    public override BaseState? GetNextState() => step == AttackStep.Done ? sc.GetState(StateController.Moving) : this;
}

public sealed class HotOfTamerDieState : DieState;
