/*
 * Lets a tester trigger character states by parameterless calls, each setting an animator and the
 * matching emitter manager. The hero and horse calls go through a Play overload chosen by the
 * enum's type, while the boss has a single call of its own. All sounds are attached to
 * attachObject.
 */
namespace Kelvara.Audio;

/// <summary>Plays character animations with their sounds, for testing sound. Not placed in any scene.</summary>
public sealed class SampleCharacterSoundState : Component
{
    readonly HellBossEmitterManager boss = new();
    readonly HeroEmitterManager hero = new();
    readonly HorseHellBossEmitterManager horse = new();

    public required SceneObject attachObject { get; init; }
    public Animator? heroAnimator { get; init; }
    public Animator? hellBossAnimator { get; init; }
    public Animator? horseHellBosAnimator { get; init; }

    /// <summary>
    /// The managers are plain objects that get no scene callbacks, so their sounds must be ended
    /// here.
    /// </summary>
    protected override void OnDestroy()
    {
        boss.CleanUp();
        hero.CleanUp();
        horse.CleanUp();
    }

    public void PlayBossFootstep()
    {
        hellBossAnimator?.Set("state", 0);
        boss.SetSoundState(HellBossEmitterManager.HellBossState.BOSS_FOOTSTEP, attachObject);
    }

    public void PlayHorseStanding() => Play(HorseHellBossEmitterManager.HorseHellBossState.HORSE_STANDING);
    public void PlayHorseFootStep() => Play(HorseHellBossEmitterManager.HorseHellBossState.HORSE_FOOTSTEP);
    public void PlayHorseBrake() => Play(HorseHellBossEmitterManager.HorseHellBossState.HORSE_BRAKE);
    public void PlayHeroIdle() => Play(HeroEmitterManager.HeroState.IDLE);
    public void PlayHeroDash() => Play(HeroEmitterManager.HeroState.DASH);
    public void PlayHeroRun() => Play(HeroEmitterManager.HeroState.RUN);

    void Play(HorseHellBossEmitterManager.HorseHellBossState state)
    {
        horseHellBosAnimator?.Set("state", (int)state);
        horse.SetSoundState(state, attachObject);
    }

    /// <summary>
    /// The enum's number goes to both sides, so the animator's states must follow the order of
    /// HeroState: RUN is 2.
    /// </summary>
    void Play(HeroEmitterManager.HeroState state)
    {
        heroAnimator?.Set("state", (int)state);
        hero.SetSoundState(state, attachObject);
    }
}
