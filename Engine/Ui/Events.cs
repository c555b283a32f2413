namespace Kelvara.Engine.Ui;

/// <summary>One thing the pointer or the selection did. Valid during the call only: the same object serves the next event.</summary>
public sealed class UiEvent
{
    public Vector2 At, Moved, Wheel;
    public Element? Target;
}

// Any component on an element may implement these; all of one object are called.
public interface IPointerEnter { void OnPointerEnter(UiEvent e); }
public interface IPointerExit { void OnPointerExit(UiEvent e); }
public interface IPointerDown { void OnPointerDown(UiEvent e); }
public interface IPointerUp { void OnPointerUp(UiEvent e); }
public interface IPointerClick { void OnPointerClick(UiEvent e); }
public interface IDrag { void OnBeginDrag(UiEvent e); void OnDrag(UiEvent e); void OnEndDrag(UiEvent e); }
public interface IScroll { void OnScroll(UiEvent e); }
public interface ISelect { void OnSelect(); }
public interface IDeselect { void OnDeselect(); }
public interface ISubmit { void OnSubmit(); }

/// <summary>Turns devices into events: pointer first, then selection, submit and cancel for the screen with the focus.</summary>
public sealed class EventSystem(UiCanvas canvas)
{
    const float FirstRepeat = 0.4f, Repeat = 0.12f, DragDistance = 10;

    readonly UiEvent shared = new();
    readonly List<SceneObject> hovered = [], now = [];
    readonly List<Screen> stack = [];
    SceneObject? pressed, dragged;
    Vector2 pressedAt, last;
    InputAction? repeating;
    bool withPointer = true;
    float repeatIn;

    public Controls Controls { get; } = new();
    public Element? Selected { get; private set; }
    /// <summary>The screen that gets navigation, submit, cancel and shortcuts: the top of the stack.</summary>
    public Screen? Focus => stack.Count > 0 ? stack[^1] : null;
    public Element? Under { get; private set; }

    // ---- selection ----
    public void Select(Element? e)
    {
        if (e == Selected) return;
        var old = Selected;
        Selected = e;
        if (old.IsAlive()) Call<IDeselect>(old.Object, static (h, _) => h.OnDeselect());
        if (e == null || Selected != e) return;
        Call<ISelect>(e.Object, static (h, _) => h.OnSelect());
        for (var p = e.Parent; p != null; p = p.Parent) if (p is ScrollView view) view.Reveal(e);
    }

    internal void Push(Screen s)
    {
        if (Focus == s) return;
        if (Focus is { } below) below.Remembered = Selected;
        stack.Remove(s);
        stack.Add(s);
        Controls.SpendHeld();
        Select(Controls.UsesPointer ? null : s.First);
    }

    internal void Pop(Screen s)
    {
        bool top = Focus == s;
        if (!stack.Remove(s) || !top) return;
        Controls.SpendHeld();
        Select(Focus?.Remembered.Alive() is { Object.ActiveInHierarchy: true } e ? e : null);
    }

    // ---- each frame ----
    internal void Step(float realDelta)
    {
        canvas.Settle();
        try
        {
            StepPointer();
            for (int i = stack.Count - 1; i >= 0; i--) if (!(stack[i].IsAlive() && stack[i].Object.ActiveInHierarchy)) Pop(stack[i]);
            if (Selected is { } s && !(s.IsAlive() && s.Object.ActiveInHierarchy)) Select(null);
            if (Focus is { } focus) StepFocus(focus, realDelta);
        }
        catch (Exception e) when (canvas.World.OnError is { } report) { report(this, e); }     // a failing click costs the rest of this frame's events
        finally { Controls.EndFrame(); }
    }

    void StepPointer()
    {
        var at = Controls.Pointer;
        (shared.At, shared.Moved, shared.Wheel) = (at, at - last, Controls.Wheel);
        last = at;
        Under = Controls.UsesPointer ? canvas.Hit(at) : null;
        if (withPointer != Controls.UsesPointer) { withPointer = Controls.UsesPointer; (Selected as Selectable)?.RefreshState(); }
        Hover();
        if (Controls.IsPressed(Key.MouseLeft)) Press(at);
        if (pressed is { } p && Controls.IsDown(Key.MouseLeft)) Drag(p, at);
        if (Controls.IsReleased(Key.MouseLeft)) Release();
        if (Controls.Wheel != default) Bubble<IScroll>(Under, static (h, e) => h.OnScroll(e));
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
        pressedAt = at;
        Select(Under?.Object.GetInParents<Selectable>());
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
        var (p, d) = (pressed, dragged);
        (pressed, dragged) = (null, null);
        if (p != null) Call<IPointerUp>(p, static (h, e) => h.OnPointerUp(e));
        if (d != null) { Call<IDrag>(d, static (h, e) => h.OnEndDrag(e)); return; }
        for (var o = Under?.Object; o != null; o = o.Parent)
            if (Handles<IPointerClick>(o)) { if (Within(p, o)) Call<IPointerClick>(o, static (h, e) => h.OnPointerClick(e)); return; }
    }

    void StepFocus(Screen focus, float realDelta)
    {
        if (Shortcut(focus) is { } button) { button.Submit(); return; }
        if (Controls.IsPressed(UiActions.Cancel)) { focus.Cancel(); return; }
        if (Controls.IsPressed(UiActions.Submit) && Selected is { } s) { Call<ISubmit>(s.Object, static (h, _) => h.OnSubmit()); return; }
        Navigate(focus, UiActions.Up, new(0, 1), realDelta);
        Navigate(focus, UiActions.Down, new(0, -1), realDelta);
        Navigate(focus, UiActions.Left, new(-1, 0), realDelta);
        Navigate(focus, UiActions.Right, new(1, 0), realDelta);
    }

    /// <summary>The button whose shortcut was pressed. One inside another selectable counts only while that is selected or under the pointer.</summary>
    Button? Shortcut(Screen focus)
    {
        foreach (var s in canvas.Selectables)
        {
            if (s is Button { Shortcut: { } key } b && Controls.IsPressed(key) && Within(b.Object, focus.Object) && b.IsInteractable()
                && b.Object.Parent?.GetInParents<Selectable>() is null or { State: UiState.Selected or UiState.Highlighted })
            {
                return b;
            }
        }

        return null;
    }

    void Navigate(Screen focus, InputAction action, Vector2 way, float realDelta)
    {
        bool go = Controls.IsPressed(action);
        if (go)
        {
            (repeating, repeatIn) = (action, FirstRepeat);
        }
        else if (repeating == action)
        {
            if (!Controls.IsDown(action)) { repeating = null; return; }
            repeatIn -= realDelta;
            if (repeatIn <= 0) { go = true; repeatIn = Repeat; }
        }
        if (!go) return;
        if (Selected is Selectable s && Within(s.Object, focus.Object)) { if (s.Next(way) is { } next) Select(next); }
        else
        {
            Select(focus.First ?? Best(focus, canvas.Size / 2, default, null));
        }
    }

    /// <summary>The nearest selectable of the focused screen in a direction; without a direction, the nearest.</summary>
    internal Selectable? Best(Element scope, Vector2 from, Vector2 way, Selectable? except)
    {
        Selectable? best = null;
        float most = 0;
        foreach (var s in canvas.Selectables)
        {
            if (s == except || !s.Navigable || !Within(s.Object, scope.Object) || !s.IsInteractable()) continue;
            var d = s.CanvasCentre - from;
            float along = way == default ? 1 : Vector2.Dot(d, way);
            if (along <= 0.5f) continue;
            float score = along / MathF.Max(1, d.LengthSquared());
            if (score > most) (best, most) = (s, score);
        }
        return best;
    }

    static bool Within(SceneObject? o, SceneObject scope)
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
        for (var o = from?.Object; o != null; o = o.Parent) if (Handles<T>(o)) { Call(o, call); return o; }
        return null;
    }
}
