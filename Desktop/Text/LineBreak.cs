namespace Kelvara.Desktop;

/// <summary>Decides where a line may end: after spaces and hyphens. Languages without spaces have an invisible U+200B between their words, which
/// Art/texts/segment.py writes.</summary>
static class LineBreak
{
    public static bool IsAllowed(ReadOnlySpan<char> text, int at)
    {
        if (at <= 0 || at >= text.Length) return at == text.Length;
        char before = text[at - 1], after = text[at];
        if (after is ' ' or '\u00A0' or '\u200B') return false;
        if (before is ' ' or '\u200B') return true;
        return before is '-' or '\u2013' or '\u2014' && char.IsLetter(after) && at > 1 && text[at - 2] != ' ';
    }
}
