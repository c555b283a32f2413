namespace Kelvara.Ui;

/// <summary>Gives access to all texts and fonts of the selected language.</summary>
public sealed class LocalizeManager(FontDataSO fontData) : Component
{
    static LocalizeManager? instance;
    Routine? reload;

    public FontDataSO FontData => fontData;
    public string testId { get; set; } = "";

    /// <summary>Raised when a language's texts have loaded. Visible panels then refresh the texts that they did not set by key.</summary>
    public static event Action<Locale>? OnTableUpdated;

    /// <summary>Returns the text for an id of the form "table.entry", or the id itself when there is no such text.</summary>
    public static string Get(string id) => Locales.Get(id);

    /// <summary>Returns "label: value", with the colon and spaces of the selected language.</summary>
    public static string GetLabelled(string labelId, string value = "") => AddLabel(Get(labelId), value);

    public static string AddLabel(string label, string value) => Get("general.labelAndValue").Fill("label", label).Fill("value", value).TrimEnd();

    /// <summary>Returns " (remark)", to be put behind a text. It has the brackets of the selected language, and a space where they need one.</summary>
    public static string GetInBrackets(string remark) => Get("general.inBrackets").Fill("remark", remark);

    public static string MakeList(IEnumerable<string> items) => string.Join(Get("general.listSeparator"), items);

    public static Task<string?> GetAsync(string id, Action<string>? callback = null)
    {
        if (!id.Contains('.')) return Task.FromResult<string?>(null);
        string text = Get(id);
        callback?.Invoke(text);
        return Task.FromResult<string?>(text);
    }

    /// <summary>A development aid that looks up <see cref="testId"/> and discards the text.</summary>
    public void TestGet() => _ = GetAsync(testId, static _ => { });

    public static void ChangeLanguage(string localeCode)
    {
        if (Locales.Available.FirstOrDefault(l => l.Code == localeCode) is { } locale) Locales.Select(locale);
        else Log.Error($"Language code \" {localeCode} \" is null.");
    }

    /// <summary>Returns the font file that a language uses for a role, or null if it has none.</summary>
    public static string? GetFontData(string localeCode, FontDataSO.TextFontType type) => instance.Alive()?.FontData.GetFontAsset(localeCode, type);

    protected override void OnCreate()
    {
        if (!instance.IsAlive()) instance = this;
        LocalizeVariable.Register(Time.Calendar);
    }

    protected override void OnEnable()
    {
        OnLocaleChanged(Locales.Selected);
        Locales.OnSelected += OnLocaleChanged;
    }

    protected override void OnDisable() => Locales.OnSelected -= OnLocaleChanged;

    void OnLocaleChanged(Locale locale)
    {
        if (reload is { IsRunning: true })
        {
            reload.Stop();
            Log.Warning("Locale loading was canceled.");
        }

        fontData.Apply(locale.Code);
        reload = Run(Reload(locale));
    }

    static IEnumerator<Wait> Reload(Locale locale)
    {
        foreach (string table in (ReadOnlySpan<string>)["stats", "keyword", "gameinfo"])
        {
            Copy(Locales.English, table);    // English is the fallback for missing entries
            Copy(locale, table);
        }

        yield return Wait.Frame;    // of two changes in one frame, only the last raises the event
        Locales.Refresh();
        OnTableUpdated?.Invoke(locale);
    }

    static void Copy(Locale locale, string table)
    {
        if (Locales.Table(locale, table) is not { } entries) return;
        if (!Locales.Groups.TryGetValue(table, out var group)) Locales.Groups[table] = group = new();
        foreach (var (key, text) in entries) group[key] = text;
    }
}
