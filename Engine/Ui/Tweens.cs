namespace Kelvara.Engine.Ui;

/// <summary>What a tween changes. A new tween of the same kind on the same element replaces the old one.</summary>
public enum Change : byte { X, Y, Scale, Turn, Alpha, Color, Tint, Fill, Dissolve, Shake, Punch, Number }

/// <summary>A change in progress. Runs on while the element is inactive, ends silently with its destruction.</summary>
public sealed class Tween
{
    internal readonly Element Target;
    internal readonly Change Change;
    readonly Vector4 to;
    readonly float seconds;
    Vector4 from;
    float time, delay;
    int loops = 1;
    bool started, backAndForth, unscaled;
    Ease ease = Engine.Ease.OutQuad;
    Action<float>? apply;
    Action? done;

    internal Tween(Element target, Change change, Vector4 to, float seconds) => (Target, Change, this.to, this.seconds) = (target, change, to, seconds);

    public bool IsRunning { get; internal set; } = true;
    internal bool IsLate { get; private set; }

    public Tween Ease(Ease e) { ease = e; return this; }
    public Tween Delay(float s) { delay = s; return this; }
    /// <summary>-1 for ever.</summary>
    public Tween Loop(int times = -1, bool backAndForth = true) { (loops, this.backAndForth) = (times, backAndForth); return this; }
    public Tween Unscaled() { unscaled = true; return this; }
    public Tween Late() { IsLate = true; return this; }
    public Tween Then(Action action) { done += action; return this; }
    internal Tween Applying(Action<float> a) { apply = a; return this; }

    /// <summary>Leaves the value where it is and completes nothing.</summary>
    public void Stop() => IsRunning = false;
    /// <summary>Back to where it began, then stops.</summary>
    public void Rewind() { if (started) Write(0); Stop(); }

    /// <summary>So that a routine can wait for it.</summary>
    public static implicit operator Wait(Tween t) => Wait.Until(() => !t.IsRunning);

    internal void Step(Clock clock)
    {
        if (Target.IsDestroyed) { Stop(); return; }
        float dt = unscaled ? clock.RealDelta : clock.Delta;
        if (delay > 0) { delay -= dt; if (delay > 0) return; dt = -delay; }
        if (!started) { from = Read(); started = true; }
        time += dt;
        while (time >= seconds && loops != 1 && seconds > 0) { time -= seconds; if (loops > 0) loops--; turn = backAndForth && !turn; }
        float t = seconds > 0 ? MathF.Min(1, time / seconds) : 1;
        Write(turn ? 1 - t : t);
        if (t < 1) return;
        Stop();
        done?.Invoke();
    }
    bool turn;

    Vector4 Read() => Change switch
    {
        Change.X or Change.Y => new(Target.AnchoredPosition, 0, 0),
        Change.Scale => new(Target.Scale, 0, 0),
        Change.Turn => new(Target.Turn),
        Change.Alpha => new(Target.Alpha),
        Change.Color => (Vector4)((Graphic)Target).Color,
        Change.Tint => (Vector4)((Graphic)Target).Tint,
        Change.Fill => new(((Picture)Target).Fill),
        Change.Dissolve => new(Target.Dissolve),
        _ => default,
    };

    void Write(float time)
    {
        float t = Eases.Apply(ease, time);
        var v = Vector4.Lerp(from, to, t);
        switch (Change)
        {
            case Change.X: Target.AnchoredPosition = new(v.X, Target.AnchoredPosition.Y); break;
            case Change.Y: Target.AnchoredPosition = new(Target.AnchoredPosition.X, v.Y); break;
            case Change.Scale: Target.Scale = new(v.X, v.Y); break;
            case Change.Turn: Target.Turn = v.X; break;
            case Change.Alpha: Target.Alpha = v.X; break;
            case Change.Color: ((Graphic)Target).Color = v; break;
            case Change.Tint: ((Graphic)Target).Tint = v; break;
            case Change.Fill: ((Picture)Target).Fill = v.X; break;
            case Change.Dissolve: Target.Dissolve = v.X; break;
            case Change.Punch: Target.Punched = Swing(); break;
            case Change.Shake:     // to: strength, swings, direction
                var (sin, cos) = MathF.SinCos(to.Z + time * 9);
                Target.Shaken = new Vector2(cos, sin) * Swing();
                break;
            case Change.Number: apply!(t); break;
        }

        float Swing() => to.X * MathF.Sin(time * MathF.PI * to.Y) * (1 - time);
    }
}

/// <summary>All tweens of a world, stepped between routines and late steps.</summary>
public sealed class TweenRunner
{
    readonly List<Tween> running = [];
    World? world;

    public int Count => running.Count;

    internal void Attach(World w)
    {
        if (world != null) return;
        world = w;
        w.AfterRoutines += () => Step(late: false);
        w.AfterLateFrame += () => Step(late: true);
    }

    internal Tween Start(Tween tween)
    {
        if (tween.Change != Change.Number)
            foreach (var t in running) if (t.Target == tween.Target && t.Change == tween.Change) t.Stop();
        running.Add(tween);
        return tween;
    }

    internal void StopAll(Element target) { foreach (var t in running) if (t.Target == target) t.Stop(); }

    void Step(bool late)
    {
        int kept = 0, n = running.Count;
        for (int i = 0; i < n; i++)
        {
            var t = running[i];
            if (t.IsRunning && t.IsLate == late) t.Step(world!.Time);
            if (t.IsRunning) running[kept++] = t;
        }
        running.RemoveRange(kept, n - kept);
    }
}

/// <summary>Tweens as verbs of the element.</summary>
public static class TweenVerbs
{
    static Tween Start(Element e, Change change, Vector4 to, float seconds) => e.World.Single<TweenRunner>().Start(new(e, change, to, seconds));

    public static Tween MoveX(this Element e, float x, float seconds) => Start(e, Change.X, new(x), seconds);
    public static Tween MoveY(this Element e, float y, float seconds) => Start(e, Change.Y, new(y), seconds);
    public static Tween ScaleTo(this Element e, float scale, float seconds) => Start(e, Change.Scale, new(scale), seconds);
    public static Tween TurnTo(this Element e, float degrees, float seconds) => Start(e, Change.Turn, new(degrees), seconds);
    public static Tween FadeTo(this Element e, float alpha, float seconds) => Start(e, Change.Alpha, new(alpha), seconds);
    public static Tween ColorTo(this Graphic e, Color color, float seconds) => Start(e, Change.Color, color, seconds);
    public static Tween TintTo(this Graphic e, Color tint, float seconds) => Start(e, Change.Tint, tint, seconds);
    public static Tween FillTo(this Picture e, float fill, float seconds) => Start(e, Change.Fill, new(fill), seconds);
    /// <summary>1 reveals, 0 burns away.</summary>
    public static Tween BurnTo(this Element e, float whole, float seconds) => Start(e, Change.Dissolve, new(whole), seconds).Ease(Engine.Ease.Linear);
    public static Tween Punch(this Element e, float strength = 0.15f, float seconds = 0.3f, int swings = 3) => Start(e, Change.Punch, new(strength, swings, 0, 0), seconds).Ease(Engine.Ease.Linear);
    public static Tween Shake(this Element e, float strength = 10, float seconds = 0.35f, int swings = 8, float direction = 0) => Start(e, Change.Shake, new(strength, swings, direction, 0), seconds).Ease(Engine.Ease.Linear);
    /// <summary>Any number: apply gets 0 to 1.</summary>
    public static Tween Animate(this Element e, float seconds, Action<float> apply) => Start(e, Change.Number, default, seconds).Applying(apply);
    public static void StopTweens(this Element e) => e.World.Single<TweenRunner>().StopAll(e);
}
