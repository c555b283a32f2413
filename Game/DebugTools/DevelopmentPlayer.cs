/*
 * Moves the player of the development fight, strikes on a timer and runs the three skills. OnFrame
 * heals, counts the cooldowns down, walks, starts a strike if an enemy is near, and reads the
 * skill keys last. The skill methods are also called by the buttons of the HUD, so each checks and
 * sets its own cooldown. Whom a blow or spell hits is decided in DevelopmentFight, which sends
 * wounds back through TakeDamage.
 */
using Kelvara.Engine.Drawing;
using Kelvara.Engine.Ui;

namespace Kelvara.DebugTools;

/// <summary>Walks with WASD or a stick, dashes with Shift, calls lightning with Q and fire with E. Strikes by himself whoever comes near.</summary>
public sealed class DevelopmentPlayer(DevelopmentFight fight) : Component
{
    public const float MaxHealth = 200, LightningSeconds = 3, FireSeconds = 5, DashSeconds = 1.5f;
    const float Speed = 5.5f, Range = 3.3f, StrikeSeconds = 0.75f;

    CharacterController body = null!;
    ModelView model = null!;
    /// <summary>
    /// Extra velocity from a dash. Walk adds it to the steps and lets it decay.
    /// </summary>
    Vector3 dash;
    /// <summary>
    /// Falls below zero while nobody is near. Strike sets it afresh, so idle time does not build up
    /// extra blows.
    /// </summary>
    float strikeIn;

    public float Health { get; private set; } = MaxHealth;
    public float LightningIn { get; private set; }
    public float FireIn { get; private set; }
    public float DashIn { get; private set; }
    /// <summary>Where his weapon is.</summary>
    public Vector3 Hand => model.Joint("prop.R").Translation + Vector3.UnitY * 0.5f;

    public static SceneObject Build(DevelopmentFight fight)
    {
        var player = new SceneObject("Player", Layers.Player);
        var model = player.Add(new ModelView("pc001") { Rim = 1.1f });
        player.Add(new CharacterController(radius: 0.5f, height: 1.8f));
        player.Add(new DevelopmentPlayer(fight));
        var hammer = new SceneObject("Hammer");
        hammer.Add(new ModelView("w001"));
        hammer.Add(new JointFollower(model, "prop.R"));
        hammer.Add(new Trail { Color = Color.Hex(0x5fe3ff, 0.7f), Width = 0.5f, Seconds = 0.16f });
        player.Add(hammer);
        return player;
    }

    public void TakeDamage(float damage)
    {
        // Health stops at 1, so the player cannot die here, and OnFrame heals 6 per second.
        Health = MathF.Max(1, Health - damage);
        model.Flash = 0.4f;
    }

    public void CastLightning()
    {
        if (LightningIn > 0) return;
        // The cooldown starts even if no enemy is in range.
        LightningIn = LightningSeconds;
        fight.CastLightning();
    }

    public void CallFire()
    {
        if (FireIn > 0) return;
        FireIn = FireSeconds;
        // Each fire is aimed at where the enemy stands now and does not follow it.
        foreach (var e in fight.Near(Object.Position, 12, most: 3)) Run(fight.DropFire(e.Object.Position, 2));
    }

    public void Dash()
    {
        if (DashIn > 0) return;
        DashIn = DashSeconds;
        // Goes where the player faces, not where the keys point. A speed of 22 that decays by 7
        // per second carries him about 3.1 units.
        dash = Object.Forward * 22;
        fight.Burst("dash", Object.Position, Object.Forward);
    }

    protected override void OnCreate()
    {
        body = Object.Require<CharacterController>();
        model = Object.Require<ModelView>();
    }

    protected override void OnStart() => World.Single<Drawables>().Subject = Object;

    protected override void OnFrame()
    {
        float dt = Time.Delta;
        Health = MathF.Min(MaxHealth, Health + dt * 6);
        (LightningIn, FireIn, DashIn) = (MathF.Max(0, LightningIn - dt), MathF.Max(0, FireIn - dt), MathF.Max(0, DashIn - dt));
        model.Flash = MathF.Max(0, model.Flash - dt * 4);
        Walk(dt);
        strikeIn -= dt;
        // The pattern matches a list of exactly one enemy, so an empty result starts no strike.
        if (strikeIn <= 0 && fight.Near(Object.Position, Range, most: 1) is [var nearest]) Run(Strike(nearest));
        if (IsPressed("leftShift", "buttonEast")) Dash();
        if (IsPressed("q", "buttonWest")) CastLightning();
        if (IsPressed("e", "buttonNorth")) CallFire();
    }

    void Walk(float dt)
    {
        var way = Way();
        dash *= MathF.Exp(-dt * 7);
        // The steady pull of 5 per second downwards is part of the same move, so walking, dash and
        // fall meet obstacles together.
        body.Move((way * Speed + dash) * dt + new Vector3(0, -5 * dt, 0));
        // Walking at full speed gives 0.5. A dash gives 1 until its speed falls to 3, after about
        // 0.28 s.
        model.Animator.Set("Blend", dash.Length() > 3 ? 1 : way.Length() / 2);
        // Turning is locked for the first 0.45 s after a strike begins, so walking cannot swing
        // the blow away from its target.
        if (strikeIn < StrikeSeconds * 0.4f && Maths.LookAlong(way) is { } look) Object.Rotation = Maths.RotateTowards(Object.Rotation, look, 900 * dt);
    }

    IEnumerator<Wait> Strike(DevelopmentEnemy target)
    {
        strikeIn = StrikeSeconds;
        if (Maths.LookAlong(Maths.Flat(target.Object.Position - Object.Position)) is { } look) Object.Rotation = look;
        model.Animator.Play("Attack", fade: 0.05f, from: 0.25f);
        yield return Wait.Seconds(0.16f);
        // Read after the wait. The target only set the direction; the blow hits up to four enemies
        // within 2.4 of a point 1.5 ahead, whether or not the target is still among them.
        var ahead = Object.Forward;
        fight.Burst("slash", Object.Position, ahead, 1.1f);
        fight.Burst("slam", Object.Position + ahead * 1.9f);
        fight.Play(DevelopmentSounds.Swing, Object.Position);
        fight.Shake(0.22f);
        foreach (var e in fight.Near(Object.Position + ahead * 1.5f, Range - 0.9f, most: 4)) fight.Strike(e, Object.Position);
    }

    Vector3 Way()
    {
        var way = Vector2.Zero;
        foreach (var device in World.Input.Devices)
        {
            if (device.IsGamepad) way += device.Get("leftStick");
            if (device.Layout != DeviceLayout.Keyboard) continue;
            if (device.IsDown("w")) way.Y++;
            if (device.IsDown("s")) way.Y--;
            if (device.IsDown("a")) way.X--;
            if (device.IsDown("d")) way.X++;
        }
        // Input up to 0.2 counts as none. W and D together have length 1.41 and are cut to 1,
        // while a stick pushed halfway keeps half speed.
        return way.Length() is > 0.2f and var length ? new Vector3(way.X, 0, way.Y) / MathF.Max(1, length) : default;
    }

    bool IsPressed(string key, string button)
    {
        // Gamepads are asked for the button name, other devices for the key name.
        foreach (var device in World.Input.Devices) if (device.IsPressed(device.IsGamepad ? button : key)) return true;
        return false;
    }
}
