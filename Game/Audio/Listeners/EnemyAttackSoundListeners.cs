using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Weapons;

namespace Kelvara.Audio;

/// <summary>Adds the sounds of one kind's own attacks.</summary>
public abstract class EnemyAttackSoundListener<T> : BaseEnemyCharacterStateListener where T : EnemyCharacter
{
    protected T Enemy => (T)BaseCharacter;

    protected override void OnEnable()
    {
        base.OnEnable();
        Listen();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Ignore();
    }

    protected abstract void Listen();
    protected abstract void Ignore();
}

public sealed class BjornFlameSoundListenerListener : EnemyAttackSoundListener<BjornFlameCharacter>
{
    protected override void Listen() => Enemy.OnAttack += PlayBlow;
    protected override void Ignore() => Enemy.OnAttack -= PlayBlow;

    void PlayBlow() => PlayHere(Sounds.SFX_CHARACTER_BJORN_ATTACK);
}

public sealed class CherryAssassinSoundListener : EnemyAttackSoundListener<CherryAssassinCharacter>
{
    protected override void Listen() => Enemy.OnSpinShoot += PlayKnives;
    protected override void Ignore() => Enemy.OnSpinShoot -= PlayKnives;

    void PlayKnives(CherryAssassinCharacter enemy) => PlayHere(Sounds.SFX_ENEMY_CHERRY_ASSASSIN_SPIN_SHOOT);
}

public sealed class ChiliTentacleSoundListener : EnemyAttackSoundListener<ChiliTentacleCharacter>
{
    protected override void Listen() => Enemy.OnAttackPrepare += PlaySlam;
    protected override void Ignore() => Enemy.OnAttackPrepare -= PlaySlam;
    protected override void OnAttackedPlayer(PlayerCharacter player) => SoundManager.PlaySoundAt(Sounds.SFX_ENEMY_CHILI_TENTACLE_PLAYER_HIT, player.Object.Position);

    void PlaySlam(float seconds, ChiliTentacleCharacter enemy) => PlayHere(Sounds.SFX_ENEMY_CHILI_TENTACLE_ATTACK);
}

public sealed class EggSoundListener : EnemyAttackSoundListener<EggCharacter>
{
    protected override void Listen()
    {
        Enemy.onEggBroken += PlayCrack;
        Enemy.onEggExploding += PlayFuse;
    }

    protected override void Ignore()
    {
        Enemy.onEggBroken -= PlayCrack;
        Enemy.onEggExploding -= PlayFuse;
    }

    void PlayCrack() => PlayHere(Sounds.SFX_CRACKING_EGG);
    void PlayFuse() => PlayHere(Sounds.SFX_EGG_EXPLODE);
}

public sealed class EmberPearSoundListener : EnemyAttackSoundListener<EmberPearCharacter>
{
    protected override void Listen() => Enemy.onAttackEvent += Play;
    protected override void Ignore() => Enemy.onAttackEvent -= Play;

    void Play(string what)
    {
        switch (what)
        {
            case "charg": PlayHere(Sounds.SFX_ENEMY_EMBER_PEAR_CHARGING); break;
            case "dash": PlayHere(Sounds.SFX_ENEMY_EMBER_PEAR_DASH); break;
            case "bounce": PlayHere(Sounds.SFX_ENEMY_EMBER_PEAR_BOUNCE); break;
            case "explode": PlayHere(Sounds.SFX_ENEMY_EMBER_PEAR_EXPLODE); break;
        }
    }
}

/// <summary>Its wail breaks off when it dies in the jump.</summary>
public sealed class FiremelonSpecterSoundListener : EnemyAttackSoundListener<FiremelonSpecterCharacter>
{
    SoundInstance jump = new();

    protected override void Listen() => Enemy.OnJumpAttack += PlayJump;
    protected override void Ignore() => Enemy.OnJumpAttack -= PlayJump;
    protected override void OnDieState() => SoundManager.End(jump);

    void PlayJump(FiremelonSpecterCharacter enemy) => jump = SoundManager.PlaySoundAtInstance(Sounds.SFX_ENEMY_FIREMELON_SPECTER_JUMP_ATTACK, Object.Position);
}

public sealed class FlameFiendSoundListener : EnemyAttackSoundListener<FlameFiendCharacter>
{
    protected override void Listen() => Enemy.OnExplode += PlayFuse;
    protected override void Ignore() => Enemy.OnExplode -= PlayFuse;

    void PlayFuse(FlameFiendCharacter enemy) => PlayHere(Sounds.SFX_ENEMY_FLAME_FLEND_EXPLODE);
}

public sealed class HotOfTamerSoundListener : EnemyAttackSoundListener<HotOfTamerCharacter>
{
    protected override void Listen()
    {
        Enemy.OnSummonEnemy += PlaySummons;
        Enemy.OnMage += PlayBolt;
    }

    protected override void Ignore()
    {
        Enemy.OnSummonEnemy -= PlaySummons;
        Enemy.OnMage -= PlayBolt;
    }

    void PlaySummons(EnemyCharacter minion, Vector3 at) => SoundManager.PlaySoundAt(Sounds.SFX_GAMEPLAY_MARK_ENEMY_SPAWNING, at);
    void PlayBolt(BaseBullet bolt) => SoundManager.PlaySoundAttachToObject(Sounds.SFX_ENEMY_HOT_OF_TAMER_SHOOT, bolt.Object);
}

public sealed class PepperElementalSoundListener : EnemyAttackSoundListener<PepperElementalCharacter>
{
    readonly PepperElementalEmitterManager emitter = new();

    protected override void Listen() => Enemy.OnFireBall += PlayFireBall;

    protected override void Ignore()
    {
        Enemy.OnFireBall -= PlayFireBall;
        emitter.StopEmitters();
    }

    protected override void OnMovingState() => emitter.SetSoundState(PepperElementalEmitterManager.PepperElementalState.MOVING, Object);
    protected override void OnAttackState() => emitter.SetSoundState(PepperElementalEmitterManager.PepperElementalState.ATTACK, Object);

    void PlayFireBall(SceneObject fireBall) => SoundManager.PlaySoundAttachToObject(Sounds.SFX_ENEMY_PEPPER_ELEMENTAL_ATTACK, fireBall);
}

public sealed class PepperTitanSoundListener : EnemyAttackSoundListener<PepperTitanCharacter>
{
    readonly PepperTitanEmitterManager emitter = new();

    protected override void Listen() => Enemy.OnStartAttackDash += PlayDash;

    protected override void Ignore()
    {
        Enemy.OnStartAttackDash -= PlayDash;
        emitter.StopEmitters();
    }

    protected override void OnMovingState() => emitter.SetSoundState(PepperTitanEmitterManager.PepperTitanState.MOVING, Object);
    protected override void OnAttackState() => emitter.SetSoundState(PepperTitanEmitterManager.PepperTitanState.ATTACK, Object);

    void PlayDash() => SoundManager.PlaySoundAttachToObject(Sounds.SFX_ENEMY_PEPPER_TITAN_ATTACK, Object);
}

public sealed class TanngrisnirpepSoundListener : EnemyAttackSoundListener<TanngrisnirpepCharacter>
{
    protected override void Listen() => Enemy.onAttackEvent += Play;
    protected override void Ignore() => Enemy.onAttackEvent -= Play;

    void Play(string what) { if (what == TanngrisnirpepCharacter.EVENT_LAVA_SPAWN) PlayHere(Sounds.SFX_ENEMY_EMBER_TANNGRISNIRPEP_ATTACK); }
}

/// <summary>Hops along until it is gone; its spell rings until a hit breaks it.</summary>
public sealed class TreasureBoxSoundListener : EnemyAttackSoundListener<TreasureBoxCharacter>
{
    SoundInstance walk = new(), teleport = new();

    protected override void Listen()
    {
        Enemy.OnWalking += PlayWalk;
        Enemy.OnTeleporting += PlayTeleport;
        Enemy.OnCoinDrop += PlayCoins;
        Enemy.OnDie += EndWalk;
    }

    protected override void Ignore()
    {
        Enemy.OnWalking -= PlayWalk;
        Enemy.OnTeleporting -= PlayTeleport;
        Enemy.OnCoinDrop -= PlayCoins;
        Enemy.OnDie -= EndWalk;
        SoundManager.End(teleport, fadeOut: true);
        SoundManager.End(walk, fadeOut: true);
    }

    void PlayWalk()
    {
        SoundManager.End(walk, fadeOut: true);
        walk = SoundManager.PlaySoundAtInstance(Sounds.SFX_ENEMY_TREASUREBOX_IDLE, Object.Position);
    }

    void PlayTeleport()
    {
        SoundManager.End(walk, fadeOut: true);
        teleport = SoundManager.PlaySoundAtInstance(Sounds.SFX_ENEMY_TREASUREBOX_TELEPORTING, Object.Position);
    }

    void PlayCoins()
    {
        SoundManager.End(teleport, fadeOut: true);
        PlayHere(Sounds.SFX_ENEMY_TREASUREBOX_COINDROP);
    }

    void EndWalk(BaseCharacter enemy, DamageCauseType cause) => SoundManager.End(walk, fadeOut: true);
}
