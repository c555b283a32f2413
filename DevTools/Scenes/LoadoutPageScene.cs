using Kelvara.Core;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>Shows the one-page loadout screen beside the character's model. Confirming opens the difficulty screen.</summary>
public static class LoadoutPageScene
{
    public static void Build(Scene scene)
    {
        var stand = new ShowroomStand { Fit = 2.7f };
        scene.Add(new SceneObject("Stand") { LocalPosition = new(2.2f, 0, 0), LocalRotation = Maths.Turn(180) }).Add(stand);
        scene.Add(new SceneObject("Camera") { LocalPosition = new(0, 1.7f, -7.4f) }).Add(new GameCamera { FieldOfView = 34 });
        scene.Add(new SceneObject("Page") { new LoadoutPageManager { Stand = stand } });
    }
}

sealed class LoadoutPageManager : SceneManagerBase
{
    UICharacterSelection page = null!;    // set when the scene is created

    public required ShowroomStand Stand { get; init; }

    protected override void OnSceneCreated() => page = AddScreen(new UICharacterSelection());

    protected override IEnumerator<Wait> SceneInitRoutine()
    {
        GameCore.CurrentGameMode = GameMode.Casual;
        page.OnSelectedCharacter += model => Stand.Show(model);
        page.OnSubmited += GoOn;
        yield return Wait.For(GameCore.ItemCollector.CoroutineInitialize());
        _onInitialDone?.Invoke();
    }

    protected override IEnumerator<Wait> OnSceneStart()
    {
        yield return Wait.For(base.OnSceneStart());
        page.Show();
    }

    void GoOn()
    {
        page.Hide();
        UICanvasManager.Instance.EnsureUI<UIDifficultySelection>(UIKey.DifficultySelection, screen => screen?.Show());
    }
}
