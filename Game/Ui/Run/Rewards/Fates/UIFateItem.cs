using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Persistence;
using Kelvara.Presentation;

namespace Kelvara.Ui;

/// <summary>The card that offers one fate. A locked card keeps its fate through rerolls and later level-ups.</summary>
public sealed class UIFateItem : UIBehaviourCanvasGroup, IConvertibleDTO<FateItemDTO>
{
    public const float CardWidth = 440, CardHeight = 740;

    const float HiddenScale = 0.8f, ScaleSeconds = 0.25f;
    const float PictureHeight = 400, EmblemSize = 108, Edge = 10;

    readonly Text godLevelText = Value(Style.Strong), levelOneText = Value(Style.Flavour), godNameText = Value(Style.Number);
    readonly Text godBonusText = Value(Style.Detail);
    readonly Text fateNameText = Value(Style.Heading).Aligned(TextAlign.Centre);
    readonly Text descriptionText = Value(Style.Offer).Wrapped().Aligned(TextAlign.Centre);
    readonly FigurePicture godPicture = new(Style.CardFace, fadeHeight: 130) { Skipped = 0.1f };
    readonly Picture godFrameImage = new Picture("ring").Stretch(), emblem = Icon("g_rune", 62), emblemPlate = new Picture("orb").Stretch(6, 6, 6, 6);
    readonly Picture glowGodIcon = new Picture("glow", 260, 260) { Color = Style.Flame }.Pin(Centre).Hidden();
    readonly Picture rim = new Picture(Art.CardRim) { Floats = true }.Stretch();
    readonly Picture lockFrame = new Picture(Art.CardHot) { Color = Style.Gold, Floats = true }.Stretch(-4, -4, -4, -4).Hidden();
    readonly Picture glowEffect = new Picture(Art.CardHot) { Floats = true }.Stretch().Hidden();
    readonly Element godLevelTransform, levelOneToggle;
    readonly Picture godNamePlate = new(Art.Row) { Layout = new LineLayout(Axis.Horizontal, spacing: 0) { Padding = new(16, 3, 16, 3) } };
    readonly Element ownGodMark = new Picture(Art.ButtonGold)
    {
        Layout = new LineLayout(Axis.Horizontal, spacing: 0) { Padding = new(18, 0, 18, 4) },
    }.Height(46).With(Label("general.yourGod", Style.Strong)).Hidden();
    readonly FramedButton fateButton;
    readonly UICardLock lockToggle;
    FateDetails? fateDetail;
    bool isLock, isGlow;

    public UIFateItem()
    {
        godLevelTransform = new Picture(Art.ButtonDark).Size(52, 52).With(godLevelText.Pin(Centre, 0, 2)).Pin(TopLeft, 22, 22);
        levelOneToggle = Row(6, levelOneText);
        var face = new Picture(Art.White) { Color = Style.CardFace }.Stretch(Edge, Edge, Edge, Edge);
        var medal = Layered(glowGodIcon, emblemPlate, godFrameImage, emblem.Pin(Centre)).Size(EmblemSize, EmblemSize);
        var words = List(2, fateNameText, descriptionText.Grow()).Stretch(28, PictureHeight + 14, 28, 122);
        var origin = new Element(new LineLayout(Axis.Horizontal, spacing: 12) { Spread = Spread.Start }, godNamePlate.With(godNameText), godBonusText.Grow());
        fateButton = new FramedButton(Art.Card, Choose).With(
            face.With(godPicture.Across(Top, PictureHeight)),
            rim,
            glowEffect,
            lockFrame,
            godLevelTransform,
            ownGodMark.Pin(TopRight, 22, 24),
            medal.Pin(Top, 0, PictureHeight - EmblemSize + 14),
            words,
            origin.Size(CardWidth - 56, 48).Pin(BottomLeft, 28, 68),
            levelOneToggle.Pin(BottomLeft, 30, 32));
        fateButton.SelectionFrame!.Object.SiblingIndex = int.MaxValue;
        lockToggle = new(fateButton, OnLockToggleValueChanged);
        Add(fateButton.Stretch(), lockToggle.Pin(BottomRight, 20, 18));
        StartHidden();
    }

    public event Action<UIFateItem>? OnClickFateItem;

    public bool IsLock => isLock;
    public FateDetails? FateDetail => fateDetail;
    public MultiTargetButton Button => fateButton;

    // ---- showing and hiding ----

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        SetActiveGlowState(isGlow);
        if (!isLock) PlayFateItemAnimation(isShow: true);
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        SetActiveGlowState(false);
        if (!isLock) PlayFateItemAnimation(isShow: false);
    }

    public void PlayFateItemAnimation(bool isShow)
    {
        if (isShow) Scale = new(HiddenScale);
        this.ScaleTo(isShow ? 1 : HiddenScale, ScaleSeconds).Ease(Ease.InOutBack).Unscaled().Late();
    }

    // ---- the fate ----

    public void SetDisplayData(FateDetails fate)
    {
        fateDetail = fate;
        var type = FateTools.GetFateTypeById(fate.Id);
        if (FateTools.GetGodTrailDataByGodType(type) is { } god)
        {
            godPicture.Picture.Sprite = Sprite.Get(god.LoadoutImagePath);
            fateNameText.Color = rim.Color = god.PrimaryColor;
            godNamePlate.Color = emblemPlate.Color = god.SecondaryColor;
            godNameText.Value = god.GodName;
            godBonusText.Value = UserInterfaceInfoCreator.WriteGodBonus(god, FateManager.BonusShareOf(type));
        }
        emblem.Sprite = FateSigns.Of(fate.Id);

        bool isUpgrade = fate.Level != 0, isOfOwnGod = type == GodTrailsManager.GodActiveType;
        fateNameText.Value = fate.LocalizedName;
        godLevelText.Value = isUpgrade ? "II" : "I";
        levelOneText.Value = LocalizeManager.Get("general.level").Fill("value", godLevelText.Value);
        godLevelTransform.Visible = true;
        levelOneToggle.Visible = !fate.Repeatable;
        var lines = fate.LocalizedDescription;
        int line = isUpgrade ? 1 : 0;
        descriptionText.Value = line < lines.Count ? Tools.ApplyDescriptionColors(lines[line]) : "";
        isGlow = !isUpgrade && isOfOwnGod && !fate.Repeatable;
        SetActiveGlowState(isGlow);
        SetFrameGodSprite(type);
    }

    /// <summary>The run's own god has a golden ring.</summary>
    public void SetFrameGodSprite(GodType god) => godFrameImage.Color = god == GodTrailsManager.GodActiveType ? Color.White : Style.Ash;

    /// <summary>Marks a fate that counts for the god skill.</summary>
    public void SetActiveGlowState(bool on) => glowGodIcon.Visible = glowEffect.Visible = ownGodMark.Visible = on;

    public void UpdateOnLocaleChanged()
    {
        if (fateDetail != null) SetDisplayData(fateDetail);
    }

    public void ClearData()
    {
        fateDetail = null;
        SetLock(false);
    }

    // ---- the lock ----

    public void SetLock(bool on) => lockToggle.Set(on);
    public void EnableUIAction() => lockToggle.EnableUIAction();
    public void DisableUIAction() => lockToggle.DisableUIAction();

    void OnLockToggleValueChanged(bool on) => isLock = lockFrame.Visible = on;

    // ---- saving and loading ----

    public FateItemDTO ToDTO() => new() { FateDetail = fateDetail!, IsLock = isLock };

    public void FromDTO(FateItemDTO data)
    {
        if (data.FateDetail is not { Id: { } id } || FateTools.GetFateDetailById(id) is not { } known)
        {
            Log.Error($"[UIFateItem] Cannot bring back the locked fate '{data.FateDetail?.Id}'.");
            return;
        }

        // The save holds neither the god nor the level of an offer, so both are derived here.
        var fate = known.DeepClone();
        fate.Type = FateTools.GetFateTypeById(id);
        fate.Level = FateManager.GetFateActive.GetValueOrDefault(fate.Type)?.Exists(owned => owned.Id == id) == true ? 1 : 0;
        SetDisplayData(fate);
        SetLock(data.IsLock);
    }

    // ---- the button ----

    public void ForceSelectButton() => Canvas?.Events.Select(fateButton);

    void Choose() => OnClickFateItem?.Invoke(this);
}
