namespace Kelvara.Ui;

/// <summary>Hides its object when the player has no fertilizer. It decides once, in its first frame. Not placed in any scene.</summary>
public sealed class UnlockOnNormalWin : Component
{
    protected override void OnStart() => Object.Active = GameCore.CurrencyData.fertilizer.Value > 0;
}
