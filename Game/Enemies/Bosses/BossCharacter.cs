using System.Globalization;
using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Enemies;

/// <summary>The base class of bosses. It adds a health bar to the HUD and keeps the body visible for the victory scene.</summary>
public abstract class BossCharacter : EnemyCharacter, IBossDeath
{
    protected BossCharacter() => hideOnDie = false;

    /// <summary>The death effects: one for minibosses, three for the final boss.</summary>
    public required IReadOnlyList<ParticleEffect> dieVFX { get; init; }

    /// <summary>True while one of its attacks is running.</summary>
    public bool IsAttacking { get; protected set; }

    public virtual bool IsFinalBoss => false;
    public string NameId => $"enemy.{enemyId}";

    static BossUIController? Bars =>
        UICanvasManager.hasInstance ? UICanvasManager.Instance.GetUI<UIGameplay>(UIKey.Gameplay)?.BossUIController : null;

    string BarId => Object.InstanceId.ToString(CultureInfo.InvariantCulture);

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
        if (model != null)
        {
            model.Object.Active = true;
            model.RevealsPlayer = true;
        }
        Bars?.InitEnemyHealthBar(configSO, GetFinalStatClampedValue(CharacterStatType.MAX_HP), BarId);
    }

    public override void ApplyDamage(int effectiveDamage, DamageInfo damageInfo)
    {
        base.ApplyDamage(effectiveDamage, damageInfo);
        Bars?.UpdateHP(BarId, currentHp);
        if (currentHp <= 0) Bars?.HideHpWithCharacter(BarId);
    }

    /// <summary>Bosses take a quarter of the knockback, and none while attacking.</summary>
    public override void ApplyKnockback(DamageInfo damageInfo)
    {
        if (IsAttacking) return;
        damageInfo.knockback *= 0.25f;
        base.ApplyKnockback(damageInfo);
    }

    public override float GetDieDelayDuration() => 10;

    public override void Die(DamageCauseType cause = DamageCauseType.DEFAULT)
    {
        base.Die(cause);
        Bars?.HideHpWithCharacter(BarId);
    }

    public virtual void HideBody() { if (model != null) model.Object.Active = false; }

    /// <summary>Plays the death effect with this index, or the last one if the boss has fewer.</summary>
    public void PlayDieVFX(int index)
    {
        if (dieVFX.Count > 0) dieVFX[Math.Min(index, dieVFX.Count - 1)].Alive()?.Restart();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Bars?.HideHpWithCharacter(BarId);
    }

    /// <summary>Clears the path and the velocity, so that the boss stands still.</summary>
    public virtual void StopMoving()
    {
        stateController?.ResetPath();
        stateController?.SetVelocity(Vector3.Zero);
    }

    /// <summary>Plays a pooled particle effect. Returns null if the name is empty or no run is active.</summary>
    protected static SceneObject? PlayEffect(string effect, string key, Vector3 position, Quaternion rotation)
    {
        if (effect.Length == 0 || TakeEffect(EffectTemplates.Burst(effect), key) is not { } shown) return null;
        shown.Position = position;
        shown.Rotation = rotation;
        shown.Active = true;
        return shown;
    }

    // ---- building ----

    /// <summary>Adds the boss's spawn and hit feedback. There is no death feedback,
    /// because a boss has a death animation and its body stays.</summary>
    internal static EnemyFeedbacks AddFeedbacks(SceneObject enemy, ModelView model)
    {
        var body = model.Object;
        return enemy.Add(new EnemyFeedbacks
        {
            birth = enemy.Add(new FeedbackPlayer(new MoveStep(share => body.LocalScale = new(0.6f + 0.4f * share, 0.1f + 0.9f * share, 0.6f + 0.4f * share),
                Ease.OutBack)
            { Seconds = 0.6f })),
            takeDamage = enemy.Add(new FeedbackPlayer(new MoveStep(share =>
                body.LocalScale = new(1.03f - 0.03f * share, 0.97f + 0.03f * share, 1.03f - 0.03f * share), Ease.OutQuad)
            { Seconds = 0.12f })),
        });
    }
}
