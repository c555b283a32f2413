using Kelvara.Gods;

namespace Kelvara.Ui;

/// <summary>What the player has chosen in one visit to the prophet, in that order.</summary>
public sealed class ProphetRewardTable
{
    readonly List<BaseProphetReward> _rewards = [];

    public void AddReward(BaseProphetReward reward) => _rewards.Add(reward);
    public List<BaseProphetReward> GetRewards() => _rewards;

    /// <summary>Gives each of them. One that fails does not keep the others back.</summary>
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
