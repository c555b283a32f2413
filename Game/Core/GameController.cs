using Kelvara.Enemies;
using Kelvara.Items;

namespace Kelvara.Core;

/// <summary>Runs a combat chamber.</summary>
public abstract class GameController : Component, IChamberController
{
    public EnemySpawner? EnemySpawner { get; set; }
    public ItemSpawner? ItemSpawner { get; set; }

    public abstract bool IsInGameplay { get; }
    public abstract MapType MapType { get; }
    public abstract SceneObject PlayerSpawnPoint { get; }
    public abstract event IChamberController.EndChamberAction OnEndChamber;
    public abstract IEnumerator<Wait> InitializeChamber(GameplayDataConfigSO gameplayData, Action<float, string>? loading);
    public abstract void StartPreState();
    public abstract void StartMainState();
    public abstract void StartPostState();
}
