using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The base of health bars.</summary>
public abstract class BaseUIHealthBar : BaseUIFloatValue
{
    public virtual void SetHealth(float health) => Value = health;
    public virtual void SetMinHealth(float minHealth) => MinValue = minHealth;
    public virtual void SetMaxHealth(float maxHealth) => MaxValue = maxHealth;
}

/// <summary>The bar that shows the experience towards the next level.</summary>
public sealed class UILevelExp : BaseUIFloatValue
{
    public UILevelExp()
    {
        var fill = new Picture("fill") { Color = Style.Gold, FillMode = FillMode.Right, Fill = 0 }.Stretch(4, 3, 4, 3);
        Add(new Picture(Art.ThinBar).Stretch(), fill);
        Object.Add(new UIValueImageFillVisual(fill));
    }

    public void SetExp(int exp) => Value = exp;
}

/// <summary>The level, on a small plate.</summary>
public sealed class UILevelTotal : BaseUIFloatValue
{
    readonly UIDoPunchScaleVisual punch;

    public UILevelTotal()
    {
        this.Size(52, 46);
        var number = Value(Style.Strong).Aligned(TextAlign.Centre);
        Add(new Picture(Art.ButtonDark).Stretch(), number.Pin(Centre, 0, 3));
        Object.Add(new UIValueTextVisual(number));
        punch = Object.Add(new UIDoPunchScaleVisual(this) { _punchStrength = 0.6f, _punchDuration = 0.5f });
    }

    public void SetLevel(int level)
    {
        if (IsInit && level > Value && Object.ActiveInHierarchy) punch.DoPunch();
        Value = level;
    }
}

/// <summary>Shows level and experience, and updates them whenever the player data refreshes.</summary>
public sealed class UILevelBar : Element
{
    PlayerData? data;
    int level = -1;

    public UILevelExp UILevelExp { get; set; } = new();
    public UILevelTotal UILevelTotal { get; set; } = new();

    protected override void OnEnable()
    {
        if (!CoreGameManager.hasInstance) return;
        data = GameCore.PlayerData;
        data.OnRefresh += Refresh;
        Refresh();
    }

    protected override void OnDisable() { if (data != null) data.OnRefresh -= Refresh; }

    void Refresh()
    {
        if (data!.CurrentLevel != level)
        {
            level = data.CurrentLevel;
            if (!UILevelTotal.IsInit) UILevelTotal.InitValue(level, 0, int.MaxValue);
            UILevelTotal.SetLevel(level);
            UILevelExp.InitValue(0, 0, data.GetMaxExp());
        }

        UILevelExp.Value = data.CurrentExp;
    }
}

/// <summary>Shows how many revivals the player has left. It is hidden when there are none.</summary>
public sealed class UIPlayerRevivals : BaseUIFloatValue
{
    public UIPlayerRevivals()
    {
        Layout = new LineLayout(Axis.Horizontal, spacing: 4);
        var number = Value(Style.Strong);
        Add(Icon("GameInfo_Revivals", 40), number);
        Object.Add(new UIValueTextVisual(number));
        Alpha = 0;
    }

    public void UpdatePlayerRevivals()
    {
        float revivals = GameCore.PlayerData.GetFinalStatByType(CharacterStatType.REVIVALS, isClamped: true);
        if (revivals > 0) InitValue(revivals, 0, float.MaxValue);
        Alpha = revivals > 0 ? 1 : 0;
    }

    protected override void OnEnable() => ActionManager.OnPlayerDataStatChange += UpdateOnRevivals;
    protected override void OnDisable() => ActionManager.OnPlayerDataStatChange -= UpdateOnRevivals;

    void UpdateOnRevivals(CharacterStatType type)
    {
        if (type == CharacterStatType.REVIVALS) UpdatePlayerRevivals();
    }
}
