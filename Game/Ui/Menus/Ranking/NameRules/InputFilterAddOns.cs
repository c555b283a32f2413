using System.Text.RegularExpressions;

namespace Kelvara.Ui;

/// <summary>Collapses each run of repeated characters into one.</summary>
public sealed class CharacterRepetitionInputFilterAddOn : IInputFilterAddOn
{
    public string FilterInput(string text) => Regex.Replace(text, @"(.)\1+", "$1");
}

/// <summary>Reads digits and symbols as the letters that they look like.</summary>
public sealed class LeetSpeakInputFilterAddOn : IInputFilterAddOn
{
    public string FilterInput(string text) => text.Replace('0', 'o').Replace('1', 'i').Replace('$', 's').Replace('@', 'a');
}
