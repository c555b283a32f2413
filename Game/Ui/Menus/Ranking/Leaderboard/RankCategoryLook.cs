using Kelvara.Items;
using Kelvara.Online;

namespace Kelvara.Ui;

/// <summary>The picture and the texts of a leaderboard category. It is also the content of the category's tab.</summary>
sealed record RankCategoryLook(RankType Category, string SlotDisplayImage, string TitleKey, string DescriptionKey) : ISlotInfo
{
    public static IReadOnlyList<RankCategoryLook> All { get; } =
    [
        new(RankType.EndlessTime, "record_endlessDuration", "ranked.endlessDuration_title", "ranked.endlessDuration_desc"),
        new(RankType.Kill, "record_killCount", "ranked.killCount_title", "ranked.killCount_desc"),
        new(RankType.TakeDamage, "record_damageTaken", "ranked.damageTaken_title", "ranked.damageTaken_desc"),
        new(RankType.Coin, "record_coinEarned", "ranked.coinEarned_title", "ranked.coinEarned_desc"),
    ];

    public string? SlotBackground => null;
    public ItemTier Tier => ItemTier.NONE;

    public static RankCategoryLook Of(RankType category) => All[(int)category];
}
