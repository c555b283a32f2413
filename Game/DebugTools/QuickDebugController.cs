using Kelvara.Core;

namespace Kelvara.DebugTools;

/// <summary>Keeps the cheats that parts of the game register for development builds. Without a live panel nothing happens.</summary>
public sealed class QuickDebugController : Component
{
    public readonly record struct CustomCommand(string name, Func<bool> condition, Action action);

    readonly List<CustomCommand> customCommand = [];

    public static QuickDebugController? instance { get => field.Alive(); private set; }

    public bool IsOpenAugment { get; set; }
    public IReadOnlyList<CustomCommand> CustomCommands => customCommand;

    /// <summary>A command of the same name goes.</summary>
    public static void AddCustom(string name, Func<bool> condition, Action action)
    {
        RemoveCustom(name);
        instance?.customCommand.Add(new(name, condition, action));
    }

    public static void RemoveCustom(string name) => instance?.customCommand.RemoveAll(c => c.name == name);

    /// <summary>A chamber is fought.</summary>
    public static bool IsStartGameplay() =>
        CoreGameManager.Instance is { GameplaySceneManager.GameplayStage: GameplayStage.START_GAME, Player: not null };

    protected override void OnCreate()
    {
        if (instance != null) Object.Destroy();
        else instance = this;
    }

    protected override void OnStart() => CoreGameManager.Instance.AbilityManager.AddHackFuntion();
}
