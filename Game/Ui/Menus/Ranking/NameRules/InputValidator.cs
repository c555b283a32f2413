namespace Kelvara.Ui;

/// <summary>One rule for a typed text.</summary>
public interface IInputValidatorAddOn
{
    /// <param name="previewText">The text with the character in it, after the filters.</param>
    bool OnValidateChar(string text, string previewText, int charIndex, char addedChar);
    bool OnValidateInput(string text);
}

/// <summary>Normalises a text before a single character is judged.</summary>
public interface IInputFilterAddOn
{
    string FilterInput(string text);
}

/// <summary>Checks a typed text against a chain of rules, in the order in which they were added.</summary>
public sealed class InputValidator
{
    readonly List<IInputValidatorAddOn> _inputValidatorAddOns = [];
    readonly List<IInputFilterAddOn> _inputFilterAddOns = [];

    public InputValidator AddInputValidatorAddOn(IInputValidatorAddOn addOn)
    {
        _inputValidatorAddOns.Add(addOn);
        return this;
    }

    public InputValidator AddInputFilterAddOn(IInputFilterAddOn addOn)
    {
        _inputFilterAddOns.Add(addOn);
        return this;
    }

    /// <summary>Checks the whole text. The filters take no part.</summary>
    public bool IsValidateInput(string text, out IInputValidatorAddOn? failingAddOn)
    {
        failingAddOn = _inputValidatorAddOns.Find(rule => !rule.OnValidateInput(text));
        return failingAddOn == null;
    }

    /// <summary>Returns the character when it may be inserted, and the null character when not.</summary>
    public char ValidateChar(string text, int charIndex, char addedChar)
    {
        string preview = text.Insert(charIndex, addedChar.ToString());
        foreach (var filter in _inputFilterAddOns) preview = filter.FilterInput(preview);
        return _inputValidatorAddOns.TrueForAll(rule => rule.OnValidateChar(text, preview, charIndex, addedChar)) ? addedChar : '\0';
    }
}
