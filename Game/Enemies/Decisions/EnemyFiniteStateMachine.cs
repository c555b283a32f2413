using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>Chooses a boss's next action from its transitions. The boss disallows transitions while an action is running.</summary>
public sealed class EnemyFiniteStateMachine(EnemyCharacter enemyCharacter, BaseEnemyTransition[] transitions)
{
    static readonly List<float> _weightBuffer = [];

    readonly List<BaseEnemyTransition> _qualifiedTransitions = [], _randomPool = [];
    readonly Queue<BaseEnemyTransition> _queueTransitions = [];
    BaseEnemyTransition? _currentTransition;
    bool _isAllowedTransition;

    public void SetAllowTransition(bool isAllowed) => _isAllowedTransition = isAllowed;
    public bool IsAllowTransition() => _isAllowedTransition;

    public void ClearQueueTransitions() => _queueTransitions.Clear();
    public void AddQueue(BaseEnemyTransition transition) => _queueTransitions.Enqueue(transition);

    /// <summary>Checks the transitions once per physics step, even during an action. An instant trigger is queued until that action ends.</summary>
    public void OnUpdate()
    {
        if (PlayNextTransition()) return;
        _qualifiedTransitions.Clear();
        foreach (var transition in transitions)
        {
            if (!transition.ConditionUpdate()) continue;
            if (transition.IsInstantTrigger)
            {
                ClearQueueTransitions();
                AddQueue(transition);
                return;
            }

            _qualifiedTransitions.Add(transition);
        }

        OnTriggerTransition(_qualifiedTransitions);
    }

    public bool PlayNextTransition()
    {
        if (!_isAllowedTransition || !_queueTransitions.TryDequeue(out var next)) return false;
        _currentTransition?.OnExit();
        _currentTransition = next;
        next.OnEnter();
        return true;
    }

    /// <summary>Queues one of the qualified transitions by weight. If there are none,
    /// it picks a random one that the phase allows, ignoring its conditions.</summary>
    public void OnTriggerTransition(List<BaseEnemyTransition> qualified)
    {
        if (!_isAllowedTransition) return;
        if (qualified.Count > 0)
        {
            AddQueue(GetRandomTransitionByWeight(qualified));
            return;
        }

        _randomPool.Clear();
        foreach (var transition in transitions)
        {
            if (transition.IsAllowRandom && IsPhaseAllowed(enemyCharacter.MaxPhaseReach, transition.EnemyPhase)) _randomPool.Add(transition);
        }

        if (_randomPool.Count > 0) AddQueue(enemyCharacter.World.Random.Pick(_randomPool));
    }

    public static BaseEnemyTransition GetRandomTransitionByWeight(List<BaseEnemyTransition> transitions)
    {
        _weightBuffer.Clear();
        foreach (var transition in transitions) _weightBuffer.Add(transition.Weight);
        return ArrayExtension.GetRandomItemByWeight(transitions, _weightBuffer);
    }

    /// <summary>Returns whether an action of the given phase may be used. Phase three also allows the actions of phase two.</summary>
    public static bool IsPhaseAllowed(EnemyPhase currentPhase, EnemyPhase phase) => currentPhase switch
    {
        EnemyPhase.PHASE_ONE or EnemyPhase.PHASE_TWO => phase == currentPhase,
        EnemyPhase.PHASE_THREE => phase is EnemyPhase.PHASE_TWO or EnemyPhase.PHASE_THREE,
        _ => false,
    };
}
