using Kelvara.Core;
using Kelvara.Enemies;

namespace Kelvara.DevTools;

/// <summary>Starts a run at a boss, with the strength that a player has late in a run. K removes a tenth of the boss's HP;
/// 1 to 9, 0 and F5 to F8 each start one of Surtr's moves.</summary>
public static class BossRoomScene
{
    public static void BuildSpider(Scene scene) => Build(scene, MapType.MiniBoss, "spicy_spider", DifficultyLevel.Normal);
    public static void BuildSpirit(Scene scene) => Build(scene, MapType.MiniBoss, "chili_spirit", DifficultyLevel.Normal);

    public static void BuildSurtr(Scene scene) => Build(scene, MapType.Boss, "surtr", DifficultyLevel.Hard);

    static void Build(Scene scene, MapType map, string wave, DifficultyLevel difficulty)
    {
        scene.Add(new SceneObject("QuickRun") { new QuickRun(difficulty: difficulty) { Realm = realm => Shorten(realm, map, wave) } });
        scene.Add(new SceneObject("BossRoom") { new BossRoom() }).KeepAcrossScenes();
    }

    /// <summary>Returns a copy of the realm that has only this boss chamber.</summary>
    internal static GameplayDataConfigSO Shorten(GameplayDataConfigSO realm, MapType map, string wave)
    {
        BossKindFloorConfig recipe = map == MapType.Boss
            ? realm.BaseFloorConfigs.OfType<BossFloorConfig>().First()
            : realm.BaseFloorConfigs.OfType<MiniBossFloorConfig>().First();
        return realm with
        {
            PathData = new ChamberPathDataSO { FloorData = [new() { Chambers = new Dictionary<MapType, int> { [map] = 1 } }] },
            FloorConfigs = new FloorConfigSetSO
            {
                Fallback = recipe,
                Configs = [recipe with { PresetEnemies = [GameDataCenter.Assets.Get<PresetEnemyConfigSO>(wave)] }],
            },
        };
    }
}

/// <summary>Arms the player for the fight, and hurts the boss on demand.</summary>
sealed class BossRoom : Component
{
    static readonly (CharacterStatType Type, float Amount)[] growth =
        [(CharacterStatType.MAX_HP, 160), (CharacterStatType.PHYSICAL_DAMAGE, 30), (CharacterStatType.ARMOR, 10),
            (CharacterStatType.HP_REGENERATION, 6), (CharacterStatType.REVIVALS, 3)];

    static readonly string[] moveKeys = ["1", "2", "3", "4", "5", "6", "7", "8", "9", "0", "f5", "f6", "f7", "f8"];

    bool isHurting;

    protected override void OnStart() => Run(Arm());

    IEnumerator<Wait> Arm()
    {
        yield return Wait.Until(static () => GameCore.RunProgressionData is { PlayerData: not null } && GameCore.AbilityManager.CurrentWeaponData != null);
        foreach (var (type, amount) in growth) GameCore.PlayerData.AddStatModifier(new(type, StatModifierType.FLAT, amount), calWithMod: false);
        string weapon = GameCore.AbilityManager.CurrentWeaponData!.Id;
        foreach (var augment in GameDataCenter.WeaponAugmentConfigDatabase.GetAll().Where(a => a.BelongsTo(weapon)).Take(4))
        {
            GameCore.AbilityManager.AddAugment(augment);
        }
    }

    protected override void OnFrame()
    {
        bool isPressed = World.Input.Devices.Any(device => device.IsPressed("k"));
        if (isPressed && !isHurting && GameCore.CurrentEnemySpawner?.GetEnemyCharacterObjectsActive().FirstOrDefault(e => e is BossCharacter) is { } boss)
        {
            boss.TakeDamage(new DamageInfo(GameCore.Player,
                boss.GetFinalStatValue(CharacterStatType.MAX_HP) * 0.1f)
            { isIgnoreArmor = true, ignoreArmor = 100 });
        }

        isHurting = isPressed;
        for (int i = 0; i < moveKeys.Length; i++) if (World.Input.Devices.Any(device => device.IsPressed(moveKeys[i]))) Show(SurtrStateType.MOVE01_ST01 + i);
    }

    /// <summary>Makes Surtr perform one move and then wait for the next key.</summary>
    void Show(SurtrStateType move)
    {
        if (World.Find<SurtrCharacter>() is not { isDie: false } surtr || surtr.SurtrStateType == move) return;
        surtr.SetEnableDevTestMode(true);
        surtr.SetSurtrState(move, surtr.RequestNextState);
    }
}
