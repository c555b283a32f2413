/*
 * Checks that asset loading calls back whether or not the asset exists, and that a component's
 * asset is released with it. Results are gathered in the shared Calls list. Loads need frames to
 * finish, so the world is stepped before the list is read.
 */
using Kelvara.Core;
using Kelvara.Tests.Engine;

namespace Kelvara.Tests.Core;

public class AssetLoadTests : EngineTest
{
    [Fact]
    public void Whoever_loads_always_goes_on()
    {
        using var log = Log.Record();
        World.Catalogue.Add("clip", () => "a clip", "clips");
        var owner = World.Add(new SceneObject("Owner")).Add(new Host());
        owner.Run(AssetLoadUtility.Load<string>("clip", (handle, clip) =>
        {
            Calls.Add($"{clip}");
            handle.Release();
        }));
        owner.Run(AssetLoadUtility.Load<string>("no clip", (_, clip) => Calls.Add($"{clip ?? "none"}")));
        owner.Run(AssetLoadUtility.LoadAll<string>("clips", (_, clips) => Calls.Add($"{clips.Length}")));
        owner.Run(AssetLoadUtility.LoadAll<string>("no clips", (_, clips) => Calls.Add($"{clips.Length}")));
        for (int i = 0; i < 3; i++) World.Step(Frame);
        // Sorted, as the order of completion does not matter. The missing clip arrives as null and
        // the missing label as an empty array, with one error logged between them.
        Assert.Equal(["0", "1", "a clip", "none"], Calls.Order(StringComparer.Ordinal));
        Assert.Single(log.Errors);
    }

    [Fact]
    public void An_asset_is_given_back_with_its_component()
    {
        int made = 0;
        // The factory numbers what it makes, so "clip 2" proves that the first clip was released
        // and not reused.
        World.Catalogue.Add("clip", () => $"clip {++made}");
        for (int i = 0; i < 2; i++)
        {
            var player = World.Add(new SceneObject("Player"));
            player.Add(new ClipLoader(Calls));
            World.Step(Frame);
            player.Destroy();
            World.Step(Frame);
        }

        Assert.Equal(["clip 1", "clip 2"], Calls);
    }

    sealed class ClipLoader(List<string> calls) : BaseAssetLoader<string>
    {
        protected override string GetAssetReference() => "clip";
        protected override void OnAssetLoadComplete(string? asset) => calls.Add(asset ?? "none");
    }
}
