namespace Kelvara.Items;

/// <summary>What a slot shows of its content. Pictures are file names without ending.</summary>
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

    /// <summary>Unlocks the content when its condition holds; true when it is unlocked now.</summary>
    bool TryToUnlock();
}
