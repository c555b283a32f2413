using System.Globalization;

namespace Kelvara.Engine;

/// <summary>How a language chooses between the plural forms that a text lists.</summary>
public enum PluralRule
{
    /// <summary>Two forms: exactly 1, and all other numbers.</summary>
    One,
    /// <summary>Two forms: numbers below 2, and all others.</summary>
    BelowTwo,
    /// <summary>Three forms, as for 1, 2 and 5. Fractions take the second.</summary>
    Russian,
}

/// <summary>A language of the game, with its own way to write numbers.</summary>
/// <param name="numberMarks">The thousands separator, the decimal separator and, if there is one, the space before a percent sign.</param>
public sealed class Locale(string code, string name, string numberMarks = ",.", PluralRule plurals = PluralRule.One)
{
    public string Code => code;
    /// <summary>The language's name in its own script.</summary>
    public string Name => name;
    public PluralRule Plurals => plurals;
    /// <summary>Formats numbers that a player reads. Files always use the invariant culture.</summary>
    public CultureInfo Culture { get; } = MakeCulture(numberMarks);

    public string PercentSign => Culture.NumberFormat.PercentSymbol;

    /// <summary>The index of the plural form for a number that is not negative.</summary>
    public int PluralForm(double number) => plurals switch
    {
        PluralRule.BelowTwo => number < 2 ? 0 : 1,
        PluralRule.Russian when number % 1 != 0 => 1,
        PluralRule.Russian when number % 100 is >= 11 and <= 14 => 2,
        PluralRule.Russian => (number % 10) switch { 1 => 0, 2 or 3 or 4 => 1, _ => 2 },
        _ => number == 1 ? 0 : 1,
    };

    public override string ToString() => code;

    static CultureInfo MakeCulture(string marks)
    {
        var culture = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        var format = culture.NumberFormat;
        format.NumberGroupSeparator = format.PercentGroupSeparator = marks[..1];
        format.NumberDecimalSeparator = format.PercentDecimalSeparator = marks[1..2];
        format.PercentSymbol = marks[2..] + "%";
        format.PercentPositivePattern = format.PercentNegativePattern = 1;      // the symbol right after the number
        return culture;
    }
}
