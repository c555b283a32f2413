using Kelvara.Core;

namespace Kelvara.DebugTools;

/// <summary>A singleton that exists only in development builds.</summary>
public sealed class DebugController : MonoSingleton<DebugController>
{
    protected override void OnStart()
    {
        if (!World.Machine.IsDevelopmentBuild) Object.Destroy();
    }
}
