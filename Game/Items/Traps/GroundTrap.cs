using Kelvara.Audio;
using Kelvara.Combat;
using Kelvara.Core;

namespace Kelvara.Items;

/// <summary>Spikes that shoot out of the ground when somebody steps on them, and again while somebody stays.</summary>
public sealed class GroundTrap : BaseTrap
{
    const float EnemyKnockback = 2, Size = 3, ModelSize = 2;

    static readonly Wait damageTime = Wait.Seconds(1.2f), waitForAttack = Wait.Seconds(1.8f);

    bool isAttack;    // True while the spikes are out and deal damage.

    public required TrapConfigSO config { get; init; }
    public required Animator animator { get; init; }
    public required Collider collider { get; init; }
    public string triggerName { get; init; } = "Attack";

    /// <summary>Raised when the spikes come out.</summary>
    public event Action? onTrapTrigger;

    public static SceneObject Build()
    {
        var o = new SceneObject("Spikes") { LocalScale = new(Size / ModelSize, 1.25f, Size / ModelSize) };
        var plate = o.Add(new Collider(Shape.Box(new(ModelSize * 0.8f, 2, ModelSize * 0.8f))) { IsTrigger = true, Offset = Vector3.UnitY });
        var view = o.Add(new ModelView("spikes", "spikes") { OutlineColor = Color.Hex(0xff3a2a) });
        o.Add(new GroundTrap { config = GameDataCenter.Assets.Get<TrapConfigSO>("spikes"), animator = view.Animator, collider = plate });
        o.Add(new TrapSoundEventListener());
        return o;
    }

    /// <summary>Deactivates the trap on floors below its minimum floor.</summary>
    public void Initialize() => Object.Active = GameCore.CurrentFloor >= config.MinFloor;

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.IsTrigger || other.Get<BaseCharacter>() is not { } character || IsVictim(character) || GameCore.Player is { isDie: true }) return;
        if (isAttack)
        {
            AddVictim(character);
            Hurt(character, DamageCauseType.TRAP, EnemyKnockback);
        }
        else if (!HasVictims)
        {
            GroundAttack();
            isAttack = true;
            Run(Cooldown());
            RetriggerCollider();
        }
    }

    void GroundAttack()
    {
        if (animator.State == triggerName) return;
        animator.Play(triggerName);
        onTrapTrigger?.Invoke();
    }

    IEnumerator<Wait> Cooldown()
    {
        yield return damageTime;
        isAttack = false;
        yield return waitForAttack;
        ClearVictims();
        RetriggerCollider();
    }

    /// <summary>Toggles the collider, so that characters already standing on the trap trigger it again.</summary>
    void RetriggerCollider()
    {
        collider.Enabled = false;
        collider.Enabled = true;
    }

    protected override void OnDisable()
    {
        isAttack = false;
        ClearVictims();
    }
}
