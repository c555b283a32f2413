using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Ui;

namespace Kelvara.Player;

/// <summary>Forwards the player's state to the gameplay HUD. Calls do nothing while the HUD is not loaded.</summary>
static class PlayerHud
{
    static UIGameplay? Screen => UICanvasManager.hasInstance ? UICanvasManager.Instance.GetUI<UIGameplay>(UIKey.Gameplay) : null;

    /// <summary>The stick for touch screens, or null without the HUD.</summary>
    public static UIMobileJoystick? Joystick => Screen?.MobileJoystick;

    /// <summary>Loads the HUD if necessary and resets its mana bar, god skill and damage frame.</summary>
    public static void Prepare(float mana, float maxMana)
    {
        if (!UICanvasManager.hasInstance) return;
        UICanvasManager.Instance.EnsureUI<UIGameplay>(UIKey.Gameplay, screen =>
        {
            if (screen == null) return;
            screen.UIManaBar.InitValue(mana, 0, maxMana);
            screen.UISkillManaManager.RefreshGodTrails();
            screen.HideTakeDamageUI();
        });
    }

    /// <summary>Fills the counters of the run's header, if that screen is loaded.</summary>
    public static void PrepareHeader(PlayerData data)
    {
        if (!UICanvasManager.hasInstance || UICanvasManager.Instance.GetUI<UIGameplayInfo>(UIKey.GameplayInfo) is not { } header) return;
        header.InitializeGameplayInfo(
            data.CurrentNorseCoin, data.CurrentLevelUp, data.CurrentTreasureBox, data.CurrentReroll, data.CurrentStoreExp, data.CurrentStoreCoin);
    }

    public static void ShowMana(float mana) => Screen?.UIManaBar.SetMana(mana);
    public static void ShowMaxMana(float maxMana) => Screen?.UIManaBar.SetMaxMana(maxMana);

    public static void ShowDamage(bool hasShield, bool isHeavy) => Screen?.ShowTakeDamageFrame(hasShield, isHeavy);

    /// <summary>Shows the low HP frame at or below the given percentage, and the very low HP frame at or below 10%.</summary>
    public static void ShowHp(float hp, float maxHp, float lowHpPercentage)
    {
        if (Screen is not { } screen) return;
        if (hp <= lowHpPercentage / 100 * maxHp) screen.ShowLowHpFrame(hp / maxHp * 100); else screen.HideLowHpFrame();
        if (hp <= 0.1f * maxHp) screen.ShowVeryLowHpFrame(); else screen.HideVeryLowHpFrame();
    }

    public static void HideLowHp()
    {
        Screen?.HideLowHpFrame();
        Screen?.HideVeryLowHpFrame();
    }

    public static void ShowStatus(BaseStatusEffectSO effect) => Screen?.UIPlayerStatus.ApplyUIStatus(effect);
    public static void ShowBuff(string id, Sprite? sprite, float seconds) => Screen?.UIPlayerStatus.ApplyUIStatus(id, sprite, seconds, overwrite: true);
    public static void RestartStatus(string id) => Screen?.UIPlayerStatus.ResetUIStatus(id);
    public static void EndStatus(string id) => Screen?.UIPlayerStatus.PopUIStatus(id);
    public static void EndAllStatus() => Screen?.UIPlayerStatus.InActiveUIStatus();
    public static void ClearStatus() => Screen?.UIPlayerStatus.ClearData();

    public static void PrepareDash(float charges, float maxCharges, float cooldown)
    {
        if (Screen?.UISkillManager.SkillBar is not { } bar) return;
        bar.UISkillType.InitValue(0, 0, 0);
        bar.UISkillAmount.InitValue(charges, 0, maxCharges);
        bar.UISkillCooldown.InitValue(0, 0, cooldown);
    }

    public static void ShowDashCharges(float charges) => Screen?.UISkillManager.SkillBar.UISkillAmount.SetSkillAmount(charges);

    public static void ShowMaxDashCharges(float charges)
    {
        if (Screen is { } screen) screen.UISkillManager.SkillBar.UISkillAmount.MaxValue = charges;
    }

    public static void ShowDashCooldown(float seconds) => Screen?.UISkillManager.SkillBar.UISkillCooldown.SetCooldown(seconds);
}
