/*
 * Connects scene objects to sound in four small components that work independently. One loops a
 * sound from chamber start to chamber end through its own emitter manager, one plays a single
 * sound on enabling or on request, one turns an object in physics steps, and one drives animators
 * and character sounds together for testing. Those that own emitter managers clean them up in
 * OnDestroy.
 */
using Kelvara.Core;
using Kelvara.Engine.Drawing;
using Kelvara.Player;

namespace Kelvara.Audio;

public sealed class ObjectEmitterManager : BaseEmitterManager;

/// <summary>Lets its object sound for the length of a chamber. The music makes room while the player is close.</summary>
public sealed class ObjectEmitterComponent : Component
{
    const float FadeSeconds = 3;

    readonly ObjectEmitterManager objectEmitterManager = new();

    public bool fadeOtherSound { get; init; } = true;
    public EventReference eventReference { get; init; }

    protected override void OnEnable()
    {
        ActionManager.OnStartChamber += StartSound;
        // StopEmitters also forgets the instance, so the next chamber starts a fresh one.
        ActionManager.OnEndChamber += objectEmitterManager.StopEmitters;
    }

    protected override void OnDisable()
    {
        ActionManager.OnStartChamber -= StartSound;
        // The removal works because the readonly field keeps the same manager, which makes this
        // delegate equal to the one added.
        ActionManager.OnEndChamber -= objectEmitterManager.StopEmitters;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        // Only a collider whose own object carries PlayerCharacter counts; others passing through
        // leave the music alone.
        if (fadeOtherSound && other.Object.Get<PlayerCharacter>() != null) SoundUtils.FadeOutMusicVolume(FadeSeconds, 0);
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (fadeOtherSound && other.Object.Get<PlayerCharacter>() != null) SoundUtils.FadeInMusicVolume(FadeSeconds);
    }

    /// <summary>
    /// Ends the sound at once, without a fade, if the object goes before the chamber does.
    /// </summary>
    protected override void OnDestroy() => objectEmitterManager.CleanUp();

    void StartSound() => objectEmitterManager.StartEmitterAttachToObject(eventReference, Object);
}

/// <summary>Plays a sound where it is: by a call, or whenever it is switched on.</summary>
public sealed class SimplePlaySoundComponent : Component
{
    public bool playOnEnable { get; init; }
    public EventReference sound { get; init; }

    protected override void OnEnable()
    {
        if (playOnEnable) PlaySound();
    }

    /// <summary>
    /// The position is read once, so the sound stays where it began even if the object moves on. No
    /// instance is kept, so it cannot be stopped from here.
    /// </summary>
    public void PlaySound() => SoundManager.PlaySoundAt(sound, Object.Position);
}

/// <summary>Lets what sounds on an object circle round the listener.</summary>
public sealed class SurroundSoundRotateAround : Component
{
    public required SceneObject rotateObj { get; init; }
    /// <summary>Degrees a second.</summary>
    public float rotateSpeed { get; init; } = 45;

    /// <summary>
    /// Multiplying adds the step to the present rotation. Scaling by the step's length keeps the
    /// speed even: at 45 degrees a second, a step of 0.02 seconds turns 0.9 degrees.
    /// </summary>
    protected override void OnPhysicsStep() => rotateObj.Rotation *= Maths.Turn(rotateSpeed * Time.PhysicsDelta);
}

/// <summary>For the sound test: each call is a movement, shown and heard.</summary>
public sealed class SampleCharacterSoundState : Component
{
    /// <summary>
    /// Separate managers let the three characters sound at once, while calls for the same character
    /// change its one sound.
    /// </summary>
    readonly HellBossEmitterManager boss = new();
    readonly HeroEmitterManager hero = new();
    readonly HorseHellBossEmitterManager horse = new();

    public required SceneObject attachObject { get; init; }
    public Animator? heroAnimator { get; init; }
    public Animator? hellBossAnimator { get; init; }
    public Animator? horseHellBosAnimator { get; init; }

    protected override void OnDestroy()
    {
        boss.CleanUp();
        hero.CleanUp();
        horse.CleanUp();
    }

    public void PlayBossFootstep()
    {
        // The animator receives 0 while the sound receives BOSS_FOOTSTEP, which is 1: the two
        // numberings differ here.
        hellBossAnimator?.Set("state", 0);
        boss.SetSoundState(HellBossEmitterManager.HellBossState.BOSS_FOOTSTEP, attachObject);
    }

    public void PlayHorseStanding() => Play(HorseHellBossEmitterManager.HorseHellBossState.HORSE_STANDING);
    public void PlayHorseFootStep() => Play(HorseHellBossEmitterManager.HorseHellBossState.HORSE_FOOTSTEP);
    public void PlayHorseBrake() => Play(HorseHellBossEmitterManager.HorseHellBossState.HORSE_BRAKE);
    public void PlayHeroIdle() => Play(HeroEmitterManager.HeroState.IDLE);
    public void PlayHeroDash() => Play(HeroEmitterManager.HeroState.DASH);
    public void PlayHeroRun() => Play(HeroEmitterManager.HeroState.RUN);

    /// <summary>
    /// Animator and sound share the number, so HORSE_BRAKE sets both to 2. Without an animator only
    /// the sound changes.
    /// </summary>
    void Play(HorseHellBossEmitterManager.HorseHellBossState state)
    {
        horseHellBosAnimator?.Set("state", (int)state);
        horse.SetSoundState(state, attachObject);
    }

    void Play(HeroEmitterManager.HeroState state)
    {
        heroAnimator?.Set("state", (int)state);
        hero.SetSoundState(state, attachObject);
    }
}
