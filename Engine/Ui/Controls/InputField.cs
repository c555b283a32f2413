using System.Globalization;

namespace Kelvara.Engine.Ui;

/// <summary>A single-line text input. A click or submit starts editing, Enter confirms, and Escape restores the previous text.</summary>
public class InputField : Button
{
    const float BlinkSeconds = 0.5f;

    readonly Text text, hint;
    readonly Picture caret;
    string before = "";
    string composing = "";    // Unfinished input method (IME) text, shown at the caret.
    int at;    // The caret position as a character index.
    float blink;

    /// <param name="hint">Shown while the field is empty.</param>
    public InputField(Text text, Text hint, Picture caret)
    {
        this.text = text;
        this.hint = hint;
        this.caret = caret;
        Add(hint, text.With(caret.Pin(Left).Hidden()));
    }

    public event Action<string>? OnValueChanged;
    /// <summary>Raised when editing ends and the text is kept, as with Enter or on deselection.</summary>
    public event Action<string>? OnEndEdit;
    /// <summary>Raised when Escape cancels the edit.</summary>
    public event Action? OnCancelEdit;

    /// <summary>Whether editing starts as soon as the field is selected, without a click or submit.</summary>
    public bool EditsWhenSelected { get; set; }
    public int MaxLength { get; init; } = 32;
    public bool IsEditing { get; private set; }

    public string Value
    {
        get;
        set
        {
            field = value;
            at = value.Length;
            ShowValue();
        }
    } = "";

    public void BeginEdit()
    {
        if (IsEditing || !IsInteractable()) return;
        IsEditing = true;
        before = Value;
        at = Value.Length;
        World.Input.IsTyping = true;
        caret.Visible = true;
    }

    public void EndEdit(bool keep)
    {
        if (!IsEditing) return;
        IsEditing = false;
        composing = "";
        ShowValue();
        World.Input.IsTyping = false;
        caret.Visible = false;
        if (!keep) Change(before, before.Length);
        if (keep) OnEndEdit?.Invoke(Value);
    }

    protected override void Click()
    {
        base.Click();
        BeginEdit();
    }

    public override void OnSelect()
    {
        base.OnSelect();
        if (EditsWhenSelected) BeginEdit();
    }

    public override void OnDeselect()
    {
        base.OnDeselect();
        EndEdit(keep: true);
    }

    protected override void OnDisable()
    {
        EndEdit(keep: false);
        base.OnDisable();
    }

    internal void Write(UiInput input)
    {
        // While an input method composes, the editing keys belong to it. In a slow frame, text and keys can arrive
        // together: the text most likely follows a deletion, and ends with Enter or Escape.
        var keys = composing.Length == 0 && input.Composing.Length == 0 ? input.Edits : [];
        foreach (var key in keys) if (key is not (EditKey.Enter or EditKey.Escape)) Edit(key);
        foreach (char c in input.Typed) if (!char.IsControl(c) && Value.Length < MaxLength) Change(Value.Insert(at, c.ToString()), at + 1);
        foreach (var key in keys) if (key is EditKey.Enter or EditKey.Escape) Edit(key);
        composing = IsEditing ? input.Composing : "";
        ShowValue();
    }

    protected override void OnFrame()
    {
        if (!IsEditing) return;
        blink = (blink + Time.RealDelta) % (2 * BlinkSeconds);
        caret.Alpha = blink < BlinkSeconds ? 1 : 0;
        caret.AnchoredPosition = new(text.PreferredSizeOf(Value[..at] + composing).X, 0);
    }

    void ShowValue()
    {
        text.Value = Value.Insert(at, composing);
        hint.Rendered = text.Value.Length == 0;
    }

    void Edit(EditKey key)
    {
        switch (key)
        {
            case EditKey.Left: at = Step(-1); break;
            case EditKey.Right: at = Step(1); break;
            case EditKey.Home: at = 0; break;
            case EditKey.End: at = Value.Length; break;
            case EditKey.Backspace when at > 0:
                int from = Step(-1);
                Change(Value.Remove(from, at - from), from);
                break;
            case EditKey.Delete when at < Value.Length: Change(Value.Remove(at, Step(1) - at), at); break;
            case EditKey.Enter: EndEdit(keep: true); break;
            case EditKey.Escape:
                EndEdit(keep: false);
                OnCancelEdit?.Invoke();
                break;
        }
        blink = 0;
    }

    /// <summary>Returns the caret position one character to the left or right, keeping combining marks with their letter.</summary>
    int Step(int way)
    {
        int[] starts = [.. StringInfo.ParseCombiningCharacters(Value), Value.Length];
        return way < 0 ? starts.LastOrDefault(s => s < at) : starts.FirstOrDefault(s => s > at, Value.Length);
    }

    void Change(string value, int caretAt)
    {
        Value = value;
        at = caretAt;
        OnValueChanged?.Invoke(value);
    }
}
