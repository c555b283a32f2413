namespace Kelvara.Ui;

/// <summary>Explains the reward that the player points at when the prophet has spoken.</summary>
public sealed class UIProphetInfoPanel : UIBehaviourCanvasGroup;
