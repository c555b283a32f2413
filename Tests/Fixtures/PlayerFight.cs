using Kelvara.Core;
using Kelvara.Enemies;

namespace Kelvara.Tests.Player;

/// <summary>A running fight on a wide floor, with a player of 100 HP and enemies that record the damage they take.</summary>
public abstract class PlayerFight : TestWorld
{
    static readonly Dictionary<CharacterStatType, float> stats = new()
    {
        [CharacterStatType.MAX_HP] = 100,
        [CharacterStatType.MAX_MANA] = 100,
        [CharacterStatType.DASH_RANGE] = 6,
        [CharacterStatType.DASH_DURATION] = 0.2f,
        [CharacterStatType.DASH_CHARGE] = 1,
        [CharacterStatType.PICKUP_RANGE] = 4,
    };

    protected PlayerFight()
    {
        var floor = new SceneObject("Floor", Layers.Ground) { LocalPosition = new(0, -0.5f, 0) };
        floor.Add(new Collider(Shape.Box(new(60, 1, 60))));
        floor.Add(new NavSurface(new(60, 1, 60)));
        World.Add(floor);
        World.Navigation.Rebuild();
        Chamber = World.Add(new SceneObject("Chamber")).Add(new TestChamber());
        Core.GameplaySceneManager!.CurrentController = Chamber;
        Core.GameplaySceneManager.GameplayStage = GameplayStage.START_GAME;
        Prepare();
        ActionManager.OnStartGameController?.Invoke();
    }

    protected TestChamber Chamber { get; }

    protected override PlayerCharacterConfigSO Character => new()
    {
        CharacterStats = [.. Enum.GetValues<CharacterStatType>().Select(type => new CharacterStat(type, StatModifierType.FLAT, stats.GetValueOrDefault(type)))],
    };

    /// <summary>Sets the player up, as the game does before each chamber and each revival.</summary>
    protected void Prepare()
    {
        SafeExecution.SafeStart(Core, Player.Initialize(PlayerData));
        Run(0.1);
    }

    protected void Set(CharacterStatType type, float value) => Player.SetStatValue(type, value);

    /// <summary>Lets the player's status effects run, as a chamber does.</summary>
    protected void RunStatus(double seconds)
    {
        for (double left = seconds; left > 0.01; left -= 0.05)
        {
            World.Step(0.05f);
            Player.ActiveStatus();
        }
    }

    protected TestEnemy Spawn(EnemyType type, Vector3 at, float maxHp = 1000)
    {
        var o = new SceneObject(type.ToString(), Layers.Enemy) { LocalPosition = at };
        o.Add(new Collider(Shape.Capsule(0.5f, 2)) { Offset = new(0, 1, 0) });
        var enemy = o.Add(new TestEnemy(type) { stateController = o.Add(new DummyState()) });
        World.Add(o);
        enemy.Initialize("Test", [new(CharacterStatType.MAX_HP, StatModifierType.FLAT, maxHp), new(CharacterStatType.ARMOR, StatModifierType.FLAT, 20),
            new(CharacterStatType.MOVEMENT_SPEED, StatModifierType.FLAT, 4)]);
        return enemy;
    }

    protected sealed class TestEnemy(EnemyType type) : EnemyCharacter
    {
        public List<float> Hits { get; } = [];
        public override EnemyType GetEnemyType() => type;
        public override void TakeDamage(DamageInfo damageInfo) => Hits.Add(damageInfo.damage);

        public void RunStatus(double seconds)
        {
            for (double left = seconds; left > 0.01; left -= 0.05)
            {
                World.Step(0.05f);
                ActiveStatus();
            }
        }
    }

    protected sealed class TestChamber : GameController
    {
        public bool IsOver { get; set; }
        public override bool IsInGameplay => !IsOver;
        public override MapType MapType => MapType.Normal;
        public override SceneObject PlayerSpawnPoint => Object;
        public override event IChamberController.EndChamberAction OnEndChamber { add { } remove { } }
    }
}
