namespace Kelvara.Enemies;

/// <summary>A slow, armoured melee enemy: a bell pepper with fists.</summary>
public sealed class BlazeBehemothCharacter : MeleeEnemyCharacter;

public sealed record BlazeBehemothConfigSO : EnemyCharacterConfigSO;

public sealed class BlazeBehemothState : StateController<BlazeBehemothIdleState, BlazeBehemothMovingState, BlazeBehemothAttackState, BlazeBehemothDieState>;
public sealed class BlazeBehemothIdleState : MeleeIdleState;
public sealed class BlazeBehemothMovingState : MeleeMovingState;
public sealed class BlazeBehemothAttackState : MeleeAttackState;
public sealed class BlazeBehemothDieState : DieState;
