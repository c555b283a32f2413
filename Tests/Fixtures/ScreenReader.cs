using System.Buffers.Binary;
using System.Text.RegularExpressions;
using Kelvara.Desktop;
using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

/// <summary>Looks at a drawn screen as a player does, with the game's fonts and the sizes of its pictures, and notes what cannot be read:
/// ids instead of texts, places that nobody filled in, and words that are cut off or in two, leave their frame, are too small or lie on each other.</summary>
sealed partial class ScreenReader : Painter, IDisposable
{
    readonly record struct Area(Vector2 Min, Vector2 Max)
    {
        public Area And(Area other) => new(Vector2.Max(Min, other.Min), Vector2.Min(Max, other.Max));
        public bool IsWithin(Area other, float margin) =>
            Min.X >= other.Min.X - margin && Min.Y >= other.Min.Y - margin && Max.X <= other.Max.X + margin && Max.Y <= other.Max.Y + margin;
        public Vector2 Size => Max - Min;
    }

    const float Margin = 3;

    /// <summary>In canvas units: ten pixels in a window of 1280 x 720.</summary>
    const float SmallestReadable = 15;

    readonly TextRenderer renderer = new(new FontBook(Path.Combine(ContentFolder.Path, "fonts")).Get, new GlyphAtlas());
    readonly List<(string Text, Area Area)> texts = [];
    readonly Stack<Area> clips = [];
    readonly HashSet<string> missing = [];
    readonly List<string> misfits = [];
    ILookup<string, Text> sources = null!;      // set at each reading
    float canvasHeight;
    bool onlyPart;
    readonly List<Sprite> measured = [];
    float scale;

    public ScreenReader()
    {
        TextMeasure.Default = new FontMeasure(this);
        foreach (string file in Directory.GetFiles(Path.Combine(ContentFolder.Path, "pictures"), "*.png", SearchOption.AllDirectories)) Measure(file);
    }

    public void Dispose()
    {
        TextMeasure.Default = TextMeasure.Plain;
        foreach (var sprite in measured)
        {
            sprite.Width = 64;
            sprite.Height = 64;
            sprite.IsLoaded = false;
        }
    }

    /// <summary>Returns the faults of the canvas in its current state.</summary>
    public IEnumerable<string> Read(UiCanvas canvas, Element? within = null)
    {
        renderer.Frame += 60;      // lets the renderer forget the texts of earlier screens
        texts.Clear();
        missing.Clear();
        misfits.Clear();
        sources = (within ?? canvas).Object.GetInChildren<Text>(includeInactive: false).ToLookup(static text => text.Value);
        canvasHeight = canvas.Size.Y;
        onlyPart = within != null;
        clips.Clear();
        scale = canvas.PixelsPerUnit;
        clips.Push(new(default, canvas.ToPixels(canvas.Size)));
        canvas.Draw(this);

        foreach (string sprite in missing) yield return $"no picture '{sprite}'";
        foreach (string fault in misfits) yield return fault;
        for (int i = 0; i < texts.Count; i++)
        {
            var (text, area) = texts[i];
            if (Unfinished().IsMatch(Tag().Replace(text, ""))) yield return $"unfinished: {Name(text)}";
            if (!area.IsWithin(clips.Peek(), Margin)) yield return $"cut off: {Name(text)}";
            for (int k = i + 1; k < texts.Count; k++)
            {
                var common = area.And(texts[k].Area).Size;
                if (common.X > Margin && common.Y > 0.3f * MathF.Min(area.Size.Y, texts[k].Area.Size.Y))
                {
                    yield return $"on each other: {Name(text)} | {Name(texts[k].Text)}";
                }
            }
        }
    }

    public override void Quad(Sprite sprite, in Corner a, in Corner b, in Corner c, in Corner d, uint color)
    {
        if (!sprite.IsLoaded) missing.Add(sprite.Name);
        if (color >> 24 < 150 || sprite == Art.Select) return;
        // What it covers can no longer be read.
        var cover = new Area(Vector2.Min(a.At, c.At), Vector2.Max(a.At, c.At)).And(clips.Peek());
        texts.RemoveAll(t =>
        {
            var size = t.Area.And(cover).Size;
            return size.X > 0.5f * t.Area.Size.X && size.Y > 0.5f * t.Area.Size.Y;
        });
    }

    public override void Text(string text, in TextStyle style, in Matrix3x2 m, Vector2 size, TextAlign align, bool wrap, Color tint, float alpha)
    {
        if (alpha < 0.5f || Dissolve < 0.5f || (onlyPart && !IsDrawnBySource(text, Vector2.Transform(size / 2, m)))) return;
        var block = renderer.Layout(text, style, scale, wrap ? TextRenderer.WrapWidth(size.X, style, scale) : float.PositiveInfinity, align);
        float width = block.Width / scale;
        float height = block.Height / scale;
        if (wrap && height > size.Y + style.Size / 2) misfits.Add($"too long: {Name(text)}");
        if (block.CutsWord) misfits.Add($"a word is too long for its line: {Name(text)}");
        if (style.Size < SmallestReadable) misfits.Add($"too small to read: {Name(text)}");
        float left = align == TextAlign.Left ? 0 : (size.X - width) * (align == TextAlign.Centre ? 0.5f : 1), low = (size.Y - height) / 2;
        Vector2 p = Vector2.Transform(new(left, low), m), q = Vector2.Transform(new(left + width, low + height), m);
        var area = new Area(Vector2.Min(p, q), Vector2.Max(p, q));
        if (SourceOf(text, Vector2.Transform(size / 2, m)) is { } source) CheckFrame(source, area, sticksOut: !wrap && width > size.X * 1.04f + Margin);
        // A list may end in the middle of a line; a line that is half seen is no fault.
        if (clips.Count > 1) area = area.And(clips.Peek());
        if (area.Size is { X: > 0, Y: > 0 }) texts.Add((text, area));
    }

    /// <summary>Finds the element that is being drawn: the nearest one with this text.</summary>
    Text? SourceOf(string text, Vector2 centre) => sources[text].MinBy(source => Vector2.DistanceSquared(ToPixels(source.CanvasCentre), centre));

    /// <summary>A text that had to shrink stands a little above the centre of its element.</summary>
    bool IsDrawnBySource(string text, Vector2 centre) =>
        SourceOf(text, centre) is { } source && Vector2.Distance(ToPixels(source.CanvasCentre), centre) < source.DrawnSize;

    Vector2 ToPixels(Vector2 at) => new Vector2(at.X, canvasHeight - at.Y) * scale;

    /// <summary>A text stays inside the nearest panel, card or button that holds it, clear of its border.</summary>
    void CheckFrame(Text text, Area drawn, bool sticksOut)
    {
        if (sticksOut) misfits.Add($"too long: {Name(text.Value)}");
        bool scrolls = false;
        for (var holder = text.Parent; holder != null; holder = holder.Parent)
        {
            scrolls |= holder is ScrollView;
            if (holder is not Picture { Sprite: { Border: > 0 } frame }) continue;
            var (min, max) = holder.Bounds;
            float border = frame == Art.Knot ? 26 : frame == Art.Card || frame == Art.CardHot ? 12 : 0;
            float empty = 0.25f * text.DrawnSize;      // above and below the letters of a line
            var room = new Area(ToPixels(new(min.X + border, max.Y - border + empty)), ToPixels(new(max.X - border, min.Y + border - empty)));
            if (scrolls) room = new(room.Min with { Y = float.MinValue }, room.Max with { Y = float.MaxValue });
            if (!drawn.IsWithin(room, Margin * scale)) misfits.Add($"leaves its frame: {Name(text.Value)}");
            return;
        }
    }

    /// <summary>A text with the key that a translator finds it by. For a text that code put together, that is the key of its longest part.</summary>
    string Name(string text)
    {
        string? key = sources[text].Select(static source => source.Key).FirstOrDefault(static key => key != null) ?? TextKeys.Find(text);
        return key == null || key == text ? text : $"[{key}] {text}";
    }

    public override bool PushClip(in Matrix3x2 m, Vector2 size)
    {
        Vector2 a = Vector2.Transform(default, m), b = Vector2.Transform(size, m);
        var area = new Area(Vector2.Min(a, b), Vector2.Max(a, b)).And(clips.Peek());
        if (area.Size.X <= 0 || area.Size.Y <= 0) return false;
        clips.Push(area);
        return true;
    }

    public override void PopClip() => clips.Pop();

    void Measure(string file)
    {
        Span<byte> start = stackalloc byte[24];
        using var stream = File.OpenRead(file);
        stream.ReadExactly(start);
        var sprite = Sprite.Get(Path.GetFileNameWithoutExtension(file));
        sprite.Width = BinaryPrimitives.ReadInt32BigEndian(start[16..]);
        sprite.Height = BinaryPrimitives.ReadInt32BigEndian(start[20..]);
        sprite.IsLoaded = true;
        measured.Add(sprite);
    }

    sealed class FontMeasure(ScreenReader reader) : TextMeasure
    {
        public override Vector2 Measure(string text, in TextStyle style, float maxWidth) =>
            reader.renderer.Measure(text, style, UICanvasManager.hasInstance ? UICanvasManager.Instance.Canvas.PixelsPerUnit : 1, maxWidth);
    }

    /// <summary>Matches an untranslated text id or an unfilled placeholder.</summary>
    [GeneratedRegex(@"\b[a-z]{3,}\.[A-Za-z]\w*|<value>|%[a-z]+%|\{[\w.:]+\}|\[INPUT\]|NaN|∞")]
    private static partial Regex Unfinished();

    [GeneratedRegex("</?(b|size|color|sprite)[^>]*>")]
    private static partial Regex Tag();
}
