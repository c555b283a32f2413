namespace Kelvara.Ui;

/// <summary>The screen over a running chamber: bars, skills, states and the frames that warn.</summary>
public class UIGameplay : UIBehaviourCanvasGroup
{
    public UIManaBar UIManaBar { get; } = new();
    public UISkillManager UISkillManager { get; } = new();
    public UISkillManaManager UISkillManaManager { get; } = new();
    public UIPlayerStatus UIPlayerStatus { get; } = new();
    public UIPlayerRevivals UIPlayerRevivals { get; } = new();
    public BossUIController BossUIController { get; } = new();
    public UIGodSkills GodSkillCutIn { get; } = new();

    public virtual void UpdateTimer(float seconds) { }
    public virtual void SetLevel(int level) { }

    /// <summary>Draws a challenge for this chamber and announces it. False when there is none.</summary>
    public virtual bool ActivateChallenge() => false;
    public virtual void ShowChallengeResult() { }

    /// <summary>A hit that the shield took, or one that hurt, heavily or not.</summary>
    public virtual void ShowTakeDamageFrame(bool hasShield, bool isHeavy) { }
    public virtual void ShowLowHpFrame(float currentHpPercentage) { }
    public virtual void HideLowHpFrame() { }
    public virtual void ShowVeryLowHpFrame() { }
    public virtual void HideVeryLowHpFrame() { }
    public virtual void HideTakeDamageUI() { }
}
