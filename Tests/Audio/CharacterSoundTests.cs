using Kelvara.Audio;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Weapons;

namespace Kelvara.Tests.Audio;

public sealed class CharacterSoundTests : SoundWorld
{
    PlayerWeaponSoundEventListener Weapon => Player.Object.Require<PlayerWeaponSoundEventListener>();

    // ---- the player ----

    [Fact]
    public void The_player_is_heard_where_they_are()
    {
        Player.Object.Position = new(5, 0, 2);
        var enemy = Spawn();
        (Action Happens, string Cue)[] cases =
        [
            (() => ActionManager.OnPlayReviveEffect?.Invoke(), "SFX_PLAYER_REVIVE"),
            (() => ActionManager.OnPlayerSpawnedInScene?.Invoke(Player), "SFX_PLAYER_BIRTH"),
            (() => ActionManager.OnPlayerEscape?.Invoke(Player), "SFX_PLAYER_ESCAPE"),
            (() => ActionManager.OnPlayerAfterTakeDamage?.Invoke(new(Player, 1), Player), "SFX_PLAYER_DAMAGE_SELF"),
            (() => ActionManager.OnPlayerAfterTakeDamage?.Invoke(new(enemy, 1), Player), "SFX_PLAYER_DAMAGE"),
            (() => ActionManager.OnPlayerAfterTakeDamage?.Invoke(new(damageCauseType: DamageCauseType.LAVA), Player), "SFX_PLAYER_DAMAGE_LAVA"),
        ];
        foreach (var (happens, cue) in cases)
        {
            Assert.Equal(cue, Hear(happens));
            Assert.Equal((SoundBus.Sfx, new Vector3(5, 0, 2)), (Recorder.Heard[0].Bus, Recorder.Heard[0].At with { Y = 0 }));
        }
    }

    [Fact]
    public void Each_pickup_has_its_sound_and_others_none()
    {
        (BaseItemInteraction Pickup, string Cue)[] cases =
        [
            (new ExpInteraction(), "SFX_ITEM_PICKUP_EXP"), (new CoinInteraction(), "SFX_ITEM_PICKUP_COIN"),
            (new HealingHerbInteraction(), "SFX_ITEM_PICKUP_HP"), (new RedBoxItemInteraction(), "SFX_ITEM_PICKUP_BOX"),
        ];
        foreach (var (pickup, cue) in cases)
        {
            var o = new SceneObject("Pickup") { LocalPosition = new(1, 2, 3) };
            Assert.Equal(cue, Hear(() => ActionManager.OnInteractItem?.Invoke(o.Add(pickup))));
            Assert.Equal(o.Position, Recorder.Heard[0].At);
        }
    }

    [Fact]
    public void Steps_follow_the_player_and_end_with_them()
    {
        var controller = Player.PlayerController;
        Assert.Equal("SFX_CHARACTER_HERO 2", Hear(() => ActionManager.OnPlayerStartMoving?.Invoke(controller)));
        Assert.Equal(Player.Object, Recorder.Heard[0].On);
        Assert.Equal("SFX_CHARACTER_HERO 1", Hear(() => ActionManager.OnPlayerDashPerform?.Invoke(controller)));
        Assert.Empty(Hear(() => ActionManager.OnPlayerDashComplete?.Invoke(controller)));
        Hear(() => ActionManager.OnPlayerStartMoving?.Invoke(controller));
        Assert.Single(World.Sound.Playing);
        Player.Object.Destroy();
        Run(0.1);
        Assert.Empty(World.Sound.Playing);
    }

    [Fact]
    public void The_heart_beats_in_a_chamber_while_life_is_low()
    {
        PlayerData.AddStatModifier(new(CharacterStatType.MAX_HP, StatModifierType.FLAT, 100), calWithMod: false);
        Core.AbilityManager.ClearData();
        World.Scheduler.Start(Player, Player.Initialize(PlayerData));
        Run(0.1);
        Player.CurrentHp = 20;
        Recorder.Heard.Clear();
        Change();
        Assert.Empty(Recorder.Heard);    // not in a chamber yet
        ActionManager.OnStartChamber?.Invoke();
        Change();
        Change();
        Run(1.3);
        Assert.Equal("UI_PLAYER_HEARTBEAT, UI_PLAYER_HEARTBEAT, UI_PLAYER_HEARTBEAT", Recorder.Names);
        foreach (float hp in new[] { 21, 0 })    // healthy, dead
        {
            Player.CurrentHp = hp;
            Change();
            Run(2);
        }

        Assert.Equal(3, Recorder.Heard.Count);

        void Change() => ActionManager.OnHpChange?.Invoke(0, 0);
    }

    // ---- weapons, fates, gods ----

    [Theory]
    [InlineData("Event_fang", "SFX_WEAPON_HAMMER_FANGS", true)]
    [InlineData("event_chanlightning", "SFX_WEAPON_HAMMER_LIGHTNING", false)]
    [InlineData("aug_seven", "SFX_WEAPON_MORNINGSTAR_SEVEN", false)]
    [InlineData("A0A8ug", "SFX_WEAPON_VEX_LIGNTNINGRUNE", true)]
    [InlineData("A08Aug", "", false)]
    public void Effects_of_weapons_are_heard_once_the_chamber_is_loaded(string key, string cue, bool follows)
    {
        var place = World.Add(new SceneObject("Effect") { LocalPosition = new(4, 0, 0) });
        Assert.Empty(Hear(() => ActionManager.OnAttackAugmentString?.Invoke(key, place)));
        Weapon.OnMapLoaded(MapType.Normal);
        Assert.Equal(cue, Hear(() => ActionManager.OnAttackAugmentString?.Invoke(key, place)));
        if (cue.Length > 0) Assert.Equal((place.Position, follows ? place : null), (Recorder.Heard[0].At, Recorder.Heard[0].On));
    }

    [Fact]
    public void Fates_and_the_gifts_of_the_slot_machine_are_always_heard()
    {
        var place = World.Add(new SceneObject("Effect"));
        Assert.Equal("SFX_GODFATE_NJORD01", Hear(() => GodTrailsManager.OnGodFateString?.Invoke("Njord2Coin", place)));
        Assert.Equal("SFX_GODTRIAL_FRIGG_REWARD_GAIN_COIN", Hear(() => GodTrailsManager.OnGodFriggReward?.Invoke(GodFrigg.GodFriggRewardType.GAIN_COIN)));
        Assert.Equal("SFX_WEAPON_MAGIC_ORB_HIT", Hear(() => ActionManager.OnBulletHit?.Invoke(new CharacterBulletHitArg("W011A4_HIT_TYPE", Spawn()))));
        Assert.Empty(Hear(() => ActionManager.OnBulletHit?.Invoke(new CharacterBulletHitArg("W011A4_HIT_TYPE", Player))));
    }

    [Fact]
    public void Music_steps_back_for_a_god()
    {
        Weapon.OnMapLoaded(MapType.Normal);
        SoundManager.SetMusicVolume(0.8f);
        Hear(() => GodTrailsManager.OnGodStatus?.Invoke(new(unlock: true, ready: false)));
        Assert.Equal(0.8f, SoundManager.GetMusicVolume());
        Hear(() => GodTrailsManager.OnGodStatus?.Invoke(new(unlock: true, ready: true)));
        Run(0.4);
        Assert.InRange(SoundManager.GetMusicVolume(), 0.7f * 0.8f, 0.62f);
        Run(4);
        Assert.Equal(0.8f, SoundManager.GetMusicVolume(), 0.01f);
    }

    // ---- enemies ----

    [Theory]
    [InlineData("W001", true, true, "SFX_ENEMY_DAMAGE_SMASH, SFX_IGNORE_ARMOR_AND_CRITICAL_HIT")]
    [InlineData("W002", true, false, "SFX_ENEMY_DAMAGE_STAB, SFX_CRITICAL_HIT")]
    [InlineData("W004", false, true, "SFX_ENEMY_HURT, SFX_IGNORE_ARMOR")]
    [InlineData("W011", false, false, "SFX_ENEMY_DAMAGE_MAGIC")]
    [InlineData(null, true, false, "SFX_CRITICAL_HIT")]
    public void A_blow_sounds_by_weapon_and_quality(string? weapon, bool isCritical, bool isPiercing, string cues)
    {
        if (weapon != null) Core.AbilityManager.AddWeapon(GameDataCenter.WeaponConfigDatabase.GetById(weapon)!);
        var enemy = Listened<SpicyDogCharacter>();
        var other = Listened<SpicyDogCharacter>();
        Assert.Equal(
            cues,
            Hear(() => ActionManager.OnEnemyAfterTakeDamage?.Invoke(new(Player, 1, isCriticalHit: isCritical, isIgnoreArmor: isPiercing), enemy)));
        Assert.Equal("SFX_ENEMY_DEATH", Hear(() => ActionManager.OnKillEnemy?.Invoke(new(Player, 1), other)));
    }

    [Fact]
    public void Each_move_of_the_final_boss_is_heard_where_it_happens_and_his_loops_end_with_him()
    {
        var surtr = World.Add(EnemyTemplates.Build(GameDataCenter.Assets.Get<EnemyCharacterConfigSO>("MUSP_BOSS_001"))).Require<SurtrCharacter>();
        var fist = World.Add(new SceneObject("Fist") { LocalPosition = new(7, 0, 1) });
        Assert.Equal(
            "SFX_CHARACTER_HELLBOSS 0, SFX_CHARACTER_HORSE_HELLBOSS 0, SFX_BOSS_SURTR_ATTACK_MOVE3_PUNCH_HIT",
            InOrder(() => surtr.RaiseMoveEvent("MOVE03PunchHit", fist)));
        Assert.Equal(fist.Position, Recorder.Heard.Single(s => s.Name.Contains("PUNCH")).At);
        Assert.Equal("SFX_BOSS_SURTR_ATTACK_MOVE9", Hear(() => surtr.RaiseMoveEvent("MOVE09", fist)));
        Assert.Equal(fist, Recorder.Heard[0].On);
        Assert.Equal("SFX_CHARACTER_HELLBOSS 3", Hear(() => surtr.RaiseMoveEvent("P1TOP2")));
        Assert.Equal("SFX_BOSS_DEFEAT_SURTR", Hear(() => ActionManager.OnKillEnemy?.Invoke(new(Player, 1), surtr)));
        surtr.OnDie?.Invoke(surtr, DamageCauseType.DEFAULT);    // his body stays
        Run(0.1);
        Assert.DoesNotContain(World.Sound.Playing, sound => sound.Event!.Name.Contains("HELLBOSS"));

        string InOrder(Action happens) => string.Join(", ", Hear(happens).Split(", ").OrderBy(name => name.Contains("ATTACK")).ThenBy(name => name));
    }

    [Fact]
    public void The_loop_of_an_enemy_is_one_and_ends_when_it_is_put_away()
    {
        var enemy = Listened<BlazeBehemothCharacter>();
        var states = enemy.Object.Require<StateController>();
        states.Initialize(Player, enemy);
        states.Enabled = false;    // the test changes the states itself
        Assert.Equal("SFX_CHARACTER_BLAZE_BEHEMOTH 0", Hear(() => states.ChangeState(states.GetState(StateController.Moving))));
        Assert.Equal("SFX_CHARACTER_BLAZE_BEHEMOTH 1", Hear(() => states.ChangeState(states.GetState(StateController.Attack))));
        Assert.Single(World.Sound.Playing);
        enemy.Object.Active = false;
        Run(0.1);
        Assert.Empty(World.Sound.Playing);
    }

    T Listened<T>() where T : EnemyCharacter
    {
        EnemyCharacterConfigSO config = typeof(T) == typeof(BlazeBehemothCharacter) ? new BlazeBehemothConfigSO() : new SpicyDogConfigSO();
        return World.Add(EnemyTemplates.Build(config)).Require<T>();
    }
}
