namespace Kelvara.Tests.Engine;

public class RandomTests
{
    [Fact]
    public void The_sequence_of_a_seed_never_changes()
    {
        var random = new Rng(2024);
        Assert.Equal("0 7 6 2 5 7 3 7", string.Join(" ", Enumerable.Range(0, 8).Select(_ => random.Range(0, 10))));
    }

    [Fact]
    public void The_same_seed_makes_the_same_world_in_every_process()
    {
        string path = Path.GetTempFileName();
        using var other = System.Diagnostics.Process.Start("dotnet", [typeof(RandomTests).Assembly.Location, "fight", path]);
        string here = EngineBenchmark.Fight();
        Assert.True(other.WaitForExit(60_000));
        Assert.Equal(here, File.ReadAllText(path));
        File.Delete(path);
    }

    [Fact]
    public void Every_draw_moves_the_state_by_its_fixed_number()
    {
        var draws = new (int Steps, Action<Rng> Draw)[]
        {
            (1, r => r.Range(0, 1)), (1, r => r.Range(5, 5)), (1, r => r.Range(0, 1000)), (1, r => r.Range(0f, 0f)), (1, r => r.Percent(0)),
            (1, r => r.Pick([1, 2, 3])), (2, r => r.InUnitCircle()), (2, r => r.OnUnitSphere()), (3, r => r.InUnitSphere()),
        };
        foreach (var (steps, draw) in draws)
        {
            Rng a = new(3), b = new(3);
            draw(a);
            for (int i = 0; i < steps; i++) _ = b.Value;
            Assert.Equal(b.State, a.State);
        }
    }

    [Fact]
    public void Ranges_and_restored_states()
    {
        var random = new Rng(7);
        Assert.Equal([-2, -1, 0], Enumerable.Range(0, 300).Select(_ => random.Range(-2, 1)).Distinct().Order());
        Assert.InRange(random.Range(int.MinValue, int.MaxValue), int.MinValue, int.MaxValue - 1);
        var state = random.State;
        float next = random.Value;
        random.State = default;
        Assert.NotEqual(next, random.Value);
        random.State = state;
        Assert.Equal(next, random.Value);
    }

    [Fact]
    public void Whole_numbers_round_to_even_and_never_overflow()
    {
        float[] values = [0.5f, 1.5f, 2.5f, -0.5f, float.NaN, float.PositiveInfinity, float.NegativeInfinity];
        Assert.Equal([0, 2, 2, 0, 0, int.MinValue, int.MinValue], values.Select(Maths.Round));
    }

    [Fact]
    public void Directions_and_angles_agree()
    {
        foreach (float yaw in (float[])[0, 45, 90, 179, 270])
        {
            var forward = Maths.Forward(yaw);
            Assert.Equal(yaw, Maths.Wrap(Maths.Yaw(forward)), 0.01f);
            Assert.True(Vector3.Distance(forward, Vector3.Transform(Vector3.UnitZ, Maths.LookAlong(forward)!.Value)) < 1e-4f);
            var angles = new Vector3(20, yaw, 30);
            var back = Maths.EulerOf(Maths.Euler(angles));
            for (int axis = 0; axis < 3; axis++) Assert.Equal(0, Maths.DeltaAngle(angles[axis], back[axis]), 0.02f);
        }
        Assert.Equal((-20, 20), (Maths.DeltaAngle(10, 350), Maths.DeltaAngle(350, 10)));
        Assert.Equal(Vector3.UnitX, Maths.Forward(90), (a, b) => Vector3.Distance(a, b) < 1e-5f);
        Assert.Null(Maths.LookAlong(default));
    }
}
