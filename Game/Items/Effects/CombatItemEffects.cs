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

/// <summary>Prevents the player's death once per fight. Its status effect ends the protection a few seconds after the fatal hit.</summary>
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

/// <summary>Once a second, damages nearby enemies in proportion to the healing that the player has received.</summary>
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

    /// <summary>Triggers whenever the whole second changes, because an endless chamber's clock counts up and the others count down.</summary>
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

/// <summary>Critical hits also deal a percentage of the enemy's current HP as damage.</summary>
public sealed class DealDamageOnCriticalHitItemEffect : ItemEffectOneTimeActive
{
    public float DamagePercentNormal { get; init; }

    /// <summary>The percentage for bosses and minibosses.</summary>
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

/// <summary>Kills have a chance to damage a random enemy.</summary>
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

        // The list may still hold the enemy that was just killed. If that one is picked, the damage is wasted.
        if (GameCore.CurrentEnemySpawner?.GetEnemyCharacterObjectsActive() is not { Length: > 0 } enemies) return;
        var target = Random.Pick(enemies);
        ItemEffectVisuals.Burst(EffectVFX, target.Object.Position + Vector3.UnitY * EffectHeight);
        target.TakeDamage(new(player, GetAmount(Damage, player.GetFinalStatClampedValue(Damage.statType))));
    }
}

/// <summary>Damages an enemy whose attack the player evades.</summary>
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

/// <summary>Damages all enemies in the chamber whenever the player takes damage.</summary>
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

/// <summary>Removes a percentage of the player's HP once per chamber, as the drawback of some items.</summary>
public sealed class DecreaseCurrentHpOnStartGameItemEffect : ItemEffectOneTimeActive
{
    bool isUsed;

    public float HpDecreasePercent { get; init; }

    /// <summary>Always true. It is checked between chambers and when an item is
    /// gained, and makes the next player initialisation cost HP again.</summary>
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

/// <summary>The base of effects that heal on kills, at most ten times a second.</summary>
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

/// <summary>Heals the player when a healing herb is picked up. Every run gets this effect from the herb's own item.</summary>
public sealed class HealOnInteractionItemEffect : ItemEffectOneTimeActive
{
    StatModifier healingModifier;

    /// <summary>The healing, as a flat amount or a percentage of max HP.</summary>
    public StatModifier HealingModifier { get => healingModifier; init => healingModifier = value; }

    /// <summary>Increases the healing of this copy of the effect.</summary>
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

/// <summary>Increases the damage that bosses and minibosses take.</summary>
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
