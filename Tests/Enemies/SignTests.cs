using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Weapons;

namespace Kelvara.Tests.Enemies;

/// <summary>Compares where and when the real enemies hurt a roaming player with the signs that were on the ground. Each enemy comes three times
/// from the pool and goes in the middle of an attack, and the game is paused now and then.</summary>
public sealed class SignTests : Arena
{
    const float PlayerRadius = 0.45f, PlayerSpeed = 4, BulletReach = 4;

    /// <summary>How far an enemy or the player may move after the last sight of a sign, in metres.</summary>
    const float Margin = 0.3f;

    /// <summary>The sign of a dash goes out when it begins. The spider's ends with a long grip.</summary>
    const float ShortestWarning = 0.29f, LongestGap = 0.1f, LongestDash = 3.5f;

    /// <summary>A sign as it was last seen.</summary>
    sealed record Sight(GroundIndicator Copy, double Since, double Last);

    readonly Dictionary<GroundIndicator, Sight> shown = [];
    readonly List<Sight> gone = [];
    readonly List<string> faults = [];
    int hits;

    public SignTests()
    {
        World.Add(DoDamageSingleton.Build());
        AddWalls();
        ActionManager.OnPlayerBeforeTakeDamage += Check;
    }

    public override void Dispose()
    {
        ActionManager.OnPlayerBeforeTakeDamage -= Check;
        base.Dispose();
    }

    public static TheoryData<string, int> KindsAndRates
    {
        get
        {
            var cases = new TheoryData<string, int>();
            foreach (var kind in GameDataCenter.Assets.All<EnemyCharacterConfigSO>())
            {
                if (kind is DummyConfigSO or EggCharacterConfigSO or TreasureBoxConfigSO or TanngrisnirpepConfigSO) continue;
                foreach (int framesPerSecond in (int[])[30, 60, 144]) cases.Add(kind.Id, framesPerSecond);
            }

            return cases;
        }
    }

    [Theory, MemberData(nameof(KindsAndRates))]
    public void Whoever_is_hit_has_seen_it_coming(string kind, int framesPerSecond)
    {
        float frame = 1f / framesPerSecond;
        for (int life = 0; life < 3; life++)
        {
            var enemy = Spawner.SpawnObject(RealKind(kind), new(5, 0, 2))!;
            enemy.CurrentHp *= 1 - 0.4f * life;    // Surtr spends his later lives in his later phases.
            for (int i = 0; i < 20 * framesPerSecond; i++)
            {
                if (i % (2 * framesPerSecond) == framesPerSecond) Pause(frame);
                Roam(i * frame, enemy.Object.Position);
                Step(frame);
                if (i == 10 * framesPerSecond) enemy.ApplyStatusEffect(GameDataCenter.Assets.Get<BaseStatusEffectSO>("stun"), duration: 1);
            }

            for (int i = 0; i < 4 * framesPerSecond && shown.Count == 0; i++) Step(frame);
            foreach (var one in life == 0 ? Spawner.GetEnemyCharacterObjectsActive() : []) one.Die();
            if (life > 0 || enemy is SurtrHorseCharacter) Spawner.SetEnemyInactive(force: true);    // Nobody can kill the horse.
            float seconds = enemy is SurtrCharacter ? 4 : 0.1f;    // What he has begun still happens.
            for (int i = 0; i < seconds * framesPerSecond; i++) Step(frame);
            if (shown.Count > 0) faults.Add("A sign is left behind.");
            Spawner.SetEnemyInactive(force: true);
        }

        Faults.AssertNone(faults);
        Assert.True(hits > 0);
    }

    /// <summary>The player runs in circles, then stands for a while, and then runs straight at the enemy.</summary>
    void Roam(float time, Vector3 enemy)
    {
        var way = (time % 7) switch
        {
            < 3 => Maths.Forward(time * 80),
            < 6 => Vector3.Zero,
            _ => Maths.Normalize(Maths.Flat(enemy - Player.Object.Position)),
        };
        Player.Object.Position += way * PlayerSpeed * World.Time.Delta;
        Player.CurrentHp = 100000;
    }

    void Pause(float frame)
    {
        Core.PauseManager.Pause();
        for (int i = 0; i < 10; i++) Step(frame);
        Core.PauseManager.Resume();
    }

    void Step(float frame)
    {
        World.Step(frame);
        var signs = World.Single<Drawables>().Indicators.Where(sign => sign.Color == GroundIndicator.Danger).ToList();
        foreach (var sign in shown.Keys.Except(signs).ToList())
        {
            gone.Add(shown[sign]);
            shown.Remove(sign);
        }

        foreach (var sign in signs) shown[sign] = new(Copy(sign), shown.TryGetValue(sign, out var known) ? known.Since : World.Time.Now, World.Time.Now);
    }

    static GroundIndicator Copy(GroundIndicator sign)
    {
        var copy = new GroundIndicator(sign.Shape) { Radius = sign.Radius, Hole = sign.Hole, Width = sign.Width, Length = sign.Length };
        new SceneObject("Sight") { LocalPosition = sign.Object.Position, LocalRotation = sign.Object.Rotation, LocalScale = sign.Object.Scale }.Add(copy);
        return copy;
    }

    void Check(DamageInfo hit, PlayerCharacter player)
    {
        if (hit.damage <= 0) return;
        hits++;
        double now = World.Time.Now;
        var place = player.Object.Position;
        bool isWarned = shown.Values.Concat(gone).Any(sight => now - sight.Since >= ShortestWarning
            && now - sight.Last < (sight.Copy.Shape == SignShape.Dash ? LongestDash : LongestGap)
            && Dangers.Distance(sight.Copy, place) < PlayerRadius + Margin);
        bool isShot = World.FindAll<BaseBullet>().Any(bullet => bullet.IsLive && Vector3.Distance(bullet.Object.Position, place) < BulletReach);
        if (!isWarned && !isShot) faults.Add($"Hurt without a warning after {now:F2} s.");
    }
}
