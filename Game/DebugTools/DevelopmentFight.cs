/*
 * Holds what the development fight shares: the enemies, the kill and coin counts, and the rules
 * for damage. OnStart sets up sound and navigation, lets the enemies in and starts an endless
 * coroutine of effects round the player. Player and enemies call in to strike, wound and count
 * kills, and damage goes back to them through their TakeDamage. Player must be set before OnStart,
 * which already reads it. Damage numbers are pooled objects that return themselves to a queue once
 * they have faded.
 */
using Kelvara.Engine.Drawing;
using Kelvara.Engine.Ui;

namespace Kelvara.DebugTools;

/// <summary>What happens between the player and the enemies of the development scene, and the fireworks round them.</summary>
public sealed class DevelopmentFight : Component
{
    static readonly TextStyle
        hit = new(30, Color.Hex(0xfff6dc), Outline: 4), critical = new(48, Color.Hex(0xffd24a), Outline: 5.5f), wound = new(30, Color.Hex(0xff5a4a), Outline: 4),
        cold = new(27, Color.Hex(0x8fd0ee), Outline: 4), poison = new(27, Color.Hex(0xa6e05a), Outline: 4);

    /// <summary>
    /// Holds only idle, inactive number objects. JumpingNumber shares this queue and puts its
    /// object back, so the pool grows to the largest count shown at one time.
    /// </summary>
    readonly Queue<SceneObject> numbers = [];
    SoundInstance? music;

    public DevelopmentPlayer Player { get; set; } = null!;      // set by the scene
    public List<DevelopmentEnemy> Enemies { get; } = [];
    public int Kills { get; private set; }
    public int Coins { get; private set; } = 326;
    Drawables Seen => World.Single<Drawables>();

    /// <summary>
    /// Does nothing while there is no camera or the camera has no DevelopmentCamera.
    /// </summary>
    public void Shake(float strength) => Seen.Camera?.Object.Get<DevelopmentCamera>()?.Shake(strength);
    public void Burst(string effect, Vector3 at, Vector3 ahead = default, float scale = 1) => Seen.Burst(effect, at, ahead, scale);

    public void Play(EventReference sound, Vector3 at) => World.Sound.PlayOnce(sound, at);

    /// <summary>A place at the edge of the picture where somebody can stand.</summary>
    public Vector3 Entrance()
    {
        for (int i = 0; i < 20; i++)
        {
            // Tries a random direction at 9 to 17 from the player and accepts a walkable point
            // within 1.5 of it.
            var at = Player.Object.Position + Maths.Forward(World.Random.Range(0f, 360)) * World.Random.Range(9f, 17);
            if (World.Navigation.Nearest(at, 1.5f, out var free)) return free;
        }
        // After twenty misses a fixed point is used, so the caller gets a place in any case.
        return new(0, 0, 10);
    }

    /// <summary>The nearest enemies within a range, nearest first.</summary>
    public List<DevelopmentEnemy> Near(Vector3 at, float range, int most = int.MaxValue) =>
        [.. Enemies.Where(e => e.IsFighting && Maths.FlatDistance(e.Object.Position, at) < range).OrderBy(e => Maths.FlatDistance(e.Object.Position, at)).Take(most)];

    public void ShowDamage(Vector3 at, int amount, TextStyle style)
    {
        if (!numbers.TryDequeue(out var o))
        {
            o = new("Number") { Active = false };
            o.Add(new WorldText());
            o.Add(new JumpingNumber(numbers));
            World.Add(o);
        }
        o.Position = at;
        var text = o.Require<WorldText>();
        (text.Text, text.Style) = (amount.ToString(), style);
        // Comes last, because enabling restarts the age and drift of the number and draws its
        // first state. Position and text have to be set by then.
        o.Active = true;
    }

    public void Strike(DevelopmentEnemy enemy, Vector3 from)
    {
        bool isCritical = World.Random.Percent(15);
        // A roll of 60 becomes 180 with a critical hit, short of an enemy's 210 health; a roll of
        // 70 becomes 210 and kills from full health.
        int damage = World.Random.Range(45, 90) * (isCritical ? 3 : 1);
        var at = enemy.Object.Position;
        Burst(isCritical ? "crit" : "hit", at + Vector3.UnitY * 1.1f, at - from);
        if (isCritical) Play(DevelopmentSounds.Critical, at);
        ShowDamage(at + Vector3.UnitY * 2.2f, damage, isCritical ? critical : hit);
        // Flattened so that the push stays on the ground, and of length one because TakeDamage
        // multiplies it by the push speed.
        enemy.TakeDamage(damage, Maths.Normalize(Maths.Flat(at - from)));
    }

    public void Wound(int damage)
    {
        ShowDamage(Player.Object.Position + Vector3.UnitY * 2.4f, damage, wound);
        Player.TakeDamage(damage);
    }

    public void CountKill(Vector3 at)
    {
        Play(DevelopmentSounds.Death, at);
        Play(DevelopmentSounds.Coin, at);
        Kills++;
        Coins += World.Random.Range(1, 4);
    }

    /// <summary>Lightning from the player over five enemies.</summary>
    public void CastLightning()
    {
        var points = new List<Vector3> { Player.Hand };
        // Near returns a finished list, so an enemy that dies in the loop does not disturb it. The
        // bolt visits the enemies from nearest to farthest.
        foreach (var e in Near(Player.Object.Position, 9, most: 5))
        {
            var at = e.Object.Position + Vector3.UnitY * 1.1f;
            points.Add(at);
            int damage = World.Random.Range(25, 60);
            ShowDamage(at + Vector3.UnitY, damage, cold);
            e.TakeDamage(damage, default);
        }
        // The hand alone makes no bolt; with nobody in range nothing is drawn.
        if (points.Count > 1) Seen.Particles.Lightning([.. points], new(0.25f, 1.1f, 2.6f), seconds: 0.4f);
    }

    /// <summary>A sign on the ground that fills up, then fire.</summary>
    public IEnumerator<Wait> DropFire(Vector3 at, float radius)
    {
        var warning = new SceneObject("Warning") { LocalPosition = at };
        var sign = warning.Add(new GroundSign(SignShape.Circle) { Radius = radius });
        World.Add(warning);
        for (float t = 0; t < 1.2f; t += Time.Delta)
        {
            sign.Fill = t / 1.2f;
            yield return Wait.Frame;
        }
        warning.Destroy();
        Burst("fire_burst", at, scale: radius / 2);
        Play(DevelopmentSounds.Fire, at);
        Shake(0.35f);
        // Victims are sought when the fire falls, not when the sign appears, so whoever walks out
        // within 1.2 s is spared. Enemies are caught half a unit beyond the sign, the player only
        // inside it.
        foreach (var e in Near(at, radius + 0.5f))
        {
            int damage = World.Random.Range(60, 120);
            ShowDamage(e.Object.Position + Vector3.UnitY * 2, damage, hit);
            e.TakeDamage(damage, Maths.Normalize(Maths.Flat(e.Object.Position - at)));
        }
        if (Maths.FlatDistance(Player.Object.Position, at) < radius) Wound(World.Random.Range(8, 15));
    }

    /// <summary>Stays for some seconds and bites whoever stands in it.</summary>
    public IEnumerator<Wait> SpreadCloud(string effect, Vector3 at, TextStyle style, bool slows)
    {
        Burst(effect, at);
        // Eight bites, half a second apart, make 4 s. Each one searches anew, so enemies can walk
        // in and out.
        for (int i = 0; i < 8; i++)
        {
            yield return Wait.Seconds(0.5f);
            foreach (var e in Near(at, 2.6f))
            {
                int damage = World.Random.Range(6, 14);
                ShowDamage(e.Object.Position + Vector3.UnitY * 2, damage, style);
                e.TakeDamage(damage, default);
                // Slightly longer than the pause between bites, so the slowing does not lapse for
                // an enemy that stays inside.
                if (slows) e.Slow(0.6f);
            }
        }
    }

    protected override void OnStart()
    {
        DevelopmentSounds.Start(World, Player.Object);
        music = World.Sound.Create(DevelopmentSounds.Music);
        music.Start();
        // Must come before the loop below, since Entrance asks navigation for a free place.
        World.Navigation.Rebuild();
        foreach (var e in World.FindAll<DevelopmentEnemy>())
        {
            Enemies.Add(e);
            e.Enter(Entrance());
        }
        Run(Fireworks());
    }

    protected override void OnDestroy() => music?.Stop();

    IEnumerator<Wait> Fireworks()
    {
        // One step takes 0.4 s. Fire falls every 1.6 s, lightning at steps 1, 7, 13 and so on
        // every 2.4 s, and each cloud every 4.4 s, with ice one step after poison. A cloud lasts 4
        // s, so two of the same kind do not overlap.
        for (int i = 0; ; i++)
        {
            yield return Wait.Seconds(0.4f);
            var at = Player.Object.Position + Maths.Forward(World.Random.Range(0f, 360)) * World.Random.Range(3.5f, 7.5f);
            if (i % 4 == 0) Run(DropFire(at, World.Random.Range(1.6f, 2.4f)));
            if (i % 6 == 1) CastLightning();
            if (i % 11 == 0) Run(SpreadCloud("poison_cloud", at, poison, slows: false));
            if (i % 11 == 1) Run(SpreadCloud("ice_cloud", at, cold, slows: true));
        }
    }

    /// <summary>Leaps up, hangs for a moment and fades.</summary>
    sealed class JumpingNumber(Queue<SceneObject> free) : Component
    {
        const float Life = 0.9f;

        WorldText text = null!;
        float age, drift;

        protected override void OnCreate() => text = Object.Require<WorldText>();

        protected override void OnEnable()
        {
            (age, drift) = (0, Effects.Random.Range(-40f, 40));
            // Applies the state of age zero at once; otherwise a reused number could show the
            // faded end of its last use.
            OnFrame();
        }

        protected override void OnFrame()
        {
            age += Time.Delta;
            float t = age / Life, left = 1 - t;
            // Rises fast and slows towards the top: at half its life it is already at 67.5 of 90.
            text.Offset = new(drift * t, 90 * (1 - left * left));
            // Stays opaque until a third of its life is left, then fades to zero.
            text.Alpha = MathF.Min(1, left * 3);
            // Grows from 0.5 to 1.3 in the first 12 percent of its life, then settles at 1 by
            // about 26 percent.
            Object.LocalScale = new(t < 0.12f ? 0.5f + t / 0.12f * 0.8f : 1.3f - MathF.Min(0.3f, (t - 0.12f) * 2.2f));
            if (t < 1) return;
            Object.Active = false;
            // Queued only after it is inactive, because ShowDamage relies on the switch to active
            // to restart it.
            free.Enqueue(Object);
        }
    }
}
