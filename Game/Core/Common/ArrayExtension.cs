namespace Kelvara.Core;

/// <summary>Picks a random item by weight. ORDER: each pick uses one random draw, which a resumed run repeats.</summary>
public static class ArrayExtension
{
    public static T GetRandomItemByWeight<T>(IReadOnlyList<T> items, IReadOnlyList<float> weights)
    {
        if (items.Count != weights.Count) throw new ArgumentException("Items and weights must be of the same length.");
        float total = 0;
        foreach (float weight in weights)
        {
            if (weight < 0) throw new ArgumentException("Weights cannot be negative.");
            total += weight;
        }

        var random = World.Current.Random;
        if (total <= 0) return random.Pick(items);

        float draw = random.Range(0, total), sum = 0;
        for (int i = 0; i < items.Count; i++)
        {
            sum += weights[i];
            if (draw < sum) return items[i];
        }

        return items[^1];    // The draw was exactly equal to the total.
    }
}
