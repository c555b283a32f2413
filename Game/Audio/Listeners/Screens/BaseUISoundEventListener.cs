using Kelvara.Ui;

namespace Kelvara.Audio;

/// <summary>The base of the sound listeners on screens and controls. Its standard sounds play only while the screen is fully shown.</summary>
public abstract class BaseUISoundEventListener : BaseSoundEventListener
{
    UIBehaviourCanvasGroup? screen;
    bool _isUILoaded = true;

    protected static MusicEmitterManager Music => SoundManager.GetLevelMusicManager();

    protected override void OnCreate()
    {
        screen = Object.Get<UIBehaviourCanvasGroup>();
        if (screen != null)
        {
            _isUILoaded = false;
            screen.OnShow += OnShow;
            screen.OnHide += OnHide;
        }

        Register();    // not in OnStart: a screen raises events as soon as it is shown, before its first frame
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (screen == null) return;
        _isUILoaded = false;
        screen.OnShow -= OnShow;
        screen.OnHide -= OnHide;
    }

    public void OnShow() => _isUILoaded = true;
    public void OnHide() => _isUILoaded = false;
    public bool IsUILoaded() => _isUILoaded;

    // ---- handlers for the screen's events ----
    protected virtual void OnButtonClickEvent() => PlayWhileShown(Sounds.UI_CLICK);
    protected virtual void OnToggleEvent(bool on) => PlayWhileShown(Sounds.UI_CLICK);
    protected virtual void OnBackEvent() => PlayWhileShown(Sounds.UI_CLICK_SHORT_BACK_CLOSE);
    protected virtual void OnSliderEvent(float value) => PlayWhileShown(Sounds.UI_SLIDE);
    protected virtual void OnUISlideEvent() => PlayWhileShown(Sounds.UI_SLIDE);

    protected T Screen<T>() where T : Component => Object.Require<T>();

    void PlayWhileShown(EventReference sound)
    {
        if (_isUILoaded) SoundManager.PlaySound(sound);
    }
}

/// <summary>Plays a sound while a hold button is held, and stops it if the button is released too early.</summary>
sealed class HoldSound(EventReference sound)
{
    SoundInstance? _eventInstance;

    public void Listen(UIButton button, bool on)
    {
        button.OnButtonHoldStart -= Start;
        button.OnButtonHoldCancel -= Break;
        button.OnButtonSubmit -= Finish;
        if (!on) return;
        button.OnButtonHoldStart += Start;
        button.OnButtonHoldCancel += Break;
        button.OnButtonSubmit += Finish;
    }

    void Start(UIButton button) => _eventInstance = SoundManager.PlayInstance(sound);
    void Break(UIButton button) => _eventInstance?.Stop(fadeOut: false);
    /// <summary>Forgets the sound after a completed hold, so that the release does not stop it.</summary>
    void Finish(UIButton button) => _eventInstance = null;
}
