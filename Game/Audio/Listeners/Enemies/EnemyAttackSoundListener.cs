using Kelvara.Enemies;

namespace Kelvara.Audio;

/// <summary>The base of the listeners that add the attack sounds of one enemy kind.</summary>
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
