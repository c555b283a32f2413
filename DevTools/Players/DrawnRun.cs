using Kelvara.Core;
using Kelvara.Desktop;
using Kelvara.Player;

namespace Kelvara.DevTools;

/// <summary>A Hard run that can be drawn. Its player is healed before it dies, so that every run reaches the last floor.</summary>
sealed class DrawnRun : IDisposable
{
    public const float Frame = 1 / 60f;

    const float HealBelowShare = 0.5f;

    // The script does not dodge.
    const float ScriptHealth = 3000, ScriptRegeneration = 600;

    readonly ScriptedRun run;
    readonly Action play;
    readonly Presenter presenter;
    readonly RunOptions options;
    readonly string folder = Directory.CreateTempSubdirectory("kelvara-").FullName;
    readonly bool isHonest;
    bool isArmed;

    /// <param name="isHonest">The <see cref="HonestPlayer"/> plays. Otherwise the script runs in circles through as many hordes as it can.</param>
    public DrawnRun(Presenter presenter, RunOptions options, bool isHonest, string weapon = "W001", string god = "G01")
    {
        this.presenter = presenter;
        this.options = options;
        Effects.Random = new(options.Seed);
        run = ScriptedRun.New(folder, options.Seed, new(Weapon: weapon, God: god, Difficulty: DifficultyLevel.Hard));
        run.Seeks = MapType.Horde;
        play = isHonest ? new HonestPlayer(run.Keys, PlayerSkill.Good, seeksSmiths: false, seed: -options.Seed).Act : run.Player.Act;
        this.isHonest = isHonest;
        presenter.Resize(World, options.Width, options.Height);
    }

    public World World => run.World;
    public Drawables Seen => World.Single<Drawables>();
    public static int Floor => CoreGameManager.hasInstance && GameCore.GameplaySceneManager != null ? GameCore.CurrentFloor : 0;
    public static bool IsOver => Floor > 0 && ScriptedRun.IsOver;

    /// <summary>The running fight, or null between two fights.</summary>
    public static GameController? Fight =>
        Floor > 0
        && GameCore.GameplaySceneManager is { GameplayStage: GameplayStage.START_GAME, CurrentController: GameController { IsInGameplay: true } fight }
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

        if (Fight != null && GameCore.Player is { isDie: false } player) KeepAlive(player);
        play();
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
        isArmed = true;
        if (isHonest) return;
        Give(CharacterStatType.MAX_HP, ScriptHealth);
        Give(CharacterStatType.HP_REGENERATION, ScriptRegeneration);
        World.Preferences.Set(PreferenceKeys.AutoGod, 1);
    }

    static void KeepAlive(PlayerCharacter player)
    {
        if (GameCore.PlayerData.GetFinalStatByType(CharacterStatType.REVIVALS, isClamped: false) < 1) Give(CharacterStatType.REVIVALS, 1);
        float maxHp = player.GetFinalStatClampedValue(CharacterStatType.MAX_HP);
        if (player.CurrentHp < maxHp * HealBelowShare) player.HealCurrentHp(maxHp * (1 - HealBelowShare));
    }
}
