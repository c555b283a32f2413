using System.Globalization;
using System.Text.Json.Serialization;
using Kelvara.Core;
using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Items;

/// <summary>What changes a weapon for the rest of the run.</summary>
public record WeaponAugmentSO : BaseItemConfigSO, ISlotInfo
{
    /// <summary>The base damage of what the augment itself does.</summary>
    public float BaseDamage { get; init; }

    /// <summary>The layer on which its part of the weapon's picture is drawn.</summary>
    public int LayerPartRender { get; init; }

    /// <summary>What the player's stats add to the weapon's damage while attached.</summary>
    public IReadOnlyList<StatModifier> DamageModifiers { get; init; } = [];

    /// <summary>Changes of the player's stats while attached.</summary>
    public IReadOnlyList<StatModifier> PlayerStatModifiers { get; init => field = StatModifier.Identify(value); } = [];

    /// <summary>Changes of the weapon's stats while attached.</summary>
    public override IReadOnlyList<StatModifier> StatModifiers { get; init => field = StatModifier.Identify(value); } = [];

    /// <summary>From 1 to 11. The tenth is written A, the eleventh B.</summary>
    [JsonIgnore] public int Number => Id.Length > 5 && int.TryParse(Id.AsSpan(5), NumberStyles.HexNumber, CultureInfo.InvariantCulture, out int n) ? n : 0;

    /// <summary>What is attached to the weapon; null: nothing but the numbers.</summary>
    [JsonIgnore] public ObjectTemplate? AugmentPrefab { get => field ?? WeaponTemplates.FindAugment(this); init; }

    /// <summary>Its special effect says it all.</summary>
    [JsonIgnore] public override string ItemDescription => "";

    protected override string TextTable => "augment";
    protected override bool HasSpecialEffect => true;

    /// <summary>The picture of the part that it adds to the weapon.</summary>
    public string GetAugmentSpritePart() => "Part_" + Id;

    public bool BelongsTo(string weaponId) => Id.StartsWith(weaponId, StringComparison.Ordinal);
}
