namespace Kelvara.Enemies;

/// <summary>Tracks the aura enemies of a chamber and limits how many have the same aura.</summary>
public sealed class AuraEnemyController
{
    readonly List<AuraEffectManager> auraEffectManagers = [];

    public void AddAuraEnemy(AuraEffectManager manager)
    {
        if (!auraEffectManagers.Contains(manager)) auraEffectManagers.Add(manager);
    }

    public void RemoveAuraEnemy(AuraEffectManager manager) => auraEffectManagers.Remove(manager);

    /// <summary>Picks a random aura that has not reached its limit. Returns false if there is none.</summary>
    public bool GetAvailableAuraEffect(AuraEffectConfigSO config, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out AuraEffectData? aura)
    {
        var shuffled = config.AuraEffectData.ToList();
        World.Current.Random.Shuffle(shuffled);
        aura = shuffled.Find(data => data.LimitEffect < 0 || data.LimitEffect > auraEffectManagers.Count(m => m.GetAuraEffect() == data.AuraStatus.Value));
        return aura != null;
    }
}
