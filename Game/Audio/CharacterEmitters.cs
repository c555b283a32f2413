/*
 * Gives eight kinds of character one sound event each, with a parameter that follows the
 * character's state. A public SetSoundState takes the character's own enum and passes its number
 * to the shared method in the base, which starts or reuses the instance, sets its distances and
 * then the parameter. The event is read from SoundManager.Sounds when a manager is constructed, so
 * one built before the sound table is registered keeps the reference from the empty table.
 */
namespace Kelvara.Audio;

/// <summary>The sound that follows a character for as long as it lives, and changes with what it does.</summary>
public abstract class CharacterEmitterManager(EventReference sound, string parameter, float near = 10, float far = 50) : BaseEmitterManager
{
    /// <summary>
    /// StartEmitter leaves a playing event running, so a change of state only attaches it again and
    /// moves the parameter. The start must come first: the setters look the instance up and do
    /// nothing when there is none.
    /// </summary>
    protected void SetSoundState(int state, SceneObject carrier)
    {
        StartEmitterAttachToObject(sound, carrier);
        // A distance of zero or less is not passed on, which is how the hero skips both.
        if (near > 0) SetMinDistance(sound, near);
        if (far > 0) SetMaxDistance(sound, far);
        SetState(sound, parameter, state);
    }
}

/// <summary>Heard from right here: the listener is the hero.</summary>
public sealed class HeroEmitterManager() : CharacterEmitterManager(SoundManager.Sounds.SFX_CHARACTER_HERO, "hero_state", near: 0, far: 0)
{
    public enum HeroState { IDLE, DASH, RUN }
    /// <summary>
    /// The cast to int selects the base method; without it this method would call itself endlessly.
    /// </summary>
    public void SetSoundState(HeroState state, SceneObject carrier) => SetSoundState((int)state, carrier);
}

public sealed class HellBossEmitterManager() : CharacterEmitterManager(SoundManager.Sounds.SFX_CHARACTER_HELLBOSS, "hellboss_state")
{
    /// <summary>
    /// The order is part of the contract with the sound event, as the numbers are sent: BOSS_ATTACK
    /// arrives as 2.
    /// </summary>
    public enum HellBossState { BOSS_IDLE, BOSS_FOOTSTEP, BOSS_ATTACK, BOSS_ENTER_PHASE_TWO, BOSS_ENTER_PHASE_THREE }
    public void SetSoundState(HellBossState state, SceneObject carrier) => SetSoundState((int)state, carrier);
}

public sealed class HorseHellBossEmitterManager() : CharacterEmitterManager(SoundManager.Sounds.SFX_CHARACTER_HORSE_HELLBOSS, "horse_hellboss_state")
{
    public enum HorseHellBossState { HORSE_STANDING, HORSE_FOOTSTEP, HORSE_BRAKE }
    public void SetSoundState(HorseHellBossState state, SceneObject carrier) => SetSoundState((int)state, carrier);
}

public sealed class BlazeBehemothEmitterManager() : CharacterEmitterManager(SoundManager.Sounds.SFX_CHARACTER_BLAZE_BEHEMOTH, "blaze_behemoth_state")
{
    public enum BlazeBehemothState { MOVING, ATTACK }
    public void SetSoundState(BlazeBehemothState state, SceneObject carrier) => SetSoundState((int)state, carrier);
}

public sealed class ChiliSpiritEmitterManager() : CharacterEmitterManager(SoundManager.Sounds.SFX_CHARACTER_CHILLI_SPIRIT, "chili_spirit_state")
{
    public enum ChiliSpiritState { MOVING, ATTACK }
    public void SetSoundState(ChiliSpiritState state, SceneObject carrier) => SetSoundState((int)state, carrier);
}

public sealed class EnigmaEmitterManager() : CharacterEmitterManager(SoundManager.Sounds.SFX_CHARACTER_ENGIMA, "enemy_enigma")
{
    public enum EnigmaState { MOVING, ATTACK }
    public void SetSoundState(EnigmaState state, SceneObject carrier) => SetSoundState((int)state, carrier);
}

public sealed class PepperElementalEmitterManager() : CharacterEmitterManager(SoundManager.Sounds.SFX_CHARACTER_PEPPER_ELEMENTAL, "pepper_elemental_state")
{
    public enum PepperElementalState { MOVING, ATTACK }
    public void SetSoundState(PepperElementalState state, SceneObject carrier) => SetSoundState((int)state, carrier);
}

public sealed class PepperTitanEmitterManager() : CharacterEmitterManager(SoundManager.Sounds.SFX_CHARACTER_PEPPER_TITAN, "pepper_titanl_state")
{
    public enum PepperTitanState { MOVING, ATTACK }
    public void SetSoundState(PepperTitanState state, SceneObject carrier) => SetSoundState((int)state, carrier);
}
