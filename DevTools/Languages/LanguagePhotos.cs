using System.Diagnostics;
using System.Globalization;

namespace Kelvara.DevTools;

/// <summary>Photographs the menu, the loadout, a fight and every screen of the tour in one language: <c>./play --photos LANGUAGE FOLDER</c>.
/// The options of the game, such as <c>--size</c>, may follow.</summary>
static class LanguagePhotos
{
    const int SecondsApart = 4;

    /// <summary>False when the game logged an error on the way.</summary>
    public static bool Take(string language, string folder, string[] options)
    {
        Directory.CreateDirectory(folder);
        string[] screens = [.. ScreenPreview.All.Select(static (preview, i) => $"{i + 1:00}-{preview.Title}")];
        string?[] beforeRun = ["first-question", "consent", "menu", null, "loadout-character", "loadout-weapon", "loadout-god"];
        bool isFine = Play(language, folder, "MainMenu", keys: "5:enter 9:enter 13:enter 21:c 25:c", beforeRun, options);
        isFine &= Play(language, folder, "CharacterSelection", keys: "", ["loadout-summary"], options);
        isFine &= Play(language, folder, "HudRoom", keys: "", [null, "fight"], options);
        isFine &= Play(language, folder, "ScreenTour", keys: "", screens, options);
        Terminal.Print($"The pictures are in {Path.GetFullPath(folder)}.");
        return isFine;
    }

    /// <summary>Plays a scene in a process of its own, since the game can be started only once in each.</summary>
    /// <param name="names">A name for the picture of every fourth second. Null drops that picture.</param>
    static bool Play(string language, string folder, string scene, string keys, string?[] names, string[] options)
    {
        string shot = Path.Combine(folder, "shot");
        string seconds = (names.Length * SecondsApart + 0.1f).ToString(CultureInfo.InvariantCulture);
        string[] arguments =
        [
            "--language", language, "--scene", scene, "--seed", "3", "--keys", keys,
            "--seconds", seconds, "--every", $"{SecondsApart}", "--shot", shot + ".png", .. options,
        ];
        using var game = Process.Start(Environment.ProcessPath!, arguments);
        game.WaitForExit();
        File.Delete(shot + ".png");
        for (int i = 0; i < names.Length; i++)
        {
            string taken = $"{shot}-{i + 1:00}.png";
            if (!File.Exists(taken)) return false;
            if (names[i] is { } name) File.Move(taken, Path.Combine(folder, name + ".png"), overwrite: true);
            else File.Delete(taken);
        }
        return game.ExitCode == 0;
    }
}
