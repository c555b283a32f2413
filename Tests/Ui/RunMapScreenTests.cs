using Kelvara.Core;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

/// <summary>Choosing the next chamber with keys and mouse.</summary>
public sealed class RunMapScreenTests : IDisposable
{
    readonly TestUi ui = new();
    readonly UIChamberSelection map;
    readonly List<ChamberNode> submitted = [];

    public RunMapScreenTests()
    {
        CoreGameManager.Instance.SaveLoadSystem.GetCurrentGameData();
        map = ui.Get<UIChamberSelection>(UIKey.ChamberSelection);
        map.OnSubmitChamber += submitted.Add;
        var floor = new FloorGenerateData { MinNode = 3, MaxNode = 3, Chambers = new Dictionary<MapType, int> { [MapType.Normal] = 1 } };
        map.GenerateNewPathUI(new() { FloorData = [new FloorGenerateData { Chambers = floor.Chambers }, floor, floor] });
        map.SubmitFirstNode();
    }

    public void Dispose() => ui.Dispose();

    [Fact]
    public void Only_what_the_last_chamber_leads_to_can_be_entered_and_only_once()
    {
        Assert.Equal(1, CoreGameManager.Instance.CurrentFloor);
        map.Show();
        ui.Run(1);
        var next = map.NodeContainers[1].NodeButtons;
        Assert.All(next, button => Assert.True(button.Interactable));
        Assert.All(map.NodeContainers[2].NodeButtons, button => Assert.False(button.Interactable));

        ui.Click(map.NodeContainers[2].NodeButtons[0]);
        Assert.Single(submitted);
        ui.Click(next[2]);
        ui.Click(next[0]);
        Assert.Equal([map.GeneratedPath[0][0], next[2].Node], submitted);
        Assert.Equal(2, CoreGameManager.Instance.CurrentFloor);
        Assert.Equal(next[2].Node, map.CurrentSubmittedNode);

        map.Show();
        ui.Run(1);
        Assert.Equal(next[2].Node.GetOutAdjacentNode(), map.NodeContainers[2].NodeButtons.Where(button => button.Interactable).Select(button => button.Node));
        Assert.Equal([UIChamberNodeButton.State.Disable, UIChamberNodeButton.State.Disable, UIChamberNodeButton.State.AlreadySelected], next.Select(button => button.NodeState));
    }

    [Fact]
    public void Keys_go_from_chamber_to_chamber()
    {
        map.Show();
        ui.Run(1);
        ui.Tap("d", "d", "enter");
        Assert.Equal(2, submitted.Count);
        Assert.Equal(1, submitted[1].Floor - 1);
    }
}
