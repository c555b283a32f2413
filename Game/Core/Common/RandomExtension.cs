namespace Kelvara.Core;

/// <summary>Picks several random elements without replacement. ORDER: each pick uses one random draw, which a resumed run repeats.</summary>
public static class RandomExtension
{
    public static List<T> GetRandomElements<T>(this IEnumerable<T> elements, int amount)
    {
        List<T> left = [.. elements], picked = [];
        for (; amount > 0 && left.Count > 0; amount--)
        {
            var element = World.Current.Random.Pick(left);
            left.Remove(element);    // Removes the first equal element.
            picked.Add(element);
        }

        return picked;
    }
}
