using Kelvara.Gods;
using Kelvara.Persistence;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Rebuilds a saved run: sets it up anew from its snapshot, then plays its log of actions again.</summary>
sealed class RunReplay(SceneManagerGameplay scene, RunProgression run)
{
    const string RevivalReward = "GiveMeRevival";

    // Far beyond any real run: only a damaged record holds more.
    const float MostExperience = 1e8f;
    const int MostPendingLevelUps = 1000, MostKillsOfOneKind = 1_000_000;

    readonly PlayerDataDTO saved = run.PlayerData!;

    static PlayerData Data => GameCore.PlayerData;
    static UICanvasManager Screens => UICanvasManager.Instance;

    /// <summary>What this program does not know or what is missing; null when the run can be rebuilt.</summary>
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

    /// <summary>The chosen chambers must lie on the run's map, one on each floor, and there must be a way on from the last.</summary>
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
        // ORDER: as the loadout did it, then the snapshot, then the log. What the log pays out is corrected at the end.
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
        yield return Wait.For(PreparePlayer());    // with all that was replayed: fates also ask the character

        // What the player has locked leaves the pools again, at the price that was promised.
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

    /// <summary>The character as the player's data is now, out of sight.</summary>
    IEnumerator<Wait> PreparePlayer()
    {
        yield return Wait.For(scene.SpawnPlayer(default, startAttack: true));
        scene.Player?.WieldingWeapons?.DestroyForLoadingScene();
        scene.DisablePlayer();
    }

    /// <summary>What was logged after the last saved phase happens again.</summary>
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
            GameCore.CurrentFloor = floor;    // some effects depend on it
            foreach (var action in actions) Play(action);
        }

        GameCore.CurrentFloor = run.CurrentFloor;
    }

    /// <summary>Every chamber counts as a fight here: the set-up's own chamber is one, and the items that pay for chambers listen to it.</summary>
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
