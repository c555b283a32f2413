using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The icon of one status effect on the player, with its remaining time.</summary>
public sealed class UIIconStatus : Element
{
    const float PopSeconds = 0.25f;

    readonly Picture icon = new Picture { Color = Style.Stone, PreserveAspect = true }.Stretch(4, 4, 4, 4);
    readonly Picture imageFill = new Picture { FillMode = FillMode.Radial, Clockwise = false }.Stretch(4, 4, 4, 4);
    float duration;

    public UIIconStatus()
    {
        this.Size(56, 56);
        Add(new Picture(Art.Slot).Stretch(), icon, imageFill);
    }

    /// <summary>The id of the status effect. It is empty once the icon is removed.</summary>
    public string StatusID { get; private set; } = "";
    public bool IsComplete { get; private set; }

    public void Initialize(Sprite? iconSprite, string statusId, float duration)
    {
        this.StopTweens();
        imageFill.StopTweens();
        icon.Sprite = imageFill.Sprite = iconSprite;
        StatusID = statusId;
        IsComplete = false;
        this.duration = duration;
        Scale = new(0.5f);
        Visible = true;
        this.ScaleTo(1, PopSeconds).Ease(Ease.InOutBack).Unscaled().Late();
        FillImageCoolDown();
    }

    /// <summary>Restarts the timer, with a new duration if one is given.</summary>
    public void ResetStatus(float? seconds = null)
    {
        duration = seconds ?? duration;
        FillImageCoolDown();
    }

    public void PopStatus()
    {
        imageFill.StopTweens();
        StatusID = "";
        IsComplete = true;
        if (!Visible) return;
        Scale = new(1.2f);
        this.ScaleTo(0.5f, PopSeconds).Ease(Ease.InOutBack).Unscaled().Late().Then(() => Visible = false);
    }

    void FillImageCoolDown()
    {
        imageFill.Fill = 1;
        imageFill.FillTo(0, duration).Ease(Ease.Linear).Then(PopStatus);
    }
}

/// <summary>The row of icons for the player's status effects and buffs.</summary>
public sealed class UIPlayerStatus : Element
{
    const string KEY_UI_ICON_STATUS = "UI_IconStatus";

    readonly Func<UIIconStatus> uiIconStatusTemplate = static () => new();
    readonly PoolingObject _poolingObject = new();

    public UIPlayerStatus() => Layout = new LineLayout(Axis.Horizontal, spacing: 8);

    /// <summary>Adds an icon if the effect's definition asks for one.</summary>
    public void ApplyUIStatus(BaseStatusEffectSO effectSO)
    {
        if (effectSO.IsConditionUIStatus()) AddIcon(effectSO.GetSprite(), effectSO.StatusID, effectSO.Duration);
    }

    /// <summary>Restarts the timer of an existing icon. Adds a new icon if there is none or if overwrite is false.</summary>
    public void ApplyUIStatus(string statusId, Sprite? sprite, float duration, bool overwrite)
    {
        var icon = Find(statusId);
        icon?.ResetStatus(duration);    // Several fates give the same buff, but not for the same time.
        if (icon == null || !overwrite) AddIcon(sprite, statusId, duration);
    }

    public bool ResetUIStatus(string statusId)
    {
        var icon = Find(statusId);
        icon?.ResetStatus();
        return icon != null;
    }

    public bool PopUIStatus(string statusId)
    {
        var icon = Find(statusId);
        icon?.PopStatus();
        return icon != null;
    }

    public void InActiveUIStatus()
    {
        foreach (var icon in Icons) icon.PopStatus();
    }

    public void ClearData() => _poolingObject.ClearPool<UIIconStatus>(KEY_UI_ICON_STATUS);

    protected override void OnDisable() => ClearData();

    IReadOnlyList<UIIconStatus> Icons => _poolingObject.GetPoolingObjects<UIIconStatus>(KEY_UI_ICON_STATUS);

    void AddIcon(Sprite? sprite, string statusId, float duration)
    {
        var icon = _poolingObject.GetPoolingObject(uiIconStatusTemplate, KEY_UI_ICON_STATUS);
        Add(icon);
        icon.Initialize(sprite, statusId, duration);
    }

    UIIconStatus? Find(string statusId)
    {
        if (statusId.Length == 0) return null;
        foreach (var icon in Icons) if (icon.StatusID == statusId) return icon;
        return null;
    }
}
