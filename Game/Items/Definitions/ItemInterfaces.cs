namespace Kelvara.Items;

/// <summary>The background, icon and tier that a slot displays. Pictures are file names without an extension.</summary>
public interface ISlotInfo
{
    string? SlotBackground { get; }
    string? SlotDisplayImage { get; }
    ItemTier Tier { get; }
}

/// <summary>What the loadout and result screens show of a character, a weapon or a god.</summary>
public interface ILoadoutInfo
{
    string LoadoutHeader { get; }
    string LoadoutDescriptionText { get; }
    string LoadoutImagePath { get; }
    Vector3 LoadoutImageOffset { get; }
    float LoadoutImageSizeMultiplier { get; }
    Vector3 LoadoutCoverImageOffset { get; }
    float LoadoutCoverImageSizeMultiplier { get; }
    Vector3 LoadoutResultImageOffset { get; }
    float LoadoutResultImageSizeMultiplier { get; }
}

/// <summary>Content that starts locked unless its definition says otherwise.</summary>
public interface IUnlockable
{
    BaseUnlockCondition? UnlockCondition { get; }

    /// <summary>Unlocks the content if its condition is met. Returns true if it is unlocked afterwards.</summary>
    bool TryToUnlock();
}
