using System.Text.RegularExpressions;

namespace Kelvara.Server;

/// <summary>What the fields of a request may hold.</summary>
static partial class Fields
{
    public static string? FirstBad(params ReadOnlySpan<(string Name, bool IsValid)> checks)
    {
        foreach (var (name, isValid) in checks)
        {
            if (!isValid) return name;
        }
        return null;
    }

    /// <summary>Versions that begin with the same three characters share a leaderboard.</summary>
    public static string TrimVersion(string version) => version.Length > 3 ? version[..3] : version;

    public static bool IsVersion(string? text) => text != null && VersionPattern().IsMatch(text);
    public static bool IsId(string? text) => text != null && IdPattern().IsMatch(text);
    public static bool AreIds(IEnumerable<string?>? texts) => texts == null || texts.All(IsId);

    /// <summary>Long enough that the last 12 characters, which other players see, do not give it away.</summary>
    public static bool IsPlayerUid(string? text) => IsId(text) && text!.Length >= 32;

    public static bool IsName(string? text) => text != null && NamePattern().IsMatch(text);
    public static bool IsFlagOrEmpty(string? text) => text == null || FlagPattern().IsMatch(text);
    public static bool IsScore(float value) => float.IsFinite(value) && value >= 0;

    [GeneratedRegex(@"\A[0-9][0-9A-Za-z.+-]{0,31}\z")]
    private static partial Regex VersionPattern();

    [GeneratedRegex(@"\A[0-9A-Za-z_.-]{1,64}\z")]
    private static partial Regex IdPattern();

    // Letters, marks, digits and spaces, and the Burmese signs that the game's name form allows.
    [GeneratedRegex(@"\A[\p{L}\p{M}\p{Nd} \u104A-\u104F]{4,15}\z")]
    private static partial Regex NamePattern();

    [GeneratedRegex(@"\A[0-9A-Za-z-]{0,16}\z")]
    private static partial Regex FlagPattern();
}
