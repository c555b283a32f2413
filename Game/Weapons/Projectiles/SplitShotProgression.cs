using Kelvara.Core;

namespace Kelvara.Weapons;

/// <summary>The base of weapon progressions that grant extra projectiles for the rest
/// of the run. Each chamber's new weapon receives the earned amount once.</summary>
public abstract class SplitShotProgression : IWeaponProgression
{
    Ability? holder;
    int given;

    public abstract int Earned { get; }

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
        ActionManager.OnWeaponStatChange?.Invoke(CharacterStatType.SPLIT_SHOT);
    }
}
