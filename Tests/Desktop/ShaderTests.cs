using System.Globalization;
using System.Text.RegularExpressions;
using Kelvara.Desktop;

namespace Kelvara.Tests.Desktop;

public partial class ShaderTests
{
    static readonly string shaders = ReadAll();

    [Fact]
    public void Clouds_and_lava_do_not_jump_when_the_shaders_clock_begins_anew()
    {
        double[] speeds = [.. Speed().Matches(shaders).Select(static match => Number(match.Groups[1]))];
        Assert.True(speeds.Length > 5);
        // The noise repeats after each whole step, and a circle after each whole turn.
        Assert.All(speeds, static speed => Assert.Equal(Math.Round(speed * Presenter.ShaderPeriod), speed * Presenter.ShaderPeriod, precision: 6));
    }

    /// <summary>Some graphics cards draw nothing, or nonsense, where the second edge is not the larger one.</summary>
    [Fact]
    public void Smoothstep_always_goes_from_a_smaller_to_a_larger_edge()
    {
        var edges = Edges().Matches(shaders);
        Assert.True(edges.Count > 20);
        Assert.All(edges, static match => Assert.True(Number(match.Groups[1]) < Number(match.Groups[2]), match.Value));
    }

    static double Number(Group digits) => double.Parse(digits.Value, CultureInfo.InvariantCulture);

    static string ReadAll()
    {
        var assembly = typeof(Presenter).Assembly;
        return string.Concat(assembly.GetManifestResourceNames().Select(name =>
        {
            using var shader = new StreamReader(assembly.GetManifestResourceStream(name)!);
            return shader.ReadToEnd();
        }));
    }

    [GeneratedRegex(@"uTime \* ([\d.]+)")]
    private static partial Regex Speed();

    [GeneratedRegex(@"smoothstep\((-?[\d.]+), (-?[\d.]+),")]
    private static partial Regex Edges();
}
