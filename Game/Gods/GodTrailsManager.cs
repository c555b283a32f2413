using Kelvara.Core;

namespace Kelvara.Gods;

/// <summary>The way to the god of this run.</summary>
public static class GodTrailsManager
{
    public static GodType GodActiveType { get; private set; }

    /// <summary>The god of this run; null before one is chosen.</summary>
    public static GodsTrailsSO? GodActive() => GetGodsTrailData(GodActiveType);
    public static GodsTrailsSO? GetGodsTrailData(GodType type) => GameDataCenter.Assets.All<GodsTrailsSO>().FirstOrDefault(god => god.GodType == type);

    /// <summary>For a new or a resumed run.</summary>
    public static void Init() { }

    /// <summary>Prepares the effects of the god's skill for a run.</summary>
    public static void InitVFXPooling() { }
    public static Dictionary<CharacterStatType, float> GetGodStatForSave() => [];
    public static void SetGodStatForSave(Dictionary<CharacterStatType, float> stats) { }

    /// <summary>True when the skill was used.</summary>
    public static bool PlayGodSkill() => false;
}
