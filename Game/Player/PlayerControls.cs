/*
 * Parses an embedded JSON document into input actions and exposes them as typed members. The
 * constructor finds the Gameplay and UI maps, resolves the actions of each by name, then builds
 * one callback registry per map that ties those actions to the methods of a listener interface.
 * Calls on the outer class go to the parsed asset as a whole, while calls on a view reach only its
 * own map or registry. Action names in the code must match those in the JSON, since a missing one
 * makes the constructor throw.
 */
using System.Collections;

namespace Kelvara.Player;

/// <summary>Gives typed access to all input actions and their bindings, which are defined in PlayerControls.json.</summary>
public sealed class PlayerControls : IEnumerable<InputAction>, IDisposable
{
    /// <summary>
    /// The resource is looked up by this exact, case-sensitive name, so the build must embed the
    /// file under it without the usual namespace prefix.
    /// </summary>
    const string Document = "PlayerControls.json";

    /// <summary>
    /// The nested views reach these private registries through their controls parameter, so
    /// listeners added through any reference to a view end up in the same list.
    /// </summary>
    readonly CallbackRegistry<IGameplayActions> gameplayCallbacks;
    readonly CallbackRegistry<IUIActions> uiCallbacks;

    public PlayerControls()
    {
        // A missing resource gives null here, and StreamReader then throws ArgumentNullException,
        // so no half-built object reaches the caller.
        using var stream = typeof(PlayerControls).Assembly.GetManifestResourceStream(Document)!;
        using var reader = new StreamReader(stream);
        asset = InputActions.Parse(reader.ReadToEnd());
        // The views must exist before the registries, whose tables read their actions. Passing
        // this so early works because a view only stores the reference and touches the registry
        // when a callback method is called.
        Gameplay = new(this, asset.FindMap("Gameplay"));
        UI = new(this, asset.FindMap("UI"));

        // Each row pairs an action with the interface method that hears it. The compiler does not
        // check that the table is complete: a new action needs a property, an interface method and
        // a row here, and without the row its method is not called through this registry.
        gameplayCallbacks = new(
            (Gameplay.Move, r => r.OnMove), (Gameplay.ManualFocus, r => r.OnManualFocus), (Gameplay.Dash, r => r.OnDash),
            (Gameplay.UseSkill, r => r.OnUseSkill), (Gameplay.SpeedMultiplier, r => r.OnSpeedMultiplier),
            (Gameplay.AutoUseSkill, r => r.OnAutoUseSkill), (Gameplay.Pause, r => r.OnPause), (Gameplay.Click, r => r.OnClick));
        // Click and Pause exist in both maps as separate actions. A class that implements both
        // listener interfaces with one public OnClick hears both through it, unless it implements
        // them explicitly.
        uiCallbacks = new(
            (UI.Navigate, r => r.OnNavigate), (UI.Submit, r => r.OnSubmit), (UI.Cancel, r => r.OnCancel), (UI.Point, r => r.OnPoint),
            (UI.Click, r => r.OnClick), (UI.ScrollWheel, r => r.OnScrollWheel), (UI.MiddleClick, r => r.OnMiddleClick),
            (UI.RightClick, r => r.OnRightClick), (UI.TrackedDevicePosition, r => r.OnTrackedDevicePosition),
            (UI.TrackedDeviceOrientation, r => r.OnTrackedDeviceOrientation), (UI.Rotate, r => r.OnRotate), (UI.Drag, r => r.OnDrag),
            (UI.FocusLoadoutMenu, r => r.OnFocusLoadoutMenu), (UI.FocusLoadoutElement, r => r.OnFocusLoadoutElement),
            (UI.VerticalScrolling, r => r.OnVerticalScrolling), (UI.Pause, r => r.OnPause), (UI.Reset, r => r.OnReset),
            (UI.Reroll, r => r.OnReroll), (UI.ToggleLockState, r => r.OnToggleLockState), (UI.ToggleStatMenu, r => r.OnToggleStatMenu),
            (UI.Confirm, r => r.OnConfirm));
    }

    public InputActions asset { get; }
    public GameplayActions Gameplay { get; }
    public UIActions UI { get; }

    public IReadOnlyList<ControlScheme> controlSchemes => asset.ControlSchemes;
    public IEnumerable<InputBinding> bindings => asset.Bindings;
    /// <summary>
    /// Searches the scheme list again on each read, so nothing is cached and a wrong name shows up
    /// only when the property is used.
    /// </summary>
    public ControlScheme KeyboardandMouseScheme => Scheme("Keyboard and Mouse");
    public ControlScheme XboxControllerScheme => Scheme("Xbox Controller");
    public ControlScheme PlayStationControllerScheme => Scheme("PlayStation Controller");

    public bool Contains(InputAction action) => asset.Contains(action);
    public InputAction? FindAction(string actionNameOrId, bool throwIfNotFound = false) => asset.FindAction(actionNameOrId, throwIfNotFound);
    public int FindBinding(InputBinding bindingMask, out InputAction? action) => asset.FindBinding(bindingMask, out action);
    /// <summary>
    /// Switches the whole asset, whereas Enable on a view switches one map, for example UI without
    /// Gameplay.
    /// </summary>
    public void Enable() => asset.Enable();
    public void Disable() => asset.Disable();
    public void Dispose() => asset.Disable();
    public IEnumerator<InputAction> GetEnumerator() => asset.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>
    /// The comparison is exact, including case and spaces. First throws InvalidOperationException
    /// when no scheme matches.
    /// </summary>
    ControlScheme Scheme(string name) => controlSchemes.First(s => s.Name == name);

    /// <summary>
    /// Turns a failed lookup into an exception naming the map and the action, so a renamed action
    /// stops construction instead of causing a null reference at a later use.
    /// </summary>
    static InputAction Action(InputMap map, string name) => map.Find(name) ?? throw new KeyNotFoundException($"The map '{map.Name}' has no action '{name}'.");

    /// <summary>The input actions used during gameplay.</summary>
    public sealed class GameplayActions(PlayerControls controls, InputMap map)
    {
        /// <summary>
        /// These initializers run once, when the view is constructed, so the properties keep
        /// returning the same action objects.
        /// </summary>
        public InputAction Move { get; } = Action(map, "Move");
        /// <summary>
        /// The strings follow the document's own spelling, which is not uniform: this one has a
        /// space where "UseSkill" has none. Renaming a property is harmless to the lookup, but
        /// changing its string is not.
        /// </summary>
        public InputAction ManualFocus { get; } = Action(map, "Manual Focus");
        public InputAction Dash { get; } = Action(map, "Dash");
        public InputAction UseSkill { get; } = Action(map, "UseSkill");
        public InputAction SpeedMultiplier { get; } = Action(map, "Speed Multiplier");
        public InputAction AutoUseSkill { get; } = Action(map, "Auto Use Skill");
        public InputAction Pause { get; } = Action(map, "Pause");
        public InputAction Click { get; } = Action(map, "Click");

        public bool enabled => map.Enabled;

        public InputMap Get() => map;
        public void Enable() => map.Enable();
        public void Disable() => map.Disable();
        /// <summary>
        /// Listeners add up here, whereas SetCallbacks replaces those already registered. Null is
        /// ignored.
        /// </summary>
        public void AddCallbacks(IGameplayActions? instance) => controls.gameplayCallbacks.Add(instance);
        public void RemoveCallbacks(IGameplayActions? instance) => controls.gameplayCallbacks.Remove(instance);
        public void SetCallbacks(IGameplayActions? instance) => controls.gameplayCallbacks.Set(instance);
        /// <summary>
        /// Lets a view be passed where an InputMap is expected.
        /// </summary>
        public static implicit operator InputMap(GameplayActions view) => view.Get();
    }

    /// <summary>The input actions used on UI screens.</summary>
    public sealed class UIActions(PlayerControls controls, InputMap map)
    {
        public InputAction Navigate { get; } = Action(map, "Navigate");
        public InputAction Submit { get; } = Action(map, "Submit");
        public InputAction Cancel { get; } = Action(map, "Cancel");
        public InputAction Point { get; } = Action(map, "Point");
        public InputAction Click { get; } = Action(map, "Click");
        public InputAction ScrollWheel { get; } = Action(map, "ScrollWheel");
        public InputAction MiddleClick { get; } = Action(map, "MiddleClick");
        public InputAction RightClick { get; } = Action(map, "RightClick");
        public InputAction TrackedDevicePosition { get; } = Action(map, "TrackedDevicePosition");
        public InputAction TrackedDeviceOrientation { get; } = Action(map, "TrackedDeviceOrientation");
        public InputAction Rotate { get; } = Action(map, "Rotate");
        public InputAction Drag { get; } = Action(map, "Drag");
        /// <summary>
        /// From here on, several names contain spaces, unlike "ScrollWheel" or
        /// "TrackedDevicePosition" above.
        /// </summary>
        public InputAction FocusLoadoutMenu { get; } = Action(map, "Focus Loadout Menu");
        public InputAction FocusLoadoutElement { get; } = Action(map, "Focus Loadout Element");
        public InputAction VerticalScrolling { get; } = Action(map, "Vertical Scrolling");
        public InputAction Pause { get; } = Action(map, "Pause");
        public InputAction Reset { get; } = Action(map, "Reset");
        public InputAction Reroll { get; } = Action(map, "Reroll");
        public InputAction ToggleLockState { get; } = Action(map, "Toggle Lock State");
        public InputAction ToggleStatMenu { get; } = Action(map, "Toggle Stat Menu");
        public InputAction Confirm { get; } = Action(map, "Confirm");

        public bool enabled => map.Enabled;

        public InputMap Get() => map;
        public void Enable() => map.Enable();
        public void Disable() => map.Disable();
        public void AddCallbacks(IUIActions? instance) => controls.uiCallbacks.Add(instance);
        public void RemoveCallbacks(IUIActions? instance) => controls.uiCallbacks.Remove(instance);
        /// <summary>
        /// Passing null leaves the UI map without registered listeners, because the old ones are
        /// removed and nothing is added.
        /// </summary>
        public void SetCallbacks(IUIActions? instance) => controls.uiCallbacks.Set(instance);
        public static implicit operator InputMap(UIActions view) => view.Get();
    }

    /// <summary>Receives all phases of every gameplay action.</summary>
    public interface IGameplayActions
    {
        /// <summary>
        /// Runs for Started, Performed and Canceled alike, so an implementation that wants to act
        /// once per press must tell the phases apart itself.
        /// </summary>
        void OnMove(InputContext context);
        void OnManualFocus(InputContext context);
        void OnDash(InputContext context);
        void OnUseSkill(InputContext context);
        void OnSpeedMultiplier(InputContext context);
        void OnAutoUseSkill(InputContext context);
        void OnPause(InputContext context);
        void OnClick(InputContext context);
    }

    /// <summary>Receives all phases of every UI action.</summary>
    public interface IUIActions
    {
        void OnNavigate(InputContext context);
        void OnSubmit(InputContext context);
        void OnCancel(InputContext context);
        void OnPoint(InputContext context);
        void OnClick(InputContext context);
        void OnScrollWheel(InputContext context);
        void OnMiddleClick(InputContext context);
        void OnRightClick(InputContext context);
        void OnTrackedDevicePosition(InputContext context);
        void OnTrackedDeviceOrientation(InputContext context);
        void OnRotate(InputContext context);
        void OnDrag(InputContext context);
        void OnFocusLoadoutMenu(InputContext context);
        void OnFocusLoadoutElement(InputContext context);
        void OnVerticalScrolling(InputContext context);
        void OnPause(InputContext context);
        void OnReset(InputContext context);
        void OnReroll(InputContext context);
        void OnToggleLockState(InputContext context);
        void OnToggleStatMenu(InputContext context);
        void OnConfirm(InputContext context);
    }

    /// <summary>Subscribes and unsubscribes listener objects to all actions of one input map.</summary>
    sealed class CallbackRegistry<T>(params (InputAction Action, Func<T, Action<InputContext>> Receiver)[] table) where T : class
    {
        /// <summary>
        /// Holds exactly the listeners whose handlers this registry has hooked up. Add and Remove
        /// change the list and the events together.
        /// </summary>
        readonly List<T> registered = [];

        public void Add(T? instance)
        {
            // A second Add of the same listener would subscribe it twice, and each input would
            // then reach it twice.
            if (instance == null || registered.Contains(instance)) return;
            registered.Add(instance);
            foreach (var (action, receiver) in table)
            {
                // One delegate serves all three events. With the 8 gameplay rows, a listener gets
                // 24 subscriptions.
                var hear = receiver(instance);
                action.Started += hear;
                action.Performed += hear;
                action.Canceled += hear;
            }
        }

        public void Remove(T? instance)
        {
            // List.Remove returns false for a listener that is not registered, which ends the call
            // before any event is touched.
            if (instance == null || !registered.Remove(instance)) return;
            foreach (var (action, receiver) in table)
            {
                // This is a new delegate object, yet it equals the one from Add because target and
                // method are the same, and -= compares by equality. A receiver that returned a
                // capturing lambda would break this.
                var hear = receiver(instance);
                action.Started -= hear;
                action.Performed -= hear;
                action.Canceled -= hear;
            }
        }

        public void Set(T? instance)
        {
            // Remove shrinks the list, so the loop walks a copy; changing the list during its own
            // enumeration would throw. A listener that is already registered is removed and added
            // again.
            foreach (var old in registered.ToArray()) Remove(old);
            Add(instance);
        }
    }
}
