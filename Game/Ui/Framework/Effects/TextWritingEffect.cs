using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>A typewriter effect: reveals a text letter by letter or word by word, and highlights the newest one.</summary>
public sealed class TextWritingEffect(Text _text) : Component
{
    Tween? _tweener;
    string _inputText = "";

    public bool UseWord { get; init; }
    public Ease Ease { get; init; } = Ease.Linear;
    public Color TextCharacterColor { get; init; } = new(0.5f, 0.5f, 0.5f);
    public Color TextHiddenCharacterColor { get; init; } = new(0, 0, 0);
    public float WritingDurationPerCharacter { get; init; } = 0.01f;
    public bool IsPlaying => _tweener != null;

    public void PlayEffect(string inputText, Action? onDone = null)
    {
        _tweener?.Stop();
        _inputText = inputText;
        var units = Units(inputText);
        if (units.Count < 2)    // nothing to animate, but the callback must still run
        {
            SkipEffect(onDone);
            return;
        }

        int shown = -1;
        Write(0);
        _tweener = World.Tweens.Start(this, WritingDurationPerCharacter * units.Count, t => Write((int)MathF.Round(t * (units.Count - 1))))
            .Ease(Ease).WhileInactive();
        _tweener.Then(() => SkipEffect(onDone));

        void Write(int unit)
        {
            if (unit == shown) return;
            shown = unit;
            var (from, to) = units[unit];
            _text.Value = $"{inputText[..from]}<color={TextCharacterColor.ToHex()}>{inputText[from..to]}</color>"
                + $"<color={TextHiddenCharacterColor.ToHex()}>{inputText[to..]}</color>";
        }
    }

    /// <summary>Shows the whole text at once.</summary>
    public void SkipEffect(Action? onDone = null)
    {
        _tweener?.Stop();
        _tweener = null;
        _text.Value = _inputText;
        onDone?.Invoke();
    }

    public void ClearText() => _text.Value = "";
    public void Enable() => _text.Visible = true;
    public void Disable() => _text.Visible = false;

    List<(int From, int To)> Units(string text)
    {
        var units = new List<(int, int)>();
        if (UseWord)
        {
            for (int from = 0; text.Length > 0 && from <= text.Length;)
            {
                int space = text.IndexOf(' ', from), to = space < 0 ? text.Length : space;
                units.Add((from, to));
                from = to + 1;
            }
        }
        else
        {
            int[] starts = [.. System.Globalization.StringInfo.ParseCombiningCharacters(text), text.Length];
            for (int i = 0; i + 1 < starts.Length; i++) units.Add((starts[i], starts[i + 1]));
        }

        return units;
    }
}
