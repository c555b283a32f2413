/*
 * Builds the panel that describes one loadout element, and a card based on it that covers those
 * details with a picture until it is pressed, highlighted or selected. SetData drives both: it
 * remembers the element, loads its pictures, clears the old details, and has
 * UserInterfaceInfoCreator fill the texts. Gods use one scroll view, and characters and items the
 * other. The stored element and lock flag let the slot overload skip repeats and let a locale
 * change redraw the panel. The card extends LoadImages to fill its cover in the same pass, and
 * UpdateCover switches the cover from the button state and the pointer flag.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;

namespace Kelvara.Ui;

/// <summary>Shows the details of the selected character, weapon or god.</summary>
public class UILoadoutInformationPanel : Element
{
    /// <summary>
    /// TextTop is smaller than PictureHeight, so the scroll views begin over the lower part of the
    /// picture.
    /// </summary>
    const float Edge = 40, PictureHeight = 300, TextTop = 236;

    readonly FigurePicture figure = new(Style.Panel, fadeHeight: 150);
    readonly ChangeSkeletonColor imageColor;
    readonly Picture lockMark = Icon("g_lock", 52, Style.Gold).Hidden();
    readonly ScrollView contentScrollRect, godContentScrollRect;
    readonly Element layoutGroupRectTransform, godLayoutGroupRectTransform;
    readonly Text itemNameText = Value(Style.Subtitle).Wrapped(), descriptionText = Info(), damageInfoText = Info();
    readonly Element statContainer = List(0);
    readonly Text specialEffectHeader = Label("menu.specialEffect", Style.Name), specialEffectDescText = Value(Style.Effect).Wrapped();
    readonly Text godNameText = Value(Style.Subtitle), godDescriptionText = Info(), bonusStatText = Info();
    readonly List<UIResonanceInfo> resonanceInfos = [.. Make(3, () => new UIResonanceInfo())];
    readonly Element body;
    int inputScrollDirection;    // 0: not held

    protected ILoadoutInfo? loadoutInfo;

    public UILoadoutInformationPanel(float width)
    {
        // Edge is taken off both sides: a width of 460 leaves 380 for the text.
        float textWidth = width - 2 * Edge;
        layoutGroupRectTransform = List(12, itemNameText, descriptionText, specialEffectHeader, specialEffectDescText, damageInfoText, statContainer)
            .Width(textWidth);
        godLayoutGroupRectTransform = List(12, godNameText, godDescriptionText, Label("menu.godBonus", Style.Name),
            bonusStatText, Label("general.resonanceLevel", Style.Name), List(10, [.. resonanceInfos])).Width(textWidth);
        contentScrollRect = Widgets.Scroll(layoutGroupRectTransform);
        godContentScrollRect = Widgets.Scroll(godLayoutGroupRectTransform);
        // The tint acts on the picture inside figure, so a locked element greys its image and not
        // its texts.
        imageColor = Object.Add(new ChangeSkeletonColor(backgroundImage));
        body = new KnotPanel(null) { Layout = null }.Stretch().With(
            new Picture(Art.White) { Color = Style.Panel }.Stretch(24, 24, 24, 24).With(figure.Across(Top, PictureHeight)),
            contentScrollRect.Stretch(24, TextTop, 24, 30),
            godContentScrollRect.Stretch(24, TextTop, 24, 30),
            lockMark.Pin(TopRight, 30, 30));
        Add(body);
        HideDetails();
    }

    protected Element Body => body;

    Picture backgroundImage => figure.Picture;
    /// <summary>Whether the element is shown as locked: greyed out, with a padlock.</summary>
    public bool IsLockedShown { get; private set; }

    static Text Info() => Value(Style.Body).Wrapped();

    /// <summary>Shows a slot's element, marked as locked if <paramref name="isLockedInfo"/> is true.</summary>
    public void SetData(UISlotButton? slot, bool isLockedInfo)
    {
        // After an unlock the same element is shown again, without the lock marks.
        if (slot?.GetSlotData() is ILoadoutInfo info && (info != loadoutInfo || isLockedInfo != IsLockedShown)) SetData(info, isLockedInfo);
    }

    /// <summary>
    /// Redraws without comparing against the current element. HideDetails has to run before
    /// ShowDetails, because ShowDetails turns on the one scroll view that fits the element and
    /// HideDetails turns off both.
    /// </summary>
    public void SetData(ILoadoutInfo info, bool isLockedInfo)
    {
        loadoutInfo = info;
        IsLockedShown = isLockedInfo;
        LoadImages(info);
        HideDetails();
        ShowDetails(info);
        // Both views are reset, so a new element does not open at the place where the last one was
        // scrolled to.
        contentScrollRect.Position = godContentScrollRect.Position = 1;
        lockMark.Visible = isLockedInfo;
        if (isLockedInfo) imageColor.ApplyGrayTintColor();
        else imageColor.ApplyNormalColor();
    }

    /// <summary>
    /// Starts the body 90 units aside and transparent. The fade ends after 0.25 s and the slide
    /// after 0.35 s, so the body is opaque before it comes to rest.
    /// </summary>
    public void PlayAnimation()
    {
        body.AnchoredPosition = new(90, 0);
        body.MoveX(0, 0.35f).Ease(Ease.OutCubic).Unscaled();
        body.Alpha = 0;
        body.FadeTo(1, 0.25f).Unscaled();
    }

    /// <summary>
    /// With loadoutInfo null, the next slot passes the comparison in SetData even if it holds the
    /// same element, and a locale change redraws nothing.
    /// </summary>
    public virtual void ClearData()
    {
        HideDetails();
        loadoutInfo = null;
        backgroundImage.Sprite = null;
    }

    /// <summary>
    /// Keeps just the direction, which OnFrame applies while the input is held: an axis of 0.4
    /// gives 1, -0.7 gives -1, and a context that is not performed gives 0.
    /// </summary>
    public virtual void PerformedVerticalScrollingActionProcess(InputContext context) =>
        inputScrollDirection = context.IsPerformed ? MathF.Sign(context.Axis) : 0;

    /// <summary>
    /// Calls the overload that does not compare, because the element and lock flag are unchanged
    /// here and the slot overload would skip the redraw.
    /// </summary>
    public void SelectedLocaleChangedProcess()
    {
        if (loadoutInfo != null) SetData(loadoutInfo, IsLockedShown);
    }

    /// <summary>
    /// Sets the velocity anew each frame instead of adding to it, so holding the input scrolls at a
    /// steady speed. With a sensitivity of 30 and direction -1 it is -3000.
    /// </summary>
    protected override void OnFrame()
    {
        if (inputScrollDirection == 0) return;
        foreach (var view in (ReadOnlySpan<ScrollView>)[contentScrollRect, godContentScrollRect])
            if (view.Visible) view.Velocity = new(0, view.Sensitivity * inputScrollDirection * 100);
    }

    /// <summary>
    /// The release may arrive while the panel is disabled. Without this reset the panel would go on
    /// scrolling once it is enabled again.
    /// </summary>
    protected override void OnDisable() => inputScrollDirection = 0;

    protected virtual void LoadImages(ILoadoutInfo info)
    {
        // An empty path clears the sprite, so the previous element's picture does not stay behind.
        backgroundImage.Sprite = info.LoadoutImagePath.Length > 0 ? Sprite.Get(info.LoadoutImagePath) : null;
        figure.Offset = new(info.LoadoutImageOffset.X, info.LoadoutImageOffset.Y);
        // The value depends on the kind of element. Weapons have no case of their own and take the
        // default of 0.19.
        figure.Skipped = info switch
        {
            PlayerCharacterConfigSO => 0.12f,
            GodsTrailsSO => 0.25f,
            _ => 0.19f,
        };
        backgroundImage.Scale = new(info.LoadoutImageSizeMultiplier);
    }

    /// <summary>
    /// Moves and scales the picture itself, using X and Y of the offset, whereas the base
    /// LoadImages passes its offset to figure.
    /// </summary>
    protected static void Place(Picture picture, string name, Vector3 offset, float scale)
    {
        picture.Sprite = name.Length > 0 ? Sprite.Get(name) : null;
        picture.AnchoredPosition = new(offset.X, offset.Y);
        picture.Scale = new(scale);
    }

    void ShowDetails(ILoadoutInfo info)
    {
        var components = new UINormalInfoComponents
        {
            NameText = itemNameText,
            DescriptionText = descriptionText,
            StatContainer = statContainer,
            SpecialEffectHeader = specialEffectHeader,
            SpecialEffectDescText = specialEffectDescText,
        };
        switch (info)
        {
            case PlayerCharacterConfigSO character:
                UserInterfaceInfoCreator.UpdateCharacterInfoUI(character, components);
                break;
            case BaseItemConfigSO item:
                UserInterfaceInfoCreator.UpdateItemOrWeaponInfoUI(item, components, new() { DamageInfoText = damageInfoText });
                break;
            case GodsTrailsSO god:
                UserInterfaceInfoCreator.UpdateGodsTrailsInfoUI(god, new()
                {
                    NameText = godNameText,
                    BonusStatText = bonusStatText,
                    ResonanceInfos = resonanceInfos,
                });
                // The components passed above hold no description text, so it is written here.
                godDescriptionText.Value = god.LoadoutDescriptionText;
                break;
        }

        contentScrollRect.Visible = info is not GodsTrailsSO;
        godContentScrollRect.Visible = info is GodsTrailsSO;
    }

    /// <summary>
    /// Hides the parts one by one as well as both views. Nothing in this class shows the single
    /// parts again, so a part reappears only if UserInterfaceInfoCreator turns it on.
    /// </summary>
    void HideDetails()
    {
        contentScrollRect.Visible = godContentScrollRect.Visible = false;
        descriptionText.Visible = damageInfoText.Visible = statContainer.Visible = specialEffectHeader.Visible = specialEffectDescText.Visible = false;
        foreach (var row in statContainer.Object.Children) row.Active = false;    // back to the pool
    }
}

/// <summary>The information panel as a clickable card. It shows a cover picture, and the details while it is selected or hovered.</summary>
public sealed class UILoadoutInformationButton : UILoadoutInformationPanel, IPointerDown, IPointerUp
{
    readonly FramedButton button = new(Art.White) { Color = Color.White.Fade(0), Holdable = true };
    readonly Element coverImageObject;
    readonly Picture coverImage = new() { PreserveAspect = true };
    readonly Text coverName = Value(Style.Heading);
    bool isPointerPressing;
    Routine? coverShow;

    public UILoadoutInformationButton(float width) : base(width)
    {
        coverImageObject = new Element { Clips = true }.Stretch(12, 12, 12, 12).With(coverImage.Stretch(),
            new Picture("fade_up") { Color = Style.Ink.Fade(0.95f) }.Across(Bottom, 150), coverName.Aligned(TextAlign.Centre).Across(Bottom, 60, 14));
        // The cover belongs to the body, so it slides and fades with PlayAnimation. The
        // transparent button is added to the card itself and stays in place.
        Body.Add(coverImageObject);
        Add(button.Stretch());
    }

    public float coverImageDisplayDelay { get; init; } = 0.09f;
    public MultiTargetButton Button => button;

    public event Action? OnSubmitted;

    public override void ClearData()
    {
        base.ClearData();
        coverImage.Sprite = null;
    }

    /// <summary>
    /// A press counts only on the selected card, but a release passes in any state. Otherwise a
    /// card that lost the selection while the input was held would keep scrolling.
    /// </summary>
    public override void PerformedVerticalScrollingActionProcess(InputContext context)
    {
        if (button.CurrentState == MultiTargetButton.ButtonState.Selected || !context.IsPerformed) base.PerformedVerticalScrollingActionProcess(context);
    }

    public void OnPointerDown(UiEvent e)
    {
        isPointerPressing = true;
        UpdateCover();
    }

    public void OnPointerUp(UiEvent e)
    {
        isPointerPressing = false;
        UpdateCover();
    }

    /// <summary>
    /// Shows the cover at once, since UpdateCover starts no routine while the card is inactive.
    /// </summary>
    protected override void OnEnable()
    {
        button.OnButtonStateChange += OnStateChange;
        button.OnClick += Submit;
        button.OnLongPress += SelectButton;
        coverImageObject.Visible = true;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // The pointer may be released while the card is disabled, which would leave the flag set
        // and the cover hidden.
        isPointerPressing = false;
        button.OnButtonStateChange -= OnStateChange;
        button.OnClick -= Submit;
        button.OnLongPress -= SelectButton;
    }

    protected override void LoadImages(ILoadoutInfo info)
    {
        base.LoadImages(info);
        Place(coverImage, info.LoadoutImagePath, info.LoadoutCoverImageOffset, info.LoadoutCoverImageSizeMultiplier);
        coverName.Value = info.LoadoutHeader;
    }

    void Submit() => OnSubmitted?.Invoke();
    /// <summary>
    /// A long press selects the card, so the details stay open after the pointer is released.
    /// </summary>
    void SelectButton() => Canvas?.Events.Select(button);
    void OnStateChange(MultiTargetButton.ButtonState before, MultiTargetButton.ButtonState now) => UpdateCover();

    /// <summary>
    /// Stops a pending ShowCover first, or it could put the cover back over details that have just
    /// been opened.
    /// </summary>
    void UpdateCover()
    {
        coverShow?.Stop();
        if (isPointerPressing
            || button.CurrentState is MultiTargetButton.ButtonState.Selected or MultiTargetButton.ButtonState.Highlighted)
        {
            coverImageObject.Visible = false;
        }
        else if (Object.ActiveInHierarchy)
        {
            coverShow = Run(ShowCover());
        }
    }

    /// <summary>
    /// The short delay lets the button pass through another state, for example from highlighted to
    /// selected, without the cover flashing up. It counts real time, so it does not depend on the
    /// game's time scale.
    /// </summary>
    IEnumerator<Wait> ShowCover()
    {
        yield return Wait.RealSeconds(coverImageDisplayDelay);
        coverImageObject.Visible = true;
    }
}
