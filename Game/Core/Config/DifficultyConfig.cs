using System.Globalization;
using System.Text.Json.Serialization;
using Kelvara.Items;

namespace Kelvara.Core;

/// <summary>A difficulty level with its unlock condition and the realm data that its runs use.</summary>
public sealed record DifficultyConfig : IUnlockable
{
    const string RankingId = "Ranking", Prefix = "DFC";

    public DifficultyLevel Level { get; init; }

    /// <summary>The condition for unlocking it, or null if it is available from the start.</summary>
    public BaseUnlockCondition? UnlockCondition { get; init; }

    /// <summary>The text id of the description.</summary>
    public string Description { get; init; } = "";

    /// <summary>The realm data. It is null only in the placeholder for an unconfigured level, with which no run may start.</summary>
    public Ref<GameplayDataConfigSO>? GameplayData { get; init; }

    /// <summary>The id used in saves and reports.</summary>
    [JsonIgnore] public string Id => GenerateId(Level);

    [JsonIgnore] public string LocalizedDescription => Locales.Get(Description);

    public static string GenerateId(DifficultyLevel level) => level == DifficultyLevel.Ranking ? RankingId : $"{Prefix}{(int)level:D3}";

    /// <summary>Parses a difficulty id. Returns Normal if the id has an unknown format.</summary>
    public static DifficultyLevel ParseIdToLevel(string id)
    {
        if (id == RankingId) return DifficultyLevel.Ranking;
        return id.StartsWith(Prefix, StringComparison.Ordinal)
            && int.TryParse(id.AsSpan(Prefix.Length), NumberStyles.Integer, CultureInfo.InvariantCulture, out int level)
            ? (DifficultyLevel)level
            : DifficultyLevel.Normal;
    }

    public bool TryToUnlock() =>
        GameplayData != null && Unlocks.TryToUnlock(Id, UnlockCondition, GameCore.UnlockedContentData.DifficultyIds);
}
