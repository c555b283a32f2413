using Kelvara.Core;
using Kelvara.Enemies;

namespace Kelvara.Tests.Player;

public class DamageIntakeTests : PlayerFight
{
    /// <summary>The HP and shield expected after a hit, and the damage reported to listeners, which is null if no event is raised.</summary>
    sealed record Case(DamageInfo Hit, float Hp, float? Told, float Shield = 0, Action<DamageIntakeTests>? Given = null);

    static readonly Dictionary<string, Case> cases = new()
    {
        ["plain"] = new(new(damage: 12), Hp: 88, Told: 12),
        ["never less than 1"] = new(new(damage: 0.4f), Hp: 99, Told: 1),
        ["halves go to the even side"] = new(new(damage: 2.5f, isFixedDamageValue: true), Hp: 98, Told: 2),
        ["no number"] = new(new(damage: float.NaN), Hp: 99, Told: 1),
        ["endless damage"] = new(new(damage: float.PositiveInfinity), Hp: 99, Told: 1),
        ["evaded"] = new(new(damage: 12), Hp: 100, Told: null, Given: t => t.Set(CharacterStatType.EVASION, 99)),
        ["not to be evaded"] = new(new(damage: 12, isEvadable: false), Hp: 88, Told: 12, Given: t => t.Set(CharacterStatType.EVASION, 99)),
        ["blocked"] = new(new(damage: 12), Hp: 100, Told: null, Given: t => t.Blocks(true)),
        ["not to be blocked"] = new(new(damage: 12, isBlockable: false), Hp: 88, Told: 12, Given: t => t.Blocks(true)),
        ["immune"] = new(new(damage: 12, isIgnoreInvulnerability: true), Hp: 100, Told: null, Given: t => t.Player.IsOnImmuneMode = true),
        ["invulnerable"] = new(new(damage: 12), Hp: 100, Told: null, Given: t => t.Player.ActivateInvulnerabilityForSecond(new(1, true, false))),
        ["armour 15 halves"] = new(new(damage: 12), Hp: 94, Told: 6, Given: t => t.Set(CharacterStatType.ARMOR, 15)),
        ["armour -15 adds half"] = new(new(damage: 12), Hp: 82, Told: 18, Given: t => t.Set(CharacterStatType.ARMOR, -15)),
        ["fixed damage knows no armour"] = new(new(damage: 12, isFixedDamageValue: true), Hp: 88, Told: 12, Given: t => t.Set(CharacterStatType.ARMOR, 15)),
        ["cursed by half"] = new(new(damage: 12), Hp: 82, Told: 18, Given: t => t.Player.BonusPercentEffectiveDamage = 50),
        ["nullified"] = new(new(damage: 12), Hp: 100, Told: null, Shield: 10, Given: t => t.Set(CharacterStatType.DAMAGE_NULLIFIER, 1)),
        ["shield breaks"] = new(new(damage: 12), Hp: 93, Told: 12, Given: t => t.Player.IncreaseShield(5)),
        ["shield holds"] = new(new(damage: 12), Hp: 100, Told: 12, Shield: 8, Given: t => t.Player.IncreaseShield(20)),
        ["past the shield"] = new(new(damage: 12, isIgnoreInvulnerability: true), Hp: 88, Told: 12, Shield: 20, Given: t => t.Player.IncreaseShield(20)),
        ["a huge hit leaves 1"] = new(new(damage: 150), Hp: 1, Told: 99),
        ["not to be killed"] = new(new(damage: 60), Hp: 1, Told: 49, Given: t => (t.Player.CurrentHp, t.Player.IsPreventDead) = (50, true)),
        ["inactive"] = new(new(damage: 12), Hp: 100, Told: null, Given: t => t.Player.Object.Active = false),
    };

    public static TheoryData<string> Names => [.. cases.Keys];

    [Theory, MemberData(nameof(Names))]
    public void A_hit_passes_every_step_in_order(string name)
    {
        float? told = null;
        ActionManager.OnPlayerAfterTakeDamage += Listen;
        cases[name].Given?.Invoke(this);
        Player.TakeDamage(cases[name].Hit);
        ActionManager.OnPlayerAfterTakeDamage -= Listen;
        ActionManager.IgnoreDamage = null;
        Assert.Equal((cases[name].Hp, cases[name].Shield, cases[name].Told), (Player.CurrentHp, Player.GetShield(), told));
        Assert.False(Player.IsDead());

        void Listen(DamageInfo hit, Kelvara.Player.PlayerCharacter player) => told = hit.damage;
    }

    [Fact]
    public void The_first_who_blocks_ends_the_vote()
    {
        bool wasAsked = false;
        Blocks(true);
        ActionManager.IgnoreDamage += () => wasAsked = true;
        Player.TakeDamage(new(damage: 5));
        ActionManager.IgnoreDamage = null;
        Assert.False(wasAsked);
    }

    [Fact]
    public void Thorns_hurt_even_when_the_hit_is_blocked()
    {
        var enemy = Spawn(EnemyType.NORMAL, new(3, 0, 0));
        Set(CharacterStatType.THORN, 7);
        Blocks(true);
        Player.TakeDamage(new(enemy, 5));
        ActionManager.IgnoreDamage = null;
        Assert.Equal([7], enemy.Hits);
    }

    [Theory]
    [InlineData(EnemyType.BOSS, false, 90)]    // a dash protects from bosses
    [InlineData(EnemyType.BOSS, true, 80)]    // the invulnerability after a hit does not
    [InlineData(EnemyType.NORMAL, true, 90)]
    public void Bosses_hit_through_some_invulnerability(EnemyType type, bool isBossIgnore, float hp)
    {
        var enemy = Spawn(type, new(3, 0, 0));
        Player.TakeDamage(new(enemy, 10, isGiveInvulnerability: false));
        Player.ActivateInvulnerabilityForSecond(new(1, isShowPopupText: false, isBossIgnore));
        Player.TakeDamage(new(enemy, 10, isGiveInvulnerability: false));
        Assert.Equal(hp, Player.CurrentHp);
    }

    [Theory]
    [InlineData(1, 0.05f)]
    [InlineData(10, 0.19f)]
    [InlineData(20, 0.345f)]
    [InlineData(90, 0.5f)]
    public void Heavier_hits_give_a_longer_pause(float damage, float seconds) =>
        Assert.Equal(seconds, Player.CalculateInvunerabilityFromDamageAmount(damage), tolerance: 1e-3);

    [Fact]
    public void The_second_deadly_hit_kills_and_a_revival_brings_back()
    {
        var causes = new List<DamageCauseType>();
        ActionManager.OnPlayerDie += causes.Add;
        var hit = new DamageInfo(damage: 200, isIgnoreInvulnerability: true, damageCauseType: DamageCauseType.TRAP);
        for (int i = 0; i < 3; i++) Player.TakeDamage(hit);
        ActionManager.OnPlayerDie -= causes.Add;
        Assert.Equal((true, 0), (Player.IsDead(), Player.CurrentHp));
        Assert.Equal([DamageCauseType.TRAP], causes);
        Assert.Equal(1, Core.AllTimeProgressionData.TotalTrapDeaths);

        Player.HealCurrentHp(50);
        Assert.Equal(0, Player.CurrentHp);
        Player.Object.Active = false;
        Prepare();
        Assert.True(Player.IsDead());
        ActionManager.OnPlayReviveEffect?.Invoke();
        ActionManager.OnAfterRevival?.Invoke();
        Assert.Equal((false, 100), (Player.IsDead(), Player.CurrentHp));
    }

    [Fact]
    public void No_protection_from_heavy_hits_lifts_a_dead_player()
    {
        foreach (float damage in new[] { 60, 60, 90 }) Player.TakeDamage(new(damage: damage, isGiveInvulnerability: false));
        Assert.Equal((true, 0), (Player.IsDead(), Player.CurrentHp));
    }

    void Blocks(bool answer) => ActionManager.IgnoreDamage += () => answer;
}
