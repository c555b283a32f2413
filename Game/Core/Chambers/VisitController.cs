using Kelvara.Persistence;
using Kelvara.Player;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>A chamber without a fight: one screen opens, and the chamber ends when the player leaves it.</summary>
public abstract class VisitController : Component, IChamberController
{
    SceneManagerGameplay? _gameplaySceneManager;
    PlayerCharacter? _player;
    bool _isInGameplay;

    public SceneObject? _playerSpawnPoint { get; init; }
    public bool IsInGameplay => _isInGameplay;
    public abstract MapType MapType { get; }
    public SceneObject PlayerSpawnPoint => _playerSpawnPoint ?? Object;
    public event IChamberController.EndChamberAction? OnEndChamber;

    protected abstract UIKey ScreenKey { get; }
    protected UIBehaviourCanvasGroup? Screen { get; private set; }

    protected abstract void ListenToLeave(UIBehaviourCanvasGroup screen, bool on);

    public IEnumerator<Wait> InitializeChamber(GameplayDataConfigSO gameplayData, Action<float, string>? loading)
    {
        var run = GameCore.RunProgressionData!;
        _gameplaySceneManager = GameCore.GameplaySceneManager!;
        // ORDER: the generator's state is stored before the save, so that a resumed visit deals the same cards.
        bool isResumed = GameCore.CurrentGameState == GameState.Loading;
        if (isResumed) run.StateBeforeStartChamber.Restore();
        run.StateBeforeStartChamber = GeneratorState.Current;
        if (isResumed) GameCore.CurrentGameState = GameState.Playing;
        else _gameplaySceneManager.SaveRunProgression(RunProgression.ChamberState.PreState);
        _isInGameplay = true;
        GameCore.PlayerData.CheckItemEffects();
        _gameplaySceneManager.GameplayStage = GameplayStage.START_GAME;
        yield return Wait.For(UICanvasManager.Instance.GetOrLoadUI(ScreenKey, screen => Screen = screen));
        if (Screen != null)
        {
            ListenToLeave(Screen, on: true);
            Screen.Show();
        }

        run.AddInGameAction(GameCore.CurrentFloor, new(InGameAction.StartChamber));
        ActionManager.OnStartChamber?.Invoke();
        loading?.Invoke(0.5f, "Spawn and setup player.");
        yield return Wait.For(_gameplaySceneManager.SpawnPlayer(PlayerSpawnPoint.Position, startAttack: true));
        _player = _gameplaySceneManager.Player!;
        _player.isDie = false;
        if (_player.WieldingWeapons is { } weapon) weapon.isAttacking = false;
    }

    public void StartPreState()
    {
        if (Screen == null) EndChamber(isFailed: false);    // The screen failed to load, so skip the chamber.
    }

    public void StartMainState() => StartPreState();
    public void StartPostState() => StartPreState();

    /// <summary>Gives up a ranked run from this chamber. Returns false if that is not possible now.</summary>
    public bool TryGiveUp()
    {
        if (GameCore.CurrentGameMode != GameMode.Rank || !_isInGameplay || Screen.Alive() is not { IsShowing: true }) return false;
        GameCore.PlayerData.ResultGameData.PlayerDead = true;
        CloseChamber();
        EndChamber(isFailed: true);
        return true;
    }

    protected void CloseChamber(Action? onHidden = null)
    {
        _gameplaySceneManager!.DisablePlayer();
        if (Screen.IsAlive()) Screen!.Hide(onHidden);
        else onHidden?.Invoke();
    }

    protected void EndChamber(bool isFailed)
    {
        if (!_isInGameplay) return;
        if (Screen.IsAlive()) ListenToLeave(Screen!, on: false);
        GameCore.RunProgressionData!.AddInGameAction(GameCore.CurrentFloor, new(InGameAction.EndChamber));
        SafeExecution.SafeInvoke(ActionManager.OnEndChamber);
        OnEndChamber?.Invoke(new()
        {
            CanGoNextSequence = !isFailed && GameCore.MaxFloor != GameCore.CurrentFloor,
            IsFailed = isFailed,
            ShowBlackFadeBeforeResult = isFailed,
        });
        _isInGameplay = false;
        GameCore.PlayerData.CheckItemEffects();
    }
}

/// <summary>Runs the blacksmith's chamber, where the player buys weapon augments with coins.</summary>
public sealed class BlacksmithController : VisitController
{
    public override MapType MapType => MapType.Blacksmith;
    protected override UIKey ScreenKey => UIKey.Blacksmith;

    protected override void ListenToLeave(UIBehaviourCanvasGroup screen, bool on)
    {
        var smith = (UIBlacksmith)screen;
        if (on) smith.OnClickedContinue += SubmitSkipProcess;
        else smith.OnClickedContinue -= SubmitSkipProcess;
    }

    void SubmitSkipProcess()
    {
        CloseChamber();
        EndChamber(isFailed: false);
    }
}

/// <summary>Runs the prophet's chamber, where the player hears a story and claims a reward.</summary>
public sealed class ProphetController : VisitController
{
    public override MapType MapType => MapType.Prophet;
    protected override UIKey ScreenKey => UIKey.Prophet;

    protected override void ListenToLeave(UIBehaviourCanvasGroup screen, bool on)
    {
        var prophet = (UIProphet)screen;
        if (on) prophet.OnClickClaimRewardButton += ProphetRewardProcess;
        else prophet.OnClickClaimRewardButton -= ProphetRewardProcess;
    }

    void ProphetRewardProcess() => CloseChamber(() => EndChamber(isFailed: false));
}
