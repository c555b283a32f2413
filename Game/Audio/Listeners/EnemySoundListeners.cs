using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using LevelMusic = Kelvara.Audio.MusicEmitterManager.LevelMusic;

namespace Kelvara.Audio;

/// <summary>Which listener sits beside which enemy: one line for each kind.</summary>
public static class EnemySounds
{
    public static BaseEnemyCharacterStateListener For(EnemyCharacter enemy) => enemy switch
    {
        BjornFlameCharacter => new BjornFlameSoundListenerListener(),
        BlazeBehemothCharacter => new BlazeBehemothSoundListener(),
        CherryAssassinCharacter => new CherryAssassinSoundListener(),
        ChiliSpiritCharacter => new ChiliSpiritSoundListener(),
        ChiliTentacleCharacter => new ChiliTentacleSoundListener(),
        EggCharacter => new EggSoundListener(),
        EmberPearCharacter => new EmberPearSoundListener(),
        EnigmaCharacter => new EnigmaSoundListener(),
        FiremelonSpecterCharacter => new FiremelonSpecterSoundListener(),
        FlameFiendCharacter => new FlameFiendSoundListener(),
        HotOfTamerCharacter => new HotOfTamerSoundListener(),
        PepperElementalCharacter => new PepperElementalSoundListener(),
        PepperTitanCharacter => new PepperTitanSoundListener(),
        SpicyDogCharacter => new SpicyRattatouilleSoundListener(),
        SpicySpiderCharacter => new SpicySpiderSoundListener(),
        SurtrCharacter => new SurtrSoundListener(),
        SurtrHorseCharacter => new SurtrHorseSoundStateListener(),
        TanngrisnirpepCharacter => new TanngrisnirpepSoundListener(),
        TreasureBoxCharacter => new TreasureBoxSoundListener(),
        _ => new EnemySoundListener(),
    };
}

/// <summary>Hears what a character does by the names of its states. It listens while it is switched on.</summary>
public abstract class BaseCharacterStateListener : Component
{
    protected StateController? stateController;

    protected static SoundConfigSO Sounds => SoundManager.Sounds;

    protected override void OnCreate() => stateController = Object.Get<StateController>();

    protected override void OnEnable()
    {
        if (stateController != null) stateController.OnStateChanged += OnStateChanged;
    }

    protected override void OnDisable()
    {
        if (stateController != null) stateController.OnStateChanged -= OnStateChanged;
    }

    protected virtual void OnIdleState() { }
    protected virtual void OnMovingState() { }
    protected virtual void OnAttackState() { }
    protected virtual void OnDieState() { }

    protected void PlayHere(EventReference sound) => SoundManager.PlaySoundAt(sound, Object.Position);

    void OnStateChanged(string? state)
    {
        switch (state)
        {
            case StateController.Idle: OnIdleState(); break;
            case StateController.Moving: OnMovingState(); break;
            case StateController.Attack: OnAttackState(); break;
            case StateController.Die: OnDieState(); break;
        }
    }
}

/// <summary>What is heard of every enemy: the blows it takes, by weapon and quality, its death, and the music that some bring along.</summary>
public abstract class BaseEnemyCharacterStateListener : BaseCharacterStateListener
{
    bool _isEnemyCombatMusicPlaying;
    LevelMusic _oldLevelMusic;

    protected EnemyCharacter BaseCharacter { get; private set; } = null!;    // set in OnCreate

    static CoreGameManager Core => CoreGameManager.Instance;

    protected override void OnCreate()
    {
        base.OnCreate();
        BaseCharacter = Object.Require<EnemyCharacter>();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        ActionManager.OnPlayerAfterTakeDamage += OnPlayerDamage;
        ActionManager.OnEnemyAfterTakeDamage += OnEnemyDamage;
        ActionManager.OnEnemySpawned += OnEnemySpawned;
        ActionManager.OnKillEnemy += OnKillEnemy;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        ActionManager.OnPlayerAfterTakeDamage -= OnPlayerDamage;
        ActionManager.OnEnemyAfterTakeDamage -= OnEnemyDamage;
        ActionManager.OnEnemySpawned -= OnEnemySpawned;
        ActionManager.OnKillEnemy -= OnKillEnemy;
    }

    /// <summary>Null: it leaves the music alone.</summary>
    protected virtual LevelMusic? GetEnemyCombatMusic() => null;
    protected virtual void OnAttackedPlayer(PlayerCharacter player) { }
    protected virtual void OnHurt() => PlayHere(Sounds.SFX_ENEMY_HURT);
    protected virtual void OnHurtByShard() => PlayHere(Sounds.SFX_WEAPON_SHARD_FIRE_HIT);
    protected virtual void OnHurtByShot() => PlayHere(Sounds.SFX_ENEMY_DAMAGE_SHOT);
    protected virtual void OnHurtByMagic() => PlayHere(Sounds.SFX_ENEMY_DAMAGE_MAGIC);
    protected virtual void OnHurtBySmash() => PlayHere(Sounds.SFX_ENEMY_DAMAGE_SMASH);
    protected virtual void OnHurtByStab() => PlayHere(Sounds.SFX_ENEMY_DAMAGE_STAB);
    protected virtual void OnCriticalHit() => PlayHere(Sounds.SFX_CRITICAL_HIT);
    protected virtual void OnIgnoreArmorHit() => PlayHere(Sounds.SFX_IGNORE_ARMOR);
    protected virtual void OnCriticalAndIgnoreArmorHit() => PlayHere(Sounds.SFX_IGNORE_ARMOR_AND_CRITICAL_HIT);
    protected virtual void OnEnemyKilled(EnemyCharacter enemy) => PlayHere(Sounds.SFX_ENEMY_DEATH);

    void OnPlayerDamage(DamageInfo hit, PlayerCharacter player)
    {
        if (hit.character == BaseCharacter) OnAttackedPlayer(player);
    }

    void OnEnemyDamage(DamageInfo hit, EnemyCharacter enemy)
    {
        if (enemy != BaseCharacter) return;
        switch (Core.AbilityManager.CurrentWeaponData?.Id)
        {
            case null: break;
            case "W001": OnHurtBySmash(); break;
            case "W002": OnHurtByStab(); break;
            case "W003": OnHurtByShard(); break;
            case "W008": OnHurtByShot(); break;
            case "W011": OnHurtByMagic(); break;
            default: OnHurt(); break;
        }

        if (hit is { isCriticalHit: true, isIgnoreArmor: true }) OnCriticalAndIgnoreArmorHit();
        else if (hit.isCriticalHit) OnCriticalHit();
        else if (hit.isIgnoreArmor) OnIgnoreArmorHit();
    }

    void OnEnemySpawned(EnemyCharacter enemy)
    {
        if (enemy != BaseCharacter || GetEnemyCombatMusic() is not { } piece) return;
        var music = SoundManager.GetLevelMusicManager();
        var chamber = Core.CurrentChamberController?.MapType;
        bool isBossPlaying = music.CurrentLevelMusic is LevelMusic.ENEMY_BOSS_1 or LevelMusic.ENEMY_BOSS_2 or LevelMusic.ENEMY_BOSS_3;
        if (chamber is MapType.MiniBoss or MapType.Boss || chamber == MapType.Endless && isBossPlaying) return;
        (_isEnemyCombatMusicPlaying, _oldLevelMusic) = (true, music.CurrentLevelMusic);
        music.PlayMusic(piece);
    }

    void OnKillEnemy(DamageInfo hit, EnemyCharacter enemy)
    {
        if (enemy != BaseCharacter) return;
        OnEnemyKilled(enemy);
        if (!_isEnemyCombatMusicPlaying) return;
        _isEnemyCombatMusicPlaying = false;
        if (Core.RunProgressionData is { IsEndless: true }) SoundManager.GetLevelMusicManager().ContinuePlayList();
        else SoundManager.GetLevelMusicManager().PlayMusic(_oldLevelMusic);
    }
}

/// <summary>An enemy without sounds of its own.</summary>
public sealed class EnemySoundListener : BaseEnemyCharacterStateListener;

public sealed class BlazeBehemothSoundListener : BaseEnemyCharacterStateListener
{
    readonly BlazeBehemothEmitterManager emitter = new();

    protected override void OnDisable()
    {
        base.OnDisable();
        emitter.StopEmitters();
    }

    protected override void OnMovingState() => emitter.SetSoundState(BlazeBehemothEmitterManager.BlazeBehemothState.MOVING, Object);
    protected override void OnAttackState() => emitter.SetSoundState(BlazeBehemothEmitterManager.BlazeBehemothState.ATTACK, Object);
    protected override void OnAttackedPlayer(PlayerCharacter player) => PlayHere(Sounds.SFX_ENEMY_BLAZE_BEHEMOTH_ATTACK);
}

public sealed class EnigmaSoundListener : BaseEnemyCharacterStateListener
{
    readonly EnigmaEmitterManager emitter = new();

    protected override void OnDisable()
    {
        base.OnDisable();
        emitter.StopEmitters();
    }

    protected override void OnMovingState() => emitter.SetSoundState(EnigmaEmitterManager.EnigmaState.MOVING, Object);
    protected override void OnAttackState() => emitter.SetSoundState(EnigmaEmitterManager.EnigmaState.ATTACK, Object);
    protected override void OnAttackedPlayer(PlayerCharacter player) => SoundManager.PlaySoundAt(Sounds.SFX_ENEMY_ENIGMA_ATTACK, player.Object.Position);
}

/// <summary>The spicy dog.</summary>
public sealed class SpicyRattatouilleSoundListener : BaseEnemyCharacterStateListener
{
    protected override void OnAttackedPlayer(PlayerCharacter player) => SoundManager.PlaySoundAt(Sounds.SFX_ENEMY_ENIGMA_ATTACK, player.Object.Position);
}
