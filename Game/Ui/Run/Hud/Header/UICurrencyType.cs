namespace Kelvara.Ui;

/// <summary>The counters that a header can show.</summary>
[Flags]
public enum UICurrencyType
{
    NONE = 0,
    NORSE_COIN = 1,
    LEVELUP = 2,
    TREASURE_BOX = 4,
    REROLL = 8,
    STORE_EXP = 16,
    STORE_COIN = 32,
    FERTILIZER = 64,
    EXP = 128,
}
