namespace Kelvara.Desktop;

/// <summary>Finds the fonts of Content/fonts by file name. Missing characters fall back to the plain text font, then to all others.</summary>
sealed class FontBook(string folder)
{
    const string Plain = "text", BoldSuffix = "-bold";

    readonly Dictionary<string, FontSet> sets = [];

    public FontSet Get(string? name)
    {
        name ??= Plain;
        if (sets.TryGetValue(name, out var set)) return set;
        var files = Directory.Exists(folder) ? Directory.GetFiles(folder).Where(static file => IsFont(file) && !IsBold(file)).Order(StringComparer.Ordinal).ToList() : [];
        if (files.Count == 0) throw new FileNotFoundException($"There are no fonts in {folder}.");
        if (!files.Exists(f => Is(f, name))) Log.Warning($"[FontBook] There is no font '{name}'.");
        return sets[name] = new(files.OrderBy(f => Is(f, name) ? 0 : Is(f, Plain) ? 1 : 2).Select(FontFace.Load));

        static bool IsFont(string file) => Path.GetExtension(file) is ".ttf" or ".otf";
        static bool Is(string file, string name) => Path.GetFileNameWithoutExtension(file) == name;
        static bool IsBold(string file) => Path.GetFileNameWithoutExtension(file).EndsWith(BoldSuffix, StringComparison.Ordinal);
    }

    /// <summary>Returns the file of a font's bold face. The decorative fonts have none and take that of the plain text font.</summary>
    public static string FindBold(string file)
    {
        string bold = Path.ChangeExtension(file, null) + BoldSuffix + Path.GetExtension(file);
        return File.Exists(bold) ? bold : Path.Combine(Path.GetDirectoryName(file)!, Plain + BoldSuffix + ".ttf");
    }
}
