namespace Kelvara.Desktop;

/// <summary>Decides where a line may break: after spaces and hyphens, and between Chinese or Japanese characters except around punctuation. Korean
/// breaks at spaces. Texts in other scripts without spaces have an invisible U+200B between words.</summary>
static class LineBreak
{
    const string NeverFirst = "、。，．・：；？！゛゜ヽヾゝゞ々ー）］｝〕〉》」』】〙〗…‥ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ,.:;?!)]}%’”»";
    const string NeverLast = "（［｛〔〈《「『【〘〖([{‘“«$¥￥＄";

    public static bool IsAllowed(ReadOnlySpan<char> text, int at)
    {
        if (at <= 0 || at >= text.Length) return at == text.Length;
        char before = text[at - 1], after = text[at];
        if (after is ' ' or '\u00A0' or '\u2060' or '\u200B' || before is '\u00A0' or '\u2060' || char.IsLowSurrogate(after)) return false;
        if (before is ' ' or '\u200B') return true;
        if (at > 1 && text[at - 2] == TextMarkup.IconMark) return false;    // an icon stays with the word behind it
        if (before is '-' or '\u2013' or '\u2014' && char.IsLetter(after) && at > 1 && text[at - 2] != ' ') return true;
        if (IsKatakana(before) && IsKatakana(after) || char.IsAsciiDigit(before) && IsEastAsian(after)) return false;
        return (IsEastAsian(before) || IsEastAsian(after)) && !NeverFirst.Contains(after) && !NeverLast.Contains(before);
    }

    static bool IsKatakana(char c) => c is >= '\u30A1' and <= '\u30FA' or 'ー';

    static bool IsEastAsian(char c) =>
        c is >= '\u2E80' and <= '\u312F' or >= '\u3190' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFFEF' || char.IsSurrogate(c);
}
