namespace Kelvara.Engine.Ui;

/// <summary>A button that opens a list of options to choose from, drawn on top of everything else.</summary>
public abstract class Dropdown : Button
{
    public const string ListName = "Dropdown List";

    readonly Text caption;
    Element? list, outerScope;
    Selectable? outerFirst;

    protected Dropdown(Text caption, Action<int>? changed)
    {
        this.caption = caption;
        Add(caption);
        OnValueChanged += changed;
    }

    public event Action<int>? OnValueChanged;
    public IReadOnlyList<string> Options { get; private set; } = [];
    public int Value { get; private set; }
    public bool IsOpen => list.IsAlive();

    public void SetOptions(IReadOnlyList<string> options, int chosen = 0)
    {
        Options = options;
        Set(chosen);
    }

    /// <summary>Sets the chosen option without notifying listeners.</summary>
    public void Set(int index)
    {
        Value = Math.Clamp(index, 0, Math.Max(0, Options.Count - 1));
        caption.Value = Options.Count > 0 ? Options[Value] : "";
    }

    /// <summary>Sets the chosen option and notifies listeners if it changed.</summary>
    public void Change(int index)
    {
        int before = Value;
        Set(index);
        if (Value != before) OnValueChanged?.Invoke(Value);
    }

    /// <summary>Builds the popup list around the option buttons.</summary>
    protected abstract Element MakeList(Element[] options);
    protected abstract Button MakeOption(string text, bool isChosen);

    public void Open()
    {
        if (IsOpen || Options.Count == 0) return;
        var buttons = new Button[Options.Count];
        for (int i = 0; i < buttons.Length; i++)
        {
            int index = i;
            buttons[i] = MakeOption(Options[i], i == Value);
            buttons[i].OnClick += () => Choose(index);
        }

        list = MakeList(buttons);
        list.Object.Name = ListName;
        list.Floats = true;
        Add(list);
        Canvas?.PutOnTop(list);
        PutWhereItFits(list);
        if (Canvas is not { Events: { } events }) return;
        outerScope = events.Scope;
        outerFirst = events.First;
        events.Focus(list, buttons[Value]);
        events.Select(buttons[Value]);
    }

    public void Close()
    {
        if (!IsOpen) return;
        var closing = list!;
        list = null;
        closing.Visible = false;
        closing.Object.Destroy();
        if (Canvas is not { Events: { } events } || events.Scope != closing) return;
        events.Focus(outerScope, outerFirst);
        events.Select(this);
    }

    protected override void Click()
    {
        base.Click();
        if (!IsInteractable()) return;
        if (IsOpen) Close(); else Open();
    }

    protected override void OnFrame()
    {
        // Close the list when the selection moves outside the dropdown.
        if (IsOpen && Canvas is { Events: { Selected: var s } } && s != this && !EventSystem.Within(s?.Object, list!.Object)) Close();
    }

    protected override void OnDisable()
    {
        Close();
        base.OnDisable();
    }

    void Choose(int index)
    {
        Close();
        Change(index);
    }

    /// <summary>Places the list below the button, or above it if it would leave the canvas.</summary>
    void PutWhereItFits(Element e)
    {
        e.AnchorMin = e.AnchorMax = Bottom;
        e.Pivot = Top;
        e.AnchoredPosition = new(0, -4);
        e.Rebuild();
        if (e.Bounds.Min.Y >= 0) return;
        e.AnchorMin = e.AnchorMax = Top;
        e.Pivot = Bottom;
        e.AnchoredPosition = new(0, 4);
    }
}
