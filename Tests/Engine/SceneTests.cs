namespace Kelvara.Tests.Engine;

public class SceneTests : EngineTest
{
    public SceneTests()
    {
        foreach (string name in (string[])["menu", "run", "cave"])
            World.Scenes.Register(name, scene => scene.Add(new SceneObject(name)).Add(new Probe(name, Calls)));
    }

    [Fact]
    public void A_load_replaces_all_but_the_persistent_and_is_done_after_the_starts()
    {
        var keeper = PutHost("keeper");
        keeper.Object.KeepAcrossScenes();
        World.Scenes.Load("menu");
        World.Step(Frame);
        Take();
        keeper.Run(Switch());
        for (int i = 0; i < 2; i++) World.Step(Frame);
        Assert.Equal(
            "menu.physics menu.frame ask menu.late menu.disable menu.destroy run.create run.enable run.start run.physics run.frame done run.late",
            Take());
        Assert.Equal(("run", true), (World.Scenes.Active.Name, keeper.IsAlive()));

        IEnumerator<Wait> Switch()
        {
            yield return Wait.Frame;
            Calls.Add("ask");
            yield return World.Scenes.Load("run");
            Calls.Add("done");
        }
    }

    [Fact]
    public void What_is_unloaded_first_is_gone_before_the_next_is_there()
    {
        World.Scenes.Load("run");
        World.Scenes.Add("cave");
        World.Step(Frame);
        Take();
        World.Scenes.Unload("cave");
        var added = World.Scenes.Add("cave");
        World.Step(Frame);
        Assert.StartsWith("cave.disable cave.destroy cave.create cave.enable cave.start", Take("cave"));
        Assert.Equal((false, "run", 1), (added.IsRunning, World.Scenes.Active.Name, World.FindAll<Probe>().Count(p => p.Object.Name == "cave")));
    }

    [Fact]
    public void An_unknown_name_is_one_error_and_the_caller_goes_on()
    {
        using var log = Log.Record();
        PutHost().Run(Steps());
        World.Step(Frame);
        Assert.Equal("on", Take());
        Assert.Single(log.Errors);

        IEnumerator<Wait> Steps()
        {
            yield return World.Scenes.Load("nowhere");
            Calls.Add("on");
        }
    }
}
