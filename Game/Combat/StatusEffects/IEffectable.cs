namespace Kelvara.Combat;

/// <summary>What status effects can act on.</summary>
public interface IEffectable
{
    void ApplyStatusEffect(BaseStatusEffectSO effect);
    void RemoveStatusEffect(BaseStatusEffectSO effect);
}
