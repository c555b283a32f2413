/*
 * Shows the run's counters as an icon with a number, one small class for each kind. Their update
 * methods pass the number to Count, which stores it as the bounded value, and the resulting event
 * redraws the text.
 */
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The base of the run's counters, such as coins or rerolls: an icon and a number.</summary>
public abstract class UICurrency : BaseUIFloatValue
{
    protected UICurrency(Sprite icon)
    {
        Layout = new LineLayout(Axis.Horizontal, spacing: 6);
        var number = Value(Style.Strong);
        Add(Icon(icon, 40), number);
        Object.Add(new UIValueTextVisual(number));
    }

    /// <summary>Sets the number. The first call initialises the counter.</summary>
    protected void Count(float value)
    {
        // Before InitValue the setter raises no event, so the text would stay unwritten. The
        // bounds also matter: the default maximum of 0 would press each number down to 0. Negative
        // numbers become 0.
        if (!IsInit) InitValue(0, 0, float.MaxValue);
        Value = value;
    }
}

/// <summary>
/// The update methods take a single float, so that UIGameplayInfo can subscribe them directly to
/// the player data's events.
/// </summary>
public sealed class UICurrencyNorseCoin() : UICurrency("GameInfo_NorseCoin") { public void UpdateNorseCoinValue(float value) => Count(value); }
public sealed class UICurrencyLevelUP() : UICurrency("GameInfo_LevelUp") { public void UpdateLevelUpValue(float value) => Count(value); }
public sealed class UICurrencyTreasureBox() : UICurrency("GameInfo_TreasureBox") { public void UpdateTreasureBoxValue(float value) => Count(value); }
public sealed class UICurrencyReroll() : UICurrency("GameInfo_Reroll") { public void UpdateRerollValue(float value) => Count(value); }
public sealed class UICurrencyStoreExp() : UICurrency("GameInfo_ExpBag") { public void UpdateStoreExpValue(float value) => Count(value); }
public sealed class UICurrencyStoreCoin() : UICurrency("GameInfo_CoinBag") { public void UpdateStoreCoinValue(float value) => Count(value); }
public sealed class UICurrencyFertilizer() : UICurrency("GameInfo_Fertilizer") { public void UpdateFertilizerValue(float value) => Count(value); }
