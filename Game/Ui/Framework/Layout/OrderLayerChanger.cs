namespace Kelvara.Ui;

/// <summary>Sets its element's sibling index whenever it is enabled. A higher index draws on top. Not placed in any scene.</summary>
public sealed class OrderLayerChanger(int sortingOrder) : Component
{
    protected override void OnEnable() => Object.SiblingIndex = sortingOrder;
}
