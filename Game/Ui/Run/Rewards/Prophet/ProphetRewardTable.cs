using Kelvara.Gods;

namespace Kelvara.Ui;

/// <summary>The rewards that the player has chosen in one visit to the prophet, in the order of choice.</summary>
public sealed class ProphetRewardTable
{
    readonly List<BaseProphetReward> _rewards = [];

    public void AddReward(BaseProphetReward reward) => _rewards.Add(reward);
    public List<BaseProphetReward> GetRewards() => _rewards;

    /// <summary>Gives all rewards to the player. An exception in one is logged and does not stop the others.</summary>
    public void ClaimRewards()
    {
        foreach (var reward in _rewards)
        {
            string id = reward.GetRewardId();
            try
            {
                reward.GiveReward();
                GameCore.PlayerData.ResultGameData.SelectProphetRewards.Add(id);
            }
            catch (Exception e)
            {
                Log.Error($"Cannot claim {id} reward. \n{e}");
            }
        }
    }
}
