using Kelvara.Items;

namespace Kelvara.Gods;

/// <summary>What the prophet offers on a card.</summary>
public abstract class BaseProphetReward;

/// <summary>An item, weapon or augment.</summary>
public abstract class BaseItemConfigProphetReward : BaseProphetReward
{
    public BaseItemConfigSO? data;

    public BaseItemConfigSO? GetRewardData() => data;
}

public abstract class BaseFateFlavorProphetReward : BaseProphetReward
{
    public FateDetails? fateFlavorData;
}
