using Kelvara.Desktop;
using Kelvara.Ui;

namespace Kelvara.Tests.Desktop;

public sealed class CrashBoxTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("kelvara-box-").FullName;
    readonly string? path = Environment.GetEnvironmentVariable("PATH");

    public void Dispose()
    {
        Environment.SetEnvironmentVariable("PATH", path);
        Locales.Select(Locales.Available[0]);
        Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData("de", false, "de")]
    [InlineData("zh", true, "zh")]
    [InlineData("zh", false, "en")]
    public void A_message_box_speaks_the_players_language_if_it_can_show_the_letters(string chosen, bool hasZenity, string shown)
    {
        if (!OperatingSystem.IsLinux()) return;    // the boxes of other systems have all letters

        Environment.SetEnvironmentVariable("PATH", folder);
        if (hasZenity) SafeFile.Write(Path.Combine(folder, "zenity"), "");
        int language = Locales.Available.ToList().FindIndex(locale => locale.Code == chosen);
        SafeFile.Write(Path.Combine(folder, "preferences.json"), $$"""{ "{{UIMenuSettings.LanguageKey}}": "{{language}}" }""");
        CrashBox.SelectLanguageOf(folder);
        Assert.Equal(shown, Locales.Selected.Code);
    }
}
