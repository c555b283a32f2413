namespace Kelvara.Core;

/// <summary>Shows the floor and the walls of a chamber.</summary>
public sealed class ChamberView(ChamberPlan plan) : Component
{
    const float Border = 1.2f, WallHeight = 3, Fill = 2, Reach = 48, StepHeight = 0.5f, Rounding = 1.2f;

    static readonly HashSet<string> hiding = ["pillar", "basalt_columns", "basalt_wide", "rune_stone",
        "statue", "banner", "wall", "dead_tree", "gate", "stone_arch", "cage", "ship_wreck", "yggdrasil_tree"];
    /// <summary>The blocks that branching and open props consist of, seen from above. All other props are one block.</summary>
    static readonly Dictionary<string, (Vector2 At, Vector2 Size)[]> blocks = new()
    {
        ["stone_arch"] = [(new(-1.7f, 0), new(0.9f, 1.1f)), (new(1.7f, 0), new(0.9f, 1.1f)), (new(0.6f, 0.85f), new(0.7f, 0.8f))],
        ["pillar_broken"] = [(default, new(1.5f)), (new(-1.2f, 0.55f), new(0.9f, 0.9f))],
        ["dragon_skull"] = [(new(0, -0.25f), new(1.5f, 1.7f)), (new(0, -1.1f), new(2, 0.8f)), (new(0, 1.25f), new(0.7f, 1.3f))],
    };
    static readonly Dictionary<string, float> fires = new() { ["brazier"] = 1.25f, ["torch"] = 1.6f };

    public ChamberPlan Plan => plan;

    /// <summary>Builds a chamber's object with its visuals, colliders, navigation surface and lighting.</summary>
    public static SceneObject Build(ChamberPlan plan)
    {
        var chamber = new SceneObject(plan.Name, Layers.Ground);
        chamber.Add(new ChamberView(plan));
        chamber.Add(new Atmosphere(plan.Lighting));
        chamber.Add(new NavSurface(new(Reach * 2, 0, Reach * 2)));
        var ground = new SceneObject("Ground", Layers.Ground) { LocalPosition = new(0, -0.5f, 0) };
        ground.Add(new Collider(Shape.Box(new(Reach * 2, 1, Reach * 2))));
        chamber.Add(ground);
        foreach (var prop in plan.Props) chamber.Add(BuildProp(prop));
        AddBorder(chamber, plan.Floor);
        AddOutside(chamber, plan.Floor);
        return chamber;
    }

    protected override void OnEnable() => World.Single<VisibleChambers>().Add(this);
    protected override void OnDisable() => World.Single<VisibleChambers>().Remove(this);

    static SceneObject BuildProp(ChamberProp prop)
    {
        var o = new SceneObject(prop.Model, Layers.Obstruction)
        {
            LocalPosition = prop.At,
            LocalRotation = Maths.Turn(prop.Turn + 180),
            LocalScale = new(prop.Scale),
        };
        var view = o.Add(new ModelView(prop.Model) { Tint = new(0.85f, 0.85f, 0.85f), Rim = 0.5f, RevealsPlayer = hiding.Contains(prop.Model) });
        if (view.Model == null || view.Model.Height * prop.Scale < StepHeight) return o;    // Low props get no collider.
        foreach (var (at, size) in blocks.GetValueOrDefault(prop.Model) ?? [Measure(view.Model.Mesh, prop.Scale)])
        {
            float edge = MathF.Min(MathF.Min(size.X, size.Y) / 2, Rounding);    // Characters slide along round corners.
            var shape = new Shape(new(size.X / 2 - edge, WallHeight / 2, size.Y / 2 - edge), edge);
            o.Add(new Collider(shape) { Offset = new(at.X, WallHeight / 2, at.Y), Blocks = Layers.All });
        }

        if (!fires.TryGetValue(prop.Model, out float height)) return o;
        o.Add(new ParticleEffect("brazier"));
        var light = new SceneObject("Light") { LocalPosition = new(0, height + 0.65f, 0) };
        light.Add(new PointLight { Color = Color.Hex(0xff9d55), Intensity = 4.6f, Radius = 8.5f, Flicker = 0.12f });
        o.Add(light);
        return o;
    }

    /// <summary>Returns the block that a prop fills between the height of a step and that of a character, seen from above.</summary>
    static (Vector2 At, Vector2 Size) Measure(MeshData mesh, float scale)
    {
        const float CharacterHeight = 1.8f;
        ReadOnlySpan<float> heights = [StepHeight / scale, CharacterHeight / scale];
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        for (int i = 0; i < mesh.Indices.Length; i++)
        {
            var from = mesh.Vertices[mesh.Indices[i]].Position;
            var to = mesh.Vertices[mesh.Indices[i % 3 == 2 ? i - 2 : i + 1]].Position;
            if (MathF.Max(from.Y, to.Y) < heights[0] || MathF.Min(from.Y, to.Y) > heights[1]) continue;
            foreach (float height in heights)
            {
                float share = from.Y == to.Y ? 0 : Math.Clamp((height - from.Y) / (to.Y - from.Y), 0, 1);
                var p = Vector3.Lerp(from, to, share);
                low = Vector2.Min(low, new(p.X, p.Z));
                high = Vector2.Max(high, new(p.X, p.Z));
            }
        }

        return ((low + high) / 2, high - low);
    }

    /// <summary>Adds capsule colliders along the floor's edge, so that characters slide along it.</summary>
    static void AddBorder(SceneObject chamber, Footprint floor)
    {
        var posts = new List<Vector2>();
        int steps = (int)MathF.Ceiling(Reach / Border);
        for (int j = -steps; j <= steps; j++)
        {
            for (int i = -steps; i <= steps; i++)
            {
                var p = new Vector2(i, j) * Border;
                float off = floor.Distance(p) - Border;
                if (MathF.Abs(off) > Border * 0.75f) continue;
                p -= floor.Outward(p) * off;
                if (posts.Exists(q => Vector2.DistanceSquared(p, q) < 0.7f)) continue;
                posts.Add(p);
                AddWall(chamber, new(p.X, p.Y), Shape.Capsule(Border, WallHeight + Border * 2));
            }
        }
    }

    /// <summary>Fills the area outside the border with long box colliders.</summary>
    static void AddOutside(SceneObject chamber, Footprint floor)
    {
        for (float z = -Reach; z < Reach; z += Fill)
        {
            float? start = null;
            for (float x = -Reach; x <= Reach; x += Fill)
            {
                bool isOutside = x < Reach && floor.Distance(new(x + Fill / 2, z + Fill / 2)) > Border + Fill * 0.71f;
                if (isOutside)
                {
                    start ??= x;
                }
                else if (start is { } from)
                {
                    AddWall(chamber, new((from + x) / 2, z + Fill / 2), Shape.Box(new(x - from, WallHeight, Fill)));
                    start = null;
                }
            }
        }
    }

    static void AddWall(SceneObject chamber, Vector2 at, Shape shape)
    {
        var wall = new SceneObject("Wall", Layers.Obstruction) { LocalPosition = new(at.X, WallHeight / 2, at.Y) };
        wall.Add(new Collider(shape) { Blocks = Layers.All });
        chamber.Add(wall);
    }
}

/// <summary>The chambers that the renderer draws. Get it with <c>World.Single&lt;VisibleChambers&gt;()</c>.</summary>
public sealed class VisibleChambers : List<ChamberView>;
