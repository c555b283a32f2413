namespace Kelvara.Gods;

/// <summary>Always holds. Not placed in any scene.</summary>
public sealed class TrueConditionProphetCondition : BaseProphetCondition { public override bool Condition() => true; }

/// <summary>Never holds. Not placed in any scene.</summary>
public sealed class FalseConditionProphetCondition : BaseProphetCondition { public override bool Condition() => false; }
