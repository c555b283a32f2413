using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>Moves the bars of the HUD by hand. It changes only what they show, not the player.</summary>
sealed class ShowcaseGameplayUI : Component
{
    /// <summary>The step of each button.</summary>
    public float value { get; init; } = 1;
    public float countdownDuration { get; init; }
    public int skillIndex { get; init; }

    static UIGameplay? uiGameplay => UICanvasManager.Instance.GetUI<UIGameplay>(UIKey.Gameplay);

    public void AddManaPlayer() => uiGameplay?.UIManaBar.Value += value;
    public void RemoveManaPlayer() => uiGameplay?.UIManaBar.Value -= value;
    public void AddPlayerLevel() => uiGameplay?.UILevelBar.UILevelTotal.Value += value;
    public void RemovePlayerLevel() => uiGameplay?.UILevelBar.UILevelTotal.Value -= value;
    public void AddPlayerExp() => uiGameplay?.UILevelBar.UILevelExp.Value += value;
    public void RemovePlayerExp() => uiGameplay?.UILevelBar.UILevelExp.Value -= value;

    // These operations do nothing, so the scene has no buttons for them.
    public void TestInitValue() { }
    public void RestartCountdown() { }
    public void DamageBoss() { }
    public void HealBoss() { }
    public void AddPointPlayer() { }
    public void RemovePointPlayer() { }
    public void AddPlayerBalance() { }
    public void RemovePlayerBalance() { }
}
