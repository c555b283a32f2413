using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;

namespace Kelvara.Ui;

/// <summary>The tooltip of a god's slot: its skill, and the player's fates of that god.</summary>
public sealed class UIGodsTrailsInfoPanel : UIAnchoredInfoPanel
{
    readonly UIGodInfoPanel godInfoPanel = new();
    readonly UISelectedFateInfoPanel selectedFateInfoPanel = new();
    UISlotButton? slotButton;
    ISlotInfo? slotInfo;
    GodsTrailsSO? currentGodData;
    bool isShowOnlyResonanceInfo, isShowOnlyFateInfo;

    public UIGodsTrailsInfoPanel()
    {
        layoutGroupRectTransform.FitX = true;      // as wide as its fates need
        layoutGroupRectTransform.Add(godInfoPanel, selectedFateInfoPanel);
    }

    public void SetData(UISlotButton slot, bool isShowOnlyResonanceInfo, bool isShowOnlyFateInfo)
    {
        slotButton = slot;
        slotInfo = slot.GetSlotData();
        this.isShowOnlyResonanceInfo = isShowOnlyResonanceInfo;
        this.isShowOnlyFateInfo = isShowOnlyFateInfo;
        Anchor(slot, slot.GetInfoPanelRectTransform());
        Rebuild();
    }

    protected override bool Prepare()
    {
        if (slotInfo == null) return false;
        if (slotInfo is not GodsTrailsSO god)
        {
            Log.Error("Cannot set data to god's trails info panel because mismatch data type.");
            return false;
        }

        currentGodData = god;
        SelectDisplayInformation(god);
        UpdatePanelLayout();
        return godInfoPanel.Visible || selectedFateInfoPanel.Visible;
    }

    /// <summary>Chooses the visible parts. In a run, a god other than the player's own shows only the chosen fates.</summary>
    public void SelectDisplayInformation(GodsTrailsSO god)
    {
        godInfoPanel.SetData(god);
        selectedFateInfoPanel.SetData(god);
        var own = GodTrailsManager.GodActive();
        if (isShowOnlyResonanceInfo || own == null)
        {
            godInfoPanel.Visible = true;
            selectedFateInfoPanel.Visible = false;
        }
        else
        {
            godInfoPanel.Visible = !isShowOnlyFateInfo && god.GodType == own.GodType;
            selectedFateInfoPanel.Visible = FateManager.GetFateActive.Count > 0;
        }
    }

    public void UpdatePanelLayout()
    {
        godInfoPanel.UpdateLayout();
        selectedFateInfoPanel.UpdateLayout();
        Rebuild();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        if (!slotButton.IsAlive() || currentGodData == null) return;
        SelectDisplayInformation(currentGodData);
        UpdatePanelLayout();
    }
}

/// <summary>A god with its bonus and what its skill does at each level.</summary>
public sealed class UIGodInfoPanel : Element
{
    readonly UISlot godsTrailsSlot = new UISlotButtonGodsTrail(84) { IsCanSubmit = false };
    readonly Text godsTrailsText = Value(Style.Name), bonusStatText = Value(Style.Body);
    readonly List<UIResonanceInfo> resonanceInfos = [new(), new(), new()];

    public UIGodInfoPanel()
    {
        Layout = new LineLayout(Axis.Vertical, spacing: 10) { Stretch = true, Spread = Spread.Start };
        this.Width(440);
        Add(Row(16, godsTrailsSlot, Lines(2, godsTrailsText, bonusStatText).Grow()), new Picture("divider") { Alpha = 0.7f }.Height(24));
        foreach (var row in resonanceInfos) Add(row);
    }

    public void SetData(GodsTrailsSO? god)
    {
        if (god == null)
        {
            Log.Error("No data to set to god's trail info panel.");
            return;
        }

        godsTrailsSlot.SetSlotData(god);
        UserInterfaceInfoCreator.UpdateGodsTrailsInfoUI(god, new()
        {
            NameText = godsTrailsText,
            BonusStatText = bonusStatText,
            ResonanceInfos = resonanceInfos,
        });
    }

    public void UpdateLayout() => Rebuild();
}
