using Kelvara.Core;
using Kelvara.Desktop;

namespace Kelvara.DevTools;

/// <summary>A scripted Hard run that can be drawn. Its player cannot die, and grows stronger only by what the script picks up.</summary>
sealed class DrawnRun : IDisposable
{
    public const float Frame = 1 / 60f;

    const float Health = 3000, Regeneration = 600;

    readonly ScriptedRun run;
    readonly Presenter presenter;
    readonly RunOptions options;
    readonly string folder = Directory.CreateTempSubdirectory("kelvara-").FullName;
    bool isArmed;

    public DrawnRun(Presenter presenter, RunOptions options, string weapon = "W001", string god = "G01")
    {
        this.presenter = presenter;
        this.options = options;
        Effects.Random = new(options.Seed);
        run = ScriptedRun.New(folder, options.Seed, new(Weapon: weapon, God: god, Difficulty: DifficultyLevel.Hard));
        run.Seeks = MapType.Horde;
        presenter.Resize(World, options.Width, options.Height);
    }

    public World World => run.World;
    public Drawables Seen => World.Single<Drawables>();
    public static int Floor => CoreGameManager.hasInstance && GameCore.GameplaySceneManager != null ? GameCore.CurrentFloor : 0;
    public static bool IsOver => Floor > 0 && ScriptedRun.IsOver;

    /// <summary>Null between two fights.</summary>
    public static GameController? Fight =>
        Floor > 0 && GameCore.GameplaySceneManager is { GameplayStage: GameplayStage.START_GAME, CurrentController: GameController { IsInGameplay: true } fight }
            ? fight
            : null;

    /// <summary>What the player does in this frame. It is no part of the game's cost.</summary>
    public void Act()
    {
        if (Floor == 0) return;
        if (Fight != null && !isArmed) Arm();
        foreach (var canvas in Seen.Canvases)
        {
            if (Vector2.Distance(canvas.Size * canvas.PixelsPerUnit, Seen.ScreenSize) > 1) canvas.Resize(options.Width, options.Height);
        }

        run.Player.Act();
    }

    public void Step()
    {
        World.Step(Frame);
        Presenter.Step(World);
    }

    public void Draw() => presenter.Draw(World, options.Width, options.Height);

    public void Dispose()
    {
        run.Quit();
        run.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    public static void Give(CharacterStatType type, float value) =>
        GameCore.PlayerData.AddStatModifier(new(type, StatModifierType.FLAT, value), calWithMod: false);

    void Arm()
    {
        Give(CharacterStatType.MAX_HP, Health);
        Give(CharacterStatType.HP_REGENERATION, Regeneration);
        Give(CharacterStatType.REVIVALS, 5);
        World.Preferences.Set(PreferenceKeys.AutoGod, 1);
        isArmed = true;
    }
}
