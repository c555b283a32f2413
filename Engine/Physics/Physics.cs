using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Kelvara.Engine;

/// <summary>An upright shape: a box turned about the vertical axis, its edges rounded by a radius.
/// Sphere and capsule are the cases without width.</summary>
public readonly record struct Shape(Vector3 Half, float Radius)
{
    public static Shape Sphere(float radius) => new(default, radius);
    public static Shape Capsule(float radius, float height) => new(new(0, MathF.Max(0, height / 2 - radius), 0), radius);
    public static Shape Box(Vector3 size) => new(size / 2, 0);
}

public sealed class Collider(Shape shape) : Component
{
    internal int Index = -1, Id;
    internal bool Stale;
    internal Vector3 Last;
    internal readonly List<Touch> Touches = [];

    public Shape Shape { get; set { field = value; MarkMoved(); } } = shape;
    public Vector3 Offset { get; set { field = value; MarkMoved(); } }
    /// <summary>A trigger reports what enters and leaves it and stops nothing.</summary>
    public bool IsTrigger { get; init; }
    /// <summary>A swept trigger also reports what it passed through between two physics steps.</summary>
    public bool IsSwept { get; init; }
    /// <summary>Navigation areas that the collider takes away where it stands.</summary>
    public int Blocks { get; init; }

    public T? Get<T>() where T : class => Object.Get<T>();
    protected override void OnEnable() => World.Physics.Add(this);
    protected override void OnDisable() => World.Physics.Remove(this);
    internal void MarkMoved() { if (Index >= 0 && !Stale) { Stale = true; World.Physics.Moved.Add(this); } }
}

/// <summary>Something inside a trigger; told once its entry has been reported.</summary>
struct Touch { public Collider Other; public long Step; public bool Told; }

public readonly record struct Hit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);

/// <summary>A shape with its place in the world.</summary>
struct Volume
{
    public Vector3 Center, Half;
    public float Radius, Cos, Sin;

    public Volume(Vector3 center, Shape s, Quaternion turn, Vector3 scale)
    {
        Center = center;
        Half = s.Half * scale;
        Radius = s.Radius * MathF.Max(scale.X, scale.Z);
        (Cos, Sin) = (1, 0);
        if (Half.X == 0 && Half.Z == 0) return;
        var f = Vector3.Transform(Vector3.UnitX, turn);
        float n = MathF.Sqrt(f.X * f.X + f.Z * f.Z);
        if (n > 1e-6f) (Cos, Sin) = (f.X / n, f.Z / n);
    }

    public readonly bool IsUpright => Half.X == 0 && Half.Z == 0;

    /// <summary>The vector from the nearest point of the volume's core to p's upright line of half height h.</summary>
    public readonly Vector3 Gap(Vector3 p, float h)
    {
        var d = p - Center;
        float x = d.X * Cos + d.Z * Sin, z = d.Z * Cos - d.X * Sin, y = d.Y;
        x -= Math.Clamp(x, -Half.X, Half.X); z -= Math.Clamp(z, -Half.Z, Half.Z); y -= Math.Clamp(y, -Half.Y - h, Half.Y + h);
        return new(x * Cos - z * Sin, y, x * Sin + z * Cos);
    }

    public readonly bool Overlaps(in Volume o)
    {
        float r = Radius + o.Radius;
        if (o.IsUpright) return Gap(o.Center, o.Half.Y).LengthSquared() <= r * r;
        if (IsUpright) return o.Gap(Center, Half.Y).LengthSquared() <= r * r;
        if (MathF.Abs(Center.Y - o.Center.Y) > Half.Y + o.Half.Y) return false;
        return !Apart(this, o) && !Apart(o, this);
    }

    static bool Apart(in Volume a, in Volume b)
    {
        var d = b.Center - a.Center;
        float x = d.X * a.Cos + d.Z * a.Sin, z = d.Z * a.Cos - d.X * a.Sin;
        float c = MathF.Abs(a.Cos * b.Cos + a.Sin * b.Sin), s = MathF.Abs(a.Cos * b.Sin - a.Sin * b.Cos);
        return MathF.Abs(x) > a.Half.X + b.Half.X * c + b.Half.Z * s || MathF.Abs(z) > a.Half.Z + b.Half.X * s + b.Half.Z * c;
    }

    /// <summary>How far a ball travels from a point until it touches the volume; infinity for a miss.</summary>
    public readonly float Cast(Vector3 from, Vector3 dir, float length, float radius, out Vector3 gap)
    {
        float t = 0, r = Radius + radius;
        gap = default;
        for (int i = 0; i < 64 && t <= length; i++)
        {
            gap = Gap(from + dir * t, 0);
            float d = gap.Length() - r;
            if (d < 1e-3f) return t;
            t += d;
        }
        return float.PositiveInfinity;
    }
}

/// <summary>Colliders, queries and triggers. The broad phase is one vectorised pass over the flat bounds of all colliders.</summary>
public sealed class Physics(World world)
{
    const int Lanes = 8;
    static readonly float Never = float.PositiveInfinity;
    float[] _minX = [], _maxX = [], _minZ = [], _maxZ = [];
    int[] _layer = [], _near = [];
    Volume[] _volume = [];
    Collider[] _all = [];
    int _count, _ids;
    long _step;
    internal readonly List<Collider> Moved = [];
    readonly List<Collider> _triggers = [];
    readonly List<(Collider Trigger, Collider Other, bool Entered, float Distance)> _events = [];
    readonly int[] _meets = Enumerable.Repeat(-1, 32).ToArray();

    public int Count => _count;

    /// <summary>Sets which layers a layer's triggers and bodies react to. All do at first.</summary>
    public void Meets(int layer, int layerMask) => _meets[layer] = layerMask;

    public int OverlapSphere(Vector3 center, float radius, Span<Collider> results, int layerMask = -1) =>
        Overlap(new Volume(center, Shape.Sphere(radius), Quaternion.Identity, Vector3.One), results, layerMask);

    public int OverlapBox(Vector3 center, Vector3 size, Quaternion turn, Span<Collider> results, int layerMask = -1) =>
        Overlap(new Volume(center, Shape.Box(size), turn, Vector3.One), results, layerMask);

    public bool Raycast(Vector3 from, Vector3 direction, float length, out Hit hit, int layerMask = -1, bool hitTriggers = true) =>
        SphereCast(from, 0, direction, length, out hit, layerMask, hitTriggers);

    public bool SphereCast(Vector3 from, float radius, Vector3 direction, float length, out Hit hit, int layerMask = -1, bool hitTriggers = true)
    {
        var dir = Vector3.Normalize(direction);
        var to = from + dir * length;
        int best = -1, n = Near(Vector3.Min(from, to) - new Vector3(radius), Vector3.Max(from, to) + new Vector3(radius), layerMask);
        var gap = Vector3.Zero;
        for (int i = 0; i < n; i++)
        {
            int k = _near[i];
            if (!hitTriggers && _all[k].IsTrigger) continue;
            float t = _volume[k].Cast(from, dir, length, radius, out var g);
            if (t <= length && (best < 0 || t < length)) (best, length, gap) = (k, t, g);
        }
        if (best < 0) { hit = default; return false; }
        var normal = gap.LengthSquared() > 1e-12f ? Vector3.Normalize(gap) : -dir;
        hit = new(_all[best], from + dir * length - normal * radius, normal, length);
        return true;
    }

    int Overlap(in Volume v, Span<Collider> results, int layerMask)
    {
        int found = 0, n = Near(v, layerMask);
        for (int i = 0; i < n && found < results.Length; i++)
            if (_volume[_near[i]].Overlaps(v)) results[found++] = _all[_near[i]];
        return found;
    }

    internal static (Vector3 Min, Vector3 Max) Bounds(in Volume v)
    {
        float x = v.Half.X * MathF.Abs(v.Cos) + v.Half.Z * MathF.Abs(v.Sin) + v.Radius, z = v.Half.X * MathF.Abs(v.Sin) + v.Half.Z * MathF.Abs(v.Cos) + v.Radius;
        var e = new Vector3(x, 0, z);
        return (v.Center - e, v.Center + e);
    }

    int Near(in Volume v, int layerMask) { var (a, b) = Bounds(v); return Near(a, b, layerMask); }

    /// <summary>Fills the scratch list with the colliders whose bounds touch the given ones, seen from above.</summary>
    int Near(Vector3 min, Vector3 max, int layerMask)
    {
        Settle();
        var (ax, bx, az, bz) = (Vector256.Create(min.X), Vector256.Create(max.X), Vector256.Create(min.Z), Vector256.Create(max.Z));
        var mask = Vector256.Create(layerMask);
        ref float minX = ref MemoryMarshal.GetArrayDataReference(_minX), maxX = ref MemoryMarshal.GetArrayDataReference(_maxX);
        ref float minZ = ref MemoryMarshal.GetArrayDataReference(_minZ), maxZ = ref MemoryMarshal.GetArrayDataReference(_maxZ);
        ref int layer = ref MemoryMarshal.GetArrayDataReference(_layer);
        int found = 0;
        for (int i = 0; i < _count; i += Lanes)
        {
            var at = (nuint)i;
            var hit = Vector256.LessThanOrEqual(Vector256.LoadUnsafe(ref minX, at), bx) & Vector256.GreaterThanOrEqual(Vector256.LoadUnsafe(ref maxX, at), ax)
                    & Vector256.LessThanOrEqual(Vector256.LoadUnsafe(ref minZ, at), bz) & Vector256.GreaterThanOrEqual(Vector256.LoadUnsafe(ref maxZ, at), az);
            var on = Vector256.AndNot(hit.AsInt32(), Vector256.Equals(Vector256.LoadUnsafe(ref layer, at) & mask, Vector256<int>.Zero));
            for (uint bits = on.ExtractMostSignificantBits(); bits != 0; bits &= bits - 1) _near[found++] = i + BitOperations.TrailingZeroCount(bits);
        }
        return found;
    }

    internal void Add(Collider c)
    {
        if (_count == _all.Length) Grow(Math.Max(64, _count * 2));
        c.Index = _count++;
        c.Id = ++_ids;
        _all[c.Index] = c;
        Place(c);
        c.Last = _volume[c.Index].Center;
        if (c.IsTrigger) _triggers.Add(c);
    }

    internal void Remove(Collider c)
    {
        int i = c.Index, last = --_count;
        if (i != last) { (_all[i], _volume[i], _minX[i], _maxX[i], _minZ[i], _maxZ[i], _layer[i]) = (_all[last], _volume[last], _minX[last], _maxX[last], _minZ[last], _maxZ[last], _layer[last]); _all[i].Index = i; }
        _all[last] = null!;
        _minX[last] = Never;
        c.Index = -1;
        if (!c.IsTrigger) return;
        for (int k = c.Touches.Count - 1; k >= 0; k--) Forget(c, k);
        _triggers.Remove(c);
    }

    void Grow(int size)
    {
        int old = _all.Length;
        Array.Resize(ref _all, size); Array.Resize(ref _volume, size); Array.Resize(ref _near, size); Array.Resize(ref _layer, size);
        Array.Resize(ref _minX, size); Array.Resize(ref _maxX, size); Array.Resize(ref _minZ, size); Array.Resize(ref _maxZ, size);
        Array.Fill(_minX, Never, old, size - old);
    }

    void Place(Collider c)
    {
        int i = c.Index;
        var o = c.Object;
        _volume[i] = new(o.Position + Vector3.Transform(c.Offset * o.Scale, o.Rotation), c.Shape, o.Rotation, o.Scale);
        var (a, b) = Bounds(_volume[i]);
        (_minX[i], _maxX[i], _minZ[i], _maxZ[i], _layer[i]) = (a.X, b.X, a.Z, b.Z, 1 << o.Layer);
        c.Stale = false;
    }

    internal IEnumerable<(Volume, int Areas)> Blockers()
    {
        Settle();
        for (int i = 0; i < _count; i++) if (_all[i].Blocks != 0) yield return (_volume[i], _all[i].Blocks);
    }

    void Settle()
    {
        if (Moved.Count == 0) return;
        foreach (var c in Moved) if (c.Index >= 0) Place(c); else c.Stale = false;
        Moved.Clear();
    }

    /// <summary>Finds what entered and left each trigger, then tells both sides.</summary>
    internal void Step()
    {
        Settle();
        _step++;
        foreach (var t in _triggers)
        {
            ref var v = ref _volume[t.Index];
            int mask = _meets[t.Object.Layer], first = _events.Count;
            var way = v.Center - t.Last;
            float length = t.IsSwept ? way.Length() : 0;
            if (length > v.Radius)
            {
                var e = new Vector3(v.Radius);
                int n = Near(Vector3.Min(t.Last, v.Center) - e, Vector3.Max(t.Last, v.Center) + e, mask);
                for (int i = 0; i < n; i++)
                    if (_near[i] != t.Index && _volume[_near[i]].Cast(t.Last, way / length, length, v.Radius, out _) is var d && d <= length) Note(t, _all[_near[i]], d);
                for (int i = first + 1; i < _events.Count; i++)     // nearest first
                    for (int k = i; k > first && _events[k].Distance < _events[k - 1].Distance; k--) (_events[k], _events[k - 1]) = (_events[k - 1], _events[k]);
            }
            else
            {
                int n = Near(v, mask);
                for (int i = 0; i < n; i++)
                    if (_near[i] != t.Index && _volume[_near[i]].Overlaps(v)) Note(t, _all[_near[i]], 0);
            }
            t.Last = v.Center;
            for (int i = t.Touches.Count - 1; i >= 0; i--) if (t.Touches[i].Step != _step) Forget(t, i);
        }
        for (int i = 0; i < _events.Count; i++)
        {
            var (t, other, entered, _) = _events[i];
            if (entered)
            {
                if (!t.IsLive || !other.IsLive) continue;       // ended by an earlier callback of this step
                foreach (ref var k in CollectionsMarshal.AsSpan(t.Touches)) if (k.Other == other) k.Told = true;
            }
            Tell(world, t, other, entered);
            Tell(world, other, t, entered);
        }
        _events.Clear();
    }

    void Note(Collider t, Collider other, float distance)
    {
        if (other.IsTrigger && other.Id < t.Id && (_meets[other.Object.Layer] >> t.Object.Layer & 1) != 0) return;  // the older trigger reports the pair
        foreach (ref var k in CollectionsMarshal.AsSpan(t.Touches)) if (k.Other == other) { k.Step = _step; return; }
        t.Touches.Add(new() { Other = other, Step = _step });
        _events.Add((t, other, true, distance));
    }

    void Forget(Collider t, int i)
    {
        if (t.Touches[i].Told) _events.Add((t, t.Touches[i].Other, false, 0));
        t.Touches.RemoveAt(i);
    }

    static void Tell(World world, Collider to, Collider about, bool entered)
    {
        if (to.Object.IsDestroyed || !to.Object.ActiveInHierarchy) return;
        var parts = to.Object.Parts;
        for (int i = 0; i < parts.Count; i++)
        {
            if (parts[i] is { IsLive: true } c and not Collider)
            {
                try { if (entered) c.TriggerEnter(about); else c.TriggerExit(about); }
                catch (Exception e) { world.OnError(c, e); }
            }
        }
    }

    /// <summary>Pushes an upright capsule sideways out of the solids it stands in.</summary>
    internal Vector3 PushOut(Vector3 foot, float radius, float height, float step, int solidMask, Collider? self)
    {
        for (int round = 0; round < 3; round++)
        {
            bool clear = true;
            int n = Near(foot - new Vector3(radius), foot + new Vector3(radius), solidMask);
            for (int i = 0; i < n; i++)
            {
                ref var v = ref _volume[_near[i]];
                if (_all[_near[i]] is var c && (c.IsTrigger || c == self)) continue;
                float top = v.Center.Y + v.Half.Y + v.Radius, bottom = v.Center.Y - v.Half.Y - v.Radius;
                if (top <= foot.Y + step || bottom >= foot.Y + height) continue;
                var gap = v.Gap(new(foot.X, v.Center.Y, foot.Z), 0);
                float r = radius + v.Radius, d = gap.Length();
                if (d >= r) continue;
                clear = false;
                if (d > 1e-5f) { foot += gap * ((r - d) / d); continue; }
                var off = foot - v.Center;      // the centre is inside: leave by the nearest side
                float x = off.X * v.Cos + off.Z * v.Sin, z = off.Z * v.Cos - off.X * v.Sin, ox = v.Half.X - MathF.Abs(x), oz = v.Half.Z - MathF.Abs(z);
                (x, z) = ox < oz ? (MathF.CopySign(ox + r, x), 0f) : (0f, MathF.CopySign(oz + r, z));
                foot += new Vector3(x * v.Cos - z * v.Sin, 0, x * v.Sin + z * v.Cos);
            }
            if (clear) break;
        }
        return foot;
    }

    /// <summary>The highest top under a point that is not above the given height; minus infinity when there is none.</summary>
    internal float Floor(Vector3 foot, float highest, int solidMask, Collider? self)
    {
        float floor = float.NegativeInfinity;
        int n = Near(foot, foot, solidMask);
        for (int i = 0; i < n; i++)
        {
            ref var v = ref _volume[_near[i]];
            if (_all[_near[i]].IsTrigger || _all[_near[i]] == self) continue;
            float top = v.Center.Y + v.Half.Y + v.Radius;
            if (top <= highest && top > floor && v.Gap(new(foot.X, v.Center.Y, foot.Z), 0).Length() <= v.Radius) floor = top;
        }
        return floor;
    }

}

/// <summary>Moves an upright character by a given way: slides along solids, steps up low ones, stands on the floor.</summary>
public sealed class CharacterController(float radius, float height) : Component
{
    public float Radius { get; set; } = radius;
    public float Height { get; set; } = height;
    public float StepHeight { get; set; } = 0.3f;
    public int Solids { get; set; } = -1;
    public bool IsGrounded { get; private set; }

    public void Move(Vector3 way)
    {
        var physics = World.Physics;
        var self = Object.Get<Collider>();
        var p = Object.Position;
        var flat = new Vector3(way.X, 0, way.Z);
        int parts = Math.Max(1, (int)MathF.Ceiling(flat.Length() / (Radius * 0.5f)));
        for (int i = 0; i < parts; i++) p = physics.PushOut(p + flat / parts, Radius, Height, StepHeight, Solids, self);
        float floor = physics.Floor(p, p.Y + StepHeight, Solids, self);
        p.Y += way.Y;
        IsGrounded = p.Y <= floor + 1e-3f;
        if (IsGrounded) p.Y = floor;
        Object.Position = p;
    }
}

/// <summary>A free body: pushed by impulses, pulled down, bouncing off solids, at rest when slow.</summary>
public sealed class Body : Component
{
    public float Mass { get; set; } = 1;
    public float Radius { get; set; } = 0.3f;
    public float Gravity { get; set; } = 9.81f;
    public float Bounce { get; set; } = 0.4f;
    public float Friction { get; set; } = 0.3f;
    public int Solids { get; set; } = -1;
    public Vector3 Velocity { get; set; }
    public Vector3 Spin { get; set; }
    public bool IsResting { get; private set; }

    public void Push(Vector3 impulse) { Velocity += impulse / Mass; IsResting = false; }

    protected override void OnPhysicsStep()
    {
        if (IsResting) return;
        float dt = Time.PhysicsDelta;
        Velocity -= new Vector3(0, Gravity * dt, 0);
        var o = Object;
        var way = Velocity * dt;
        float length = way.Length();
        if (length < 1e-6f) return;
        if (!World.Physics.SphereCast(o.Position, Radius, way, length, out var hit, Solids, hitTriggers: false))
        {
            o.Position += way;
        }
        else
        {
            o.Position += way / length * MathF.Max(0, hit.Distance - 1e-3f) + hit.Normal * 2e-3f;
            float into = Vector3.Dot(Velocity, hit.Normal);
            if (into < 0)
            {
                var along = Velocity - hit.Normal * into;
                Velocity = along * (1 - Friction) - hit.Normal * into * Bounce;
                Spin = Vector3.Cross(hit.Normal, Velocity) / Radius;
            }
            if (Velocity.LengthSquared() < 0.05f && hit.Normal.Y > 0.7f) { Velocity = Spin = default; IsResting = true; }
        }
        float turn = Spin.Length() * dt;
        if (turn > 1e-6f) o.Rotation = Quaternion.Normalize(Quaternion.CreateFromAxisAngle(Vector3.Normalize(Spin), turn) * o.Rotation);
    }
}
