namespace Kelvara.Engine.Drawing;

/// <summary>Reduces a mesh's triangle count by edge collapse, moving points onto their neighbours in order of cost. The cost is the quadric error:
/// how far the point moves away from the planes of the triangles that it represents.</summary>
public sealed class MeshSimplifier
{
    const int MaxPasses = 24;

    /// <summary>The smallest allowed cosine between a triangle's normals before and after a collapse.</summary>
    const float LeastAlignment = 0.3f;

    readonly Vertex[] vertices;
    readonly ushort[] indices;

    /// <summary>Maps each vertex to the first vertex at the same position. This class calls such a first vertex a point.</summary>
    readonly int[] pointOf;
    readonly List<int>?[] trianglesAt;
    readonly Matrix4x4[] quadrics;
    readonly float[] weights;

    MeshSimplifier(MeshData mesh)
    {
        vertices = [.. mesh.Vertices];
        indices = [.. mesh.Indices];
        pointOf = new int[vertices.Length];
        trianglesAt = new List<int>?[vertices.Length];
        quadrics = new Matrix4x4[vertices.Length];
        weights = new float[vertices.Length];
        var points = new Dictionary<Vector3, int>();
        for (int i = 0; i < vertices.Length; i++)
        {
            points.TryAdd(vertices[i].Position, i);
            pointOf[i] = points[vertices[i].Position];
        }

        for (int triangle = 0; triangle < indices.Length; triangle += 3)
        {
            if (IsGone(triangle)) continue;
            for (int corner = 0; corner < 3; corner++) (trianglesAt[Point(triangle, corner)] ??= []).Add(triangle);
        }

        for (int triangle = 0; triangle < indices.Length; triangle += 3) AddPlanes(triangle);
    }

    /// <summary>Returns a simplified copy whose surface deviates by about
    /// <paramref name="tolerance"/> at most. Colours and joints are kept.</summary>
    public static MeshData Simplify(MeshData mesh, float tolerance)
    {
        var simplifier = new MeshSimplifier(mesh);
        for (int pass = 1; pass <= MaxPasses; pass++)
        {
            // The limit rises over the first passes, so that cheap collapses happen before expensive ones.
            float limit = tolerance * MathF.Min(1, pass / 4f);
            if (simplifier.Collapse(limit * limit) == 0 && limit == tolerance) break;
        }

        return simplifier.Build();
    }

    int Point(int triangle, int corner) => pointOf[indices[triangle + corner % 3]];
    Vector3 Place(int triangle, int corner) => vertices[Point(triangle, corner)].Position;
    bool Has(int triangle, int point) => Point(triangle, 0) == point || Point(triangle, 1) == point || Point(triangle, 2) == point;

    bool IsGone(int triangle) =>
        Point(triangle, 0) == Point(triangle, 1) || Point(triangle, 1) == Point(triangle, 2) || Point(triangle, 2) == Point(triangle, 0);

    void AddPlanes(int triangle)
    {
        var normal = Vector3.Cross(Place(triangle, 1) - Place(triangle, 0), Place(triangle, 2) - Place(triangle, 0));
        if (IsGone(triangle) || normal.LengthSquared() < 1e-16f) return;
        for (int corner = 0; corner < 3; corner++)
        {
            int from = Point(triangle, corner), to = Point(triangle, corner + 1);
            AddPlane(from, normal, normal.Length());
            if (trianglesAt[from]!.Exists(other => other != triangle && Has(other, to))) continue;

            // An open edge gets a perpendicular plane; otherwise the border of a flat surface could shrink at no cost.
            var edge = vertices[to].Position - vertices[from].Position;
            AddPlane(from, Vector3.Cross(edge, normal), edge.LengthSquared());
            AddPlane(to, Vector3.Cross(edge, normal), edge.LengthSquared());
        }
    }

    void AddPlane(int point, Vector3 normal, float weight)
    {
        normal = Vector3.Normalize(normal);
        var plane = new Vector4(normal, -Vector3.Dot(normal, vertices[point].Position));
        quadrics[point] += Matrix4x4.Create(plane * plane.X, plane * plane.Y, plane * plane.Z, plane * plane.W) * weight;
        weights[point] += weight;
    }

    /// <summary>The mean squared distance of the new place from the moved point's planes.</summary>
    float Cost(int from, int to)
    {
        var place = new Vector4(vertices[to].Position, 1);
        float distance = Vector4.Dot(Vector4.Transform(place, quadrics[from]), place) / MathF.Max(weights[from], 1e-12f);

        // A thin spike could collapse without leaving its planes, so the distance moved adds a small cost.
        return distance + 0.004f * Vector3.DistanceSquared(vertices[from].Position, vertices[to].Position);
    }

    /// <summary>Runs one pass in which each point takes part in at most one collapse. Returns the number of collapses.</summary>
    int Collapse(float costLimit)
    {
        var moves = new PriorityQueue<(int From, int To), float>();
        for (int triangle = 0; triangle < indices.Length; triangle += 3)
        {
            if (IsGone(triangle)) continue;
            for (int corner = 0; corner < 3; corner++)
            {
                int from = Point(triangle, corner), to = Point(triangle, corner + 1);
                float cost = Cost(from, to);
                if (cost <= costLimit) moves.Enqueue((from, to), cost);
            }
        }

        var used = new bool[vertices.Length];
        int count = 0;
        while (moves.TryDequeue(out var move, out _))
        {
            if (used[move.From] || used[move.To] || WouldFold(move.From, move.To)) continue;
            Move(move.From, move.To);
            used[move.From] = used[move.To] = true;
            count++;
        }

        return count;
    }

    bool WouldFold(int from, int to)
    {
        foreach (int triangle in trianglesAt[from]!)
        {
            if (IsGone(triangle) || Has(triangle, to)) continue;
            int corner = Point(triangle, 0) == from ? 0 : Point(triangle, 1) == from ? 1 : 2;
            Vector3 b = Place(triangle, corner + 1), c = Place(triangle, corner + 2);
            Vector3 before = Vector3.Cross(b - vertices[from].Position, c - b), after = Vector3.Cross(b - vertices[to].Position, c - b);
            if (Vector3.Dot(before, after) < LeastAlignment * before.Length() * after.Length()) return true;
        }

        return false;
    }

    /// <summary>Replaces each vertex at the old point with the vertex at the new point that has the most similar normal and colour.</summary>
    void Move(int from, int to)
    {
        foreach (int triangle in trianglesAt[from]!)
        {
            for (int i = triangle; i < triangle + 3; i++)
            {
                if (pointOf[indices[i]] == from) indices[i] = MostAlike(vertices[indices[i]], to);
            }
        }

        trianglesAt[to]!.AddRange(trianglesAt[from]!);
        trianglesAt[to]!.RemoveAll(IsGone);
        quadrics[to] += quadrics[from];
        weights[to] += weights[from];
    }

    ushort MostAlike(in Vertex wanted, int point)
    {
        int best = point, least = int.MaxValue;
        foreach (int triangle in trianglesAt[point]!)
        {
            for (int i = triangle; i < triangle + 3; i++)
            {
                if (pointOf[indices[i]] != point) continue;
                int difference = 0;
                for (int shift = 0; shift < 24; shift += 8)
                {
                    difference += Math.Abs((sbyte)(wanted.Normal >> shift) - (sbyte)(vertices[indices[i]].Normal >> shift));
                    difference += Math.Abs((byte)(wanted.Color >> shift) - (byte)(vertices[indices[i]].Color >> shift));
                }

                if (difference >= least) continue;
                least = difference;
                best = indices[i];
            }
        }

        return (ushort)best;
    }

    MeshData Build()
    {
        List<Vertex> keptVertices = [];
        List<ushort> keptIndices = [];
        var newIndex = new Dictionary<ushort, ushort>();
        for (int triangle = 0; triangle < indices.Length; triangle += 3)
        {
            if (IsGone(triangle)) continue;
            foreach (ushort index in indices.AsSpan(triangle, 3))
            {
                if (newIndex.TryAdd(index, (ushort)keptVertices.Count)) keptVertices.Add(vertices[index]);
                keptIndices.Add(newIndex[index]);
            }
        }

        return new([.. keptVertices], [.. keptIndices]);
    }
}
