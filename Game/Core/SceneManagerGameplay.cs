using Kelvara.Persistence;
using Kelvara.Player;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>What the run scene does at the moment.</summary>
public enum GameplayStage { SELECT_CHAMBER = 0, START_GAME = 1, END_GAME = 2, END_RUN = 3 }

/// <summary>Strings chambers together to a run.</summary>
public class SceneManagerGameplay : SceneManagerBase
{
    /// <summary>The record of a ranked run; never stored.</summary>
    public RunProgression rankProgression = new(Guid.NewGuid().ToString("D"));

    /// <summary>Effects that belong to nobody: deaths, revivals, hits.</summary>
    public Dictionary<int, List<SceneObject>> effectPool = [];

    /// <summary>Enemies, their projectiles and spawn effects, by key.</summary>
    public PoolingObject EnemyPooling { get; } = new();
    public SceneObject? EnemyPoolingContainer { get; set; }
    public SceneObject? EnemyEffectPoolingContainer { get; set; }

    public GameplayStage GameplayStage { get; set; }
    public PlayerCharacter? Player { get; set; }
    public IChamberController? CurrentController { get; set; }
}
