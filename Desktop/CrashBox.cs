using Kelvara.Ui;

namespace Kelvara.Desktop;

/// <summary>The title and text of the message box shown when the game has to stop.
/// Uses the player's language if the texts load, otherwise English.</summary>
readonly record struct CrashBox(string Title, string Message)
{
    /// <param name="report">The path of the crash report, or null when there is none.</param>
    public static CrashBox For(Exception fault, string? report)
    {
        CrashBox box = fault switch
        {
            GraphicsUnavailableException => new(
                Text("service.cannotStart_title", "Kelvara cannot start"),
                Text("service.cannotStart_body", "Kelvara needs a display and a graphics driver with OpenGL 3.3.")),
            AssetException => new(
                Text("service.damagedFiles_title", "The game's files are damaged"),
                Text("service.damagedFiles_body", "Please install the game again. Your saves are not affected.")),
            _ => new(
                Text("service.crash_title", "Kelvara had to stop"),
                Text("service.crash_body", "Something went wrong. Your progress up to the last save is safe.")),
        };

        const int MaxDetailLength = 600;    // a longer box would not fit the screen; the report has it all
        string message = $"{box.Message}\n\n{fault.Message[..Math.Min(fault.Message.Length, MaxDetailLength)]}";
        if (report != null) message += "\n\n" + Text("service.crash_report", "A report was written to <file>").Replace("<file>", report);
        return box with { Message = message };
    }

    /// <summary>Selects the language saved in the user folder, for boxes shown before the game has applied its settings,
    /// or English if a box could not show its letters.</summary>
    public static void SelectLanguageOf(string userFolder)
    {
        int language = new Preferences(Path.Combine(userFolder, "preferences.json")).GetInt(UIMenuSettings.LanguageKey, 0);
        Locales.Select(Locales.Available.ElementAtOrDefault(language) ?? Locales.Available[0]);
        if (!CanShow(Text("service.crash_body", ""))) Locales.Select(Locales.Available[0]);
    }

    /// <summary>On Linux, SDL leaves its boxes to the program zenity. Without it, they have only Western letters.</summary>
    static bool CanShow(string text) =>
        !OperatingSystem.IsLinux()
        || !text.Any(static sign => sign > 'ÿ' && char.IsLetter(sign))
        || (Environment.GetEnvironmentVariable("PATH") ?? "").Split(':').Any(static folder => File.Exists(Path.Combine(folder, "zenity")));

    static string Text(string id, string english)
    {
        try
        {
            return Locales.Has(id) ? Locales.Get(id) : english;
        }
        catch (Exception)    // Catch everything: missing content may be the cause of the crash.
        {
            return english;
        }
    }
}
