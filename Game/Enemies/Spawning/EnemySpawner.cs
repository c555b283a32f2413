using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Player;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Enemies;

/// <summary>Spawns the enemies of a combat chamber, tracks the living ones and spawns their drops.</summary>
public sealed class EnemySpawner : Component
{
    const string VFX_SPAWN_EFFECT_PoolingKey = "VFX_SPAWN_EFFECT", VFX_SPAWN_EFFECT_CONFIG_PoolingKey = "VFX_SPAWN_EFFECT_CONFIG_";
    const int Preloaded = 15, PreloadedLate = 40, FirstLateFloor = 8, MaxAttempts = 50;
    const float BossDelay = 6, WaitForVFX = 1.75f, DropDelay = 0.5f, DropArea = 3;

    delegate void DropItem(ItemSpawner spawner, Vector3 position);

    readonly List<EnemyCharacter> enemies = [];
    readonly List<EnemyCharacter> ignoredTargetEnemies = [];
    readonly List<EnemyCharacter> bossCache = [];
    readonly EnemyCharacterConditionManager enemyCharacterConditionManager = new();
    readonly List<Routine> pendingSpawns = [];
    PlayerCharacter? playerCharacter;
    SceneManagerGameplay? gameplaySceneManager;
    GameController? controller;
    Vector3 cachePlayerPosition;
    int clearCount;    // Clearing the chamber cancels the wave spawns that are still waiting.

    /// <summary>Raised after an enemy has been spawned and initialised.</summary>
    public event Action<EnemySpawner, EnemyCharacter>? OnEnemySpawn;

    public ObjectTemplate vfxEnemySpawn { get; init; } = EffectTemplates.Burst("enemy_spawn");
    public SceneObject[] bossSpawnPoints { get; set; } = [];

    // Groups spawn between minDistance and maxDistance from the player and spread over groupArea. Wandering enemies stay within fullArea.
    public float minDistance { get; init; } = 20;
    public float maxDistance { get; init; } = 40;
    public float groupArea { get; init; } = 10;
    public float fullArea { get; init; } = 50;

    /// <summary>The seconds after a death within which drops must spawn. Any that remain are skipped.</summary>
    public float timeOut { get; init; } = 2;

    public bool isInit { get; private set; }
    public int CountEnemyActive => enemies.Count;

    // PERF: one delegate serves all enemies.
    Action<BaseCharacter, DamageCauseType> DeathHandler => field ??= OnEnemyDie;

    // ---- called by the chamber ----

    public IEnumerator<Wait> CoroutineInitialize(GameController gameController, PlayerCharacter player)
    {
        controller = gameController;
        playerCharacter = player;
        cachePlayerPosition = player.Object.Position;
        gameplaySceneManager = GameCore.GameplaySceneManager;
        yield return Wait.For(Preload());
        isInit = true;
        yield return Wait.EndOfFrame;
    }

    IEnumerator<Wait> Preload()
    {
        if (gameplaySceneManager is not { } run) yield break;
        int perKind = GameCore.CurrentFloor >= FirstLateFloor ? PreloadedLate : Preloaded;
        run.EnemyPooling.Preload(vfxEnemySpawn.Create, VFX_SPAWN_EFFECT_PoolingKey, perKind, run.EnemyEffectPoolingContainer);
        yield return Wait.Frame;
        foreach (var entry in (controller?.FloorConfig?.GetAllPreset() ?? []).SelectMany(preset => preset.Value.PresetEnemyDatas))
        {
            var config = entry.EnemyConfigSo.Value;
            int count = config.EnemyType is EnemyType.BOSS or EnemyType.MINIBOSS ? 1 : perKind;
            if (run.EnemyPooling.GetPoolingObjects(config.CharacterId).Count >= count) continue;
            run.EnemyPooling.Preload(() => EnemyTemplates.Build(config), config.CharacterId, count, run.EnemyPoolingContainer);
            yield return Wait.Frame;
        }
    }

    /// <summary>Spawns the next wave, unless the chamber has reached its enemy limit.</summary>
    public void ExecuteSpawningStrategy(MapSpawnType spawnType)
    {
        pendingSpawns.RemoveAll(static spawn => !spawn.IsRunning);
        if (CountEnemyActive < GameCore.GameConfig.EnemyMaxPerFloor) SpawnGroupRandom();
    }

    void SpawnGroupRandom()
    {
        // ORDER: the elites draw their random numbers before the wave, and a resumed chamber repeats the draws.
        SpawnElite();
        if (controller?.FloorConfig?.GetPreset() is not { } preset) return;
        foreach (var entry in preset.PresetEnemyDatas) SpawnEnemyInArea(entry.EnemyConfigSo.Value, PlayerPosition(), entry.Amount);
    }

    /// <summary>Spawns the elites of a contest chamber without a delay. Does nothing in other chambers.</summary>
    void SpawnElite()
    {
        if (controller?.FloorConfig is ContestFloorConfig contest) SpawnOnPoint(contest.GetContestPreset(), spawnDelay: 0);
    }

    void SpawnEnemyInArea(EnemyCharacterConfigSO config, Vector3 center, int amount)
    {
        var groupCenter = GetRandomPointDonut(center);
        for (int i = 0; i < amount; i++) RunAndForget(CoroutineEnemySpawn(config, GetRandomPoint(groupCenter, groupArea)));
    }

    IEnumerator<Wait> CoroutineEnemySpawn(EnemyCharacterConfigSO config, Vector3 point)
    {
        int clearsBefore = clearCount;
        yield return Wait.Seconds(World.Random.Range(0, 0.2f));
        if (clearCount != clearsBefore) yield break;
        ActionManager.OnEnemySpawning?.Invoke(point);
        PlaySpawnVFXEffect(point);
        yield return Wait.Seconds(WaitForVFX);
        if (clearCount == clearsBefore) SpawnObject(config, point);
    }

    public PresetEnemyConfigSO? GetMiniBossPreset() => (controller?.FloorConfig as MiniBossFloorConfig)?.GetMiniBossPreset();

    public void SpawnMiniBoss(PresetEnemyConfigSO? preset)
    {
        if (controller?.FloorConfig is MiniBossFloorConfig) SpawnOnPoint(preset, BossDelay);
    }

    public void SpawnBoss()
    {
        if (controller?.FloorConfig is not BossFloorConfig floor) return;
        Run(ShakeForBoss());
        SpawnOnPoint(floor.GetBossPreset(), BossDelay);
    }

    static IEnumerator<Wait> ShakeForBoss()
    {
        const float Step = BossDelay / 6;
        yield return Wait.Seconds(Step);
        foreach (var (low, high, magnitude) in new[] { (0.05f, 0f, 0.05f), (0.1f, 0.05f, 0.08f), (0.2f, 0.1f, 0.1f), (0.3f, 0.12f, 0.13f) })
        {
            ShakeController.DeviceShake(Step, low, high);
            ShakeController.CameraShake(Step, magnitude);
            yield return Wait.Seconds(Step);
        }

        yield return Wait.Seconds(Step / 2);
        ShakeController.DeviceShake(0.8f, 0.8f, 0.8f);
        ShakeController.CameraShake(0.8f, 0.3f);
    }

    public void SpawnEnemyPreset(PresetEnemyConfigSO? preset, float spawnDelay) => SpawnOnPoint(preset, spawnDelay);

    public void SpawnTreasureBoxPreset()
    {
        if (controller is not { GameplayConfig: { TreasureBoxPreset: { } preset } realm } || !realm.TreasureBoxSpawnOnMap.Contains(controller.MapType)) return;
        if (World.Random.Range(0f, 100f) < realm.TreasureBoxSpawnChance) SpawnOnPoint(preset.Value, realm.TreasureBoxSpawnDelay);
    }

    /// <summary>Deactivates all enemies, and cancels pending spawns and attacks. A dead boss stays visible unless <paramref name="force"/> is set.</summary>
    public void SetEnemyInactive(bool force)
    {
        foreach (var enemy in gameplaySceneManager.Alive()?.EnemyPoolingContainer?.Children.ToArray() ?? [])
        {
            if (enemy.Get<EnemyCharacter>() is { } character)
            {
                character.OnDie -= DeathHandler;
                if (!force && character is { isDie: true, hideOnDie: false })
                {
                    Log.Info($"Skip setinactive: {character.GetType().Name}");
                    continue;
                }
            }

            enemy.Active = false;
        }

        foreach (var spawn in pendingSpawns) spawn.Stop();
        pendingSpawns.Clear();
        clearCount++;
        DoDamageSingleton.Instance?.CancelAll();
        enemies.Clear();
        ignoredTargetEnemies.Clear();
        enemyCharacterConditionManager.Clear();
        if (UICanvasManager.hasInstance) UICanvasManager.Instance.GetUI<UIGameplay>(UIKey.Gameplay)?.BossUIController.HideAllHealthBar();
    }

    public void ResetEnemySpawner()
    {
        isInit = false;
        SetEnemyInactive(force: true);
        bossCache.Clear();
        StopRoutines();
    }

    // ---- queries, which return copies because a hit may remove an enemy while the caller iterates ----

    /// <summary>Returns the enemies whose objects are active. Some of them may be dying.</summary>
    public EnemyCharacter[] GetEnemyCharacterObjectsActive() => [.. enemies.Where(IsActive)];

    public bool HasEnemySpawned() => enemies.Exists(IsActive);

    public EnemyCharacter? GetRandomEnemy() => PickOne(GetEnemyCharacterObjectsActive());

    /// <summary>Returns up to <paramref name="count"/> different random enemies, or null if there are none.</summary>
    public List<EnemyCharacter>? GetRandomEnemy(int count)
    {
        var found = GetEnemyCharacterObjectsActive().ToList();
        if (found.Count == 0) return null;
        World.Random.Shuffle(found);
        return found[..Math.Min(count, found.Count)];
    }

    /// <summary>Returns a random enemy within this distance of the player, or null if there is none.</summary>
    public EnemyCharacter? GetRandomEnemy(float maxDist) => PickOne(GetEnemyAroundPlayer(maxDist));

    public List<EnemyCharacter> GetEnemyAroundPlayer(float maxDist)
    {
        var center = PlayerPosition();
        return enemies.FindAll(enemy => IsActive(enemy) && Vector3.DistanceSquared(enemy.Object.Position, center) < maxDist * maxDist);
    }

    /// <summary>Returns a random walkable point within <see cref="fullArea"/> of the player.</summary>
    public Vector3 GetPositionSpawnFullArea() => GetRandomPoint(PlayerPosition(), fullArea);

    public int GetEnemyAmount(int baseAmount) =>
        Maths.Round(baseAmount + baseAmount * (playerCharacter.Alive()?.GetFinalStatClampedValue(CharacterStatType.ENEMY_AMOUNT) ?? 0) / 100);

    /// <summary>Returns the set of marked enemies, which is cleared together with the chamber's enemies.</summary>
    public EnemyCharacterConditionManager GetEnemyCharacterAnimationController() => enemyCharacterConditionManager;

    static bool IsActive(EnemyCharacter enemy) => enemy.IsAlive() && enemy.Object.Active;
    EnemyCharacter? PickOne(IReadOnlyList<EnemyCharacter> found) => found.Count == 0 ? null : World.Random.Pick(found);

    // ---- spawning ----

    /// <summary>Spawns an enemy at once, without a spawn effect. Returns null outside a run.</summary>
    public EnemyCharacter? SpawnObject(EnemyCharacterConfigSO config, Vector3 position)
    {
        if ((gameplaySceneManager ??= GameCore.GameplaySceneManager) is not { } run) return null;
        var enemy = run.EnemyPooling.FindFree(config.CharacterId) ?? AddToPool(run.EnemyPooling, config);
        if (run.EnemyPoolingContainer is { } container && enemy.Parent != container) enemy.Parent = container;
        enemy.Position = position;
        enemy.Rotation = Maths.LookAlong(Maths.Flat(cachePlayerPosition - position)) ?? enemy.Rotation;
        enemy.Active = true;

        PlayerPosition();
        var character = enemy.Require<EnemyCharacter>();
        RunAndForget(character.EnemyInitialize(config, playerCharacter, GameCore.DifficultyLevel));
        character.OnDie += DeathHandler;
        Track(character);
        ActionManager.OnEnemySpawned?.Invoke(character);
        return character;
    }

    static SceneObject AddToPool(PoolingObject pools, EnemyCharacterConfigSO config) =>
        pools.GetPoolingObject(() => EnemyTemplates.Build(config), config.CharacterId);

    /// <summary>Registers an initialised enemy. One with
    /// <see cref="BaseCharacter.IsIgnoredAddToSpawner"/> is not counted or returned by queries.</summary>
    public void Track(EnemyCharacter enemy)
    {
        (enemy.IsIgnoredAddToSpawner ? ignoredTargetEnemies : enemies).Add(enemy);
        OnEnemySpawn?.Invoke(this, enemy);
    }

    /// <summary>Unregisters an enemy, so that it is no longer counted and its death spawns no drops.</summary>
    public void Forget(EnemyCharacter enemy)
    {
        enemy.OnDie -= DeathHandler;
        enemies.Remove(enemy);
        ignoredTargetEnemies.Remove(enemy);
    }

    /// <summary>Spawns a preset at the chamber's boss points, then around the player. Returns the enemies that spawned without a delay.</summary>
    public List<EnemyCharacter> SpawnOnPoint(PresetEnemyConfigSO? preset, float spawnDelay)
    {
        var spawned = new List<EnemyCharacter>();
        if (preset == null)
        {
            Log.Error($"[EnemySpawner] {controller?.FloorConfig?.GetType().Name} has no wave for this spawn: skipped.");
            return spawned;
        }

        int index = 0;
        foreach (var entry in preset.PresetEnemyDatas)
        {
            for (int i = 0; i < entry.Amount; i++, index++)
            {
                var point = index < bossSpawnPoints.Length ? bossSpawnPoints[index].Position : GetRandomPointDonut(PlayerPosition());
                if (World.Navigation.Nearest(point, fullArea, out var walkable, World.Navigation.Area("Walkable"))) point = walkable;
                if (TaskSpawnDelay(entry.EnemyConfigSo.Value, point with { Y = 0 }, spawnDelay) is { } enemy) spawned.Add(enemy);
            }
        }

        return spawned;
    }

    EnemyCharacter? TaskSpawnDelay(EnemyCharacterConfigSO config, Vector3 point, float delay)
    {
        if (delay <= 0) return SpawnObject(config, point);
        if (config.SpawnVFX.Length > 0)
        {
            float effectTime = delay - MathF.Max(0, config.SpawnVFXDelay);
            if (config.SpawnVFXDelay > 0) pendingSpawns.Add(After(config.SpawnVFXDelay, () => PlaySpawnVFXEffect(config, point, effectTime)));
            else PlaySpawnVFXEffect(config, point, effectTime);
        }
        else
        {
            // An enemy without its own spawn effect, as in an endless run, gets the default one.
            pendingSpawns.Add(After(MathF.Max(0, delay - WaitForVFX), () => PlaySpawnVFXEffect(point)));
        }

        ActionManager.OnPreEnemySpawning?.Invoke(config, point, delay);
        pendingSpawns.Add(After(delay, () =>
        {
            if (SpawnObject(config, point) is not { } enemy) return;
            AddBossCache(enemy);
            if (config.SpawnVFX.Length > 0) enemy.OnFinishSpawnWithSpawnVFX();
        }));
        return null;
    }

    /// <summary>Plays the default spawn effect.</summary>
    public void PlaySpawnVFXEffect(Vector3 position) => ShowEffect(vfxEnemySpawn, VFX_SPAWN_EFFECT_PoolingKey, position);

    /// <summary>Plays an enemy's own spawn effect, and shows where the enemy will deal damage as it
    /// rises. For the final boss, it also draws in the bodies of the bosses that died before.</summary>
    void PlaySpawnVFXEffect(EnemyCharacterConfigSO config, Vector3 position, float seconds)
    {
        if (config.SpawnDamageScale > 0) DoDamageExtension.DoSphereDamage(null, 0, 0, position, config.SpawnDamageRadius).ShowDamageIndicator(seconds);

        string key = VFX_SPAWN_EFFECT_CONFIG_PoolingKey + config.CharacterName;
        if (ShowEffect(EffectTemplates.Burst(config.SpawnVFX), key, position) is not { } effect || config.EnemyType != EnemyType.BOSS) return;
        foreach (var body in bossCache)
        {
            if (!body.IsAlive() || !body.isDie || !body.Object.Active) continue;
            ShowEffect(VFX_BossReSpawn.Template, "respawn" + key, position)?.Require<VFX_BossReSpawn>().ActiveExpVFX(body.Object, effect);
            body.Object.Active = false;
        }
    }

    SceneObject? ShowEffect(ObjectTemplate template, string key, Vector3 position)
    {
        if ((gameplaySceneManager ??= GameCore.GameplaySceneManager) is not { } run) return null;
        var effect = run.EnemyPooling.GetPoolingObject(template.Factory, key);
        if (run.EnemyEffectPoolingContainer is { } container && effect.Parent != container) effect.Parent = container;
        effect.Position = position;
        effect.Active = true;
        return effect;
    }

    void AddBossCache(EnemyCharacter enemy)
    {
        if (enemy.GetEnemyType() is EnemyType.BOSS or EnemyType.MINIBOSS && !bossCache.Contains(enemy)) bossCache.Add(enemy);
    }

    // ---- spawn positions ----

    Vector3 PlayerPosition()
    {
        playerCharacter = playerCharacter.Alive() ?? GameCore.Player;
        return cachePlayerPosition = playerCharacter.Alive()?.Object.Position ?? cachePlayerPosition;
    }

    Vector3 GetRandomPointDonut(Vector3 center)
    {
        for (int i = 0; i < MaxAttempts; i++)
        {
            var way = Maths.Normalize(World.Random.InUnitCircle()) * World.Random.Range(minDistance, maxDistance);
            if (World.Navigation.Nearest(center + new Vector3(way.X, 0, way.Y), 10, out var found)) return found;
        }

        return center;
    }

    Vector3 GetRandomPoint(Vector3 center, float range)
    {
        for (int i = 0; i < MaxAttempts; i++)
        {
            var off = World.Random.InUnitSphere() * range;
            if (World.Navigation.Nearest(new(center.X + off.X, 0, center.Z + off.Z), 5, out var found)) return found;
        }

        return center;
    }

    // ---- deaths and drops ----

    void OnEnemyDie(BaseCharacter character, DamageCauseType cause)
    {
        var enemy = (EnemyCharacter)character;
        Forget(enemy);
        switch (enemy.GetEnemyType())
        {
            case EnemyType.MINIBOSS:
                GameCore.PlayerData.AddFertilizer(new(50));
                if (GameCore.DifficultyLevel == DifficultyLevel.Normal && TryForceEndGameOnFinalFloor(enemy)) return;
                break;
            case EnemyType.BOSS:
                GameCore.PlayerData.AddFertilizer(new(100));
                controller?.SetTimeSpawnInterval(modifyDefault: false);
                if (TryForceEndGameOnFinalFloor(enemy)) return;
                break;
        }

        if (!enemy.isCanDrop || controller?.ItemSpawner.Alive() is not { } items) return;
        var drops = GetDrops(enemy, items);
        if (drops.Count > 0 && isInit) RunAndForget(Drop(enemy, items, drops));
    }

    /// <summary>Ends the chamber and returns true if it is the last one of the run.</summary>
    public bool TryForceEndGameOnFinalFloor(EnemyCharacter character)
    {
        if (IsEndless || GameCore.CurrentFloor != GameCore.MaxFloor) return false;
        controller?.HandleEndGame(new() { EndWhenBossDefeated = true, BossCharacter = character });
        return true;
    }

    static bool IsEndless => GameCore.RunProgressionData is { IsEndless: true };

    // ORDER: material, item and consumable each draw a random number, in that order.
    List<DropItem> GetDrops(EnemyCharacter enemy, ItemSpawner items)
    {
        var drops = new List<DropItem>();
        if (enemy.GetEnemyType() is EnemyType.BOSS or EnemyType.MINIBOSS)
        {
            if (!IsEndless) drops.Add(static (spawner, at) => spawner.SpawnRedItem(at));
            return drops;
        }

        float luck = GameCore.PlayerData.GetFinalStatByType(CharacterStatType.LUCK, isClamped: true);
        bool isContest = controller!.MapType == MapType.Contest;
        if (GameCore.GameConfig.ShouldDropMaterial(GameCore.CurrentFloor, luck))
        {
            if (!isContest)
            {
                for (int i = 0; i < enemy.CoinDropAmount; i++) drops.Add(static (spawner, at) => spawner.SpawnCoin(at));
            }
            for (int i = 0; i < enemy.ExpDropAmount; i++) drops.Add(static (spawner, at) => spawner.SpawnExp(at));
        }

        bool hasItem = !IsEndless && controller.MapType != MapType.Horde && (isContest
            ? enemy.IsCanDropContest(enemy.ItemDropRate, luck, items.ItemDropCount)
            : enemy.IsCanDrop(enemy.ItemDropRate, luck, items.ItemDropCount));
        if (hasItem) drops.Add(static (spawner, at) => spawner.SpawnItem(at));
        if (enemy.IsCanDropConsumable(enemy.ConsumableDropRate, luck, items.ConsumableDropCount)) drops.Add(static (spawner, at) => spawner.SpawnConsumable(at));
        return drops;
    }

    IEnumerator<Wait> Drop(EnemyCharacter enemy, ItemSpawner items, List<DropItem> drops)
    {
        double start = Time.Now;
        var body = enemy.Object.Position;
        yield return Wait.Seconds(DropDelay);
        foreach (var drop in drops)
        {
            if (Time.Now - start >= timeOut || !isInit) yield break;
            var off = World.Random.InUnitSphere() * DropArea;
            drop(items, new(body.X + off.X, 1.5f, body.Z + off.Z));
            yield return Wait.Frame;
        }
    }
}
