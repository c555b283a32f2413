using System.Globalization;
using System.Text.Json.Serialization;
using Kelvara.Core;
using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Items;

/// <summary>The definition of an augment, which changes a weapon for the rest of the run.</summary>
public record WeaponAugmentSO : BaseItemConfigSO, ISlotInfo
{
    /// <summary>The flat damage that the augment adds to the weapon.</summary>
    public float BaseDamage { get; init; }

    /// <summary>The layer on which its part of the weapon's picture is drawn.</summary>
    public int LayerPartRender { get; init; }

    /// <summary>The damage modifiers that it adds to the weapon, usually percentages of the player's stats.</summary>
    public IReadOnlyList<StatModifier> DamageModifiers { get; init; } = [];

    /// <summary>Changes of the player's stats while attached.</summary>
    public IReadOnlyList<StatModifier> PlayerStatModifiers { get; init => field = StatModifier.Identify(value); } = [];

    /// <summary>Changes of the weapon's stats while attached.</summary>
    public override IReadOnlyList<StatModifier> StatModifiers { get; init => field = StatModifier.Identify(value); } = [];

    /// <summary>The augment's number from 1 to 11, read from its id, where 10 is written as A and 11 as B.</summary>
    [JsonIgnore] public int Number => Id.Length > 5 && int.TryParse(Id.AsSpan(5), NumberStyles.HexNumber, CultureInfo.InvariantCulture, out int n) ? n : 0;

    /// <summary>The template of the augment's behaviour, or null if it has none.</summary>
    [JsonIgnore] public ObjectTemplate? AugmentPrefab { get => field ?? WeaponTemplates.FindAugment(this); init; }

    /// <summary>Always empty, because the special effect text describes an augment.</summary>
    [JsonIgnore] public override string ItemDescription => "";

    protected override string TextTable => "augment";
    protected override bool HasSpecialEffect => true;

    /// <summary>Returns the name of the picture of the part that it adds to the weapon.</summary>
    public string GetAugmentSpritePart() => "Part_" + Id;

    public bool BelongsTo(string weaponId) => Id.StartsWith(weaponId, StringComparison.Ordinal);
}
