namespace Kelvara.Core;

/// <summary>Rebuilds the navigation grid after obstacles appear or break. Requests within a short delay share one rebuild.</summary>
public sealed class NavigationBaker : Component
{
    const float Delay = 0.4f;

    static NavigationBaker? instance;

    Routine? pendingRebuild;

    /// <summary>Requests a rebuild in the current chamber. Does nothing if there is none.</summary>
    public static void Bake() => instance.Alive()?.StartBake();

    protected override void OnStart()
    {
        instance = this;
        StartBake();
    }

    public void StartBake() => pendingRebuild ??= Run(Rebuild());

    IEnumerator<Wait> Rebuild()
    {
        yield return Wait.Seconds(Delay);
        World.Navigation.Rebuild();
        pendingRebuild = null;
    }

    protected override void OnDisable() => pendingRebuild = null;
}
