using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Presentation;

namespace Kelvara.Tests.Player;

public class MovementTests : PlayerFight
{
    const float Frame = 1 / 60f;

    readonly InputDevice keys, pad;

    public MovementTests()
    {
        keys = World.Input.Add(new(DeviceLayout.Keyboard));
        pad = World.Input.Add(new(DeviceLayout.DualShockGamepad));
    }

    [Fact]
    public void The_player_moves_in_the_frame_after_the_press()
    {
        keys.Press("d");
        World.Step(Frame);
        Assert.True(Player.Object.Position.X > 0);
    }

    [Theory]
    [InlineData(0, 10)]
    [InlineData(50, 15)]
    [InlineData(-200, 1)]
    public void Speed_follows_its_stat(float stat, float speed)
    {
        Set(CharacterStatType.MOVEMENT_SPEED, stat);
        Assert.Equal(speed, Player.PlayerController.CalculateMovementSpeed(), tolerance: 1e-3);
    }

    [Fact]
    public void A_stick_gives_the_exact_direction()
    {
        pad.Set("leftStick", new Vector2(0.6f, 0.8f));
        Run(0.5);
        var at = Player.Object.Position;
        Assert.Equal(0.75f, at.X / at.Z, tolerance: 0.01f);
    }

    [Theory]
    [InlineData(60, 90, "d")]
    [InlineData(20, 0, "w")]
    [InlineData(240, 180, "s")]
    [InlineData(60, 45, "w", "d")]
    [InlineData(60, 0, "a", "w", "d")]
    public void The_tilt_of_the_camera_does_not_bend_or_slow_the_way(int framesPerSecond, float yaw, params string[] pressed)
    {
        World.Add(IsometricCameraController.Build());
        Prepare();
        foreach (string key in pressed) keys.Press(key);
        World.Run(0.5, 1f / framesPerSecond);
        var at = Player.Object.Position;
        World.Run(0.5, 1f / framesPerSecond);
        Assert.Equal(0, Vector3.Distance(Maths.Forward(yaw) * 5, Player.Object.Position - at), tolerance: 0.05f);
        Assert.Equal(0, Vector3.Distance(Maths.Forward(yaw), Player.PlayerController.CalculateMovementDirection()), tolerance: 0.01f);
        Assert.Equal(0, Vector3.Distance(Maths.Forward(yaw), Player.Object.Forward), tolerance: 0.01f);
    }

    [Theory]
    [InlineData(0.6f, false, true)]    // round a brazier
    [InlineData(9, false, false)]    // not along a wall
    [InlineData(0.6f, true, false)]    // not into lava
    public void Who_runs_straight_into_a_small_thing_gets_past_it(float width, bool isInLava, bool getsPast)
    {
        var thing = new SceneObject("Thing", Layers.Obstruction) { LocalPosition = new(0, 1, 3) };
        thing.Add(new Collider(Shape.Box(new(width, 2, 0.6f))));
        World.Add(thing);
        if (isInLava) World.Add(new SceneObject("Lava") { new LavaTrap(Footprint.Box(-2, 3, 3.4f, 9) + Footprint.Box(2, 3, 3.4f, 9)) });
        Prepare();
        keys.Press("w");
        Run(1);
        Assert.Equal(getsPast, Player.Object.Position.Z > 6);
        if (!getsPast) Assert.Equal(0, Player.Object.Position.X, tolerance: 0.31f);
    }

    [Fact]
    public void No_key_stays_stuck_when_a_screen_takes_the_focus()
    {
        keys.Press("d");
        Run(0.2);
        Core.InputManager.DisableGameplayActions(isSetByPlayerController: false);
        Core.InputManager.EnableUIActions();
        keys.Release("d");
        Run(0.5);
        Core.InputManager.DisableUIActions();
        Core.InputManager.ActiveCurrentStateOfPlayerGameplayActions();
        var at = Player.Object.Position;
        Run(0.5);
        Assert.Equal(at.X, Player.Object.Position.X, tolerance: 1e-3);
        Assert.False(Player.PlayerController.IsMoving);
    }

    [Fact]
    public void An_unplugged_pad_lets_go()
    {
        pad.Set("leftStick", Vector2.UnitX);
        Run(0.2);
        Assert.True(Player.PlayerController.IsMoving);
        World.Input.Remove(pad);
        Run(0.1);
        Assert.False(Player.PlayerController.IsMoving);
    }

    [Theory]
    [InlineData(2, -6)]      // over a short gap
    [InlineData(6, -2)]    // stops before a gap that is too wide
    [InlineData(99, -2)]    // and before one without a far side
    public void A_dash_lands_on_walkable_ground(float gap, float lands)
    {
        var hole = new SceneObject("Hole", Layers.Obstruction) { LocalPosition = new(0, -5, -2.5f - gap / 2) };
        hole.Add(new Collider(Shape.Box(new(57, 1, gap))) { Blocks = Layers.All });
        World.Add(hole);
        World.Navigation.Rebuild();
        Player.Object.Position = Vector3.Zero;
        Player.Object.Rotation = Maths.Turn(180);
        keys.Tap("space");
        Run(0.35);
        Assert.Equal(lands, Player.Object.Position.Z, tolerance: 0.6f);
        Assert.True(World.Navigation.IsOn(Player.Object.Position));
    }

    /// <summary>A capital letter presses a key, a small one lets it go. S stands for space. The player is running to the left.</summary>
    [Theory]
    [InlineData("aDS")]
    [InlineData("aSD")]
    [InlineData("DS")]
    public void A_dash_goes_where_the_key_points_that_is_pressed_with_it(string pressed)
    {
        keys.Press("a");
        Run(0.3);
        var at = Player.Object.Position;
        foreach (char key in pressed) keys.Set(key == 'S' ? "space" : $"{char.ToLowerInvariant(key)}", char.IsUpper(key) ? 1 : 0);
        Run(0.2);
        Assert.True(Player.Object.Position.X > at.X + 3);
    }

    [Fact]
    public void A_chamber_starts_with_one_charge_and_more_come_back()
    {
        PlayerData.AddStatModifier(new(CharacterStatType.DASH_CHARGE, StatModifierType.FLAT, 2), calWithMod: false);
        Prepare();
        Assert.Equal((1, 3), (Player.PlayerController.DashCharge, Player.PlayerController.DashMaxCharge));
        Run(4.8);
        Assert.Equal(1, Player.PlayerController.DashCharge);
        Run(10.5);
        Assert.Equal(3, Player.PlayerController.DashCharge);
    }

    [Fact]
    public void A_dash_stuns_and_hurts_each_enemy_once()
    {
        var enemy = Spawn(EnemyType.NORMAL, Player.Object.Position + Player.Object.Forward * 3);
        keys.Tap("space");
        Run(0.3);
        Assert.Equal([100], enemy.Hits);
        Assert.NotNull(enemy.GetStatus<StunEffectSO>());
    }

    [Fact]
    public void Nothing_of_a_chamber_is_left_in_the_next()
    {
        Player.ApplyStatusEffect(new HallucinationEffectSO { StatusName = "Confused" });
        Player.ApplyStatusEffect(new ImprisonEffectSO { StatusName = "Held" });
        keys.Tap("space");
        World.Step(Frame);
        Player.ActiveStatus();
        Player.Object.Active = false;
        World.Step(Frame);
        Prepare();

        Assert.False(Player.PlayerController.IsDashing);
        Assert.True(Player.Object.Require<Collider>().Enabled);
        Assert.False(Player.dashTriggerDamage.sphereCollider.Enabled);
        var at = Player.Object.Position;
        keys.Press("d");
        Run(0.2);
        Assert.True(Player.Object.Position.X > at.X);
    }

    [Fact]
    public void Who_was_held_in_full_run_does_not_slide_on()
    {
        keys.Press("d");
        Run(0.3);
        Player.PlayerController.SetStopMovement(true);
        keys.Release("d");
        Run(0.3);
        var at = Player.Object.Position;
        Player.PlayerController.SetStopMovement(false);
        Run(0.3);
        Assert.Equal(at.X, Player.Object.Position.X, tolerance: 1e-3);
    }

    [Fact]
    public void Who_cannot_move_cannot_dash()
    {
        Player.PlayerController.SetStopMovement(true);
        keys.Tap("space");
        Run(0.1);
        Assert.Equal(1, Player.PlayerController.DashCharge);
    }
}
