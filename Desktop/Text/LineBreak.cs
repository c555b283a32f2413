namespace Kelvara.Desktop;

/// <summary>Decides where a line may break: after spaces and hyphens, and between Chinese characters and Japanese words except around punctuation. Korean
/// breaks at spaces. Texts in other scripts without spaces have an invisible U+200B between words.</summary>
static class LineBreak
{
    const string NeverFirst = "、。，．・：；？！゛゜ヽヾゝゞ々ー）］｝〕〉》」』】〙〗…‥ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ,.:;?!)]}%’”»";
    const string NeverLast = "（［｛〔〈《「『【〘〖([{‘“«$¥￥＄";
    const char FirstHiragana = '\u3041', LastHiragana = '\u309F';

    public static bool IsAllowed(ReadOnlySpan<char> text, int at)
    {
        if (at <= 0 || at >= text.Length) return at == text.Length;
        char before = text[at - 1], after = text[at];
        if (after is ' ' or '\u00A0' or '\u2060' or '\u200B' || before is '\u00A0' or '\u2060' || char.IsLowSurrogate(after)) return false;
        if (before is ' ' or '\u200B') return true;
        if (at > 1 && text[at - 2] == TextMarkup.IconMark) return false;    // an icon stays with the word behind it
        if (before is '-' or '\u2013' or '\u2014' && char.IsLetter(after) && at > 1 && text[at - 2] != ' ') return true;
        if (IsInsideJapaneseWord(before, after) && text.ContainsAnyInRange(FirstHiragana, LastHiragana)) return false;
        if (IsKatakana(before) && IsKatakana(after) || char.IsAsciiDigit(before) && IsEastAsian(after)) return false;
        return (IsEastAsian(before) || IsEastAsian(after)) && !NeverFirst.Contains(after) && !NeverLast.Contains(before) && !IsLastLetter(text, at);
    }

    /// <summary>A last line of a single letter looks lost.</summary>
    static bool IsLastLetter(ReadOnlySpan<char> text, int at)
    {
        int next = at + 1;
        while (next < text.Length && NeverFirst.Contains(text[next])) next++;
        return next == text.Length || text[next] == '\n';
    }

    /// <summary>Hiragana end a word, and a compound of kanji stays whole. Chinese has no hiragana, and may break anywhere.</summary>
    static bool IsInsideJapaneseWord(char before, char after) =>
        after is >= FirstHiragana and <= LastHiragana ? char.IsLetterOrDigit(before) || before == '%' : IsKanji(before) && IsKanji(after);

    static bool IsKanji(char c) => c is >= '\u4E00' and <= '\u9FFF' or '々';

    static bool IsKatakana(char c) => c is >= '\u30A1' and <= '\u30FA' or 'ー';

    static bool IsEastAsian(char c) =>
        c is >= '\u2E80' and <= '\u312F' or >= '\u3190' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFFEF' || char.IsSurrogate(c);
}
