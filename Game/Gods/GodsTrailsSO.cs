using System.Text.Json.Serialization;
using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Presentation;

namespace Kelvara.Gods;

/// <summary>A god that the player can follow in a run.</summary>
public sealed record GodsTrailsSO : Asset, ISlotInfo, ILoadoutInfo, IUnlockable
{
    const int ResonanceLevels = 3;

    [JsonIgnore] public string GodId => Id;
    public GodType GodType { get; init; }

    [JsonPropertyName("godAbility")] public required GodBaseAbility Ability { get; init; }

    /// <summary>The skill's mana cost. The bar always holds 100, so a higher cost lowers the mana gained per hit instead.</summary>
    public float ManaUsing { get; init; }

    public Color PrimaryColor { get; init; }
    public Color SecondaryColor { get; init; }
    public Vector3 LoadoutImageOffset { get; init; }
    public float LoadoutImageSizeMultiplier { get; init; } = 1;
    public Vector3 LoadoutCoverImageOffset { get; init; }
    public float LoadoutCoverImageSizeMultiplier { get; init; } = 1;
    public Vector3 LoadoutResultImageOffset { get; init; }
    public float LoadoutResultImageSizeMultiplier { get; init; } = 1;
    public BaseUnlockCondition? UnlockCondition { get; init; }

    /// <summary>The stats granted with each fate of this god: in full if it is the run's god, otherwise halved.</summary>
    public IReadOnlyList<StatModifier> BonusStat { get; init; } = [];

    [JsonPropertyName("details")] public IReadOnlyList<FateDetails> FateDetails { get; init; } = [];

    // The visual effects of the skill and the fates are built in GodTemplates.
    [JsonIgnore] public ObjectTemplate? SkillVFX => GodTemplates.Of(GodType).SkillVFX;
    [JsonIgnore] public ObjectTemplate? SupSkillVFX => GodTemplates.Of(GodType).SupSkillVFX;
    [JsonIgnore] public ObjectTemplate? SkillParabolicVFX => GodTemplates.Of(GodType).SkillParabolicVFX;
    [JsonIgnore] public ObjectTemplate? SkillDamageVFX => GodTemplates.Of(GodType).SkillDamageVFX;
    [JsonIgnore] public ObjectTemplate? BuffVFX => GodTemplates.Of(GodType).BuffVFX;
    [JsonIgnore] public IReadOnlyList<FateObjectVFX> FateVFX => GodTemplates.Of(GodType).FateVFX;

    [JsonIgnore] public string GodName => Locales.Get($"god.{Id}_name");

    /// <summary>The descriptions of the skill at god levels 1, 2 and 3.</summary>
    [JsonIgnore]
    public string[] ResonanceDescription =>
        [.. Enumerable.Range(1, ResonanceLevels).Select(level => Locales.Get($"god.{Id}_resonance{level}"))];

    [JsonIgnore] public string? SlotBackground => null;
    [JsonIgnore] public string? SlotDisplayImage => GetSprite();
    [JsonIgnore] public ItemTier Tier => ItemTier.NONE;
    [JsonIgnore] public string LoadoutHeader => GodName;
    [JsonIgnore] public string LoadoutDescriptionText => Locales.Get($"god.{Id}_desc");
    [JsonIgnore] public string LoadoutImagePath => "UI_image_" + Id.ToUpperInvariant();

    /// <summary>The name of its model.</summary>
    [JsonIgnore] public string ShowModel => Id.ToLowerInvariant();

    public string GetSprite() => "Icon_" + Id;

    /// <summary>Returns the fate's definition itself, not a copy. Logs an error and returns null for an unknown id.</summary>
    public FateDetails? GetFateDetialById(string id)
    {
        var details = FateDetails.FirstOrDefault(fate => fate.Id == id);
        if (details == null) Log.Error("There're no fate details data");
        return details;
    }

    public bool TryToUnlock()
    {
        var unlockedIds = GameCore.UnlockedContentData.GodIds;
        bool isNew = !unlockedIds.Contains(Id);
        if (!Unlocks.TryToUnlock(Id, UnlockCondition, unlockedIds)) return false;
        if (isNew) ActionManager.OnUnlockGod?.Invoke(Id);
        return true;
    }
}
