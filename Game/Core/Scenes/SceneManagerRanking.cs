using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Manages the leaderboard scene, from which a ranked run is started.</summary>
public sealed class SceneManagerRanking : SceneManagerBase
{
    const float _defaultFieldOfView = 60;

    UIRanking _uiRanking = null!;    // Set in OnSceneCreated.

    public string _nextSceneName { get; init; } = LoadoutScene.Name;
    public string _backSceneName { get; init; } = GameScenes.MainMenu;
    public float _rankingFieldOfView { get; init; } = 70;
    /// <summary>Where the first, second and third of the leaderboard stand.</summary>
    public required IReadOnlyList<SceneObject> PodiumPlaces { get; init; }

    protected override void OnSceneCreated() => _uiRanking = AddScreen(new UIRanking(PodiumPlaces));

    protected override void OnEnable()
    {
        _uiRanking.OnContinueButtonClicked += ContinueProcess;
        _uiRanking.OnBackActionUI += BackProcess;
        SetFieldOfView(_rankingFieldOfView);
    }

    protected override void OnDisable()
    {
        SetFieldOfView(_defaultFieldOfView);
        if (!_uiRanking.IsAlive()) return;
        _uiRanking.OnContinueButtonClicked -= ContinueProcess;
        _uiRanking.OnBackActionUI -= BackProcess;
    }

    public static void SetFieldOfView(float fieldOfView)
    {
        if (World.Current.Single<Drawables>().Camera is not { } camera) return;
        if (camera.Object.Get<CameraAspectFit>() is { } fit) fit.ReferenceFieldOfView = fieldOfView;
        else camera.FieldOfView = fieldOfView;
    }

    protected override IEnumerator<Wait> SceneInitRoutine()
    {
        _loadingCallback?.Invoke(0, "Initial ranking scene.");
        yield return Wait.Frame;
        _onInitialDone?.Invoke();
    }

    protected override IEnumerator<Wait> OnSceneStart()
    {
        _uiRanking.Show();
        yield return Wait.Until(() => _uiRanking.IsShowing && !SceneLoader.Instance.IsLoading);
    }

    void ContinueProcess()
    {
        GameCore.CurrentGameMode = GameMode.Rank;
        SceneLoader.Instance.LoadScene(_nextSceneName);
    }

    void BackProcess() => SceneLoader.Instance.LoadScene(_backSceneName);
}
