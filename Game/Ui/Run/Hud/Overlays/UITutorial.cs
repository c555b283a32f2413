using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;

namespace Kelvara.Ui;

/// <summary>Shows once in a run what to do, and how to move, dash and use the god skill. It closes on a click or after a few seconds.</summary>
public sealed class UITutorial : UIBehaviourCanvasGroup
{
    const string UI_TUTORIAL_DISPLAY = PreferenceKeys.TutorialShown;
    const int PassesUnmoved = 5, PassesOnceMoved = 3;
    const float GlyphSize = 60;
    const float ZoomSeconds = 1.5f;    // Until then the camera shows the player close up, where the box would cover them.

    readonly Element joystickTutotial = Variant(UITextInputSprite.DeviceChoice.Gamepad, "[INPUT]");
    readonly Element keyboardTutorial = Variant(UITextInputSprite.DeviceChoice.Keyboard, "[INPUT][INPUT][INPUT][INPUT]");
    readonly Element mobileTutorial = Row(46,
        Column(4, new Picture("ring").With(new Picture("orb") { Color = Style.Teal }.Size(30, 30).Pin(Centre, 8, 8)).Size(GlyphSize, GlyphSize),
            Label("general.tutorial_move", Style.Strong)),
        Column(4, Icon("g_dash", GlyphSize), Label("general.tutorial_dash", Style.Strong)),
        Column(4, Icon("g_pray", GlyphSize), Label("general.tutorial_skill", Style.Strong)));
    readonly Text aim = Label("general.tutorial_aim", Style.Strong with { Color = Style.Flame });
    readonly Element box;
    InputManager? input;

    public UITutorial()
    {
        BlocksPointer = false;
        Layout = new LineLayout(Axis.Vertical, spacing: 0);
        Add(box = new Picture(Art.Card)
        {
            Color = Color.White.Fade(0.92f),
            Layout = new LineLayout(Axis.Vertical, spacing: 16) { Padding = new(34, 18, 34, 18) },
        }.With(aim, joystickTutotial, keyboardTutorial, mobileTutorial));
        StartHidden();
    }

    static Element Variant(UITextInputSprite.DeviceChoice device, string moveKeys)
    {
        return Row(46, Hint("Move", moveKeys, "general.tutorial_move"), Hint("Dash", "[INPUT]", "general.tutorial_dash"),
            Hint("UseSkill", "[INPUT]", "general.tutorial_skill"));

        Element Hint(string action, string keys, string textId)
        {
            var glyphs = Value(Style.KeyGlyphs);
            glyphs.Object.Add(new UITextInputSprite(glyphs, keys, action) { Shows = device });
            return Column(4, glyphs, Label(textId, Style.Strong));
        }
    }

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        box.Visible = false;
        ShowOncePerRun();
        if (!UICanvasManager.hasInstance) return;
        UICanvasManager.Instance.ClickFeedbackManager.OnPerformClick -= HideOnClick;
        UICanvasManager.Instance.ClickFeedbackManager.OnPerformClick += HideOnClick;
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        box.Visible = false;
        StopRoutines();
        StopListening();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        StopListening();
    }

    void StopListening()
    {
        if (UICanvasManager.hasInstance) UICanvasManager.Instance.ClickFeedbackManager.OnPerformClick -= HideOnClick;
        if (input != null) input.OnDeviceChange -= ShowVariant;
        input = null;
    }

    void ShowVariant(Device device)
    {
        bool isPad = device is Device.XboxController or Device.Ps4Controller;
        joystickTutotial.Visible = isPad;
        mobileTutorial.Visible = UITextStylist.UsesTouch;
        keyboardTutorial.Visible = !isPad && !UITextStylist.UsesTouch;
    }

    void ShowOncePerRun()
    {
        if (World.Preferences.GetInt(UI_TUTORIAL_DISPLAY) != 0) return;
        if (GameCore.PlayerData.IsElixirDue) return;    // The elixirs would cover the hints.
        World.Preferences.Set(UI_TUTORIAL_DISPLAY, 1);
        box.Visible = true;
        box.Alpha = 0;
        aim.Visible = GameCore.CurrentFloor <= 1;    // a run may also be resumed in a chamber without a time limit
        if (input == null && CoreGameManager.hasInstance)
        {
            input = GameCore.InputManager;
            input.OnDeviceChange += ShowVariant;
        }

        ShowVariant(UITextStylist.CurrentDevice);
        Run(TeachForAWhile());
    }

    IEnumerator<Wait> TeachForAWhile()
    {
        yield return Wait.Seconds(ZoomSeconds);
        box.FadeTo(1, 0.3f);
        bool moved = false;
        for (int remaining = PassesUnmoved; remaining > 0; remaining--)
        {
            if (!moved && GameCore.Player?.PlayerController.IsMoving == true)
            {
                moved = true;
                remaining = PassesOnceMoved;
            }
            yield return Wait.Seconds(1);
            yield return Wait.Frame;
        }

        Hide();
    }

    /// <summary>Ignores clicks that come before the box can be seen, and the finger that walks.</summary>
    void HideOnClick(UIClickFeedbackManager.ClickState state, IReadOnlyList<Element> hits)
    {
        if (box.Visible && (box.Alpha == 0 || hits.Any(static hit => hit is UIMobileJoystick))) return;
        Hide();
    }
}
