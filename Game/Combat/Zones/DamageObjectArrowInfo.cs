using Kelvara.Core;
using Kelvara.Presentation;

namespace Kelvara.Combat;

/// <summary>Describes an arrow of damage with the same values as <see cref="DamageObjectAreaInfo"/>. No request takes it. Not placed in any scene.</summary>
public record struct DamageObjectArrowInfo(
    DamageInfo damageInfo,
    ObjectTemplate? particle,
    Vector3 position,
    Quaternion rotation,
    Vector3 size,
    float indicatorDuration,
    float damageStartDelay,
    float damageDuration,
    float particleLifeTime,
    float lifetime,
    bool particleOverrideSize);
