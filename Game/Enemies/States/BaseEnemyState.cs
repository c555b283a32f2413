namespace Kelvara.Enemies;

/// <summary>Holds a state controller together with its enemy. No kind of enemy derives from it. Not placed in any scene.</summary>
public class BaseEnemyState<T>(StateController stateController, T enemy) where T : EnemyCharacter
{
    protected readonly StateController sc = stateController;
    protected readonly T e = enemy;
}
