namespace Kelvara.Ui;

/// <summary>The way to all settings.</summary>
public sealed class UIOptionMenu : UIBehaviourCanvasGroup
{
    public readonly UIMenuAudio uiAudio = new();
    public readonly UIMenuSettings uiSettings = new();
}
