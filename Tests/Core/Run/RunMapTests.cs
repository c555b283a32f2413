/*
 * Generates small run maps and checks their links and chamber kinds. A queue of prepared draws
 * replaces chance where all outcomes are to be tried; the other tests use a fixed seed, so they
 * give the same result each time. Draw hands the random generator over through a new World, and
 * Check then examines the two floors.
 */
using Kelvara.Core;

namespace Kelvara.Tests.Core;

/// <summary>Tests the generation of the run map.</summary>
public sealed class RunMapTests
{
    /// <summary>A random generator that returns the choices a test has queued, and 0 after that.</summary>
    sealed class DecidedRng : Rng
    {
        readonly Queue<uint> draws = [];

        public DecidedRng() : base(0) { }

        /// <summary>
        /// Queues the lowest draw that, times count and divided by 2^32, rounds down to index. For
        /// index 1 of 3 that is 1431655766, while one less would still give 0.
        /// </summary>
        public void Decide(int index, int count) => draws.Enqueue((uint)((((ulong)index << 32) + (uint)count - 1) / (uint)count));
        protected override uint Next() => draws.Count > 0 ? draws.Dequeue() : 0;
    }

    static List<List<ChamberNode>> Draw(Rng random, params (int Nodes, MapType Kind)[] floors)
    {
        // GeneratePath is given no generator, so the World has to be created before it.
        _ = new World { Random = random };
        return new ChamberPathGenerator().GeneratePath(new()
        {
            FloorData = [.. floors.Select(floor => new FloorGenerateData
            {
                MinNode = floor.Nodes,
                MaxNode = floor.Nodes,
                Chambers = new Dictionary<MapType, int> { [floor.Kind] = 100 },
            })],
        });
    }

    /// <summary>For any random draws, every chamber can be reached and left, and no two paths cross.</summary>
    [Fact]
    public void All_ways_of_linking_two_floors_hold()
    {
        int maps = 0;
        for (int first = 1; first <= 4; first++)
        {
            for (int second = 1; second <= 4; second++)
            {
                int starts = Math.Max(0, first - 2), ends = Math.Max(0, second - 2);
                // Three nodes before four give one free start with 4 choices and two free ends
                // with 3 each: 4 * 3 * 3 = 36 ways.
                int ways = (int)(Math.Pow(second, starts) * Math.Pow(first, ends));
                for (int way = 0; way < ways; way++, maps++)
                {
                    var random = new DecidedRng();
                    for (int i = 0; i < first + second + 2; i++) random.Decide(0, 1);    // counts and kinds
                    // Reads way as digits of mixed base, lowest first. With 3 and 4 nodes, way 5
                    // gives 5 % 4 = 1, then 1 % 3 = 1, then 0.
                    for (int i = 0, rest = way; i < starts + ends; i++)
                    {
                        int count = i < starts ? second : first;
                        random.Decide(rest % count, count);
                        rest /= count;
                    }

                    Check(Draw(random, (first, MapType.Normal), (second, MapType.Normal)));
                }
            }
        }

        Assert.Equal(357, maps);
    }

    static void Check(List<List<ChamberNode>> map)
    {
        Assert.All(map[0], node => Assert.NotEmpty(node.GetOutAdjacentNode()));
        Assert.All(map[1], node => Assert.True(node.IsHaveInAdjacentNode()));
        var links = map[0].SelectMany(from => from.GetOutAdjacentNode().Select(to => (From: from.IndexFromLeft, To: to.IndexFromLeft))).ToList();
        // Links that share a start or an end do not count as crossing, since both comparisons are
        // strict.
        Assert.DoesNotContain(links, a => links.Exists(b => a.From < b.From && a.To > b.To));
    }

    [Fact]
    public void No_blacksmith_follows_on_a_blacksmith()
    {
        var map = Draw(new Rng(3), (1, MapType.Blacksmith), (1, MapType.Blacksmith), (1, MapType.Blacksmith));
        // The third floor may be a blacksmith again because the second was turned into a normal
        // chamber.
        Assert.Equal([MapType.Blacksmith, MapType.Normal, MapType.Blacksmith], map.Select(floor => floor[0].MapType));
    }

    [Fact]
    public void An_unknown_chamber_is_an_ordinary_one_or_a_visit()
    {
        _ = new World(seed: 5);
        var kinds = Enumerable.Range(0, 500)
            .Select(_ => SceneManagerGameplay.RandomMapTypeWithExclude([MapType.Boss, MapType.MiniBoss, MapType.Random, MapType.Endless])).ToList();
        foreach (var kind in new[] { MapType.Normal, MapType.Contest, MapType.Horde, MapType.Prophet, MapType.Blacksmith })
        {
            // 500 draws over five kinds give about 100 of each.
            Assert.InRange(kinds.Count(k => k == kind), 70, 130);
        }
    }
}
