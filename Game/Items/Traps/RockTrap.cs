using Kelvara.Audio;
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Items;

/// <summary>A rock that falls from the sky and damages each character that touches
/// it once. It crumbles after a while unless it is broken first.</summary>
public sealed class RockTrap : BaseTrap
{
    const float FallSeconds = 2, CrumbleSeconds = 5;
    const float Reach = 1.5f, BodyRadius = 0.85f, BodyHeight = 3, PlayerRadius = 0.45f;

    public static readonly ObjectTemplate Template = new("FallingRock", Build);

    static readonly int endAnim = Animator.Hash("End");

    Routine? coroutine;    // Runs from the fall until the rock breaks.

    public required TrapConfigSO config { get; init; }
    public required SceneObject mainObj { get; init; }
    public required SceneObject crackObj { get; init; }
    public required BaseObjectInteraction baseObjectInteraction { get; init; }

    /// <summary>The trigger collider that deals damage once the rock has landed.</summary>
    public required Collider collider { get; init; }

    /// <summary>The solid collider that blocks movement once the rock has landed.</summary>
    public required Collider body { get; init; }
    public required GroundIndicator warning { get; init; }
    public required ParticleEffect landing { get; init; }
    public float knockBack { get; init; } = 10;
    public float lifeTime { get; init; } = 15;
    public bool IsInit { get; private set; }

    public event Action? OnStoneFallingStart;

    static SceneObject Build()
    {
        var o = new SceneObject("FallingRock", Layers.PropInteract);
        var touch = o.Add(new Collider(Shape.Capsule(Reach, BodyHeight)) { IsTrigger = true, Offset = new(0, BodyHeight / 2, 0) });
        var whole = Look("Rock", "falling_rock");
        var cracked = Look("Cracked", "falling_rock_cracked");
        var solid = whole.Add(new Collider(Shape.Capsule(BodyRadius, BodyHeight)) { Offset = new(0, BodyHeight / 2, 0), Blocks = Layers.All });
        var sign = o.Add(new GroundIndicator(SignShape.Circle) { Radius = Reach + PlayerRadius });
        var shell = o.Add(new PhysicsDebrisInteraction
        {
            collider = touch,
            mainObj = whole,
            crackObj = cracked,
            particleObj = Effect("rock_break"),
            isDestroyObject = false,
        });
        o.Add(new RockTrap
        {
            config = GameDataCenter.Assets.Get<TrapConfigSO>("rocks"),
            mainObj = whole,
            crackObj = cracked,
            baseObjectInteraction = shell,
            collider = touch,
            body = solid,
            warning = sign,
            landing = Effect("rock_land"),
        });
        o.Add(new RockTrapSoundEventListener());
        return o;

        SceneObject Look(string name, string model)
        {
            var look = new SceneObject(name, Layers.PropInteract) { LocalScale = new(1.4f) };
            look.Add(new ModelView(model, "rock"));
            return o.Add(look);
        }

        ParticleEffect Effect(string name) => o.Add(new SceneObject(name)).Add(new ParticleEffect(name) { PlaysOnEnable = false });
    }

    /// <summary>Deactivates the rock on floors below its minimum floor.</summary>
    public void Initialize()
    {
        IsInit = GameCore.CurrentFloor >= config.MinFloor;
        if (!IsInit) Object.Active = false;
    }

    protected override void OnCreate() => baseObjectInteraction.action += OnActivate;
    protected override void OnDestroy() => baseObjectInteraction.action -= OnActivate;

    protected override void OnEnable()
    {
        ActionManager.OnEndChamber += End;
        ClearVictims();
        coroutine = Run(CoroutineDeActiveRockDamage());
        SetToDefault();
    }

    protected override void OnDisable()
    {
        ActionManager.OnEndChamber -= End;
        baseObjectInteraction.SetInteractionEnabled(false);
    }

    void SetToDefault()
    {
        crackObj.Active = false;
        mainObj.Active = true;
    }

    IEnumerator<Wait> CoroutineDeActiveRockDamage()
    {
        body.Enabled = false;
        baseObjectInteraction.SetInteractionEnabled(false);
        Tween(FallSeconds, share => warning.Fill = share);
        warning.Enabled = true;
        yield return Wait.Seconds(0.05f);
        OnStoneFallingStart?.Invoke();
        yield return Wait.Seconds(FallSeconds);
        warning.Enabled = false;
        body.Enabled = true;
        baseObjectInteraction.SetInteractionEnabled(true);
        landing.Restart();
        ShakePreset.TrapBoom();
        NavigationBaker.Bake();
        yield return Wait.Seconds(lifeTime);
        NavigationBaker.Bake();
        End();
    }

    /// <summary>Breaks the rock when its lifetime or the chamber ends.</summary>
    public void End()
    {
        if (coroutine == null) return;
        baseObjectInteraction.Activate();
        OnActivate();
    }

    /// <summary>Called when the rock breaks, to sink its debris into the ground.</summary>
    void OnActivate()
    {
        Run(EndActive());
        warning.Enabled = false;
        coroutine?.Stop();
        coroutine = null;
    }

    IEnumerator<Wait> EndActive()
    {
        crackObj.Get<ModelView>()?.Animator.Play(endAnim);
        yield return Wait.Seconds(CrumbleSeconds);
        Object.Active = false;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (!collider.Enabled || other.IsTrigger || other.Get<BaseCharacter>() is not { } character || IsVictim(character)) return;
        AddVictim(character);
        var away = Maths.Normalize(character.Object.Position - Object.Position);
        if (character is PlayerCharacter) character.Object.Get<CharacterController>()?.Move(new(2 * away.X, 1, 2 * away.Z));
        Hurt(character, DamageCauseType.ROCK, knockBack * new Vector3(away.X, 0.5f, away.Z).Length());
    }
}
