namespace Kelvara.Ui;

/// <summary>Every screen that is built on demand: how far in front it lies, its class, and the scene that builds it ahead of use.</summary>
public static class ScreenTable
{
    public static UIAssetRegistrySO Registry { get; } = new(
        new UIEntry(UIKey.ConfirmationPopup, 900, () => new UIConfirmationPopup(), UIPreloadGroup.Global));
}
