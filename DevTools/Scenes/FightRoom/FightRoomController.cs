using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.DevTools;

/// <summary>Spawns waves for one minute, collects the remaining pickups, and starts the next round.</summary>
sealed class FightRoomController(PlayerCharacter player, SceneObject spawnPoint) : GameController
{
    const float FightTime = 60, GuestDistance = 9;

    /// <summary>These waves build up a crowd by the end of a round.</summary>
    static readonly (string Enemy, int Amount)[][] waves =
    [
        [("MUSP_ENEMY_001", 7), ("MUSP_ENEMY_002", 2)],
        [("MUSP_ENEMY_001", 4), ("MUSP_ENEMY_002", 5)],
        [("MUSP_ENEMY_001", 6), ("MUSP_ENEMY_003", 1)],
        [("MUSP_ENEMY_002", 4), ("MUSP_ENEMY_003", 2), ("MUSP_ENEMY_003E", 1)],
    ];

    (EnemyCharacterConfigSO Kind, int Amount)? guests;
    float spawnTime;

    public float TimeLeft { get; private set; }
    public int Round { get; private set; }
    public override BaseFloorConfig FloorConfig { get; } = new NormalFloorConfig
    {
        SpawnTime = 2.2f,
        PresetEnemies = [.. waves.Select(wave => (Ref<PresetEnemyConfigSO>)new PresetEnemyConfigSO
        {
            PresetEnemyDatas = [.. wave.Select(entry => new PresetEnemyData
            {
                EnemyConfigSo = GameDataCenter.Assets.Get<EnemyCharacterConfigSO>(entry.Enemy),
                Amount = entry.Amount,
            })],
        })],
    };
    public override bool IsInGameplay => TimeLeft > 0;
    public override MapType MapType => MapType.Normal;
    public override SceneObject PlayerSpawnPoint => spawnPoint;
    public override event IChamberController.EndChamberAction OnEndChamber { add { } remove { } }

    /// <summary>Equips the weapon at once and removes all augments.</summary>
    public void Arm(WeaponConfigSO weapon)
    {
        GameCore.AbilityManager.AddWeapon(weapon);
        Run(SetUpPlayer());
    }

    /// <summary>Replaces the waves with groups of this one kind of enemy.</summary>
    public void Invite(EnemyCharacterConfigSO kind, int amount)
    {
        guests = (kind, amount);
        EnemySpawner!.SetEnemyInactive(force: true);
    }

    protected override void OnStart()
    {
        player.OnDie += Revive;
        TextPopUpManager.SwitchDamageToggle(true);
        Run(Play());
    }

    protected override void OnFrame()
    {
        if (TimeLeft <= 0 || Time.Delta <= 0) return;
        player.ActiveStatus();
        TimeLeft -= Time.Delta;
        spawnTime -= Time.Delta;
        if (guests is { } invited)
        {
            if (!EnemySpawner!.HasEnemySpawned())
            {
                for (int i = 0; i < invited.Amount; i++) EnemySpawner.SpawnObject(invited.Kind, player.Object.Position + GuestDistance * Maths.Forward(i * 70));
            }
            return;
        }

        if (spawnTime > 0 || TimeLeft < 3) return;
        spawnTime = FloorConfig.SpawnTime;
        EnemySpawner!.ExecuteSpawningStrategy(MapSpawnType.GROUP);
    }

    IEnumerator<Wait> Play()
    {
        World.Navigation.Rebuild();
        GameCore.ItemCollector.InitializePools();
        GameCore.PlayerData.Initialize(GameDataCenter.CharacterConfigDatabase.GetAll()[0]);
        GameCore.AbilityManager.AddWeapon(GameDataCenter.Assets.Get<WeaponConfigSO>("W001"));
        yield return Wait.For(SetUpPlayer());
        var run = GameCore.GameplaySceneManager!;
        while (true)
        {
            yield return Wait.For(EnemySpawner!.CoroutineInitialize(this, player));
            yield return Wait.For(ItemSpawner!.CoroutineInitialize());
            run.GameplayStage = GameplayStage.START_GAME;
            TimeLeft = FightTime;
            spawnTime = 0;
            Round++;
            ActionManager.OnStartChamber?.Invoke();
            ActionManager.OnStartGameController?.Invoke();
            yield return Wait.Until(() => TimeLeft <= 0);

            run.GameplayStage = GameplayStage.END_GAME;
            ActionManager.OnEndChamber?.Invoke();
            ActionManager.OnEndGameController?.Invoke();
            EnemySpawner.SetEnemyInactive(false);
            yield return Wait.For(ItemSpawner.CoroutineCollectItems(player, ItemSpawner.InteractionObject.All, delay: 2));
            ItemSpawner.ClearData();
            EnemySpawner.ResetEnemySpawner();
        }
    }

    IEnumerator<Wait> SetUpPlayer()
    {
        var camera = CameraManager.Instance.MainCameraController;
        camera?.SetCameraTarget(player.Object);
        yield return Wait.For(player.Initialize(GameCore.PlayerData));
        player.isDie = false;
        player.WieldingWeapons?.SetWeaponAttack(true);
        camera?.StartZoomOut(0);
    }

    void Revive(BaseCharacter character, DamageCauseType cause) => Run(Revive());

    IEnumerator<Wait> Revive()
    {
        player.PlayerController.PlayDeadAnim();
        yield return Wait.Seconds(1.5f);
        player.Object.Active = false;
        yield return Wait.For(SetUpPlayer());
        player.ActivateInvulnerabilityForSecond(new(3, isShowPopupText: true, isBossIgnore: false));
        ActionManager.OnAfterRevival?.Invoke();
    }
}
