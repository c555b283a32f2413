using Kelvara.Online;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Manages the fallback scene shown when loading fails. It apologises, gives the player fertilizer and returns to the main menu.</summary>
public sealed class SceneManagerBlackRoom : SceneManagerBase
{
    const float Gift = 500;

    UIBlackRoom _uiBlackRoom = null!;    // Set in OnSceneCreated.

    public string _nextSceneName { get; init; } = GameScenes.MainMenu;

    protected override void OnSceneCreated() => _uiBlackRoom = AddScreen(new UIBlackRoom());

    protected override IEnumerator<Wait> SceneInitRoutine()
    {
        _loadingCallback?.Invoke(0, "Initial black room scene.");
        yield return Wait.Seconds(0.5f);
        _onInitialDone?.Invoke();
    }

    protected override IEnumerator<Wait> OnSceneStart()
    {
        yield return Wait.For(base.OnSceneStart());
        BugGameSessionSender.Instance.SendBugGameSession();
        _uiBlackRoom.Show();
        _uiBlackRoom.OnContinue += ContinueProcess;
        yield return Wait.Frame;
    }

    void ContinueProcess()
    {
        _uiBlackRoom.OnContinue -= ContinueProcess;
        GameCore.CurrencyData.AddFertilizer(new(Gift));
        GameCore.SaveLoadSystem.SaveGame(false);
        SceneLoader.Instance.LoadScene(_nextSceneName);
    }
}
