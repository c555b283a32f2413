using Kelvara.Core;

namespace Kelvara.Weapons;

/// <summary>More shots for the rest of the run. Every chamber brings a new weapon, which gets those already earned, once.</summary>
public abstract class SplitShotProgression : IWeaponProgression
{
    Ability? holder;
    int given;

    /// <summary>So many more than the weapon has of its own.</summary>
    protected abstract int Earned { get; }

    public void PlayerReady() => Give();

    public virtual void Dispose() { }

    protected void Give()
    {
        if (GameCore.AbilityManager.CurrentAbility is not { } current) return;
        if (holder != current)
        {
            holder = current;
            given = 0;
        }
        if (Earned <= given) return;
        current.currentWeaponStat.AddStatModifier(new(CharacterStatType.SPLIT_SHOT, StatModifierType.FLAT, Earned - given));
        given = Earned;
    }
}
