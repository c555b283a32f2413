using System.Diagnostics;

namespace Kelvara.Tests.Engine;

public sealed class DataTests : IDisposable
{
    public abstract record Power
    {
        [Between(0, 100)] public float Chance { get; init; }
    }
    public sealed record Burn(int Seconds) : Power;
    public sealed record Freeze : Power { public Ref<Rune>? Rune { get; init; } }
    public sealed record Rune : Asset { public required string Title { get; init; } }
    public sealed record Blade : Asset
    {
        [Between(1, 9)] public int Reach { get; init; } = 1;
        public IReadOnlyList<Power> Powers { get; init; } = [];
        public Curve? Swing { get; init; }
    }

    readonly string folder = Directory.CreateTempSubdirectory("kelvara-data").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    void Write(string file, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, file))!);
        SafeFile.Write(Path.Combine(folder, file), text);
    }

    Assets Load() => Assets.Load(folder, ("blades", typeof(Blade)), ("runes", typeof(Rune)), ("none", typeof(Rune)));

    [Fact]
    public void Records_of_a_family_and_references()
    {
        Write("blades/a.json", """
            { "axe": { "reach": 3, "swing": { "keys": [ { "time": 1, "value": 2 }, { "time": 3, "value": 4 } ] },
              "powers": [ { "type": "Burn", "seconds": 2, "chance": 50 }, { "rune": "ice", "type": "Freeze" } ] }, /* none yet */ }
            """);
        Write("runes/a.json", """{ "ice": { "title": "Ice" } }""");
        var axe = Load().Get<Blade>("axe");
        Assert.Equal(new Burn(2) { Chance = 50 }, axe.Powers[0]);
        Assert.Equal((2, 3, 4), (axe.Swing!.At(0), axe.Swing.At(2), axe.Swing.At(9)));
        Assert.Equal("Ice", ((Freeze)axe.Powers[1]).Rune!.Value.Title);
    }

    [Fact]
    public void All_faults_come_at_once_with_file_line_and_field()
    {
        Write("blades/a.json", """
            {
                "axe": {
                    "reach": 12,
                    "colour": "red",
                    "powers": [
                        { "type": "Burn", "seconds": "long" },
                        { "type": "Blaze" },
                        { "type": "Freeze", "chance": 101 },
                        { "chance": 1 }
                    ]
                },
                "sword": { "reach": true }
            }
            """);
        Write("blades/b.json", "{ \"bow\": {\n  \"reach\" 1 } }");
        Write("runes/a.json", """{ "ice": { } }""");
        var faults = Assert.Throws<AssetException>(Load).Faults;
        string[] places =
        [
            "a.json(3) $.axe.reach", "a.json(4) $.axe.colour", "a.json(6) $.axe.powers[0]", "a.json(7) $.axe.powers[1]",
            "a.json(8) $.axe.powers[2]", "a.json(9) $.axe.powers[3]", "a.json(12) $.sword.reach", "b.json(2) $", "a.json(1) $.ice",
        ];
        foreach (string place in places) Assert.True(faults.Any(f => f.Contains(place)), $"no fault at {place} in\n{string.Join("\n", faults)}");
        Assert.Equal(places.Length, faults.Count);
    }

    [Fact]
    public void A_missing_reference_names_its_place()
    {
        Write("blades/a.json", """
            { "axe": { "powers": [
                { "type": "Freeze", "rune": "fire" } ] } }
            """);
        Assert.Equal($"{Path.Combine("blades", "a.json")}(2) $.axe.powers[0].rune: there is no Rune 'fire'.", Assert.Throws<AssetException>(Load).Message);
    }

    [Fact]
    public void Preferences_come_back_and_a_broken_file_is_set_aside()
    {
        string path = Path.Combine(folder, "sub", "preferences.json");
        var first = new Preferences(path);
        first.Set("AUTO_AIM", 1);
        first.Set("volume", 0.1f);
        first.Set("name", "Åse \"x\"");
        first.Set("gone", 1);
        first.Delete("gone");
        first.Flush();
        var second = new Preferences(path);
        Assert.Equal((1, 1f, 0.1f), (second.GetInt("AUTO_AIM"), second.GetFloat("AUTO_AIM"), second.GetFloat("volume")));
        Assert.Equal(("Åse \"x\"", 7), (second.GetString("name"), second.GetInt("gone", 7)));
        File.WriteAllBytes(path, [1, 2, 3]);
        using var log = Log.Record();
        Assert.Equal(7, new Preferences(path).GetInt("AUTO_AIM", 7));
        Assert.Single(log.Errors);
        Assert.Equal([1, 2, 3], File.ReadAllBytes(path + ".broken"));
    }

    [Fact]
    public void Preferences_that_another_program_blocks_are_not_overwritten()
    {
        string path = Path.Combine(folder, "preferences.json");
        File.WriteAllBytes(path, [1, 2, 3]);
        Directory.CreateDirectory(Path.Combine(path + ".broken", "in the way"));
        using var log = Log.Record();
        var blocked = new Preferences(path);
        blocked.Set("AUTO_AIM", 1);
        blocked.Flush();
        Assert.Equal([1, 2, 3], File.ReadAllBytes(path));
    }

    /// <summary>This test program writes preferences in a second process until it is killed.</summary>
    [Fact]
    public void A_killed_program_loses_no_setting()
    {
        string path = Path.Combine(folder, "preferences.json");
        for (int round = 0; round < 3; round++)
        {
            using var writer = Process.Start("dotnet", [typeof(DataTests).Assembly.Location, "write-preferences", path])!;
            Assert.True(SpinWait.SpinUntil(() => File.Exists(path) && new Preferences(path).GetInt("round") > 20 * (round + 1), TimeSpan.FromSeconds(30)));
            writer.Kill();
            writer.WaitForExit();
            var left = new Preferences(path);
            Assert.Equal(300, Enumerable.Range(0, 300).Count(i => left.GetInt($"setting {i}") == left.GetInt("round")));
        }
    }
}
