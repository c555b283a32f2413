namespace Kelvara.Enemies;

/// <summary>A chamber's register of enemies with an aura: it limits how many carry the same one.</summary>
public sealed class AuraEnemyController
{
    readonly List<AuraEffectManager> auraEffectManagers = [];

    public void AddAuraEnemy(AuraEffectManager manager)
    {
        if (!auraEffectManagers.Contains(manager)) auraEffectManagers.Add(manager);
    }

    public void RemoveAuraEnemy(AuraEffectManager manager) => auraEffectManagers.Remove(manager);

    /// <summary>One of the auras that still have room, at random.</summary>
    public bool GetAvailableAuraEffect(AuraEffectConfigSO config, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out AuraEffectData? aura)
    {
        var shuffled = config.AuraEffectData.ToList();
        World.Current.Random.Shuffle(shuffled);
        aura = shuffled.Find(data => data.LimitEffect < 0 || data.LimitEffect > auraEffectManagers.Count(m => m.GetAuraEffect() == data.AuraStatus.Value));
        return aura != null;
    }
}
