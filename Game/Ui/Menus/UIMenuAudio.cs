namespace Kelvara.Ui;

/// <summary>The volumes.</summary>
public sealed class UIMenuAudio : UIBehaviourInputAction
{
    /// <summary>Reads the saved volumes and applies them.</summary>
    public void LoadAudioSettingsFromSave() { }
}
