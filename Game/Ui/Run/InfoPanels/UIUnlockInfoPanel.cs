using Kelvara.Engine.Ui;
using Kelvara.Items;

namespace Kelvara.Ui;

/// <summary>The tooltip of a locked slot: its unlock condition, and the progress of the hold that unlocks it.</summary>
public sealed class UIUnlockInfoPanel : UIAnchoredInfoPanel
{
    readonly Text unlockCondition = Value(Style.Body).Wrapped().Aligned(TextAlign.Centre);
    readonly KeyHint key = new("Submit", 40);
    readonly Element holdToUnlock;
    readonly Picture unlockProgressLeft = Progress(FillMode.Left), unlockProgressRight = Progress(FillMode.Right);
    UISlotButton? slotButton;
    ISlotInfo? slotInfo;

    public UIUnlockInfoPanel() : base(400)
    {
        holdToUnlock = Row(10, key, Label("general.holdToUnlock", Style.Caption));
        // The bar grows from its middle to both ends.
        layoutGroupRectTransform.Add(
            Row(0, Icon("g_lock", 34, Style.Gold)),
            unlockCondition,
            holdToUnlock.Hidden(),
            Row(0, unlockProgressLeft, unlockProgressRight));
    }

    public event Action<UISlotButton>? OnShown;
    public event Action? OnHidden;

    public bool IsShown => isShow;
    protected override float SecondsBeforeFade => 0;
    protected override float SecondsBeforeClickHides => 2;

    public void SetData(UISlotButton slot)
    {
        slotButton = slot;
        slotInfo = slot.GetSlotData();
        Anchor(slot, slot.GetInfoPanelRectTransform());
        var condition = (slotInfo as IUnlockable)?.UnlockCondition;
        holdToUnlock.Visible = condition is FertilizerUnlockCondition;
        key.Visible = slot.Canvas?.Events.Input.UsesPointer != true;    // The key would press the selected slot, not the one under the pointer.
        unlockCondition.Value = condition?.GetUnlockConditionText() ?? "???";
        if (condition == null) Log.Error("This slot doesn't have unlock condition information.");
        Rebuild();
    }

    /// <summary>Sets the progress of the hold, from 0 to 1.</summary>
    public void UpdateUnlockProgress(float progress) => unlockProgressLeft.Fill = unlockProgressRight.Fill = progress;

    public void ClearEvents()
    {
        OnShown = null;
        OnHidden = null;
    }

    protected override bool Prepare()
    {
        UpdateUnlockProgress(0);
        return slotInfo != null;
    }

    protected override void OnPlaced()
    {
        if (slotButton.IsAlive()) OnShown?.Invoke(slotButton!);
    }

    public override void Hide(Action? onDone)
    {
        bool wasShown = isShow;
        base.Hide(onDone);
        if (wasShown) OnHidden?.Invoke();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        if (slotButton.IsAlive()) SetData(slotButton!);
    }

    static Picture Progress(FillMode way) => new Picture("fill") { Color = Style.Gold, FillMode = way, Fill = 0 }.Size(170, 8);
}
