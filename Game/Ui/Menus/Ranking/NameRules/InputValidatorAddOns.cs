using System.Text.Json;

namespace Kelvara.Ui;

/// <summary>Allows the letters of Content/names/letters.json. The fonts are cut to include them all.</summary>
public sealed class AllowedCharactersInputValidatorAddOn : IInputValidatorAddOn
{
    readonly HashSet<char> _allSupportedChars = [.. NameLists.Read<string>("letters.json").SelectMany(letters => letters)];

    public void AddAllowedCharacters(IEnumerable<char> characters) => _allSupportedChars.UnionWith(characters);
    public bool ContainsAnyLangCharacter(char character) => _allSupportedChars.Contains(character);
    public bool StringContainsAnyLangCharacter(string text) => text.Any(ContainsAnyLangCharacter);

    public bool OnValidateChar(string text, string previewText, int charIndex, char addedChar) => ContainsAnyLangCharacter(addedChar);
    public bool OnValidateInput(string text) => text.All(ContainsAnyLangCharacter);
}

/// <summary>Allows white space only between words, one character at a time.</summary>
public sealed class WhiteSpaceInputValidatorAddOn : IInputValidatorAddOn
{
    bool _isAllowedWhiteSpace = true;

    public void SetAllowedWhiteSpace(bool isAllowed) => _isAllowedWhiteSpace = isAllowed;

    public bool OnValidateChar(string text, string previewText, int charIndex, char addedChar) =>
        !char.IsWhiteSpace(addedChar) || (_isAllowedWhiteSpace && charIndex > 0 && !char.IsWhiteSpace(text[charIndex - 1]));

    public bool OnValidateInput(string text)
    {
        if (text.Length == 0 || char.IsWhiteSpace(text[0]) || char.IsWhiteSpace(text[^1])) return false;
        return !text.Zip(text.Skip(1)).Any(pair => char.IsWhiteSpace(pair.First) && char.IsWhiteSpace(pair.Second));
    }
}

/// <summary>Bounds the length. A text of the maximum length is already too long.</summary>
public sealed class MinMaxCharacterInputValidatorAddOn(int _minInputLength, int _maxInputLength) : IInputValidatorAddOn
{
    public bool IsExceedMaxCharacterLength(string text) => text.Length >= _maxInputLength;
    public bool IsMinCharacterLength(string text) => text.Length >= _minInputLength;

    public bool OnValidateChar(string text, string previewText, int charIndex, char addedChar) => !IsExceedMaxCharacterLength(text);
    public bool OnValidateInput(string text) => IsMinCharacterLength(text) && !IsExceedMaxCharacterLength(text);
}

/// <summary>Refuses a text whose first word is in Content/names/blocked-words.json.</summary>
public sealed class BadWordInputValidatorAddOn : IInputValidatorAddOn
{
    readonly HashSet<string> _blacklist = [.. NameLists.Read<string[]>("blocked-words.json").SelectMany(words => words)];

    public void AddBlackListWord(string word) => _blacklist.Add(word);

    /// <summary>Empties the whole list, whatever the word.</summary>
    public void ClearBlackListWord(string word) => _blacklist.Clear();

    public bool IsProfane(string text) => text.Length > 0 && _blacklist.Contains(text.ToLowerInvariant().Split(' ')[0]);
    public bool IsContainBadWord(string text) => IsProfane(text);

    public bool OnValidateChar(string text, string previewText, int charIndex, char addedChar) => !IsProfane(previewText);
    public bool OnValidateInput(string text) => !IsProfane(text);
}

/// <summary>Refuses every text until a flag is chosen.</summary>
public sealed class NationFlagInputValidatorAddOn(Func<bool> isFlagValid) : IInputValidatorAddOn
{
    public bool OnValidateChar(string text, string previewText, int charIndex, char addedChar) => true;
    public bool OnValidateInput(string text) => isFlagValid();
}

/// <summary>The files of Content/names, which hold one entry for each language.</summary>
static class NameLists
{
    public static IEnumerable<T> Read<T>(string file) =>
        JsonSerializer.Deserialize<Dictionary<string, T>>(File.ReadAllBytes(Path.Combine(ContentFolder.Path, "names", file)))!.Values;
}
