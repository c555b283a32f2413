using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;

namespace Kelvara.Ui;

/// <summary>Shows the god's cut-in picture for a moment when the god skill is used.</summary>
public sealed class UIGodSkills : Element
{
    readonly Dictionary<GodType, SceneObject> godDictionary = [];
    SceneLoader? loader;

    public UIGodSkills()
    {
        BlocksPointer = false;
        for (var god = GodType.Forseti; god <= GodType.Aegir; god++) Add(BuildCutIn(god));
    }

    static Sprite ArtOf(GodType god) => $"UI_image_G{(int)god:00}";

    /// <summary>Builds a god's cut-in. <see cref="Initialize"/> finds it by its object name.</summary>
    static Element BuildCutIn(GodType god)
    {
        var art = new Picture(ArtOf(god), 175, 277).Pin(Left);
        var frame = new Picture(Art.Card) { Alpha = 0.9f }.Size(196, 298).Pin(Left);
        // It stops near the right edge, between the header and the skill buttons. It is small and brief, because enemies come from there too.
        var cutIn = new Element().With(frame, art).Size(1, 1).Pin(Right, -415, 150).Hidden();
        cutIn.Object.Name = god.ToString();
        cutIn.Object.Add(new UIGodAnimation(art, frame)
        {
            skeletontargetPos = new(-620, 0),
            frameStartPos = new(489, 0),
            frametargetPos = new(-631, 0),
            stayDuration = 0.7f,
        });
        return cutIn;
    }

    public IEnumerator<Wait> Initialize()
    {
        foreach (var god in Enum.GetValues<GodType>())
            if (Object.Find(god.ToString()) is { } cutIn) godDictionary[god] = cutIn;
        yield return Wait.Frame;
    }

    public void RegisterEvent()
    {
        World.Single<Drawables>().SpritesToLoad.Add(ArtOf(GodTrailsManager.GodActiveType));
        UnregisterEvent();
        ActionManager.OnUseGodTrail += PlayGodAnim;
        if (!SceneLoader.hasInstance) return;
        loader = SceneLoader.Instance;
        loader.OnMapLoaded += OnMapLoaded;
    }

    public void UnregisterEvent()
    {
        ActionManager.OnUseGodTrail -= PlayGodAnim;
        if (loader != null) loader.OnMapLoaded -= OnMapLoaded;
        loader = null;
    }

    public void PlayGodAnim() => SetGodActive(GodTrailsManager.GodActiveType);

    /// <summary>The god whom <see cref="TestGodActive"/> shows.</summary>
    public GodType godType { get; set; }

    /// <summary>A development aid that plays the cut-in by hand.</summary>
    public void TestGodActive() => SetGodActive(godType);

    public void SetGodActive(GodType type)
    {
        StopGodAnime();
        if (godDictionary.TryGetValue(type, out var cutIn)) cutIn.Active = true;
        else Log.Warning($"GodType {type} not found in dictionary!");
    }

    public void StopGodAnime()
    {
        foreach (var cutIn in godDictionary.Values) cutIn.Active = false;
    }

    protected override void OnDestroy() => UnregisterEvent();

    void OnMapLoaded(MapType mapType) => StopGodAnime();
}

/// <summary>Slides a god's cut-in in, holds it and slides it out. It starts when its object is activated, and deactivates it at the end.</summary>
public sealed class UIGodAnimation(Element skeletonGame, Element frame) : Component
{
    public Vector2 skeletonStartPos { get; init; } = new(500, 0);
    public Vector2 frameStartPos { get; init; } = new(500, -90);
    public Vector2 skeletontargetPos { get; init; } = new(-700, 0);
    public Vector2 frametargetPos { get; init; } = new(-700, -90);
    public float moveDuration { get; init; } = 0.5f;
    public float stayDuration { get; init; } = 2.5f;
    public float frameDelay { get; init; } = 0.025f;

    protected override void OnEnable()
    {
        skeletonGame.AnchoredPosition = skeletonStartPos;
        frame.AnchoredPosition = frameStartPos;
        Slide(skeletontargetPos, frametargetPos, Ease.OutExpo).Then(() => Run(StayAndLeave()));
    }

    protected override void OnDisable()
    {
        skeletonGame.StopTweens();
        frame.StopTweens();
    }

    IEnumerator<Wait> StayAndLeave()
    {
        yield return Wait.Seconds(stayDuration);
        Slide(skeletonStartPos, frameStartPos, Ease.InExpo).Then(() => Object.Active = false);
    }

    /// <summary>Slides picture and frame. Returns the frame's tween, which finishes last.</summary>
    Tween Slide(Vector2 skeletonTo, Vector2 frameTo, Ease ease)
    {
        skeletonGame.MoveX(skeletonTo.X, moveDuration).Ease(ease).Unscaled();
        return frame.MoveX(frameTo.X, moveDuration).Ease(ease).Delay(frameDelay).Unscaled();
    }
}
