using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Gods;
using Kelvara.Presentation;

namespace Kelvara.Player;

/// <summary>Processes a hit on the player through evasion, block, invulnerability and armour, then applies the damage to shield and HP.</summary>
sealed class DamageIntake(PlayerCharacter player)
{
    readonly List<InvulnerabilityData> currentInvulnerability = [];

    public void Take(DamageInfo hit)
    {
        // ORDER: evasion, thorns, block, immunity, fates, armour, nullifier, shield, HP. Items and fates are balanced on it.
        if (!player.Object.ActiveInHierarchy || IsEvaded(hit)) return;
        ActionManager.OnPlayerBeforeTakeDamage?.Invoke(hit, player);
        ApplyThorns(hit);
        if (IsStopped(hit)) return;

        int damage = player.EffectiveDamage = CalculateDamage(hit);
        if (hit.isGiveInvulnerability) player.ActivateInvulnerabilityOnHit(damage, showPopup: false);
        if (IsNullified(hit)) return;

        hit.damage = player.Lose(damage, isPastShield: hit.isIgnoreInvulnerability);
        if (player.CurrentHp <= 0 && !player.isDie) player.Die(hit.damageCauseType);
        player.Object.Get<CharacterShaderController>()?.HitShaderEffect();
        ActionManager.OnPlayerAfterTakeDamage?.Invoke(hit, player);
    }

    public void ClearInvulnerability() => currentInvulnerability.Clear();

    public IEnumerator<Wait> StayInvulnerable(InvulnerabilityData entry)
    {
        currentInvulnerability.Add(entry);
        while (entry.IsActive)
        {
            entry.DecreaseRemainTime(player.Time.Delta);
            yield return Wait.Frame;
        }

        currentInvulnerability.RemoveAll(e => e.Id == entry.Id);
    }

    bool IsEvaded(in DamageInfo hit)
    {
        float evasion = player.GetFinalStatClampedValue(CharacterStatType.EVASION);
        if (!hit.isEvadable || !(evasion > 0) || evasion < player.World.Random.Range(0, 100)) return false;
        player.PopIcon("evade");
        ActionManager.OnPlayerEvasion?.Invoke(hit, player);
        return true;
    }

    void ApplyThorns(in DamageInfo hit)
    {
        float thorn = player.GetFinalStatClampedValue(CharacterStatType.THORN);
        if (thorn > 0 && hit.character.Alive() is EnemyCharacter enemy) enemy.TakeDamage(new DamageInfo(player, thorn));
    }

    bool IsStopped(in DamageInfo hit)
    {
        if (hit.isBlockable && ActionManager.IsDamageIgnored())
        {
            player.PopIcon("block");
            return true;
        }

        if (player.IsOnImmuneMode)
        {
            player.PopIcon("immune");
            return true;
        }

        return IsInvulnerableTo(hit);
    }

    bool IsInvulnerableTo(in DamageInfo hit)
    {
        if (hit.isIgnoreInvulnerability) return false;
        bool isBoss = hit.character.Alive() is EnemyCharacter enemy && enemy.GetEnemyType() is EnemyType.BOSS or EnemyType.MINIBOSS;
        bool isActive = false, isPopup = false, stopsBosses = false;
        foreach (var entry in currentInvulnerability)
        {
            isActive |= entry.IsActive;
            isPopup |= entry.IsShowPopupText;
            stopsBosses |= !entry.IsBossIgnore;
        }

        if (!isActive || (isBoss && !stopsBosses)) return false;
        if (isPopup) player.PopIcon("immune");
        return true;
    }

    int CalculateDamage(in DamageInfo hit)
    {
        int damage = Maths.Round(hit.damage);
        if (!hit.isFixedDamageValue)
        {
            if (hit.character.Alive() is EnemyCharacter { isDie: false } enemy) damage = Maths.Round(FateManager.TakeDamage(enemy, damage));
            damage = Maths.Round(player.CalculateArmorDamageTaken(damage, player.GetFinalStatClampedValue(CharacterStatType.ARMOR)));
            if (player.BonusPercentEffectiveDamage > 0) damage += Maths.Round(damage * player.BonusPercentEffectiveDamage / 100);
        }

        return Math.Max(1, damage);
    }

    bool IsNullified(in DamageInfo hit)
    {
        float left = player.GetFinalStatClampedValue(CharacterStatType.DAMAGE_NULLIFIER);
        if (!(left > 0) || hit.isIgnoreNulltifier) return false;
        player.PopIcon("nulltifier");
        player.SetStatValue(CharacterStatType.DAMAGE_NULLIFIER, left - 1);
        player.IncreaseShield(10);
        return true;
    }
}
