/*
 * Runs one enemy of the development fight: it chases the player, waits for a turn, fills a warning
 * arc, strikes, and comes back after death. Build assembles the object, and Enter has to run
 * before it can fight, since health starts at zero. OnFrame counts the timers down and starts
 * Strike, whose hit goes through the fight's Wound. TakeDamage starts Die at zero health, and Die
 * ends in Enter, so one object serves for many lives.
 */
using Kelvara.Engine.Drawing;

namespace Kelvara.DebugTools;

/// <summary>Walks at the player, warns, strikes. Whoever dies comes back from the edge of the picture.</summary>
public sealed class DevelopmentEnemy(DevelopmentFight fight) : Component
{
    /// <summary>
    /// Counts enemies that hold a turn within 20 of the player. Strike gives the turn back as it
    /// begins, so the limit covers the approach and not the warning.
    /// </summary>
    const int MostAttackers = 8;
    const float Health = 210, Reach = 2.3f;

    ModelView model = null!;
    NavAgent agent = null!;
    GroundSign sign = null!;
    float health, slowFor, strikeIn, circle;
    bool hasTurn;
    Vector3 push;

    public bool IsFighting => Object.ActiveInHierarchy && health > 0;

    public static SceneObject Build(string kind, DevelopmentFight fight)
    {
        float size = kind switch { "blaze_behemoth" => 1.2f, _ => 1 };
        var enemy = new SceneObject(kind, Layers.Enemy) { Tag = "Enemy" };
        enemy.Add(new ModelView(kind));
        enemy.Add(new Collider(Shape.Capsule(0.5f, 1.6f)) { Offset = new(0, 0.8f, 0) });
        // Stops at 2.0, inside the Reach of 2.3, so that the distance test for a strike can pass
        // once the agent stands still.
        enemy.Add(new NavAgent { Speed = kind == "spicy_dog" ? 3.6f : 2.4f, StoppingDistance = Reach - 0.3f, Radius = kind == "bjorn_flame" ? 1.1f : 0.65f });
        enemy.Add(new DevelopmentEnemy(fight));
        var warning = new SceneObject("Warning") { Active = false };
        warning.Add(new GroundSign(SignShape.Arc) { Radius = Reach + 0.6f, Angle = 80 });
        enemy.Add(warning);
        return enemy;
    }

    public void Enter(Vector3 at)
    {
        (Object.Position, health, push, slowFor) = (at, Health, default, 0);
        (strikeIn, circle, hasTurn) = (Effects.Random.Range(0.5f, 4f), Effects.Random.Range(3.6f, 9f), false);
        Object.Active = true;
        model.Animator.Set("Pace", 1);
        model.Animator.Play("Run", from: Effects.Random.Value);
    }

    /// <summary>
    /// Sets the time instead of adding to it. A cloud renews 0.6 s every 0.5 s, so the tint and
    /// slow animation hold between bites, while the agent stands still only until 0.3 s are left.
    /// </summary>
    public void Slow(float seconds) => slowFor = seconds;

    public void TakeDamage(float damage, Vector3 way)
    {
        // Keeps a second hit from starting Die again while the first one still runs.
        if (!IsFighting) return;
        health -= damage;
        // Replaces an earlier push; a zero direction therefore ends it. A speed of 9 that decays
        // by 8 per second carries the enemy about 1.1 units.
        push = way * 9;
        model.Flash = MathF.Min(0.9f, damage / 70);
        if (health <= 0) Run(Die());
        else if (damage > 40) model.Animator.Play("Hit", fade: 0.04f, from: 0.15f);
    }

    protected override void OnCreate()
    {
        model = Object.Require<ModelView>();
        agent = Object.Require<NavAgent>();
        sign = Object.GetInChildren<GroundSign>(includeInactive: true).First();
    }

    protected override void OnFrame()
    {
        float dt = Time.Delta;
        model.Flash = MathF.Max(0, model.Flash - dt * 5);
        slowFor -= dt;
        model.Tint = slowFor > 0 ? new(0.75f, 0.95f, 1.5f) : new(1, 1, 1);
        model.Animator.Speed = slowFor > 0 ? 0.4f : 1;
        if (!IsFighting) return;
        if (push.LengthSquared() > 0.1f)
        {
            push *= MathF.Exp(-dt * 8);
            // A push that would leave the walkable ground ends at the point where navigation stops
            // it.
            if (World.Navigation.Reaches(Object.Position, Object.Position + push * dt, out var stop)) Object.Position += push * dt; else Object.Position = stop;
        }
        agent.Destination = fight.Player.Object.Position;
        if (!hasTurn && strikeIn <= 0 && fight.Near(fight.Player.Object.Position, 20).Count(e => e.hasTurn) < MostAttackers) hasTurn = true;
        // Without a turn the enemy keeps the distance drawn in Enter, 3.6 to 9, and so waits in a
        // loose ring.
        agent.StoppingDistance = hasTurn ? Reach - 0.3f : circle;
        agent.IsStopped = sign.Object.Active || slowFor > 0.3f;
        model.Animator.Set("Speed", agent.Velocity.Length() * 1.6f);
        strikeIn -= dt;
        if (hasTurn && strikeIn <= 0 && Maths.FlatDistance(Object.Position, fight.Player.Object.Position) < Reach) Run(Strike());
    }

    IEnumerator<Wait> Strike()
    {
        (strikeIn, hasTurn) = (Effects.Random.Range(2f, 6f), false);
        sign.Object.Active = true;
        for (float t = 0; t < 0.7f; t += Time.Delta)
        {
            sign.Fill = t / 0.7f;
            yield return Wait.Frame;
        }
        sign.Object.Active = false;
        // Death during the 0.7 s warning ends the strike here. Die takes 0.8 s, so the enemy
        // cannot have re-entered with full health by now; keep it longer than the warning.
        if (!IsFighting) yield break;
        model.Animator.Play("Attack", fade: 0.06f, from: 0.3f);
        yield return Wait.Seconds(0.2f);
        // 2.9 is also the radius of the sign, so a player who leaves that distance in time is not
        // wounded.
        if (IsFighting && Maths.FlatDistance(Object.Position, fight.Player.Object.Position) < Reach + 0.6f) fight.Wound(World.Random.Range(4, 9));
    }

    IEnumerator<Wait> Die()
    {
        agent.Destination = null;
        sign.Object.Active = false;
        fight.CountKill(Object.Position);
        fight.Burst("death_puff", Object.Position);
        fight.Burst("coin_pickup", Object.Position + Vector3.UnitY * 0.4f);
        model.Animator.Play("Dead", fade: 0.05f);
        for (float t = 0; t < 0.8f; t += Time.Delta)
        {
            model.Dissolve = t / 0.8f;
            yield return Wait.Frame;
        }
        // The same model is used for the next life and would otherwise stay dissolved.
        model.Dissolve = 0;
        Enter(fight.Entrance());
    }
}
