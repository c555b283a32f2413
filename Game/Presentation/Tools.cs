using System.Globalization;
using System.Text;
using Kelvara.Core;

namespace Kelvara.Presentation;

/// <summary>The effect pool, and small helpers for animations, colours and texts.</summary>
public static class Tools
{
    static readonly (int Value, string Sign)[] numerals =
    [
        (1000, "M"), (900, "CM"), (500, "D"), (400, "CD"), (100, "C"), (90, "XC"), (50, "L"), (40, "XL"), (10, "X"), (9, "IX"), (5, "V"), (4, "IV"), (1, "I"),
    ];

    static SceneObject? VFXPool;

    /// <summary>The parent of all pooled effects; null before the first one.</summary>
    public static SceneObject? GetVFXTransform => VFXPool.Alive();

    /// <summary>Returns an inactive copy of the template from the caller's pool, or a new
    /// one. The caller positions and activates it. Key 0 uses the template's id.</summary>
    public static SceneObject? UseObjectPooling(Dictionary<int, List<SceneObject>> pool, ObjectTemplate? template, int key = 0)
    {
        if (template == null) return null;
        if (key == 0) key = template.InstanceId;
        if (!pool.TryGetValue(key, out var copies)) pool[key] = copies = [];
        copies.RemoveAll(static copy => !copy.IsAlive());    // destroyed with their scene

        return GetPooledObjectSelf(copies) ?? AddCopy(copies, template);
    }

    /// <summary>Fills the pool with copies before a fight needs them.</summary>
    public static void Prepare(Dictionary<int, List<SceneObject>> pool, ObjectTemplate template, int count)
    {
        if (!pool.TryGetValue(template.InstanceId, out var copies)) pool[template.InstanceId] = copies = [];
        copies.RemoveAll(static copy => !copy.IsAlive());
        while (copies.Count < count) AddCopy(copies, template);
    }

    static SceneObject AddCopy(List<SceneObject> copies, ObjectTemplate template)
    {
        var copy = template.Create();
        copy.Active = false;
        Root().Add(copy);
        copies.Add(copy);
        return copy;
    }

    /// <summary>Takes a copy from the pool, positions it and activates it.</summary>
    public static SceneObject? ShowPooled(Dictionary<int, List<SceneObject>> pool, ObjectTemplate? template,
        Vector3 position, Quaternion? rotation = null, int key = 0)
    {
        if (UseObjectPooling(pool, template, key) is not { } copy) return null;
        copy.Position = position;
        copy.Rotation = rotation ?? Quaternion.Identity;
        copy.Active = true;
        return copy;
    }

    public static SceneObject? GetPooledObjectSelf(List<SceneObject> list)
    {
        foreach (var copy in list) if (copy.IsAlive() && !copy.Active) return copy;
        return null;
    }

    public static SceneObject? GetPooledObjectHierarchy(List<SceneObject> list)
    {
        foreach (var copy in list) if (copy.IsAlive() && !copy.ActiveInHierarchy) return copy;
        return null;
    }

    public static bool AnimationIsPlay(Animator animator, string name) => animator.StateHash == Animator.Hash(name);

    public static bool CanPlay(ModelView? model, string? name, int layerIndex = 0) =>
        model.IsAlive() && !string.IsNullOrEmpty(name) && model.Object.Active;

    /// <summary>Creates an instance of the class with this full name. Returns null if there is none.</summary>
    public static object? CreateInstance(string className)
    {
        if (typeof(Tools).Assembly.GetType(className) is { IsAbstract: false } type) return Activator.CreateInstance(type);
        Log.Error($"Type {className} not found.");
        return null;
    }

    /// <summary>Returns a number in Roman numerals, or an empty string for 0 or less.</summary>
    public static string NumberToRomanNumeral(int level)
    {
        var text = new StringBuilder();
        foreach (var (value, sign) in numerals)
        {
            for (; level >= value; level -= value) text.Append(sign);
        }

        return text.ToString();
    }

    /// <summary>Parses "#RRGGBB", "#RRGGBBAA" or an HTML colour name. Returns white for anything else.</summary>
    public static Color HexToColor(string hex)
    {
        if (System.Drawing.Color.FromName(hex) is { IsKnownColor: true, IsSystemColor: false } named) return Color.Hex((uint)named.ToArgb() & 0xffffff);
        if (hex is not ['#', .. var digits] || digits.Length is not (6 or 8)) return Color.White;
        if (!uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint value)) return Color.White;
        return digits.Length == 6 ? Color.Hex(value) : Color.Hex(value >> 8, (value & 255) / 255f);
    }

    /// <summary>Replaces the words POSITIVE and NEGATIVE in colour tags with their colour codes.</summary>
    public static string ApplyDescriptionColors(string? text) => ApplyNegativeDescriptionColor(ApplyPositiveDescriptionColor(text));

    public static string ApplyPositiveDescriptionColor(string? text) => ColorWord(text, "POSITIVE");
    public static string ApplyNegativeDescriptionColor(string? text) => ColorWord(text, "NEGATIVE");

    /// <summary>Shuffles a list with the effects' random generator, so a resumed run does not repeat the order.</summary>
    public static void ShuffleList<T>(IList<T> list) => Effects.Random.Shuffle(list);

    static string ColorWord(string? text, string word) =>
        text == null
            ? ""
            : text.Replace(word, CoreGameManager.hasInstance ? GameCore.GameConfig.GetHexStringOfDescriptionColor(word) : "#FFFFFF", StringComparison.Ordinal);

    static SceneObject Root() => VFXPool.Alive() is { } root && root.Owned ? root : VFXPool = World.Current.Add(new SceneObject("VFXPooling"));
}
