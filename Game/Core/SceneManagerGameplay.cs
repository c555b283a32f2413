using Kelvara.Persistence;
using Kelvara.Player;

namespace Kelvara.Core;

/// <summary>Strings chambers together to a run.</summary>
public class SceneManagerGameplay : SceneManagerBase
{
    /// <summary>The record of a ranked run; never stored.</summary>
    public RunProgression rankProgression = new(Guid.NewGuid().ToString("D"));

    /// <summary>Effects that belong to nobody: deaths, revivals, hits.</summary>
    public Dictionary<int, List<SceneObject>> effectPool = [];

    public PlayerCharacter? Player { get; set; }
    public IChamberController? CurrentController { get; set; }
}
