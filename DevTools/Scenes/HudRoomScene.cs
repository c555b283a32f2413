using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>A crowded fight that fills the whole HUD: bosses, a challenge, buffs, the god's skill and a player who is nearly dead.</summary>
public static class HudRoomScene
{
    public static void Build(Scene scene)
    {
        scene.Add(new SceneObject("QuickRun") { new QuickRun(god: "G08") });
        var tour = scene.Add(new SceneObject("HudTour") { new HudTour() });
        tour.KeepAcrossScenes();
        RoomPanels.AddHudBars(scene);
    }
}

/// <summary>Waits for the fight to begin, then fills each part of the HUD.</summary>
sealed class HudTour : Component
{
    const int OfEachKind = 20;

    static readonly string[] crowd = ["MUSP_ENEMY_001", "MUSP_ENEMY_002", "MUSP_ENEMY_003", "MUSP_ENEMY_007"];
    static readonly BuffType[] buffs = [BuffType.RegenerationI, BuffType.BerserkerII, BuffType.BlessingOfMother, BuffType.QuickStepI, BuffType.IronSpikeI];

    static UIGameplay? Screen => UICanvasManager.hasInstance ? UICanvasManager.Instance.GetUI<UIGameplay>(UIKey.Gameplay) : null;

    protected override void OnStart() => Run(Play());

    IEnumerator<Wait> Play()
    {
        yield return Wait.Until(static () => GameCore.CurrentGameController is { IsInGameplay: true }
            && Screen is { IsShowing: true } && !SceneLoader.Instance.IsLoading);
        var hud = Screen!;
        var player = GameCore.Player!;
        var spawner = GameCore.CurrentEnemySpawner!;
        foreach (var fate in GodTrailsManager.GodActive()!.FateDetails.Take(3)) ActionManager.OnFateSelection?.Invoke(fate.Id);
        foreach (var buff in buffs) player.ActiveBuff(buff, 20);
        ShowBoss(hud, "MUSP_MINIBOSS_001", 0.7f);
        ShowBoss(hud, "MUSP_BOSS_001", 0.35f);
        foreach (string kind in crowd)
        {
            var enemy = GameDataCenter.Assets.Get<EnemyCharacterConfigSO>(kind);
            for (int i = 0; i < OfEachKind; i++) spawner.SpawnObject(enemy, spawner.GetPositionSpawnFullArea());
        }

        World.Find<ObjectiveManager>()!.chance = 100;
        hud.ActivateChallenge();
        yield return Wait.Seconds(2);
        hud.UISkillManaManager.RefreshGodTrails();
        hud.UISkillManager.SkillBar.UISkillAmount.InitValue(7, 0, 10);
        player.IncreaseShield(8);
        player.IncreaseCurrentMana(100);
        GameCore.PlayerData.IncreaseExp(30);
        yield return Wait.Seconds(2);
        player.IsPreventDead = true;
        player.DecreaseCurrentHp(player.CurrentHp * 0.8f);
        GodTrailsManager.PlayGodSkill();
    }

    static void ShowBoss(UIGameplay hud, string id, float share)
    {
        hud.BossUIController.InitEnemyHealthBar(GameDataCenter.Assets.Get<EnemyCharacterConfigSO>(id), 1000, id);
        hud.BossUIController.UpdateHP(id, 1000 * share);
    }
}
