using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using LevelMusic = Kelvara.Audio.MusicEmitterManager.LevelMusic;

namespace Kelvara.Audio;

/// <summary>Plays the sounds that all enemies share: hits by weapon type,
/// critical hits and death. It also starts an enemy's own combat music.</summary>
public abstract class BaseEnemyCharacterStateListener : BaseCharacterStateListener
{
    bool _isEnemyCombatMusicPlaying;
    LevelMusic _oldLevelMusic;

    protected EnemyCharacter BaseCharacter { get; private set; } = null!;    // set in OnCreate

    protected override void OnCreate()
    {
        base.OnCreate();
        BaseCharacter = Object.Require<EnemyCharacter>();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        World.Single<EnemySoundRelay>().Add(BaseCharacter, this);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        World.Single<EnemySoundRelay>().Remove(BaseCharacter);
    }

    /// <summary>The sound played when this enemy damages the player, or null for the default.</summary>
    public virtual EventReference? PlayerHurtSound => null;

    /// <summary>Returns the music that starts when this enemy spawns, or null to keep the current music.</summary>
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

    internal void OnPlayerDamage(PlayerCharacter player) => OnAttackedPlayer(player);

    internal void OnEnemyDamage(DamageInfo hit)
    {
        switch (GameCore.AbilityManager.CurrentWeaponData?.Id)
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

    internal void OnEnemySpawned()
    {
        _isEnemyCombatMusicPlaying = false;    // in an earlier chamber this pooled enemy may have outlived the fight
        if (GetEnemyCombatMusic() is not { } piece) return;
        var music = SoundManager.GetLevelMusicManager();
        var chamber = GameCore.CurrentChamberController?.MapType;
        bool isBossPlaying = music.CurrentLevelMusic is LevelMusic.ENEMY_BOSS_1 or LevelMusic.ENEMY_BOSS_2 or LevelMusic.ENEMY_BOSS_3;
        if (chamber is MapType.MiniBoss or MapType.Boss || chamber == MapType.Endless && isBossPlaying) return;
        _isEnemyCombatMusicPlaying = true;
        _oldLevelMusic = music.CurrentLevelMusic;
        music.PlayMusic(piece);
    }

    internal void OnKillEnemy()
    {
        OnEnemyKilled(BaseCharacter);
        if (!_isEnemyCombatMusicPlaying) return;
        _isEnemyCombatMusicPlaying = false;
        if (GameCore.RunProgressionData is { IsEndless: true }) SoundManager.GetLevelMusicManager().ContinuePlayList();
        else SoundManager.GetLevelMusicManager().PlayMusic(_oldLevelMusic);
    }
}
