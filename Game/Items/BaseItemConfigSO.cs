using System.Text.Json.Serialization;
using Kelvara.Core;
using Kelvara.Ui;

namespace Kelvara.Items;

/// <summary>What items, weapons and augments have in common.</summary>
public abstract record BaseItemConfigSO : Asset, IUnlockable
{
    /// <summary>Items: T and four digits. Weapons: W and three. Augments: their weapon's id, A and one character. Pools go by this form.</summary>
    [JsonIgnore] public string ItemID => Id;

    public int BaseCoin { get; init; }
    public ItemTier ItemTier { get; init; }
    public BaseUnlockCondition? UnlockCondition { get; init; }
    public IReadOnlyList<StatModifier> StatModifiers { get; init; } = [];

    /// <summary>The table of its texts.</summary>
    protected abstract string TextTable { get; }

    protected abstract bool HasSpecialEffect { get; }

    [JsonIgnore] public string ItemName => LocalizeManager.Get($"{TextTable}.{Id}_name");
    [JsonIgnore] public string ItemDescription => LocalizeManager.Get($"{TextTable}.{Id}_desc");
    [JsonIgnore] public string SpecialEffectDescription => HasSpecialEffect ? LocalizeManager.Get($"{TextTable}.{Id}_effect") : "";

    /// <summary>The picture of its icon, by file name.</summary>
    public virtual string GetSprite() => "Icon_" + Id;

    /// <summary>Items and augments need no unlocking.</summary>
    public virtual bool TryToUnlock() => true;

    // Copies of one weapon or augment are different things; items compare by id.
    public virtual bool Equals(BaseItemConfigSO? other) => ReferenceEquals(this, other);
    public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);
}
