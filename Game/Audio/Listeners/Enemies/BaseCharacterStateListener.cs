using Kelvara.Enemies;

namespace Kelvara.Audio;

/// <summary>The base of sound listeners that react to a character's state changes. It listens only while it is enabled.</summary>
public abstract class BaseCharacterStateListener : Component
{
    protected StateController? stateController;
    Action<string?>? stateHandler;    // PERF: made once for all lives

    protected static SoundConfigSO Sounds => SoundManager.Sounds;

    protected override void OnCreate() => stateController = Object.Get<StateController>();

    protected override void OnEnable()
    {
        if (stateController != null) stateController.OnStateChanged += stateHandler ??= OnStateChanged;
    }

    protected override void OnDisable()
    {
        if (stateController != null) stateController.OnStateChanged -= stateHandler;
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
