using Kelvara.Engine.Ui;
using Kelvara.Gods;
using static Kelvara.Ui.UIPoolingManager;

namespace Kelvara.Ui;

/// <summary>Shows the matching tooltip beside whatever the player selects or
/// hovers over. Screens register their slots, stats and chambers here.</summary>
public sealed class UIInfoPanelController
{
    readonly Element? popupContainer;
    readonly Dictionary<ElementType, UIAnchoredInfoPanel> panels = [];

    public UIInfoPanelController(Element? popupContainer)
    {
        this.popupContainer = popupContainer;
        if (popupContainer == null) Log.Error("Popup container is not assigned in UIInfoPanelController.");
        else popupContainer.Object.Add(new ClickListener(this));
    }

    public event Action<UISlotButton>? OnUnlockInfoPanelShown;
    public event Action? OnUnlockInfoPanelHidden;

    public UIUnlockInfoPanel? UnlockInfoPanel => OwnedPanel(ElementType.UnlockSlotInfo) as UIUnlockInfoPanel;

    // ---- registration ----
    public void RegisterInfoDisplayableObject(Element? displayable)
    {
        switch (displayable)
        {
            case UISlotButton slot:
                slot.OnButtonSelect += OnSlotButtonSelected;
                slot.OnButtonDeselect += OnSlotButtonDeselected;
                slot.OnButtonPointerEnter += OnSlotButtonPointerEnter;
                slot.OnButtonPointerExit += OnSlotButtonPointerExit;
                break;
            case UIItemStatButton stat:
                stat.OnStatSelect += OnStatButtonSelected;
                stat.OnStatDeselect += OnStatButtonDeselected;
                stat.OnStatPointerEnter += OnStatButtonPointerEnter;
                stat.OnStatPointerExit += OnStatButtonPointerExit;
                break;
            case UIChamberNodeButton node:
                node.OnSelectNode += OnChamberNodeButtonSelected;
                node.OnDeselectNode += OnChamberNodeButtonDeselected;
                node.OnPointerEnterNode += OnChamberNodeButtonPointerEnter;
                node.OnPointerExitNode += OnChamberNodeButtonPointerExit;
                break;
        }
    }

    /// <summary>Removes an element's handlers. It is safe to call for one that is not registered.</summary>
    public void UnregisterInfoDisplayableObject(Element? displayable)
    {
        switch (displayable)
        {
            case UISlotButton slot:
                slot.OnDeselect();
                slot.OnButtonSelect -= OnSlotButtonSelected;
                slot.OnButtonDeselect -= OnSlotButtonDeselected;
                slot.OnButtonPointerEnter -= OnSlotButtonPointerEnter;
                slot.OnButtonPointerExit -= OnSlotButtonPointerExit;
                break;
            case UIItemStatButton stat:
                stat.OnDeselect();
                stat.OnStatSelect -= OnStatButtonSelected;
                stat.OnStatDeselect -= OnStatButtonDeselected;
                stat.OnStatPointerEnter -= OnStatButtonPointerEnter;
                stat.OnStatPointerExit -= OnStatButtonPointerExit;
                break;
            case UIChamberNodeButton node:
                node.OnDeselect();
                node.OnSelectNode -= OnChamberNodeButtonSelected;
                node.OnDeselectNode -= OnChamberNodeButtonDeselected;
                node.OnPointerEnterNode -= OnChamberNodeButtonPointerEnter;
                node.OnPointerExitNode -= OnChamberNodeButtonPointerExit;
                break;
        }
    }

    // ---- selection ----
    public void OnSlotButtonSelected(UISlotButton slot)
    {
        if (slot.IsLock) ShowUnlockInfoPanel(slot);
        else if (slot.GetSlotData() is GodsTrailsSO) ShowGodsTrailsInfoPanel(slot);
        else ShowNormalInfoPanel(slot);
    }

    public void OnSlotButtonDeselected(UISlotButton slot) => HideAllInfoPanel();
    public void OnStatButtonSelected(UIItemStatButton stat) => ShowStatInfoPanel(stat);
    public void OnStatButtonDeselected(UIItemStatButton stat) => HideAllInfoPanel();
    public void OnChamberNodeButtonSelected(UIChamberNodeButton node) => ShowChamberInfoPanel(node);
    public void OnChamberNodeButtonDeselected(UIChamberNodeButton node) => HideAllInfoPanel();

    // ---- pointing ----

    public void OnSlotButtonPointerEnter(UISlotButton slot) => OnSlotButtonSelected(slot);
    public void OnSlotButtonPointerExit(UISlotButton slot) => StopPointing();
    public void OnStatButtonPointerEnter(UIItemStatButton stat) => ShowStatInfoPanel(stat);
    public void OnStatButtonPointerExit(UIItemStatButton stat) => StopPointing();
    public void OnChamberNodeButtonPointerEnter(UIChamberNodeButton node) => ShowChamberInfoPanel(node);
    public void OnChamberNodeButtonPointerExit(UIChamberNodeButton node) => StopPointing();

    /// <summary>A lifted finger points at nothing. What it touched is still selected, so its tooltip stays until the next touch.</summary>
    void StopPointing()
    {
        if (!UITextStylist.UsesTouch) HideAllInfoPanel();
    }

    // ---- panels ----
    public void ShowUnlockInfoPanel(UISlotButton slot)
    {
        var known = UnlockInfoPanel;
        if (Take<UIUnlockInfoPanel>(ElementType.UnlockSlotInfo) is not { } panel) return;
        if (panel != known)
        {
            panel.ClearEvents();    // left by the screen that used it before
            panel.OnShown += shown => OnUnlockInfoPanelShown?.Invoke(shown);
            panel.OnHidden += () => OnUnlockInfoPanelHidden?.Invoke();
        }

        panel.SetData(slot);
        Show(panel);
    }

    public void ShowGodsTrailsInfoPanel(UISlotButton slot)
    {
        if (Take<UIGodsTrailsInfoPanel>(ElementType.GodSlotInfo) is not { } panel) return;
        bool isProgressShown = UICanvasManager.Instance.GetUI<UIBehaviourCanvasGroup>(UIKey.GameProgress) is { IsShowing: true };
        panel.SetData(slot, isShowOnlyResonanceInfo: isProgressShown, isShowOnlyFateInfo: false);
        Show(panel);
    }

    public void ShowNormalInfoPanel(UISlotButton slot)
    {
        if (Take<UINormalInfoPanel>(ElementType.NormalSlotInfo) is not { } panel) return;
        panel.SetData(slot);
        Show(panel);
    }

    public void ShowStatInfoPanel(UIItemStatButton stat)
    {
        if (Take<UIStatInfoPanel>(ElementType.StatInfo) is not { } panel) return;
        panel.SetData(stat);
        Show(panel);
    }

    public void ShowChamberInfoPanel(UIChamberNodeButton node)
    {
        if (Take<UIChamberInfoPanel>(ElementType.ChamberInfo) is not { } panel) return;
        panel.SetData(node);
        Show(panel);
    }

    public void HideAllInfoPanel()
    {
        foreach (var type in panels.Keys) if (OwnedPanel(type) is { } panel) HidePanel(panel);
    }

    void OnPerformClick(UIClickFeedbackManager.ClickState state, IReadOnlyList<Element> hits)
    {
        if (state != UIClickFeedbackManager.ClickState.Pressed) return;
        foreach (var type in panels.Keys) if (OwnedPanel(type) is { CanClickToHide: true } panel) HidePanel(panel);
    }

    /// <summary>Returns this controller's panel of a type, or null if it has none or another screen has taken it from the pool since.</summary>
    UIAnchoredInfoPanel? OwnedPanel(ElementType type) => panels.GetValueOrDefault(type).Alive() is { } panel && panel.Owner == this ? panel : null;

    T? Take<T>(ElementType type) where T : UIAnchoredInfoPanel
    {
        if (OwnedPanel(type) is T held) return held;
        if (UICanvasManager.Instance.PoolingManager.GetPoolingObject(type) is not T panel) return null;
        panel.Owner = this;
        panels[type] = panel;
        return panel;
    }

    void Show(UIAnchoredInfoPanel panel)
    {
        popupContainer?.Add(panel);
        panel.Visible = true;
        panel.Show();
    }

    static void HidePanel(UIAnchoredInfoPanel panel)
    {
        panel.Hide();
        panel.Visible = false;
    }

    /// <summary>Listens to clicks only while the screen is active. The click manager
    /// outlives every screen and would otherwise keep it in memory.</summary>
    sealed class ClickListener(UIInfoPanelController controller) : Component
    {
        static UIClickFeedbackManager? Clicks => UICanvasManager.hasInstance ? UICanvasManager.Instance.ClickFeedbackManager : null;

        protected override void OnEnable() => Clicks?.OnPerformClick += controller.OnPerformClick;
        protected override void OnDisable() => Clicks?.OnPerformClick -= controller.OnPerformClick;
    }
}
