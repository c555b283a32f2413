namespace Kelvara.Combat;

/// <summary>Something that can receive status effects.</summary>
public interface IEffectable
{
    void ApplyStatusEffect(BaseStatusEffectSO effect);
    void RemoveStatusEffect(BaseStatusEffectSO effect);
}
