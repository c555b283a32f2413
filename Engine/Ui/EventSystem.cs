namespace Kelvara.Engine.Ui;

/// <summary>Turns UI input into events for elements: first pointer events, then submit and selection navigation.</summary>
public sealed class EventSystem(UiCanvas canvas)
{
    const float FirstRepeat = 0.5f, Repeat = 0.12f, DragDistance = 10, DoubleClick = 0.3f, FingerRadius = 18;

    static readonly Vector2[] fingerEdges = [new(0, FingerRadius), new(0, -FingerRadius), new(FingerRadius, 0), new(-FingerRadius, 0)];

    readonly UiEvent shared = new();
    readonly List<SceneObject> hovered = [], now = [];
    SceneObject? pressed, dragged;
    Vector2 pressedAt, last;
    bool withPointer = true, ignoresHeldWay, ignoresSecondClick, isQuestion;
    float repeatIn, sincePress;
    double ignoringUntil;
    Selectable? lastPressed;

    public UiInput Input { get; } = new();
    public Element? Selected { get; private set; }
    /// <summary>The element to which keyboard and gamepad navigation is limited, usually the focused screen. Null disables navigation.</summary>
    public Element? Scope { get; private set; }
    /// <summary>The control that navigation selects first. If it is null, the one nearest to the canvas centre is used.</summary>
    public Selectable? First { get; private set; }
    /// <summary>The topmost target under the pointer.</summary>
    public Element? Under { get; private set; }
    /// <summary>The control on which the pointer is being held down, if it is still there.</summary>
    public Selectable? Held => Input.IsHeld && lastPressed is { Object.ActiveInHierarchy: true } ? lastPressed : null;
    /// <summary>An optional filter. Elements for which it returns false get no pointer events but still block those behind them.</summary>
    public Predicate<Element>? TakesPointer { get; set; }

    /// <summary>An event with the current pointer state, for code that triggers a button itself.</summary>
    public UiEvent Current
    {
        get
        {
            shared.At = Input.Pointer;
            shared.Target = Under;
            return shared;
        }
    }

    /// <summary>Limits navigation to a subtree. When the scope changes, pending submit and navigation input is discarded.</summary>
    public void Focus(Element? scope, Selectable? first = null)
    {
        if (scope != Scope) Forget();
        Scope = scope;
        First = first;
    }

    /// <summary>Ignores clicks, submits and navigation for some real seconds from now on, and a direction that is already held until it is let go.</summary>
    /// <param name="isQuestion">True if each new press of a direction counts at once, so that a quick "no" never becomes a "yes".</param>
    public void IgnorePresses(float seconds, bool isQuestion = false)
    {
        Forget();
        ignoringUntil = canvas.World.Time.RealNow + seconds;
        this.isQuestion = isQuestion;
    }

    /// <summary>Ignores the second click of a double click. Call it when the first one turns a page on which the same button leads on.</summary>
    public void IgnoreSecondClick() => ignoresSecondClick = true;

    /// <summary>True while presses are ignored. Code that listens to other keys asks it.</summary>
    public bool IgnoresPresses => canvas.World.Time.RealNow < ignoringUntil;

    /// <summary>Returns true if the element is inside the current <see cref="Scope"/>.</summary>
    public bool IsInScope(Element? e) => e != null && Scope != null && Within(e.Object, Scope.Object);

    // ---- selection ----
    public void Select(Element? e)
    {
        if (e == Selected) return;
        var old = Selected;
        Selected = e;
        if (old.IsAlive()) Call<IDeselect>(old.Object, static (h, _) => h.OnDeselect());
        if (e == null || Selected != e) return;
        Call<ISelect>(e.Object, static (h, _) => h.OnSelect());
        for (var p = e.Parent; p != null; p = p.Parent) if (p is ScrollView { FollowsSelection: true } view) view.Reveal(e);
    }

    /// <summary>Submits the selected element, as the submit key does. If nothing
    /// in the scope is selected, it selects <see cref="First"/> instead.</summary>
    public void Submit()
    {
        if (Selected is { } s && IsInScope(s)) Call<ISubmit>(s.Object, static (h, _) => h.OnSubmit());
        else if (IsFirstReady) Select(First);
    }

    bool IsFirstReady => First is { State: not UiState.Disabled, Object.ActiveInHierarchy: true };

    /// <summary>Receives the input actions "Navigate", "Arrows" and "Submit". UI
    /// navigation therefore works only while their maps are enabled.</summary>
    internal void Hear(InputAction action, InputContext context)
    {
        if (action.Name == "Submit") Input.Submit();
        if (action.Name is not ("Navigate" or "Arrows") || context.Device is not { } device) return;

        bool isDown = device.IsDown(context.Control);
        if (device.Layout == DeviceLayout.Keyboard) NavigateByKey(context, isDown, scrollsText: action.Name == "Arrows");
        else NavigateByPad(context, isDown);
    }

    /// <summary>Each key counts once, when it is pressed, whatever other keys are held. The last one repeats until it is let go.</summary>
    void NavigateByKey(in InputContext context, bool isDown, bool scrollsText)
    {
        var way = UiInput.SnapToAxis(context.Value - context.Before);
        if (isDown && !(scrollsText && HasTextToScroll(way.Y))) Input.MoveSelection(way);
        else if (!isDown && way == -Input.Way) Input.MoveSelection(default);
    }

    void NavigateByPad(in InputContext context, bool isDown)
    {
        if (context.Before == default) ignoresHeldWay = false;
        if (ignoresHeldWay) return;
        if (isDown || context.Value == default) Input.Navigate(context.Value);    // Between the two, a stick that is let go can swerve.
    }

    /// <summary>Discards pending submits and navigation. A direction that is being held counts again only after it was let go.</summary>
    void Forget()
    {
        Input.Forget();
        ignoresHeldWay = true;
    }

    /// <summary>Returns true while a long text can still scroll in this direction. At its end the arrow keys navigate again.</summary>
    bool HasTextToScroll(float up) => up != 0 && Scope.IsAlive() && Scope.Object.GetInChildren<ScrollView>(includeInactive: false)
        .Any(view => view.IsLongText && (up > 0 ? view.Position < 0.99f : view.Position > 0.01f));

    // ---- each frame ----
    internal void Step(float realDelta)
    {
        canvas.Settle();
        sincePress += realDelta;
        try
        {
            StepPointer();
            if (Selected is { } s && !(s.IsAlive() && s.Object.ActiveInHierarchy)) Select(null);
            if ((IgnoresPresses && !isQuestion) || !(Scope.IsAlive() && Scope.Object.ActiveInHierarchy)) Forget();
            else if (Selected is InputField { IsEditing: true } field) StepTextEditing(Scope, field);
            else StepNavigation(Scope, realDelta);
        }
        // An exception in a handler skips the rest of this frame's events.
        catch (Exception e) when (canvas.World.OnError is { } report) { report(this, e); }
        finally { Input.EndFrame(); }
    }

    void StepPointer()
    {
        var at = Input.Pointer;
        shared.At = at;
        shared.Moved = at - last;
        shared.Wheel = Input.Wheel;
        last = at;
        // A click counts even if the mouse has rested since the last key, so that the cursor is still hidden.
        Under = Input.UsesPointer || Input.Pressed || Input.IsHeld || Input.Released ? TargetAt(at) : null;
        if (withPointer != Input.UsesPointer)
        {
            withPointer = Input.UsesPointer;
            (Selected as Selectable)?.RefreshState();
        }
        Hover();
        if (Input.Pressed && !IgnoresPresses) Press(at);
        if (pressed is { } p && Input.IsHeld) Drag(p, at);
        if (Input.Released) Release();
        if (Input.Wheel != default) Bubble<IScroll>(Under, static (h, e) => h.OnScroll(e));
    }

    /// <summary>Returns the element that a press at this point reaches, or null if there is none or it takes no pointer.</summary>
    public Element? TargetAt(Vector2 at) => Hit(at) is { } hit && TakesPointer?.Invoke(hit) != false ? hit : null;

    /// <summary>Returns the control that a press at this point reaches, or null if there is none.</summary>
    internal Selectable? ControlAt(Vector2 at) => TargetAt(at)?.Object.GetInParents<Selectable>();

    /// <summary>Returns the topmost target at a point. A finger is wider, so it also reaches a small control beside it.</summary>
    Element? Hit(Vector2 at)
    {
        var hit = canvas.Hit(at);
        if (Input.Finger == null || IsControl(hit)) return hit;
        foreach (var edge in fingerEdges) if (canvas.Hit(at + edge) is { } beside && IsControl(beside)) return beside;
        return hit;

        static bool IsControl(Element? e) => e?.Object.GetInParents<Selectable>() != null;
    }

    void Hover()
    {
        now.Clear();
        for (var o = Under?.Object; o != null; o = o.Parent) now.Add(o);
        for (int i = 0; i < hovered.Count; i++) if (!now.Contains(hovered[i])) Call<IPointerExit>(hovered[i], static (h, e) => h.OnPointerExit(e));
        for (int i = 0; i < now.Count; i++) if (!hovered.Contains(now[i])) Call<IPointerEnter>(now[i], static (h, e) => h.OnPointerEnter(e));
        hovered.Clear();
        hovered.AddRange(now);
    }

    void Press(Vector2 at)
    {
        var selectable = Under?.Object.GetInParents<Selectable>();
        // Ignore the second click of a double click if the first one opened something else under the pointer.
        bool isSecondClick = lastPressed != null && sincePress < DoubleClick && Vector2.Distance(at, pressedAt) < DragDistance;
        if (isSecondClick && (selectable != lastPressed || ignoresSecondClick)) return;
        ignoresSecondClick = false;
        lastPressed = selectable;
        pressedAt = at;
        sincePress = 0;
        // Set before selecting, so that the control goes straight to its pressed state. The scrollbar in a dropdown's list takes the press for itself.
        if (selectable != null && selectable.Object == FindHandler<IPointerDown>(Under)) selectable.IsHeld = true;
        Select(selectable);
        pressed = Bubble<IPointerDown>(Under, static (h, e) => h.OnPointerDown(e)) ?? Under?.Object;
    }

    void Drag(SceneObject p, Vector2 at)
    {
        if (dragged == null && Vector2.Distance(at, pressedAt) > DragDistance)
            dragged = Bubble<IDrag>(p.Placed as Element, static (h, e) => h.OnBeginDrag(e));
        if (dragged != null && shared.Moved != default) Call<IDrag>(dragged, static (h, e) => h.OnDrag(e));
    }

    void Release()
    {
        var p = pressed;
        var d = dragged;
        pressed = null;
        dragged = null;
        shared.IsClickCancelled = d != null || Input.Cancelled || (p?.Placed is Element element && TakesPointer?.Invoke(element) == false);
        if (p != null) Call<IPointerUp>(p, static (h, e) => h.OnPointerUp(e));
        shared.IsClickCancelled = false;
        if (d != null)
        {
            Call<IDrag>(d, static (h, e) => h.OnEndDrag(e));
            return;
        }
        if (Input.Cancelled) return;
        for (var o = Under?.Object; o != null; o = o.Parent)
        {
            if (Handles<IPointerClick>(o))
            {
                if (Within(p, o)) Call<IPointerClick>(o, static (h, e) => h.OnPointerClick(e));
                return;
            }
        }
    }

    /// <summary>Sends typing to the field that is being edited. The up and down arrows and the gamepad move the selection out of it.</summary>
    void StepTextEditing(Element scope, InputField field)
    {
        field.Write(Input);
        bool isPressed = Input.Presses.TryDequeue(out var way);
        if (!field.IsEditing || Input.Composing.Length > 0) return;

        if (isPressed && way == default) field.EndEdit(keep: true);
        else if (Input.Edits.Contains(EditKey.Up)) Move(scope, Vector2.UnitY);
        else if (Input.Edits.Contains(EditKey.Down)) Move(scope, -Vector2.UnitY);
        else if (isPressed) Move(scope, way);
        repeatIn = FirstRepeat;
    }

    /// <summary>Processes the pressed keys up to the first submit. The others wait for the next frame, because it may open another screen.</summary>
    void StepNavigation(Element scope, float realDelta)
    {
        bool isPressed = false;
        while (Input.Presses.TryDequeue(out var way))
        {
            if (way == default)
            {
                if (IgnoresPresses) continue;
                Submit();
                return;
            }

            isPressed = true;
            repeatIn = FirstRepeat;
            Move(scope, way);
        }

        if (isPressed || Input.Way == default) return;
        repeatIn -= realDelta;
        if (repeatIn > 0) return;
        repeatIn = Repeat;
        Move(scope, Input.Way);
    }

    void Move(Element scope, Vector2 way)
    {
        if (Selected is not Selectable s || !Within(s.Object, scope.Object))
        {
            // The first press after the mouse was used only shows the selection, except in a question.
            var first = IsFirstReady ? First : Best(scope, canvas.Size / 2, default, null);
            Select(isQuestion ? first?.Next(way) ?? first : first);
            return;
        }
        for (int i = 0; i < s.Object.Components.Count; i++) if (s.Object.Components[i] is IMove { } taker && taker.OnMove(way)) return;
        if (s.Next(way) is { } next) Select(next);
        else if (s.Navigation.Mode == NavigationMode.None && IsFirstReady && First!.Navigation.Mode != NavigationMode.None) Select(First);
    }

    /// <summary>Returns the control of a scope to which a press leads from the mover: the nearest one in the same row or column,
    /// or else the nearest one ahead. Without a mover it returns the nearest of all.</summary>
    public Selectable? Best(Element scope, Vector2 from, Vector2 way, Selectable? mover)
    {
        Selectable? best = null;
        float least = float.PositiveInfinity;
        foreach (var s in canvas.Selectables)
        {
            if (s == mover || s.Navigation.Mode == NavigationMode.None || !Within(s.Object, scope.Object) || !s.IsInteractable()) continue;
            float distance = mover == null ? Vector2.Distance(s.CanvasCentre, from) : Distance(s, from, way, mover);
            if (distance < least)
            {
                best = s;
                least = distance;
            }
        }
        return best;
    }

    /// <summary>Rates a control as the target of a move. Lower is better, and infinity excludes it.</summary>
    static float Distance(Selectable s, Vector2 from, Vector2 way, Selectable mover)
    {
        const float OtherList = 1e4f, OtherLine = 1e5f;    // each is more than any distance on the canvas
        const float OffsetShare = 0.1f;    // of two that are about equally near, the one straight ahead is better

        // The gaps between the edges count, because controls of different size can share a row or column although their centres do not.
        var d = s.CanvasCentre - from;
        var gap = Vector2.Abs(d) - (SizeOnCanvas(s) + SizeOnCanvas(mover)) / 2;
        var (ahead, aside, offset) = way.X != 0 ? (gap.X, gap.Y, MathF.Abs(d.Y)) : (gap.Y, gap.X, MathF.Abs(d.X));
        bool isBehind = Vector2.Dot(d, way) <= 0.5f, isInLine = aside < 0;
        if (isBehind || (ahead < 0 && !isInLine)) return float.PositiveInfinity;

        // A scrolled list is left only at its end, and entered only where it can be seen.
        var list = s.Object.GetInParents<ScrollView>();
        bool isInSameList = list != null && list == mover.Object.GetInParents<ScrollView>();
        if (list != null && !isInSameList && !list.Shows(s)) return float.PositiveInfinity;

        if (!isInLine) return OtherLine + new Vector2(ahead, aside).Length();
        return MathF.Max(0, ahead) + offset * OffsetShare + (isInSameList ? 0 : OtherList);
    }

    static Vector2 SizeOnCanvas(Element e) => e.Bounds.Max - e.Bounds.Min;

    internal static bool Within(SceneObject? o, SceneObject? scope)
    {
        for (; o != null; o = o.Parent) if (o == scope) return true;
        return false;
    }

    static bool Handles<T>(SceneObject o) where T : class
    {
        foreach (var c in o.Components) if (c is T && c.Enabled) return true;
        return false;
    }

    void Call<T>(SceneObject o, Action<T, UiEvent> call) where T : class
    {
        if (!o.IsAlive()) return;
        shared.Target = Under;
        for (int i = 0; i < o.Components.Count; i++) if (o.Components[i] is T t && o.Components[i].Enabled) call(t, shared);
    }

    SceneObject? Bubble<T>(Element? from, Action<T, UiEvent> call) where T : class
    {
        var handler = FindHandler<T>(from);
        if (handler != null) Call(handler, call);
        return handler;
    }

    static SceneObject? FindHandler<T>(Element? from) where T : class
    {
        var o = from?.Object;
        while (o != null && !Handles<T>(o)) o = o.Parent;
        return o;
    }
}
