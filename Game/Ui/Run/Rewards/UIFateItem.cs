using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Persistence;
using Kelvara.Presentation;

namespace Kelvara.Ui;

/// <summary>Offers one fate of a god. Locked, it stays through the next deals.</summary>
public sealed class UIFateItem : UIBehaviourCanvasGroup, IConvertibleDTO<FateItemDTO>
{
    const float HiddenScale = 0.8f, ScaleSeconds = 0.25f;

    readonly Text godLevelText = Value(Style.Number), levelOneText = Value(Style.Small);
    readonly Text fateNameText = Value(Style.Name).Wrapped().Aligned(TextAlign.Centre), godNameText = Value(Style.Number);
    readonly Text descriptionText = Value(Style.Body).Wrapped().Aligned(TextAlign.Centre);
    readonly Picture godFrameImage = new Picture("ring").Stretch(), godIconImage = new Picture { FillMode = FillMode.Disc }.Stretch(7, 7, 7, 7);
    readonly Picture glowGodIcon = new Picture("glow", 230, 230).Pin(Centre).Hidden(), lockFrame = new Picture(Art.CardHot) { Color = Style.Gold }.Stretch().Hidden();
    readonly Picture glowEffect = new Picture(Art.CardHot).Stretch().Hidden();
    readonly Element godLevelTransform, levelOneToggle;
    readonly Picture godNamePlate = new(Art.Row) { Layout = new LineLayout(Axis.Horizontal, spacing: 0) { Padding = new(16, 3, 16, 3) } };
    readonly FramedButton fateButton;
    readonly UICardLock lockToggle;
    FateDetails? fateDetail;
    bool isLock, isGlow;

    public UIFateItem()
    {
        godLevelTransform = new Picture(Art.Row) { Color = Style.Violet }.Size(44, 32).With(godLevelText.Pin(Centre, 0, 1)).Pin(Bottom, 0, -10);
        levelOneToggle = Row(6, Label("general.level", Style.Small), levelOneText);
        fateButton = new FramedButton(Art.Card, Choose) { Layout = new LineLayout(Axis.Vertical, spacing: 10) { Padding = new(24, 26, 24, 76), Spread = Spread.Start } };
        fateButton.Add(new Element(null, glowGodIcon, godIconImage, godFrameImage, godLevelTransform).Size(120, 120),
            Gap(4), fateNameText.Width(262), Row(12, godNamePlate.With(godNameText), levelOneToggle), descriptionText.Width(262));
        lockToggle = new(fateButton, OnLockToggleValueChanged);
        Add(fateButton.Stretch(), glowEffect, lockFrame, lockToggle.Pin(BottomRight, 16, 16));
        StartHidden();
    }

    public event Action<UIFateItem>? OnClickFateItem;

    public bool IsLock => isLock;
    public FateDetails? FateDetail => fateDetail;
    public MultiTargetButton Button => fateButton;

    // ---- life ----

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
            godIconImage.Sprite = Sprite.Get(god.GetSprite());
            fateNameText.Color = god.PrimaryColor;
            (godNameText.Value, godNamePlate.Color) = (god.GodName, god.SecondaryColor);
        }

        bool isUpgrade = fate.Level != 0, isOfOwnGod = type == GodTrailsManager.GodActiveType;
        fateNameText.Value = fate.LocalizedName;
        godLevelText.Value = levelOneText.Value = isUpgrade ? "II" : "I";
        godLevelTransform.Visible = true;
        levelOneToggle.Visible = !fate.Repeatable;
        var lines = fate.LocalizedDescription;
        // The second level only tells the difference: what it changes stands above it, in grey.
        if (isUpgrade && lines.Count > 1) descriptionText.Value = $"<size=85%><color=#8F87A6>{Tools.ApplyDescriptionColors(lines[0])}</color></size>\n{Tools.ApplyDescriptionColors(lines[1])}";
        else if (!isUpgrade && lines.Count > 0) descriptionText.Value = Tools.ApplyDescriptionColors(lines[0]);

        isGlow = !isUpgrade && isOfOwnGod && !fate.Repeatable;
        SetActiveGlowState(isGlow);
        SetFrameGodSprite(type);
    }

    /// <summary>The run's own god has a golden ring.</summary>
    public void SetFrameGodSprite(GodType god) => godFrameImage.Color = god == GodTrailsManager.GodActiveType ? Style.Gold : Style.Ash;

    public void SetActiveGlowState(bool on) => glowGodIcon.Visible = glowEffect.Visible = on;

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

    // ---- the run's record ----

    public FateItemDTO ToDTO() => new() { FateDetail = fateDetail!, IsLock = isLock };

    public void FromDTO(FateItemDTO data)
    {
        if (data.FateDetail is not { Id: { } id } || FateTools.GetFateDetailById(id) is not { } known)
        {
            Log.Error($"[UIFateItem] Cannot bring back the locked fate '{data.FateDetail?.Id}'.");
            return;
        }

        // The record keeps neither god nor level of an offer.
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
