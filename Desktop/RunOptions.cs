using System.Globalization;
using Kelvara.Online;

namespace Kelvara.Desktop;

/// <summary>The parsed command line. Without options the game starts normally.</summary>
sealed record RunOptions
{
    public const string Help = """
        Kelvara                      plays
          --version                  prints the version
          --size WIDTHxHEIGHT        of the window or the picture
          --seed NUMBER              of the rules' random generator
          --user FOLDER              for saves and settings
        By script, without a display; ends with 1 when an error was logged or the picture is black:
          --seconds NUMBER           plays for so long (2 when only a picture is asked for)
          --shot FILE.png            takes a picture at the end
          --every NUMBER             and one each so many seconds before: FILE-01.png, ...
          --keys "0.5:w+ 2:w- 2.2:space 3:click@640,360 4:move@10,20 5:pad.buttonSouth"
                                     presses (+), releases (-) or taps at these times; places as in the picture;
                                     "1:finger0@200,500 2:finger0-" puts a finger on the screen, moves and lifts it
          --window                   shows a window all the same, in real time
        """;

    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;
    public int Seed { get; init; } = Environment.TickCount;
    public string? UserFolder { get; init; }
    public float Seconds { get; init; }
    public string? Shot { get; init; }
    public float Every { get; init; }
    public string Keys { get; init; } = "";
    public bool ShowsWindow { get; init; }

    /// <summary>True when the game runs unattended for a given number of seconds.</summary>
    public bool IsScripted => Seconds > 0;
    public bool IsOffscreen => IsScripted && !ShowsWindow;

    public static RunOptions Parse(string[] args)
    {
        var o = new RunOptions();
        for (int i = 0; i < args.Length; i++)
        {
            o = args[i] switch
            {
                "--size" => WithSize(o, Next()),
                "--seed" => o with { Seed = (int)Number(Next()) },
                "--user" => o with { UserFolder = Next() },
                "--seconds" => o with { Seconds = Number(Next()) },
                "--shot" => o with { Shot = Next() },
                "--every" => o with { Every = Number(Next()) },
                "--keys" => o with { Keys = Next() },
                "--window" => o with { ShowsWindow = true },
                // The store login reads this option itself.
                _ when args[i].StartsWith(PcStoreLoginManager.ExchangeCodeOption, StringComparison.Ordinal) => o,
                _ => throw new FormatException($"'{args[i]}' is unknown."),
            };

            string Next() => ++i < args.Length ? args[i] : throw new FormatException($"'{args[i - 1]}' needs a value.");
        }
        return o is { Seconds: 0, Shot: not null } ? o with { Seconds = 2 } : o;
    }

    static RunOptions WithSize(RunOptions o, string size) => size.Split('x') is [var w, var h]
        ? o with { Width = Math.Max(1, (int)Number(w)), Height = Math.Max(1, (int)Number(h)) }
        : throw new FormatException($"'{size}' is no size: write 1280x720.");

    static float Number(string s) => float.Parse(s, CultureInfo.InvariantCulture);
}
