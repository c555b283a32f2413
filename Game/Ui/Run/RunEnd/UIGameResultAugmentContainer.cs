using Kelvara.Engine.Ui;
using static Kelvara.Ui.UIPoolingManager;

namespace Kelvara.Ui;

/// <summary>Lists the weapon's augments, without empty slots. Not placed in any scene.</summary>
public sealed class UIGameResultAugmentContainer(Element container) : BorrowedSlotContainer(ElementType.SlotButton, container)
{
    public override void UpdateContainer()
    {
        DisableObjectsInContainer();
        foreach (var augment in GameCore.AbilityManager.ActiveAugment) Borrow(slot => slot.SetSlotData(augment));
    }
}
