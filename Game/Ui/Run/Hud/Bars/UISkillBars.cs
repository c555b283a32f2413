/*
 * Builds the HUD widgets for the dash and the god skill out of small values that raise events and
 * visuals that listen to them. Callers push numbers in through the setters, and BaseUIFloatValue
 * bounds them and raises the change events that trigger the drawing. The dash button owns its
 * three value widgets, while the god skill button is handed a UIManaBar that it watches and locks
 * but does not add to itself. Lock and mana states come from GodTrailsManager, partly by events
 * and partly by polling. The manager classes at the end wrap one button each.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;

namespace Kelvara.Ui;

/// <summary>The mana for the god's skill.</summary>
public sealed class UIManaBar : BaseUIFloatValue
{
    const float BreathSeconds = 2;

    readonly Element lockImage = new Picture(Art.Row) { Color = Style.Ink }.With(Icon("g_lock", 26, Style.Ash).Pin(Centre)).Stretch(3, 3, 3, 3);
    readonly Picture lockManaValueImage = new Picture("fill") { Color = Style.Violet }.Stretch(4, 4, 4, 4);
    /// <summary>
    /// The mana lock state at the last redraw, compared with the current one in each frame.
    /// </summary>
    bool drawnLocked;

    public UIManaBar()
    {
        var fill = new Picture("fill") { Color = Style.Blue, FillMode = FillMode.Right }.Stretch(4, 4, 4, 4);
        var number = Value(Style.SmallNumber).Aligned(TextAlign.Centre);
        Add(new Picture(Art.ThinBar).Stretch(), fill, lockManaValueImage, number.Pin(Centre), lockImage);
        Object.Add(new UIValueImageFillVisual(fill));
        Object.Add(new UIManaTextVisual(number, this));
        Object.Add(new UIValueMatchVisual(this)
        {
            valueMatchConditions = [new GodTrailManaValueMatchCondition()],
            _OnMatchDoValueVisuals = [new UIDoValueColorImageVisual(fill, new ValueColor<Color>(1, Style.Blue))],
            _OnNotMatchDoValueVisuals = [new UIDoValueColorImageVisual(fill, new ValueColor<Color>(1, Style.Stone))],
        });
        lockImage.Visible = lockManaValueImage.Visible = false;
    }

    public void SetMana(float mana) => Value = mana;
    public void SetMaxMana(float mana) => MaxValue = mana;
    /// <summary>
    /// The picture stands for the locked state, so the flag is inverted.
    /// </summary>
    public void Unlock(bool isUnlock) => lockImage.Visible = !isUnlock;

    /// <summary>Shows that hits give hardly any mana now.</summary>
    public void ManaValueLocked(bool isManaLocked) => lockManaValueImage.Visible = isManaLocked;

    protected override void OnCreate()
    {
        // Sets the alpha from which the looping fade to 0.25 starts.
        lockManaValueImage.Alpha = 0.7f;
        lockManaValueImage.FadeTo(0.25f, BreathSeconds).Ease(Ease.InOutSine).Loop();
    }

    /// <summary>Redraws when the mana lock changes, because it can end by time without a change of the value.</summary>
    protected override void OnFrame()
    {
        if (drawnLocked == GodTrailsManager.IsManaLocked) return;
        // The two flags are known to differ here, so flipping this one makes it equal to the
        // current state.
        drawnLocked = !drawnLocked;
        // Raises OnValueChanged with the unchanged mana, so that the visuals evaluate their
        // conditions again.
        ForceValueUpdate();
    }
}

/// <summary>Shows the cooldown until the next charge as a radial shade.</summary>
public sealed class UISkillCooldown : BaseUIFloatValue
{
    public UISkillCooldown()
    {
        var shade = new Picture("disc") { Color = Style.Ink.Fade(0.78f), FillMode = FillMode.Radial, Fill = 0 }.Stretch();
        Add(shade);
        Object.Add(new UISkillCooldownVisual(shade));
    }

    public void SetCooldown(float duration) => Value = duration;
}

/// <summary>A crystal for each charge, lit when it is ready.</summary>
public sealed class UISkillAmount : BaseUIFloatValue
{
    /// <summary>
    /// The crystals are made once, so MostCrystals also limits how many charges can be drawn. Up to
    /// CrystalsAtFullSize of them use the wider spacing in Draw.
    /// </summary>
    const int MostCrystals = 10, CrystalsAtFullSize = 5;
    const float CrystalSize = 32;

    readonly Picture[] crystals = Make(MostCrystals, static () => Icon("dash_charge", CrystalSize));

    public UISkillAmount()
    {
        Add(crystals);
        this.Size(0, CrystalSize);
        // Both events lead to a full redraw, because the maximum decides the number and places of
        // the crystals and the value decides their colours. Draw ignores its arguments and reads
        // the properties, so running it several times during InitValue does no harm.
        OnValueChanged += Draw;
        OnMaxValueChanged += Draw;
    }

    public void SetSkillAmount(float amount) => Value = amount;

    void Draw(float previousValue, float currentValue)
    {
        // The crystals sit on an arc around the button, closer together when there are many.
        const float radius = 71;
        // Rounds a broken maximum up, so 2.5 gives places for 3. The lower limit of 1 only serves
        // the layout: with a maximum of 0 the visibility test below still hides all crystals.
        int count = Math.Clamp((int)MathF.Ceiling(MaxValue), 1, MostCrystals);
        float step = count <= CrystalsAtFullSize ? 0.44f : 0.33f;
        for (int i = 0; i < crystals.Length; i++)
        {
            // Centres the row on angle 0: three crystals get -0.44, 0 and 0.44 radians, and two
            // get -0.22 and 0.22.
            float angle = (i - (count - 1) / 2f) * step;
            // Subtracting 1 from the cosine puts the arc's middle at offset zero. At 0.44 radians
            // the offset is about (30, -7).
            crystals[i].AnchoredPosition = new Vector2(MathF.Sin(angle), MathF.Cos(angle) - 1) * radius;
            crystals[i].Turn = -float.RadiansToDegrees(angle);
            bool exists = i < MaxValue;
            if (crystals[i].Visible != exists) crystals[i].Visible = exists;
            // With a value of 2 and a maximum of 3, crystals 0 and 1 are white and crystal 2 is
            // stone.
            crystals[i].Color = i < Value ? Color.White : Style.Stone;
        }
    }
}

/// <summary>The skill's icon.</summary>
public sealed class UISkillType : BaseUIFloatValue
{
    public UISkillType()
    {
        var sign = Icon("g_dash", 76);
        Add(sign.Pin(Centre));
        Object.Add(new UISkillTypeVisual(sign, "g_dash"));
    }

    /// <summary>
    /// The type travels as the float value, so once the widget is initialised it must lie within
    /// the bounds, or it is clamped like any other number.
    /// </summary>
    public void SetSkillType(int skillType) => Value = skillType;
}

/// <summary>The base of the round skill buttons, which also show their key.</summary>
public abstract class BaseUISkillBar : Element
{
    protected BaseUISkillBar(float size, Color color)
    {
        this.Size(size, size);
        // Only created here. Each derived class adds it itself, at the place it needs among its
        // other children.
        Button = new MultiTargetButton
        {
            Sprite = "orb",
            Color = color,
            Look = Style.ButtonLook,
            Navigation = UiNavigation.None,
            ClicksWhenPressed = true,    // A dash must not wait for the thumb to rise.
        }.Stretch(Rim, Rim, Rim, Rim);
    }

    protected const float Rim = 12;

    public Button Button { get; }
}

/// <summary>The dash button, with its cooldown and charges.</summary>
public sealed class UISkillBar : BaseUISkillBar
{
    /// <summary>
    /// Within this class the names UISkillType, UISkillCooldown and UISkillAmount mean the
    /// properties below, whose initialisers run before this body. Assigning one of them later does
    /// not replace the child that was added here.
    /// </summary>
    public UISkillBar() : base(150, Style.Teal) =>
        Add(
            Button,
            UISkillType.Stretch(),
            UISkillCooldown.Stretch(Rim, Rim, Rim, Rim),
            new Picture("ring").Stretch(),
            UISkillAmount.Pin(Top, 0, -12),
            new KeyHint("Dash", 48).Pin(Bottom, 0, -22));

    public UISkillCooldown UISkillCooldown { get; set; } = new();
    public UISkillAmount UISkillAmount { get; set; } = new();
    public UISkillType UISkillType { get; set; } = new();
}

/// <summary>The god skill button: the god's portrait in a ring of mana, which glows when the skill is ready.</summary>
public sealed class UISkillBarMana : BaseUISkillBar
{
    /// <summary>
    /// The mana at which the skill counts as affordable, in points and not as a share of the
    /// maximum.
    /// </summary>
    const float SkillCost = 100;

    readonly UIManaBar manaBar;
    readonly Element lockImage = new Picture("chains").Stretch(26, 26, 26, 26).Hidden();
    readonly UISlotButtonGodsTrail godsTrailSlot = new(134) { BlocksPointer = false };

    public UISkillBarMana(UIManaBar manaBar) : base(190, Style.Ink)
    {
        this.manaBar = manaBar;
        godsTrailSlot.Area.Navigation = UiNavigation.None;
        var glow = new Picture("glow") { Color = Style.Rune }.Stretch(-50, -50, -50, -50).Hidden();
        var mana = new Picture("disc") { Color = Style.Blue, FillMode = FillMode.Radial, Fill = 0 }.Stretch(16, 16, 16, 16);
        Add(glow, Button, mana, godsTrailSlot.Pin(Centre), lockImage, AutoMark, new KeyHint("UseSkill", 52).Pin(Bottom, 0, -22));
        Object.Add(new UIValueImageFillVisual(mana, manaBar));
        Object.Add(new UIGodTrialDoPunchScaleVisual(this));
        // Watches the shared mana bar. The clamped share is switched off because a number between
        // 0 and 1 could not reach the cost of 100. Enough mana alone does not light the button:
        // the skill must also be unlocked.
        Object.Add(new UIValueMatchVisual(manaBar)
        {
            useClampValue01 = false,
            valueMatchConditions = [new CompareMatchCondition(SkillCost, MatchMode.GREATER_OR_EQUAL), new GodTrailManaValueMatchCondition()],
            OnMatchValue = _ => ShowReady(GodTrailsManager.IsUnlocked()),
            OnNotMatchValue = () => ShowReady(false),
        });

        void ShowReady(bool isReady)
        {
            // The glow and the disc's colour change only together, so the glow's state tells
            // whether there is anything to do.
            if (glow.Visible == isReady) return;
            glow.Visible = isReady;
            mana.Color = isReady ? Style.Rune : Style.Blue;
        }
    }

    /// <summary>Tells whether the player has the god's skill yet.</summary>
    public event Action<bool>? OnUnlockChanged;

    /// <summary>The mark that is shown while the god skill is used automatically.</summary>
    public Element AutoMark { get; } = new Picture(Art.ButtonDark).With(Icon("g_auto", 32, Style.Flame).Pin(Centre, 0, 2))
        .Size(48, 48).Pin(TopRight, 6, 6).Hidden();

    public void RefreshGodTrail()
    {
        if (GodTrailsManager.GodActive() is { } god) godsTrailSlot.SetSlotData(god);
        else godsTrailSlot.ClearSlot();
        // The unlock state is read again together with the god, so that the portrait and the
        // chains agree.
        CheckGodUnlock();
    }

    public void CheckGodUnlock()
    {
        bool isUnlocked = GodTrailsManager.IsUnlocked();
        Unlock(isUnlocked);
        // The lock is shown in two places, on this button and on the separate mana bar, and both
        // get the same answer.
        manaBar.Unlock(isUnlocked);
    }

    public void Unlock(bool isUnlock)
    {
        lockImage.Visible = !isUnlock;
        // Uses Rendered and leaves Visible alone, so that unlocking does not by itself switch on a
        // mark that was hidden.
        AutoMark.Rendered = isUnlock;
        OnUnlockChanged?.Invoke(isUnlock);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // The subscription lasts only while the button is enabled; OnDisable must mirror it, or
        // the manager's event would keep calling this button.
        GodTrailsManager.OnGodStatus += RattleChains;
    }

    protected override void OnDisable()
    {
        GodTrailsManager.OnGodStatus -= RattleChains;
        base.OnDisable();
    }

    /// <summary>Shakes the chains when the player tries the skill while it is still locked.</summary>
    void RattleChains(GodSkillResult result)
    {
        if (!result.Unlock) lockImage.Shake();
    }
}

/// <summary>Holds the widget of one skill.</summary>
public abstract class BaseUISkillManager<T> : Element where T : BaseUISkillBar
{
    protected BaseUISkillManager(T bar)
    {
        SkillBar = bar;
        Add(bar);
        Layout = new LineLayout(Axis.Horizontal, spacing: 0);
    }

    public T SkillBar { get; }
}

public sealed class UISkillManager() : BaseUISkillManager<UISkillBar>(new());

/// <summary>
/// The same mana bar goes to the button and is kept here, so a forced update below reaches the
/// button's disc and glow as well as the bar.
/// </summary>
public sealed class UISkillManaManager(UIManaBar manaBar) : BaseUISkillManager<UISkillBarMana>(new(manaBar))
{
    public void RefreshGodTrails() => SkillBar.RefreshGodTrail();

    protected override void OnEnable() => ActionManager.OnUseGodTrail += ShowManaLocked;
    protected override void OnDisable() => ActionManager.OnUseGodTrail -= ShowManaLocked;

    void ShowManaLocked()
    {
        manaBar.ManaValueLocked(true);
        // The mana itself did not change, so the visuals have to be told to look at the lock.
        manaBar.ForceValueUpdate();
    }
}
