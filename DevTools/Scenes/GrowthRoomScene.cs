using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>Shows slots of every kind, the inventory, stats, gods and the pause menu, filled with the data of a run on floor 7.</summary>
public static class GrowthRoomScene
{
    static readonly ChamberPlan room = new ChamberPlan("Growth Room", seed: 3, Footprint.Circle(0, 0, 24)).Pave(0, 0, 8).Ring("brazier", 6, 15, angle: 30);

    /// <summary>The game's screens, with the sheet of slots registered in place of the stat booster.</summary>
    internal static UIAssetRegistrySO Registry =>
        new([new(UIKey.StatBooster, 90, static () => new UIGrowthRoom()), .. ScreenTable.Registry.GetAllEntries(),
            new(UIKey.Gameplay, 100, static () => new UIGameplay())]);

    public static void Build(Scene scene)
    {
        BuildRoom(scene);
        var canvas = UICanvasManager.Build(Registry);
        canvas.Object.Add(new GrowthRoomStart());
        scene.Add(canvas.Object);
        RoomPanels.AddItemsAndStats(scene);
    }

    internal static void BuildRoom(Scene scene, ChamberPlan? plan = null)
    {
        CombatRoomScene.EnsureCore(scene);
        scene.Add(ChamberView.Build(plan ?? room));
        var rig = scene.Add(IsometricCameraController.Build());
        scene.Add(new SceneObject("Cameras") { new CameraManager { MainCameraController = rig.Get<IsometricCameraController>() } });
        if (FateTools.Manager == null) scene.Add(BuildGods());
        scene.Add(BuildRun());
    }

    internal static SceneObject BuildGods() => new("Fates") { new FateManager(), new GodTrailsManager() };

    /// <summary>Builds a run whose chamber counts as being fought, but has no enemies and no timer.</summary>
    internal static SceneObject BuildRun()
    {
        var run = new SceneObject("Run");
        var manager = run.Add(new SceneManagerGameplay { GameplayStage = GameplayStage.START_GAME });
        manager.CurrentController = run.Add(new GrowthRoomFight());
        GameCore.CurrentSceneManager = manager;
        return run;
    }

    /// <summary>Gives the run twenty kinds of items, a hammer with four augments, an elixir, and the fates of three gods.</summary>
    public static void FillRun(GodType ownGod = GodType.Aegir)
    {
        var core = CoreGameManager.Instance;
        core.CurrentGameState = GameState.Playing;
        core.CurrentFloor = 7;
        core.MaxFloor = 12;
        core.ItemCollector.InitializePools();
        core.PlayerData.Initialize(GameDataCenter.CharacterConfigDatabase.GetAll()[0]);
        core.AbilityManager.AddWeapon(GameDataCenter.WeaponConfigDatabase.GetById("W001")!);
        foreach (var augment in GameDataCenter.WeaponAugmentConfigDatabase.GetAll().Where(a => a.BelongsTo("W001")).Take(4))
        {
            core.AbilityManager.AddAugment(augment);
        }

        var items = GameDataCenter.ItemConfigDatabase.GetAll().Where(i => i is { IsAvailable: true, IsStatBooster: false }).ToList();
        for (int i = 0; i < 20; i++)
        {
            var item = items[i * 7 % items.Count];
            for (int copies = i % 5 == 0 ? 3 : 1; copies > 0; copies--) core.PlayerData.AddItem(item);
        }

        if (GameDataCenter.ItemConfigDatabase.GetAll().Find(i => i is { IsStatBooster: true, Tier: ItemTier.TIER_THREE }) is { } elixir)
        {
            core.PlayerData.AddItem(elixir);
        }
        core.PlayerData.IncreaseCoin(412);

        FateManager.Initialize();
        GodTrailsManager.Init();
        ActionManager.OnGodSelection?.Invoke(ownGod);
        TakeFates(ownGod, 6);
        TakeFates(GodType.Mimir, 2);
        TakeFates(GodType.Eir, 1);
    }

    /// <summary>Fills the run as far as possible: sixty kinds of items, seven augments,
    /// fates of all eight gods, many of them at level II, and large numbers.</summary>
    public static void FillLateRun()
    {
        FillRun();
        var core = CoreGameManager.Instance;
        var player = core.PlayerData;
        core.CurrentFloor = 9;
        foreach (var augment in GameDataCenter.WeaponAugmentConfigDatabase.GetAll().Where(a => a.BelongsTo("W001")).Skip(4).Take(3))
        {
            core.AbilityManager.AddAugment(augment);
        }
        var owned = player.GetInventoryItemSlots().Select(slot => slot.ItemData.ItemID).ToHashSet();
        var others = GameDataCenter.ItemConfigDatabase.GetAll().Where(i => i is { IsAvailable: true, IsStatBooster: false } && !owned.Contains(i.ItemID));
        foreach (var item in others.Take(60 - owned.Count).ToList()) player.AddItem(item);
        // A fate that is taken twice reaches level II.
        TakeFates(GodType.Aegir, 12);
        for (var god = GodType.Forseti; god < GodType.Aegir; god++) TakeFates(god, 2);
        player.IncreaseCoin(1200);
        var result = player.ResultGameData;
        result.ReceivedExp = 48_250;
        result.ReceivedNorseCoin = 12_480;
        result.PlayerDoesDamage = 8_765_432;
        result.WeaponDamageDealt = 654_321;
        result.PlayerTakeDamage = 2_468;
        result.AugmentsCost = 1_234;
    }

    static void TakeFates(GodType god, int count)
    {
        foreach (var fate in GodTrailsManager.GetGodsTrailData(god)?.FateDetails.Where(f => !f.Repeatable).Take(count) ?? [])
        {
            ActionManager.OnFateSelection?.Invoke(fate.Id);
        }
    }
}

/// <summary>A chamber controller that does nothing but record how the chamber was ended.</summary>
sealed class GrowthRoomFight : GameController
{
    /// <summary>How the chamber ended; null while it is running.</summary>
    public IChamberController.ChamberEndData? End { get; private set; }
    public override bool IsInGameplay => End == null;

    public override void HandleEndGame(IChamberController.ChamberEndData chamberEndData) => End = chamberEndData;
    protected override void OnFrame() { }
    protected override void OnDisable() { }
}

sealed class GrowthRoomStart : Component
{
    protected override void OnStart()
    {
        UICanvasManager.Instance.Activate();
        GrowthRoomScene.FillRun();
        UICanvasManager.Instance.EnsureUI<UIGameplay>(UIKey.Gameplay, static hud => hud?.Show());
        UICanvasManager.Instance.EnsureUI<UIGrowthRoom>(UIKey.StatBooster, static sheet => sheet?.Show());
    }
}

/// <summary>A screen that shows every kind of slot between the inventory and the stats.</summary>
sealed class UIGrowthRoom : UIBehaviourInputAction
{
    readonly Element popups = new Element().Stretch(), slots = new(new GridLayout(8, 88, 88, 12)), offers = List(4).Width(420);
    readonly UIInventoryPanel inventory;
    readonly UIStatPanel stats;
    readonly UIInfoPanelController info;

    public UIGrowthRoom()
    {
        info = new(popups);
        inventory = new(popups);
        stats = new(popups);
        inventory.StartHidden();
        stats.StartHidden();
        Add(new Backdrop(0.7f), inventory.Pin(TopLeft, 40, 128), stats.Pin(TopRight, 40, 128),
            Column(40, slots, offers,
                Row(20, new TextButton("general.paused", static () => GameCore.PauseManager.Pause()), new TextButton("general.godsAndFates",
                    static () => UICanvasManager.Instance.EnsureUI<UIGodAndFateInfoPanel>(UIKey.GodAndFateInfoPanel, static s => s?.Show())))).Pin(Centre),
            popups);
    }

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        inventory.Show();
        stats.Show();
        if (slots.Object.Children.Count == 0) Fill();
    }

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        stats.EnableUIAction();
    }

    protected override void DisableUIAction()
    {
        base.DisableUIAction();
        stats.DisableUIAction();
    }

    void Fill()
    {
        foreach (var tier in Enum.GetValues<ItemTier>())
        {
            if (GameDataCenter.ItemConfigDatabase.GetAll().Find(i => i.Tier == tier) is { } item) AddSlot(new(), item);
        }
        foreach (var weapon in GameDataCenter.WeaponConfigDatabase.GetAll().Take(3)) AddSlot(new() { IsHoldToSubmit = true }, weapon);
        foreach (var augment in GameDataCenter.WeaponAugmentConfigDatabase.GetAll().Take(2)) AddSlot(new(), augment);
        foreach (var god in GameDataCenter.GodsTrailsConfigDatabase.GetAll().Take(4)) AddSlot(new UISlotButtonGodsTrail(), god);
        foreach (var character in GameDataCenter.CharacterConfigDatabase.GetAll())
            AddSlot(new() { IsHoldToSubmit = true }, character, isLocked: character.UnlockCondition is not (null or FreeUnlockCondition));
        First = slots.Object.Children[0].Get<UISlotButton>()!.Area;
        var offer = GameDataCenter.ItemConfigDatabase.GetAll().MaxBy(static i => i.StatModifiers.Count)!;
        offers.Add(Value(Style.Name, UserInterfaceInfoCreator.CreateItemOrWeaponName(offer)));
        foreach (var modifier in offer.StatModifiers)
        {
            var row = new UIItemStat();
            row.SetOffer(modifier);
            offers.Add(row);
        }
    }

    void AddSlot(UISlotButton slot, ISlotInfo content, bool isLocked = false)
    {
        slot.SetSlotData(content);
        slot.IsLock = isLocked;
        slot.OnButtonSubmit += chosen =>
        {
            foreach (var other in slots.Object.Children) other.Get<UISlotButton>()!.IsSubmitted = other == chosen.Object;
        };
        slot.OnButtonHoldProgress += (_, share) => info.UnlockInfoPanel?.UpdateUnlockProgress(share);
        info.RegisterInfoDisplayableObject(slot);
        slots.Add(slot);
    }
}
