using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Keeps the text on the same object, and its font, in the selected language.
/// Texts made by Label do this by themselves. Not placed in any scene.</summary>
public sealed class LocalizeText(string textId = "", FontDataSO.TextFontType fontType = FontDataSO.TextFontType.c1, bool isListenLocaleChange = true)
    : Component
{
    Text? text;

    public string TextId { get; private set; } = textId;

    public void SetUpId(string id)
    {
        TextId = id;
        Init();
    }

    public void Init()
    {
        if (isListenLocaleChange) UpdateText(Locales.Selected);
    }

    /// <summary>Applies the font of any language, not only the selected one. Language lists use this.</summary>
    public void UpdateFont(Locale? locale)
    {
        if (locale == null) Log.Error("Cannot update the font because locale is null.");
        else if (Find() is { } found && LocalizeManager.GetFontData(locale.Code, fontType) is { } font) found.Font = font;
    }

    /// <summary>Applies the translated text and its font. An empty translation leaves the current text unchanged.</summary>
    public void UpdateText(Locale? locale)
    {
        if (locale == null) Log.Error("Cannot change the language because locale is null.");
        if (Find() is not { } found) return;
        if (LocalizeManager.Get(TextId) is { Length: > 0 } value) found.Value = value;
        if (locale != null) UpdateFont(locale);
    }

    protected override void OnCreate() => Init();

    protected override void OnEnable()
    {
        if (!isListenLocaleChange) return;
        Init();
        LocalizeManager.OnTableUpdated += UpdateText;
    }

    protected override void OnDisable() => LocalizeManager.OnTableUpdated -= UpdateText;

    Text? Find() => text ??= Object.Get<Text>();
}

/// <summary>Keeps only the font of the text on the same object in the selected language. Not placed in any scene.</summary>
public sealed class LocalizeFont(FontDataSO.TextFontType fontType) : Component
{
    protected override void OnEnable()
    {
        Locales.OnSelected += UpdateFont;
        UpdateFont(Locales.Selected);
    }

    protected override void OnDisable() => Locales.OnSelected -= UpdateFont;

    void UpdateFont(Locale locale)
    {
        if (LocalizeManager.GetFontData(locale.Code, fontType) is { } font) Object.Require<Text>().Font = font;
    }
}
