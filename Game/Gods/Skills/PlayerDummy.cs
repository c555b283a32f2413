using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;

namespace Kelvara.Gods;

/// <summary>A decoy that draws enemies away from the player for a while.</summary>
public sealed class PlayerDummy : Component, IDamageable
{
    const float StartScale = 0.4f, GrowSeconds = 0.5f;

    readonly List<EnemyCharacter> drawn = [];
    Routine? life;
    bool _isDead;

    public float radius { get; private set; } = 5;

    /// <summary>The decoy's HP. At 0 or less, as by default, it cannot be damaged.</summary>
    public float health { get; set; } = -1;
    public IReadOnlyList<EnemyType> distractEnemyTypes { get; init; } = [EnemyType.NORMAL];

    /// <summary>The ground ring that shows the decoy's radius.</summary>
    public SceneObject? resizeGroupTransform { get; init; }
    public SceneObject? modelObj { get; init; }
    public ParticleEffect? endParticle { get; init; }
    public required Collider _sphereCollider { get; init; }

    public void InitDummy(float radius, float time)
    {
        if (resizeGroupTransform.Alive() is { } group) group.LocalScale = new(StartScale);
        _sphereCollider.Enabled = false;
        _sphereCollider.Shape = Shape.Sphere(radius);
        Object.Active = true;
        life?.Stop();
        life = Run(Live(radius, time));
    }

    public void TakeDamage(DamageInfo damageValue)
    {
        if (_isDead || health <= 0) return;
        health -= damageValue.damage;
        if (health > 0) return;
        _isDead = true;
        Object.Active = false;
    }

    public bool IsDead() => _isDead;
    public bool IsSupportEnemyType(EnemyCharacter enemyCharacter) => distractEnemyTypes.Contains(enemyCharacter.GetEnemyType());

    public void SetRadius(float dummyRadius)
    {
        radius = dummyRadius;
        _sphereCollider.Shape = Shape.Sphere(radius);
        if (resizeGroupTransform.Alive() is { } group) group.LocalScale = new(radius);
    }

    public float GetHealth() => health;
    public void SetHealth(float hp) => health = hp;

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Get<EnemyCharacter>() is not { } enemy || !IsSupportEnemyType(enemy)) return;
        drawn.Add(enemy);
        enemy.stateController?.SetTarget(Object);
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (other.Get<EnemyCharacter>() is { } enemy && drawn.Remove(enemy)) enemy.stateController?.RestoreTarget();
    }

    protected override void OnDisable() => ReleaseEnemies();

    /// <summary>Sends the distracted enemies back to the player. Disabling a trigger raises no exit events.</summary>
    void ReleaseEnemies()
    {
        foreach (var enemy in drawn) enemy.Alive()?.stateController?.RestoreTarget();
        drawn.Clear();
    }

    IEnumerator<Wait> Live(float reach, float time)
    {
        resizeGroupTransform.Alive()?.ScaleTo(reach, GrowSeconds);
        Show(modelObj, true);
        yield return Wait.Seconds(GrowSeconds);
        _sphereCollider.Enabled = true;
        _isDead = false;
        yield return Wait.Seconds(time);
        _sphereCollider.Enabled = false;
        ReleaseEnemies();
        resizeGroupTransform.Alive()?.ScaleTo(0, GrowSeconds);
        endParticle.Alive()?.Play();
        Show(modelObj, false);
        GodTrailsManager.OnGodFateString?.Invoke("NjordDummyHide", Object);
        yield return Wait.Seconds(1);
        Object.Active = false;
    }

    static void Show(SceneObject? part, bool isShown)
    {
        if (part.Alive() is { } found) found.Active = isShown;
    }
}
