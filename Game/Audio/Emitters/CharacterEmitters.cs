/*
 * Drives one looping or changing sound per character through a single generic method. A subclass
 * supplies only its event, its parameter name and its state enum, and the base turns a state into
 * a parameter value on the instance kept by BaseEmitterManager. CleanUp, inherited from there,
 * ends the sound.
 */
namespace Kelvara.Audio;

/// <summary>A sound that follows a character and changes with its state, such as moving or attacking.</summary>
public abstract class CharacterEmitterManager<TState>(EventReference sound, string parameter, float near = 10, float far = 50)
    : BaseEmitterManager where TState : struct, Enum
{
    /// <summary>
    /// Can be called repeatedly: a playing event is not restarted, only attached to the given
    /// carrier and given the new state.
    /// </summary>
    public void SetSoundState(TState state, SceneObject carrier)
    {
        StartEmitterAttachToObject(sound, carrier);
        if (near > 0) SetMinDistance(sound, near);
        if (far > 0) SetMaxDistance(sound, far);
        // A type parameter cannot be cast straight to int, hence the detour through object. The
        // unboxing needs an enum whose underlying type is int; one based on byte would throw here.
        SetState(sound, parameter, (int)(object)state);
    }
}

/// <summary>The player's movement sound. It sets no distances, because the player is the audio listener.</summary>
public sealed class HeroEmitterManager()
    : CharacterEmitterManager<HeroEmitterManager.HeroState>(SoundManager.Sounds.SFX_CHARACTER_HERO, "hero_state", near: 0, far: 0)
{
    public enum HeroState { IDLE, DASH, RUN }
}

public sealed class HellBossEmitterManager()
    : CharacterEmitterManager<HellBossEmitterManager.HellBossState>(SoundManager.Sounds.SFX_CHARACTER_HELLBOSS, "hellboss_state")
{
    /// <summary>
    /// Members are sent by number, so inserting one in the middle shifts those after it:
    /// BOSS_ENTER_PHASE_TWO is 3 now.
    /// </summary>
    public enum HellBossState { BOSS_IDLE, BOSS_FOOTSTEP, BOSS_ATTACK, BOSS_ENTER_PHASE_TWO, BOSS_ENTER_PHASE_THREE }
}

public sealed class HorseHellBossEmitterManager()
    : CharacterEmitterManager<HorseHellBossEmitterManager.HorseHellBossState>(SoundManager.Sounds.SFX_CHARACTER_HORSE_HELLBOSS, "horse_hellboss_state")
{
    public enum HorseHellBossState { HORSE_STANDING, HORSE_FOOTSTEP, HORSE_BRAKE }
}

public sealed class BlazeBehemothEmitterManager()
    : CharacterEmitterManager<BlazeBehemothEmitterManager.BlazeBehemothState>(SoundManager.Sounds.SFX_CHARACTER_BLAZE_BEHEMOTH, "blaze_behemoth_state")
{
    public enum BlazeBehemothState { MOVING, ATTACK }
}

public sealed class EnigmaEmitterManager() : CharacterEmitterManager<EnigmaEmitterManager.EnigmaState>(SoundManager.Sounds.SFX_CHARACTER_ENGIMA, "enemy_enigma")
{
    public enum EnigmaState { MOVING, ATTACK }
}

public sealed class PepperElementalEmitterManager()
    : CharacterEmitterManager<PepperElementalEmitterManager.PepperElementalState>(SoundManager.Sounds.SFX_CHARACTER_PEPPER_ELEMENTAL, "pepper_elemental_state")
{
    public enum PepperElementalState { MOVING, ATTACK }
}

public sealed class PepperTitanEmitterManager()
    : CharacterEmitterManager<PepperTitanEmitterManager.PepperTitanState>(SoundManager.Sounds.SFX_CHARACTER_PEPPER_TITAN, "pepper_titanl_state")
{
    /// <summary>
    /// MOVING is sent as 0 and ATTACK as 1.
    /// </summary>
    public enum PepperTitanState { MOVING, ATTACK }
}
