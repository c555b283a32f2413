using System.Text.RegularExpressions;

namespace Kelvara.Engine;

/// <summary>Fills the named placeholders of a text. "&lt;name&gt;" and "%name%" become the value, and "{name:one|many}" becomes the plural form that
/// the selected language uses for it.</summary>
public static partial class TextValues
{
    /// <summary>Fills the placeholder named "value".</summary>
    public static string Fill(this string text, float value, string format = "0.##") => text.Fill("value", value, format);

    /// <summary>Fills a placeholder with a number, using the separators and plural forms of the selected language.</summary>
    public static string Fill(this string text, string name, float value, string format = "0.##")
    {
        var locale = Locales.Selected;
        string number = value.ToString(format, locale.Culture);
        if (text.Contains($"{{{name}:", StringComparison.Ordinal))
        {
            // The form follows the number as it is shown: 1.2 written as "1" is singular.
            int form = locale.PluralForm(double.TryParse(number, locale.Culture, out double shown) ? Math.Abs(shown) : value);
            text = PluralForms().Replace(text, match => match.Groups["name"].Value == name ? Pick(match.Groups["forms"].Value, form) : match.Value);
        }

        return text.Fill(name, number);
    }

    public static string Fill(this string text, string name, string value) =>
        text.Replace($"<{name}>", value, StringComparison.Ordinal).Replace($"%{name}%", value, StringComparison.Ordinal);

    static string Pick(string forms, int index)
    {
        string[] choices = forms.Split('|');
        return choices[Math.Min(index, choices.Length - 1)];
    }

    [GeneratedRegex(@"\{(?<name>\w+):(?<forms>[^{}]*)\}")]
    private static partial Regex PluralForms();
}
