namespace Kelvara.Gods;

/// <summary>Frigg's skill: a slot machine.</summary>
public sealed class GodFrigg : GodBaseAbility
{
    public enum GodFriggRewardType { DAMAGE_ENEMY = 0, BUFF_STAT = 1, GAIN_COIN = 2, GAIN_XP = 3, GAIN_SHIELD = 4, GAIN_ITEM = 5 }

    public override void ActiveAbility(BaseGodManager manager) { }
}
