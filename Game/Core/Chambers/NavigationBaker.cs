namespace Kelvara.Core;

/// <summary>Makes enemies walk round what has fallen or broken: many changes at once cost one rebuild a little later.</summary>
public sealed class NavigationBaker : Component
{
    const float Delay = 0.4f;

    static NavigationBaker? instance;

    Routine? pendingRebuild;

    /// <summary>Asks the chamber in play for a rebuild. Without one nothing happens.</summary>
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
