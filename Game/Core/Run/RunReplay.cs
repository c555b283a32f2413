using Kelvara.Gods;
using Kelvara.Persistence;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Restores a saved run by setting it up from its snapshot and then replaying its log of actions.</summary>
sealed class RunReplay(SceneManagerGameplay scene, RunProgression run)
{
    const string RevivalReward = "GiveMeRevival";

    // These limits are far beyond any real run; only a damaged save exceeds them.
    const float MostExperience = 1e8f;
    const int MostPendingLevelUps = 1000, MostKillsOfOneKind = 1_000_000;

    readonly PlayerDataDTO saved = run.PlayerData!;

    static PlayerData Data => GameCore.PlayerData;
    static UICanvasManager Screens => UICanvasManager.Instance;

    /// <summary>Validates a saved run. Returns a description of the unknown, missing or invalid data, or null if the run can be restored.</summary>
    public static string? FindFault(RunProgression run)
    {
        if (run.PlayerData is not { } player) return "it has no player.";
        if (player.SelectedLoadoutData is not { } loadout) return "it has no loadout.";
        if (GameDataCenter.CharacterConfigDatabase.GetById(player.CharacterId) == null) return $"character '{player.CharacterId}'.";
        if (GameDataCenter.WeaponConfigDatabase.GetById(loadout.weaponId) == null) return $"weapon '{loadout.weaponId}'.";
        if (GameDataCenter.GodsTrailsConfigDatabase.GetById(loadout.godId) == null) return $"god '{loadout.godId}'.";
        if (GameCore.GameConfig.GetDifficultyConfig(run.DifficultyLevel)?.GameplayData is not { } realm) return $"difficulty {run.DifficultyLevel}.";
        if (loadout.characterId != player.CharacterId) return $"character '{loadout.characterId}' in its loadout.";

        return FindFaultInNumbers(run, player) ?? FindFaultInPath(run, realm.Value.PathData.Value);
    }

    static string? FindFaultInNumbers(RunProgression run, PlayerDataDTO player)
    {
        float[] amounts =
        [
            player.NorseCoin, player.StoreNorseCoin, player.StoreExp, player.CurrentExp, player.PlayerDoesDamage, player.PlayerTakeDamage,
            player.ReceivedFertilizer.Value, run.BankedFertilizer, run.PlayerHealth, (float)run.TimeElapsed,
            .. run.ItemSaveStats.Values, .. run.GodSaveStats.Values, .. run.FateSaveStats.Values.SelectMany(stats => stats.Values),
        ];
        if (!amounts.All(float.IsFinite)) return "an amount that is no number.";
        if (player.CurrentExp > MostExperience) return $"{player.CurrentExp} experience.";
        if (player.PlayerRevivalBought < 0) return $"{player.PlayerRevivalBought} bought revivals.";
        if (player.ReceivedFertilizer.Value < 0 || run.BankedFertilizer > player.ReceivedFertilizer.Value) return "a debt of fertilizer.";
        if (player.LevelUp is < 0 or > MostPendingLevelUps) return $"{player.LevelUp} pending level-ups.";
        if (player.EnemyKilledData?.Exists(log => log.enemyId == null) == true) return "kills of no enemy.";

        var kills = player.NewEnemyKilledData?.EnemyKilled?.Values.SelectMany(floor => floor.Values) ?? [];
        if (kills.Any(count => count is < 0 or > MostKillsOfOneKind)) return "an impossible count of kills.";
        return null;
    }

    /// <summary>Checks that the chosen chambers are on the run's map, one for each floor, and that the run has a chamber left to play.</summary>
    static string? FindFaultInPath(RunProgression run, ChamberPathDataSO pathData)
    {
        int chambers = run.SelectedChamber.Count;
        if (run.CurrentFloor != chambers + (run.IsEndless ? 1 : 0)) return $"floor {run.CurrentFloor} after {chambers} chambers.";
        if (run.IsEndless && chambers != pathData.MaxFloor) return "an endless chamber before the victory.";
        if (run.IsCompletedChamber && run.CurrentFloor >= pathData.MaxFloor) return "no chamber is left.";

        var before = GeneratorState.Current;
        run.StateBeforeRandomChamberPath.Restore();
        var map = new ChamberPathGenerator().GeneratePath(pathData);
        before.Restore();

        for (int depth = 0; depth < chambers; depth++)
        {
            var node = run.SelectedChamber[depth];
            if (node.Depth != depth || map.ElementAtOrDefault(depth)?.ElementAtOrDefault(node.IndexFromLeft) == null) return "a chamber outside the map.";

            bool isOffered = pathData.FloorData[depth].ChamberRandomRates.Any(rate => rate.ChamberType == node.MapType);
            if (!isOffered && node.MapType != map[depth][node.IndexFromLeft].MapType) return $"chamber kind {node.MapType} on floor {depth + 1}.";
        }

        return null;
    }

    public static IEnumerator<Wait> Clear()
    {
        yield return Wait.For(Screens.HideAllRoutine());
        Screens.GetUI<UIItemFound>(UIKey.ItemFound)?.ClearData();
        Screens.GetUI<UILevelUpFate>(UIKey.LevelUpFate)?.ClearData();
        Screens.GetUI<UIShop>(UIKey.Shop)?.ClearData();
        Screens.GetUI<UIBlacksmith>(UIKey.Blacksmith)?.ClearData();
        Screens.GetUI<UIProphet>(UIKey.Prophet)?.ClearData();
        Data.ClearData();
        GameCore.AbilityManager.ClearData();
        World.Current.Preferences.Set(PreferenceKeys.TutorialShown, 0);
        FateManager.ResetFateData();
        GodTrailsManager.Init();
    }

    public IEnumerator<Wait> Play()
    {
        // ORDER: set up as the loadout screen does, apply the snapshot, then replay the log. Rewards repeated by the replay are corrected at the end.
        var loadout = saved.SelectedLoadoutData;
        var realm = GameCore.GameConfig.GetDifficultyConfig(run.DifficultyLevel)!.GameplayData!.Value;
        GameCore.CurrentGameplayData = realm;
        GameCore.DifficultyLevel = run.DifficultyLevel;
        GameCore.MaxFloor = realm.PathData.Value.MaxFloor;
        GameCore.CurrentFloor = run.CurrentFloor;
        yield return Wait.For(Data.SetUp(GameDataCenter.CharacterConfigDatabase.GetById(saved.CharacterId)!, [], level: 1));
        GameCore.AbilityManager.AddWeapon(GameDataCenter.WeaponConfigDatabase.GetById(loadout.weaponId)!);
        ActionManager.OnGodSelection?.Invoke(GameDataCenter.GodsTrailsConfigDatabase.GetById(loadout.godId)!.GodType);
        Data.FromDTO(saved);

        yield return Wait.For(PreparePlayer());
        if (run.ItemFounds.Count > 0)
        {
            yield return Wait.For(Screens.GetOrLoadUI(UIKey.ItemFound, screen =>
            {
                foreach (string id in run.ItemFounds) (screen as UIItemFound)?.AddItemFound(id);
            }));
        }

        foreach (string reward in saved.SelectProphetRewardIds)
            if (reward == RevivalReward) Data.AddStatModifier(new(CharacterStatType.REVIVALS, StatModifierType.FLAT, 1), calWithMod: true);

        if (!run.IsCompletedChamber) ForgetUnfinishedPhase();
        PlayLog();
        FateManager.SetAllStatFromSave(run.FateSaveStats);
        GodTrailsManager.SetGodStatForSave(run.GodSaveStats);
        foreach (var (type, value) in run.ItemSaveStats) Data.AddStatModifier(new(type, StatModifierType.FLAT, value), calWithMod: false);
        Data.FinishReplay(saved);
        yield return Wait.For(PreparePlayer());    // Again with the replayed stats, since fates also read the character.

        // Remove the offers that the player locked from the pools again and restore their prices.
        if (run.LockedFateItems.Count > 0)
        {
            yield return Wait.For(Screens.GetOrLoadUI(UIKey.LevelUpFate, screen => (screen as UILevelUpFate)?.LoadLockedState()));
        }
        if (run.LockedShopSaleItems.Count > 0) yield return Wait.For(Screens.GetOrLoadUI(UIKey.Shop, screen => (screen as UIShop)?.LoadLockedState()));
        if (run.LockedBlacksmithSaleItems.Count > 0)
        {
            yield return Wait.For(Screens.GetOrLoadUI(UIKey.Blacksmith, screen => (screen as UIBlacksmith)?.LoadLockedState()));
        }

        yield return Wait.For(Screens.GetOrLoadUI(UIKey.ChamberSelection, screen => (screen as UIChamberSelection)?.Bind(run)));
        var preferences = World.Current.Preferences;
        preferences.Set(PreferenceKeys.RecentCharacter, saved.CharacterId);
        preferences.Set(PreferenceKeys.RecentWeapon, loadout.weaponId);
        preferences.Set(PreferenceKeys.RecentGod, loadout.godId);
    }

    /// <summary>Initialises the player character from the current player data and deactivates it.</summary>
    IEnumerator<Wait> PreparePlayer()
    {
        yield return Wait.For(scene.SpawnPlayer(default, startAttack: true));
        scene.Player?.WieldingWeapons?.DestroyForLoadingScene();
        scene.DisablePlayer();
    }

    /// <summary>Removes the actions logged after the last saved phase, since the player will play that part again.</summary>
    void ForgetUnfinishedPhase()
    {
        if (!run.InGameActions.TryGetValue(run.CurrentFloor, out var actions)) return;
        int last = actions.FindLastIndex(a => a.Action is InGameAction.EndPreState or InGameAction.EndMainState or InGameAction.EndPostState);
        if (last >= 0) actions.RemoveRange(last + 1, actions.Count - last - 1);
    }

    void PlayLog()
    {
        foreach (var (floor, actions) in run.InGameActions.ToList())
        {
            GameCore.CurrentFloor = floor;    // Some effects depend on the floor.
            foreach (var action in actions) Play(action);
        }

        GameCore.CurrentFloor = run.CurrentFloor;
    }

    /// <summary>Replays one action. Every chamber is replayed as a fight, because a combat chamber is loaded during setup and per-chamber items
    /// listen to it.</summary>
    static void Play(ActionDTO action)
    {
        switch (action.Action)
        {
            case InGameAction.AddItem when HasId(action, "item"):
                if (GameCore.ItemCollector.RequestItemInPoolsByItemId(action.Id) is { } item) Data.AddItem(item);
                else Log.Error($"Cannot add item {action.Id}");
                break;
            case InGameAction.AddAugment when HasId(action, "augment"):
                if (GameCore.ItemCollector.RequestWeaponAugmentInPoolsByItemId(action.Id) is { } augment) GameCore.AbilityManager.AddAugment(augment);
                else Log.Error($"Cannot add augment {action.Id}");
                break;
            case InGameAction.AddFateFlavor when HasId(action, "fate's flavor"):
                ActionManager.OnFateSelection?.Invoke(action.Id);
                break;
            case InGameAction.StartChamber:
                ActionManager.OnStartChamber?.Invoke();
                ActionManager.OnStartGameController?.Invoke();
                break;
            case InGameAction.EndChamber:
                ActionManager.OnEndChamber?.Invoke();
                ActionManager.OnEndGameController?.Invoke();
                break;
            case InGameAction.PlayerLevelUp:
                Data.TriggerLevelUpEvent();
                break;
            case InGameAction.PlayerRevive:
                if (action.Id != ActionDTO.Bought) Data.AddStatModifier(new(CharacterStatType.REVIVALS, StatModifierType.FLAT, -1), calWithMod: true);
                Data.TriggerSpecialEffectEvent(Kelvara.Player.SpecialEffectTriggerEvent.WhenRevived);
                ActionManager.OnAfterRevival?.Invoke();
                break;
        }
    }

    static bool HasId(ActionDTO action, string what)
    {
        if (!string.IsNullOrEmpty(action.Id)) return true;
        Log.Error($"Cannot find id to add {what}.");
        return false;
    }
}
