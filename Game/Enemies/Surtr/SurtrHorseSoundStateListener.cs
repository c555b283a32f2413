using Kelvara.Audio;

namespace Kelvara.Enemies;

/// <summary>Plays the galloping, skidding and charging sounds of the riderless horse.</summary>
public sealed class SurtrHorseSoundStateListener : EnemyAttackSoundListener<SurtrHorseCharacter>
{
    const float CueCooldown = 2;    // real seconds
    const float TurnSeconds = 1;    // The sound begins with the warning, which comes after the turn.

    readonly HorseHellBossEmitterManager horse = new();
    double readyAt;

    protected override void Listen()
    {
        horse.SetSoundState(HorseHellBossEmitterManager.HorseHellBossState.HORSE_FOOTSTEP, Object);
        Enemy.surtrHorseAnimation.OnHorseAnimationChanged += OnAnimation;
    }

    protected override void Ignore()
    {
        Enemy.surtrHorseAnimation.OnHorseAnimationChanged -= OnAnimation;
        horse.StopEmitters();
    }

    void OnAnimation(SurtrHorseAnimationType animation)
    {
        if (animation == SurtrHorseAnimationType.RETEAT) horse.SetSoundState(HorseHellBossEmitterManager.HorseHellBossState.HORSE_FOOTSTEP, Object);
        else if (animation == SurtrHorseAnimationType.RUN) horse.SetSoundState(HorseHellBossEmitterManager.HorseHellBossState.HORSE_BRAKE, Object);
        if (animation != SurtrHorseAnimationType.MOVE1 || Time.RealNow < readyAt) return;
        readyAt = Time.RealNow + CueCooldown;
        After(TurnSeconds, () => PlayHere(Sounds.SFX_BOSS_SURTR_ATTACK_MOVE2));
    }
}
