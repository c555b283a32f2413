using Kelvara.Core;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>A script that plays whole runs by keyboard: it fights, chooses the next chamber and leaves every screen.</summary>
sealed class ScriptedPlayer(InputDevice keys)
{
    const double Patience = 0.3;    // seconds between two keys
    const float LookAtMap = 1, BetweenDashes = 2;

    static readonly UIKey[] chosenByKey = [UIKey.StatBooster, UIKey.ItemFound, UIKey.LevelUpFate, UIKey.Prophet, UIKey.GameEnd];

    double nextKey, nextDash;
    float looked;

    /// <summary>The kind of chamber to take wherever the map offers it.</summary>
    public MapType? Seeks { get; set; }

    /// <summary>Stands still in fights.</summary>
    public bool IsIdle { get; set; }

    /// <summary>Locks a card on each screen that has locks.</summary>
    public bool LocksCards { get; set; }
    /// <summary>Cuts each fight that counts down to this length.</summary>
    public int? FightSeconds { get; set; }

    /// <summary>Makes the player stronger for the whole run, because the script fights badly.</summary>
    public static void Bless(float strength)
    {
        Give(CharacterStatType.MAX_HP, strength);
        Give(CharacterStatType.ARMOR, strength);
        Give(CharacterStatType.HP_REGENERATION, strength);
        Give(CharacterStatType.PHYSICAL_DAMAGE, strength / 10);
        Give(CharacterStatType.PICKUP_RANGE, strength / 100);
        Give(CharacterStatType.REVIVALS, strength > 0 ? 5 : 0);

        static void Give(CharacterStatType type, float value)
        {
            GameCore.PlayerData.AddStatModifier(new(type, StatModifierType.FLAT, value), calWithMod: false);
            GameCore.RunProgressionData!.AddItemSaveStat(type, value);
        }
    }

    /// <summary>Call it once a frame. In a fight it runs in circles and dashes; elsewhere it continues from the open screen.</summary>
    public void Act()
    {
        bool isFighting =
            GameCore.GameplaySceneManager is { GameplayStage: GameplayStage.START_GAME, CurrentController: GameController { IsInGameplay: true } };
        Move(isFighting && !IsIdle ? Maths.Forward((float)World.Current.Time.Now * 40) : default);
        if (isFighting)
        {
            if (!IsIdle) Dash();
            if (FightSeconds is { } seconds && GameCore.CurrentGameController!.GetFullGameTime() > seconds) GameCore.CurrentGameController.SetTime(seconds);
            return;
        }

        if (SceneLoader.Instance is not { IsLoading: false }) return;
        if (LocksCards) LockCards();
        if (LeaveScreen()) return;
        if (UICanvasManager.Instance.GetUI<UIChamberSelection>(UIKey.ChamberSelection) is not { IsShowing: true } map)
        {
            looked = 0;
            return;
        }

        if ((looked += World.Current.Time.RealDelta) < LookAtMap) return;
        var open = map.NodeContainers.SelectMany(row => row.NodeButtons).Where(button => button.Interactable).ToList();
        if (open.Count == 0) return;
        GoShopping();
        (open.Find(button => button.Node?.MapType == Seeks) ?? open[0]).OnSubmit();
    }

    public void Rest() => Move(default);

    /// <summary>Gives the player two items and an augment for each chamber.</summary>
    static void GoShopping()
    {
        for (int i = 0; i < 2; i++)
            if (GameCore.ItemCollector.GetRandomItem(GameCore.CurrentFloor, luck: 50) is { } item) GameCore.PlayerData.AddItem(item);
        AddAugment();
        GameCore.PlayerData.DecreaseCoin(GameCore.PlayerData.CurrentNorseCoin / 2);
    }

    static void AddAugment()
    {
        if (!GameCore.AbilityManager.IsHaveMaxAugment
            && GameCore.ItemCollector.GetRandomAugmentFromPools(GameCore.CurrentFloor, luck: 50, includeZeroChanceItem: false) is { } augment)
        {
            GameCore.AbilityManager.AddAugment(augment);
        }
    }

    static void LockCards()
    {
        var screens = UICanvasManager.Instance;
        foreach (var key in (ReadOnlySpan<UIKey>)[UIKey.Shop, UIKey.Blacksmith])
        {
            if (IsOpen(key) && screens.GetUI<UISaleScreen>(key)!.UISaleItems[1] is { IsShowing: true, IsLock: false } offer) offer.SetLock(true);
        }

        if (IsOpen(UIKey.LevelUpFate) && screens.GetUI<UILevelUpFate>(UIKey.LevelUpFate)!.FateItems[^1] is { IsShowing: true, IsLock: false } fate)
        {
            fate.SetLock(true);
        }
    }

    void Dash()
    {
        double now = World.Current.Time.Now;
        if (now < nextDash) return;
        nextDash = now + BetweenDashes;
        keys.Tap("space");
    }

    /// <summary>Presses the key that leads on in the screens between two fights.</summary>
    bool LeaveScreen()
    {
        string? key = IsOpen(UIKey.Shop) || IsOpen(UIKey.Blacksmith) ? "c" : Array.Exists(chosenByKey, IsOpen) ? "space" : null;
        if (key != null) Press(key);
        return key != null;
    }

    /// <summary>Presses a key, but no faster than a person would.</summary>
    public void Press(string key)
    {
        double now = World.Current.Time.RealNow;
        if (now < nextKey) return;
        nextKey = now + Patience;
        keys.Tap(key);
    }

    static bool IsOpen(UIKey key) => UICanvasManager.Instance.GetUI<UIBehaviourInputAction>(key) is { IsShowing: true };

    void Move(Vector3 way)
    {
        Hold("d", way.X > 0.4f);
        Hold("a", way.X < -0.4f);
        Hold("w", way.Z > 0.4f);
        Hold("s", way.Z < -0.4f);
    }

    void Hold(string key, bool on) => keys.Set(key, on ? Vector2.One : default);
}
