using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Presentation;
using Kelvara.Tests.Enemies;

namespace Kelvara.Tests.Gods;

/// <summary>A chamber with fates and gods: the player has 100 HP, 100 mana and nothing else. It begins between two fights.</summary>
public abstract class GodArena : Arena
{
    protected const float EnemyHp = 50000;

    protected GodArena()
    {
        World.Add(new SceneObject("Fates") { new FateManager(), new GodTrailsManager() });
        FateManager.Initialize();
        GodTrailsManager.Init();
        Chamber.IsOn = false;
        foreach (var tracker in World.FindAll<DistanceChangeTracker>()) tracker.Enabled = false;    // tests say when the player moves
    }

    protected override PlayerCharacterConfigSO Character => new()
    {
        CharacterStats = [.. Enum.GetValues<CharacterStatType>()
            .Select(type => new CharacterStat(type, StatModifierType.FLAT, type is CharacterStatType.MAX_HP or CharacterStatType.MAX_MANA ? 100 : 0))],
    };

    protected static IEnumerable<string> AllFates =>
        GameDataCenter.GodsTrailsConfigDatabase.GetAll().SelectMany(god => god.FateDetails).Select(fate => fate.Id);

    /// <summary>Converts a fate's class name to its id: "Aegir08" becomes "G08_F08".</summary>
    protected static string IdOf(string fate) => $"G{(int)Enum.Parse<GodType>(fate[..^2]):D2}_F{fate[^2..]}";

    protected static void Choose(string fate) => ActionManager.OnFateSelection?.Invoke(IdOf(fate));

    /// <summary>Raises a stat for the whole run, as an item does.</summary>
    protected void Give(CharacterStatType type, float value) => PlayerData.AddStatModifier(new(type, StatModifierType.FLAT, value), calWithMod: true);

    protected void StartFight()
    {
        SafeExecution.SafeStart(Core, Player.Initialize(PlayerData));
        Run(0.1);
        Player.isDie = false;
        Chamber.IsOn = true;
        StartChamber();
    }

    protected void EndFight()
    {
        Chamber.IsOn = false;
        EndChamber();
    }

    /// <summary>Spawns an enemy that stands still and has a lot of HP.</summary>
    protected EnemyCharacter Target(float x = 3, string id = Dog)
    {
        var enemy = Spawn(id, new(x, 0, 0));
        enemy.stateController!.IsStopState = true;
        enemy.CurrentHp = EnemyHp;
        return enemy;
    }

    protected static void TakeHerb() => ActionManager.OnItemSelection?.Invoke(GameDataCenter.Assets.Get<ItemConfigSO>("T1001"));
    protected void Evade(int times = 1) { for (int i = 0; i < times; i++) ActionManager.OnPlayerEvasion?.Invoke(new(), Player); }
    protected float FightStat(CharacterStatType type) => Player.GetFinalStatValue(type);
}
