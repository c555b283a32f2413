using Kelvara.Audio;
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Player;

/// <summary>A whip that shoots out of the ground, lashes once, and damages and poisons the enemies that it hits.</summary>
public sealed class PoisonWhip : Component, IAttackable
{
    const float DAMAGE_RADIUS = 5, POISON_DURATION = 3;
    const float StrikeStart = 0.15f, StrikeEnd = 0.45f, End = 1.2f;
    const float Length = 3.6f;    // The length of the whip model.
    const int Whips = 3;

    public static readonly ObjectTemplate Template = new("PoisonWhip", Build);

    readonly List<EnemyCharacter> enemyCharacters = [];
    DamageInfo damageInfo;

    public required PoisonEffectSO? poisonEffect { get; init; }

    /// <summary>The damage trigger. It is enabled only during the lash.</summary>
    public required Collider damageCollider { get; init; }
    public required SceneObject whips { get; init; }

    static SceneObject Build()
    {
        var o = new SceneObject("PoisonWhip");
        var area = o.Add(new Collider(Shape.Sphere(DAMAGE_RADIUS)) { IsTrigger = true, Enabled = false });
        o.Add(new ParticleEffect("poison_whip"));
        var whips = new SceneObject("Whips") { LocalScale = new(DAMAGE_RADIUS / Length) };
        for (int i = 0; i < Whips; i++)
        {
            whips.Add(new SceneObject("Whip") { LocalRotation = Maths.Turn(i * 360f / Whips) })
            .Add(new ModelView("poison_whip", "whip"));
        }

        o.Add(whips);
        o.Add(new PoisonWhip { damageCollider = area, whips = whips, poisonEffect = WeaponTemplates.Status<PoisonEffectSO>("poison") });
        return o;
    }

    public void Attack(AttackInfo attackInfo) => Attack(attackInfo, attackInfo.target.Alive()?.Position ?? Object.Position);

    public void Attack(AttackInfo attackInfo, Vector3 spawnPosition)
    {
        Object.Active = false;
        if (!attackInfo.target.IsAlive() || !attackInfo.player.IsAlive()) return;
        damageInfo = attackInfo.dmgInfo;
        Object.Rotation = Maths.Turn(World.Current.Random.Range(0f, 360f));
        Object.Position = spawnPosition;
        Object.Active = true;
        SoundManager.PlaySoundAt(SoundManager.Sounds.SFX_PLAYER_ABILITY_WHIP, spawnPosition);
        Run(Lash());
    }

    IEnumerator<Wait> Lash()
    {
        // Spin the whips so that they visibly sweep the whole damage area.
        Tween(StrikeEnd, share => whips.LocalRotation = Maths.Turn(share * 270), Ease.OutQuad);
        yield return Wait.Seconds(StrikeStart);
        damageCollider.Enabled = true;
        yield return Wait.Seconds(StrikeEnd - StrikeStart);
        damageCollider.Enabled = false;
        yield return Wait.Seconds(End - StrikeEnd);
        Object.Active = false;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Get<EnemyCharacter>() is not { } enemy || enemyCharacters.Contains(enemy)) return;
        enemyCharacters.Add(enemy);
        if (poisonEffect?.CloneFresh() is { } poison)
        {
            poison.Duration = POISON_DURATION;
            enemy.ApplyStatusEffect(poison);
        }

        enemy.TakeDamage(damageInfo);
    }

    protected override void OnDisable()
    {
        enemyCharacters.Clear();
        damageCollider.Enabled = false;
    }
}
