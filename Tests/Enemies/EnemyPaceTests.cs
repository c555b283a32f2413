using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;

namespace Kelvara.Tests.Enemies;

/// <summary>How often each real enemy hits a player who stands still or walks slowly, at three frame rates.</summary>
public sealed class EnemyPaceTests
{
    const int FightSeconds = 40;

    /// <summary>Each timer and each change of state in an attack ends on a whole frame, which adds up to a few frames for each attack.</summary>
    const float RoundingShare = 0.05f;

    /// <summary>Without those that never attack, those that hit only by chance as they roam, and Surtr, whose moves have their own test.</summary>
    public static TheoryData<string> Kinds => [.. GameDataCenter.Assets.All<EnemyCharacterConfigSO>().Where(IsAttacker).Select(kind => kind.Id)];

    [Theory, MemberData(nameof(Kinds))]
    public void An_enemy_hits_as_often_at_any_frame_rate(string kind)
    {
        int[] hits = [CountHits(kind, framesPerSecond: 30), CountHits(kind, framesPerSecond: 60), CountHits(kind, framesPerSecond: 144)];

        Assert.True(hits.Min() > 0 && hits.Max() - hits.Min() <= 1 + hits.Max() * RoundingShare, $"Hits: {string.Join(", ", hits)}");
    }

    [Theory]
    [InlineData("MUSP_ENEMY_001")]
    [InlineData("MUSP_ENEMY_003")]
    public void A_biter_catches_a_slowly_walking_player_at_any_frame_rate(string kind)
    {
        int[] hits = [.. ((int[])[30, 60, 144]).Select(rate => CountHits(kind, rate, walkingSpeed: 2) + CountHits(kind, rate, walkingSpeed: 3))];

        Assert.True(hits.Min() > 0 && hits.Max() - hits.Min() <= 2 + hits.Max() * RoundingShare, $"Hits: {string.Join(", ", hits)}");
    }

    static bool IsAttacker(EnemyCharacterConfigSO kind) => kind is not (
        DummyConfigSO or EggCharacterConfigSO or TreasureBoxConfigSO or SurtrConfigSO or SurtrHorseConfigSO
        or TanngrisnirpepConfigSO { EnemyType: EnemyType.NORMAL });

    static int CountHits(string kind, int framesPerSecond, float walkingSpeed = 0)
    {
        using var duel = new Duel();
        return duel.CountHits(kind, framesPerSecond, walkingSpeed);
    }

    sealed class Duel : Arena
    {
        const float CircleRadius = 10;

        public int CountHits(string kind, int framesPerSecond, float walkingSpeed)
        {
            int hits = 0;
            World.Add(DoDamageSingleton.Build());
            Spawner.SpawnObject(RealKind(kind), new(2, 0, 1));
            // Hits count also while the player is invulnerable: two dogs that bite in step would otherwise hide one of them.
            ActionManager.OnPlayerBeforeTakeDamage += Count;
            for (int frame = 0; frame < FightSeconds * framesPerSecond; frame++)
            {
                float angle = walkingSpeed * frame / framesPerSecond / CircleRadius;
                if (walkingSpeed > 0) Player.Object.Position = new Vector3(MathF.Cos(angle) - 1, 0, MathF.Sin(angle)) * CircleRadius;
                World.Step(1f / framesPerSecond);
            }

            ActionManager.OnPlayerBeforeTakeDamage -= Count;
            return hits;

            void Count(DamageInfo hit, PlayerCharacter player) => hits++;
        }
    }
}
