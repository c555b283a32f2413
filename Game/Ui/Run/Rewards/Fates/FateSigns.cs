namespace Kelvara.Ui;

/// <summary>The emblem on each fate's card, so that the fates of one god can be told apart at a glance.</summary>
public static class FateSigns
{
    // For each god, the icon names of its fates, ordered by fate number.
    static readonly Dictionary<string, string[]> signs = new()
    {
        ["G01"] = ["armor", "thorn", "hammer", "wall", "fist", "broken", "heart", "push", "anvil", "scales", "hourglass", "tree", "echo", "revive"],
        ["G02"] = ["jar", "poison", "evasion", "scroll", "tree", "pray", "eye", "thorn", "spark", "bolt", "fist", "skull", "book", "flame"],
        ["G03"] = ["loom", "thorn", "leaf", "regen", "magnet", "pray", "luck", "drop", "flame", "star", "spiral", "cyclone", "sun", "endless"],
        ["G04"] = ["burst", "thorn", "boot", "tree", "sun", "heart", "armor", "regen", "drop", "flag", "fist", "leaf", "revive", "poison"],
        ["G05"] = ["eye", "bomb", "sack", "boot", "speed", "blind", "ghost", "sword", "fang", "cyclone", "dash", "moon", "wind", "evasion"],
        ["G06"] = ["fist", "broken", "thorn", "fang", "heart", "chain", "split", "hourglass", "hammer", "sword", "boot", "wolf", "skull", "armor"],
        ["G07"] = ["tag", "ship", "people", "scales", "chest", "armor", "regen", "crown", "wave", "leaf", "jar", "rain", "wind", "sack"],
        ["G08"] = ["thorn", "drop", "evasion", "wave", "cyclone", "reroll", "spiral", "rain", "ship", "leaf", "skull", "scales", "rune", "fist"],
    };

    /// <summary>Returns the icon for an id like "G01_F03", or a rune if the fate has none.</summary>
    public static Sprite Of(string fateId)
    {
        if (fateId.Split("_F") is not [var god, var digits] || !int.TryParse(digits, out int number)) return "g_rune";
        return "g_" + (signs.GetValueOrDefault(god)?.ElementAtOrDefault(number - 1) ?? "rune");
    }
}
