using Kelvara.Presentation;

namespace Kelvara.Tests.Presentation;

public class PresentationTests : TestWorld
{
    const float Frame = 1 / 60f;

    [Fact]
    public void A_pool_gives_what_is_idle()
    {
        var pool = new Dictionary<int, List<SceneObject>>();
        var template = new ObjectTemplate("Spark", () => new SceneObject("Spark"));
        var first = Tools.UseObjectPooling(pool, template)!;
        Assert.Same(first, Tools.UseObjectPooling(pool, template, template.InstanceId));
        first.Active = true;
        Assert.NotSame(first, Tools.UseObjectPooling(pool, template));
        Assert.Null(Tools.UseObjectPooling(pool, null));
        first.Parent!.Destroy();
        World.Step(Frame);
        Assert.True(Tools.UseObjectPooling(pool, template).IsAlive());
    }

    [Theory]
    [InlineData(0, "")]
    [InlineData(-3, "")]
    [InlineData(4, "IV")]
    [InlineData(1994, "MCMXCIV")]
    [InlineData(3999, "MMMCMXCIX")]
    public void Roman_numerals(int number, string numeral) => Assert.Equal(numeral, Tools.NumberToRomanNumeral(number));

    [Theory]
    [InlineData("#FF0000", 1, 0, 0, 1)]
    [InlineData("#00FF0080", 0, 1, 0, 0.5f)]
    [InlineData("red", 1, 0, 0, 1)]
    [InlineData("red?", 1, 1, 1, 1)]
    public void Colours_of_text(string hex, float r, float g, float b, float a)
    {
        var color = Tools.HexToColor(hex);
        Assert.Equal((r, g, b), (color.R, color.G, color.B));
        Assert.Equal(a, color.A, tolerance: 0.01f);
    }

    /// <summary>Each flight of 1 s from (0, 0, 0) to a target at (10, 0, 0): where it is half-way and at the end.</summary>
    public static TheoryData<string, Vector3, Vector3> Flights => new()
    {
        { "bullet", new(5, 0.75f, 0), new(10, 1.5f, 0) },
        { "parabolic", new(5, 4.75f, 0), new(10, 1.5f, 0) },
        { "missile", new(5, 4.75f, 0), new(10, 1.5f, 0) },
        { "arrow", new(5, 1.23f, 0), new(10, 0, 0) },
    };

    [Theory, MemberData(nameof(Flights))]
    public void Flights_follow_their_curve(string kind, Vector3 halfway, Vector3 end)
    {
        var bow = World.Add(new SceneObject("Bow"));
        var target = World.Add(new SceneObject("Target") { LocalPosition = new(10, 0, 0) });
        var bolt = World.Add(new SceneObject("Bolt"));
        Start();
        World.Run(0.5 - Frame);
        Assert.Equal(0, Vector3.Distance(halfway, bolt.Position), tolerance: 0.2f);
        target.Destroy();    // what is on its way flies on to where the target was
        World.Run(0.7);
        Assert.Equal(0, Vector3.Distance(end, bolt.Position), tolerance: 0.35f);

        void Start()
        {
            var up = new Vector3(0, 4, 0);
            switch (kind)
            {
                case "bullet":
                    var bullet = bolt.Add(new BulletMovement());
                    bullet.Init(bow, target, Vector3.Zero, 1);
                    bullet.SetupTransform();
                    bullet.StartMovement();
                    break;
                case "parabolic":
                    var arc = bolt.Add(new ParabolicMovement());
                    arc.Init(bow, target, up, Vector3.Zero, 1);
                    arc.SetupTransform();
                    arc.StartMovement();
                    break;
                case "missile":
                    var missile = bolt.Add(new MissileMovement { OscillationAmplitude = 0 });
                    missile.Init(bow, target, up, Vector3.Zero, 1);
                    missile.StartMovement();
                    break;
                default:
                    var arrow = bolt.Add(new ArrowMovement());
                    arrow.Init(bow.Position, target.Position, -9.81f, Vector3.Zero, 1);
                    arrow.SetupAndStart();
                    break;
            }
        }
    }

    [Fact]
    public void An_effect_hides_after_its_time_and_starts_afresh()
    {
        var o = World.Add(new SceneObject("Effect"));
        o.Add(new AutoHide { lifetime = 1 });
        Run(0.7);
        o.Active = false;
        o.Active = true;
        Run(0.7);
        Assert.True(o.Active);
        Run(0.4);
        Assert.False(o.Active);
    }

    [Fact]
    public void The_camera_follows_zooms_in_real_time_and_shakes_on_top()
    {
        var target = World.Add(new SceneObject("Target"));
        var rig = World.Add(IsometricCameraController.Build());
        var camera = rig.Require<IsometricCameraController>();
        var lens = World.Single<Drawables>().Camera!.Object;
        camera.SetCameraTarget(target);
        target.Position = new(5, 0, 0);
        Run(1.5);
        Assert.Equal(0, Vector3.Distance(target.Position + camera.offset, rig.Position), tolerance: 0.05f);

        World.Time.Scale = 0;
        camera.StartZoomTo(target, new(0, 3, -3), new(20, 0, 0), 1);
        Run(0.5);
        Assert.False(camera.CanMoving);
        Run(0.6);
        Assert.Equal(target.Position + new Vector3(0, 3, -3), rig.Position);

        World.Time.Scale = 1;
        World.Add(new SceneObject("Shakes")).Add(new ShakeController());
        ShakeController.CameraShake(0.4f, 0.2f);
        ShakeController.CameraShake(0.1f, 9);    // a shorter one never cuts a longer one
        World.Step(Frame);
        Assert.InRange(lens.LocalPosition.Length(), 1e-4f, 0.2f);
        Run(0.5);
        Assert.Equal(Vector3.Zero, lens.LocalPosition);
    }

    [Fact]
    public void The_camera_swings_round_a_beaten_boss_to_its_face()
    {
        var boss = World.Add(new SceneObject("Boss") { LocalPosition = new(3, 0, 3) });
        var rig = World.Add(IsometricCameraController.Build());
        rig.Position = boss.Position - boss.Forward * 8 + new Vector3(0, 9, 0);
        rig.Require<IsometricCameraController>().MoveToFrontOfPlayer(boss, targetDist: 10, offsetY: 5, curveWidth: 4, zoomOutTime: 1);
        for (int i = 0; i < 58; i++)
        {
            World.Step(Frame);
            Assert.InRange(Maths.Flat(rig.Position - boss.Position).Length(), 7.9f, 14);    // round it, not through it
        }

        Run(0.1);
        Assert.Equal(0, Vector3.Distance(boss.Position + new Vector3(0, 5, 10), rig.Position), tolerance: 0.01f);
        Assert.Equal(1, Vector3.Dot(rig.Forward, Vector3.Normalize(new(0, -3.5f, -10))), tolerance: 1e-3f);
    }

    [Theory]
    [InlineData(0.09f, 1, 0.4f)]
    [InlineData(0.1f, 1, 0.6f)]
    [InlineData(0.4f, 1, 1)]
    [InlineData(0.4f, 0, 0)]
    public void A_heavier_blow_shakes_the_gamepad_harder_unless_switched_off(float share, int setting, float strength)
    {
        World.Preferences.Set("DEVICE_SHAKE_KEY", setting);
        World.Add(new SceneObject("Shakes")).Add(new ShakeController());
        ShakePreset.TakeDamage(share);
        Assert.Equal(strength, World.Input.LastRumble.Low);
        ShakeController.StartDeviceShake(0.7f, 0, cancelPreviousRoutine: true);    // a held button
        Assert.Equal(setting * 0.7f, World.Input.LastRumble.Low);
    }

    [Theory]
    [InlineData(1024, 768, 75.18f)]
    [InlineData(2560, 1080, 60)]
    public void Narrow_screens_see_as_much_of_a_showroom(int width, int height, float fieldOfView)
    {
        World.Single<Drawables>().ScreenSize = new(width, height);
        var o = new SceneObject("Camera");
        var camera = o.Add(new GameCamera());
        o.Add(new CameraAspectFit { activeSceneNames = [] });
        World.Add(o);
        Assert.Equal(fieldOfView, camera.FieldOfView, tolerance: 0.01f);
    }

    [Fact]
    public void The_nearest_lamp_lights_who_stands_in_its_reach()
    {
        var o = new SceneObject("Body", Layers.Player) { LocalPosition = new(0, 0, 30) };
        var model = o.Add(new ModelView("cube"));
        o.Add(new CharacterShaderController());
        o.Add(new Collider(Shape.Sphere(0.5f)));
        World.Add(o);
        Hang(Color.Hex(0x0000ff), x: -8);
        Hang(Color.Hex(0xff0000), x: 4);
        Run(0.5);
        Assert.Equal(0, model.GetFloat("_Max03"));    // in the dark
        o.Position = Vector3.Zero;
        Run(0.5);
        Assert.Equal(1.6f, model.GetFloat("_Max03"), tolerance: 0.01f);
        Assert.Equal((Vector4)Color.Hex(0xff0000), model.GetVector("_Light_Color_03"));
        Assert.Equal(new(-Vector3.UnitX, model.GetFloat("_Max03"), Color.Hex(0xff0000)), model.SecondLamp);
        o.Position = new(0, 0, 30);
        Run(0.5);
        Assert.Equal(0.3f, model.SecondLamp.Level);

        void Hang(Color color, float x)
        {
            var lamp = new SceneObject("Lamp") { LocalPosition = new(x, 0, 0) };
            lamp.Add(new PointLight { Color = color });
            lamp.Add(new Collider(Shape.Sphere(10)) { IsTrigger = true });
            lamp.Add(new CharacterLight());
            World.Add(lamp);
        }
    }

    [Fact]
    public void A_hit_flashes_once_in_a_tenth_of_a_second()
    {
        var o = new SceneObject("Body");
        var model = o.Add(new ModelView("cube"));
        var shader = o.Add(new CharacterShaderController());
        World.Add(o);
        shader.HitShaderEffect();
        Assert.Equal(1, model.Flash);
        Run(0.07);
        shader.HitShaderEffect();
        Assert.Equal(0, model.Flash);
        o.Active = false;
        o.Active = true;
        shader.HitShaderEffect();
        Assert.Equal(1, model.Flash);
    }

    [Theory]
    [InlineData("ADRENO (TM) 740", "Qualcomm", true, false)]
    [InlineData("Mali-G78", "", false, true)]
    [InlineData("immortalis-G715", "", false, true)]
    [InlineData("Unnamed", "Arm", false, true)]
    [InlineData("GeForce RTX 3060", "NVIDIA Corporation", false, false)]
    public void Weak_graphics_processors_are_spared(string name, string vendor, bool moves, bool isMali)
    {
        World.Machine = new Phone(name, vendor);
        var film = World.Add(new SceneObject("Film"));
        var still = World.Add(new SceneObject("Still"));
        var player = film.Add(new ShaderGlobalTime());
        World.Add(new SceneObject("Guard") { new GPUGuard { videoPlayer = player, videoRawImage = film, fallbackImage = still } });
        World.Add(new SceneObject("Bare") { new GPUGuard() });
        Assert.Equal((moves, moves, !moves), (player.Enabled, film.Active, still.Active));
        Assert.Equal((!moves, isMali), (GPUGuard.IsRiskyGPU(), GPUGuard.IsMaliGpu));
        SoftParticleGuard.Init();
        Assert.Equal(!isMali, World.Machine.SoftParticles);
    }

    sealed class Phone(string name, string vendor) : Machine
    {
        public override string GraphicsName => name;
        public override string GraphicsVendor => vendor;
    }
}
