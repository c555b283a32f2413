using Kelvara.Core;

namespace Kelvara.Presentation;

/// <summary>Sends a gust through every model with loose parts. Not placed in any scene.</summary>
public sealed class JiggleWindSimulationSingleton : MonoSingleton<JiggleWindSimulationSingleton>
{
    readonly List<JiggleWindSimulationHandler> windSimulationHandlers = [];

    public void RegisterWindSimulationHandler(JiggleWindSimulationHandler handler)
    {
        if (!windSimulationHandlers.Contains(handler)) windSimulationHandlers.Add(handler);
    }

    public void UnRegisterWindSimulationHandler(JiggleWindSimulationHandler handler) => windSimulationHandlers.Remove(handler);

    public void DoWind(Vector3 windSource, float windStrength, float duration)
    {
        foreach (var handler in windSimulationHandlers) handler.JiggleRig.SimulateWind(windSource, windStrength, duration);
    }
}

/// <summary>Registers a model's rig with the wind simulation. Not placed in any scene.</summary>
public sealed class JiggleWindSimulationHandler : Component
{
    public JiggleRig JiggleRig { get; private set; } = null!;    // set in OnCreate

    protected override void OnCreate() => JiggleRig = Object.Require<JiggleRig>();

    protected override void OnEnable()
    {
        if (JiggleWindSimulationSingleton.hasInstance) JiggleWindSimulationSingleton.Instance.RegisterWindSimulationHandler(this);
    }

    protected override void OnDisable()
    {
        if (JiggleWindSimulationSingleton.hasInstance) JiggleWindSimulationSingleton.Instance.UnRegisterWindSimulationHandler(this);
    }
}

/// <summary>Starts gusts of wind on a rig. Not placed in any scene.</summary>
public static class JiggleWindSimulationExtension
{
    /// <summary>Blows a gust away from its source. It grows over the duration and then stops.</summary>
    public static void SimulateWind(this JiggleRig rig, Vector3 windSource, float strength, float duration)
    {
        var wind = Maths.Normalize(rig.Object.Position - windSource) * strength;
        rig.Run(Blow());

        IEnumerator<Wait> Blow()
        {
            for (float t = 0; t < duration; t += rig.Time.Delta)
            {
                rig.Wind = wind * (t / duration);
                yield return Wait.Frame;
            }
            rig.Wind = Vector3.Zero;
        }
    }
}
