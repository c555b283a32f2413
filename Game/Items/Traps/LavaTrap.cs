using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Items;

/// <summary>Lava that damages the player repeatedly while they stand in it.
/// The damage starts after a short delay, so running across is safe.</summary>
public sealed class LavaTrap(Footprint lava) : Component
{
    static readonly Wait startDelay = Wait.Seconds(0.5f), wait_ = Wait.Seconds(0.5f);

    Routine? coroutine;    // Runs while the player is in the lava.

    /// <summary>The particle effect shown on the player at each damage tick.</summary>
    public ObjectTemplate? particle { get; init; } = EffectTemplates.Burst("lava_burn");

    /// <summary>Returns how far a point is from the lava; negative inside.</summary>
    public float Distance(Vector3 point)
    {
        var at = point - Object.Position;
        return lava.Distance(new(at.X, at.Z));
    }

    protected override void OnFrame()
    {
        if (GameCore.CurrentChamberController is { IsInGameplay: true } && GameCore.Player is { PlayerController.IsDashing: false } player
            && Distance(player.Object.Position) < 0)
        {
            coroutine ??= Run(Damage());
        }
        else
        {
            Forget();
        }
    }

    protected override void OnDisable() => Forget();

    void Forget()
    {
        coroutine?.Stop();
        coroutine = null;
    }

    IEnumerator<Wait> Damage()
    {
        yield return startDelay;
        while (GameCore.Player is { } victim)
        {
            if (!victim.isDie) Burn(victim);
            yield return wait_;
        }
    }

    void Burn(PlayerCharacter victim)
    {
        int most = GameCore.DifficultyLevel == DifficultyLevel.Normal ? 5 : 10;
        victim.TakeDamage(new DamageInfo(damage: Math.Clamp(GameCore.CurrentFloor + 1, 1, most), damageCauseType: DamageCauseType.LAVA));
        if (GameCore.GameplaySceneManager is { } run) Tools.ShowPooled(run.effectPool, particle, victim.Object.Position);
    }
}
