using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;

namespace Kelvara.Tests.Enemies;

/// <summary>Every real weapon against every real enemy, at three frame rates. The enemies are too sturdy to die.</summary>
public sealed class WeaponAgainstEnemyTests : Arena
{
    const float FightSeconds = 7, HoldSeconds = 1.2f, HighestHop = 0.51f;

    /// <summary>An enemy needs up to two changes of state to get from a push to its attack, and time for its warning.</summary>
    const float ReactionSeconds = 0.65f;

    public WeaponAgainstEnemyTests() => World.Add(DoDamageSingleton.Build());

    public static TheoryData<string, int> WeaponsAndRates
    {
        get
        {
            var cases = new TheoryData<string, int>();
            foreach (var weapon in GameDataCenter.Assets.All<WeaponConfigSO>())
            {
                foreach (int framesPerSecond in (int[])[30, 60, 144]) cases.Add(weapon.Id, framesPerSecond);
            }

            return cases;
        }
    }

    /// <summary>All enemy kinds except those that no weapon can push or stun: the last boss, his horse, eggs and the dummy.</summary>
    static IEnumerable<EnemyCharacterConfigSO> Kinds => GameDataCenter.Assets.All<EnemyCharacterConfigSO>()
        .Where(kind => kind is not (SurtrConfigSO or SurtrHorseConfigSO or EggCharacterConfigSO or DummyConfigSO));

    [Theory, MemberData(nameof(WeaponsAndRates))]
    public void An_enemy_stays_on_the_ground_keeps_its_pace_and_stands_still_while_held(string weapon, int framesPerSecond)
    {
        using var log = Log.Record();
        Core.AbilityManager.AddWeapon(GameDataCenter.WeaponConfigDatabase.GetById(weapon)!);
        SafeExecution.SafeStart(Core, Player.Initialize(PlayerData));
        Run(0.1);
        Core.AbilityManager.CurrentAbility!.isAttacking = true;
        float frame = 1f / framesPerSecond;
        var faults = new List<string>();
        foreach (var kind in Kinds)
        {
            Player.Object.Position = Vector3.Zero;
            Player.CurrentHp = Player.GetFinalStatValue(CharacterStatType.MAX_HP);
            var enemy = Spawner.SpawnObject(kind, new(2, 0, 1))!;
            enemy.SetStatValue(CharacterStatType.MAX_HP, 1e6f);
            enemy.CurrentHp = 1e6f;
            if ((WatchFight(enemy, frame) ?? WatchHold(enemy, frame)) is { } fault) faults.Add($"{kind.Id} {fault}");
            foreach (var left in Spawner.GetEnemyCharacterObjectsActive()) left.Die();
            World.Run(1.2, frame: 0.1f);
        }

        Faults.AssertNone(faults);
        Faults.AssertNone(log.Errors);
    }

    /// <summary>Runs the fight and returns a description of the first fault, or null.</summary>
    string? WatchFight(EnemyCharacter enemy, float frame)
    {
        var timer = (enemy as MeleeEnemyCharacter)?.BiteTimer ?? (enemy as BjornFlameCharacter)?.BlowTimer;
        float delay = enemy.GetFinalStatClampedValue(CharacterStatType.ATTACK_DELAY);
        double lastStrike = double.NegativeInfinity;
        float overdue = 0;
        bool wasHit = false;
        for (float time = 0; time < FightSeconds && enemy is { isDie: false, IsLive: true }; time += frame)
        {
            float before = timer?.SecondsLeft ?? 0;
            World.Step(frame);
            wasHit |= enemy.CurrentHp < 1e6f;
            float height = enemy.Object.Position.Y;
            if (MathF.Abs(height) > (enemy.isKnockBack ? HighestHop : 0.01f)) return $"is at a height of {height}";
            if (timer == null) continue;

            // Biters and the flame brute strike whenever they can, so their pace can be checked exactly.
            if (timer.SecondsLeft > before)
            {
                if (World.Time.Now - lastStrike < delay - frame * 1.01f) return $"struck twice in {World.Time.Now - lastStrike} s";
                lastStrike = World.Time.Now;
            }

            bool couldStrike = World.Time.Now - lastStrike > delay && enemy.IsInAttackRange() && !enemy.stateController!.IsStopState;
            overdue = couldStrike ? overdue + frame : 0;
            if (overdue > ReactionSeconds) return "stood beside the player and did not strike";
        }

        return wasHit || enemy is FlameFiendCharacter ? null : "was never hit";
    }

    string? WatchHold(EnemyCharacter enemy, float frame)
    {
        if (enemy is not { isDie: false, IsLive: true }) return null;
        string effect = enemy.GetEnemyType() == EnemyType.MINIBOSS ? "freeze" : "stun";
        enemy.ApplyStatusEffect(GameDataCenter.Assets.Get<BaseStatusEffectSO>(effect), duration: HoldSeconds + 1);
        World.Run(0.1, frame);
        for (float time = 0; time < HoldSeconds && enemy is { isDie: false, IsLive: true }; time += frame)
        {
            var from = enemy.Object.Position;
            bool wasPushed = enemy.isKnockBack;
            World.Step(frame);
            if (enemy.isDie) break;
            if (!enemy.stateController!.IsStopState) return $"broke free of '{effect}'";
            if (!wasPushed && !enemy.isKnockBack && Vector3.Distance(from, enemy.Object.Position) > 0.01f) return $"moved under '{effect}'";
        }

        return null;
    }
}
