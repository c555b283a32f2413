using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;

namespace Kelvara.Tests.Enemies;

/// <summary>A square chamber with walkable ground, spawners and the real enemies. The player's status effects act only when a test calls
/// <see cref="BaseCharacter.ActiveStatus"/>, as a real chamber does in each frame.</summary>
public abstract class Arena : TestWorld
{
    protected const float Half = 30;

    static readonly Assets figures = Assets.Load(
        ContentFolder.Path,
        (Path.Combine("..", "Tests", "Fixtures", "Enemies"), typeof(EnemyCharacterConfigSO)),
        ("auras", typeof(AuraEffectConfigSO)),
        ("statuseffects", typeof(BaseStatusEffectSO)));

    protected sealed class FightController : GameController
    {
        public MapType Kind = MapType.Normal;
        public BaseFloorConfig Floor = new NormalFloorConfig { PresetEnemies = [Wave((Dog, 3), (Enigma, 2))] };
        public IChamberController.ChamberEndData? End;
        public bool IsOn = true;

        public override bool IsInGameplay => IsOn;
        public override MapType MapType => Kind;
        public override BaseFloorConfig FloorConfig => Floor;
        public override void HandleEndGame(IChamberController.ChamberEndData chamberEndData) => End = chamberEndData;
        protected override void OnFrame() { }
    }

    protected const string Dog = "MUSP_ENEMY_001", Enigma = "MUSP_ENEMY_002", Behemoth = "MUSP_ENEMY_003";

    protected Arena()
    {
        var ground = World.Add(new SceneObject("Ground", Layers.Ground) { LocalPosition = new(0, -0.5f, 0) });
        ground.Add(new Collider(Shape.Box(new(Half * 2, 1, Half * 2))));
        World.Add(new SceneObject("Floor")).Add(new NavSurface(new(Half * 2, 0, Half * 2)));
        World.Navigation.Rebuild();

        var run = (SceneManagerGameplay)Core.CurrentSceneManager!;
        run.EnemyPoolingContainer = World.Add(new SceneObject("Enemies"));
        run.EnemyEffectPoolingContainer = World.Add(new SceneObject("Effects"));
        run.GameplayStage = GameplayStage.START_GAME;
        var place = World.Add(new SceneObject("Chamber"));
        Spawner = place.Add(new EnemySpawner { minDistance = 8, maxDistance = 20, fullArea = 25 });
        Items = place.Add(new ItemSpawner());
        Items.Run(Items.CoroutineInitialize());
        Chamber = place.Add(new FightController { EnemySpawner = Spawner, ItemSpawner = Items });
        run.CurrentController = Chamber;
        Player.Run(Player.Initialize(PlayerData));
        Open();
        World.Run(0.2);
    }

    protected EnemySpawner Spawner { get; }
    protected ItemSpawner Items { get; }
    protected FightController Chamber { get; }

    protected override PlayerCharacterConfigSO Character => new()
    {
        CharacterStats = [.. Enum.GetValues<CharacterStatType>()
            .Select(type => new CharacterStat(type, StatModifierType.FLAT, type == CharacterStatType.MAX_HP ? 100000 : 0))],
    };

    /// <summary>Returns an enemy config with the tests' own numbers, so that balancing breaks no test. Falls back to the game's config.</summary>
    protected static EnemyCharacterConfigSO Kind(string id) => figures.Find<EnemyCharacterConfigSO>(id) ?? RealKind(id);

    /// <summary>Returns the game's own enemy config, for tests that must pass whatever its numbers are.</summary>
    protected static EnemyCharacterConfigSO RealKind(string id) => GameDataCenter.Assets.Get<EnemyCharacterConfigSO>(id);

    protected static PresetEnemyConfigSO Wave(params (string Id, int Amount)[] enemies) =>
        new() { PresetEnemyDatas = [.. enemies.Select(e => new PresetEnemyData { EnemyConfigSo = Kind(e.Id), Amount = e.Amount })] };

    protected void Open()
    {
        Chamber.Run(Spawner.CoroutineInitialize(Chamber, Player));
        Chamber.Run(Items.CoroutineInitialize());
    }

    protected void AddWalls()
    {
        foreach (var (at, turn) in new[] { (new Vector3(Half, 1, 0), 0), (new(-Half, 1, 0), 0), (new(0, 1, Half), 90), (new(0, 1, -Half), 90) })
        {
            World.Add(new SceneObject("Wall", Layers.Obstruction) { LocalPosition = at, LocalRotation = Maths.Turn(turn) })
                .Add(new Collider(Shape.Box(new(1, 3, 2 * Half))));
        }
    }

    protected EnemyCharacter Spawn(string id, Vector3 at) => Spawner.SpawnObject(Kind(id), at)!;

    protected void Hit(EnemyCharacter enemy, float damage) => enemy.TakeDamage(new DamageInfo(Player, damage));

    /// <summary>Keeps the chamber full and hits four enemies in each half second.</summary>
    protected void Fight(double seconds, int crowd = 100, float frame = 1f / 60)
    {
        Chamber.Floor = new NormalFloorConfig { PresetEnemies = [Wave((Dog, 4), (Enigma, 2), (Behemoth, 1))] };
        for (double t = 0; t < seconds; t += 0.5)
        {
            if (Spawner.CountEnemyActive < crowd - 20) Spawner.ExecuteSpawningStrategy(MapSpawnType.GROUP);
            World.Run(0.5, frame);
            foreach (var enemy in Spawner.GetRandomEnemy(count: 4) ?? []) Hit(enemy, 40);
        }
    }

    protected T[] Pickups<T>() where T : BaseItemInteraction => [.. World.FindAll<T>().Where(p => p.Object.ActiveInHierarchy)];
}
