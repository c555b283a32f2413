using Kelvara.Core;

namespace Kelvara.Weapons;

/// <summary>Casts lightning that jumps from enemy to enemy.</summary>
public sealed class ChainLightning : Component
{
    public void CastChainLightning(DamageInfo damageInfo, Vector3 pos, int maxTargets) { }
}
