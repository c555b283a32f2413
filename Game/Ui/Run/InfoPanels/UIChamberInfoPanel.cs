using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The tooltip of a chamber on the run map.</summary>
public sealed class UIChamberInfoPanel : UIAnchoredInfoPanel
{
    readonly Text header = Value(Style.Name), description = Value(Style.Body).Wrapped();
    readonly Picture scene = new Picture().Height(210);
    UIChamberNodeButton? chamberNode;

    public UIChamberInfoPanel() : base(420) => layoutGroupRectTransform.Add(scene, header, description);

    public void SetData(UIChamberNodeButton node)
    {
        chamberNode = node;
        var chamber = GameCore.GameConfig.GetChamberConfig(node.Node.MapType);
        header.Value = chamber.GetLocalizeName();
        header.Color = chamber.MainColor;
        scene.Sprite = $"chamber_{node.Node.MapType.ToString().ToLowerInvariant()}";
        description.Value = chamber.GetLocalizeDescription();
        Anchor(node, node.GetInfoPanelRectTransform());
        Rebuild();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        if (chamberNode.IsAlive()) SetData(chamberNode!);
    }
}
