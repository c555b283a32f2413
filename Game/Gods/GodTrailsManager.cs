namespace Kelvara.Gods;

/// <summary>The way to the god of this run.</summary>
public static class GodTrailsManager
{
    /// <summary>True when the skill was used.</summary>
    public static bool PlayGodSkill() => false;
}
