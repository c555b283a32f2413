using System.Text.Json.Serialization;
using Kelvara.Audio;
using Kelvara.Items;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Core;

/// <summary>A character that the player can choose.</summary>
public sealed record PlayerCharacterConfigSO : BaseCharacterConfigSO, ISlotInfo, ILoadoutInfo, IUnlockable
{
    /// <summary>The music for combat chambers. NONE picks a random combat track.</summary>
    public MusicEmitterManager.LevelMusic CharacterMusic { get; init; }

    public Vector3 LoadoutImageOffset { get; init; }
    public float LoadoutImageSizeMultiplier { get; init; } = 1;
    public Vector3 LoadoutCoverImageOffset { get; init; }
    public float LoadoutCoverImageSizeMultiplier { get; init; } = 1;
    public Vector3 LoadoutResultImageOffset { get; init; }
    public float LoadoutResultImageSizeMultiplier { get; init; } = 1;

    /// <summary>The condition for unlocking the character, or null if it is available from the start.</summary>
    public BaseUnlockCondition? UnlockCondition { get; init; }

    /// <summary>Percentages by which this character gains more or less of a stat.</summary>
    public IReadOnlyList<StatModifier> ModificationStats { get; init; } = [];

    /// <summary>Stat bounds that override the game's defaults for this character.</summary>
    public IReadOnlyList<StatBound> CustomStatBounds { get; init; } = [];

    /// <summary>The template of the projectile that the character's passive fires. Null for most characters.</summary>
    [JsonIgnore] public ObjectTemplate? SpecialEffectTemplate => SpecialEffectTriggerFactory.FindTemplate(CharacterId);
    [JsonIgnore] public string SpecialEffectDescription => Locales.Get($"character.{Id}_passive");
    [JsonIgnore] public string? SlotBackground => null;
    [JsonIgnore] public string? SlotDisplayImage => GetSprite();
    [JsonIgnore] public ItemTier Tier => ItemTier.NONE;
    [JsonIgnore] public string LoadoutHeader => CharacterName;
    [JsonIgnore] public string LoadoutDescriptionText => Locales.Get($"character.{Id}_desc");
    [JsonIgnore] public string LoadoutImagePath => "UI_image_" + Id.ToUpperInvariant();

    protected override string NameId => $"character.{Id}_name";

    public bool TryToUnlock() => Unlocks.TryToUnlock(Id, UnlockCondition, GameCore.UnlockedContentData.CharacterIds);
}
