using Kelvara.Combat;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>The cutscenes for the player's death, an escape and a boss's defeat. They run in unscaled time.</summary>
static class ChamberFinale
{
    const float SightRange = 25;

    static readonly Vector3 closeOffset = new(7, 6, -7.5f), closeAngle = new(25, -45, 0);

    static IsometricCameraController? MainCamera => CameraManager.hasInstance ? CameraManager.Instance.MainCameraController : null;

    /// <summary>Plays the effects of a won chamber: a golden wave from the player, a death puff on each nearby enemy and a camera shake.</summary>
    public static void Sweep(PlayerCharacter player, EnemySpawner spawner)
    {
        var drawables = World.Current.Single<Drawables>();
        var centre = player.Object.Position;
        drawables.Burst("chamber_won", centre);
        foreach (var enemy in spawner.GetEnemyCharacterObjectsActive())
            if (Vector3.DistanceSquared(enemy.Object.Position, centre) < SightRange * SightRange) drawables.Burst("death_puff", enemy.Object.Position);
        ShakeController.CameraShake(0.3f, 0.12f);
    }

    public static IEnumerator<Wait> PlayerDeath(PlayerCharacter player)
    {
        TextPopUpManager.DisableAllText();
        MainCamera?.StartZoomTo(player.Object, closeOffset, closeAngle, 1.5f);
        player.PlayerController.PlayDeadAnim();
        yield return Wait.RealSeconds(0.1f);
        TimeController.SetScale(0.3f);
        player.PlayerDieVolume?.FadeIn(VolumeLook.Defeat, 1.5f);
        MainCamera?.SetFollowPlayer(false);
        UICanvasManager.Instance.EnsureUI<UIGameEnd>(UIKey.GameEnd, screen => screen?.ShowGameOver());
        yield return Wait.RealSeconds(4.1f);
    }

    public static IEnumerator<Wait> BossDefeated(BaseCharacter? boss, PlayerCharacter? player)
    {
        TextPopUpManager.DisableAllText();
        MainCamera?.SetFollowPlayer(false);
        var death = boss.Alive() as IBossDeath;
        bool isFinal = death?.IsFinalBoss == true;
        if (boss.IsAlive()) MainCamera?.MoveToFrontOfPlayer(boss!.Object, 10, isFinal ? 15 : 10, 5, isFinal ? 2.5f : 3);
        TimeController.SetScale(isFinal ? 0.05f : 0.8f);
        yield return Wait.RealSeconds(isFinal ? 2.7f : 3.2f);

        player.Alive()?.PlayerDieVolume?.FadeIn(VolumeLook.Victory, 4);
        if (isFinal)
        {
            death!.PlayDieVFX(0);
            death.PlayDieVFX(1);
            yield return Wait.RealSeconds(0.5f);
        }

        TimeController.SetScale(1);
        if (isFinal)
        {
            MainCamera?.MoveToFrontOfPlayer(boss!.Object, 10, 5, 0, 2);
            yield return Wait.RealSeconds(2.5f);
        }

        if (death != null)
        {
            death.HideBody();
            death.PlayDieVFX(2);
            UICanvasManager.Instance.EnsureUI<UIGameEnd>(UIKey.GameEnd, screen => screen?.ShowBossDefeated(death.NameId));
        }

        ShakePreset.BossDie();
        if (isFinal && player.IsAlive()) PresentVictor(player!, boss!);
        else MainCamera?.StartZoomOut(10);
        yield return Wait.RealSeconds(4);
        UICanvasManager.Instance.GetUI<UIGameEnd>(UIKey.GameEnd)?.Hide();
    }

    /// <summary>Lets the player cheer in the middle of the picture, with the fallen boss behind them, a little to the side.</summary>
    static void PresentVictor(PlayerCharacter player, BaseCharacter boss)
    {
        const float Aside = 35;
        player.Object.Rotation = Maths.Turn(Maths.Yaw(player.Object.Position - boss.Object.Position) + Aside);
        player.PlayerController.SetStopMovement(true);    // Running would end the cheer.
        player.PlayerController.PlayCheerAnim();
        MainCamera?.MoveToFrontOfPlayer(player.Object, targetDist: 7, offsetY: 3, curveWidth: 0, zoomOutTime: 2);
    }

    public static IEnumerator<Wait> Escape(PlayerCharacter player)
    {
        MainCamera?.SetFollowPlayer(false);
        MainCamera?.StartZoomTo(player.Object, closeOffset, closeAngle, 3.5f);
        yield return Wait.RealSeconds(1.5f);
        player.EscapeVFX();
        yield return Wait.RealSeconds(1.5f);
        player.Object.Active = false;    // Otherwise the rising camera would find them hanging in the air.
        MainCamera?.StartZoomOut(2);
        yield return Wait.RealSeconds(1);
    }
}
