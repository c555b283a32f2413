namespace Kelvara.Ui;

/// <summary>Language, display and the switches of play.</summary>
public sealed class UIMenuSettings : UIBehaviourInputAction
{
    /// <summary>Reads the saved settings and applies them.</summary>
    public void LoadSave() { }
}
