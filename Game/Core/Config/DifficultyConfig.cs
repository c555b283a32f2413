using System.Globalization;
using System.Text.Json.Serialization;
using Kelvara.Items;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>A difficulty: what unlocks it, and the realm that its runs cross.</summary>
public sealed record DifficultyConfig : IUnlockable
{
    const string RankingId = "Ranking", Prefix = "DFC";

    public DifficultyLevel Level { get; init; }

    /// <summary>None: free from the start.</summary>
    public BaseUnlockCondition? UnlockCondition { get; init; }

    /// <summary>A text id.</summary>
    public string Description { get; init; } = "";

    /// <summary>Missing only from the empty config of a level that has none: no run may start with it.</summary>
    public Ref<GameplayDataConfigSO>? GameplayData { get; init; }

    /// <summary>As saves and reports write it.</summary>
    [JsonIgnore] public string Id => GenerateId(Level);

    [JsonIgnore] public string LocalizedDescription => LocalizeManager.Get(Description);

    public static string GenerateId(DifficultyLevel level) => level == DifficultyLevel.Ranking ? RankingId : $"{Prefix}{(int)level:D3}";

    /// <summary>Normal for anything that is no id of a difficulty.</summary>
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
