using System.Text;

namespace Kelvara.Presentation;

/// <summary>Small helpers for what the player sees.</summary>
public static class Tools
{
    static readonly (int Value, string Sign)[] Numerals =
    [
        (1000, "M"), (900, "CM"), (500, "D"), (400, "CD"), (100, "C"), (90, "XC"), (50, "L"), (40, "XL"), (10, "X"), (9, "IX"), (5, "V"), (4, "IV"), (1, "I"),
    ];

    /// <summary>Empty for 0 or less.</summary>
    public static string NumberToRomanNumeral(int number)
    {
        var text = new StringBuilder();
        foreach (var (value, sign) in Numerals)
        {
            for (; number >= value; number -= value) text.Append(sign);
        }

        return text.ToString();
    }
}
