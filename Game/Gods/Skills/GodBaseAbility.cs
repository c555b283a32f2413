using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Gods;

/// <summary>The skill of a god, with what the eight have in common. Everything that takes time is run by the manager.</summary>
public abstract class GodBaseAbility
{
    protected BaseGodManager? godManager;

    /// <summary>For a new run.</summary>
    public virtual void Initialize(BaseGodManager manager) => godManager = manager;

    /// <summary>Rolls the echoes, each with half the chance of the one before, and starts.</summary>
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

    /// <summary>An enemy died of the skill.</summary>
    public virtual void GodKilled(BaseGodManager manager) { }

    /// <summary>An enemy died of any other hit.</summary>
    public virtual void Killed(BaseGodManager manager) { }

    /// <summary>Once for the use and once for each echo.</summary>
    public abstract void ActiveAbility(BaseGodManager manager);

    /// <summary>After the last activation.</summary>
    public virtual void EndActiveAbility(BaseGodManager manager) { }

    /// <summary>Every frame while the manager's skill time runs.</summary>
    public virtual void UpdateOnSkill(BaseGodManager manager) { }

    /// <summary>Makes copies of an effect before they are needed.</summary>
    protected virtual void InitPooling(ObjectTemplate? template, int count)
    {
        if (EffectTemplates.RunPool is not { } pool || template == null) return;
        Tools.Prepare(pool, template, count);
    }

    protected static float PlayerStat(BaseGodManager manager, CharacterStatType type) => manager.playerCharacter?.GetFinalStatValue(type) ?? 0;
    protected static float ClampedStat(BaseGodManager manager, CharacterStatType type) => manager.playerCharacter?.GetFinalStatClampedValue(type) ?? 0;

    /// <summary>Receives the trace of the god skills and drops it. Log the message here to follow a skill.</summary>
    protected static void GodDebug(string msg) { }

    // ---- stats for a time ----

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

    /// <summary>The more an enemy suffers from, the harder it is hit.</summary>
    public virtual void DeBuffDamageAllEnemy(BaseGodManager manager, float damagePerBuff)
    {
        foreach (var enemy in ActiveEnemies())
        {
            int count = enemy.GetStatusEffectActiveCount();
            if (count > 0) enemy.TakeDamage(new(manager.playerCharacter, count * damagePerBuff));
        }
    }

    /// <summary>A copy: hits change the spawner's list.</summary>
    protected static EnemyCharacter[] ActiveEnemies() => GameCore.CurrentEnemySpawner?.GetEnemyCharacterObjectsActive() ?? [];

    // ---- looks ----

    /// <summary>The god's aura on the player.</summary>
    public void StatActiveVFX(BaseGodManager manager) => manager.ShowOnPlayer(manager.godPools[manager.godType].SupSkillVFX);

    public void BuffActiveVFX(BaseGodManager manager, float buffTime) =>
        (manager.playerCharacter?.BaseStatusVFX as PlayerStatusVFX)?.PlayEffect(manager.godType, buffTime);

    /// <summary>The god's icon among the player's states.</summary>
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
