using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Enemies;

/// <summary>A web on the floor that slows the player for as long as they stand in it, and a little longer.</summary>
public sealed class SpiderWebGround : Component
{
    /// <summary>The radius of the web model at a scale of 1.</summary>
    const float ModelRadius = 1.55f;

    public static readonly ObjectTemplate Template = new("SpiderWeb", Build), InTheAir = new("SpiderWebInTheAir", BuildFlying);

    PlayerCharacter? player;
    Collider? playerCollider;
    Routine? slowing;

    public required UnStableEffectSO unStableEffect { get; init; }
    public required SceneObject modelTransform { get; init; }
    /// <summary>The name of the slow effect. All webs share it, so their slows do not stack.</summary>
    public string unStableName { get; init; } = "SpiderWeb";
    public float unStableDuration { get; private set; } = 1;
    public float unStablePercentage { get; private set; } = 50;
    public float reapplyInterval { get; init; } = 0.5f;
    public float spawnDuration { get; init; } = 0.5f;
    public Ease spawnEase { get; init; } = Ease.InBounce;

    static SceneObject Build()
    {
        var web = new SceneObject("SpiderWeb");
        web.Add(new Collider(Shape.Sphere(1)) { IsTrigger = true });
        var growing = new SceneObject("Growing");
        var view = new SceneObject("Model") { LocalScale = new(1 / ModelRadius) };
        view.Add(new ModelView("spider_web") { CastsShadow = false });
        growing.Add(view);
        web.Add(growing);
        web.Add(new SpiderWebGround
        {
            unStableEffect = (UnStableEffectSO)GameDataCenter.Assets.Get<BaseStatusEffectSO>("spider_web"),
            modelTransform = growing,
        });
        return web;
    }

    static SceneObject BuildFlying()
    {
        var web = new SceneObject("SpiderWebInTheAir");
        var view = new SceneObject("Model") { LocalScale = new(0.45f) };
        view.Add(new ModelView("spider_web") { CastsShadow = false });
        view.Add(new Trail { Width = 0.25f, Seconds = 0.25f, Color = Color.Hex(0xffe0b0), Glow = 1 });
        web.Add(view);
        return web;
    }

    public void Initialize(float duration, float slowValue)
    {
        unStableDuration = duration;
        unStablePercentage = slowValue;
        Object.Active = true;
    }

    public void ApplySlow(PlayerCharacter player) =>
        player.ApplyStatusEffect(unStableEffect with { StatusName = unStableName, Duration = unStableDuration, SlowPercentValue = unStablePercentage });

    protected override void OnEnable()
    {
        modelTransform.LocalScale = new(0.005f);
        modelTransform.ScaleTo(1, spawnDuration).Ease(spawnEase);
    }

    protected override void OnDisable() => StopSlow();

    protected override void OnTriggerEnter(Collider other)
    {
        if (player != null || other.Get<PlayerCharacter>() is not { } caught) return;
        player = caught;
        playerCollider = other;
        slowing = Run(Slow(caught));
    }

    protected override void OnTriggerExit(Collider other) { if (other.Get<PlayerCharacter>() != null) StopSlow(); }

    /// <summary>A dash switches the player's collider off, so no exit is reported for it.</summary>
    protected override void OnFrame()
    {
        if (player != null && playerCollider is not { IsLive: true }) StopSlow();
    }

    IEnumerator<Wait> Slow(PlayerCharacter caught)
    {
        while (caught.IsAlive())
        {
            ApplySlow(caught);
            yield return Wait.Seconds(reapplyInterval);
        }
    }

    void StopSlow()
    {
        player = null;
        slowing?.Stop();
    }
}
