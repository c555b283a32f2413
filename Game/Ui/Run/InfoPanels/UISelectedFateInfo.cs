using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Presentation;

namespace Kelvara.Ui;

/// <summary>One fate: name, level and what it does.</summary>
public sealed class UISelectedFateInfo : Picture
{
    const float Padding = 18, HeaderHeight = 34, Gap = 6;

    readonly Text _headerText = Value(Style.SmallName), _fateLevelText = Value(Style.SmallNumber);
    readonly Text _descriptionText = Value(Style.Detail).Wrapped();
    readonly Picture _fateLevel;

    public UISelectedFateInfo()
    {
        Sprite = Art.Card;
        BorderScale = 0.6f;
        Layout = new LineLayout(Axis.Vertical, spacing: Gap) { Padding = new(Padding, Padding - 2, Padding, Padding), Stretch = true, Spread = Spread.Start };
        _fateLevel = new Picture(Art.Row) { Color = Style.Violet.Fade(0.7f) }.With(_fateLevelText.Pin(Centre, 0, 1)).Size(34, 28);
        Add(Row(8, _headerText.Grow(), _fateLevel).Height(HeaderHeight), _descriptionText);
    }

    /// <summary>Shows a fate that is on offer.</summary>
    public void SetData(FateDetails fateDetail, Color godColor) => SetData(fateDetail, fateDetail.Level != 0, fateDetail.Level, godColor);

    /// <summary>Shows a fate that the player owns.</summary>
    public void SetData(FateDetails fateDetail, FateAbility fateAbility, Color godColor) =>
        SetData(fateDetail, fateAbility.isUpgrade, fateAbility.isUpgrade ? 1 : 0, godColor);

    void SetData(FateDetails fate, bool isUpgraded, int line, Color godColor)
    {
        _headerText.Value = fate.LocalizedName;
        _headerText.Color = godColor;
        _fateLevelText.Value = isUpgraded ? "II" : "I";
        _fateLevel.Visible = isUpgraded || !fate.Repeatable;
        var lines = fate.LocalizedDescription;
        _descriptionText.Value = line < lines.Count ? Tools.ApplyDescriptionColors(lines[line]) : "";
    }

    public void UpdateLayout() => Rebuild();

    /// <summary>Lays cards out in columns, all as high as the highest of them needs.</summary>
    public static void Arrange(Element container, int columns, float width, float gap = 12)
    {
        float height = 0;
        foreach (var o in container.Object.Children)
            if (o is { Active: true, Placed: UISelectedFateInfo card }) height = MathF.Max(height, card.HeightAt(width));
        container.Layout = new GridLayout(Math.Max(1, columns), width, height, gap);
    }

    float HeightAt(float width) => MathF.Ceiling(_descriptionText.PreferredSize(width - 2 * Padding).Y) + HeaderHeight + Gap + 2 * Padding;
}

/// <summary>The fates of one god that the player has chosen.</summary>
public sealed class UISelectedFateInfoPanel : Element
{
    const string SELECTED_FATE_INFO_POOLING_KEY = "UIPanel_SelectedFateInfo";
    const int MostColumns = 3;
    const float CardWidth = 300;

    readonly Text _godsTrailsText = Value(Style.Name);
    readonly Text none = Label("general.noFates", Style.Body);
    readonly Element _selectedFateContianer = new(new GridLayout(1, CardWidth, 100, 12));
    readonly PoolingObject _poolingObject = new();
    int columns = 1;

    public UISelectedFateInfoPanel()
    {
        Layout = new LineLayout(Axis.Vertical, spacing: 10);
        Add(_godsTrailsText, none, _selectedFateContianer);
    }

    public void SetData(GodsTrailsSO? godData)
    {
        ReturnAllPoolingObjects();
        if (godData == null)
        {
            Log.Error("No data to set to selected fate info panel.");
            return;
        }

        _godsTrailsText.Value = godData.GodName;
        _godsTrailsText.Color = godData.PrimaryColor;
        none.Visible = !FateManager.GetFateActive.TryGetValue(godData.GodType, out var fates);
        if (fates == null) return;
        if (fates.Count == 0)
        {
            Log.Error("No active fate's flavor to display.");
            return;
        }

        columns = Math.Min(fates.Count, MostColumns);
        Fill(_selectedFateContianer, _poolingObject, godData, fates);
    }

    /// <summary>Adds one card for each fate, in the order in which they were chosen.</summary>
    public static void Fill(Element container, PoolingObject pool, GodsTrailsSO god, IEnumerable<FateAbility> fates)
    {
        foreach (var fate in fates)
        {
            if (god.GetFateDetialById(fate.Id) is not { } details) continue;
            var card = pool.GetPoolingObject(static () => new UISelectedFateInfo(), SELECTED_FATE_INFO_POOLING_KEY);
            card.SetData(details, fate, god.PrimaryColor);
            container.Add(card);
            card.Object.SiblingIndex = int.MaxValue;
            card.Visible = true;
        }
    }

    public void ReturnAllPoolingObjects() => _poolingObject.SetObjectsActive(false);

    public void UpdateLayout()
    {
        UISelectedFateInfo.Arrange(_selectedFateContianer, columns, CardWidth);
        Rebuild();
    }
}
