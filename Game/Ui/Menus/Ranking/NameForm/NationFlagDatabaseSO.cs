using System.Text.Json.Serialization;
using Kelvara.Core;
using Kelvara.Items;

namespace Kelvara.Ui;

/// <summary>A flag, and its code as saves and leaderboard rows hold it.</summary>
public sealed record NationFlagData(string isoCode, Sprite flagSprite);

/// <summary>Shows a flag in a slot.</summary>
public sealed class NationFlagSlotInfo(Sprite _flagSprite) : ISlotInfo
{
    public string? SlotBackground => null;
    public string? SlotDisplayImage => _flagSprite.Name;
    public ItemTier Tier => ItemTier.TIER_ONE;
}

/// <summary>The flags that a player can choose, and the placeholder for none.</summary>
public sealed record NationFlagDatabaseSO : Asset
{
    public const string DEFAULT_FLAG_ISO_CODE = "default";
    const string SpritePrefix = "SpriteSheet_NationFlag_Square_";

    public static NationFlagDatabaseSO Default => GameDataCenter.Assets.All<NationFlagDatabaseSO>().Single();

    /// <summary>The flag codes in the order of the picker. Art/pictures/flags.py makes a picture for each.</summary>
    public IReadOnlyList<string> Codes { get; init; } = [];

    [JsonIgnore] public IReadOnlyList<NationFlagData> Flags => field ??= [.. Codes.Select(code => new NationFlagData(code, SpritePrefix + code))];

    public static bool IsDefaultFlag(string? isoCode) =>
        string.IsNullOrEmpty(isoCode) || isoCode.Equals(DEFAULT_FLAG_ISO_CODE, StringComparison.OrdinalIgnoreCase);

    /// <summary>Returns a code's flag, or the placeholder for an unknown code, so any text from a server is safe here.</summary>
    public Sprite? GetSpriteByIsoCode(string? isoCode) => Find(isoCode) ?? Find(DEFAULT_FLAG_ISO_CODE);

    public string GetIsoCodeBySprite(Sprite? sprite) => Flags.FirstOrDefault(flag => flag.flagSprite == sprite)?.isoCode ?? "";

    Sprite? Find(string? isoCode) => Flags.FirstOrDefault(flag => flag.isoCode.Equals(isoCode, StringComparison.OrdinalIgnoreCase))?.flagSprite;
}
