using Kelvara.Enemies;
using Kelvara.Items;

namespace Kelvara.Core;

/// <summary>Runs a combat chamber.</summary>
public abstract class GameController : Component, IChamberController
{
    protected AuraEnemyController auraEnemyController = new();

    public EnemySpawner? EnemySpawner { get; set; }
    public ItemSpawner? ItemSpawner { get; set; }
    public BaseFloorConfig? FloorConfig { get; protected set; }
    public GameplayDataConfigSO? GameplayConfig { get; protected set; }

    /// <summary>Seconds since an endless chamber began; each wave makes its enemies stronger.</summary>
    public virtual float GetEndlessGameTime() => 0;
    public virtual int GetEndlessWave() => 0;
    public AuraEnemyController GetAuraEnemyController() => auraEnemyController;

    /// <summary>Ends the fight with this report.</summary>
    public virtual void HandleEndGame(IChamberController.ChamberEndData chamberEndData) { }

    /// <summary>True: with what this kind of chamber adds to the pause between waves.</summary>
    public virtual void SetTimeSpawnInterval(bool modifyDefault) { }

    public abstract bool IsInGameplay { get; }
    public abstract MapType MapType { get; }
    public abstract SceneObject PlayerSpawnPoint { get; }
    public abstract event IChamberController.EndChamberAction OnEndChamber;
    public abstract IEnumerator<Wait> InitializeChamber(GameplayDataConfigSO gameplayData, Action<float, string>? loading);
    public abstract void StartPreState();
    public abstract void StartMainState();
    public abstract void StartPostState();
}
