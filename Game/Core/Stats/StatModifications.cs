namespace Kelvara.Core;

/// <summary>The percentages that scale later gains of a stat, one for each stat.</summary>
sealed class StatModifications
{
    readonly List<StatModifier> all = [];

    /// <summary>Merges into the existing modification for the same stat. A new one is always a percentage.</summary>
    public void Add(StatModifier modifier)
    {
        int i = all.FindIndex(known => known.statType == modifier.statType);
        if (i < 0)
        {
            all.Add(new(modifier.statType, StatModifierType.PERCENT, modifier.value));
            return;
        }

        var merged = all[i];
        merged.AddStat(modifier);
        all[i] = merged;
    }

    public StatModifier ApplyTo(StatModifier gain)
    {
        int i = all.FindIndex(known => known.statType == gain.statType);
        if (i >= 0) gain.ApplyModificationStat(all[i]);
        return gain;
    }

    public void Set(IEnumerable<StatModifier> modifiers)
    {
        all.Clear();
        all.AddRange(modifiers);
    }

    public void Clear() => all.Clear();
    public List<StatModifier> ToList() => [.. all];
}
