using System.Globalization;
using System.Runtime.InteropServices;
using HarfBuzzSharp;
using HarfBuzzBuffer = HarfBuzzSharp.Buffer;

namespace Kelvara.Desktop;

/// <summary>A shaped and wrapped text with glyph positions in pixels. Its layout is fixed, so it can be drawn at any position.</summary>
sealed class TextBlock
{
    internal readonly record struct Item(float X, float Y, ushort Glyph, FontFace? Face, float Size, uint? Color);

    internal Item[] Items = [];
    internal Sprite[] Icons = [];
    internal (GlyphMask Fill, GlyphMask Edge)[]? Masks;
    internal int Generation;
    internal long Used;
    internal float Outline, Shadow;

    public float Width { get; init; }
    public float Height { get; init; }
    public int Lines { get; init; }
    /// <summary>Whether a word was longer than a line, so that it had to be cut.</summary>
    public bool CutsWord { get; init; }
}

/// <summary>Shapes, wraps and draws rich text in any left-to-right script.</summary>
sealed class TextRenderer(Func<string?, FontSet> fonts, GlyphAtlas atlas)
{
    const float LineSpacing = 1.05f, IconSize = 1.25f, IconRise = 0.95f;
    const int CacheSize = 4000, KeptFrames = 120;
    static readonly uint ink = Color.Hex(0x1b1424, 0.94f).Pack();

    readonly record struct Key(string Text, TextStyle Style, float Scale, float MaxWidth, TextAlign Align);
    /// <summary>A glyph, or an icon when it has no font.</summary>
    readonly record struct Glyph(int Character, ushort Id, FontFace? Face, byte Run, float Advance, Vector2 Offset);

    readonly Dictionary<Key, TextBlock> cache = [];
    readonly TextMarkup markup = new();
    readonly HarfBuzzBuffer buffer = new();
    readonly Feature[] features = [];
    readonly List<Glyph> glyphs = [], line = [];
    readonly List<TextBlock.Item> items = [];
    Language language = new("en");
    FontSet set = null!;
    float y, widest;
    int lines;
    bool cutsWord;

    /// <summary>The frame number, which the caller increments. Layouts that have not been used for a while are evicted from the cache.</summary>
    public long Frame { get; set; }

    /// <summary>Sets the shaping language and clears the layout cache, since a new language may use other fonts.</summary>
    public void ChangeLanguage(string code)
    {
        language = new(code);
        cache.Clear();
    }

    /// <summary>Converts a wrap width from canvas units to pixels. Font sizes are rounded to quarter pixels, and the width follows that rounding so
    /// that a size rounded up does not cause an extra line.</summary>
    public static float WrapWidth(float units, in TextStyle style, float scale) =>
        MathF.Max(units * scale, units * MathF.Round(style.Size * scale * 4) / 4 / style.Size) + 0.5f;

    /// <summary>Returns the size of a text in canvas units, wrapped as it will be drawn.</summary>
    public Vector2 Measure(string text, in TextStyle style, float scale, float maxWidth)
    {
        var block = Layout(text, style, scale, WrapWidth(maxWidth, style, scale));
        return new Vector2(block.Width, block.Height) / scale;
    }

    /// <summary>Returns the cached layout of a text, building it if needed. The scale is in pixels per canvas unit.</summary>
    public TextBlock Layout(string text, in TextStyle style, float scale, float maxWidth = float.PositiveInfinity, TextAlign align = TextAlign.Left)
    {
        var key = new Key(text, style, scale, maxWidth, align);
        if (!cache.TryGetValue(key, out var block))
        {
            if (cache.Count >= CacheSize) EvictUnused();
            cache[key] = block = Build(text, style, scale, maxWidth, align);
        }
        block.Used = Frame;
        return block;
    }

    /// <summary>Draws a text block. The matrix maps block pixels to window pixels;
    /// text that is not rotated or scaled snaps to whole pixels.</summary>
    public void Draw(InterfaceBatch batch, TextBlock t, Matrix3x2 m, uint color, float alpha)
    {
        if (MathF.Abs(m.M11 - 1) < 0.001f && MathF.Abs(m.M12) < 0.001f) m = Matrix3x2.CreateTranslation(MathF.Round(m.M31), MathF.Round(m.M32));
        if (t.Masks == null || t.Generation != atlas.Generation) Resolve(t);
        uint edge = Faded(ink, (color >> 24) / 255f * alpha);
        bool hasEdge = t.Outline > 0 || t.Shadow > 0;
        for (int i = 0; i < t.Items.Length && hasEdge; i++)
        {
            if (t.Items[i].Face != null) Put(batch, t.Items[i], t.Masks![i].Edge, m, edge, t.Shadow);
        }

        for (int i = 0; i < t.Items.Length; i++)
        {
            ref readonly var g = ref t.Items[i];
            if (g.Face != null) Put(batch, g, t.Masks![i].Fill, m, Faded(g.Color ?? color, alpha), 0);
            else PutIcon(batch, g, t.Icons[g.Glyph], m, Faded(0xffffffff, alpha));
        }
    }

    static uint Faded(uint color, float alpha) => color & 0xffffff | (uint)((color >> 24) * Math.Clamp(alpha, 0, 1)) << 24;

    static void Put(InterfaceBatch batch, in TextBlock.Item g, in GlyphMask k, in Matrix3x2 m, uint color, float offset)
    {
        if (k.Width > 0)
        {
            batch.Rectangle(MathF.Floor(g.X + 0.125f) + k.Left + offset, MathF.Round(g.Y) + k.Top + offset,
                k.Width, k.Height, new(k.X, k.Y), new(k.Width, k.Height), m, color, null);
        }
    }

    static void PutIcon(InterfaceBatch batch, in TextBlock.Item g, Sprite s, in Matrix3x2 m, uint color)
    {
        float height = g.Size * IconSize;
        batch.Rectangle(g.X, g.Y - g.Size * IconRise, height * s.Width / s.Height, height, new(s.X, s.Y), new(s.Width, s.Height), m, color, s);
    }

    void Resolve(TextBlock t)
    {
        do
        {
            t.Generation = atlas.Generation;
            t.Masks = new (GlyphMask, GlyphMask)[t.Items.Length];
            int stroke = (int)MathF.Round(t.Outline * 4);
            for (int i = 0; i < t.Items.Length; i++)
            {
                ref readonly var g = ref t.Items[i];
                if (g.Face == null) continue;
                int phase = (int)((g.X + 0.125f - MathF.Floor(g.X + 0.125f)) * 4);
                var fill = atlas.Get(g.Face, g.Glyph, g.Size, phase, stroke: 0);
                t.Masks[i] = (fill, stroke > 0 ? atlas.Get(g.Face, g.Glyph, g.Size, phase, stroke) : fill);
            }
        }
        while (t.Generation != atlas.Generation);    // Repeat if the atlas was cleared in the meantime.
    }

    void EvictUnused()
    {
        foreach (var (key, block) in cache) if (block.Used < Frame - KeptFrames) cache.Remove(key);
    }

    TextBlock Build(string text, in TextStyle style, float scale, float maxWidth, TextAlign align)
    {
        set = fonts(style.Font);
        markup.Parse(text, style, Quarter(style.Size * scale));
        items.Clear();
        y = 0;
        widest = 0;
        lines = 0;
        cutsWord = false;
        for (int start = 0; start <= markup.Length;)
        {
            int length = markup.Characters[start..].IndexOf('\n'), end = length < 0 ? markup.Length : start + length;
            Shape(start, end, glyphs);
            float total = 0;
            foreach (var g in glyphs) total += g.Advance;
            if (total <= maxWidth) Place(glyphs, maxWidth, align); else Wrap(start, end, maxWidth, align);
            start = end + 1;
        }
        return new()
        {
            Items = [.. items],
            Icons = [.. markup.Icons],
            Width = widest,
            Height = y,
            Lines = lines,
            CutsWord = cutsWord,
            Outline = Quarter(style.Outline * scale),
            Shadow = MathF.Round(style.Shadow * scale),
        };

        static float Quarter(float v) => MathF.Round(v * 4) / 4;
    }

    void Wrap(int start, int end, float maxWidth, TextAlign align)
    {
        for (int from = start; from < end;)
        {
            int to = LineEnd(from, end, maxWidth);
            Shape(from, to, line);
            Place(line, maxWidth, align);
            from = to;
            while (from < end && markup[from] == ' ') from++;
        }
    }

    void Place(List<Glyph> from, float maxWidth, TextAlign align)
    {
        float width = 0, visible = 0, up = 0, down = 0;
        foreach (var g in from)
        {
            width += g.Advance;
            if (markup[g.Character] != ' ') visible = width;
            Reach(g.Face ?? set.Faces[0], markup.Runs[g.Run].Size);
        }
        if (from.Count == 0) Reach(set.Faces[0], markup.Runs[0].Size);
        float x = align == TextAlign.Left || float.IsInfinity(maxWidth) ? 0 : (maxWidth - visible) * (align == TextAlign.Centre ? 0.5f : 1);
        // The left half of such a bracket is blank.
        if (x == 0 && from.Count > 0 && markup[from[0].Character] is '（' or '「' or '『' or '【' or '《') x = -from[0].Advance / 2;
        foreach (var g in from)
        {
            var run = markup.Runs[g.Run];
            if (markup[g.Character] != ' ') items.Add(new(x + g.Offset.X, y + up - g.Offset.Y, g.Id, g.Face, run.Size, run.Color));
            x += g.Advance;
        }
        y += (up + down) * LineSpacing;
        widest = MathF.Max(widest, visible);
        lines++;

        void Reach(FontFace face, float size)
        {
            up = MathF.Max(up, face.Ascent * size);
            down = MathF.Max(down, face.Descent * size);
        }
    }

    /// <summary>Returns the last allowed break position that fits the width. It
    /// measures with the paragraph's glyphs; the line is reshaped later.</summary>
    int LineEnd(int from, int end, float maxWidth)
    {
        float width = 0;
        int good = -1;
        var all = CollectionsMarshal.AsSpan(glyphs);
        for (int i = 0; i < all.Length;)
        {
            int at = all[i].Character;
            float advance = 0;
            for (; i < all.Length && all[i].Character == at; i++) advance += all[i].Advance;    // Sums a letter and its combining marks.
            if (at < from) continue;
            if (at > from)
            {
                if (LineBreak.IsAllowed(markup.Characters, at)) good = at;
                if (markup[at] != ' ' && width + advance > maxWidth)
                {
                    if (good > 0) return good;
                    cutsWord = true;
                    return at;
                }
            }
            width += advance;
        }
        return end;
    }

    void Shape(int start, int end, List<Glyph> into)
    {
        into.Clear();
        for (int i = start; i < end;)
        {
            byte run = markup.RunOf(i);
            if (markup[i] == TextMarkup.IconMark)
            {
                var icon = markup.Icons[markup.IconAt(i)];
                into.Add(new(i, markup.IconAt(i), null, run, markup.Runs[run].Size * IconSize * icon.Width / icon.Height, default));
                i += 2;
                continue;
            }
            int from = i;
            i = SegmentEnd(i, end, out int font, out var script);
            buffer.ClearContents();
            buffer.AddUtf16(markup.Characters, from, i - from);
            buffer.Direction = Direction.LeftToRight;
            buffer.Script = script == Script.Common ? Script.Latin : script;
            buffer.Language = language;
            var face = markup.Runs[run].IsBold ? set.Faces[font].Bold : set.Faces[font];
            face.Shaper.Shape(buffer, features);
            float k = markup.Runs[run].Size / face.UnitsPerEm;
            var info = buffer.GetGlyphInfoSpan();
            var place = buffer.GetGlyphPositionSpan();
            for (int g = 0; g < info.Length; g++)
            {
                int at = (int)info[g].Cluster;
                into.Add(new(at, (ushort)info[g].Codepoint, face, run, markup[at] == '\u200B' ? 0 : place[g].XAdvance * k,
                    new Vector2(place[g].XOffset, place[g].YOffset) * k));
            }
        }
    }

    /// <summary>Returns the end of the segment starting at i that has a single font, script and format.</summary>
    int SegmentEnd(int i, int end, out int font, out Script script)
    {
        byte run = markup.RunOf(i);
        font = -1;
        script = Script.Common;
        while (i < end && markup.RunOf(i) == run && markup[i] != TextMarkup.IconMark)
        {
            int size = char.IsHighSurrogate(markup[i]) && i + 1 < end && char.IsLowSurrogate(markup[i + 1]) ? 2 : 1;
            int character = size == 2 ? char.ConvertToUtf32(markup[i], markup[i + 1]) : markup[i];
            if (!IsMarkOrJoiner(character))
            {
                int wanted = set.Pick(character, font);
                var own = ScriptOf(character);
                bool isCommon = own == Script.Common || own == Script.Inherited;
                if (font >= 0 && (wanted != font || (!isCommon && script != Script.Common && own != script))) break;
                font = wanted;
                if (!isCommon) script = own;
            }
            i += size;
        }
        if (font < 0) font = set.Pick(' ', -1);
        return i;
    }

    static Script ScriptOf(int character)
    {
        if (character >= 0x250) return UnicodeFunctions.Default.GetScript(character);
        return character is >= 'A' and <= 'Z' or >= 'a' and <= 'z' or >= 0xC0 ? Script.Latin : Script.Common;
    }

    // True for combining marks, zero-width characters and variation selectors, which use the font of the preceding letter.
    static bool IsMarkOrJoiner(int character)
    {
        if (character < 0x300) return false;
        if (character is 0x200B or 0x200C or 0x200D or 0x2060 or >= 0xFE00 and <= 0xFE0F) return true;
        return CharUnicodeInfo.GetUnicodeCategory(character)
            is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark;
    }
}
