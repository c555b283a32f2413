using Kelvara.Core;
namespace Kelvara.Tests.Engine;

public class DrawingTests
{
    readonly World world = new(seed: 1);

    [Fact]
    public void Particles_are_known_to_live_on_after_the_effect_stops()
    {
        // embers are born until somebody stops them and live for 5 seconds at most
        var effect = world.Add(new SceneObject("Embers")).Add(new ParticleEffect("embers"));
        world.Run(30);
        Assert.True(effect.IsEmitting && effect.HasParticles);

        effect.Stop();
        world.Run(4);
        Assert.True(!effect.IsEmitting && effect.HasParticles);
        world.Run(1.5);
        Assert.False(effect.HasParticles);

        effect.Play();
        effect.Clear();
        Assert.False(effect.HasParticles);
    }

    [Theory]
    [InlineData(1 / 240f)]
    [InlineData(1 / 144f)]
    [InlineData(1 / 60f)]
    [InlineData(1 / 30f)]
    public void What_moves_in_physics_steps_is_drawn_as_evenly_as_the_frames_pass(float frame)
    {
        var rider = new SceneObject("Rider");
        var horse = world.Add(new SceneObject("Horse") { new Body { Velocity = new(10, 0, 0), UseGravity = false } });
        horse.Add(rider);
        world.Run(0.1);
        for (int i = 0; i < 50; i++)
        {
            float before = rider.DrawnPosition.X;
            world.Step(frame);
            Assert.Equal(10 * frame, rider.DrawnPosition.X - before, 0.002f);
            Assert.InRange(horse.Position.X - horse.DrawnPosition.X, 0, 0.201f);
        }

        horse.Position = new(0, 0, 5);
        Assert.Equal(horse.Position, horse.DrawnPosition);
    }

    [Fact]
    public void All_effects_of_the_game_can_be_read()
    {
        var effects = new Dictionary<string, EffectData>();
        foreach (string file in Directory.GetFiles(Path.Combine(ContentFolder.Path, "effects"), "*.txt"))
        {
            Assert.Empty(EffectData.Read(File.ReadAllText(file), effects));
        }

    }

    [Theory]
    [InlineData("blob n 1", "'blob' is unknown")]
    [InlineData("99 n 1", "'99' is unknown")]
    [InlineData("dot n 3 colour ff0000", "'colour' is unknown")]
    [InlineData("dot color ff00001122", "is no colour")]
    [InlineData("dot n 3 size", "'size' has no value")]
    [InlineData("dot size 2>", "'' is no number")]
    [InlineData("dot life NaN", "'NaN' is no number")]
    [InlineData("light ff0000 3", "a light has")]
    [InlineData("wave size 2>0", "above 0")]
    [InlineData("wave size -2", "above 0")]
    [InlineData("wave size 10>20", "how many times as large")]
    [InlineData("dot life 1e9", "up to 60 seconds")]
    [InlineData("dot n 1e9", "up to 1000")]
    [InlineData("dot drag -3", "negative")]
    public void A_broken_line_of_an_effect_is_named_and_left_out(string line, string fault)
    {
        var effects = new Dictionary<string, EffectData>();
        string message = Assert.Single(EffectData.Read($"spark\n  star n 2\n  {line}", effects));
        Assert.StartsWith("line 3: ", message);
        Assert.Contains(fault, message);
        Assert.Single(effects["spark"].Emitters);
    }

    [Theory]
    [InlineData(false, 60)]
    [InlineData(false, 20)]
    [InlineData(true, 60)]
    public void A_point_of_the_ground_is_found_again_where_it_is_seen(bool isOrthographic, float fieldOfView)
    {
        var rig = new SceneObject("Camera") { LocalPosition = new(3, 12, -8), LocalRotation = Maths.Euler(55, 20, 0) };
        var camera = rig.Add(new GameCamera { IsOrthographic = isOrthographic, FieldOfView = fieldOfView });
        world.Add(rig);
        var point = new Vector3(4, 0, 1);

        var pixel = camera.ToScreen(point)!.Value;
        Assert.True(Vector3.Distance(point, camera.ToGround(pixel)!.Value) < 0.01f);
        Assert.True(camera.ToScreen(point + rig.Right)!.Value.X > pixel.X, "right is right");
        Assert.True(camera.ToScreen(point + Vector3.UnitY)!.Value.Y > pixel.Y, "up is up");
        Assert.Equal(10, Vector3.Dot(camera.ToWorld(pixel, ahead: 10) - rig.Position, rig.Forward), 0.01);
        if (!isOrthographic) Assert.Null(camera.ToScreen(rig.Position - rig.Forward));
    }

    [Fact]
    public void Nobody_leaves_a_chamber_on_foot()
    {
        var plan = new ChamberPlan("Test", 1, Footprint.Box(0, 0, 30, 20, corner: 6)).Pool(Footprint.Circle(7, 0, 3))
            .Crack(0.8f, (-12, 2), (12, 4)).Ring("pillar", 4, 6);
        world.Add(ChamberView.Build(plan));
        world.Step(0.02f);
        for (int yaw = 0; yaw < 360; yaw += 15)
        {
            var walker = world.Add(new SceneObject("Walker", Layers.Player)).Add(new CharacterController(radius: 0.4f, height: 1.8f));
            for (int i = 0; i < 200; i++) walker.Move(Maths.Forward(yaw) * 0.2f + new Vector3(0, -0.1f, 0));
            var at = walker.Object.Position;
            Assert.True(plan.Floor.Distance(new(at.X, at.Z)) < 0.5f && MathF.Abs(at.Y) < 0.1f, $"{yaw} degrees: {at}");
            walker.Object.Destroy();
            world.Step(0.02f);
        }
    }

    [Fact]
    public void Lava_burns_exactly_where_it_glows()
    {
        const float Step = 0.1f, LeastGlow = 0.15f, Half = 15;
        var plan = new ChamberPlan("Test", 3, Footprint.Circle(0, 0, 20)).Pave(0, -4, 5).Crack(0.7f, (-14, 9), (-5, 3), (13, -8));
        int size = (int)(2 * Half / Step), glowing = 0;
        var seen = new (float Height, float Glow)[size, size];
        for (int i = 0; i < seen.Length; i++) seen[i / size, i % size] = (float.MinValue, 0);
        foreach (var block in new ChamberMesh(plan).Blocks.Where(block => !block.IsWall)) LookDownOn(block.Mesh);
        for (int i = 0; i < size; i++)
        {
            for (int j = 0; j < size; j++)
            {
                float distance = plan.Lava.Distance(At(i, j));
                if (seen[i, j].Glow > LeastGlow) Assert.True(distance < 0, $"{At(i, j)} glows and does not burn");
                else Assert.True(distance > -0.1f, $"{At(i, j)} burns and does not glow");
                if (seen[i, j].Glow > LeastGlow) glowing++;
            }
        }
        Assert.True(glowing > 100);

        Vector2 At(int i, int j) => new(i * Step - Half, j * Step - Half);

        void LookDownOn(MeshData mesh)
        {
            for (int t = 0; t < mesh.Indices.Length; t += 3)
            {
                Vertex a = mesh.Vertices[mesh.Indices[t]], b = mesh.Vertices[mesh.Indices[t + 1]], c = mesh.Vertices[mesh.Indices[t + 2]];
                Vector3 p = a.Position, q = b.Position - p, r = c.Position - p;
                float area = q.X * r.Z - q.Z * r.X;
                if (MathF.Abs(area) < 1e-6f) continue;
                var low = Vector3.Min(p, Vector3.Min(b.Position, c.Position));
                var high = Vector3.Max(p, Vector3.Max(b.Position, c.Position));
                for (int i = Math.Max(0, Cell(low.X)); i <= Math.Min(size - 1, Cell(high.X)); i++)
                {
                    for (int j = Math.Max(0, Cell(low.Z)); j <= Math.Min(size - 1, Cell(high.Z)); j++)
                    {
                        var at = At(i, j) - new Vector2(p.X, p.Z);
                        float u = (at.X * r.Z - at.Y * r.X) / area, v = (q.X * at.Y - q.Z * at.X) / area;
                        float height = p.Y + u * q.Y + v * r.Y;
                        if (u < 0 || v < 0 || u + v > 1 || height < seen[i, j].Height) continue;
                        seen[i, j] = (height, ((1 - u - v) * (a.Color >> 24) + u * (b.Color >> 24) + v * (c.Color >> 24)) / 255);
                    }
                }
            }
        }

        static int Cell(float x) => (int)((x + Half) / Step);
    }

    [Fact]
    public void Stones_are_laid_for_every_kind_of_chamber()
    {
        var plan = new ChamberPlan("Test", 3, Footprint.Circle(-18, 0, 16) + Footprint.Path(9, (-18, 0), (18, 0)))
            .Pave(-18, 0, 7).Crack(0.7f, (-30, 9), (-5, 3)).Pool(Footprint.Circle(10, 0, 2));
        var blocks = new ChamberMesh(plan).Blocks;
        Assert.NotEmpty(blocks);
        Assert.All(blocks, b => Assert.All(b.Mesh.Vertices, v => Assert.True(Maths.IsFinite(v.Position))));
    }

    [Fact]
    public void A_weapon_stays_in_the_hand_that_carries_it()
    {
        var player = world.Add(new SceneObject("Player") { LocalPosition = new(5, 0, 5) });
        var body = player.Add(new ModelView("pc001", "player"));
        var weapon = world.Add(new SceneObject("Weapon"));
        weapon.Add(new JointFollower(body, "prop.R"));
        world.Run(0.5);
        float reach = Vector3.Distance(weapon.Position, player.Position);
        player.Position = new(-5, 0, 0);
        world.Step(0.02f);
        Assert.InRange(Vector3.Distance(weapon.Position, player.Position), reach * 0.5f, reach * 1.5f);
        Assert.InRange(reach, 0.3f, 2);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_weapon_is_drawn_in_the_hand_of_whoever_moves_in_physics_steps(bool isChild)
    {
        var rider = world.Add(new SceneObject("Rider") { new Body { Velocity = new(10, 0, 0), UseGravity = false } });
        var body = rider.Add(new ModelView("pc001", "player"));
        var weapon = new SceneObject("Weapon") { new JointFollower(body, "prop.R") };
        if (isChild) rider.Add(weapon);
        else world.Add(weapon);
        for (int i = 0; i < 20; i++)
        {
            world.Step(1 / 144f);
            Assert.Equal(0, Vector3.Distance(body.Joint("prop.R").Translation, weapon.DrawnPosition), tolerance: 0.001f);
        }
    }
}
