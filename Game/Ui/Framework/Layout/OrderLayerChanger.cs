namespace Kelvara.Ui;

/// <summary>Puts its element at a depth among its siblings whenever it is switched on; higher lies on top. Not placed in any scene.</summary>
public sealed class OrderLayerChanger(int sortingOrder) : Component
{
    protected override void OnEnable() => Object.SiblingIndex = sortingOrder;
}
