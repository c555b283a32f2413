using System.Globalization;

namespace Kelvara.Desktop;

/// <summary>The formatting of a run of text. A null colour means the colour of the whole text.</summary>
readonly record struct TextRun(uint? Color, float Size, bool IsBold = false);

/// <summary>Parses rich text tags: b, color=#RRGGBB or a colour name, size=NN%, sprite name=x, and their closing forms. Unknown tags are dropped and
/// a lone "&lt;" is kept as text. It never throws.</summary>
sealed class TextMarkup
{
    /// <summary>The placeholder character for an inline icon. The next character encodes the icon's index.</summary>
    public const char IconMark = '\uFFFC';
    const char FirstIcon = '\uE000';
    const string SpriteTag = "sprite name=", ColorTag = "color=", SizeTag = "size=";

    static readonly Dictionary<string, uint> colorNames = new()
    {
        ["red"] = 0xff3b30,
        ["orange"] = 0xff8a1f,
        ["yellow"] = 0xffd24a,
        ["green"] = 0x34c759,
        ["blue"] = 0x2f78c4,
        ["purple"] = 0x7a4bc2,
        ["white"] = 0xffffff,
        ["grey"] = 0x808080,
        ["black"] = 0x000000,
    };

    readonly List<TextRun> open = [];
    char[] characters = new char[256];
    byte[] runOf = new byte[256];

    public int Length { get; private set; }
    public List<TextRun> Runs { get; } = [];
    public List<Sprite> Icons { get; } = [];
    /// <summary>Returns the index in <see cref="Icons"/> of the icon whose placeholder is at this position.</summary>
    public ushort IconAt(int mark) => (ushort)(characters[mark + 1] - FirstIcon);
    public ReadOnlySpan<char> Characters => characters.AsSpan(0, Length);
    public char this[int i] => characters[i];
    public byte RunOf(int i) => runOf[i];

    public void Parse(string text, in TextStyle style, float size)
    {
        if (characters.Length < text.Length + 2)
        {
            characters = new char[text.Length * 2];
            runOf = new byte[text.Length * 2];
        }
        Runs.Clear();
        Icons.Clear();
        open.Clear();
        Length = 0;
        var now = new TextRun(null, size);
        Runs.Add(now);
        byte index = 0;
        for (int i = 0; i < text.Length; i++)
        {
            if (text[i] == IconMark) continue;    // Only a sprite tag may insert the placeholder.
            bool startsTag = !style.IsPlain && text[i] == '<' && i + 1 < text.Length && (char.IsAsciiLetter(text[i + 1]) || text[i + 1] == '/');
            int close = startsTag ? text.IndexOf('>', i) : -1;
            if (close < 0)
            {
                Append(text[i], index);
                continue;
            }
            var tag = text.AsSpan(i + 1, close - i - 1);
            i = close;
            if (tag.StartsWith(SpriteTag))
            {
                bool hasWord = i + 1 < text.Length && char.IsLetter(text[i + 1]);
                if (SpriteAsset.Find(style, tag[SpriteTag.Length..].Trim('"').ToString()) is { IsLoaded: true } sprite) AppendIcon(sprite, hasWord, index);
                continue;
            }
            now = Apply(tag, now, size);
            int known = Runs.IndexOf(now);
            if (known < 0 && Runs.Count < byte.MaxValue)
            {
                Runs.Add(now);
                known = Runs.Count - 1;
            }
            index = (byte)Math.Max(known, 0);
        }
    }

    void AppendIcon(Sprite sprite, bool hasWord, byte run)
    {
        if (hasWord && Length > 0)
        {
            // In a language without spaces, the icon would cling to the word before it.
            char before = characters[Length - 1];
            if (before == '\u200B' && Length > 1) before = characters[Length - 2];
            if (before is '%' or '+') Append('\u00A0', run);
            else if (char.IsLetterOrDigit(before)) Append(' ', run);
        }
        Append(IconMark, run);
        Append((char)(FirstIcon + Icons.Count), run);
        Icons.Add(sprite);
        if (hasWord) Append('\u00A0', run);    // separates the icon from the next word and keeps both on one line
    }

    TextRun Apply(ReadOnlySpan<char> tag, TextRun now, float size)
    {
        if (tag[0] == '/')
        {
            if (open.Count == 0) return now;
            now = open[^1];
            open.RemoveAt(open.Count - 1);
            return now;
        }
        open.Add(now);
        if (tag.StartsWith(SizeTag) && int.TryParse(tag[SizeTag.Length..].TrimEnd('%'), out int percent)) return now with { Size = size * percent / 100 };
        if (tag is "b") return now with { IsBold = true };
        return tag.StartsWith(ColorTag) && ReadColor(tag[ColorTag.Length..].Trim('"')) is { } color ? now with { Color = color } : now;
    }

    static uint? ReadColor(ReadOnlySpan<char> name)
    {
        if (name.StartsWith("#"))
        {
            return name.Length >= 7 && uint.TryParse(name[1..7], NumberStyles.HexNumber, CultureInfo.InvariantCulture, out uint rgb)
                ? Color.Hex(rgb).Pack()
                : null;
        }
        return colorNames.TryGetValue(name.ToString(), out uint known) ? Color.Hex(known).Pack() : null;
    }

    void Append(char c, byte run)
    {
        characters[Length] = c;
        runOf[Length++] = run;
    }
}
