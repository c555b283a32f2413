using Kelvara.Core;

namespace Kelvara.Gods;

/// <summary>The stat that a fate changes and the stat whose changes trigger it. They must differ, or the fate would trigger itself endlessly. Not
/// placed in any scene.</summary>
public struct FateStatChangeDetails(CharacterStatType statType, CharacterStatType activeType)
{
    public CharacterStatType statType = statType;
    public CharacterStatType activeType = activeType;
}

/// <summary>A temporary stat bonus of a fate, with its start and end time. Not placed in any scene.</summary>
public sealed class FateStats(float value, float startTime = -1, float endTime = -1)
{
    public float Value = value, StartTime = startTime, EndTime = endTime;
}

/// <summary>The base of fates that set a fixed bonus whenever a watched stat changes. Not placed in any scene.</summary>
public abstract class StatChangeIncreaseAbility : FateAbility, IStatChangeable
{
    protected float value = 0.1f;
    protected List<FateStatChangeDetails> details = [];

    public virtual void StatChange(CharacterStatType statType, bool isStable)
    {
        foreach (var detail in details)
        {
            if (detail.activeType == statType) ActiveAbility();
        }
    }

    public void ActiveAbility()
    {
        foreach (var detail in details) SetStat(detail.statType, value, isMain: true, isStable: true);
    }
}

/// <summary>The base of fates that grant a fraction of a watched stat, recalculated on every n-th change of it. Not placed in any scene.</summary>
public abstract class StatChangeMultiplyAbility : FateAbility, IStatChangeable
{
    protected float value = 0.1f, everyValue = 1;
    protected List<FateStatChangeDetails> details = [];
    protected int count;

    public virtual void StatChange(CharacterStatType statType, bool isStable)
    {
        foreach (var detail in details)
        {
            if (detail.activeType != statType || !(++count >= everyValue)) continue;
            count = 0;
            ActiveAbility();
        }
    }

    public void ActiveAbility()
    {
        foreach (var detail in details)
            SetStat(detail.statType, PlayerData.GetStatByType(detail.activeType, isClamped: true) * value, isMain: true, isStable: true);
    }
}
