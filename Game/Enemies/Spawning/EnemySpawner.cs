using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Player;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Enemies;

/// <summary>Brings enemies into a combat chamber, knows who lives, and pays for the dead.</summary>
public sealed class EnemySpawner : Component
{
    const string VFX_SPAWN_EFFECT_PoolingKey = "VFX_SPAWN_EFFECT", VFX_SPAWN_EFFECT_CONFIG_PoolingKey = "VFX_SPAWN_EFFECT_CONFIG_";
    const int Preloaded = 15, MaxAttempts = 50;
    const float BossDelay = 6, WaitForVFX = 1.75f, DropDelay = 0.5f, DropArea = 3;

    readonly List<EnemyCharacter> enemies = [];
    readonly List<EnemyCharacter> ignoredTargetEnemies = [];
    readonly List<EnemyCharacter> bossCache = [];
    readonly EnemyCharacterConditionManager enemyCharacterConditionManager = new();
    readonly List<Routine> pendingSpawns = [];
    PlayerCharacter? playerCharacter;
    SceneManagerGameplay? gameplaySceneManager;
    GameController? controller;
    Vector3 cachePlayerPosition;

    /// <summary>After an enemy was set up.</summary>
    public event Action<EnemySpawner, EnemyCharacter>? OnEnemySpawn;

    public ObjectTemplate vfxEnemySpawn { get; init; } = EffectTemplates.Burst("enemy_spawn");
    public SceneObject[] bossSpawnPoints { get; set; } = [];

    // Round the player: where groups appear, how wide they stand, and how far others may go.
    public float minDistance { get; init; } = 20;
    public float maxDistance { get; init; } = 40;
    public float groupArea { get; init; } = 10;
    public float fullArea { get; init; } = 50;

    /// <summary>Seconds after a death in which its drops must be on the ground.</summary>
    public float timeOut { get; init; } = 2;

    public bool isInit { get; private set; }
    public int CountEnemyActive => enemies.Count;

    // ---- for the chamber ----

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
        run.EnemyPooling.Preload(vfxEnemySpawn.Create, VFX_SPAWN_EFFECT_PoolingKey, Preloaded, run.EnemyEffectPoolingContainer);
        yield return Wait.Frame;
        foreach (var entry in (controller?.FloorConfig?.GetAllPreset() ?? []).SelectMany(preset => preset.Value.PresetEnemyDatas))
        {
            var config = entry.EnemyConfigSo.Value;
            int count = config.EnemyType is EnemyType.BOSS or EnemyType.MINIBOSS ? 1 : Preloaded;
            if (run.EnemyPooling.GetPoolingObjects(config.CharacterId).Count >= count) continue;
            run.EnemyPooling.Preload(() => EnemyTemplates.Build(config), config.CharacterId, count, run.EnemyPoolingContainer);
            yield return Wait.Frame;
        }
    }

    /// <summary>The next wave, unless the chamber is full.</summary>
    public void ExecuteSpawningStrategy(MapSpawnType spawnType)
    {
        pendingSpawns.RemoveAll(static spawn => !spawn.IsRunning);
        if (CountEnemyActive < GameCore.GameConfig.EnemyMaxPerFloor) SpawnGroupRandom();
    }

    void SpawnGroupRandom()
    {
        // ORDER: elites draw before the wave. A resumed chamber repeats it.
        SpawnElite();
        if (controller?.FloorConfig?.GetPreset() is not { } preset) return;
        foreach (var entry in preset.PresetEnemyDatas) SpawnEnemyInArea(entry.EnemyConfigSo.Value, PlayerPosition(), entry.Amount);
    }

    /// <summary>Only in a contest, and at once.</summary>
    void SpawnElite()
    {
        if (controller?.FloorConfig is ContestFloorConfig contest) SpawnOnPoint(contest.GetContestPreset(), spawnDelay: 0);
    }

    void SpawnEnemyInArea(EnemyCharacterConfigSO config, Vector3 center, int amount)
    {
        var groupCenter = GetRandomPointDonut(center);
        for (int i = 0; i < amount; i++) pendingSpawns.Add(Run(CoroutineEnemySpawn(config, GetRandomPoint(groupCenter, groupArea))));
    }

    IEnumerator<Wait> CoroutineEnemySpawn(EnemyCharacterConfigSO config, Vector3 point)
    {
        yield return Wait.Seconds(World.Random.Range(0, 0.2f));
        ActionManager.OnEnemySpawning?.Invoke(point);
        PlaySpawnVFXEffect(point);
        yield return Wait.Seconds(WaitForVFX);
        SpawnObject(config, point);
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

    /// <summary>Clears the chamber. Unless forced, a dead boss stays where it lies.</summary>
    public void SetEnemyInactive(bool force)
    {
        foreach (var enemy in gameplaySceneManager.Alive()?.EnemyPoolingContainer?.Children.ToArray() ?? [])
        {
            if (enemy.Get<EnemyCharacter>() is { } character)
            {
                character.OnDie -= OnEnemyDie;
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

    // ---- for all others. Lists are the caller's own: a hit may kill who stands in them ----

    /// <summary>Those whose objects are active; some may be dying.</summary>
    public EnemyCharacter[] GetEnemyCharacterObjectsActive() => [.. enemies.Where(IsActive)];

    public bool HasEnemySpawned() => enemies.Exists(IsActive);

    public EnemyCharacter? GetRandomEnemy() => PickOne(GetEnemyCharacterObjectsActive());

    /// <summary>So many different ones, or fewer; null when there is none.</summary>
    public List<EnemyCharacter>? GetRandomEnemy(int count)
    {
        var found = GetEnemyCharacterObjectsActive().ToList();
        if (found.Count == 0) return null;
        World.Random.Shuffle(found);
        return found[..Math.Min(count, found.Count)];
    }

    /// <summary>One that is closer to the player.</summary>
    public EnemyCharacter? GetRandomEnemy(float maxDist) => PickOne(GetEnemyAroundPlayer(maxDist));

    public List<EnemyCharacter> GetEnemyAroundPlayer(float maxDist)
    {
        var center = PlayerPosition();
        return enemies.FindAll(enemy => IsActive(enemy) && Vector3.DistanceSquared(enemy.Object.Position, center) < maxDist * maxDist);
    }

    /// <summary>A random walkable point in the whole area round the player.</summary>
    public Vector3 GetPositionSpawnFullArea() => GetRandomPoint(PlayerPosition(), fullArea);

    public int GetEnemyAmount(int baseAmount) =>
        Maths.Round(baseAmount + baseAmount * (playerCharacter.Alive()?.GetFinalStatClampedValue(CharacterStatType.ENEMY_AMOUNT) ?? 0) / 100);

    /// <summary>Enemies that others have marked; forgotten with the chamber's.</summary>
    public EnemyCharacterConditionManager GetEnemyCharacterAnimationController() => enemyCharacterConditionManager;

    static bool IsActive(EnemyCharacter enemy) => enemy.IsAlive() && enemy.Object.Active;
    EnemyCharacter? PickOne(IReadOnlyList<EnemyCharacter> found) => found.Count == 0 ? null : World.Random.Pick(found);

    // ---- bringing one in ----

    /// <summary>At once, without an announcement. Null outside a run.</summary>
    public EnemyCharacter? SpawnObject(EnemyCharacterConfigSO config, Vector3 position)
    {
        if ((gameplaySceneManager ??= GameCore.GameplaySceneManager) is not { } run) return null;
        var enemy = run.EnemyPooling.GetPoolingObject(() => EnemyTemplates.Build(config), config.CharacterId);
        if (run.EnemyPoolingContainer is { } container && enemy.Parent != container) enemy.Parent = container;
        enemy.Position = position;
        enemy.Rotation = Maths.LookAlong(Maths.Flat(cachePlayerPosition - position)) ?? enemy.Rotation;
        enemy.Active = true;

        PlayerPosition();
        var character = enemy.Require<EnemyCharacter>();
        Run(character.EnemyInitialize(config, playerCharacter, GameCore.DifficultyLevel));
        character.OnDie += OnEnemyDie;
        Track(character);
        ActionManager.OnEnemySpawned?.Invoke(character);
        return character;
    }

    /// <summary>Counts an enemy that is set up as one of the chamber, unless it asks not to be.</summary>
    public void Track(EnemyCharacter enemy)
    {
        (enemy.IsIgnoredAddToSpawner ? ignoredTargetEnemies : enemies).Add(enemy);
        OnEnemySpawn?.Invoke(this, enemy);
    }

    /// <summary>For one that leaves without being killed: it pays nothing and no longer counts.</summary>
    public void Forget(EnemyCharacter enemy)
    {
        enemy.OnDie -= OnEnemyDie;
        enemies.Remove(enemy);
        ignoredTargetEnemies.Remove(enemy);
    }

    /// <summary>At the boss points of the chamber first, then round the player. Returns those that came at once.</summary>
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
            if (config.SpawnVFXDelay > 0) pendingSpawns.Add(After(config.SpawnVFXDelay, () => PlaySpawnVFXEffect(config, point)));
            else PlaySpawnVFXEffect(config, point);
        }
        else
        {
            // A kind without an entrance of its own, as in the endless run, gets the ordinary one.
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

    /// <summary>The announcement of an ordinary enemy.</summary>
    public void PlaySpawnVFXEffect(Vector3 position) => ShowEffect(vfxEnemySpawn, VFX_SPAWN_EFFECT_PoolingKey, position);

    /// <summary>The announcement that its kind asks for. The final boss rises from the bodies of those that fell before.</summary>
    void PlaySpawnVFXEffect(EnemyCharacterConfigSO config, Vector3 position)
    {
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
        var effect = run.EnemyPooling.GetPoolingObject(template.Create, key);
        if (run.EnemyEffectPoolingContainer is { } container && effect.Parent != container) effect.Parent = container;
        effect.Position = position;
        effect.Active = true;
        return effect;
    }

    void AddBossCache(EnemyCharacter enemy)
    {
        if (enemy.GetEnemyType() is EnemyType.BOSS or EnemyType.MINIBOSS && !bossCache.Contains(enemy)) bossCache.Add(enemy);
    }

    // ---- places ----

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

    // ---- the dead ----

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
        if (drops.Count > 0 && isInit) Run(Drop(enemy, drops));
    }

    /// <summary>Ends the chamber when it is the last one of the run.</summary>
    public bool TryForceEndGameOnFinalFloor(EnemyCharacter character)
    {
        if (IsEndless || GameCore.CurrentFloor != GameCore.MaxFloor) return false;
        controller?.HandleEndGame(new() { EndWhenBossDefeated = true, BossCharacter = character });
        return true;
    }

    static bool IsEndless => GameCore.RunProgressionData is { IsEndless: true };

    // ORDER: material, item, consumable; each one draws.
    List<Action<Vector3>> GetDrops(EnemyCharacter enemy, ItemSpawner items)
    {
        var drops = new List<Action<Vector3>>();
        if (enemy.GetEnemyType() is EnemyType.BOSS or EnemyType.MINIBOSS)
        {
            if (!IsEndless) drops.Add(items.SpawnRedItem);
            return drops;
        }

        float luck = GameCore.PlayerData.GetFinalStatByType(CharacterStatType.LUCK, isClamped: true);
        bool isContest = controller!.MapType == MapType.Contest;
        if (GameCore.GameConfig.ShouldDropMaterial(GameCore.CurrentFloor, luck))
        {
            if (!isContest) for (int i = 0; i < enemy.CoinDropAmount; i++) drops.Add(items.SpawnCoin);
            for (int i = 0; i < enemy.ExpDropAmount; i++) drops.Add(items.SpawnExp);
        }

        bool hasItem = !IsEndless && controller.MapType != MapType.Horde && (isContest
            ? enemy.IsCanDropContest(enemy.ItemDropRate, luck, items.ItemDropCount)
            : enemy.IsCanDrop(enemy.ItemDropRate, luck, items.ItemDropCount));
        if (hasItem) drops.Add(items.SpawnItem);
        if (enemy.IsCanDropConsumable(enemy.ConsumableDropRate, luck, items.ConsumableDropCount)) drops.Add(items.SpawnConsumable);
        return drops;
    }

    IEnumerator<Wait> Drop(EnemyCharacter enemy, List<Action<Vector3>> drops)
    {
        double start = Time.Now;
        var body = enemy.Object.Position;
        yield return Wait.Seconds(DropDelay);
        foreach (var drop in drops)
        {
            if (Time.Now - start >= timeOut || !isInit) yield break;
            var off = World.Random.InUnitSphere() * DropArea;
            drop(new(body.X + off.X, 1.5f, body.Z + off.Z));
            yield return Wait.Frame;
        }
    }
}
