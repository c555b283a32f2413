namespace Kelvara.Gods;

/// <summary>A reward that gives nothing. Not placed in any scene.</summary>
public sealed class GiveMeWeaponProphetReward : BaseSlotProphetReward { public override void GiveReward() { } }

/// <summary>A reward that only shows a text. Not placed in any scene.</summary>
public sealed class GainHoorBuffProphetReward : BaseTextProphetReward { public override string GetRewardInfo() => "+BUFF"; }

/// <summary>A reward that gives nothing. Not placed in any scene.</summary>
public sealed class GainEirBuffProphetReward : BaseProphetReward { public override void GiveReward() { } }

/// <summary>A reward that gives nothing. Not placed in any scene.</summary>
public sealed class HoorAndEirWillAngryProphetReward : BaseProphetReward { public override void GiveReward() { } }

/// <summary>A reward that gives nothing. Not placed in any scene.</summary>
public sealed class DieOnceGainFateFlavorProphetReward : BaseProphetReward { public override void GiveReward() { } }

/// <summary>A reward that gives nothing. Not placed in any scene.</summary>
public sealed class EnteringContestChamberProphetReward : BaseProphetReward { public override void GiveReward() { } }

/// <summary>A reward that gives nothing. Not placed in any scene.</summary>
public sealed class LeaveWithNothingProphetReward : BaseProphetReward { public override void GiveReward() { } }

/// <summary>A reward that gives nothing. Not placed in any scene.</summary>
public sealed class GiveMeAChallengeProphetReward : BaseProphetReward { public override void GiveReward() { } }

/// <summary>A reward that gives nothing. Not placed in any scene.</summary>
public sealed class GiveMeAGodChallengeProphetReward : BaseProphetReward { public override void GiveReward() { } }
