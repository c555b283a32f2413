namespace Kelvara.Presentation;

/// <summary>Widens the view on screens narrower than 16:9, so that showrooms keep their width.</summary>
public sealed class CameraAspectFit : Component
{
    Vector2 lastScreen = new(-1, -1);
    bool isOwningFieldOfView;

    public GameCamera? camera { get; set; }
    public float referenceAspect { get; init; } = 16f / 9;
    /// <summary>0 keeps the reference field of view, and 1 keeps the horizontal view exactly.</summary>
    public float matchWidth { get; init; } = 1;
    public bool narrowScreensOnly { get; init; } = true;
    public (float Min, float Max) fieldOfViewRange { get; init; } = (30, 100);
    /// <summary>The scenes in which it applies. An empty list means all scenes.</summary>
    public IReadOnlyList<string> activeSceneNames { get; init; } = ["CharacterSelection", "Ranking"];

    /// <summary>The vertical field of view in degrees at the reference aspect ratio.</summary>
    public float ReferenceFieldOfView
    {
        get;
        set
        {
            field = value;
            if (IsLive) Apply();
        }
    } = 60;

    public void Apply()
    {
        if (!camera.IsAlive() || camera.IsOrthographic) return;
        lastScreen = camera.ScreenSize;
        if (IsAllowedScene)
        {
            isOwningFieldOfView = true;
            if (camera.Aspect > 0) camera.FieldOfView = Fit(camera.Aspect);
        }
        else if (isOwningFieldOfView)
        {
            isOwningFieldOfView = false;
            camera.FieldOfView = ReferenceFieldOfView;
        }
    }

    protected override void OnEnable()
    {
        camera ??= Object.Get<GameCamera>();
        World.Scenes.OnActiveChanged += ApplyTo;
        Apply();
    }

    protected override void OnDisable() => World.Scenes.OnActiveChanged -= ApplyTo;

    protected override void OnLateFrame()
    {
        if (camera.IsAlive() && camera.ScreenSize != lastScreen) Apply();
    }

    bool IsAllowedScene => activeSceneNames.Count == 0 || activeSceneNames.Contains(World.Scenes.Active.Name, StringComparer.OrdinalIgnoreCase);

    void ApplyTo(Scene scene) => Apply();

    float Fit(float aspect)
    {
        if (narrowScreensOnly && aspect >= referenceAspect) return ReferenceFieldOfView;
        float half = ReferenceFieldOfView / 2 * MathF.PI / 180;
        float fitted = 2 * MathF.Atan(MathF.Tan(half) * referenceAspect / aspect) * 180 / MathF.PI;
        float wanted = ReferenceFieldOfView + (fitted - ReferenceFieldOfView) * Math.Clamp(matchWidth, 0, 1);
        return Math.Clamp(wanted, fieldOfViewRange.Min, fieldOfViewRange.Max);
    }
}
