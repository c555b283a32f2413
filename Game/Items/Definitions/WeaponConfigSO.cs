using System.Text.Json;
using System.Text.Json.Serialization;
using Kelvara.Core;
using Kelvara.Weapons;

namespace Kelvara.Items;

/// <summary>The definition of a weapon in the content.</summary>
public record WeaponConfigSO : BaseItemConfigSO, ISlotInfo, ILoadoutInfo
{
    /// <summary>The names of the weapon's icons by level.</summary>
    public IReadOnlyList<string> WeaponLevelIconNames { get; init; } = [];

    public Vector3 LoadoutImageOffset { get; init; }
    public float LoadoutImageSizeMultiplier { get; init; } = 1;
    public Vector3 LoadoutCoverImageOffset { get; init; }
    public float LoadoutCoverImageSizeMultiplier { get; init; } = 1;
    public Vector3 LoadoutResultImageOffset { get; init; }
    public float LoadoutResultImageSizeMultiplier { get; init; } = 1;
    public float BaseDamage { get; init; }

    /// <summary>The bonus damage per player level, for weapons that use it.</summary>
    public float BaseDamagePerLevel { get; init; }

    /// <summary>The weapon's own stats. The first entry of each stat is its base value and must be flat; later entries modify it.</summary>
    public override IReadOnlyList<StatModifier> StatModifiers
    {
        get;
        init => field = value.DistinctBy(m => m.statType).All(m => m.statModifierType == StatModifierType.FLAT)
            ? value : throw new JsonException("The first entry of each stat must be FLAT.");
    } = [];

    /// <summary>The damage that the weapon gains from the player's stats. Its
    /// own stats are in <see cref="BaseItemConfigSO.StatModifiers"/>.</summary>
    public IReadOnlyList<StatModifier> DamageModifiers { get; init; } = [];

    /// <summary>The stats that the player gains with each level while holding the weapon.</summary>
    public IReadOnlyList<StatModifier> PlayerStatModifiersPerlv { get; init; } = [];

    public WeaponType WeaponType { get; init; }

    /// <summary>The templates of the weapon's objects, or null if the weapon is not implemented.</summary>
    [JsonIgnore] public WeaponTemplate? Template { get => field ?? WeaponTemplates.Find(Id); init; }

    /// <summary>The name of its model.</summary>
    [JsonIgnore] public string WeaponShowModel => Id.ToLowerInvariant();

    [JsonIgnore] public string LoadoutHeader => ItemName;
    [JsonIgnore] public string LoadoutDescriptionText => ItemDescription;
    [JsonIgnore] public string LoadoutImagePath => "UI_image_" + Id.ToUpperInvariant();
    protected override string TextTable => "weapon";
    protected override bool HasSpecialEffect => false;

    public override string GetSprite() => $"Icon_{Id}_Show";
    public string GetSprite(int level) => WeaponLevelIconNames[level];

    public override bool TryToUnlock()
    {
        var unlockedIds = GameCore.UnlockedContentData.WeaponIds;
        bool isNew = !unlockedIds.Contains(Id);
        if (!Unlocks.TryToUnlock(Id, UnlockCondition, unlockedIds)) return false;
        if (isNew) ActionManager.OnUnlockWeapon?.Invoke(Id);
        return true;
    }

    public string GetWeaponTypeDescription() => WeaponType switch
    {
        WeaponType.Range => Locales.Get("general.range"),
        WeaponType.Melee => Locales.Get("general.melee"),
        _ => "",
    };
}
