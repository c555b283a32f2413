using Kelvara.Combat;
using Kelvara.Enemies;
using Kelvara.Persistence;

namespace Kelvara.Core;

/// <summary>Runs the chamber of the final boss: the fight begins when the boss has made his entrance.</summary>
public sealed class SurtrGameController : GameController
{
    EnemyCharacter? _surtrCharacter;

    /// <summary>True: a comic plays first and then calls <see cref="StartChamberOnCutscene"/>.</summary>
    public bool WaitsForComic { get; set; }

    /// <summary>Null until he has arrived.</summary>
    public EnemyCharacter? SurtrCharacter => _surtrCharacter.Alive();

    protected override float EndCollectingDelay => 0;

    protected override void OnEnable() => ActionManager.OnEnemySpawned += OnBossSpawned;

    protected override void OnDisable()
    {
        base.OnDisable();
        ActionManager.OnEnemySpawned -= OnBossSpawned;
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

    void OnBossSpawned(EnemyCharacter enemy)
    {
        if (enemy is not IBossDeath { IsFinalBoss: true }) return;
        _surtrCharacter = enemy;
        enemy.OnDie += OnBossDied;
    }

    void OnBossDied(BaseCharacter boss, DamageCauseType cause) => ForgetBoss();

    void ForgetBoss()
    {
        if (SurtrCharacter is { } boss) boss.OnDie -= OnBossDied;
    }
}
