using Kelvara.Combat;
using Kelvara.Enemies;
using Kelvara.Persistence;
using Kelvara.Presentation;

namespace Kelvara.Core;

/// <summary>Runs the chamber of the final boss: the fight begins when the boss has made his entrance.</summary>
public sealed class SurtrGameController : GameController
{
    /// <summary>A giant needs more room in the picture than others.</summary>
    const float ViewScale = 1.3f;

    SurtrCharacter? _surtrCharacter;

    /// <summary>True: a comic plays first and then calls <see cref="StartChamberOnCutscene"/>.</summary>
    public bool WaitsForComic { get; set; }

    /// <summary>Null until he has arrived.</summary>
    public SurtrCharacter? SurtrCharacter => _surtrCharacter.Alive();

    protected override float EndCollectingDelay => 0;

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

    public override void StartMainState()
    {
        if (MapType != MapType.Boss) base.StartMainState();
        else if (!WaitsForComic) StartChamberOnCutscene();
    }

    /// <summary>Lets the boss come and the fight begin. Nothing happens in a chamber whose fight is over.</summary>
    public void StartChamberOnCutscene()
    {
        if (Core.RunProgressionData!.CurrentChamberState.HasFlag(RunProgression.ChamberState.Main)) return;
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
