using Kelvara.Core;

namespace Kelvara.Gods;

/// <summary>Gives static access to the run's god. There is one instance for the
/// whole program; without it, the methods act as if no god were chosen.</summary>
public sealed class GodTrailsManager : BaseGodManager
{
    static GodTrailsManager? current;

    /// <summary>Raised after each attempt to use the skill, with whether it is unlocked and whether it fired.</summary>
    public static Action<GodSkillResult>? OnGodStatus;

    /// <summary>Raised for each enemy that a god skill is about to damage.</summary>
    public static Action<GodSkillDamageEnemy>? OnGodDamageEnemy;
    public static Action<GodFrigg.GodFriggRewardType>? OnGodFriggReward;
    public static Action? OnGodFriggSpin;

    /// <summary>Raised with the name of a sound cue and the object at which to play it.</summary>
    public static Action<string, SceneObject>? OnGodFateString;

    public static GodTrailsManager? instance => current.Alive();
    public static GodType GodActiveType => instance?.godType ?? GodType.None;

    /// <summary>True while the mana bar is locked: during the skill and between fights.</summary>
    public static bool IsManaLocked => instance is { } god && (god.IsRunning || god.IsManaLocking);

    /// <summary>Resets the god for a new or resumed run.</summary>
    public static void Init() => instance?.Initialize();
    public static void ResetGodData() => instance?.ResetData();

    /// <summary>Preloads the pooled effects of the god's skill.</summary>
    public static void InitVFXPooling()
    {
        if (instance is { } manager) GodActive()?.Ability.Initialize(manager);
    }

    /// <summary>The god of this run; null before one is chosen.</summary>
    public static GodsTrailsSO? GodActive() => GetGodsTrailData(GodActiveType);
    public static GodsTrailsSO? GetGodsTrailData(GodType type) => instance?.godPools.GetValueOrDefault(type);
    public static IReadOnlyList<GodsTrailsSO> GetAllGods() => instance?.GodTrailsSO ?? [];
    public static int GetLevel() => instance?.level ?? 0;
    public static bool IsUnlocked() => instance is { IsSkillUnlocked: true };

    public static Dictionary<CharacterStatType, float> GetGodStatForSave() => instance?.GetStatForSave() ?? [];
    public static void SetGodStatForSave(Dictionary<CharacterStatType, float>? stats) => instance?.SetStatForSave(stats);

    /// <summary>Tries to use the god's skill and returns true if it fired.</summary>
    public static bool PlayGodSkill()
    {
        if (instance?.UseGodTrail() != true) return false;
        ActionManager.OnUseGodTrail?.Invoke();
        return true;
    }

    /// <summary>Sets whether the skill fires automatically as soon as it is ready.</summary>
    public static void AutoGod(bool active)
    {
        if (instance is { } god) god.IsAutoGod = active;
    }

    public static void ToggleAutoGod() => AutoGod(instance is { IsAutoGod: false });

    protected override void OnCreate()
    {
        if (instance != null)
        {
            Enabled = false;
            Object.Destroy();
            return;
        }

        current = this;
        Object.KeepAcrossScenes();
    }
}
