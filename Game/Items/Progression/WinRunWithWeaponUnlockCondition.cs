using Kelvara.Core;

namespace Kelvara.Items;

/// <summary>Unlocks content after a run is won with one weapon. Not placed in any scene.</summary>
public sealed class WinRunWithWeaponUnlockCondition : BaseUnlockCondition
{
    public required string WeaponId { get; init; }

    public override string GetUnlockConditionText() =>
        GetText("lockcondition.unlock_ByWinWithWeapon", GameDataCenter.WeaponConfigDatabase.GetById(WeaponId)?.ItemName ?? "");

    public override bool IsCanUnlock() => base.IsCanUnlock() && Statistics.WinWeaponIds.Values.Any(ids => ids.Contains(WeaponId));
}
