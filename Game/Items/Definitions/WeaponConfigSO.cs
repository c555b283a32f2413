using System.Text.Json;
using System.Text.Json.Serialization;
using Kelvara.Core;
using Kelvara.Ui;
using Kelvara.Weapons;

namespace Kelvara.Items;

/// <summary>A weapon as designers wrote it.</summary>
public record WeaponConfigSO : BaseItemConfigSO, ISlotInfo, ILoadoutInfo
{
    /// <summary>Pictures of the weapon by its level.</summary>
    public IReadOnlyList<string> WeaponLevelIconNames { get; init; } = [];

    public Vector3 LoadoutImageOffset { get; init; }
    public float LoadoutImageSizeMultiplier { get; init; } = 1;
    public Vector3 LoadoutCoverImageOffset { get; init; }
    public float LoadoutCoverImageSizeMultiplier { get; init; } = 1;
    public Vector3 LoadoutResultImageOffset { get; init; }
    public float LoadoutResultImageSizeMultiplier { get; init; } = 1;
    public float BaseDamage { get; init; }

    /// <summary>What each level of the player adds to a hit, for weapons that grow that way.</summary>
    public float BaseDamagePerLevel { get; init; }

    /// <summary>The first entry of a stat is its base, the others change it: a percentage of nothing would be lost.</summary>
    public override IReadOnlyList<StatModifier> StatModifiers
    {
        get;
        init => field = value.DistinctBy(m => m.statType).All(m => m.statModifierType == StatModifierType.FLAT)
            ? value : throw new JsonException("The first entry of each stat must be FLAT.");
    } = [];

    /// <summary>What the player's stats add to its damage. Its own stats are in <see cref="BaseItemConfigSO.StatModifiers"/>.</summary>
    public IReadOnlyList<StatModifier> DamageModifiers { get; init; } = [];

    /// <summary>What the player gains with each level while holding it.</summary>
    public IReadOnlyList<StatModifier> PlayerStatModifiersPerlv { get; init; } = [];

    public WeaponType WeaponType { get; init; }

    /// <summary>What is built from it; null: there is no such weapon yet.</summary>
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
        WeaponType.Range => LocalizeManager.Get("general.range"),
        WeaponType.Melee => LocalizeManager.Get("general.melee"),
        _ => "",
    };
}
