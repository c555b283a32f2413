using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Weapons;

namespace Kelvara.Items;

/// <summary>Gives the player a status effect in each chamber.</summary>
public class AddStatusEffectItemEffect : ItemEffectOneTimeActive
{
    public required Ref<BaseStatusEffectSO> StatusEffectSO { get; init; }

    protected override void ActivateEffect() => ActionManager.OnPlayerFinishInitialize += GiveStatus;
    protected override void DeactivateEffect() => ActionManager.OnPlayerFinishInitialize -= GiveStatus;

    void GiveStatus(PlayerCharacter player) => player.ApplyStatusEffect(StatusEffectSO);
}

/// <summary>Holds death off in each fight. The status that comes with it ends this after some seconds.</summary>
public sealed class PreventDeadForSecondsItemEffect : AddStatusEffectItemEffect
{
    protected override void ActivateEffect()
    {
        base.ActivateEffect();
        ActionManager.OnStartGameController += PreventDeath;
    }

    protected override void DeactivateEffect()
    {
        base.DeactivateEffect();
        ActionManager.OnStartGameController -= PreventDeath;
    }

    void PreventDeath()
    {
        if (currentPlayer.Alive() is { } player) player.IsPreventDead = true;
    }
}

/// <summary>Stores what the player is healed and turns it into damage around him, once a second.</summary>
public sealed class DamageOfHealItemEffect : ItemEffectOneTimeActive
{
    float stored;
    int lastSecond;
    SceneObject? visual;

    public float DamageMultiply { get; init; }
    public float Radius { get; init; }
    public string? Vfx { get; init; }

    protected override void ActivateEffect()
    {
        ActionManager.OnStartChamber += StartChamber;
        ActionManager.OnHealing += Store;
        ActionManager.OnChamberTimeUpdate += CheckSecond;
    }

    protected override void DeactivateEffect()
    {
        ActionManager.OnStartChamber -= StartChamber;
        ActionManager.OnHealing -= Store;
        ActionManager.OnChamberTimeUpdate -= CheckSecond;
    }

    void StartChamber()
    {
        stored = 0;
        lastSecond = int.MinValue;
    }

    void Store(float amount) => stored += amount;

    /// <summary>The clock of an endless chamber counts up, every other one down.</summary>
    void CheckSecond(float time, float fullTime)
    {
        int second = Maths.WholePart(time);
        if (second == lastSecond) return;
        lastSecond = second;
        Release();
    }

    void Release()
    {
        if (stored < 1 || currentPlayer.Alive() is not { } player) return;
        var hit = new DamageInfo(player, stored * DamageMultiply);
        stored = 0;
        GetNearestEnemyByObject.StrikeNearbyEnemies(player.Object.Position, Radius, hit);
        visual = ItemEffectVisuals.PlayAround(player, Vfx, visual, height: 1, size: Radius);
    }
}

/// <summary>Each critical hit takes a share of the enemy's HP as well.</summary>
public sealed class DealDamageOnCriticalHitItemEffect : ItemEffectOneTimeActive
{
    public float DamagePercentNormal { get; init; }

    /// <summary>Of bosses and mini-bosses.</summary>
    public float DamagePercentBoss { get; init; }

    protected override void ActivateEffect() => ActionManager.OnEnemyCriticalHit += HitAgain;
    protected override void DeactivateEffect() => ActionManager.OnEnemyCriticalHit -= HitAgain;

    void HitAgain(DamageInfo hit, EnemyCharacter enemy)
    {
        if (DamagePercentNormal < 0 || DamagePercentBoss < 0)
        {
            Log.Error("Additional damage percentage shouldn't be negative.");
            return;
        }

        float percent = enemy.GetEnemyType() is EnemyType.BOSS or EnemyType.MINIBOSS ? DamagePercentBoss : DamagePercentNormal;
        enemy.TakeDamage(new(currentPlayer, enemy.CurrentHp * percent / 100));
    }
}

/// <summary>A kill may strike another enemy.</summary>
public sealed class DealDamageOnEnemyDieItemEffect : ItemEffectOneTimeActive
{
    const float EffectHeight = 2;

    public float PercentChance { get; init; }
    public StatModifier Damage { get; init; }
    public string? EffectVFX { get; init; }

    protected override void ActivateEffect() => ActionManager.OnKillEnemy += StrikeAnother;
    protected override void DeactivateEffect() => ActionManager.OnKillEnemy -= StrikeAnother;

    void StrikeAnother(DamageInfo hit, EnemyCharacter killed)
    {
        if (PercentChance <= Random.Range(0, 100) || currentPlayer.Alive() is not { } player) return;

        // The enemy just killed is still among them. Picked, it wastes the strike.
        if (GameCore.CurrentEnemySpawner?.GetEnemyCharacterObjectsActive() is not { Length: > 0 } enemies) return;
        var target = Random.Pick(enemies);
        ItemEffectVisuals.Burst(EffectVFX, target.Object.Position + Vector3.UnitY * EffectHeight);
        target.TakeDamage(new(player, GetAmount(Damage, player.GetFinalStatClampedValue(Damage.statType))));
    }
}

/// <summary>An evaded enemy is hit itself.</summary>
public sealed class DealDamageOnEvasionItemEffect : ItemEffectOneTimeActive
{
    public float BaseDamage { get; init; } = 1;
    public StatModifier AdditionalDamage { get; init; }

    protected override void ActivateEffect() => ActionManager.OnPlayerEvasion += HitBack;
    protected override void DeactivateEffect() => ActionManager.OnPlayerEvasion -= HitBack;

    void HitBack(DamageInfo hit, PlayerCharacter player)
    {
        if (hit.character.Alive() is not EnemyCharacter enemy) return;
        enemy.TakeDamage(new(player, BaseDamage + GetAmount(AdditionalDamage, player.GetFinalStatClampedValue(AdditionalDamage.statType))));
    }
}

/// <summary>Each hit taken hurts every enemy of the chamber.</summary>
public sealed class DealDamageOnTakeDamageItemEffect : ItemEffectOneTimeActive
{
    public StatModifier Damage { get; init; }

    protected override void ActivateEffect() => ActionManager.OnPlayerAfterTakeDamage += HitAll;
    protected override void DeactivateEffect() => ActionManager.OnPlayerAfterTakeDamage -= HitAll;

    void HitAll(DamageInfo hit, PlayerCharacter player)
    {
        var answer = new DamageInfo(player, GetAmount(Damage, player.GetFinalStatClampedValue(Damage.statType)));
        foreach (var enemy in GameCore.CurrentEnemySpawner?.GetEnemyCharacterObjectsActive() ?? []) enemy.TakeDamage(answer);
    }
}

/// <summary>The price of some items: a share of the player's HP, once in each chamber.</summary>
public sealed class DecreaseCurrentHpOnStartGameItemEffect : ItemEffectOneTimeActive
{
    bool isUsed;

    public float HpDecreasePercent { get; init; }

    /// <summary>Asked at each border of a chamber, and whenever an item comes: from then on the next set-up of the character costs again.</summary>
    public override bool Condition()
    {
        Rearm();
        return true;
    }

    protected override void ActivateEffect()
    {
        ActionManager.OnEndGameController += Rearm;
        ActionManager.OnPlayerFinishInitialize += CutHp;
    }

    protected override void DeactivateEffect()
    {
        ActionManager.OnEndGameController -= Rearm;
        ActionManager.OnPlayerFinishInitialize -= CutHp;
    }

    void Rearm() => isUsed = false;

    void CutHp(PlayerCharacter player)
    {
        if (isUsed) return;
        isUsed = true;
        player.DecreaseCurrentHp(player.CurrentHp * HpDecreasePercent / 100);
    }
}

/// <summary>Heals on kills: at most ten times a second.</summary>
public abstract class HealOnKillItemEffect : ItemEffectOneTimeActive
{
    const float Pause = 0.1f;
    double nextHeal;

    public float PercentChance { get; init; }

    protected override void ActivateEffect() => ActionManager.OnKillEnemy += Heal;
    protected override void DeactivateEffect() => ActionManager.OnKillEnemy -= Heal;

    protected virtual bool Counts(EnemyCharacter enemy) => true;
    protected abstract float GetHeal(PlayerCharacter player);

    void Heal(DamageInfo hit, EnemyCharacter enemy)
    {
        double now = World.Current.Time.Now;
        if (!Counts(enemy) || now <= nextHeal || currentPlayer.Alive() is not { } player || !HasChance(PercentChance)) return;
        nextHeal = now + Pause;
        player.HealCurrentHp(GetHeal(player));
    }
}

public sealed class HealOnEnemyDieItemEffect : HealOnKillItemEffect
{
    public StatModifier RefStat { get; init; }

    protected override float GetHeal(PlayerCharacter player) => GetAmount(RefStat, player.GetFinalStatClampedValue(RefStat.statType));
}

public sealed class HealOnKillWithCriticalHitItemEffect : HealOnKillItemEffect
{
    public float HealAmount { get; init; } = 1;

    protected override bool Counts(EnemyCharacter enemy) => enemy.lastDamageInfoHit.isCriticalHit;
    protected override float GetHeal(PlayerCharacter player) => HealAmount;
}

/// <summary>What makes herbs heal: every run has it from the healing herb itself.</summary>
public sealed class HealOnInteractionItemEffect : ItemEffectOneTimeActive
{
    StatModifier healingModifier;

    /// <summary>Of the player's largest HP.</summary>
    public StatModifier HealingModifier { get => healingModifier; init => healingModifier = value; }

    /// <summary>Makes the herbs of this copy stronger.</summary>
    public void AddHealingStatModifier(StatModifier modifier) => healingModifier.AddStat(modifier);

    protected override void ActivateEffect() => ActionManager.OnInteractItem += Heal;
    protected override void DeactivateEffect() => ActionManager.OnInteractItem -= Heal;

    void Heal(BaseItemInteraction pickup)
    {
        if (pickup is not HealingHerbInteraction || currentPlayer.Alive() is not { } player) return;
        float amount = GetAmount(healingModifier, player.GetFinalStatClampedValue(CharacterStatType.MAX_HP));
        player.HealCurrentHp(amount is > 0 and < 1 ? 1 : amount);
    }
}

/// <summary>Bosses and mini-bosses take more.</summary>
public sealed class IncreaseDamageOnBossItemEffect : ItemEffectOneTimeActive
{
    public float DamageIncreasePercent { get; init; }

    protected override void ActivateEffect() => ActionManager.OnEnemyBeforeTakeDamage += AddDamage;
    protected override void DeactivateEffect() => ActionManager.OnEnemyBeforeTakeDamage -= AddDamage;

    void AddDamage(DamageInfo hit, EnemyCharacter enemy)
    {
        if (enemy.GetEnemyType() is not (EnemyType.BOSS or EnemyType.MINIBOSS)) return;
        enemy.funcModifierDamageInfos.Add(new(isOnceTime: true, (h, _) => new(damage: h.damage * DamageIncreasePercent / 100, lifeStealChance: 0)));
    }
}
