namespace Kelvara.DebugTools;

/// <summary>Asks an editor for a button that calls the method. The game never reads it. Not placed in any scene.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ButtonAttribute(string? name, object[]? parameters) : Attribute
{
    public ButtonAttribute() : this(name: null, parameters: null) { }
    public ButtonAttribute(string name) : this(name, parameters: null) { }
    public ButtonAttribute(object[] parameters) : this(name: null, parameters) { }

    public string? name { get; } = name;
    public object[]? parameters { get; } = parameters;
}

/// <summary>Asks an editor to show the field as read-only. The game never reads it. Not placed in any scene.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class ShowOnlyAttribute : Attribute;
