namespace Kelvara.Tests.Engine;

public class CatalogueTests : EngineTest
{
    int made;

    public CatalogueTests()
    {
        World.Catalogue.Add("rock", () =>
        {
            made++;
            return "a rock";
        }, "props", "stone");
        World.Catalogue.Add("barrel", () => "a barrel", "props");
        World.Catalogue.Add<Func<SceneObject>>("Crate", () => () => new SceneObject("Crate"), "props");
    }

    [Fact]
    public void An_asset_lives_from_its_first_user_to_its_last()
    {
        AssetHandle<string> a = World.Catalogue.Load<string>("rock"), b = World.Catalogue.Load<string>("stone");
        Assert.True(a is { IsRunning: true, Succeeded: false });
        World.Step(Frame);
        Assert.Equal(("a rock", "a rock", 1), (a.Result, b.Result, made));
        a.Release();
        a.Release();
        World.Catalogue.Load<string>("rock");
        World.Step(Frame);
        Assert.Equal((false, 1), (a.IsValid, made));
    }

    [Fact]
    public void Labels_failures_and_early_releases()
    {
        using var log = Log.Record();
        World.Catalogue.LoadAll<string>("props").Completed += h => Calls.AddRange(h.Result!);
        World.Catalogue.LoadAll<string>("nothing").Completed += h => Calls.Add($"{h.Succeeded}{h.Result!.Count}");
        World.Catalogue.Load<string>("Crate").Completed += h => Calls.Add($"{h.Succeeded}");
        var early = World.Catalogue.Load<string>("rock");
        early.Completed += _ => Calls.Add("never");
        early.Release();
        World.Step(Frame);
        Assert.Equal("a barrel a rock True0 False", Take());
        Assert.Single(log.Errors);
    }

    [Fact]
    public void A_template_becomes_an_object_that_its_handle_destroys()
    {
        var crate = World.Catalogue.Instantiate("Crate");
        for (int i = 0; i < 2; i++) World.Step(Frame);
        var o = crate.Result!;
        Assert.Equal(o, World.Find("Crate"));
        crate.Release();
        World.Step(Frame);
        Assert.False(o.IsAlive());
    }
}
