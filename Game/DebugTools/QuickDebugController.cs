/*
 * Keeps one panel alive across scenes and holds its commands as a list of name, condition and
 * action. OnStart fills the list group by group, and OnFrame reads the two keys and builds the
 * canvas when something is first shown. QuickDebugView then reads the list, shows the commands
 * whose condition holds and runs their actions. The augment and stat menus are no separate panels:
 * they are commands in the same list whose conditions depend on IsOpenAugment and IsOpenStat.
 * Other code can add its own commands through AddCustom.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;

namespace Kelvara.DebugTools;

/// <summary>The panel of cheats in a development build. F3 shows its buttons and F4 the damage taken. In other builds it removes itself.</summary>
public sealed class QuickDebugController : Component
{
    /// <summary>One button of the panel. It is shown while its condition is true.</summary>
    public readonly record struct CustomCommand(string name, Func<bool> condition, Action action);

    const int ROCK_BURST_AMOUNT = 10;
    const float ROCK_BURST_DELAY = 0.15f;
    const float ROCK_SPAM_INTERVAL = 1;
    /// <summary>
    /// Added both to the stored stats and to the living player, see AddStat.
    /// </summary>
    const int StatBoost = 100;
    const int FastestSpeed = 4;
    const int AugmentNumberStart = 5;    // the index at which the number begins in an augment's id

    /// <summary>
    /// The order here is the order of the stat buttons in the grid.
    /// </summary>
    static readonly (string Caption, CharacterStatType Type)[] boostedStats =
    [
        ("HP", CharacterStatType.MAX_HP),
        ("REGEN", CharacterStatType.HP_REGENERATION),
        ("AT_SPEED", CharacterStatType.ATTACK_SPEED),
        ("AT_RANGE", CharacterStatType.ATTACK_RANGE),
        ("PHYSICAL", CharacterStatType.PHYSICAL_DAMAGE),
        ("SPELL", CharacterStatType.SPELL_DAMAGE),
        ("PICKUP", CharacterStatType.PICKUP_RANGE),
    ];

    readonly List<CustomCommand> customCommand = [];
    /// <summary>
    /// Null while no rocks are being spammed. Both ways of ending, by itself or through
    /// StopRockSpam, set it back.
    /// </summary>
    Routine? rockSpamRoutine;
    UiCanvas? canvas;    // built when something is first shown

    /// <summary>
    /// The getter passes the stored panel through Alive, so callers need to test for null and
    /// nothing else.
    /// </summary>
    public static QuickDebugController? instance { get => field.Alive(); private set; }

    /// <summary>The preference that remembers whether the panel is open.</summary>
    public string keyQuickCommand { get; init; } = "kqc";
    public bool isOpen { get; private set; }
    public bool isShowDamage { get; private set; }
    public bool IsOpenAugment { get; set; }
    public bool IsOpenStat { get; set; }
    /// <summary>All commands in the order of the grid, including the hidden ones.</summary>
    public IReadOnlyList<CustomCommand> commandButton => customCommand;

    static TrapController? Traps => GameCore.CurrentGameController?.GetTrapController().Alive();
    bool IsRockSpamRunning => rockSpamRoutine is { IsRunning: true };

    protected override void OnCreate()
    {
        // A second panel leaves before it can overwrite instance, so the first one stays in charge
        // and keeps its commands.
        if (instance != null || !World.Machine.IsDevelopmentBuild)
        {
            Enabled = false;
            Object.Destroy();
            return;
        }

        instance = this;
        isOpen = World.Preferences.GetInt(keyQuickCommand) == 1;
        Object.KeepAcrossScenes();
    }

    protected override void OnStart()
    {
        // The order of these calls decides the order of the grid. AddCustom works through
        // instance, so OnCreate must have set it before.
        AddPlayerCommands();
        AddAugmentCommands();
        AddStatCommands();
        AddFightCommands();
        GameCore.AbilityManager.AddHackFuntion();
    }

    protected override void OnFrame()
    {
        // F3 goes through the stored preference, while the F4 setting lasts as long as this
        // object.
        if (DebugKeys.IsPressed("f3")) ToggleCommand();
        if (DebugKeys.IsPressed("f4")) isShowDamage = !isShowDamage;

        // The panel and the damage label share one canvas, so it stays visible while either is
        // wanted. Once built it is hidden and shown again, not rebuilt.
        bool isVisible = isOpen || isShowDamage;
        if (isVisible && canvas == null)
        {
            canvas = DebugCanvas.Build(new QuickDebugView(this));
            Object.Add(canvas.Object);
        }

        canvas?.Visible = isVisible;
    }

    /// <summary>Adds a command at the end of the grid and removes an older one of the same name. Does nothing without a live panel.</summary>
    public static void AddCustom(string name, Func<bool> condition, Action action)
    {
        // Removing first keeps names unique. A command that is added again therefore moves to the
        // end of the grid.
        RemoveCustom(name);
        instance?.customCommand.Add(new(name, condition, action));
    }

    public static void RemoveCustom(string name) => instance?.customCommand.RemoveAll(command => command.name == name);

    /// <summary>True while the player is inside a chamber of a run.</summary>
    public static bool IsStartGameplay() =>
        CoreGameManager.Instance is { GameplaySceneManager.GameplayStage: GameplayStage.START_GAME, Player: not null };

    /// <summary>Opens or closes the panel and remembers the choice for the next start.</summary>
    public void ToggleCommand()
    {
        // The stored value decides, not isOpen: a stored 0 opens the panel and writes 1, anything
        // else closes it and writes 0.
        isOpen = World.Preferences.GetInt(keyQuickCommand) == 0;
        World.Preferences.Set(keyQuickCommand, isOpen ? 1 : 0);
    }

    void AddPlayerCommands()
    {
        AddCustom("Immune", HasPlayer, ToggleImmune);
        AddCustom("Attack", HasPlayer, ToggleAttack);
        AddCustom("Fill Mana", HasPlayer, static () => GameCore.Player?.IgnoreRulesIncreaseMana(1000));
        AddCustom("Time 0", IsStartGameplay, static () => GameCore.CurrentGameController?.SetTime(0));
        AddCustom("Time 999", IsStartGameplay, static () => GameCore.CurrentGameController?.SetTime(999));
        AddCustom("All Fate", HasGodBetweenFights, TakeAllFates);
        AddCustom("Add Coin", HasGodBetweenFights, static () => GameCore.PlayerData.IncreaseCoin(10000));
    }

    static bool HasPlayer() => GameCore.Player != null;

    /// <summary>
    /// For commands that need a chosen god but must stay hidden while a chamber is being played.
    /// </summary>
    static bool HasGodBetweenFights() => GodTrailsManager.GodActive() != null && !IsStartGameplay();

    static void ToggleImmune()
    {
        if (GameCore.Player is { } player) player.IsOnImmuneMode = !player.IsOnImmuneMode;
    }

    static void ToggleAttack()
    {
        if (GameCore.Player?.WieldingWeapons is { } weapon) weapon.isAttacking = !weapon.IsAttacking;
    }

    static void TakeAllFates()
    {
        // Without an active god the list is empty and nothing happens. Otherwise the selection
        // event is raised once per fate, so its listeners handle them one after another.
        foreach (var fate in GodTrailsManager.GodActive()?.FateDetails ?? []) ActionManager.OnFateSelection?.Invoke(fate.Id);
    }

    void AddAugmentCommands()
    {
        AddCustom("Close Augment", IsAugmentMenuShown, CloseAugmentMenu);
        // Offered while the storage is empty. Once augments have been fetched, the numbered
        // buttons take its place.
        AddCustom("Get Augment", () => IsAugmentMenuShown() && GameCore.AbilityManager.CurrentAugmentStorage.Length == 0, () =>
        {
            GameCore.AbilityManager.GetAugmentFromDatabase();
            RefreshAugmentButtons();
        });
    }

    bool IsAugmentMenuShown() => IsOpenAugment && !IsStartGameplay();

    /// <summary>
    /// Clearing the storage matters for the next opening: "Get Augment" is shown only when the
    /// storage has length 0.
    /// </summary>
    void CloseAugmentMenu()
    {
        IsOpenAugment = false;
        RemoveAugmentButtons();
        GameCore.AbilityManager.ClearAugmentStorage();
    }

    /// <summary>
    /// Rebuilds the numbered buttons from the current storage. It runs after fetching and again
    /// after each augment taken, so the buttons follow what the storage holds.
    /// </summary>
    void RefreshAugmentButtons()
    {
        RemoveAugmentButtons();
        foreach (var augment in GameCore.AbilityManager.CurrentAugmentStorage)
        {
            string id = augment.ItemID;
            // Skips ids that are too short or do not end in a number. "ABCDE07" has its number
            // from index 5 on, which gives 7 and the caption "07".
            if (id.Length <= AugmentNumberStart || !int.TryParse(id.AsSpan(AugmentNumberStart), out int number)) continue;
            AddCustom($"{number:D2}", IsAugmentMenuShown, () =>
            {
                GameCore.AbilityManager.ForceAddAugment(number);
                RefreshAugmentButtons();
            });
        }
    }

    /// <summary>
    /// Recognises augment buttons by a name that is a whole number. Such names are therefore
    /// reserved: a custom command called "42" would vanish at the next refresh, while "Time 0"
    /// stays.
    /// </summary>
    void RemoveAugmentButtons() => customCommand.RemoveAll(static command => int.TryParse(command.name, out _));

    void AddStatCommands()
    {
        // Opening the stat menu hides this button and shows the boosts and "Close Stat", since
        // their conditions test the same flag the other way round.
        AddCustom("Stat 100", () => !IsOpenStat, () => IsOpenStat = true);
        foreach (var (caption, type) in boostedStats) AddCustom(caption, () => IsOpenStat, () => AddStat(type));
        AddCustom("Close Stat", () => IsOpenStat, () => IsOpenStat = false);
    }

    static void AddStat(CharacterStatType type)
    {
        if (GameCore.PlayerData.GetCharacterConfig() == null) return;    // there are no stats before a run is set up
        // The boost goes into the player data and, if a player exists, onto that player too. The
        // event comes last, so listeners read the raised values.
        GameCore.PlayerData.AddStatModifier(new(type, StatModifierType.FLAT, StatBoost), calWithMod: true);
        GameCore.Player?.AddFlatStatValue(type, StatBoost);
        ActionManager.OnPlayerDataStatChange?.Invoke(type);
    }

    void AddFightCommands()
    {
        AddCustom("Speed x", IsStartGameplay, CycleSpeed);
        AddCustom("GainEXP", IsStartGameplay, static () => GameCore.PlayerData.IncreaseExp(1000));
        AddCustom("AutoGod", IsStartGameplay, GodTrailsManager.ToggleAutoGod);
        AddCustom("Rock x10", IsStartGameplay, DropRockBurst);
        // The conditions of start and stop exclude each other, so one routine runs at a time.
        // Stopping does not depend on the chamber.
        AddCustom("Rock Spam", () => IsStartGameplay() && !IsRockSpamRunning, () => rockSpamRoutine = Run(SpamRocks()));
        AddCustom("Stop Rock", () => IsRockSpamRunning, StopRockSpam);
    }

    static void CycleSpeed()
    {
        if (TimeController.instance.Alive() is not { } time) return;
        // Steps through 1, 2, 3, 4 and back to 1.
        int speed = time.GetMultiplyTime() == FastestSpeed ? 1 : time.GetMultiplyTime() + 1;
        time.SetMultiplyTime(speed);
        Log.Info($"Speed x{speed}");
    }

    static void DropRockBurst()
    {
        if (Traps is not { } traps) return;
        // Spreads the ten rocks over time: the first has no delay, the second 0.15 seconds and the
        // last 9 * 0.15 = 1.35 seconds.
        for (int i = 0; i < ROCK_BURST_AMOUNT; i++) traps.PlayRockTrapWithDelay(i * ROCK_BURST_DELAY);
    }

    IEnumerator<Wait> SpamRocks()
    {
        // Tested again before each rock, so the routine ends by itself when the player leaves the
        // chamber or the trap controller is gone.
        while (IsStartGameplay() && Traps is { } traps)
        {
            traps.PlayRockTrap();
            yield return Wait.Seconds(ROCK_SPAM_INTERVAL);
        }

        rockSpamRoutine = null;
    }

    void StopRockSpam()
    {
        rockSpamRoutine?.Stop();
        rockSpamRoutine = null;
    }
}
