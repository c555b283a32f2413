using System.Text.Json.Serialization;

namespace Kelvara.Items;

/// <summary>An item that the player can own during a run.</summary>
public record ItemConfigSO : BaseItemConfigSO, ISlotInfo
{
    public ItemType ItemType { get; init; }

    /// <summary>The maximum number of copies in one run, or -1 for no limit.</summary>
    public int Limit { get; init; } = -1;

    /// <summary>If false, the item does not appear in the game.</summary>
    public bool IsAvailable { get; init; } = true;

    public bool IsShowInShop { get; init; } = true;

    /// <summary>If true, the item is offered only on the stat booster screen.</summary>
    public bool IsStatBooster { get; init; }

    public Color StatBoosterColor { get; init; } = Color.White;
    public IReadOnlyList<BaseItemEffect> Effects { get; init; } = [];

    [JsonIgnore]
    public override string SpecialEffectDescription =>
        Effects.OfType<AddStatusEffectItemEffect>().Aggregate(base.SpecialEffectDescription, (text, effect) => effect.StatusEffectSO.Value.InsertValues(text));

    protected override string TextTable => "item";
    protected override string? TierBackground => IsStatBooster ? "slot_elixir" : base.TierBackground;
    protected override bool HasSpecialEffect => Effects.Count > 0;

    public virtual bool Equals(ItemConfigSO? other) =>
        ReferenceEquals(this, other) || (other is not null && other.GetType() == GetType() && other.Id == Id);

    public override int GetHashCode() => Id.GetHashCode(StringComparison.Ordinal);
}
