namespace Kelvara.Enemies;

/// <summary>A fast, weak melee enemy that comes in packs: a chili on four legs.</summary>
public sealed class SpicyDogCharacter : MeleeEnemyCharacter;

public sealed record SpicyDogConfigSO : EnemyCharacterConfigSO;

public sealed class SpicyDogState : StateController<SpicyDogIdleState, SpicyDogMovingState, SpicyDogAttackState, SpicyDogDieState>;
public sealed class SpicyDogIdleState : MeleeIdleState;
public sealed class SpicyDogMovingState : MeleeMovingState;
public sealed class SpicyDogAttackState : MeleeAttackState;
public sealed class SpicyDogDieState : DieState;
