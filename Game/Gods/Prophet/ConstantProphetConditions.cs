namespace Kelvara.Gods;

/// <summary>A condition that is always true. Not placed in any scene.</summary>
public sealed class TrueConditionProphetCondition : BaseProphetCondition { public override bool Condition() => true; }

/// <summary>A condition that is always false. Not placed in any scene.</summary>
public sealed class FalseConditionProphetCondition : BaseProphetCondition { public override bool Condition() => false; }
