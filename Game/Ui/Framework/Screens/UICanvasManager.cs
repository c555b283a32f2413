using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>A screen that exists from the start of the program and is never released.</summary>
public readonly record struct DirectUIEntry(UIKey Key, Element UIInstance, int SortOrder);

/// <summary>Manages all screens: builds them on demand, and finds, hides and
/// releases them by key. It also owns the services that screens share.</summary>
public sealed class UICanvasManager(UiCanvas canvas, UIAssetRegistrySO? _uiRegistry, params DirectUIEntry[] _directUIs) : MonoSingleton<UICanvasManager>
{
    readonly Dictionary<UIKey, UIBehaviourCanvasGroup> _uiInstances = [];
    readonly HashSet<UIKey> _uiHandles = [];    // the screens that were built from the registry
    readonly Dictionary<UIKey, Action<UIBehaviourCanvasGroup?>?> pending = [];
    readonly List<UIBehaviourCanvasGroup> sceneScreens = [];
    Tween? _shakeTween;

    public UiCanvas Canvas => canvas;
    /// <summary>The parent of all screens. Shaking the whole UI moves this element.</summary>
    public Element RectMainUiGroup { get; } = new Element().Stretch();
    /// <summary>An invisible control in the centre that is selected when a screen has nothing else to select. Submitting it does nothing.</summary>
    public Selectable DefaultSelectable { get; } = new Selectable { IsTarget = false }.Size(1, 1);
    public UIClickFeedbackManager ClickFeedbackManager { get; } = new();
    public UITextStylist TextStylist { get; } = new();
    public UIPoolingManager PoolingManager { get; } = new();
    public UIPopupMessage UIPopupMessage { get; } = new();
    public UINotices Notices { get; } = new();

    public static event Action<Resolution>? OnResolutionChanged;

    /// <summary>Builds the canvas and its managers, to be added to the first scene. The window sets its size.</summary>
    public static UiCanvas Build(UIAssetRegistrySO? registry, params DirectUIEntry[] directUIs)
    {
        var canvas = new UiCanvas(1920, 1080);
        canvas.Object.Add(new LocalizeManager(GameDataCenter.Assets.Get<FontDataSO>("default")));
        canvas.Object.Add(new UICanvasManager(canvas, registry, directUIs));
        return canvas;
    }

    protected override void OnRegister()
    {
        canvas.Add(DefaultSelectable, RectMainUiGroup, PoolingManager.Hidden(), Notices, UIPopupMessage, ClickFeedbackManager.ClickParticleSystem);
        canvas.Object.Add(ClickFeedbackManager);
        canvas.Object.Add(TextStylist);
        canvas.Events.TakesPointer = InputGate.IsOpenFor;
        foreach (var (key, instance, _) in _directUIs)
        {
            if (key == UIKey.None) continue;
            if ((instance as UIBehaviourCanvasGroup ?? instance.Object.Get<UIBehaviourCanvasGroup>()) is not { } panel)
            {
                Log.Error($"Direct UI for Key {key} has no UIBehaviourCanvasGroup component.");
                continue;
            }

            _uiInstances[key] = panel;
            RectMainUiGroup.Add(panel);
        }
    }

    // ---- getting screens ----
    /// <summary>Returns the screen if it already exists, else null. Never builds one.</summary>
    public T? GetUI<T>(UIKey key) where T : class => _uiInstances.GetValueOrDefault(key).Alive() as T;

    /// <summary>Passes the screen to the callback, building it first if needed. The callback gets null if that fails.</summary>
    public void EnsureUI<T>(UIKey key, Action<T?>? onReady = null) where T : class
    {
        if (GetUI<T>(key) is { } ui) onReady?.Invoke(ui);
        else Run(GetOrLoadUI(key, panel => onReady?.Invoke(panel as T)));
    }

    public IEnumerator<Wait> GetOrLoadUI(UIKey key, Action<UIBehaviourCanvasGroup?>? onDone = null)
    {
        if (GetUI<UIBehaviourCanvasGroup>(key) is { } known)
        {
            onDone?.Invoke(known);
            yield break;
        }

        if (pending.ContainsKey(key))
        {
            pending[key] += onDone;
        }
        else if (Find(key) is { } entry)
        {
            pending[key] = onDone;
            Run(LoadNextFrame(entry));    // runs on the manager, because the first caller may be destroyed while others wait
        }
        else
        {
            onDone?.Invoke(null);
            yield break;
        }

        yield return Wait.Until(() => !pending.ContainsKey(key));
    }

    /// <summary>Builds the screen in the next frame, so that preloading a whole group does not stall one frame.</summary>
    IEnumerator<Wait> LoadNextFrame(UIEntry entry)
    {
        yield return Wait.Frame;
        if (Load(entry) is { } panel) panel.Hide(() => Finish(entry.Key, panel));
        else Finish(entry.Key, null);
    }

    /// <summary>Adds a screen that belongs to one scene, behind all other screens. It is hidden with them, but the caller must destroy it.</summary>
    public void AddSceneScreen(UIBehaviourCanvasGroup screen)
    {
        sceneScreens.RemoveAll(s => !s.IsAlive());
        sceneScreens.Add(screen);
        screen.Stretch().StartHidden();
        RectMainUiGroup.Add(screen);
        screen.Object.SiblingIndex = 0;
    }

    UIEntry? Find(UIKey key)
    {
        if (_uiRegistry == null) Log.Error("UI Registry is null in UICanvasManager");
        else if (_uiRegistry.GetReference(key) is { } entry) return entry;
        else Log.Error($"UI Key {key} not found in UI Registry");
        return null;
    }

    UIBehaviourCanvasGroup? Load(UIEntry entry)
    {
        try
        {
            var panel = entry.Template();
            if (panel is { FitX: true, FitY: true }) panel.Stretch();
            panel.StartHidden();
            RectMainUiGroup.Add(panel);
            _uiInstances[entry.Key] = panel;
            _uiHandles.Add(entry.Key);
            SortUIElements();
            return panel;
        }
        catch (Exception e)
        {
            Log.Error($"[UICanvasManager] The screen {entry.Key} failed to load: {e}");
            return null;
        }
    }

    void Finish(UIKey key, UIBehaviourCanvasGroup? panel)
    {
        pending.Remove(key, out var waiting);
        waiting?.Invoke(panel);
    }

    /// <summary>Builds a whole group ahead of its use, in the order of the registry.</summary>
    public IEnumerator<Wait> PreloadRequiredUIs(UIPreloadGroup group)
    {
        if (_uiRegistry == null) yield break;
        foreach (var entry in _uiRegistry.GetAllEntries())
            if (entry.PreloadGroup == group) yield return Wait.For(GetOrLoadUI(entry.Key));
    }

    // ---- releasing screens ----
    public void ReleaseUI(UIKey key)
    {
        if (!_uiHandles.Contains(key) || !_uiInstances.Remove(key, out var panel)) return;
        _uiHandles.Remove(key);
        if (!panel.IsAlive()) return;
        if (panel.Object.ActiveInHierarchy) panel.Hide(Destroy);
        else Destroy();

        void Destroy()
        {
            PoolingManager.TakeBackFrom(panel);
            panel.Object.Destroy();
        }
    }

    public void ReleaseUIs(IEnumerable<UIKey> keys)
    {
        foreach (var key in keys) ReleaseUI(key);
    }

    /// <summary>Hides all screens except the run's header and, during a load, the loading screen. Finishes at the end of a frame.</summary>
    public IEnumerator<Wait> HideAllRoutine()
    {
        var hiding = new List<UIBehaviourCanvasGroup>();
        foreach (var (key, panel) in _uiInstances)
        {
            bool stays = key == UIKey.GameplayInfo || key == UIKey.SceneLoading && SceneLoader.hasInstance && SceneLoader.Instance.IsLoading;
            if (!stays && panel.IsAlive() && panel.Object.ActiveInHierarchy) hiding.Add(panel);
        }

        hiding.AddRange(sceneScreens.Where(screen => screen.IsAlive() && screen.Object.ActiveInHierarchy));

        var done = new HashSet<UIBehaviourCanvasGroup>();
        foreach (var panel in hiding) panel.Hide(() => done.Add(panel));
        // An interrupted hide never calls back, so a panel that is shown again, deactivated or destroyed also counts as done.
        yield return Wait.Until(() => hiding.TrueForAll(p => done.Contains(p) || !p.IsAlive() || p.IsShowing || !p.Object.ActiveInHierarchy));
        yield return Wait.EndOfFrame;
    }

    // ---- the rest of the UI ----
    /// <summary>Begins to listen to clicks and applies the saved settings.</summary>
    public void Activate()
    {
        ClickFeedbackManager.RegisterEvents();
        if (GetUI<UIOptionMenu>(UIKey.OptionMenu) is not { } options) return;
        options.uiAudio.LoadAudioSettingsFromSave();
        options.uiSettings.LoadSave();
    }

    public void Deactivate() => ClickFeedbackManager.UnregisterEvent();

    public static void SetResolution(Resolution resolution) => OnResolutionChanged?.Invoke(resolution);

    /// <summary>Shakes all screens at once.</summary>
    public void Shake(float duration, float strength, int vibrato, float randomness, bool snapping, bool fadeOut, ShakeMode randomnessMode, Ease ease)
    {
        _shakeTween?.Stop();
        _shakeTween = RectMainUiGroup.Shake(new(duration, strength, vibrato, randomness, snapping, fadeOut, randomnessMode)).Ease(ease);
    }

    void SortUIElements()
    {
        foreach (var (_, panel) in _uiInstances.OrderBy(i => SortOrderOf(i.Key)).ToList()) if (panel.IsAlive()) panel.Object.SiblingIndex = int.MaxValue;
    }

    /// <summary>Whether the element belongs to a screen behind the given one. The screens of a scene lie behind all others.</summary>
    public bool LiesBelow(Element element, UIKey key)
    {
        var screen = element;
        while (screen != null && screen.Parent != RectMainUiGroup) screen = screen.Parent;
        if (screen == null) return false;

        foreach (var (ownKey, panel) in _uiInstances)
        {
            if (panel == screen) return SortOrderOf(ownKey) < SortOrderOf(key);
        }

        return true;
    }

    /// <summary>Stops drawing the screens behind the pause menu, or draws them again, so that they do not shine through it.</summary>
    public void DrawBehindPauseMenu(bool isDrawn)
    {
        foreach (var panel in _uiInstances.Values.Concat(sceneScreens))
        {
            if (panel.IsAlive() && panel.IsShowing && LiesBelow(panel, UIKey.PauseMenu)) panel.Rendered = isDrawn;
        }
    }

    int SortOrderOf(UIKey key)
    {
        foreach (var direct in _directUIs) if (direct.Key == key) return direct.SortOrder;
        return _uiRegistry?.GetReference(key)?.SortOrder ?? 0;
    }
}
