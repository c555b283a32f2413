using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>The base of the bow's augments. It switches a feature on and reports the augment's number to the bow's progression.</summary>
public abstract class BowAugment(int number) : BaseAugmentComponent<W008>
{
    protected sealed override void Switch(W008 bow, bool on)
    {
        Set(bow, on);
        if (on) bow.bowProgression?.UnlockAugment(number);
    }

    protected abstract void Set(W008 bow, bool on);
}

/// <summary>Periodically fires three heavy arrows at random enemies, each of which stuns an area.</summary>
public sealed class W008_TripleSlowArrowAugment() : BowAugment(1)
{
    const int Arrows = 3;
    const float Reach = 30;

    protected override void Set(W008 bow, bool on)
    {
        bow.isUnlockTripleSlowArrow = on;
        if (on) bow.Run(AugmentOne(bow));
    }

    IEnumerator<Wait> AugmentOne(W008 bow)
    {
        while (bow.isUnlockTripleSlowArrow)
        {
            yield return Wait.Seconds(bow.tripleArrowAttackInterval);
            double end = Time.Now + bow.tripleArrowAttackDuration;
            for (int fired = 0; fired < Arrows && Time.Now < end;)
            {
                foreach (var enemy in Ability.IsAttacking ? PickTargets(Arrows - fired) : [])
                {
                    fired++;
                    if (enemy.IsAlive()) ShootAugmentOneArrow(bow, enemy.Object);
                    yield return Wait.Seconds(0.05f);
                }

                yield return Wait.Frame;
            }
        }
    }

    List<EnemyCharacter> PickTargets(int most)
    {
        using var near = GlobalBuffers.EnemyBuffer;
        GetNearestEnemyByObject.FindNearbyEnemies(Player.Object.Position, Reach, near.Value);
        var picked = new List<EnemyCharacter>();
        while (near.Value.Count > 0 && picked.Count < most)
        {
            int i = World.Random.Range(0, near.Value.Count);
            picked.Add(near.Value[i]);
            near.Value.RemoveAt(i);
        }

        return picked;
    }

    void ShootAugmentOneArrow(W008 bow, SceneObject target)
    {
        if (RunEffects.Take(bow.augmentOneArrowPrefab)?.Get<W008A1Bullet>() is not { } arrow) return;
        arrow.Initialize(new(isWeapon: true), Player.Object.Position, target.Position, bow.arrowProjectileSpeed);
        arrow.StartMove();
        ActionManager.OnAttackAugment?.Invoke(arrow);
    }
}

/// <summary>Lead arrows slow the enemies they hit.</summary>
public sealed class W008_SlowArrowAugment() : BowAugment(2)
{
    protected override void Set(W008 bow, bool on) => bow.isUnlockSlowArrow = on;
}

/// <summary>Grants the shadow step buff when the player is attacked.</summary>
public sealed class W008_ShadowStepAugment() : BowAugment(3)
{
    protected override void Set(W008 bow, bool on)
    {
        bow.shadowStep.isUnlocked = on;
        Listen(ref ActionManager.OnPlayerBeforeTakeDamage, bow.BuffWhenAttacked, on);
    }
}

/// <summary>The lead arrows of every seventh attack explode.</summary>
public sealed class W008_ExplosiveArrowAugment() : BowAugment(4)
{
    protected override void Set(W008 bow, bool on) => bow.enableExplosiveArrow = on;
}

/// <summary>Makes every arrow a lead arrow, with full damage and all augment effects.</summary>
public sealed class W008_FullArrowPotentialAugment() : BowAugment(5)
{
    protected override void Set(W008 bow, bool on) => bow.isUnlockFullArrowPotential = on;
}

/// <summary>Every few seconds, drops a star on a random target of the latest attack.</summary>
public sealed class W008_GrandStarFallAugment() : BowAugment(6)
{
    const float Retry = 1;

    protected override void Set(W008 bow, bool on)
    {
        bow.grandStarFall.isUnlocked = on;
        if (on) bow.Run(StartStarFall(bow));
    }

    IEnumerator<Wait> StartStarFall(W008 bow)
    {
        while (bow.grandStarFall.isUnlocked)
        {
            bool fell = Ability.IsAttacking && bow.targetedEnemies.Count > 0 && Drop(bow, World.Random.Pick(bow.targetedEnemies));
            yield return Wait.Seconds(fell ? bow.grandStarFall.starFallInterval : Retry);
        }
    }

    static bool Drop(W008 bow, SceneObject target)
    {
        if (target.Alive()?.Get<EnemyCharacter>() is not { isDie: false }) return false;
        if (RunEffects.Show(bow.grandStarFallPrefab, target.Position) is { } stars)
            ActionManager.OnAttackAugmentString?.Invoke(W008.STAR_FALL, stars);
        return true;
    }
}

/// <summary>Lead arrows have a chance to grant a random blessing buff.</summary>
public sealed class W008_FriggBlessingAugment() : BowAugment(7)
{
    protected override void Set(W008 bow, bool on) => bow.friggBlessing.isUnlocked = on;
}

/// <summary>The lead arrows of every fifth attack carry a gale, which flies on through enemies after the hit.</summary>
public sealed class W008_WindBreakerAugment() : BowAugment(8)
{
    public ObjectTemplate? galeShotPrefab { get; init; }

    protected override void Set(W008 bow, bool on)
    {
        bow.windBreakerEnabled = on;
        bow.galeShotPrefab = on ? galeShotPrefab : null;
    }
}

/// <summary>Lead arrows have a 10 % chance to deal bonus damage and heal the player by 1 HP.</summary>
public sealed class W008_AegirsBladeAugment() : BowAugment(9)
{
    protected override void Set(W008 bow, bool on) => bow.aegirsBladeEnabled = on;
}

/// <summary>The lead arrows of every seventh attack cast chain lightning on each hit.</summary>
public sealed class W008_MjolnirsLightningAugment() : BowAugment(10)
{
    protected override void Set(W008 bow, bool on) => bow.chainLightningEnabled = on;
}

/// <summary>Lead arrows have a chance to summon ten poison clouds.</summary>
public sealed class W008_JormungandrsToxicRelicAugment() : BowAugment(11)
{
    protected override void Set(W008 bow, bool on) => bow.jormungandrsToxicRelicEnabled = on;
}
