namespace Kelvara.DebugTools;

/// <summary>Describes a command for a text console. The game has no such console. Not placed in any scene.</summary>
public class BaseDebugCommand(string commandID, string commandDescription, string commandFormat, Func<bool>? condition)
{
    public BaseDebugCommand(string commandID, string commandDescription, string commandFormat)
        : this(commandID, commandDescription, commandFormat, condition: null) { }

    /// <summary>The name as it is typed.</summary>
    public string CommandID => commandID;
    /// <summary>One line of help.</summary>
    public string CommandDescription => commandDescription;
    /// <summary>The usage pattern.</summary>
    public string CommandFormat => commandFormat;
    /// <summary>Tells whether the command is available.</summary>
    public Func<bool>? Condition => condition;
}

/// <summary>A console command without arguments. Not placed in any scene.</summary>
public sealed class DebugCommand(string commandID, string commandDescription, string commandFormat, Func<bool>? condition, Action? onCommand)
    : BaseDebugCommand(commandID, commandDescription, commandFormat, condition)
{
    public void Invoke() => onCommand?.Invoke();
}

/// <summary>A console command with one argument. Not placed in any scene.</summary>
public sealed class DebugCommand<T1>(string commandID, string commandDescription, string commandFormat, Func<bool>? condition, Action<T1>? onCommand)
    : BaseDebugCommand(commandID, commandDescription, commandFormat, condition)
{
    public void Invoke(T1 value) => onCommand?.Invoke(value);
}
