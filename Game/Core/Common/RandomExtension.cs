namespace Kelvara.Core;

/// <summary>Picks several elements from a shrinking copy. ORDER: one draw for each, which a resumed run repeats.</summary>
public static class RandomExtension
{
    public static List<T> GetRandomElements<T>(this IEnumerable<T> elements, int amount)
    {
        List<T> left = [.. elements], picked = [];
        for (; amount > 0 && left.Count > 0; amount--)
        {
            var element = World.Current.Random.Pick(left);
            left.Remove(element);    // the first equal one
            picked.Add(element);
        }

        return picked;
    }
}
