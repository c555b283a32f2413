using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Items;

/// <summary>Lava that damages the player repeatedly while they stand in it.
/// The damage starts after a short delay, so running across is safe.</summary>
public sealed class LavaTrap : Component
{
    const float PlayerRadius = 0.45f, Thinnest = 0.1f;

    static readonly Wait startDelay = Wait.Seconds(0.5f), wait_ = Wait.Seconds(0.5f);

    PlayerCharacter? player;    // The player while in the lava, otherwise null.
    Collider? playerCollider;
    Routine? coroutine;

    /// <summary>The particle effect shown on the player at each damage tick.</summary>
    public ObjectTemplate? particle { get; init; } = EffectTemplates.Burst("lava_burn");

    /// <summary>Builds one straight segment of a lava crack between two points.</summary>
    public static SceneObject Build(Vector2 from, Vector2 to, float width)
    {
        var way = to - from;
        var middle = (from + to) / 2;
        var o = new SceneObject("Lava") { LocalPosition = new(middle.X, 0, middle.Y), LocalRotation = Maths.Turn(Maths.Yaw(new(way.X, 0, way.Y))) };
        // The trigger is narrowed by the player's radius, so that only their centre counts.
        o.Add(new Collider(Shape.Box(new(MathF.Max(Thinnest, width - 2 * PlayerRadius), 1, way.Length()))) { IsTrigger = true });
        o.Add(new LavaTrap());
        return o;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.IsTrigger || other.Get<PlayerCharacter>() is not { } character) return;
        player = character;
        playerCollider = other;
        coroutine ??= Run(Damage());
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (other == playerCollider) Forget();
    }

    /// <summary>A dash switches the player's collider off, so no exit is reported for it.</summary>
    protected override void OnFrame()
    {
        if (player != null && playerCollider is not { IsLive: true }) player = null;
    }

    protected override void OnDisable() => Forget();

    void Forget()
    {
        coroutine?.Stop();
        player = null;
        playerCollider = null;
        coroutine = null;
    }

    IEnumerator<Wait> Damage()
    {
        yield return startDelay;
        while (player.Alive() is { } victim && GameCore.CurrentChamberController is { IsInGameplay: true })
        {
            if (!victim.isDie) Burn(victim);
            yield return wait_;
        }

        player = null;
        coroutine = null;
    }

    void Burn(PlayerCharacter victim)
    {
        int most = GameCore.DifficultyLevel == DifficultyLevel.Normal ? 5 : 10;
        victim.TakeDamage(new DamageInfo(damage: Math.Clamp(GameCore.CurrentFloor + 1, 1, most), damageCauseType: DamageCauseType.LAVA));
        if (GameCore.GameplaySceneManager is { } run) Tools.ShowPooled(run.effectPool, particle, victim.Object.Position);
    }
}
