using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;

namespace Kelvara.Tests.Enemies;

/// <summary>How often each real enemy hits a player who stands still, at three frame rates.</summary>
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

    static bool IsAttacker(EnemyCharacterConfigSO kind) => kind is not (
        DummyConfigSO or EggCharacterConfigSO or TreasureBoxConfigSO or SurtrConfigSO or SurtrHorseConfigSO
        or TanngrisnirpepConfigSO { EnemyType: EnemyType.NORMAL });

    static int CountHits(string kind, int framesPerSecond)
    {
        using var duel = new Duel();
        return duel.CountHits(kind, framesPerSecond);
    }

    sealed class Duel : Arena
    {
        public int CountHits(string kind, int framesPerSecond)
        {
            int hits = 0;
            World.Add(DoDamageSingleton.Build());
            Spawner.SpawnObject(RealKind(kind), new(2, 0, 1));
            ActionManager.OnPlayerAfterTakeDamage += Count;
            World.Run(FightSeconds, frame: 1f / framesPerSecond);
            ActionManager.OnPlayerAfterTakeDamage -= Count;
            return hits;

            void Count(DamageInfo hit, PlayerCharacter player) => hits++;
        }
    }
}
