using Kelvara.Core;
using Kelvara.Online;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>Formats the parts of a leaderboard row.</summary>
static class RankTexts
{
    const int MaxNameLength = 24, UidSuffixLength = 12;

    /// <summary>Formats a row's score. The list truncates fractions, and the podium rounds them.</summary>
    public static string Score(RankingData row, RankType category, bool isRounded = false)
    {
        if (category == RankType.EndlessTime) return GameConfigSO.GetTimeFormat(row.endlessTime);
        double score = category == RankType.Kill ? (double)row.enemiesKill : row.Score(category);
        return (isRounded ? Math.Round(score, MidpointRounding.AwayFromZero) : Math.Truncate(score)).ToString("N0", Locales.Selected.Culture);
    }

    /// <summary>Limits a name from the server to one short line of printable
    /// characters. Show it as plain text, so that tags are not parsed.</summary>
    public static string Name(string? name) => name == GameData.DefaultPlayerName
        ? LocalizeManager.Get("general.defaultPlayerName")
        : string.Concat((name ?? "").Take(MaxNameLength).Where(IsPrintable));

    public static string UidSuffix(string? uid) => Name(uid is { Length: > UidSuffixLength } ? uid[^UidSuffixLength..] : uid);

    public static string PlatformWord(string? platform)
    {
        if (ContainsAny("android", "ios", "iphone")) return "mobile";
        return ContainsAny("ps4", "ps5", "xbox", "switch", "tvos") ? "controller" : "pc";

        bool ContainsAny(params string[] words) => words.Any(word => platform?.Contains(word, StringComparison.OrdinalIgnoreCase) == true);
    }

    static bool IsPrintable(char c) => c == ' ' || !(char.IsControl(c) || char.IsWhiteSpace(c) || char.IsSurrogate(c));
}
