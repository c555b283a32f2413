/*
 * Holds the shared parts of area attacks, a damage trigger and a ground indicator, and the variant
 * that explodes. A caller sets size and damage through Initialize and then calls Active, which
 * fills the indicator over time. When it is full, ImmediateActive starts the Burst routine, which
 * switches the trigger on for one frame, waits for the particles and deactivates the object.
 * Cancel ends the attack at any point.
 */
using Kelvara.Presentation;

namespace Kelvara.Enemies;

/// <summary>The base of area attacks: a circular ground indicator fills up, and then the player takes damage if inside it.</summary>
public abstract class AOEAttackHandler : Component
{
    public required DamageDealerAttack damageDealerAttack { get; init; }
    public required GroundIndicator attackIndicator { get; init; }

    public abstract void Active(float duration);

    /// <summary>
    /// Size and damage are set before the object is activated, so it never appears with the values
    /// of an earlier use.
    /// </summary>
    public virtual void Initialize(EnemyCharacter enemy, float damage, float radius)
    {
        SetRadius(radius);
        SetDamage(enemy, damage);
        Object.Active = true;
    }

    /// <summary>
    /// Keeps the sign on the ground and the damaging area equal. Calling one of the two setters
    /// alone makes them differ.
    /// </summary>
    public void SetRadius(float radius)
    {
        SetRadiusIndicator(radius);
        SetRadiusDamageDealer(radius);
    }

    public void SetDamage(EnemyCharacter enemy, float damage) => damageDealerAttack.SetDamage(enemy, damage);
    public void SetRadiusIndicator(float radius) => attackIndicator.Radius = radius;
    public void SetRadiusDamageDealer(float radius) => damageDealerAttack.sphereCollider.Shape = Shape.Sphere(radius);
    public float GetRadiusIndicator() => attackIndicator.Radius;
    public float GetRadiusDamageDealer() => damageDealerAttack.sphereCollider.Shape.Radius;
    public float GetCurrentFillProgressIndicator() => attackIndicator.Fill;

    /// <summary>Sets the fill of the indicator, from 0 to 1. At 0 it is hidden.</summary>
    public void FillIndicator(float value)
    {
        // The renderer is switched off at 0, so an attack that is not charging leaves no ring on
        // the ground.
        attackIndicator.Fill = value;
        attackIndicator.Enabled = value > 0;
    }
}

/// <summary>An area attack that explodes when its indicator is full and deals damage for a single frame.</summary>
public sealed class AOEExplosionHandler : AOEAttackHandler
{
    Tween? activeTween;
    Routine? applyDamageCoroutine;

    public static readonly ObjectTemplate Template = new("AOEExplosion", static () =>
    {
        var o = new SceneObject("AOEExplosion");
        // The volume starts inactive, so its trigger can hit nothing until Burst activates it.
        SceneObject volume = new("Volume") { Active = false }, sign = new("Sign"), blast = new("Blast") { Active = false };
        o.Add(volume);
        o.Add(sign);
        o.Add(blast);
        var sphere = volume.Add(new Collider(Shape.Sphere(1)) { IsTrigger = true });
        o.Add(new AOEExplosionHandler
        {
            damageDealerAttack = volume.Add(new DamageDealerAttack { sphereCollider = sphere }),
            attackIndicator = sign.Add(new GroundIndicator(SignShape.Circle) { Enabled = false }),
            vfxExplosion = blast.Add(new ParticleEffect("body_blast") { PlaysOnEnable = false }),
        });
        return o;
    });

    /// <summary>Called when the indicator has filled and the explosion starts.</summary>
    public Action? OnFillIndicatorDone { get; set; }
    /// <summary>Called when the explosion's particles have faded.</summary>
    public Action? OnActiveDone { get; set; }

    public required ParticleEffect vfxExplosion { get; init; }

    public override void Active(float duration)
    {
        // Calling Active again restarts the attack: a burst or countdown still running is dropped
        // first.
        applyDamageCoroutine?.Stop();
        activeTween?.Stop();
        // Starts at a fill of 0.1 so that the sign is visible at once: a share of 0.5 gives 0.55
        // and 1 gives 1. The easing fills it quickly at first and slowly towards the end.
        activeTween = Tween(duration, share => FillIndicator(0.1f + 0.9f * share), Ease.OutCubic).Then(() =>
        {
            ImmediateActive();
            OnFillIndicatorDone?.Invoke();
        });
    }

    /// <summary>
    /// Can also be called directly to explode without a countdown. OnFillIndicatorDone is not
    /// called then, because the tween's end is what calls it.
    /// </summary>
    public void ImmediateActive()
    {
        activeTween?.Stop();
        FillIndicator(0);
        applyDamageCoroutine?.Stop();
        applyDamageCoroutine = Run(Burst());
    }

    /// <summary>
    /// Stopping the routine may interrupt Burst while the trigger is on, so the damage dealer is
    /// switched off here by hand. Neither callback is called.
    /// </summary>
    public void Cancel()
    {
        activeTween?.Stop();
        FillIndicator(0);
        StopRoutines();
        damageDealerAttack.SetDamageDealerActive(false);
        Object.Active = false;
    }

    /// <summary>
    /// Changes the look alone. SetRadius does not reach the particles, so a caller that resizes the
    /// attack sets this too.
    /// </summary>
    public void SetRadiusVFXExplosion(float radius) => vfxExplosion.Spread = radius;

    IEnumerator<Wait> Burst()
    {
        vfxExplosion.Object.Active = true;
        vfxExplosion.Restart();
        damageDealerAttack.SetDamageDealerActive(true);
        // The trigger stays on across this one frame. Without the wait it would be switched off
        // again at once and hit nobody.
        yield return Wait.Frame;
        damageDealerAttack.SetDamageDealerActive(false);
        yield return Wait.Until(() => !vfxExplosion.HasParticles);
        vfxExplosion.Object.Active = false;
        // The object is already inactive when OnActiveDone runs, so the callback may start it anew
        // without having that undone here.
        Object.Active = false;
        OnActiveDone?.Invoke();
    }
}
