/*
 * Tests random picks with a scripted generator, so that both the chosen items and the number of
 * draws are fixed. The constructor puts the generator into a new World, through which the static
 * pickers reach it. A test queues fractions of the range, calls a picker and checks that the queue
 * is empty; one draw too many would throw in Dequeue. The last test covers the order and the
 * errors of FastList and draws nothing.
 */
using Kelvara.Core;

namespace Kelvara.Tests.Core;

public class RandomPickTests
{
    readonly ScriptedRng random = new();

    public RandomPickTests() => _ = new World { Random = random };

    [Theory]
    [InlineData("1 0 3", 0, "a")]
    [InlineData("1 0 3", 0.24, "a")]
    [InlineData("1 0 3", 0.26, "c")]
    [InlineData("2 0 0", 1, "c")]    // the draw is the total itself: the last item, whatever its weight
    [InlineData("0 0 0", 0.4, "b")]    // no weights: all alike
    public void A_weighted_pick_takes_one_draw(string weights, double draw, string expected)
    {
        // Weights 1 0 3 total 4: a draw of 0.24 gives 0.96, inside the share of a, while 0.26
        // gives 1.04, past it and past the empty share of b.
        random.Draws.Enqueue(draw);
        Assert.Equal(expected, ArrayExtension.GetRandomItemByWeight(["a", "b", "c"], [.. weights.Split(' ').Select(float.Parse)]));
        Assert.Empty(random.Draws);
    }

    [Theory]
    [InlineData(new float[] { 1 }, "Items and weights must be of the same length.")]
    [InlineData(new float[] { 1, -1 }, "Weights cannot be negative.")]
    public void Bad_weights_are_refused_before_a_draw(float[] weights, string message) =>
        Assert.Equal(message, Assert.Throws<ArgumentException>(() => ArrayExtension.GetRandomItemByWeight(["a", "b"], weights)).Message);

    [Fact]
    public void Different_elements_cost_one_draw_more_for_each_repeat()
    {
        // 0.9 picks 3, the second 0.9 picks 3 again and is discarded, and 0.1 picks 1.
        foreach (double draw in new[] { 0.9, 0.9, 0.1 }) random.Draws.Enqueue(draw);
        Assert.Equal([3, 1], RandomSelector.GetRandomValues(new[] { 1, 2, 3 }, 2));
        Assert.Empty(random.Draws);
        Assert.Empty(RandomSelector.GetRandomValues(new List<int>(), 2));
    }

    [Fact]
    public void Elements_come_without_being_put_back()
    {
        // There are three elements, so asking for five costs three draws and gives three results.
        foreach (double draw in new[] { 0.5, 0.9, 0.0 }) random.Draws.Enqueue(draw);
        Assert.Equal([2, 3, 1], new[] { 1, 2, 3 }.GetRandomElements(5));
        Assert.Empty(random.Draws);
    }

    [Fact]
    public void A_fast_list_fills_a_gap_with_its_last_element()
    {
        using var log = Log.Record();
        var list = new FastList<string> { "a", "b", "c" };
        list.Remove("a");
        Assert.Equal(["c", "b"], list);
        list.Remove("c");
        list.Add("b");
        list.Remove("x");
        Assert.Equal(["b"], list);
        Assert.Equal(["Item already exists in list.", "Item not found in list."], log.Errors);
    }

    /// <summary>A random generator that returns values given by the test, as fractions of the range.</summary>
    sealed class ScriptedRng() : Rng(seed: 1)
    {
        public readonly Queue<double> Draws = new();

        protected override uint Next() => (uint)(Draws.Dequeue() * uint.MaxValue);
    }
}
