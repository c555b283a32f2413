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
        Begin(3, 3);
    }

    void Begin(params ReadOnlySpan<int> chambers)
    {
        var floors = new List<FloorGenerateData> { Floor(1) };
        foreach (int count in chambers) floors.Add(Floor(count));
        map.GenerateNewPathUI(new() { FloorData = floors });
        map.SubmitFirstNode();

        static FloorGenerateData Floor(int count) => new()
        {
            MinNode = count,
            MaxNode = count,
            Chambers = new Dictionary<MapType, int> { [MapType.Normal] = 1 },
        };
    }

    public void Dispose() => ui.Dispose();

    [Fact]
    public void The_up_arrow_scrolls_to_the_floors_above()
    {
        Begin(2, 2, 2, 2, 2, 2, 2, 2, 2);
        map.Show();
        ui.Run(1);
        var top = map.NodeContainers[^1];
        float before = top.CanvasCentre.Y;
        ui.Keys.Press("upArrow");
        ui.Run(0.3f);
        Assert.True(top.CanvasCentre.Y < before - 100);
    }

    [Fact]
    public void The_next_chambers_stay_in_view_when_the_window_changes_its_shape()
    {
        Begin(2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2);
        CoreGameManager.Instance.CurrentFloor = 7;
        map.Show();
        ui.Run(1);
        float inWideWindow = NextChoices();
        ui.Canvas.Resize(1440, 1080);
        ui.Run(0.1f);
        Assert.Equal(inWideWindow, NextChoices(), tolerance: 1);
        ui.Canvas.Resize(1920, 1080);
        ui.Run(0.1f);
        Assert.Equal(inWideWindow, NextChoices(), tolerance: 1);

        float NextChoices() => map.NodeContainers[7].CanvasCentre.Y;
    }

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
        Assert.Equal(
            [UIChamberNodeButton.State.Disable, UIChamberNodeButton.State.Disable, UIChamberNodeButton.State.AlreadySelected],
            next.Select(button => button.NodeState));
    }

    [Fact]
    public void The_next_run_finds_nothing_of_the_last_one_on_its_map()
    {
        map.Show();
        ui.Run(1);
        ui.Click(map.NodeContainers[1].NodeButtons[1]);
        Begin(2, 4, 1);
        submitted.Clear();
        map.Show();
        ui.Run(1);
        var rows = map.NodeContainers.Select(row => row.NodeButtons).ToList();
        Assert.Equal([1, 2, 4, 1], rows.Select(row => row.Count));
        Assert.All(rows[1], button => Assert.True(button.Interactable));
        Assert.All(rows[2], button => Assert.Equal(UIChamberNodeButton.State.Disable, button.NodeState));
        ui.Click(rows[1][1]);
        Assert.Equal([map.GeneratedPath[1][1]], submitted);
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
