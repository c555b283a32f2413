using Kelvara.Core;

namespace Kelvara.Gods;

/// <summary>The way to the god of this run: one component for the whole program. Without it there simply is no god.</summary>
public sealed class GodTrailsManager : BaseGodManager
{
    static GodTrailsManager? current;

    /// <summary>After every attempt with a god and a player: whether the skill is unlocked, and whether it fired.</summary>
    public static Action<GodSkillResult>? OnGodStatus;

    /// <summary>For every enemy that a god's blow is meant for.</summary>
    public static Action<GodSkillDamageEnemy>? OnGodDamageEnemy;
    public static Action<GodFrigg.GodFriggRewardType>? OnGodFriggReward;
    public static Action? OnGodFriggSpin;

    /// <summary>The name of a sound cue, and where it sounds.</summary>
    public static Action<string, SceneObject>? OnGodFateString;

    public static GodTrailsManager? instance => current.Alive();
    public static GodType GodActiveType => instance?.godType ?? GodType.None;

    /// <summary>The skill runs or waits for the next fight: the mana bar is locked.</summary>
    public static bool IsManaLocked => instance is { } god && (god.IsRunning || god.IsManaLocking);

    /// <summary>For a new or a resumed run.</summary>
    public static void Init() => instance?.Initialize();
    public static void ResetGodData() => instance?.ResetData();

    /// <summary>Prepares the effects of the god's skill for a run.</summary>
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

    /// <summary>True when the skill was used.</summary>
    public static bool PlayGodSkill()
    {
        if (instance?.UseGodTrail() != true) return false;
        ActionManager.OnUseGodTrail?.Invoke();
        return true;
    }

    /// <summary>Whether the skill fires by itself as soon as it can.</summary>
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
