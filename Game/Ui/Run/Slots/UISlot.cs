using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;

namespace Kelvara.Ui;

/// <summary>A square slot that shows the icon of an item, weapon, augment, god or character.</summary>
public class UISlot : UIBehaviourCanvasGroup
{
    const float UsualSize = 88;
    static readonly Color blank = Style.Black;

    protected readonly Picture _frame, _background, _displayImage;
    readonly Picture rim;    // a border for portraits, which cover the frame
    protected readonly Element _lockObject;
    readonly Text _amountText;
    protected readonly Element _amountObject;
    readonly Element _infoLeftPanelRect = new Element { Floats = true }.Size(1, 1).Pin(Left, -10);
    readonly Element _infoRightPanelRect = new Element { Floats = true }.Size(1, 1).Pin(Right, -10);
    UISlotElixirVFX? _statBoosterVFX;
    bool _isLock;

    protected ISlotInfo? _slotData;

    public UISlot(float size = UsualSize)
    {
        this.Size(size, size);
        float edge = size * 0.1f;
        _amountText = Value(Style.Number);
        _amountObject = new Picture(Art.Row)
        {
            Color = Style.Ink.Fade(0.85f),
            Layout = new LineLayout(Axis.Horizontal, spacing: 0) { Padding = new(7, 0, 7, 0) }
        }.With(_amountText).Pin(BottomRight, 2, 2).Hidden();
        Add(_frame = new Picture(Art.Slot).Stretch(),
            _background = new Picture { Color = blank }.Stretch(),
            _displayImage = new Picture { Alpha = 0, PreserveAspect = true }.Stretch(edge, edge, edge, edge),
            rim = new Picture(Art.Select) { Color = Style.Stone, BorderScale = 0.5f }.Stretch(-1, -1, -1, -1).Hidden(),
            _amountObject,
            _lockObject = new Element().With(Icon("g_lock", size * 0.45f, Style.Gold)).Stretch().Hidden(),
            _infoLeftPanelRect, _infoRightPanelRect);
    }

    /// <summary>If true, the amount is shown even when it is 1.</summary>
    public bool IsShowAmountOnSingleItem { get; init; }

    /// <summary>If true, the margins of picture and background depend on the kind of content.</summary>
    public bool AutoResize { get; init; } = true;

    public virtual bool IsLock
    {
        get => _isLock;
        set
        {
            _lockObject.Visible = value;
            _isLock = value;
        }
    }

    public ISlotInfo? GetSlotData() => _slotData;

    public virtual void SetSlotData(ISlotInfo? data)
    {
        ClearSlot();
        if (data == null)
        {
            Log.Warning("Not data to assign.");
            return;
        }

        if (data is WeaponConfigSO)
        {
            var abilities = GameCore.AbilityManager;
            SetWeaponSlotData(data, abilities.ActiveAbility.Count == 0 ? -1 : abilities.ActiveAugment.Count);
            return;
        }

        Fill(data, data.SlotDisplayImage);
        // Only the player's own character shows the elixir's glow.
        var player = GameCore.PlayerData;
        if (player.StatBoosterItem is { } booster && ReferenceEquals(data, player.GetCharacterConfig())) ShowElixir(booster);
    }

    /// <summary>Shows the data with an amount. Prefix and suffix surround the number, as in "x3".</summary>
    public virtual void SetSlotDataWithAmount(ISlotInfo? data, int amount, string? prefix, string? suffix)
    {
        if (data == null)
        {
            Log.Warning("Not data to assign.");
            ClearSlot();
            return;
        }

        SetSlotData(data);
        _amountText.Value = $"{prefix}{amount}{suffix}";
        _amountObject.Visible = amount > 1 || IsShowAmountOnSingleItem;
    }

    /// <summary>Shows a weapon's icon for a number of augments. Level -1 shows its plain icon.</summary>
    public void SetWeaponSlotData(ISlotInfo? data, int level)
    {
        if (data is not WeaponConfigSO weapon) return;
        bool hasIcon = level >= 0 && level < weapon.WeaponLevelIconNames.Count;
        Fill(weapon, hasIcon ? weapon.GetSprite(level) : weapon.SlotDisplayImage);
    }

    public void ClearSlot()
    {
        _displayImage.Alpha = 0;
        _background.Sprite = null;
        _background.Color = blank;
        _slotData = null;
        _amountObject.Visible = rim.Visible = false;
        _statBoosterVFX?.ClearElixir();
    }

    void Fill(ISlotInfo data, string? picture)
    {
        _slotData = data;
        _displayImage.Alpha = 1;
        _displayImage.Sprite = SpriteOf(picture);
        // The background sprites already have their tier's colour.
        _background.Sprite = SpriteOf(data.SlotBackground);
        _background.Color = Color.White;
        rim.Visible = data is PlayerCharacterConfigSO;
        AdjustImageSize(data);
        _amountObject.Visible = false;
    }

    protected static Sprite? SpriteOf(string? name) => name == null ? null : Sprite.Get(name);

    void ShowElixir(ItemConfigSO booster)
    {
        if (_displayImage.Sprite is not { } sprite) return;
        if (_statBoosterVFX == null)
        {
            Add(_statBoosterVFX = new UISlotElixirVFX().Stretch(5, 5, 5, 5));
            _statBoosterVFX.Object.SiblingIndex = _displayImage.Object.SiblingIndex + 1;
        }

        int rank = booster.Tier is >= ItemTier.TIER_ONE and <= ItemTier.TIER_FOUR ? (int)booster.Tier : 0;
        _statBoosterVFX.SetElixir(sprite, booster.StatBoosterColor, rank);
    }

    // ---- layout ----

    /// <summary>Returns the anchor for a tooltip, on the side with more room.</summary>
    public Element GetInfoPanelRectTransform() => IsOnLeftHalf(this) ? _infoRightPanelRect : _infoLeftPanelRect;

    internal static bool IsOnLeftHalf(Element e) => e.Canvas is not { } canvas || e.CanvasCentre.X < canvas.Size.X / 2;

    public void AdjustObjectSize(float width, float height) => this.Size(width, height);

    public void AdjustImageSize(ISlotInfo? data)
    {
        if (!AutoResize) return;
        if (data == null)
        {
            Log.Warning("Doesn't have data to adjust the image size.");
            return;
        }

        SetRectOffsetFromBorder(_displayImage, data is PlayerCharacterConfigSO or GodsTrailsSO ? 3 : 10);
        SetRectOffsetFromBorder(_background, 5);
    }

    public static void SetRectOffsetFromBorder(Element rect, float offset)
    {
        rect.OffsetMin = new(offset);
        rect.OffsetMax = new(-offset);
    }
}

/// <summary>The glow of the elixir that a character carries. Stronger ones glow more.</summary>
public sealed class UISlotElixirVFX : Element
{
    readonly Picture vfx_lv1, vfx_lv3, vfx_lv4;

    public UISlotElixirVFX()
    {
        Add(vfx_lv1 = new Picture("fade_up") { Alpha = 0.5f }.Stretch().Hidden(),
            vfx_lv3 = new Picture { Alpha = 0.12f, PreserveAspect = true }.Stretch().Hidden(),
            vfx_lv4 = new Picture("glow") { Alpha = 0.7f }.Stretch().Hidden());
        Visible = false;
    }

    public void SetElixir(Sprite sprite, Color colour, int rank)
    {
        if (rank == 4) Show(vfx_lv4, colour);
        if (rank is 3 or 4)
        {
            vfx_lv3.Sprite = sprite;
            Show(vfx_lv3, colour);
        }

        Show(vfx_lv1, colour);
        Visible = true;
    }

    public void ClearElixir() => vfx_lv1.Visible = vfx_lv3.Visible = vfx_lv4.Visible = Visible = false;

    static void Show(Picture glow, Color colour)
    {
        glow.Color = colour;
        glow.Visible = true;
    }
}
