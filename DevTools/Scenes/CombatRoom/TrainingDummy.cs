using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;

namespace Kelvara.DevTools;

/// <summary>An enemy that walks back and forth, never attacks, and revives after it dies.</summary>
sealed class TrainingDummy(Vector3 home, ModelView view) : EnemyCharacter
{
    const float Stroll = 1.5f;

    static readonly string[] kinds = ["enigma", "blaze_behemoth", "spicy_dog", "pepper_elemental"];

    float side = 1;

    public static SceneObject Build(Vector3 at, int kind)
    {
        var dummy = new SceneObject("Dummy", Layers.Enemy) { LocalPosition = at };
        var view = dummy.Add(new ModelView(kinds[kind % kinds.Length]));
        dummy.Add(new Collider(Shape.Capsule(0.6f, 2)) { Offset = new(0, 1, 0) });
        dummy.Add(new CharacterShaderController());
        var states = dummy.Add(new DummyState());
        var status = dummy.Add(new EnemyStatusVFX());
        dummy.Add(new TrainingDummy(at, view) { stateController = states, BaseStatusVFX = status });
        return dummy;
    }

    public override Animator GetAnimator() => view.Animator;

    public override void TakeDamage(DamageInfo damageInfo)
    {
        if (isDie) return;
        effectiveDamage = Math.Max(1, Maths.Round(CalculateArmorDamageTaken(damageInfo.damage, GetFinalStatValue(CharacterStatType.ARMOR))));
        currentHp -= effectiveDamage;
        TextPopUpManager.EnterEnemyDamage(HeadPosition, effectiveDamage, damageInfo, this);
        characterShader?.HitShaderEffect();
        view.Animator.Trigger("Hit");
        if (currentHp <= 0) Run(FallAndRise());
    }

    protected override void OnStart() => Reset();

    protected override void OnFrame()
    {
        if (isDie) return;
        ActiveStatus();
        if (stateController is { IsStopState: true }) return;
        float speed = GetFinalStatValue(CharacterStatType.MOVEMENT_SPEED);
        var goal = stateController?.targetPosition ?? home + new Vector3(0, 0, side * Stroll);
        var to = Maths.Flat(goal - Object.Position);
        if (to.Length() < 0.2f) side = -side;
        Object.Position += Maths.Normalize(to) * MathF.Min(to.Length(), speed * Time.Delta);
        Object.Rotation = Maths.LookAlong(to) ?? Object.Rotation;
        view.Animator.Set("Speed", speed);
    }

    void Reset() => Initialize("Dummy", [new(CharacterStatType.MAX_HP, StatModifierType.FLAT, 400), new(CharacterStatType.ARMOR, StatModifierType.FLAT, 0),
        new(CharacterStatType.MOVEMENT_SPEED, StatModifierType.FLAT, 1.5f)]);

    IEnumerator<Wait> FallAndRise()
    {
        isDie = true;
        foreach (var effect in statusEffects) effect.OnPop(Object);
        view.Animator.Play("Dead");
        yield return Wait.Seconds(2);
        view.Animator.Reset();
        Reset();
    }
}
