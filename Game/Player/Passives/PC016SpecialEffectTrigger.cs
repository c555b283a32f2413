using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Gods;
using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Player;

/// <summary>The Serpent's Daughter's passive: every third attack spawns a poison whip at a random enemy, and poisoned enemies also bleed and take 5%
/// more damage. Each level adds 5 attack speed.</summary>
public sealed class PC016SpecialEffectTrigger : CharacterPassive
{
    enum PoisonWhipCastResult { Success = 0, NoEnemy = 1, Failed = 2 }

    const int POISON_WHIP_ATTACK_INTERVAL = 3, POISON_WHIP_BASE_MAX_SPAWN_COUNT = 5;
    const float ATTACK_SPEED_PER_EXTRA_WHIP = 100, POISON_WHIP_SPAWN_INTERVAL = 0.1f, POISON_WHIP_SPAWN_COOLDOWN = 1;
    const float POISON_WHIP_BASE_DAMAGE = 30, POISONED_ENEMY_BONUS_DAMAGE_MULTIPLIER = 0.05f;
    const float GROUND_RAYCAST_HEIGHT = 10, GROUND_RAYCAST_DISTANCE = 20;

    ObjectTemplate? poisonWhipTemplate;
    BleedEffectSO? bleedEffect;
    int attackCounter;
    int whipSpawnCount;    // Whips spawned in the current burst.
    int pendingWhipCount;    // Whips earned but not yet spawned.
    double nextWhipSpawnTime, whipCooldownEndTime;    // 0 when not set.

    static double Now => World.Current.Time.Now;

    int MaxWhips =>
        POISON_WHIP_BASE_MAX_SPAWN_COUNT + Math.Max(
            0,
            Maths.WholePart(MathF.Floor((_playerCharacter.Alive()?.GetFinalStatValue(CharacterStatType.ATTACK_SPEED) ?? 0) / ATTACK_SPEED_PER_EXTRA_WHIP)));

    public override void Initialize(PlayerData playerData)
    {
        base.Initialize(playerData);
        poisonWhipTemplate = playerData.GetCharacterConfig()?.SpecialEffectTemplate;
        ActionManager.OnAttack += CountAttack;
        ActionManager.OnTickUpdate += Tick;
        ActionManager.OnEnemyBeforeTakeDamage += StrengthenHit;
        ActionManager.OnEnemyStatusEffectApplied += BleedWithPoison;
    }

    public override void ClearData()
    {
        ActionManager.OnAttack -= CountAttack;
        ActionManager.OnTickUpdate -= Tick;
        ActionManager.OnEnemyBeforeTakeDamage -= StrengthenHit;
        ActionManager.OnEnemyStatusEffectApplied -= BleedWithPoison;
        base.ClearData();
    }

    protected override void LevelUp() => Grant(5, CharacterStatType.ATTACK_SPEED);

    // ---- whips ----

    void CountAttack(IAttackable weapon)
    {
        if (IsOnCooldown() || ++attackCounter < POISON_WHIP_ATTACK_INTERVAL) return;
        attackCounter = 0;
        if (whipSpawnCount + pendingWhipCount >= MaxWhips) return;
        pendingWhipCount++;
        SpawnPendingWhip();
    }

    void Tick()
    {
        if (!IsOnCooldown()) SpawnPendingWhip();
    }

    bool IsOnCooldown()
    {
        if (whipCooldownEndTime <= 0) return false;
        if (Now < whipCooldownEndTime) return true;
        whipCooldownEndTime = 0;
        whipSpawnCount = 0;
        return false;
    }

    void SpawnPendingWhip()
    {
        if (pendingWhipCount <= 0 || Now < nextWhipSpawnTime) return;
        switch (CastWhip())
        {
            case PoisonWhipCastResult.Success:
                whipSpawnCount++;
                pendingWhipCount--;
                nextWhipSpawnTime = Now + POISON_WHIP_SPAWN_INTERVAL;
                if (whipSpawnCount >= MaxWhips) StartCooldown();
                break;
            case PoisonWhipCastResult.NoEnemy:
                attackCounter = POISON_WHIP_ATTACK_INTERVAL;    // The first attack after the cooldown spawns a whip.
                StartCooldown();
                break;
            default:
                nextWhipSpawnTime = Now + POISON_WHIP_SPAWN_INTERVAL;
                break;
        }
    }

    void StartCooldown()
    {
        whipSpawnCount = 0;
        pendingWhipCount = 0;
        nextWhipSpawnTime = 0;
        whipCooldownEndTime = Now + POISON_WHIP_SPAWN_COOLDOWN;
    }

    PoisonWhipCastResult CastWhip()
    {
        if (_playerCharacter.Alive() is not { isDie: false } player) return PoisonWhipCastResult.Failed;
        if (GameCore.CurrentEnemySpawner is not { } enemies || !enemies.HasEnemySpawned() || enemies.GetRandomEnemy() is not { } target)
        {
            return PoisonWhipCastResult.NoEnemy;
        }
        var above = target.Object.Position + Vector3.UnitY * GROUND_RAYCAST_HEIGHT;
        if (!World.Current.Physics.Raycast(above, -Vector3.UnitY, GROUND_RAYCAST_DISTANCE, out var ground, LayerMasks.Ground, hitTriggers: false))
        {
            return PoisonWhipCastResult.Failed;
        }

        if (GameCore.GameplaySceneManager is not { } run || Tools.UseObjectPooling(run.effectPool, poisonWhipTemplate) is not { } whip)
        {
            return PoisonWhipCastResult.Failed;
        }
        float damage = player.GetFinalStatValue(CharacterStatType.PHYSICAL_DAMAGE) + POISON_WHIP_BASE_DAMAGE
            + player.GetFinalStatValue(CharacterStatType.SPELL_DAMAGE);
        whip.Require<PoisonWhip>().Attack(new(target.Object, whip, player, new DamageInfo(player, damage, isWeapon: true)), ground.Point);
        return PoisonWhipCastResult.Success;
    }

    // ---- poison ----

    void StrengthenHit(DamageInfo hit, EnemyCharacter enemy)
    {
        if (enemy.GetStatus<PoisonEffectSO>() != null) enemy.funcModifierDamageInfos.Add(new(isOnceTime: true, AddToHit));
    }

    static DamageInfo AddToHit(DamageInfo hit, EnemyCharacter enemy) => new(damage: hit.damage * POISONED_ENEMY_BONUS_DAMAGE_MULTIPLIER, lifeStealChance: 0);

    /// <summary>Applies bleed for the poison's remaining duration, unless the enemy already bleeds for at least as long.</summary>
    void BleedWithPoison(EnemyCharacter enemy, BaseStatusEffectSO applied)
    {
        if (applied is not PoisonEffectSO || enemy.GetStatus<PoisonEffectSO>() is not { } poison) return;
        bleedEffect ??= FateManager.GetEffectSOInstance(FateEffectType.Bleed) as BleedEffectSO;
        float seconds = TimeLeft(poison);
        if (bleedEffect == null || seconds == 0) return;
        if (enemy.GetStatus<BleedEffectSO>() is { } running)
        {
            float left = TimeLeft(running);
            if (left < 0 || (seconds >= 0 && seconds <= left)) return;
            enemy.RemoveStatusEffect(running);
        }

        var bleed = bleedEffect.CloneFresh();
        bleed.Duration = seconds;
        enemy.ApplyStatusEffect(bleed);
    }

    /// <summary>Returns the remaining seconds of a status effect, or -1 if it is permanent.</summary>
    static float TimeLeft(BaseStatusEffectSO effect) => effect.Duration < 0 ? -1 : MathF.Max(0, effect.Duration - effect.currentLifetime);
}
