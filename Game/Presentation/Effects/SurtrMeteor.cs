/*
 * Adds a look and a landing to the movement inherited from ArrowMovement. Template builds the rock
 * with two particle effects that wait to be started. StartMovement lights the fire, OnFrame spins
 * the rock while isMoving is set, and MovementComplete swaps the fire for the burst and runs Sink,
 * which finally switches the object off.
 */
namespace Kelvara.Presentation;

/// <summary>A burning rock that the last boss calls down. It bursts where it lands and sinks into the ground.</summary>
public sealed class SurtrMeteor : ArrowMovement
{
    public static readonly ObjectTemplate Template = new(nameof(SurtrMeteor), Build);

    static SceneObject Build()
    {
        var o = new SceneObject(nameof(SurtrMeteor));
        var look = new SceneObject("Rock") { LocalScale = new(1.2f) };
        look.Add(new ModelView("meteor"));
        var fire = new SceneObject("Fire");
        var end = new SceneObject("Burst");
        o.Add(look);
        o.Add(fire);
        o.Add(end);
        o.Add(new SurtrMeteor
        {
            movementFX = fire.Add(new ParticleEffect("meteor_fire") { PlaysOnEnable = false }),
            endFX = end.Add(new ParticleEffect("meteor_burst") { PlaysOnEnable = false }),
            look = look,
        });
        return o;
    }

    public required ParticleEffect movementFX { get; init; }
    public required ParticleEffect endFX { get; init; }
    /// <summary>The rock's model, which spins while it falls.</summary>
    public required SceneObject look { get; init; }

    public override void StartMovement()
    {
        base.StartMovement();
        movementFX.Restart();
    }

    /// <summary>
    /// Spins 400 degrees a second; the remainder is taken before the cast to float, so the angle
    /// stays precise as Time.Now grows.
    /// </summary>
    protected override void OnFrame() { if (isMoving) look.LocalRotation = Maths.Euler(new(-90, 0, (float)(Time.Now * 400 % 360))); }

    protected override void MovementComplete()
    {
        movementFX.Stop();
        Object.Rotation = look.LocalRotation = Quaternion.Identity;    // upright, so that its flames rise
        // Placed after the parent's rotation is reset, since turning the parent would carry this
        // child along. The height is 0.1 wherever the rock stopped.
        endFX.Object.Position = Object.Position with { Y = 0.1f };
        endFX.Object.Rotation = Quaternion.Identity;
        endFX.Restart();
        ShakePreset.SurtrMovement(5);
        Run(Sink());
    }

    IEnumerator<Wait> Sink()
    {
        yield return Wait.Seconds(2);
        // One second at 2 units a second lowers the rock by about 2 units, and its child effects
        // with it.
        for (float left = 1; left > 0; left -= Time.Delta)
        {
            Object.Position -= new Vector3(0, 2 * Time.Delta, 0);
            yield return Wait.Frame;
        }

        Object.Active = false;
    }
}
