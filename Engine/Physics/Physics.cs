using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Kelvara.Engine;

/// <summary>Holds all live colliders and answers overlap, raycast and obstacle queries using their current positions. Overlap results go into the
/// caller's span; those that do not fit are dropped.</summary>
public sealed class Physics
{
    const int Lanes = 8, Block = 32;
    const float OutOfRange = float.PositiveInfinity;

    // PERF: with this few colliders, one vectorised pass over the top-down bounds is faster than any spatial tree.
    float[] minX = [], maxX = [], minZ = [], maxZ = [];
    int[] layerBits = [], near = [];
    int[] blockLayers = [];    // The combined layer mask of each 32 colliders, to skip hundreds of projectiles at once.
    Volume[] volumes = [];
    Collider[] colliders = [];
    int rounds;
    internal readonly List<Collider> Moved = [];
    readonly Triggers triggers;

    internal Physics(World world) => triggers = new(world, this);

    public int Count { get; private set; }

    /// <summary>Sets which layers the triggers on a layer react to. By default they react to all.</summary>
    public void Meets(int layer, int layerMask) => triggers.Masks[layer] = layerMask;

    // ---- queries ----

    public int OverlapSphere(Vector3 center, float radius, Span<Collider> results, int layerMask = Layers.All) =>
        Overlap(new Volume(center, Shape.Sphere(radius), Quaternion.Identity, Vector3.One), results, layerMask);

    /// <summary>Finds the colliders that overlap a box. Only the box's rotation about the vertical axis is used.</summary>
    public int OverlapBox(Vector3 center, Vector3 size, Quaternion turn, Span<Collider> results, int layerMask = Layers.All) =>
        Overlap(new Volume(center, Shape.Box(size), turn, Vector3.One), results, layerMask);

    public bool Raycast(Vector3 from, Vector3 direction, float length, out Hit hit, int layerMask = Layers.All, bool hitTriggers = true) =>
        SphereCast(from, 0, direction, length, out hit, layerMask, hitTriggers);

    /// <summary>Finds the first collider hit by a sphere moving along a ray.</summary>
    public bool SphereCast(Vector3 from, float radius, Vector3 direction, float length, out Hit hit, int layerMask = Layers.All, bool hitTriggers = true) =>
        SphereCast(from, radius, direction, length, out hit, layerMask, hitTriggers, self: null);

    /// <summary>Casts a sphere, ignoring the colliders of <paramref name="self"/>.</summary>
    internal bool SphereCast(Vector3 from, float radius, Vector3 direction, float length, out Hit hit, int layerMask, bool hitTriggers, SceneObject? self)
    {
        hit = default;
        direction = Maths.Normalize(direction);
        if (direction == default || !(length > 0)) return false;
        int best = -1;
        var gap = Vector3.Zero;
        foreach (int i in Near(from, from + direction * length, radius, layerMask))
        {
            if (!hitTriggers && colliders[i].IsTrigger || colliders[i].Object == self) continue;
            float way = volumes[i].Cast(from, direction, length, radius, out var g);
            if (way <= length && (best < 0 || way < length))
            {
                best = i;
                length = way;
                gap = g;
            }
        }
        if (best < 0) return false;
        var normal = gap.LengthSquared() > 1e-12f ? Vector3.Normalize(gap) : -direction;
        hit = new(colliders[best], from + direction * length - normal * radius, normal, length);
        return true;
    }

    int Overlap(in Volume volume, Span<Collider> results, int layerMask)
    {
        int found = 0;
        foreach (int i in Near(volume, layerMask))
        {
            if (found == results.Length) break;
            if (volumes[i].Overlaps(volume)) results[found++] = colliders[i];
        }
        return found;
    }

    // ---- for triggers, bodies and navigation ----

    internal void Step()
    {
        UpdateMoved();
        Array.Clear(blockLayers);
        for (int i = 0; i < Count; i++) blockLayers[i / Block] |= layerBits[i];
        triggers.Step();
    }

    internal Collider this[int i] => colliders[i];
    internal ref Volume VolumeOf(int i) => ref volumes[i];

    internal IEnumerable<(Volume Volume, int Areas)> Blockers()
    {
        UpdateMoved();
        for (int i = 0; i < Count; i++)
        {
            var c = colliders[i];
            int areas = c.Blocks != 0 ? c.Blocks : c.Object.Layer == Layers.Obstruction && !c.IsTrigger ? 0xFF : 0;
            if (areas != 0) yield return (volumes[i], areas);
        }
    }

    /// <summary>Pushes an upright capsule sideways out of the solids it stands in.</summary>
    internal Vector3 PushOut(Vector3 foot, float radius, float height, float step, int solidMask, SceneObject self)
    {
        for (int round = 0; round < 3; round++)
        {
            bool free = true;
            foreach (int i in Near(foot, foot, radius, solidMask))
            {
                ref var v = ref volumes[i];
                if (colliders[i].IsTrigger || colliders[i].Object == self || v.Top <= foot.Y + step || v.Bottom >= foot.Y + height) continue;
                var gap = v.Gap(foot with { Y = v.Center.Y }, 0);
                float reach = radius + v.Radius, distance = gap.Length();
                if (distance >= reach) continue;
                free = false;
                if (distance > 1e-5f) foot += gap * ((reach - distance) / distance); else foot += v.WayOut(foot, radius);
            }
            if (free) break;
        }
        return foot;
    }

    /// <summary>Returns the height of the highest surface under a point, up to a limit. Returns negative infinity if there is none.</summary>
    internal float Floor(Vector3 foot, float highest, int solidMask, SceneObject self)
    {
        float floor = float.NegativeInfinity;
        foreach (int i in Near(foot, foot, 0, solidMask))
        {
            ref var v = ref volumes[i];
            if (colliders[i].IsTrigger || colliders[i].Object == self || v.Top > highest || v.Top <= floor) continue;
            if (v.Gap(foot with { Y = v.Center.Y }, 0).Length() <= v.Radius) floor = v.Top;
        }
        return floor;
    }

    internal ReadOnlySpan<int> Near(in Volume volume, int layerMask)
    {
        var extent = volume.Extent;
        return Near(volume.Center - extent, volume.Center + extent, 0, layerMask);
    }

    /// <summary>The broad phase: returns the indexes of colliders whose top-down bounds
    /// overlap those of the line. The span is valid until the next query.</summary>
    internal ReadOnlySpan<int> Near(Vector3 from, Vector3 to, float radius, int layerMask)
    {
        UpdateMoved();
        var low = Vector3.Min(from, to) - new Vector3(radius);
        var high = Vector3.Max(from, to) + new Vector3(radius);
        var lowX = Vector256.Create(low.X);
        var highX = Vector256.Create(high.X);
        var lowZ = Vector256.Create(low.Z);
        var highZ = Vector256.Create(high.Z);
        var mask = Vector256.Create(layerMask);
        int found = 0;
        for (int i = 0; i < Count; i += Lanes)
        {
            if (i % Block == 0 && (blockLayers[i / Block] & layerMask) == 0)
            {
                i += Block - Lanes;
                continue;
            }
            var hit = Vector256.LessThanOrEqual(Load(minX, i), highX) & Vector256.GreaterThanOrEqual(Load(maxX, i), lowX)
                    & Vector256.LessThanOrEqual(Load(minZ, i), highZ) & Vector256.GreaterThanOrEqual(Load(maxZ, i), lowZ);
            var wanted = Vector256.AndNot(hit.AsInt32(), Vector256.Equals(Load(layerBits, i) & mask, Vector256<int>.Zero));
            for (uint bits = wanted.ExtractMostSignificantBits(); bits != 0; bits &= bits - 1)
                near[found++] = i + BitOperations.TrailingZeroCount(bits);
        }
        return near.AsSpan(0, found);

        static Vector256<T> Load<T>(T[] from, int at) => Vector256.LoadUnsafe(ref MemoryMarshal.GetArrayDataReference(from), (nuint)at);
    }

    // ---- the list ----

    internal void Add(Collider c)
    {
        if (Count == colliders.Length) Grow(Math.Max(64, Count * 2));
        c.Index = Count++;
        c.Round = ++rounds;
        colliders[c.Index] = c;
        Place(c);
        c.LastCenter = volumes[c.Index].Center;
        if (c.IsTrigger) triggers.Add(c);
    }

    internal void Remove(Collider c)
    {
        if (c.Index < 0) return;
        int i = c.Index, last = --Count;
        if (i != last)
        {
            colliders[i] = colliders[last];
            volumes[i] = volumes[last];
            layerBits[i] = layerBits[last];
            minX[i] = minX[last];
            maxX[i] = maxX[last];
            minZ[i] = minZ[last];
            maxZ[i] = maxZ[last];
            colliders[i].Index = i;
            blockLayers[i / Block] |= layerBits[i];
        }
        colliders[last] = null!;
        minX[last] = OutOfRange;
        c.Index = -1;
        if (c.IsTrigger) triggers.Remove(c);
    }

    void Grow(int size)
    {
        int old = colliders.Length;
        Array.Resize(ref colliders, size);
        Array.Resize(ref volumes, size);
        Array.Resize(ref near, size);
        Array.Resize(ref layerBits, size);
        Array.Resize(ref blockLayers, size / Block);
        Array.Resize(ref minX, size);
        Array.Resize(ref maxX, size);
        Array.Resize(ref minZ, size);
        Array.Resize(ref maxZ, size);
        Array.Fill(minX, OutOfRange, old, size - old);
    }

    void Place(Collider c)
    {
        int i = c.Index;
        volumes[i] = c.Volume;
        var center = volumes[i].Center;
        var extent = volumes[i].Extent;
        minX[i] = center.X - extent.X;
        maxX[i] = center.X + extent.X;
        minZ[i] = center.Z - extent.Z;
        maxZ[i] = center.Z + extent.Z;
        layerBits[i] = 1 << c.Object.Layer;
        blockLayers[i / Block] |= layerBits[i];
        c.IsStale = false;
    }

    /// <summary>Updates the cached volumes and bounds of the colliders that moved.</summary>
    void UpdateMoved()
    {
        if (Moved.Count == 0) return;
        foreach (var c in Moved)
        {
            if (c.Index >= 0) Place(c);
            c.IsStale = false;
        }
        Moved.Clear();
    }
}
