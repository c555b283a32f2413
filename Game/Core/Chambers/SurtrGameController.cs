using Kelvara.Combat;
using Kelvara.Enemies;
using Kelvara.Persistence;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Runs the chamber of the final boss: the fight begins when a comic has introduced him.</summary>
public sealed class SurtrGameController : GameController
{
    /// <summary>A giant needs more room in the picture than others.</summary>
    const float ViewScale = 1.04f;

    SurtrCharacter? _surtrCharacter;
    SurtrComic? comic;
    bool isPrepared, hasComicEnded;

    /// <summary>Null until he has arrived.</summary>
    public SurtrCharacter? SurtrCharacter => _surtrCharacter.Alive();

    /// <summary>The fight is still to come.</summary>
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
        StepBack(ViewScale);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        ActionManager.OnEnemySpawned -= OnBossSpawned;
        StepBack(1 / ViewScale);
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

    /// <summary>The comic is over: lets the boss come and the fight begin.</summary>
    public void StartChamberOnCutscene()
    {
        hasComicEnded = true;
        TryBegin();
    }

    /// <summary>Who skips the comic at once still has to wait for the chamber.</summary>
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

    static void StepBack(float scale)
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
