using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;

namespace Kelvara.Tests;

/// <summary>An empty first floor with one player, and helpers to play on it. All static state starts clean, and a test fails if an event handler
/// outlives the world.</summary>
public abstract class TestWorld : IDisposable
{
    readonly string saveFolder = Path.Combine(Path.GetTempPath(), $"kelvara-test-{Guid.NewGuid():N}");

    protected TestWorld()
    {
        Singletons.Reset();
        ActionManager.Reset();
        World = new(seed: 1) { OnError = static (_, e) => ExceptionDispatchInfo.Throw(e) };

        Core = CoreGameManager.Build(GameConfig, saveFolder);
        World.Add(Core.Object);

        Core.CurrentGameMode = GameMode.Casual;
        Core.CurrentGameState = GameState.Playing;
        Core.CurrentFloor = 1;
        Core.MaxFloor = 12;
        Core.SaveLoadSystem.GetCurrentGameData();
        PlayerData.Initialize(Character);

        Player = World.Add(PlayerTemplate.Build()).Require<PlayerCharacter>();
        Player.Object.Active = true;
        Core.CurrentSceneManager = World.Add(new SceneObject("Run")).Add(new SceneManagerGameplay { Player = Player });
        World.Step(0.01f);
    }

    protected World World { get; }
    protected CoreGameManager Core { get; }
    protected PlayerData PlayerData => Core.PlayerData;
    protected PlayerCharacter Player { get; }

    /// <summary>A config without stat bounds, so that a test sees the unclamped values.</summary>
    protected virtual GameConfigSO GameConfig => new() { PriceMultiplierConfig = new() { FloorPriceRerollConfigs = [new(1, 10)] } };

    /// <summary>A character that has every stat at 0 and no passive.</summary>
    protected virtual PlayerCharacterConfigSO Character => new()
    {
        CharacterStats = [.. Enum.GetValues<CharacterStatType>().Select(type => new CharacterStat(type, StatModifierType.FLAT, 0))],
    };

    // ---- helpers ----

    /// <summary>Returns the player's stat for the run, including temporary modifiers.</summary>
    protected float Stat(CharacterStatType type) => PlayerData.GetFinalStatByType(type, isClamped: false);

    protected void Run(double seconds) => World.Run(seconds);

    /// <summary>Lets time pass in steps of so many seconds until the condition holds.</summary>
    protected void Until(Func<bool> condition, double step = 0.05, [CallerArgumentExpression(nameof(condition))] string text = "") =>
        Bounded.Until(condition, () => Run(step), text: text);

    protected EnemyCharacter Spawn(string enemyId = "TEST")
    {
        var enemy = new SceneObject(enemyId, Layers.Enemy).Add(new EnemyCharacter { enemyId = enemyId });
        World.Add(enemy.Object);
        return enemy;
    }

    /// <summary>The player kills so many enemies of one kind, one by one.</summary>
    protected void Kill(int enemies = 1, string enemyId = "TEST")
    {
        var enemy = Spawn(enemyId);
        for (int i = 0; i < enemies; i++) ActionManager.OnKillEnemy?.Invoke(new(Player), enemy);
        enemy.Object.Destroy();
    }

    protected static void StartChamber()
    {
        ActionManager.OnStartChamber?.Invoke();
        ActionManager.OnStartGameController?.Invoke();
    }

    protected static void EndChamber()
    {
        SafeExecution.SafeInvoke(ActionManager.OnEndChamber);
        ActionManager.OnEndGameController?.Invoke();
    }

    public virtual void Dispose()
    {
        PlayerData.ClearData();
        World.DestroyAll(o => o != Core.Object);    // the others may still ask the core manager
        World.Clear();
        Directory.Delete(saveFolder, recursive: true);
        var left = ActionManager.Events().Where(e => e.GetValue(null) != null).Select(e => e.Name).ToList();
        ActionManager.Reset();
        Assert.Empty(left);
        GC.SuppressFinalize(this);
    }
}
