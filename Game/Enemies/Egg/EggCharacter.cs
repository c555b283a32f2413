using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Presentation;

namespace Kelvara.Enemies;

public sealed record EggCharacterConfigSO : EnemyCharacterConfigSO
{
    public enum EggCharacterDropType { NONE = 0, EXPLOSION = 1, ITEM = 2, EXP = 3, COIN = 4 }

    // The random weights of the egg's contents. The weight of an item is ItemDropRate.
    [Between(0, 1000)] public float explosionRate { get; init; }
    [Between(0, 1000)] public float expDropRate { get; init; }
    [Between(0, 1000)] public float coinDropRate { get; init; }

    public Color expDropColor { get; init; } = Color.White;
    public Color coinDropColor { get; init; } = Color.White;
    public Color itemDropColor { get; init; } = Color.White;

    public EggCharacterDropType GetRandomActionEggDie()
    {
        (EggCharacterDropType Type, float Weight)[] outcomes =
        [
            (EggCharacterDropType.EXPLOSION, explosionRate), (EggCharacterDropType.ITEM, ItemDropRate),
            (EggCharacterDropType.EXP, expDropRate), (EggCharacterDropType.COIN, coinDropRate),
        ];
        float drawn = World.Current.Random.Range(0, outcomes.Sum(o => o.Weight));
        foreach (var (type, weight) in outcomes)
        {
            if (drawn < weight) return type;
            drawn -= weight;
        }

        return EggCharacterDropType.EXPLOSION;
    }
}

/// <summary>An obstacle that cracks when hit and then either explodes or drops a
/// pickup. It is part of the chamber and is not created by the spawner.</summary>
public sealed class EggCharacter(EggCharacterConfigSO eggCharacterConfig) : EnemyCharacter
{
    const float RemovalTime = 0.4f, BlastTime = 0.2f, BlastRadius = 4;

    float timer, eggDamage;
    bool isExplosion;

    public event Action? onEggBroken;
    public event Action? onEggExploding;
    public event Action? onEggExplode;

    public required DamageDealerAttack damageDealerAttack { get; init; }
    public required GroundIndicator circleRegion { get; init; }
    public required SceneObject obstructionObj { get; init; }
    public required ParticleEffect vfxExplosion { get; init; }
    public required ParticleEffect vfxGlow { get; init; }
    public float explosionTime { get; init; } = 1.5f;
    public float shakeDuration { get; init; } = 1;
    public float strength { get; init; } = 10;
    /// <summary>The seconds for which the drop waits for walkable ground before it is abandoned.</summary>
    public float timeOut { get; init; } = 5;

    SceneObject eggModel => model!.Object;

    public override EnemyType GetEnemyType() => eggCharacterConfig.EnemyType;
    public override EnemyCharacterConfigSO GetEnemyConfig() => eggCharacterConfig;

    public static SceneObject Build(EggCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config, "egg");
        var obstruction = new SceneObject("Obstruction", Layers.Obstruction);
        obstruction.Add(new Collider(Shape.Capsule(0.6f, 1.6f)) { Offset = new(0, 0.8f, 0) });
        enemy.Add(obstruction);
        enemy.Add(new EggCharacter(config)
        {
            model = model,
            enemyCollider = collider,
            obstructionObj = obstruction,
            damageDealerAttack = EnemyTemplates.AddStrike(enemy, Shape.Sphere(BlastRadius), Vector3.Zero),
            circleRegion = EnemyTemplates.AddSign(enemy, new GroundIndicator(SignShape.Circle) { Radius = BlastRadius }),
            vfxExplosion = EnemyTemplates.AddEffect(enemy, "body_blast"),
            vfxGlow = EnemyTemplates.AddEffect(enemy, "egg_glow"),
        });
        enemy.Add(new EggSoundListener());
        return enemy;
    }

    protected override void OnEnable()
    {
        isDie = isExplosion = false;
        enemyId = eggCharacterConfig.CharacterId;
        eggModel.LocalRotation = Quaternion.Identity;
        eggModel.LocalScale = Vector3.One;
        Glow(on: false);
        ShowModel(on: true);
        var stat = CharacterStatType.PHYSICAL_DAMAGE;
        if (eggCharacterConfig.EnemyGrowths.LastOrDefault(g => g.statType == stat) is { } growth)
        {
            eggDamage = eggCharacterConfig.CharacterStats.First(s => s.statType == stat).baseValue + (GameCore.CurrentFloor - 1) * growth.baseValue;
        }

        damageDealerAttack.SetDamage(this, eggDamage);
    }

    public override void TakeDamage(DamageInfo damageInfo)
    {
        if (isDie) return;
        isDie = true;
        HandleHitColorCoroutine();
        Glow(on: true);
        AnimPlayByHash(Animator.Hash("Cracking"));
        onEggBroken?.Invoke();
        ActionManager.OnKillEgg?.Invoke();
        eggModel.ShakeTurn(new(strength), shakeDuration).Then(Open);
        HitVFX.PlayHitVFX(damageInfo.hitVFXInfo, Object.Position);
        ActionManager.OnEnemyAfterTakeDamage?.Invoke(damageInfo, this);
    }

    void Open()
    {
        var content = eggCharacterConfig.GetRandomActionEggDie();
        if (content == EggCharacterConfigSO.EggCharacterDropType.ITEM && GameCore.RunProgressionData is { IsEndless: true })
        {
            content = EggCharacterConfigSO.EggCharacterDropType.EXP;
        }
        var items = GameCore.CurrentItemSpawner;
        switch (content)
        {
            case EggCharacterConfigSO.EggCharacterDropType.EXPLOSION:
                LightFuse();
                break;
            case EggCharacterConfigSO.EggCharacterDropType.ITEM:
                Drop(at => items?.SpawnItem(at), eggCharacterConfig.itemDropColor);
                break;
            case EggCharacterConfigSO.EggCharacterDropType.EXP:
                Drop(at => items?.SpawnExp(at), eggCharacterConfig.expDropColor);
                break;
            case EggCharacterConfigSO.EggCharacterDropType.COIN:
                Drop(at => items?.SpawnCoin(at), eggCharacterConfig.coinDropColor);
                break;
        }
    }

    // ---- dropping a pickup ----

    void Drop(Action<Vector3> spawn, Color glow)
    {
        ShowModel(on: false);
        vfxGlow.Tint = glow;
        vfxGlow.Restart();
        Run(Place(spawn));
    }

    IEnumerator<Wait> Place(Action<Vector3> spawn)
    {
        NavigationBaker.Bake();    // The ground under the egg is not walkable until the navigation is rebuilt.
        double end = Time.Now + timeOut;
        Vector3 ground;
        while (!World.Navigation.Nearest(Object.Position, 1, out ground) && Time.Now < end) yield return Wait.Frame;
        if (Time.Now < end) spawn(ground + Vector3.UnitY);
        Run(Remove());
    }

    // ---- exploding ----

    void LightFuse()
    {
        timer = 0;
        isExplosion = true;
        circleRegion.Fill = 0;
        circleRegion.Enabled = true;
        eggModel.ShakeTurn(new(2 * strength), explosionTime);
        eggModel.ScaleTo(new Vector3(1.5f), explosionTime);
        onEggExploding?.Invoke();
    }

    public void FillIndicator(float fill) => circleRegion.Fill = fill;

    protected override void OnFrame()
    {
        if (!isExplosion) return;
        timer += Time.Delta;
        FillIndicator(timer / explosionTime);
        if (timer < explosionTime) return;
        isExplosion = false;
        vfxExplosion.Restart();
        ShakeController.CameraShake(0.1f, 0.05f);
        damageDealerAttack.SetDamageDealerActive(true);
        After(BlastTime, () => damageDealerAttack.SetDamageDealerActive(false));
        Run(Remove());
        onEggExplode?.Invoke();
    }

    IEnumerator<Wait> Remove()
    {
        circleRegion.Enabled = false;
        ShowModel(on: false);
        yield return Wait.Seconds(RemovalTime);
        NavigationBaker.Bake();
        foreach (var effect in statusEffects.ToArray()) effect.OnPop(Object);    // An egg never runs the normal death code.
        DropStatusEffects();
        yield return Wait.Until(() => !vfxExplosion.HasParticles && !vfxGlow.HasParticles);
        Object.Active = false;
    }

    void Glow(bool on) { if (model != null) model.Flash = on ? 0.25f : 0; }

    void ShowModel(bool on)
    {
        model!.Visible = obstructionObj.Active = on;
        if (enemyCollider != null) enemyCollider.Enabled = on;
    }
}
