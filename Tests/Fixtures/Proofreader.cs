using Kelvara.Engine.Ui;

namespace Kelvara.Tests.Ui;

/// <summary>Reads screens in one language after another and collects the faults, each with its language and screen. The environment variable
/// KELVARA_LANGUAGE narrows it to one language: a code like "de", or "long" for a made-up one that is 40 % longer than English.</summary>
sealed class Proofreader : IDisposable
{
    readonly ScreenReader reader = new();
    readonly PseudoLanguage? madeUp;
    readonly List<string> faults = [];

    /// <param name="allLanguages">Every language that has a folder of texts. Otherwise English alone.</param>
    public Proofreader(bool allLanguages)
    {
        string? only = Environment.GetEnvironmentVariable("KELVARA_LANGUAGE");
        if (!allLanguages) Languages = [English];
        else if (only == PseudoLanguage.Code) Languages = [(madeUp = new()).Locale];
        else if (only is { Length: > 0 }) Languages = [Locales.Available.Single(locale => locale.Code == only)];
        else Languages = [.. Locales.Available.Where(static locale => Directory.Exists(Path.Combine(ContentFolder.Path, "texts", locale.Code)))];
    }

    public IReadOnlyList<Locale> Languages { get; }

    static Locale English => Locales.Available[0];

    /// <summary>Changes the language, and waits until the panels that close and open for it are back.</summary>
    public static void Switch(World world, Locale language)
    {
        if (Locales.Selected == language) return;
        Locales.Select(language);
        world.Run(1.2, frame: 0.1f);
    }

    /// <summary>Reads the canvas as it stands, in the selected language.</summary>
    /// <param name="within">Reads only the texts of this part, such as a panel that lies over others.</param>
    public void Read(UiCanvas canvas, string screen, Element? within = null) =>
        faults.AddRange(reader.Read(canvas, within).Distinct().Select(fault => $"{Locales.Selected.Code}, {screen}: {fault}"));

    public void ReadInEachLanguage(World world, UiCanvas canvas, string screen)
    {
        foreach (var language in Languages)
        {
            Switch(world, language);
            Read(canvas, screen);
        }
    }

    /// <summary>Fails with all faults, one on each line.</summary>
    public void AssertNoFaults() => Faults.AssertNone(faults);

    public void Dispose()
    {
        Locales.Select(English);
        madeUp?.Dispose();
        reader.Dispose();
    }
}
