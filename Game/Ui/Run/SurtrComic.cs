using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Ui;

/// <summary>The comic that introduces the last boss. It pans over its pictures until time is up or the player skips, then burns away and starts the
/// fight. It belongs to the boss chamber.</summary>
public sealed class SurtrComic : UIBehaviourInputAction
{
    const float FaceTurn = 20, Bar = 84;

    /// <summary>For each picture, the pan's start and end position and its start and end scale.</summary>
    static readonly (string Picture, Vector2 From, Vector2 To, float Near, float Far)[] shots =
    [
        ("comic_01", new(0, -50), new(0, 0), 1.14f, 1.0f),
        ("comic_02", new(50, 0), new(-40, -20), 1.0f, 1.08f),
        ("comic_03", new(70, -20), new(-50, 0), 1.06f, 1.0f),
        ("comic_04", new(60, 0), new(0, 0), 1.12f, 1.0f),
    ];

    readonly SurtrGameController surtrGameController;
    readonly Element rawImage, foreground, handleFrame;
    readonly Picture[] pictures;
    readonly TextButton skip;
    readonly UIButton skipButton;
    Routine? comicRoutine;
    PlayerCharacter? target;

    /// <summary>Seconds until it closes by itself.</summary>
    public float showTime { get; init; } = 12;
    /// <summary>The duration of each burn effect, and the delay before the camera zooms out.</summary>
    public float fadeTime { get; init; } = 1;
    public float zoomOutTime { get; init; } = 0.8f;
    public Vector3 cameraStartOffset { get; init; } = new(1.6f, 2.6f, -5.5f);
    public Vector3 cameraStartRotation { get; init; } = new(14, -12, 0);

    static IsometricCameraController? MainCamera => CameraManager.hasInstance ? CameraManager.Instance.MainCameraController : null;

    public SurtrComic(SurtrGameController surtrGameController)
    {
        this.surtrGameController = surtrGameController;
        _ableToSetActive = false;
        pictures = [.. shots.Select(shot => new Picture(shot.Picture).Size(2134, 1081).Pin(Centre))];
        skip = new TextButton("general.holdToSkip", action: "Submit").Size(340, 72).HoldFor(1, Close);
        skipButton = skip.Object.Require<UIButton>();
        First = skip;
        Add(rawImage = new Element { Clips = true }.Stretch().With(new Picture(Art.White) { Color = Style.Ink, IsTarget = true }.Stretch()).With(pictures),
            foreground = new Element().Stretch().With(new Picture("vignette") { Color = Color.Hex(0x500814).Fade(0.5f) }.Stretch(),
                new Picture(Art.White) { Color = Style.Ink }.Across(Top, Bar), new Picture(Art.White) { Color = Style.Ink }.Across(Bottom, Bar)),
            handleFrame = new Element().Stretch().With(
                new Picture(Art.White) { Color = Style.Gold }.Across(Top, 5, Bar),
                new Picture(Art.White) { Color = Style.Gold }.Across(Bottom, 5, Bar)),
            skip.Pin(BottomRight, 60, Bar + 36));
        Transition.Type = TransitionType.None;
    }

    /// <summary>Builds the comic, which stays invisible until the chamber has loaded. Returns null if there is no canvas.</summary>
    public static SurtrComic? Build(SurtrGameController chamber)
    {
        if (!UICanvasManager.hasInstance) return null;
        var comic = new SurtrComic(chamber);
        UICanvasManager.Instance.AddSceneScreen(comic);
        comic.Rendered = false;
        comic.BlocksPointer = false;
        comic.Visible = true;
        return comic;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (SceneLoader.hasInstance) SceneLoader.Instance.OnMapLoaded += Init;
    }

    protected override void OnDisable()
    {
        if (SceneLoader.hasInstance) SceneLoader.Instance.OnMapLoaded -= Init;
        if (UICanvasManager.hasInstance) UICanvasManager.Instance.ClickFeedbackManager.OnPerformClick -= HoldByClick;
        base.OnDisable();
    }

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input != null) _input.OnSubmitActionUI += HoldBySubmit;
    }

    protected override void DisableUIAction()
    {
        if (_input != null) _input.OnSubmitActionUI -= HoldBySubmit;
        base.DisableUIAction();
    }

    /// <summary>Starts the comic when the boss chamber has loaded, unless the fight is already over, as in a resumed run.</summary>
    void Init(MapType type)
    {
        if (type != MapType.Boss || !surtrGameController.IsWaitingForComic) return;
        Object.SiblingIndex = int.MaxValue;
        Show(null);
        comicRoutine = Run(Play());
        UICanvasManager.Instance.ClickFeedbackManager.OnPerformClick += HoldByClick;
        FramePlayer();
        target.Alive()?.PlayerController.SetStopMovement(true);
        ActionManager.OnComicPlay?.Invoke();
    }

    void FramePlayer()
    {
        target = GameCore.Player.Alive();
        if (target == null) return;
        target.Object.Rotation = Maths.Turn(FaceTurn);
        MainCamera?.SetPosition(target.Object.Position + cameraStartOffset, cameraStartRotation);
    }

    IEnumerator<Wait> Play()
    {
        float seconds = showTime / shots.Length;
        for (int i = 0; i < shots.Length; i++)
        {
            for (int k = 0; k < pictures.Length; k++) pictures[k].Visible = k == i;
            var picture = pictures[i];
            var shot = shots[i];
            Tween(seconds, share =>
            {
                picture.AnchoredPosition = Vector2.Lerp(shot.From, shot.To, share);
                picture.Scale = new(float.Lerp(shot.Near, shot.Far, share));
            }, Ease.InOutSine);
            yield return Wait.Seconds(seconds);
        }

        Close();
    }

    void HoldByClick(UIClickFeedbackManager.ClickState state, IReadOnlyList<Element> hits)
    {
        if (state == UIClickFeedbackManager.ClickState.Pressed) skipButton.OnPointerDown(new());
        else skipButton.OnPointerUp(new());
    }

    // The button listens for the release itself.
    void HoldBySubmit(InputContext context) { if (context.IsPerformed) skipButton.OnSubmit(); }

    void Close()
    {
        if (comicRoutine == null) return;
        comicRoutine.Stop();
        comicRoutine = null;
        skip.Visible = false;
        UICanvasManager.Instance.ClickFeedbackManager.OnPerformClick -= HoldByClick;
        Run(BurnAway());
        ActionManager.OnComicStop?.Invoke();
    }

    IEnumerator<Wait> BurnAway()
    {
        rawImage.BurnTo(0, fadeTime);
        yield return Wait.Seconds(fadeTime);
        surtrGameController.StartChamberOnCutscene();
        Run(ZoomOut());
        target.Alive()?.PlayerController.SetStopMovement(false);

        foreground.BurnTo(0, fadeTime);
        handleFrame.BurnTo(0, fadeTime);
        yield return Wait.Seconds(fadeTime);
        Hide(null);
        yield return Wait.Seconds(zoomOutTime);
        Object.Destroy();
    }

    IEnumerator<Wait> ZoomOut()
    {
        yield return Wait.Seconds(fadeTime);
        MainCamera?.StartZoomOut(zoomOutTime);
    }
}
