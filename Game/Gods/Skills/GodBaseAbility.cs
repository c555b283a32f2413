using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Gods;

/// <summary>The base class of the god skills. The <see cref="BaseGodManager"/> runs all their timers and routines.</summary>
public abstract class GodBaseAbility
{
    protected BaseGodManager? godManager;

    /// <summary>Prepares the skill for a new run.</summary>
    public virtual void Initialize(BaseGodManager manager) => godManager = manager;

    /// <summary>Rolls the number of echoes, each with half the chance of the previous one, and starts the activations.</summary>
    public virtual void UseAbility(BaseGodManager manager)
    {
        float chance = manager.playerCharacter?.GetFinalStatValue(CharacterStatType.TRAIL_ECHO) ?? 0;
        while (chance >= World.Current.Random.Range(0f, 100f))
        {
            manager.echoTime++;
            chance *= 0.5f;
        }

        manager.EchoSkill();
    }

    public virtual void OnFloorStart() { }
    public virtual void OnFloorEnd() { }

    /// <summary>Called when the skill kills an enemy.</summary>
    public virtual void GodKilled(BaseGodManager manager) { }

    /// <summary>Called when anything other than the skill kills an enemy.</summary>
    public virtual void Killed(BaseGodManager manager) { }

    /// <summary>Applies the skill's effect. Called once for the use and once for each echo.</summary>
    public abstract void ActiveAbility(BaseGodManager manager);

    /// <summary>Called after the last activation of a use.</summary>
    public virtual void EndActiveAbility(BaseGodManager manager) { }

    /// <summary>Called every frame while the manager's skill time is running.</summary>
    public virtual void UpdateOnSkill(BaseGodManager manager) { }

    /// <summary>Preloads copies of an effect into the run's pool.</summary>
    protected virtual void InitPooling(ObjectTemplate? template, int count)
    {
        if (EffectTemplates.RunPool is not { } pool || template == null) return;
        Tools.Prepare(pool, template, count);
    }

    protected static float PlayerStat(BaseGodManager manager, CharacterStatType type) => manager.playerCharacter?.GetFinalStatValue(type) ?? 0;
    protected static float ClampedStat(BaseGodManager manager, CharacterStatType type) => manager.playerCharacter?.GetFinalStatClampedValue(type) ?? 0;

    /// <summary>Receives the trace of the god skills and drops it. Log the message here to follow a skill.</summary>
    protected static void GodDebug(string msg) { }

    // ---- temporary stats ----

    public virtual void ActiveStat(BaseGodManager manager, CharacterStatType type, float val, float effectTime)
    {
        if (manager.playerCharacter?.AddStatValue(new(type, StatModifierType.FLAT, val), calWithMod: true) is not { } applied) return;
        manager.cacheStat.Add(applied);
        manager.DelayActionOff(() => ClearStat(manager, applied), effectTime);
        GodDebug($"Active {type} : {applied.value}");
    }

    public virtual void ClearStat(BaseGodManager manager, StatModifier stat)
    {
        manager.playerCharacter?.RemoveStatValue(stat, calWithMod: false);
        manager.cacheStat.RemoveAll(s => s.Id == stat.Id);
        GodDebug($"Remove {stat.statType} : {stat.value}");
    }

    // ---- all enemies ----

    public virtual void DamageAllEnemy(BaseGodManager manager, float value, float damageDelay)
    {
        var hit = new DamageInfo(damage: MathF.Max(value, 1), isGodSkill: true);
        foreach (var enemy in ActiveEnemies())
        {
            manager.DamageVFX_FixedPos(enemy, hit, World.Current.Random.Range(0f, 0.2f), damageDelay);
            GodTrailsManager.OnGodDamageEnemy?.Invoke(new(manager, enemy));
        }

        GodDebug($"Damage All Enemy : {value}");
    }

    public virtual void BuffAllEnemy(FateEffectType fateEffectType, float buffTime)
    {
        if (fateEffectType is not (FateEffectType.Bleed or FateEffectType.Poison or FateEffectType.Burn)) return;
        if (FateManager.GetEffectSOInstance(fateEffectType) is not { } effect) return;
        effect.Duration = buffTime;
        foreach (var enemy in ActiveEnemies()) enemy.ApplyStatusEffect(effect);
    }

    /// <summary>Damages all enemies by an amount for each status effect on them.</summary>
    public virtual void DeBuffDamageAllEnemy(BaseGodManager manager, float damagePerBuff)
    {
        foreach (var enemy in ActiveEnemies())
        {
            int count = enemy.GetStatusEffectActiveCount();
            if (count > 0) enemy.TakeDamage(new(manager.playerCharacter, count * damagePerBuff));
        }
    }

    /// <summary>Returns a copy of the active enemies, because kills change the spawner's list.</summary>
    protected static EnemyCharacter[] ActiveEnemies() => GameCore.CurrentEnemySpawner?.GetEnemyCharacterObjectsActive() ?? [];

    // ---- visuals ----

    /// <summary>Shows the god's aura on the player.</summary>
    public void StatActiveVFX(BaseGodManager manager) => manager.ShowOnPlayer(manager.godPools[manager.godType].SupSkillVFX);

    public void BuffActiveVFX(BaseGodManager manager, float buffTime) =>
        (manager.playerCharacter?.BaseStatusVFX as PlayerStatusVFX)?.PlayEffect(manager.godType, buffTime);

    /// <summary>Shows the god's icon in the player's status strip.</summary>
    public void IconBuffActive(BaseGodManager manager, float buffTime)
    {
        if (!UICanvasManager.hasInstance || UICanvasManager.Instance.GetUI<UIGameplay>(UIKey.Gameplay) is not { } screen) return;
        string icon = manager.godPools[manager.godType].GetSprite();
        screen.UIPlayerStatus.ApplyUIStatus(manager.godType.ToString(), Sprite.Get(icon), buffTime, overwrite: true);
    }

    protected void ShowBuff(BaseGodManager manager, float buffTime)
    {
        StatActiveVFX(manager);
        BuffActiveVFX(manager, buffTime);
        IconBuffActive(manager, buffTime);
    }
}
