using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Online;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>The status line of the game service: it greets the player who is signed in, or says what went wrong.</summary>
public sealed class UIGameService : UIBehaviourCanvasGroup
{
    readonly Text userStatusText = Value(Style.Body).Aligned(TextAlign.Right);
    bool isGreeting;

    public UIGameService() => Add(userStatusText.Stretch());

    public bool displayUsernameInMainMenu { get; init; } = true;

    static string? DisplayName => GameServiceManager.hasInstance ? GameServiceManager.Instance.GetUserDisplayName() : null;

    protected override void OnEnable()
    {
        base.OnEnable();
        ActionManager.OnGameServiceSuccess += ShowOnlineStatus;
        ActionManager.OnGameServiceFailed += ShowFailure;
        Locales.OnChanged += Translate;
        Translate();
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (string.IsNullOrEmpty(DisplayName)) userStatusText.Visible = false;
        else ShowOnlineStatus();
    }

    protected override void OnDisable()
    {
        ActionManager.OnGameServiceSuccess -= ShowOnlineStatus;
        ActionManager.OnGameServiceFailed -= ShowFailure;
        Locales.OnChanged -= Translate;
        base.OnDisable();
    }

    void ShowOnlineStatus()
    {
        isGreeting = true;
        string name = (DisplayName ?? "").Replace("<", "");    // a name must not be read as a tag
        if (name == GameData.DefaultPlayerName) name = LocalizeManager.Get("general.defaultPlayerName");
        SetStatus(LocalizeManager.Get("service.welcome").Replace("<name>", name));
    }

    void ShowFailure(string message)
    {
        isGreeting = false;
        SetStatus(message);
    }

    void Translate()
    {
        if (isGreeting) ShowOnlineStatus();
    }

    void SetStatus(string text)
    {
        userStatusText.Visible = displayUsernameInMainMenu;
        userStatusText.Value = text;
    }
}
