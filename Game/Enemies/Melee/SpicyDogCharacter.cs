namespace Kelvara.Enemies;

/// <summary>A chili on four legs: fast, weak, never alone.</summary>
public sealed class SpicyDogCharacter : MeleeEnemyCharacter;

public sealed record SpicyDogConfigSO : EnemyCharacterConfigSO;

public sealed class SpicyDogState : StateController<SpicyDogIdleState, SpicyDogMovingState, SpicyDogAttackState, SpicyDogDieState>;
public sealed class SpicyDogIdleState : MeleeIdleState;
public sealed class SpicyDogMovingState : MeleeMovingState;
public sealed class SpicyDogAttackState : MeleeAttackState;
public sealed class SpicyDogDieState : DieState;
