using System.Collections;
using System.Text.Json;

namespace Kelvara.Engine;

public sealed record SchemeDevice
{
    public string DevicePath { get; init; } = "";
    public bool IsOptional { get; init; }
    public bool IsOR { get; init; }
}

/// <summary>A set of devices that a player uses together.</summary>
public sealed record ControlScheme
{
    public string Name { get; init; } = "";
    public string BindingGroup { get; init; } = "";
    public IReadOnlyList<SchemeDevice> Devices { get; init; } = [];
}

/// <summary>A group of input actions that are enabled and disabled together.</summary>
public sealed class InputMap
{
    internal InputMap(InputSystem system, string name, IReadOnlyList<InputBinding> bindings)
    {
        System = system;
        Name = name;
        Bindings = bindings;
    }

    public string Name { get; }
    public IReadOnlyList<InputAction> Actions { get; internal set; } = [];
    public IReadOnlyList<InputBinding> Bindings { get; }
    public bool Enabled { get; private set; }
    internal InputSystem System { get; }
    /// <summary>Incremented on each enable and disable, so that event dispatch can detect a handler switching the map.</summary>
    internal int Round { get; private set; }

    public void Enable()
    {
        if (Enabled) return;
        Enabled = true;
        Round++;
        System.Enable(this);
        foreach (var action in Actions) action.Begin();
    }

    /// <summary>Disables the map and cancels its active actions.</summary>
    public void Disable()
    {
        if (!Enabled) return;
        Enabled = false;
        Round++;
        System.Disable(this);
        foreach (var action in Actions) action.End();
    }

    public InputAction? Find(string name)
    {
        foreach (var action in Actions) if (action.Name == name || action.Id == name) return action;
        return null;
    }

    internal void Hear(InputDevice device, string control)
    {
        int round = Round;
        foreach (var action in Actions)
        {
            if (!Enabled || Round != round) return;
            action.Hear(device, control);
        }
    }
}

/// <summary>The maps, actions and bindings of a JSON document.</summary>
public sealed class InputActions : IEnumerable<InputAction>
{
    sealed record ActionText(string Name, string Type = "Button", string Id = "", string Processors = "", bool InitialStateCheck = false);
    sealed record MapText(string Name, string Id = "", ActionText[]? Actions = null, InputBinding[]? Bindings = null);
    sealed record Document(int Version = 1, string Name = "", MapText[]? Maps = null, ControlScheme[]? ControlSchemes = null);

    static readonly JsonSerializerOptions form = new() { PropertyNamingPolicy = JsonNamingPolicy.CamelCase };

    InputActions(string name, IReadOnlyList<InputMap> maps, IReadOnlyList<ControlScheme> schemes)
    {
        Name = name;
        Maps = maps;
        ControlSchemes = schemes;
    }

    public string Name { get; }
    public IReadOnlyList<InputMap> Maps { get; }
    public IReadOnlyList<ControlScheme> ControlSchemes { get; }
    public IEnumerable<InputBinding> Bindings => Maps.SelectMany(static m => m.Bindings);

    /// <summary>Parses the JSON and binds it to a world's input system, by default that of the current world.</summary>
    public static InputActions Parse(string json, World? world = null)
    {
        var document = JsonSerializer.Deserialize<Document>(json, form) ?? throw new JsonException("The document of the input actions is empty.");
        var system = (world ?? World.Current).Input;
        return new(document.Name, [.. (document.Maps ?? []).Select(m => Build(m, system))], document.ControlSchemes ?? []);
    }

    public void Enable()
    {
        foreach (var map in Maps) map.Enable();
    }

    public void Disable()
    {
        foreach (var map in Maps) map.Disable();
    }

    public bool Contains(InputAction action) => Maps.Contains(action.Map);

    public InputMap FindMap(string name) =>
        Maps.FirstOrDefault(m => m.Name == name) ?? throw new KeyNotFoundException($"'{Name}' has no input map '{name}'.");

    /// <summary>Finds an action by name, by "map/name" or by id. Returns null if there is none, unless asked to throw.</summary>
    public InputAction? FindAction(string nameOrId, bool throwIfNotFound = false)
    {
        foreach (var map in Maps)
        {
            string name = nameOrId.StartsWith(map.Name + "/", StringComparison.Ordinal) ? nameOrId[(map.Name.Length + 1)..] : nameOrId;
            if (map.Find(name) is { } action) return action;
        }
        if (throwIfNotFound) throw new KeyNotFoundException($"'{Name}' has no input action '{nameOrId}'.");
        return null;
    }

    /// <summary>Finds the first binding that matches the mask, and its action. Returns its index within its map, or -1.</summary>
    public int FindBinding(InputBinding mask, out InputAction? action)
    {
        foreach (var map in Maps)
        {
            for (int i = 0; i < map.Bindings.Count; i++)
            {
                if (!mask.Covers(map.Bindings[i])) continue;
                action = map.Find(map.Bindings[i].Action);
                return i;
            }
        }
        action = null;
        return -1;
    }

    public IEnumerator<InputAction> GetEnumerator() => Maps.SelectMany(static m => m.Actions).GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    static InputMap Build(MapText text, InputSystem system)
    {
        var map = new InputMap(system, text.Name, text.Bindings ?? []);
        map.Actions = [.. (text.Actions ?? []).Select(a =>
            new InputAction(map, a.Name, a.Id, Enum.Parse<InputActionType>(a.Type), a.InitialStateCheck))];
        InputSource? composite = null;
        foreach (var binding in map.Bindings)
        {
            if (binding.IsPartOfComposite)
            {
                (composite ?? throw new JsonException($"'{text.Name}': '{binding.Path}' is a part of nothing.")).AddPart(binding);
                continue;
            }
            var action = Array.Find(text.Actions ?? [], a => a.Name == binding.Action)
                ?? throw new JsonException($"'{text.Name}': '{binding.Path}' is bound to '{binding.Action}', which does not exist.");
            var source = new InputSource(binding, action.Processors);
            composite = binding.IsComposite ? source : null;
            map.Find(action.Name)!.Sources.Add(source);
        }
        return map;
    }
}
