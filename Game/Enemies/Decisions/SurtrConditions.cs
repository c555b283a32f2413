using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>The settings of a condition that the boss lost a given fraction of its HP within a given time. Not placed in any scene.</summary>
public sealed record DamageInSecondSurtrEnemyConditionConfig : EnemyConditionConfig
{
    public float DamageScale { get; init; }
    public float Duration { get; init; }

    public override bool IsConditionValid() => DamageScale > 0 && Duration > 0;
    public override BaseEnemyCondition GetEnemyCondition(EnemyCharacter enemy) => new DamageInSecondSurtrCondition(DataOf(enemy), DamageScale, Duration);
}

/// <summary>Tests the damage that the boss took recently. Not placed in any scene.</summary>
public sealed class DamageInSecondSurtrCondition(EnemyConditionData data, float minDamageScale, float duration) : BaseEnemyCondition(data)
{
    readonly float _maxHp = data.EnemyCharacter.GetFinalStatClampedValue(CharacterStatType.MAX_HP);

    public override bool Condition(EnemyCharacter enemy)
    {
        if (GameCore.RunProgressionData is { IsEndless: true }) return false;
        if (enemy.CalculateTotalDamageInTimeRange(duration) / _maxHp < minDamageScale) return false;
        enemy.ClearCachedDamageInfo();    // The same damage must not trigger it twice.
        return true;
    }
}

/// <summary>The settings of a condition that compares the fraction of the chamber's time that is left. Not placed in any scene.</summary>
public sealed record GameTimerSurtrEnemyConditionConfig : EnemyConditionConfig
{
    public float TimeScale { get; init; }
    public bool IsLessThan { get; init; }

    public override bool IsConditionValid() => TimeScale > 0;
    public override BaseEnemyCondition GetEnemyCondition(EnemyCharacter enemy) => new GameTimerSurtrCondition(DataOf(enemy), TimeScale, IsLessThan);
}

/// <summary>Compares the chamber's timer with a share of its full time. Not placed in any scene.</summary>
public sealed class GameTimerSurtrCondition(EnemyConditionData data, float gameTimerScale, bool isLessThan) : BaseEnemyCondition(data)
{
    readonly GameController? _gameController = GameCore.CurrentGameController;
    readonly float _maxGameTime = GameCore.CurrentGameController?.GetFullGameTime() ?? 0;

    public override bool Condition(EnemyCharacter enemy)
    {
        float left = (_gameController.Alive()?.GetTime() ?? 0) / _maxGameTime;
        return isLessThan ? left < gameTimerScale : gameTimerScale < left;
    }
}

/// <summary>The settings of a condition that compares the seconds since the chamber began. Not placed in any scene.</summary>
public sealed record GameTimerTotalSurtrEnemyConditionConfig : EnemyConditionConfig
{
    public float TotalSeconds { get; init; }
    public bool IsLessThan { get; init; }

    public override bool IsConditionValid() => TotalSeconds > 0;
    public override BaseEnemyCondition GetEnemyCondition(EnemyCharacter enemy) => new GameTimerTotalSurtrCondition(DataOf(enemy), TotalSeconds, IsLessThan);
}

/// <summary>Compares the chamber's time with a number of seconds. Not placed in any scene.</summary>
public sealed class GameTimerTotalSurtrCondition(EnemyConditionData data, float totalSeconds, bool isLessThan) : BaseEnemyCondition(data)
{
    readonly GameController? _gameController = GameCore.CurrentGameController;
    readonly float _maxGameTime = GameCore.CurrentGameController?.GetFullGameTime() ?? 0;

    public override bool Condition(EnemyCharacter enemy)
    {
        float passed = _maxGameTime - (_gameController.Alive()?.GetTime() ?? 0);
        return isLessThan ? passed < totalSeconds : totalSeconds < passed;
    }
}

/// <summary>The settings of a condition that needs a minimum difficulty. Not placed in any scene.</summary>
public sealed record MinDificultySurtrEnemyConditionConfig : EnemyConditionConfig
{
    public DifficultyLevel DifficultyLevel { get; init; }

    public override bool IsConditionValid() => true;
    public override BaseEnemyCondition GetEnemyCondition(EnemyCharacter enemy) => new MinDifficultySurtrCondition(DataOf(enemy), DifficultyLevel);
}

/// <summary>True on the given difficulty or a higher one. Not placed in any scene.</summary>
public sealed class MinDifficultySurtrCondition(EnemyConditionData data, DifficultyLevel difficultyLevel) : BaseEnemyCondition(data)
{
    public override bool Condition(EnemyCharacter enemy) => GameCore.DifficultyLevel >= difficultyLevel;
}
