/*
 * Runs the W015 weapon in a simulated world and checks its attack rhythm, its reach, its clean-up
 * and its augments. A test arms the player through Wield, or through Rest when no blows of the
 * weapon itself should interfere, then sets stats, places enemies and advances time. Results are
 * read from the enemies' recorded hits and statuses, and from the attacks, shots and cues gathered
 * during the run. Most expected values rest on timing, so durations are chosen just before or just
 * after the moment when something falls due.
 */
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Tests.Weapons;

public class RuneTests : ArmedFight
{
    static readonly WeaponConfigSO RuneStones = Take("W015", damage: 6, speed: 2, range: 7);

    /// <summary>A hit that costs 1 HP and after which the player can be hit again.</summary>
    void Hurt(int times = 1, EnemyCharacter? by = null)
    {
        // Without invulnerability, several calls in the same instant all count as separate hits,
        // which the tests that count hits depend on. With no attacker given, the hit comes from
        // nobody.
        for (int i = 0; i < times; i++) Player.TakeDamage(new(by, damage: 1, isGiveInvulnerability: false));
    }

    /// <summary>
    /// Stops the attacks right after arming, so that hits found on enemies come from the augment
    /// under test and not from the weapon.
    /// </summary>
    void Rest(params int[] augments)
    {
        Wield(RuneStones, augments);
        Driver.isAttacking = false;
    }

    /// <summary>The weapon attacks twice a second, even without enemies, and raises two events for each attack.</summary>
    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void Blows_do_not_depend_on_the_frame_rate(int framesPerSecond)
    {
        Wield(RuneStones);
        // At two attacks a second, 20 s hold 40. The extra 0.2 s absorbs rounding of frames and
        // stays below the 0.5 s between attacks, so no 41st slips in.
        World.Run(20.2, 1f / framesPerSecond);
        Assert.Equal((40, 80), (attacks.Count, shots.Count));
        // Placed only now, so its hits belong to the second run alone, which adds another 40
        // attacks.
        var enemy = Target();
        World.Run(20, 1f / framesPerSecond);
        Assert.Equal(40, enemy.Hits.Count);
    }

    /// <summary>Melee weapons get half of the attack range.</summary>
    [Theory]
    [InlineData(0, 7)]
    [InlineData(100, 10.5f)]
    public void The_ground_grows_with_the_attack_range(float attackRange, float radius)
    {
        Wield(RuneStones);
        Set(CharacterStatType.ATTACK_RANGE, attackRange);
        // With radius 7, the inner body reaches from 7.3 back to 6.8 and is touched, while the
        // outer one ends at 7.3 and is missed. With 100 attack range the radius is 7 * 1.5 = 10.5.
        TestEnemy inside = Target(radius + 0.3f), outside = Target(-radius - 0.8f);    // their bodies are half a unit thick
        // Long enough for the first attack at 0.5 s, too short for the second at 1 s, hence a
        // single hit.
        Run(0.7);
        Assert.Single(inside.Hits);
        Assert.Empty(outside.Hits);
    }

    /// <summary>
    /// Changing chambers and switching the player's object off and on are the moments when effects
    /// could be created twice. An aura may remain as an inactive object, so only active ones are
    /// counted; the ring of stones must not be found at all after clearing.
    /// </summary>
    [Fact]
    public void A_new_chamber_or_life_leaves_one_aura_and_one_ring_of_stones()
    {
        Wield(RuneStones);
        NextChamber();
        Player.Object.Active = false;
        Player.Object.Active = true;
        NextChamber();
        Run(0.6);
        Assert.Single(World.FindAll<W015FlameAura>(), aura => aura.Object.Active);
        Assert.Single(World.FindAll<W15SkillVFX>());
        Driver.ClearAllData();
        Run(0.1);
        Assert.DoesNotContain(World.FindAll<W015FlameAura>(), aura => aura.Object.Active);
        Assert.Empty(World.FindAll<W15SkillVFX>());
    }

    // ---- augments ----

    [Fact]
    public void Standing_still_in_a_fight_gives_shield()
    {
        Wield(RuneStones, 1);
        // The shield falls due after 5 s of standing: nothing at 4.8 s, 10 points at 5.2 s.
        Run(4.8);
        Assert.Equal(0, Player.GetShield());
        Run(0.4);
        Assert.Equal(10, Player.GetShield());
        Run(3);
        // Moving restarts the wait. Without that, the next shield would be due at 10 s, only 1.8 s
        // into the following 4.8 s. The comparison is "at most" because the shield may shrink
        // meanwhile.
        ActionManager.OnPlayerStartMoving?.Invoke(Player.PlayerController);
        ActionManager.OnPlayerStandStill?.Invoke(Player.PlayerController);
        float before = Player.GetShield();
        Run(4.8);
        Assert.True(Player.GetShield() <= before);
        // Outside a fight even 10 s of standing must add nothing.
        Driver.isAttacking = false;
        Run(10);
        Assert.True(Player.GetShield() <= before);
    }

    [Fact]
    public void Who_hits_the_player_is_slowed_once_in_five_seconds()
    {
        Rest(2);
        TestEnemy first = Target(20), second = Target(24);
        // The first attacker is slowed and starts the wait of five seconds; the second strikes
        // within it and goes free.
        Hurt(by: first);
        Hurt(by: second);
        Assert.Equal((1, 0), (first.StatusEffects.Count, second.StatusEffects.Count));
        Run(5.2);
        // A hit without an attacker must not use up the slow that is ready again, otherwise the
        // second enemy would escape once more.
        Hurt();
        Hurt(by: second);
        Assert.Single(second.StatusEffects);
    }

    [Fact]
    public void A_fifth_of_the_hits_is_blocked()
    {
        Rest(3);
        int taken = 0;
        void Count(DamageInfo hit, Kelvara.Player.PlayerCharacter player) => taken++;
        ActionManager.OnPlayerAfterTakeDamage += Count;
        // Of 500 hits about 400 should get through; the range allows 30 either way, more than
        // three standard deviations (about 9). Healing before each hit keeps the player alive.
        for (int i = 0; i < 500; i++)
        {
            Player.HealCurrentHp(10);
            Hurt();
        }

        Assert.InRange(taken, 370, 430);
        taken = 0;
        // Hits marked as not blockable must all land. With a block chance of a fifth, 50 in a row
        // would hardly ever get through by luck.
        for (int i = 0; i < 50; i++) Player.TakeDamage(new(damage: 1, isGiveInvulnerability: false, isBlockable: false));
        ActionManager.OnPlayerAfterTakeDamage -= Count;
        Assert.Equal(50, taken);
    }

    [Fact]
    public void Every_fifth_attack_is_stronger_and_leaves_three_wounds()
    {
        Wield(RuneStones, 4);
        SetWhole(CharacterStatType.ARMOR, 20);
        SetWhole(CharacterStatType.THORN, 100);
        var enemy = Target();
        Until(() => enemy.Hits.Count >= 4);
        Assert.Empty(enemy.StatusEffects);
        Until(() => enemy.Hits.Count >= 10);
        // Armor and thorns feed the strong blow: 50 + 20 * 2 + 100 * 0.3 = 120 on top of a plain
        // one.
        float plain = enemy.Hits[0], strong = plain + 50 + 20 * 2 + 100 * 0.3f;
        Assert.Equal([plain, plain, plain, plain, strong, plain, plain, plain, plain, strong], enemy.Hits);
        // The tenth hit can leave the same wounds again, so names are made distinct, and sorted
        // because their order is not part of the rule.
        Assert.Equal(["Bleed", "Burn", "Poison"], enemy.StatusEffects.Select(s => s.StatusName).Distinct().Order());
    }

    [Fact]
    public void A_fight_heals_a_third_every_twenty_seconds()
    {
        Wield(RuneStones, 5);
        void Expect(float healed, double seconds)
        {
            // Brings health down to 40 or less first, so that a heal of 33 is not cut off by the
            // maximum.
            Bounded.Until(() => Player.CurrentHp <= 40, () => Hurt());
            float before = Player.CurrentHp;
            Run(seconds);
            Assert.InRange(Player.CurrentHp - before, healed, healed + 3);    // regeneration adds a little
        }

        // 19 s pass without a heal, 1.5 s more cross the mark of 20 s, and 21 s without fighting
        // bring nothing.
        Expect(0, 19);
        Expect(33, 1.5);
        Driver.isAttacking = false;
        Expect(0, 21);
    }

    [Fact]
    public void Nearly_dead_the_last_rune_strikes_everybody_once_in_twenty_seconds_of_fight()
    {
        Rest(6);
        Set(CharacterStatType.PHYSICAL_DAMAGE, 10);
        SetWhole(CharacterStatType.SPELL_DAMAGE, 20);
        SetWhole(CharacterStatType.THORN, 100);
        var far = Target(28);
        void NearlyDie()
        {
            // Hits at least once even if health is already below 30, since it is a hit that sets
            // off the rune.
            Hurt();
            Bounded.Until(() => Player.CurrentHp < 30, () => Hurt());
        }

        Hurt();
        Assert.Empty(far.Hits);
        NearlyDie();
        // A fixed 300, plus 20, 40 and 50 from the physical damage, spell damage and thorns set
        // above.
        Assert.Equal([300 + 20 + 40 + 50], far.Hits);
        // Time at rest does not recharge the rune, so the near death after 21 s adds no hit; 20.5
        // s of fighting do. The enemy at 28 is far beyond the weapon's range of 7, so the blows of
        // that fight cannot reach it.
        Run(21);
        NearlyDie();
        Assert.Single(far.Hits);
        Driver.isAttacking = true;
        Run(20.5);
        NearlyDie();
        Assert.Equal(2, far.Hits.Count);
    }

    [Fact]
    public void Some_hits_also_strike_those_near_and_harder()
    {
        Rest(7);
        SetWhole(CharacterStatType.ARMOR, 10);
        SetWhole(CharacterStatType.THORN, 100);
        TestEnemy near = Target(), far = Target(9);
        for (int i = 0; i < 200; i++)
        {
            Player.HealCurrentHp(10);
            Hurt();
        }

        // The range is centred on 60 of 200 hits, a chance of about 30 percent. A strike contains
        // the 1 damage received, 100 fixed, 20 from armor and 50 from thorns.
        Assert.InRange(near.Hits.Count, 42, 78);
        Assert.All(near.Hits, hit => Assert.Equal(1 + 100 + 20 + 50, hit));
        Assert.Empty(far.Hits);
    }

    [Fact]
    public void Every_fifth_attack_brings_lightning_for_five()
    {
        // At a distance of 20 or more the weapon cannot reach these seven, so whatever hits them
        // is the lightning.
        TestEnemy[] far = [.. Enumerable.Range(0, 7).Select(i => Spawn(EnemyType.NORMAL, new(i * 3 - 9, 0, 20)))];
        Wield(RuneStones, 8);
        SetWhole(CharacterStatType.SPELL_DAMAGE, 100);
        Until(() => attacks.Count >= 5);
        Assert.Equal(Enumerable.Repeat(350f, 5), far.SelectMany(enemy => enemy.Hits));
        Assert.Equal(5, cues.Count(c => c == "A0A8ug"));
    }

    [Fact]
    public void Being_hit_brings_wrath_for_five_of_ten_seconds()
    {
        Rest(9);
        float before = Player.GetFinalStatValue(CharacterStatType.ATTACK_SPEED);
        bool IsWrathful() => Player.GetFinalStatValue(CharacterStatType.ATTACK_SPEED) > before;
        // The hit at 0 s starts wrath, which is over at 6 s. The hit at 6 s falls within the ten
        // seconds and does nothing; the one at 11 s works again.
        Hurt();
        RunStatus(1);
        Assert.True(IsWrathful());
        RunStatus(5);
        Hurt();
        Assert.False(IsWrathful());
        RunStatus(5);
        Hurt();
        Assert.True(IsWrathful());
    }

    [Fact]
    public void The_sixth_hit_is_doom_for_those_near()
    {
        Rest(10);
        SetWhole(CharacterStatType.ARMOR, 10);
        TestEnemy near = Target(), far = Target(9);
        // Five hits do nothing; seven more make twelve, so doom strikes at the sixth and the
        // twelfth.
        Hurt(5);
        Assert.Empty(near.Hits);
        Hurt(7);
        Assert.Equal([700, 700], near.Hits);
        Assert.Empty(far.Hits);
    }

    [Fact]
    public void Two_fragments_strike_for_ten_of_twenty_five_seconds()
    {
        Wield(RuneStones, 11);
        SetWhole(CharacterStatType.THORN, 100);
        var enemy = Target();
        int Fragments() => World.FindAll<W015_RunarFragment>().Count(fragment => fragment.Object.Active);
        // Follows one cycle: active at 9.5 s, gone at 10.5 s, still gone at 24.5 s and back at
        // 25.5 s.
        Run(9.5);
        Assert.Equal(2, Fragments());
        // Two fragments with about two strikes a second each give 38 in 9.5 s. Only hits of 215
        // count, which leaves out the weapon's own blows.
        Assert.InRange(enemy.Hits.Count(hit => hit == 215), 36, 40);
        Run(1);
        Assert.Equal(0, Fragments());
        Run(14);
        Assert.Equal(0, Fragments());
        Run(1);
        Assert.Equal(2, Fragments());
        Driver.ClearAllData();
        Run(0.1);
        Assert.Equal(0, Fragments());
    }

    /// <summary>
    /// The two sets overlap in 5, 6 and 7 and together cover augments 1 to 11.
    /// </summary>
    [Theory]
    [InlineData(1, 2, 3, 4, 5, 6, 7)]
    [InlineData(5, 6, 7, 8, 9, 10, 11)]
    public void Seven_augments_work_together(params int[] augments) => FightOn(RuneStones, augments);
}
