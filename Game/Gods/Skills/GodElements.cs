using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Presentation;
using Kelvara.Weapons;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Gods;

// The objects that god skills summon. Each runs by itself and deactivates at the end, which returns it to the run's effect pool.

/// <summary>Eir's tree, which periodically heals the player and damages the enemies near it.</summary>
public sealed class YggdrazilTree : Component
{
    const float WitherSeconds = 1.2f;

    PlayerCharacter? player;
    float healFactor, damage, radius, activeTime, lifeTime, timeCount;
    bool isPlaying;

    public required ModelView treeObject { get; init; }
    public required SceneObject healRangeVisualTransform { get; init; }
    public ParticleEffect? activeVFX { get; init; }

    public event Action<YggdrazilTree>? OnTreeSpawn, OnTreeAttack, OnTreeDeSpawn;

    public void Init(PlayerCharacter player, float healFactor, float damage, float radius, float activeTime, float lifeTime)
    {
        this.player = player;
        this.healFactor = healFactor;
        this.damage = damage;
        this.radius = radius;
        this.activeTime = activeTime;
        this.lifeTime = lifeTime;
        timeCount = 0;
        healRangeVisualTransform.LocalScale = new(radius);
        healRangeVisualTransform.Active = treeObject.Visible = false;    // Hidden until the seed has landed.
        treeObject.Object.LocalAngles = new(0, Effects.Random.Range(0, 360), 0);
        treeObject.Object.LocalScale = new(Effects.Random.Range(0.7f, 0.9f));
        Object.Active = true;
    }

    public void StartEffect()
    {
        if (!Object.ActiveInHierarchy) return;    // The chamber has ended in the meantime.
        treeObject.Animator.Play("Start");
        healRangeVisualTransform.Active = treeObject.Visible = true;
        Run(Live());
        OnTreeSpawn?.Invoke(this);
    }

    protected override void OnFrame()
    {
        if (!isPlaying || (timeCount += Time.Delta) < activeTime) return;
        timeCount = 0;
        HealAndDamage();
    }

    protected override void OnDisable() => isPlaying = false;

    void HealAndDamage()
    {
        treeObject.Animator.Trigger("Attack");
        activeVFX.Alive()?.Restart();
        using var colliders = GlobalBuffers.ColliderBuffer;
        var at = Object.Position;
        if (World.Physics.OverlapSphere(at, radius, colliders.Value, Layers.Mask(Layers.Player)) > 0 && player.Alive() is { } healed)
            healed.HealCurrentHp(healed.GetFinalStatValue(MAX_HP) * healFactor);

        var enemies = new List<EnemyCharacter>();
        GetNearestEnemyByObject.FindNearbyEnemies(at, radius, enemies);
        foreach (var enemy in enemies)
        {
            if (enemy.Alive() is { isDie: false }) enemy.TakeDamage(new(player, damage));
        }
        OnTreeAttack?.Invoke(this);
    }

    IEnumerator<Wait> Live()
    {
        isPlaying = true;
        yield return Wait.Seconds(lifeTime);
        isPlaying = healRangeVisualTransform.Active = false;
        treeObject.Animator.Set("End", true);
        OnTreeDeSpawn?.Invoke(this);
        yield return Wait.Seconds(WitherSeconds);
        Object.Active = false;
    }
}

/// <summary>One of Njord's dolphins, which circles the player and damages the enemies it touches.</summary>
public sealed class G07_GoldenDolphins : Component
{
    const float Height = 3, Depth = -8, DiveSeconds = 2, Wiggle = 2, WiggleSpeed = 5;

    SceneObject? player;
    Tween? swim;
    Vector3 lastPosition;
    float currentRadius = 3, angle, angleOffset, lifeTime, wiggleWeigh, posY = 1;

    public required EffectDamageQueueClear effectDamage { get; init; }
    public required ParticleEffect endParticle { get; init; }
    public float radius { get; init; } = 3;

    /// <summary>The orbit speed in degrees per second.</summary>
    public float rotationSpeed { get; init; } = 200;

    public void Setup(SceneObject target, float angleOffset, float lifeTime)
    {
        player = target;
        this.angleOffset = angleOffset;
        this.lifeTime = lifeTime;
        posY = 0;
        currentRadius = 0;
        wiggleWeigh = Effects.Random.Range(0f, 10f);
        Object.Position = target.Position;
        Object.Active = true;
        Run(Live());
    }

    public void SetDamage(float damage, float startDelay, float duration, float size) =>
        effectDamage.StartDamage(GameCore.Player, damage, startDelay, duration, size);

    protected override void OnEnable()
    {
        lastPosition = Object.Position;
        angle = 0;
    }

    protected override void OnFrame()
    {
        if (player.Alive() is not { } centre) return;
        angle = (angle + rotationSpeed * Time.Delta) % 360;
        var (sin, cos) = MathF.SinCos((angleOffset + angle) * MathF.PI / 180);
        float r = currentRadius + Wiggle * (float)Math.Sin(WiggleSpeed * Time.Now + wiggleWeigh);
        Object.Position = new(centre.Position.X + r * cos, posY, centre.Position.Z + r * sin);
        Object.Rotation = Maths.LookAlong(Object.Position - lastPosition) ?? Object.Rotation;
        lastPosition = Object.Position;
    }

    IEnumerator<Wait> Live()
    {
        Tween(1, share => currentRadius = radius * share);
        swim = Tween(lifeTime - 1.8f, share => posY = Height * share, Ease.InOutSine);
        yield return Wait.Seconds(lifeTime - DiveSeconds);
        swim.Stop();
        float from = posY;
        Tween(DiveSeconds, share => posY = from + (Depth - from) * share, Ease.InBack);
        yield return Wait.Seconds(1.55f);
        endParticle.Object.Position = Object.Position with { Y = 0.25f };
        endParticle.Restart();
        yield return Wait.Seconds(1.2f);
        Object.Active = false;
    }
}

/// <summary>One of Aegir's spirits, which shoots at random enemies and changes target after three shots.</summary>
public sealed class G08_SpiritOfTheDept : Component
{
    const int targetChange = 3;
    const float bulletSpeedDelay = 0.5f;

    DamageInfo damageInfo;
    EnemyCharacter? randomEnemy;
    int bulletCount;
    bool attacking;

    public required ModelView anim { get; init; }
    public required ObjectTemplate bulletPrefab { get; init; }
    public required ParticleEffect portal { get; init; }

    public void InitAndStart(float startDelay, float lifeTime, float attackDelay, DamageInfo damage)
    {
        damageInfo = damage;
        randomEnemy = null;
        bulletCount = 0;
        attacking = false;
        anim.Visible = false;
        Object.Active = true;
        Run(Live(startDelay, lifeTime, attackDelay));
    }

    IEnumerator<Wait> Live(float startDelay, float lifeTime, float attackDelay)
    {
        yield return Wait.Seconds(startDelay);
        anim.Visible = true;
        anim.Animator.Trigger("Start");
        yield return Wait.Seconds(0.08f);
        portal.Restart();
        yield return Wait.Seconds(1.42f);
        var shooting = Run(Shooting(attackDelay));
        SetAttacking(true);
        yield return Wait.Seconds(lifeTime);
        shooting.Stop();
        anim.Animator.Trigger("End");
        yield return Wait.Seconds(1.12f);
        portal.Restart();
        anim.Visible = false;
        yield return Wait.Seconds(1);
        Object.Active = false;
    }

    IEnumerator<Wait> Shooting(float attackDelay)
    {
        while (true)
        {
            yield return Wait.Seconds(attackDelay);
            Shoot();
        }
    }

    void Shoot()
    {
        var spawner = GameCore.CurrentEnemySpawner;
        if (spawner?.HasEnemySpawned() != true)
        {
            SetAttacking(false);
            return;
        }

        if (bulletCount >= targetChange || randomEnemy.Alive() is not { isDie: false })
        {
            randomEnemy = spawner.GetRandomEnemy();
            bulletCount = 0;
        }
        if (randomEnemy is not { } target) return;
        SetAttacking(true);
        Object.LookAt(target.Object.Position with { Y = Object.Position.Y });
        BaseGodManager.Fly(bulletPrefab, Object, target.Object, new(0, 2, 0), new(0, 0.5f, 0), bulletSpeedDelay);
        var hit = damageInfo;
        After(bulletSpeedDelay, () => { if (target.Alive() is { isDie: false }) target.TakeDamage(hit); });
        bulletCount++;
        GodTrailsManager.OnGodFateString?.Invoke("AEGIR_SHOOT", Object);
    }

    void SetAttacking(bool on)
    {
        if (attacking == on) return;
        attacking = on;
        anim.Animator.Trigger(on ? "Attack" : "Idle");
    }
}

/// <summary>Aegir's large spirit, which hovers for a while and then crashes down for area damage.</summary>
public sealed class G08_BossSpirit : Component
{
    const float BlastRadius = 12, FallDepth = 4;

    public required ModelView model { get; init; }
    public required ParticleEffect portal { get; init; }
    public required ParticleEffect aura { get; init; }
    public required ParticleEffect boom { get; init; }

    public void InitAndStart(float startDelay, float lifeTime, float damage)
    {
        model.Visible = false;
        Object.Active = true;
        Run(Live(startDelay, lifeTime, damage));
    }

    IEnumerator<Wait> Live(float startDelay, float lifeTime, float damage)
    {
        Cue("AEGIR_SPAWN");
        yield return Wait.Seconds(startDelay);
        model.Visible = true;
        model.Animator.Trigger("Start");
        yield return Wait.Seconds(0.12f);
        portal.Restart();
        Cue("AEGIR_SPIN");
        yield return Wait.Seconds(1.38f);
        aura.Play();
        yield return Wait.Seconds(lifeTime);
        aura.Stop();
        model.Animator.Trigger("End");
        Cue("AEGIR_OUT");
        Object.MoveTo(Object.Position - Vector3.UnitY * FallDepth, 1.48f).Ease(Ease.InSine);
        yield return Wait.Seconds(1.5f);
        model.Visible = false;
        boom.Restart();
        ShakePreset.BossDie();
        yield return Wait.Seconds(0.1f);
        Blast(damage);
        yield return Wait.Seconds(1);
        Object.Active = false;
    }

    void Blast(float damage)
    {
        var enemies = new List<EnemyCharacter>();
        GetNearestEnemyByObject.FindNearbyEnemies(Object.Position with { Y = 0 }, BlastRadius, enemies);
        var hit = new DamageInfo(GameCore.Player, damage, isGodSkill: true);
        foreach (var enemy in enemies)
        {
            if (enemy.Alive() is { isDie: false }) enemy.TakeDamage(hit);
        }
    }

    void Cue(string name) => GodTrailsManager.OnGodFateString?.Invoke(name, Object);
}
