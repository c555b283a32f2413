using System.Globalization;

namespace Kelvara.Desktop;

/// <summary>Plays keys, clicks, fingers and gamepad buttons at given times: "0.5:w+ 2:w- 2.2:space 3:click@640,360 4:finger0@200,500 5:finger0-".</summary>
sealed class KeyScript
{
    const float TapSeconds = 0.1f;

    readonly record struct Step(float At, Action Do);

    readonly List<Step> steps = [];
    int next;

    public KeyScript(string text, InputSystem input, int height)
    {
        InputDevice keyboard = Device(DeviceLayout.Keyboard), mouse = Device(DeviceLayout.Mouse);
        InputDevice? pad = null;
        foreach (string word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (word.Split(':') is not [var time, var what]) throw new FormatException($"'{word}' is no step: write 1.5:space.");
            float at = Number(time);
            if (what.Split('@') is [var action, var place])
            {
                var point = place.Split(',') is [var x, var y]
                    ? new Vector2(Number(x), height - Number(y))
                    : throw new FormatException($"'{place}' is no place: write 640,360.");
                if (FingerOf(action) is { } finger)
                {
                    var screen = Device(DeviceLayout.Touchscreen);
                    steps.Add(new(at, () => finger.Touch(screen, point)));
                    continue;
                }

                Add(at, mouse, "position", point);
                if (action == "click") Press(mouse, "leftButton", at, "");
                continue;
            }
            string sign = what[^1] is '+' or '-' ? what[^1..] : "", control = sign == "" ? what : what[..^1];
            if (FingerOf(control) is { } lifted) steps.Add(new(at, () => lifted.Lift(Device(DeviceLayout.Touchscreen))));
            else if (control.StartsWith("pad.", StringComparison.Ordinal)) Press(pad ??= input.Add(new(DeviceLayout.XInputController)), control[4..], at, sign);
            else Press(control.EndsWith("Button", StringComparison.Ordinal) ? mouse : keyboard, control, at, sign);
        }
        steps = [.. steps.OrderBy(static s => s.At)];

        InputDevice Device(DeviceLayout layout) => input.Find(layout) ?? input.Add(new(layout));
    }

    /// <summary>Sends all input steps whose time has come.</summary>
    public void Play(double seconds)
    {
        for (; next < steps.Count && steps[next].At <= seconds; next++) steps[next].Do();
    }

    void Press(InputDevice device, string control, float at, string sign)
    {
        // A gamepad reports "dpad/up" or "leftStick/left" as a vector on the parent control.
        string whole = control.Split('/')[0];
        if (sign != "-") Add(at, device, whole, Value(true));
        if (sign != "+") Add(sign == "-" ? at : at + TapSeconds, device, whole, Value(false));

        Vector2 Value(bool down) => !down ? default : control[(control.IndexOf('/') + 1)..] switch
        {
            "up" => Vector2.UnitY,
            "down" => -Vector2.UnitY,
            "left" => -Vector2.UnitX,
            _ => Vector2.UnitX,
        };
    }

    void Add(float at, InputDevice device, string control, Vector2 value) => steps.Add(new(at, () => device.Set(control, value)));

    /// <summary>Returns the finger that is named as in "finger0", or null.</summary>
    static Finger? FingerOf(string word) =>
        word.StartsWith("finger", StringComparison.Ordinal) && int.TryParse(word.AsSpan(6), out int i) && i < Finger.All.Length ? Finger.All[i] : null;

    static float Number(string s) => float.Parse(s, CultureInfo.InvariantCulture);
}
