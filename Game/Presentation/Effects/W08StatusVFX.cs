/*
 * Translates a status type into its particle effect and hands that to the play and stop methods
 * inherited from BaseStatusVFX.
 */
namespace Kelvara.Presentation;

/// <summary>Shows the bow's six status effects. One without a particle effect shows nothing. Not placed in any scene.</summary>
public sealed class W08StatusVFX : BaseStatusVFX
{
    const float TestSeconds = 10;

    public ParticleEffect? ShadowStep { get; init; }
    public ParticleEffect? RisingSun { get; init; }
    public ParticleEffect? GoldenWind { get; init; }
    public ParticleEffect? MotherLand { get; init; }
    public ParticleEffect? HolyRain { get; init; }
    public ParticleEffect? Valhalla { get; init; }
    public W08StatusType test { get; set; }

    /// <summary>
    /// The argument is a ParticleEffect, so this picks the inherited overload and does not call
    /// itself.
    /// </summary>
    public override void PlayEffect(W08StatusType type, float time) => PlayEffect(ParticleOf(type), time);
    public void StopDeBuff(W08StatusType type) => StopEffect(ParticleOf(type));
    public void TestPlay() => PlayEffect(test, TestSeconds);
    /// <summary>
    /// Reads test anew, so changing it after TestPlay stops a different effect from the one
    /// started.
    /// </summary>
    public void TestStop() => StopDeBuff(test);

    /// <summary>
    /// Yields null for an unset property as well as for an unlisted type.
    /// </summary>
    ParticleEffect? ParticleOf(W08StatusType type) => type switch
    {
        W08StatusType.ShadowStep => ShadowStep,
        W08StatusType.RisingSun => RisingSun,
        W08StatusType.GoldenWind => GoldenWind,
        W08StatusType.MotherLand => MotherLand,
        W08StatusType.HolyRain => HolyRain,
        W08StatusType.Valhalla => Valhalla,
        _ => null,
    };
}
