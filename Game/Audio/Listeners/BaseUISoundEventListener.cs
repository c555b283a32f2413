using Kelvara.Ui;

namespace Kelvara.Audio;

/// <summary>Base of the listeners beside screens and controls. Its own cues are heard only while the screen is fully shown.</summary>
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

        Register();    // not with the first frame: a screen is built switched off, and speaks as soon as it is shown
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

    // ---- for the events of the screen ----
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

/// <summary>The sound of a button that has to be held. It breaks off when the button is let go too early.</summary>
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
    /// <summary>The release that follows breaks nothing off.</summary>
    void Finish(UIButton button) => _eventInstance = null;
}
