namespace Kelvara.Desktop;

/// <summary>Finds the fonts of Content/fonts by file name. Missing characters fall back to the plain text font, then to all others.</summary>
sealed class FontBook(string folder)
{
    const string Plain = "text";

    readonly Dictionary<string, FontSet> sets = [];

    public FontSet Get(string? name)
    {
        name ??= Plain;
        if (sets.TryGetValue(name, out var set)) return set;
        var files = Directory.Exists(folder) ? Directory.GetFiles(folder).Where(IsFont).Order(StringComparer.Ordinal).ToList() : [];
        if (files.Count == 0) throw new FileNotFoundException($"There are no fonts in {folder}.");
        if (!files.Exists(f => Is(f, name))) Log.Warning($"[FontBook] There is no font '{name}'.");
        return sets[name] = new(files.OrderBy(f => Is(f, name) ? 0 : Is(f, Plain) ? 1 : 2).Select(FontFace.Load));

        static bool IsFont(string file) => Path.GetExtension(file) is ".ttf" or ".otf";
        static bool Is(string file, string name) => Path.GetFileNameWithoutExtension(file) == name;
    }
}
