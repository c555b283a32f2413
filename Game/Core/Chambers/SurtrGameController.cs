using Kelvara.Combat;
using Kelvara.Enemies;
using Kelvara.Persistence;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Runs the final boss's chamber. The fight starts after the intro comic.</summary>
public sealed class SurtrGameController : GameController
{
    /// <summary>The camera is moved back by this factor so that the giant fits on screen.</summary>
    const float ViewScale = 1.04f;

    SurtrCharacter? _surtrCharacter;
    SurtrComic? comic;
    bool isPrepared, hasComicEnded;

    /// <summary>The boss, or null before he has spawned.</summary>
    public SurtrCharacter? SurtrCharacter => _surtrCharacter.Alive();

    /// <summary>True while the intro comic has not ended and the fight has not been won yet.</summary>
    public bool IsWaitingForComic => !hasComicEnded && !GameCore.RunProgressionData!.CurrentChamberState.HasFlag(RunProgression.ChamberState.Main);

    protected override float EndCollectingDelay => 0;

    protected override void OnCreate()
    {
        comic = SurtrComic.Build(this);
        hasComicEnded = comic == null;
    }

    protected override void OnEnable()
    {
        ActionManager.OnEnemySpawned += OnBossSpawned;
        ScaleCameraOffset(ViewScale);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        ActionManager.OnEnemySpawned -= OnBossSpawned;
        ScaleCameraOffset(1 / ViewScale);
    }

    protected override void OnDestroy() => comic.Alive()?.Object.Destroy();

    public override void StartMainState()
    {
        if (MapType != MapType.Boss)
        {
            base.StartMainState();
            return;
        }

        isPrepared = true;
        TryBegin();
    }

    /// <summary>Called when the comic ends. It spawns the boss and starts the fight once the chamber is ready.</summary>
    public void StartChamberOnCutscene()
    {
        hasComicEnded = true;
        TryBegin();
    }

    /// <summary>Starts the fight when both the chamber is ready and the comic has ended or been skipped.</summary>
    void TryBegin()
    {
        if (!isPrepared || !hasComicEnded || GameCore.RunProgressionData!.CurrentChamberState.HasFlag(RunProgression.ChamberState.Main)) return;
        isPrepared = false;
        EnemySpawner.Alive()?.SpawnBoss();
        base.StartMainState();
    }

    protected override void EndGame(IChamberController.ChamberEndData report)
    {
        ForgetBoss();
        base.EndGame(report);
    }

    static void ScaleCameraOffset(float scale)
    {
        if (CameraManager.hasInstance && CameraManager.Instance.MainCameraController is { } camera) camera.offset *= scale;
    }

    void OnBossSpawned(EnemyCharacter enemy)
    {
        if (enemy is not SurtrCharacter boss) return;
        _surtrCharacter = boss;
        boss.OnDie += OnBossDied;
    }

    void OnBossDied(BaseCharacter boss, DamageCauseType cause) => ForgetBoss();

    void ForgetBoss()
    {
        if (SurtrCharacter is { } boss) boss.OnDie -= OnBossDied;
    }
}
