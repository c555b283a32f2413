using Kelvara.Core;
using Kelvara.Enemies;

namespace Kelvara.Tests.Enemies;

/// <summary>Tests how a boss chooses its next action: conditions, priorities and the fallback.</summary>
public class DecisionTests : Arena
{
    sealed class Always(EnemyCharacter enemy, bool holds, bool isRequired) : BaseEnemyCondition(new(enemy, isRequired))
    {
        public int Asked { get; private set; }

        public override bool Condition(EnemyCharacter enemy)
        {
            Asked++;
            return holds;
        }
    }

    readonly EnemyCharacter enemy;
    readonly List<string> played = [];

    public DecisionTests() => enemy = Spawn(Dog, new(20, 0, 0));

    EnemyActionTransition Make(string name, bool qualifies, EnemyPhase phase = EnemyPhase.PHASE_ONE, bool isInstant = false, float weight = 0) =>
        new(enemy, [new Always(enemy, qualifies, isRequired: true)], () => played.Add(name), () => played.Add("-" + name))
        {
            EnemyPhase = phase,
            IsInstantTrigger = isInstant,
            Weight = weight,
        };

    [Theory]
    [InlineData(false, "", true)]
    [InlineData(false, "o", true)]
    [InlineData(false, "ox", false)]
    [InlineData(true, "ox", true)]
    [InlineData(true, "xx", false)]
    [InlineData(true, "Xo", false)]    // a capital letter marks a mandatory condition
    [InlineData(false, "Oo", true)]
    public void Required_conditions_must_hold_and_optional_ones_all_or_any(bool isAny, string conditions, bool qualifies)
    {
        var made = conditions.Select(c => new Always(enemy, char.ToLowerInvariant(c) == 'o', char.IsUpper(c))).ToArray();
        Assert.Equal(qualifies, new EnemyActionTransition(enemy, made, null, null) { IsAny = isAny }.ConditionUpdate());
        if (!conditions.Contains('X')) Assert.All(made, condition => Assert.Equal(1, condition.Asked));
        Assert.False(new EnemyActionTransition(enemy, null, null, null).ConditionUpdate());
    }

    [Fact]
    public void An_instant_trigger_waits_for_the_end_of_the_action_and_comes_before_all_others()
    {
        var machine = new EnemyFiniteStateMachine(
            enemy,
            [Make("a", true, weight: 1), Make("now", true, isInstant: true), Make("later", true, isInstant: true)]);
        machine.OnUpdate();
        Assert.Empty(played);
        machine.SetAllowTransition(true);
        machine.OnUpdate();
        Assert.Equal(["now"], played);
        machine.SetAllowTransition(false);
        machine.OnUpdate();
        machine.OnUpdate();
        Assert.Equal(["now"], played);
        machine.SetAllowTransition(true);
        machine.OnUpdate();
        Assert.Equal(["now", "-now", "now"], played);
    }

    [Theory]
    [InlineData(EnemyPhase.PHASE_ONE, "1")]
    [InlineData(EnemyPhase.PHASE_TWO, "2")]
    [InlineData(EnemyPhase.PHASE_THREE, "23")]
    public void When_nothing_qualifies_anything_of_the_phases_reached_comes(EnemyPhase reached, string expected)
    {
        enemy.ChangeState(reached);
        var machine = new EnemyFiniteStateMachine(enemy, [Make("1", false), Make("2", false, EnemyPhase.PHASE_TWO), Make("3", false, EnemyPhase.PHASE_THREE)]);
        machine.SetAllowTransition(true);
        for (int i = 0; i < 200; i++) machine.OnUpdate();
        Assert.Equal(expected, string.Concat(played.Where(name => name.Length == 1).Distinct().Order()));
    }

    [Fact]
    public void Weights_decide_among_those_that_qualify()
    {
        var machine = new EnemyFiniteStateMachine(enemy, [Make("often", true, weight: 9), Make("rarely", true, weight: 1), Make("never", true, weight: 0)]);
        machine.SetAllowTransition(true);
        for (int i = 0; i < 2000; i++) machine.OnUpdate();
        Assert.InRange(played.Count(name => name == "often"), 860, 940);
        Assert.DoesNotContain("never", played);
    }

    [Theory]
    [InlineData(0.5f, true, false)]     // equal is neither less nor more
    [InlineData(0.49f, true, true)]
    [InlineData(0.51f, false, true)]
    public void Shares_of_life_are_compared_strictly(float share, bool isLessThan, bool holds)
    {
        var condition = new HPSurtrEnemyConditionConfig { HpScale = 0.5f, IsLessThan = isLessThan }.GetEnemyCondition(enemy);
        enemy.CurrentHp = enemy.GetFinalStatValue(CharacterStatType.MAX_HP) * share;
        Assert.Equal(holds, condition.Condition(enemy));
    }

    [Fact]
    public void A_burst_of_damage_counts_once_a_limit_as_often_as_it_says_and_a_cooldown_once()
    {
        enemy.SetStatValue(CharacterStatType.MAX_HP, 1000);
        enemy.CurrentHp = 1000;
        var burst = new DamageInSecondSurtrEnemyConditionConfig { DamageScale = 0.1f, Duration = 3 }.GetEnemyCondition(enemy);
        Hit(enemy, 99);
        Assert.False(burst.Condition(enemy));
        Hit(enemy, 1);
        Assert.True(burst.Condition(enemy));
        Assert.False(burst.Condition(enemy));

        var limit = new LimitSurtrEnemyConditionConfig { Limit = 2, Key = "move" }.GetEnemyCondition(enemy);
        enemy.LimitationAddOn.DecreaseLimit("move");
        Assert.True(limit.Condition(enemy));
        enemy.LimitationAddOn.DecreaseLimit("move");
        Assert.False(limit.Condition(enemy));

        var cooldown = new CooldownSurtrEnemyConditionConfig { Cooldown = 10, Key = "move" }.GetEnemyCondition(enemy);
        Assert.True(cooldown.Condition(enemy));
        enemy.CooldownAddOn.SetLastUse("move");
        Run(9);
        Assert.False(cooldown.Condition(enemy));
        Run(2);
        enemy.CooldownAddOn.SetLastUse("move");
        Assert.True(cooldown.Condition(enemy));
        Assert.False(new CooldownSurtrEnemyConditionConfig().IsConditionValid());
    }
}
