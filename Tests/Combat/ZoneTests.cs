/*
 * Runs damage zones against a player in a simulated world and counts how often they land. Each
 * test builds a zone with no attacker, hooks it through Count so that a hit raises the shared
 * counter, lets simulated time pass and then checks the counter. The singleton added in the
 * constructor has to be there before a zone is made, since zones finish at once without it.
 */
using Kelvara.Combat;
using Kelvara.Presentation;
using Kelvara.Tests.Player;

namespace Kelvara.Tests.Combat;

public class ZoneTests : PlayerFight
{
    int hits;

    public ZoneTests() => World.Add(DoDamageSingleton.Build());

    /// <summary>
    /// Window divided by delay is rounded: 3 / 2 = 1.5 gives 2 pulses, and 3 / 5 = 0.6 gives 1.
    /// </summary>
    [Theory]
    [InlineData(3, 0.5f, 6)]
    [InlineData(1, 0.4f, 2)]    // 2.5 pulses round to even
    [InlineData(3, 2, 2)]
    [InlineData(3, 5, 1)]
    public void A_zone_pulses_as_often_as_its_delay_fits(float window, float delay, int pulses)
    {
        Count(Sphere(window).SetDamageDelay(delay));
        // Half a second past the window, so that a surplus pulse would be counted too.
        Run(window + 0.5);
        Assert.Equal(pulses, hits);
    }

    [Fact]
    public void Without_a_delay_it_pulses_in_every_frame()
    {
        Count(Sphere(0.5f).SetDamageDelay(0));
        World.Run(1, frame: 0.05f);
        // A window of 0.5 holds ten frames of 0.05; nine is accepted because the last one falls on
        // the edge.
        Assert.InRange(hits, 9, 10);
    }

    /// <summary>
    /// The box is 2 wide and 10 long. Uncentred it covers z from 0 to 10, centred from -5 to 5, so
    /// z = 9 and z = -1.5 swap their results.
    /// </summary>
    [Theory]
    [InlineData(false, 0, 9, true)]
    [InlineData(false, 0, -1.5f, false)]
    [InlineData(true, 0, -1.5f, true)]
    [InlineData(true, 0, 9, false)]
    [InlineData(false, 2, 5, false)]
    public void A_box_reaches_forward_unless_it_is_centred(bool isCentred, float x, float z, bool isHit)
    {
        Player.Object.Position = new(x, 0, z);
        Count(((BaseCharacter?)null).DoAreaDamage(0.2f, 5, Vector3.Zero, new(2, 1, 10), reCenter: isCentred));
        Run(0.5);
        Assert.Equal(isHit, hits > 0);
    }

    [Theory]
    [InlineData(1.5f, false)]
    [InlineData(3, true)]
    [InlineData(7, false)]
    public void The_hole_of_a_ring_is_safe(float distance, bool isHit)
    {
        Player.Object.Position = new(distance, 0, 0);
        Count(((BaseCharacter?)null).DoDonutDamage(0.2f, 5, Vector3.Zero, radius: 6, holdRadius: 2));
        Run(0.5);
        Assert.Equal(isHit, hits > 0);
    }

    [Fact]
    public void The_blow_waits_for_the_sign_and_a_cancelled_zone_never_ends()
    {
        bool isComplete = false;
        var zone = Count(Sphere(0.2f).ShowDamageIndicator(1));
        Run(0.9);
        Assert.Equal(0, hits);
        Assert.InRange(World.Find<IndicatorCircle>()!.FillProgress, 0.85f, 0.95f);
        Run(0.3);
        Assert.Equal(1, hits);
        Assert.Null(World.Find<IndicatorCircle>());

        // Cancelled at half the warning time: the count stays at 1 and the completion callback
        // stays silent, yet the zone reports itself done.
        zone = Count(Sphere(0.2f).ShowDamageIndicator(1)).OnComplete(() => isComplete = true);
        Run(0.5);
        zone.Cancel();
        Run(2);
        Assert.Equal((1, false, true), (hits, isComplete, zone.IsDone));
        Assert.Null(World.Find<IndicatorCircle>());
    }

    [Fact]
    public void A_particle_that_came_late_is_cleared_with_its_zone()
    {
        var zone = Sphere(0.2f).ShowDamageIndicator(1).SetParticle(EffectTemplates.Playing("fire_burst"), 0.3f, ParticleMode.OnIndicatorEnd);
        Run(1.1);
        var particle = zone.GetParticleObject()!;
        Assert.True(particle.Active);
        Run(4);
        Assert.Equal((true, false), (zone.IsDone, particle.Active));
    }

    [Fact]
    public void A_burst_that_another_zone_took_over_stays()
    {
        var burst = EffectTemplates.Burst("fire_burst");
        Sphere(0.1f).SetParticle(burst, 0.5f, ParticleMode.OnInit);
        Run(3.2);    // the burst has hidden itself, its zone would still clear it
        var particle = Sphere(0.1f).SetParticle(burst, 2, ParticleMode.OnInit);
        Run(0.5);
        Assert.True(particle.GetParticleObject()!.Active);
    }

    [Fact]
    public void Without_a_runner_a_zone_is_done_at_once()
    {
        DoDamageSingleton.Instance!.Object.Destroy();
        World.Step(0.01f);
        Assert.True(Sphere(1).IsDone);
    }

    /// <summary>
    /// The null receiver works only because DoSphereDamage is an extension method; the cast tells
    /// the compiler which type to look it up for.
    /// </summary>
    static DoDamageInstance Sphere(float window) => ((BaseCharacter?)null).DoSphereDamage(window, 1, Vector3.Zero, radius: 3);

    DoDamageInstance Count(DoDamageInstance zone) => zone.OnHit(_ => hits++);
}
