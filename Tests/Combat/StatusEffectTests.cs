using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Tests.Player;

namespace Kelvara.Tests.Combat;

public class StatusEffectTests : PlayerFight
{
    public StatusEffectTests()
    {
        Set(CharacterStatType.PHYSICAL_DAMAGE, 20);
        Set(CharacterStatType.SPELL_DAMAGE, 10);
    }

    /// <summary>The hits that a 2.5 s effect deals to an enemy with 1,000 HP, which moves 3 units after one second.</summary>
    public static TheoryData<BaseStatusEffectSO, EnemyType, float[]> Wounds => new()
    {
        { new BurnEffectSO { Duration = 2.5f }, EnemyType.NORMAL, [45, 45] },
        { new PoisonEffectSO { Duration = 2.5f }, EnemyType.BOSS, [25, 25] },
        { new BleedEffectSO { Duration = 2.5f }, EnemyType.ELITE, [35, 35] },    // the first distance is measured from the world's origin
        { new BleedEffectSO { Duration = 2.5f }, EnemyType.BOSS, [11, 11] },
        { new HpPercentDamageSO { Duration = 2.5f }, EnemyType.NORMAL, [60] },
        { new HpPercentDamageSO { Duration = 2.5f }, EnemyType.ELITE, [10] },
        { new FreezeEffectSO { Duration = 2.5f }, EnemyType.NORMAL, [] },
        { new TakeDamageEffectSO { Duration = 2.5f, DamageValue = 4 }, EnemyType.NORMAL, [4, 4] },
    };

    [Theory, MemberData(nameof(Wounds))]
    public void Damage_over_time(BaseStatusEffectSO effect, EnemyType type, float[] hits)
    {
        var enemy = Spawn(type, new(10, 0, 0));
        enemy.ApplyStatusEffect(effect);
        enemy.RunStatus(1);
        enemy.Object.Position += new Vector3(3, 0, 0);
        enemy.RunStatus(3);
        Assert.Equal(hits, enemy.Hits);
        Assert.False(enemy.HasStatusEffectActive());
    }

    /// <summary>Each control effect with an enemy type, whether it stops that enemy, and the enemy's speed under it.</summary>
    public static TheoryData<BaseStatusEffectSO, EnemyType, bool, float> Holds => new()
    {
        { new FreezeEffectSO(), EnemyType.NORMAL, true, 4 },
        { new FreezeEffectSO(), EnemyType.ELITE, false, 4 },
        { new StunEffectSO(), EnemyType.ELITE, true, 4 },
        { new StunEffectSO(), EnemyType.BOSS, false, 4 },
        { new SlowEffectSO { SlowPercentValue = 25 }, EnemyType.ELITE, false, 3 },
        { new SlowEffectSO { SlowPercentValue = 25 }, EnemyType.MINIBOSS, false, 4 },
        { new FearEffectSO(), EnemyType.NORMAL, false, 5.2f },
        { new FearEffectSO(), EnemyType.BOSS, false, 4 },
        { new AuraEffectSO { CharacterStatType = CharacterStatType.MOVEMENT_SPEED, ModifierStatValue = 10 }, EnemyType.NORMAL, false, 4.8f },
        { new AuraEffectSO { CharacterStatType = CharacterStatType.MOVEMENT_SPEED, ModifierStatValue = 10, Increase = false }, EnemyType.NORMAL, false, 4 },
    };

    [Theory, MemberData(nameof(Holds))]
    public void Control_ends_without_a_trace(BaseStatusEffectSO effect, EnemyType type, bool isStopped, float speed)
    {
        var enemy = Spawn(type, new(10, 0, 0));
        enemy.ApplyStatusEffect(effect);
        enemy.RunStatus(0.5);
        Check(isStopped, speed);
        enemy.RunStatus(1);
        Check(isStopped: false, speed: 4);
        Assert.False(enemy.HasStatusEffectActive());

        void Check(bool isStopped, float speed)
        {
            Assert.Equal(isStopped, enemy.stateController!.IsStopState);
            Assert.Equal(speed, enemy.GetFinalStatValue(CharacterStatType.MOVEMENT_SPEED), tolerance: 1e-3);
        }
    }

    [Fact]
    public void Every_effect_of_the_content_ends_on_whoever_carries_it()
    {
        var enemy = Spawn(EnemyType.NORMAL, new(10, 0, 0));
        var effects = GameDataCenter.Assets.All<BaseStatusEffectSO>().Where(e => e.Duration > -1).ToList();
        foreach (var effect in effects)
        {
            enemy.ApplyStatusEffect(effect);
            Player.ApplyStatusEffect(effect);
        }

        for (double left = effects.Max(e => e.Duration) + 1; left > 0; left -= 0.05)
        {
            enemy.RunStatus(0.05);
            Player.ActiveStatus();
        }

        Assert.Empty(enemy.StatusEffects.Concat(Player.StatusEffects).Select(e => e.StatusName));
    }

    [Fact]
    public void Poison_anew_eats_armour_anew()
    {
        var enemy = Spawn(EnemyType.NORMAL, Vector3.One);
        var poison = new PoisonEffectSO { StatusName = "Poison", Duration = 5 };
        enemy.ApplyStatusEffect(poison);
        enemy.RunStatus(2.1);
        enemy.ApplyStatusEffect(poison);
        enemy.RunStatus(8);
        Assert.Equal(10, enemy.GetFinalStatValue(CharacterStatType.ARMOR));
    }

    [Fact]
    public void The_seventh_conquer_token_bursts_and_frightens_the_others()
    {
        EnemyCharacter carrier = Spawn(EnemyType.NORMAL, new(10, 0, 0)), near = Spawn(EnemyType.NORMAL,
            new(13, 0, 0)), far = Spawn(EnemyType.NORMAL, new(20, 0, 0));
        var token = (ConquerTokenStatusEffectSO)GameDataCenter.Assets.Get<BaseStatusEffectSO>("conquer_token").CloneFresh();
        token.AddStack(carrier.Object);
        carrier.ApplyStatusEffect(token);
        var running = carrier.GetStatus<ConquerTokenStatusEffectSO>()!;
        for (int i = 2; i < 7; i++) running.AddStack(carrier.Object);
        Assert.Empty(((TestEnemy)carrier).Hits);
        running.AddStack(carrier.Object);
        Assert.Equal([360], ((TestEnemy)carrier).Hits);
        Assert.Equal((3, false), (near.GetStatus<FearEffectSO>()?.Duration, far.HasStatusEffectActive()));
    }

    [Fact]
    public void Torment_tokens_run_out_one_by_one()
    {
        var enemy = Spawn(EnemyType.NORMAL, Vector3.One);
        var torment = new TormentTokenEffectSO { StatusName = "Torment" };
        torment.Initialize(enemy.Object, maxStacks: 2);
        foreach (float seconds in new[] { 1, 2, 5 }) torment.AddStack(seconds);
        enemy.ApplyStatusEffect(torment);
        var running = enemy.GetStatus<TormentTokenEffectSO>()!;
        Assert.Equal(2, running.GetCurrentStacks());
        enemy.RunStatus(1.5);
        Assert.Equal(1, running.GetCurrentStacks());
        enemy.RunStatus(1);
        Assert.False(enemy.HasStatusEffectActive());
    }

    [Theory]
    [InlineData(false, false, 1, 0.05f)]    // restarts the effect
    [InlineData(false, true, 1, 0.55f)]    // the running effect continues
    [InlineData(true, false, 2, 0.55f)]    // adds a second stack
    public void A_second_application(bool stacks, bool hasExists, int running, float age)
    {
        var effect = new BurnEffectSO { StatusName = "Burn", Duration = 3, Stacks = stacks, HasExists = hasExists };
        Player.ApplyStatusEffect(effect);
        RunStatus(0.5);
        Player.ApplyStatusEffect(effect);
        RunStatus(0.05);
        Assert.Equal(running, Player.GetStatusEffectCount(effect));
        Assert.Equal(age, Player.StatusEffects[0].currentLifetime, tolerance: 0.01f);
        Assert.Equal(0, effect.currentLifetime);
    }

    [Fact]
    public void A_second_life_lasts_five_seconds()
    {
        Player.IsPreventDead = true;
        Player.ApplyStatusEffect(new PreventDeadAndAddStatEffectSO
        {
            Duration = -1,
            StatModifiers = [new(CharacterStatType.PHYSICAL_DAMAGE, StatModifierType.FLAT, 30)],
        });
        var deadly = new DamageInfo(damage: 500, isIgnoreInvulnerability: true);
        RunStatus(0.1);
        Player.TakeDamage(deadly);
        Assert.Equal((1, 50), (Player.CurrentHp, Player.GetStatValue(CharacterStatType.PHYSICAL_DAMAGE)));
        RunStatus(5.2);
        Assert.Equal((false, 20), (Player.IsPreventDead, Player.GetStatValue(CharacterStatType.PHYSICAL_DAMAGE)));
        Player.TakeDamage(deadly);
        Player.TakeDamage(deadly);
        Assert.True(Player.IsDead());
    }

    [Fact]
    public void Low_HP_make_stronger_only_while_they_last()
    {
        Player.ApplyStatusEffect(GameDataCenter.Assets.Get<BaseStatusEffectSO>("last_stand"));
        foreach (var (hp, damage) in new[] { (100, 20), (29, 30), (30, 20), (10, 30) })
        {
            Player.CurrentHp = hp;
            RunStatus(0.05);
            Assert.Equal(damage, Player.GetStatValue(CharacterStatType.PHYSICAL_DAMAGE));
        }
    }

    [Fact]
    public void Scales_fly_out_and_hit_who_stands_in_their_way()
    {
        var enemy = Spawn(EnemyType.NORMAL, new(0, 0, 5));
        Player.ApplyStatusEffect(new ScaleBurstAttackEffectSO
        {
            Duration = -1,
            NumberOfScales = 4,
            ElapseTime = 1,
            BaseDamage = 30,
            DamageFromStat = new(CharacterStatType.SPELL_DAMAGE, StatModifierType.PERCENT, 100),
        });
        RunStatus(1.8);
        Assert.Equal([40], enemy.Hits);
        Assert.Empty(World.FindAll<EffectDamage>());
    }

    [Fact]
    public void Webs_multiply_until_the_least_speed()
    {
        var web = new UnStableEffectSO
        {
            StatusName = "Web",
            Duration = 5,
            Stacks = true,
            SlowPercentValue = 30,
            EnableClampSlow = true,
            ClampMinSpeedPercentValue = 30,
        };
        for (int i = 0; i < 3; i++)
        {
            Player.ApplyStatusEffect(web);
            RunStatus(0.05);
        }

        Assert.Equal(4.9f, Player.PlayerController.CalculateMovementSpeed(), tolerance: 1e-3);
        RunStatus(6);
        Assert.Equal(10, Player.PlayerController.CalculateMovementSpeed());
    }

    [Fact]
    public void A_buff_given_again_lasts_longer_and_adds_nothing()
    {
        Player.ActiveBuff(BuffType.QuickStepII, 1);
        Run(0.7);
        Player.ActiveBuff(BuffType.QuickStepII, 1);
        Run(0.7);
        Assert.Equal(40, Player.GetStatValue(CharacterStatType.MOVEMENT_SPEED));
        Run(0.4);
        Assert.Equal(0, Player.GetStatValue(CharacterStatType.MOVEMENT_SPEED));
    }
}
