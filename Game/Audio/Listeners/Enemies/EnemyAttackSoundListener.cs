using Kelvara.Enemies;

namespace Kelvara.Audio;

/// <summary>The base of the listeners that add the attack sounds of one enemy kind.</summary>
public abstract class EnemyAttackSoundListener<T> : BaseEnemyCharacterStateListener where T : EnemyCharacter
{
    SoundInstance attack = new();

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
        SoundManager.End(attack);
    }

    protected abstract void Listen();
    protected abstract void Ignore();

    /// <summary>Plays a sound that may begin with the warning and end with the blow. It ends the enemy's previous one, and stops if the enemy dies, is
    /// stunned or disappears.</summary>
    protected void PlayAttack(EventReference sound)
    {
        SoundManager.End(attack);
        attack = SoundManager.PlaySoundAtInstance(sound, Object.Position);
    }

    protected override void OnIdleState() => SoundManager.End(attack, fadeOut: true);
    protected override void OnDieState() => SoundManager.End(attack);
}
