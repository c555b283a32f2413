using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The base of the tooltips that explain a selected element. A tooltip
/// stays beside it, on the side with more room, and within the screen.</summary>
public abstract class UIAnchoredInfoPanel : UIBehaviourCanvasGroup
{
    protected const float PanelWidth = 480;
    const float HeaderHeight = 80;    // The header of a run lies over the tooltips.

    readonly FollowConstraint follow;
    Element? reference;
    Routine? changePositionRoutine, fadeIn;

    protected UIAnchoredInfoPanel(float width = PanelWidth)
    {
        this.Size(1, 1);
        follow = Object.Add(new FollowConstraint());
        layoutGroupRectTransform = new Picture(Art.Card)
        {
            IsTarget = true,
            BorderScale = 0.7f,
            Layout = new LineLayout(Axis.Vertical, spacing: 8) { Padding = new(24, 20, 24, 22), Stretch = true, Spread = Spread.Start },
        }.Width(width);
        Add(layoutGroupRectTransform);
        Alpha = 0;
    }

    /// <summary>The controller that currently shows the panel. Other controllers must not touch it.</summary>
    internal UIInfoPanelController? Owner { get; set; }

    /// <summary>The visible card.</summary>
    protected Element layoutGroupRectTransform { get; }
    protected bool isShow { get; private set; }
    protected float showDuration { get; private set; }
    protected virtual float SecondsBeforeFade => 0.3f;
    protected virtual float SecondsBeforeClickHides => 0.1f;

    public bool CanClickToHide => isShow && showDuration > SecondsBeforeClickHides;

    /// <summary>Sets the element that the panel explains, and the anchor that it follows.</summary>
    protected void Anchor(Element element, Element anchor)
    {
        reference = element;
        follow.Source = anchor;
        follow.Weight = 1;
        follow.Enabled = true;
    }

    /// <summary>Prepares the content. Returns false if there is nothing to show.</summary>
    protected virtual bool Prepare() => true;
    protected virtual void OnPlaced() { }

    public override void Show(Action? onDone)
    {
        SetCanvasGroupValue(isInteractable: false, isBlocksRaycasts: true, isIgnoreParentGroups: false);
        ResetHideState();
        if (!Prepare()) Hide();
        else if (changePositionRoutine is not { IsRunning: true }) changePositionRoutine = Run(ChangePosition());
    }

    public override void Hide(Action? onDone)
    {
        SetCanvasGroupValue(isInteractable: false, isBlocksRaycasts: false, isIgnoreParentGroups: false);
        ResetShowState();
        fadeIn?.Stop();
        changePositionRoutine?.Stop();
        changePositionRoutine = fadeIn = null;
        Alpha = 0;
        if (!isShow) return;
        isShow = false;
        ExecuteAfterHideIsFinished();
    }

    IEnumerator<Wait> ChangePosition()
    {
        showDuration = 0;
        isShow = true;
        Rebuild();
        Place();
        OnPlaced();
        if (SecondsBeforeFade > 0) yield return Wait.RealSeconds(SecondsBeforeFade);
        yield return Wait.Frame;
        fadeIn = Run(ShowRoutine(null));
        while (isShow && reference.IsAlive())
        {
            showDuration += Time.RealDelta;
            Place();
            yield return Wait.Frame;
        }
    }

    /// <summary>Opens towards the middle of the screen, and moves along its edge where there is too little room.</summary>
    void Place()
    {
        if (Canvas is not { } canvas || !reference.IsAlive()) return;
        var at = reference!.CanvasCentre;
        float height = layoutGroupRectTransform.Size.Y, room = canvas.Size.Y - HeaderHeight;
        var pivot = new Vector2(at.X >= canvas.Size.X / 2 ? 1 : 0, at.Y >= canvas.Size.Y / 2 ? 1 : 0);
        float bottom = at.Y - pivot.Y * height, top = bottom + height;
        if (height <= 0) pivot.Y = 0;
        else if (bottom < 0) pivot.Y = Math.Clamp(at.Y / height, 0, 1);
        else if (top > room) pivot.Y = 1 - Math.Clamp((room - at.Y) / height, 0, 1);
        if (pivot != layoutGroupRectTransform.Pivot) layoutGroupRectTransform.Pivot = pivot;
        layoutGroupRectTransform.AnchoredPosition = default;
    }
}
