using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Explains a stat beside its row: its value, what that means in play, and a remark when it is extreme.</summary>
public sealed class UIStatInfoPanel : UIAnchoredInfoPanel
{
    readonly Text name = Value(Style.Strong);
    readonly Text normalValue = Value(Style.Strong), unstableValue = Value(Style.Strong with { Color = Style.Rune });
    readonly Text normalDescription = Value(Style.Body).Wrapped(), extraDescription = Value(Style.Detail with { Color = Style.Gold }).Wrapped();
    UIItemStatButton? uiItemStat;

    public UIStatInfoPanel() : base(440) => layoutGroupRectTransform.Add(Row(8, name.Grow(), normalValue, unstableValue), normalDescription, extraDescription);

    public void SetData(UIItemStatButton stat)
    {
        uiItemStat = stat;
        float clamped = stat.ClampedFinalValue, final = stat.FinalValue;
        if (float.IsNaN(clamped) || float.IsNaN(stat.NormalValue) || float.IsNaN(stat.UnstableValue))
        {
            Log.Error("Cannot set item stat data to NaN value");
            return;
        }

        name.Value = UIItemStat.SignOf(stat.StatType) + UIItemStat.NameOf(stat.StatType);
        string remark = "";
        if (GameCore.GameConfig.StatConfigs.TryGetValue(stat.StatType, out var config))
        {
            normalDescription.Value = Describe(config, clamped, final);
            remark = LocalizeManager.Get(GetExtraDescription(stat.StatType, final, config.DescriptionExtra));
        }
        else
        {
            Log.Error($"Cannot find configuration of {stat.StatType} stat");
            normalDescription.Value = "";
        }

        extraDescription.Value = remark;
        extraDescription.Visible = remark.Length > 0;
        normalDescription.Visible = normalDescription.Value.Length > 0;
        ShowValues(stat.NormalValue, stat.UnstableValue);
        Anchor(stat, stat.GetInfoPanelRectTransform());
        Rebuild();
    }

    void ShowValues(float normal, float unstable)
    {
        var culture = Locales.Selected.Culture;
        normalValue.Value = normal.ToString("F2", culture);
        unstableValue.Value = unstable == 0 ? "" : string.Create(culture, $"( {(unstable > 0 ? "+" : "")}{unstable:F2} )");
        unstableValue.Visible = unstable != 0;
    }

    /// <summary>Returns the description of a stat's value. It uses the clamped
    /// value; only the extra life steal line uses the unclamped one.</summary>
    public static string Describe(CharacterStatConfig config, float clamped, float final)
    {
        float value = GetDescriptionVariableValue(config.StatType, clamped);
        bool isKnown = float.IsFinite(value);
        string key = !isKnown || value == 0 ? config.DescriptionNeutral : value > 0 ? config.DescriptionPositive : config.DescriptionNegative;
        string sentence = LocalizeManager.Get(key);
        if (sentence.Length == 0) return "";
        sentence = $"<b>{sentence}</b>";
        if (config.StatType == CharacterStatType.LIFE_STEAL && value > 0 && final >= 101)
        {
            sentence += $"\n<b>{LocalizeManager.Get("statsdesc.lifeSteal_positive101")}</b>";
        }

        value = MathF.Abs(value);
        if (config.StatType != CharacterStatType.HP_REGENERATION) return sentence.Fill(value, "F0");
        return sentence.Fill("amount", MathF.Ceiling((clamped + 1) / 100)).Fill(MathF.Max(0.01f, value), "F3");
    }

    /// <summary>Returns the number shown in the description: damage reduction in percent
    /// for armour, seconds between heals for regeneration, else the value itself.</summary>
    public static float GetDescriptionVariableValue(CharacterStatType type, float value) => type switch
    {
        CharacterStatType.ARMOR => (1 - 1 / (MathF.Abs(value) / 15 + 1)) * 100 * (value < 0 ? -1 : 1),
        CharacterStatType.HP_REGENERATION => 5 / ((value - 1) / 2.25f + 1),
        _ => value,
    };

    /// <summary>The id of the remark for an extreme value.</summary>
    public static string GetExtraDescription(CharacterStatType type, float value, string defaultKey) => StatRemarks.Find(type, value, defaultKey);

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        if (uiItemStat.IsAlive()) SetData(uiItemStat!);
    }
}
