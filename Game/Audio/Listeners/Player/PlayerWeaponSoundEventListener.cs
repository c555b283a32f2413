using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Gods;
using Kelvara.Weapons;
using static Kelvara.Gods.GodFrigg;

namespace Kelvara.Audio;

/// <summary>Plays the sounds of the player's weapon, augments, fates and god. They only raise events; the tables here map those to sounds.</summary>
public sealed class PlayerWeaponSoundEventListener : BaseSoundEventListener
{
    const string WEAPON_VEX_TERRITORY = "WEAPON_VEX_TERRITORY", RuneWeapon = "W015", OrbHit = "W011A4_HIT_TYPE";
    const float _godActiveDelay = 0.5f, DuckedMusic = 0.7f, DuckSeconds = 1.5f, ReturnSeconds = 2.5f;
    const int IceGroundChance = 31;    // in percent, because the event comes many times a second

    readonly Dictionary<string, SoundInstance> _soundInstance = [];
    Routine? _godActiveRoutine;

    /// <summary>Where a sound plays: at the source's position, attached to the source, at the player, or without a position.</summary>
    enum Placement { At, On, Here, None }

    /// <summary>The attack sounds by the attack's class. The hammer has its own method.</summary>
    static readonly Dictionary<Type, (EventReference Sound, Placement Placement)> attackCues = new()
    {
        [typeof(W002A)] = (Sounds.SFX_WEAPON_SPEAR, Placement.On),
        [typeof(W003Bullet)] = (Sounds.SFX_WEAPON_SHARD_FIRE, Placement.At),
        [typeof(W003A1Bullet)] = (Sounds.SFX_WEAPON_SHARD_FREEZE, Placement.At),
        [typeof(W003A2Bullet)] = (Sounds.SFX_WEAPON_SHARD_TORNADO, Placement.On),
        [typeof(W004A)] = (Sounds.SFX_WEAPON_MORNINGSTAR_BASE, Placement.Here),
        [typeof(W008Bullet)] = (Sounds.SFX_WEAPON_ARROW_SHOOT, Placement.On),
        [typeof(W008A1Bullet)] = (Sounds.SFX_WEAPON_ARROW_SHOOT_STUNT, Placement.On),
        [typeof(W011Bullet)] = (Sounds.SFX_WEAPON_MAGIC_BULLET_BASE, Placement.Here),
        [typeof(W011IceBullet)] = (Sounds.SFX_WEAPON_MAGIC_BULLET_ICE, Placement.On),
        [typeof(W015FlameAura)] = (Sounds.SFX_WEAPON_VEX_BASE, Placement.On),
    };

    /// <summary>The sounds for the event strings that weapons and augments raise.</summary>
    static readonly Dictionary<string, (EventReference Sound, Placement Placement)> weaponCues = new()
    {
        ["Event_fang"] = (Sounds.SFX_WEAPON_HAMMER_FANGS, Placement.On),
        ["Event_stars"] = (Sounds.SFX_WEAPON_HAMMER_STARS, Placement.On),
        ["event_chanlightning"] = (Sounds.SFX_WEAPON_HAMMER_LIGHTNING, Placement.At),
        ["event_blood"] = (Sounds.SFX_IGNORE_ARMOR_AND_CRITICAL_HIT, Placement.At),
        ["AutoCastFreezeAllMap"] = (Sounds.SFX_WEAPON_SHARD_CAST_FREEZE, Placement.None),
        ["FrozenBurstOnTakeDamage"] = (Sounds.SFX_WEAPON_SHARD_FROZEN_BRUST, Placement.At),
        ["GaleFrost"] = (Sounds.SFX_WEAPON_SHARD_GALEFROST, Placement.On),
        ["ShieldAndSlow"] = (Sounds.SFX_WEAPON_SHARD_SHIELDANDSLOW, Placement.On),
        ["SnowStorm"] = (Sounds.SFX_WEAPON_SHARD_SNOWSTORM, Placement.On),
        ["GlacialRain"] = (Sounds.SFX_WEAPON_SHARD_GLACIALRAIN, Placement.On),
        ["aug_one"] = (Sounds.SFX_WEAPON_MORNINGSTAR_ONE, Placement.At),
        ["aug_two"] = (Sounds.SFX_WEAPON_MORNINGSTAR_TWO, Placement.At),
        ["aug_three"] = (Sounds.SFX_WEAPON_MORNINGSTAR_THREE, Placement.At),
        ["aug_four"] = (Sounds.SFX_WEAPON_MORNINGSTAR_FOUR, Placement.At),
        ["aug_five"] = (Sounds.SFX_WEAPON_MORNINGSTAR_FIVE, Placement.At),
        ["aug_six"] = (Sounds.SFX_WEAPON_MORNINGSTAR_SIX, Placement.At),
        ["aug_seven"] = (Sounds.SFX_WEAPON_MORNINGSTAR_SEVEN, Placement.At),
        ["spikeblood"] = (Sounds.SFX_WEAPON_MORNINGSTAR_SPIKEBLOOD, Placement.Here),
        ["STUNT SPAWN"] = (Sounds.SFX_WEAPON_ARROW_SPAWN_STUNT, Placement.On),
        ["STAR FALL"] = (Sounds.SFX_WEAPON_ARROW_STAR_FALL, Placement.At),
        ["EVENT_galeShot"] = (Sounds.SFX_WEAPON_BOW_GALE, Placement.On),
        ["EVENT_chainLightning"] = (Sounds.SFX_WEAPON_BOW_LIGHTNING, Placement.At),
        ["EVENT_toxicCloud"] = (Sounds.SFX_WEAPON_BOW_TOXIC_CLOUD, Placement.On),
        ["FIRE_BALL"] = (Sounds.SFX_WEAPON_MAGIC_EFFECT_FIREBALL, Placement.On),
        ["FIRE_BREATH"] = (Sounds.SFX_WEAPON_MAGIC_EFFECT_FIREBREATE, Placement.On),
        ["ICE_GROUND"] = (Sounds.SFX_WEAPON_MAGIC_EFFECT_ICEGROUND, Placement.On),
        ["ORB_SPAWN"] = (Sounds.SFX_WEAPON_MAGIC_ORB_SPAWN, Placement.On),
        ["METEOR"] = (Sounds.SFX_WEAPON_MAGIC_METEOR, Placement.On),
        ["POISON_SPIRIT"] = (Sounds.SFX_WEAPON_MAGIC_POISON_SPIRIT, Placement.On),
        ["FROZEN_TRAP"] = (Sounds.SFX_WEAPON_MAGIC_FROZEN_TRAP, Placement.On),
        ["MAGIC_CYCLONE"] = (Sounds.SFX_WEAPON_MAGIC_CYCLONE, Placement.On),
        ["MANA_BLADE"] = (Sounds.SFX_WEAPON_MAGIC_MANA_BLADE, Placement.On),
        ["DEMONIC"] = (Sounds.SFX_WEAPON_MAGIC_DEMONICS, Placement.On),
        ["A06Aug"] = (Sounds.SFX_WEAPON_VEX_A06, Placement.At),
        ["A07Aug"] = (Sounds.SFX_WEAPON_VEX_A07, Placement.At),
        ["A0A8ug"] = (Sounds.SFX_WEAPON_VEX_LIGNTNINGRUNE, Placement.On),
        ["A11Aug"] = (Sounds.SFX_WEAPON_VEX_PROMISEFRAGMENT, Placement.On),
    };

    static readonly Dictionary<string, (EventReference Sound, Placement Placement)> fateCues = new()
    {
        ["Forseti02 Firework"] = (Sounds.SFX_GODFATE_FORSETI02, Placement.At),
        ["Forseti08 BonusDamage"] = (Sounds.SFX_GODFATE_FORSETI08, Placement.At),
        ["Forseti10 Damage"] = (Sounds.SFX_GODFATE_FORSETI10, Placement.On),
        ["MisileProjectile"] = (Sounds.SFX_GODFATE_MIMR02, Placement.On),
        ["MisileProjectileExplode"] = (Sounds.SFX_GODFATE_MIMR02_Explode, Placement.At),
        ["MIMIR03 MissileProjectile"] = (Sounds.SFX_GODFATE_MIMR03, Placement.At),
        ["MisileProjectile09"] = (Sounds.SFX_GODFATE_MIMIR09, Placement.On),
        ["Mimir10 Explode"] = (Sounds.SFX_GODFATE_MIMIR10, Placement.At),
        ["MagicPowerExplode"] = (Sounds.SFX_GODFATE_MIMIR14, Placement.At),
        ["Eir03 Heal"] = (Sounds.SFX_GODFATE_EIR03, Placement.At),
        ["LifeForce"] = (Sounds.SFX_GODFATE_EIR05, Placement.At),
        ["ToxicSpare"] = (Sounds.SFX_GODFATE_EIR14, Placement.At),
        ["ChainBlade"] = (Sounds.SFX_GODFATE_VIDAR06, Placement.On),
        ["ChainBlade 07"] = (Sounds.SFX_GODFATE_VIDAR07, Placement.On),
        ["DamageAura"] = (Sounds.SFX_GODFATE_HODR10, Placement.On),
        ["Frigg03 Missile"] = (Sounds.SFX_GODFATE_FRIGG03, Placement.On),
        ["Frigg03 Explode"] = (Sounds.SFX_GODFATE_FRIGG03_EXPLODE, Placement.At),
        ["Frigg10 Explode"] = (Sounds.SFX_GODFATE_FRIGG10, Placement.At),
        ["Frigg11 Mana"] = (Sounds.SFX_GODFATE_FRIGG11, Placement.At),
        ["Frigg12 MAGIC"] = (Sounds.SFX_GODFATE_FRIGG12, Placement.At),
        ["AEGIR_SPAWN"] = (Sounds.SFX_GODTRIAL_8_SPAWN, Placement.At),
        ["AEGIR_SPIN"] = (Sounds.SFX_GODTRIAL_8_SPIN, Placement.At),
        ["AEGIR_SHOOT"] = (Sounds.SFX_GODTRIAL_8_SHOOT, Placement.At),
        ["AEGIR_OUT"] = (Sounds.SFX_GODTRIAL_8_OUT, Placement.At),
        ["AEGIR_FATE"] = (Sounds.SFX_GODFATE_AEGIR08, Placement.At),
        ["Njord2Coin"] = (Sounds.SFX_GODFATE_NJORD01, Placement.At),
        ["Njord1Coin"] = (Sounds.SFX_GODFATE_NJORD02, Placement.At),
        ["NjordDummyDash"] = (Sounds.SFX_GODFATE_NJORD03, Placement.At),
        ["NjordDummyHide"] = (Sounds.SFX_GODFATE_NJORD03_HIDE, Placement.At),
        ["NjordLossCoinInterval"] = (Sounds.SFX_GODFATE_NJORD04, Placement.At),
        ["NjordLossCoinDash"] = (Sounds.SFX_GODFATE_NJORD12, Placement.At),
    };

    /// <summary>The sounds of each god by id: the cut-in, the skill, and the echo hit on an enemy.</summary>
    static readonly Dictionary<string, (EventReference Sign, EventReference Blow, EventReference Echo)> godCues = new()
    {
        ["G01"] = (Sounds.UI_SIGN_GO1, Sounds.SFX_GODTRIAL_ACTIVE_1, Sounds.SFX_GODTRIAL_ECHO_1),
        ["G02"] = (Sounds.UI_SIGN_GO2, Sounds.SFX_GODTRIAL_ACTIVE_2, Sounds.SFX_GODTRIAL_ECHO_2),
        ["G03"] = (Sounds.UI_SIGN_GO3, Sounds.SFX_GODTRIAL_ACTIVE_3, Sounds.SFX_GODTRIAL_ECHO_3),
        ["G04"] = (Sounds.UI_SIGN_GO4, Sounds.SFX_GODTRIAL_ACTIVE_4, default),
        ["G05"] = (Sounds.UI_SIGN_GO5, Sounds.SFX_GODTRIAL_ACTIVE_5, default),
        ["G06"] = (Sounds.UI_SIGN_GO6, Sounds.SFX_GODTRIAL_ACTIVE_6, default),
        ["G07"] = (Sounds.UI_SIGN_GO7, Sounds.SFX_GODTRIAL_ACTIVE_7, default),
        ["G08"] = (Sounds.UI_SIGN_GO8, Sounds.SFX_GODTRIAL_ACTIVE_8, default),
    };

    protected override void OnStart() => RegisterMapLoadEvent();    // subscribes in OnEnable, not through the manager
    protected override void OnEnable() => RegisterEvents();
    protected override void OnDisable() => UnRegisterEvents();

    protected override void OnDestroy()
    {
        UnRegisterMapLoadEvent();
        RemoveInstance(WEAPON_VEX_TERRITORY);
    }

    public override void RegisterEvents()
    {
        ActionManager.OnStartGameController += StartWeaponLoop;
        ActionManager.OnEndGameController += StopWeaponLoop;
        ActionManager.OnAttackAugment += OnAttackAugment;
        ActionManager.OnAttackAugmentString += OnAttackAugmentString;
        ActionManager.OnBulletHit += OnBulletHit;
        GodTrailsManager.OnGodFateString += OnGodFateString;
        GodTrailsManager.OnGodStatus += OnGodStatus;
        GodTrailsManager.OnGodDamageEnemy += OnGodDamageEnemy;
        GodTrailsManager.OnGodFriggReward += OnGodFriggReward;
        GodTrailsManager.OnGodFriggSpin += OnGodFriggSpin;
    }

    public override void UnRegisterEvents()
    {
        ActionManager.OnStartGameController -= StartWeaponLoop;
        ActionManager.OnEndGameController -= StopWeaponLoop;
        ActionManager.OnAttackAugment -= OnAttackAugment;
        ActionManager.OnAttackAugmentString -= OnAttackAugmentString;
        ActionManager.OnBulletHit -= OnBulletHit;
        GodTrailsManager.OnGodFateString -= OnGodFateString;
        GodTrailsManager.OnGodStatus -= OnGodStatus;
        GodTrailsManager.OnGodDamageEnemy -= OnGodDamageEnemy;
        GodTrailsManager.OnGodFriggReward -= OnGodFriggReward;
        GodTrailsManager.OnGodFriggSpin -= OnGodFriggSpin;
    }

    void Play((EventReference Sound, Placement Placement) cue, SceneObject? about)
    {
        if (cue.Placement == Placement.None) SoundManager.PlaySound(cue.Sound);
        else if (cue.Placement == Placement.Here || !about.IsAlive()) PlayHere(cue.Sound);
        else if (cue.Placement == Placement.At) SoundManager.PlaySoundAt(cue.Sound, about.Position);
        else SoundManager.PlaySoundAttachToObject(cue.Sound, about);
    }

    // ---- weapons: silent while a chamber is loading ----

    void OnAttackAugment(IAttackAugment attack)
    {
        if (!IsMapLoaded()) return;
        if (attack is W001A hammer) PlayHammer(hammer);
        else if (attackCues.TryGetValue(attack.GetType(), out var cue)) Play(cue, (attack as Component)?.Object);
    }

    void PlayHammer(W001A hammer)
    {
        PlayHere(hammer.TrollHideActive
            ? Sounds.SFX_WEAPON_HAMMER_COMBO3
            : hammer.isStompHammer ? Sounds.SFX_WEAPON_HAMMER_COMBO2 : Sounds.SFX_WEAPON_HAMMER_COMBO1);
        hammer.OnChainLightning -= OnChainLightning;    // the same hammer attacks repeatedly, so subscribe only once
        hammer.OnChainLightning += OnChainLightning;
    }

    void OnChainLightning(EnemyCharacter enemy) => SoundManager.PlaySoundAt(Sounds.SFX_WEAPON_HAMMER_LIGHTNING, enemy.Object.Position);

    void OnAttackAugmentString(string key, SceneObject about)
    {
        if (!IsMapLoaded() || !weaponCues.TryGetValue(key, out var cue)) return;
        if (key != "ICE_GROUND" || Effects.Random.Range(0, 100) < IceGroundChance) Play(cue, about);
    }

    void OnBulletHit(IBulletHitArg hit)
    {
        if (hit is not CharacterBulletHitArg { Character: EnemyCharacter enemy }) return;
        if (hit.BaseBullet is W011Bullet) SoundManager.PlaySoundAt(Sounds.SFX_WEAPON_MAGIC_BULLET_BASE_HIT, enemy.Object.Position);
        else if (hit is { BaseBullet: null, BulletString: OrbHit }) SoundManager.PlaySoundAt(Sounds.SFX_WEAPON_MAGIC_ORB_HIT, enemy.Object.Position);
    }

    // ---- the rune weapon's loop ----

    void StartWeaponLoop()
    {
        if (GameCore.PlayerData.ResultGameData.SelectCharacterData.weaponId == RuneWeapon)
        {
            AddInstance(WEAPON_VEX_TERRITORY, Sounds.SFX_WEAPON_VEX_TERRITORY, Object);
        }
    }

    void StopWeaponLoop() => RemoveInstance(WEAPON_VEX_TERRITORY);

    void AddInstance(string key, EventReference sound, SceneObject carrier)
    {
        RemoveInstance(key);
        _soundInstance[key] = SoundManager.PlaySoundAttachToObject(sound, carrier);
    }

    void RemoveInstance(string key)
    {
        if (_soundInstance.Remove(key, out var instance)) instance.Stop(fadeOut: false);
    }

    // ---- fates and gods ----

    void OnGodFateString(string key, SceneObject about)
    {
        if (fateCues.TryGetValue(key, out var cue)) Play(cue, about);
    }

    void OnGodStatus(GodSkillResult result)
    {
        if (!IsMapLoaded() || !result.IsReady) return;
        _godActiveRoutine?.Stop();

        // The sound manager outlives the player, so the music comes back even when the run is left in between.
        if (SoundManager.hasInstance) _godActiveRoutine = SoundManager.Instance.Run(FadeGodActivate());
        if (GodTrailsManager.GodActive() is not { GodId: var id } || !godCues.TryGetValue(id, out var cues)) return;
        SoundManager.PlaySound(cues.Sign);
        Play((cues.Blow, id == "G07" ? Placement.On : Placement.Here), Object);
    }

    /// <summary>Lowers the music for a moment while the god acts.</summary>
    static IEnumerator<Wait> FadeGodActivate()
    {
        SoundUtils.FadeOutMusicVolume(DuckSeconds, DuckedMusic);
        yield return Wait.Seconds(_godActiveDelay);
        SoundUtils.FadeInMusicVolume(ReturnSeconds);
    }

    static void OnGodDamageEnemy(GodSkillDamageEnemy hit)
    {
        if (GodTrailsManager.GodActive() is { GodId: var id } && godCues.GetValueOrDefault(id).Echo is { IsSet: true } echo)
            SoundManager.PlaySoundAt(echo, hit.EnemyCharacter.Object.Position);
    }

    void OnGodFriggSpin() => PlayHere(Sounds.SFX_GODTRIAL_FRIGG_SLOT_SPIN);

    void OnGodFriggReward(GodFriggRewardType reward)
    {
        EventReference? sound = reward switch
        {
            GodFriggRewardType.DAMAGE_ENEMY => Sounds.SFX_GODTRIAL_FRIGG_REWARD_DAMAGE_ENEMY,
            GodFriggRewardType.BUFF_STAT => Sounds.SFX_GODTRIAL_FRIGG_REWARD_BUFF_STAT,
            GodFriggRewardType.GAIN_COIN => Sounds.SFX_GODTRIAL_FRIGG_REWARD_GAIN_COIN,
            GodFriggRewardType.GAIN_XP => Sounds.SFX_GODTRIAL_FRIGG_REWARD_GAIN_XP,
            GodFriggRewardType.GAIN_SHIELD => Sounds.SFX_GODTRIAL_FRIGG_REWARD_GAIN_SHIELD,
            GodFriggRewardType.GAIN_ITEM => Sounds.SFX_GODTRIAL_FRIGG_REWARD_GAIN_ITEM,
            _ => null,
        };
        if (sound is { } cue) PlayHere(cue);
    }
}
