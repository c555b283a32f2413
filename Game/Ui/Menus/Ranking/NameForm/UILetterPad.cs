using Kelvara.Engine.Ui;
using Kelvara.Player;

namespace Kelvara.Ui;

/// <summary>An on-screen keyboard for filling in a field with a gamepad or a finger. It is shown only while one of them is in use.</summary>
public sealed class UILetterPad : Element
{
    const string Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
    const int Columns = 12;
    const float KeySize = 56, KeyGap = 6, WideKey = 200;

    readonly InputField field;
    readonly List<Text> captions = [];
    readonly Element keys;
    bool isUpperCase = true;

    public event Action? OnChanged;

    public UILetterPad(InputField field)
    {
        this.field = field;
        var grid = Grid(Columns, KeySize, KeySize, KeyGap);
        foreach (char letter in Letters)
        {
            var caption = Value(Style.Strong, letter.ToString());
            captions.Add(caption);
            grid.Add(Key(caption, KeySize, () => TypeLetter(caption.Value)));
        }

        var controls = Row(KeyGap,
            Key(Icon("g_arrow_up", 30, Style.Bone), WideKey, () => SetUpperCase(!isUpperCase)),
            Key(Label("ranked.spaceKey", Style.Strong), WideKey, () => Change(field.Value + ' ')),
            Key(Icon("g_arrow_left", 30, Style.Bone), WideKey, () => Change(field.Value[..Math.Max(0, field.Value.Length - 1)])));
        Layout = new LineLayout(Axis.Vertical, spacing: 0);
        Add(keys = Column(KeyGap, grid, controls).Hidden());
    }

    protected override void OnFrame() =>
        keys.Visible = UITextStylist.UsesTouch || UITextStylist.CurrentDevice is Device.XboxController or Device.Ps4Controller;

    static FramedButton Key(Element face, float width, Action press) =>
        new FramedButton(Art.ButtonDark, press).Size(width, KeySize).With(face.Pin(Centre, 0, 2));

    void TypeLetter(string letter)
    {
        Change(field.Value + letter);
        if (field.Value.Length == 1) SetUpperCase(false);
    }

    void SetUpperCase(bool on)
    {
        isUpperCase = on;
        foreach (var caption in captions) caption.Value = on ? caption.Value.ToUpperInvariant() : caption.Value.ToLowerInvariant();
    }

    void Change(string text)
    {
        if (text.Length > field.MaxLength) return;
        field.Value = text;
        if (text == "") SetUpperCase(true);
        OnChanged?.Invoke();
    }
}
