using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>One thrown hammer. It flies from the player to its target, swings there and damages each enemy it touches once.</summary>
public sealed class W001A : Component, IAttackAugment
{
    const int StrikesPerTreasure = 11;
    const float TwinChance = 0.2f, TwinDelay = 0.25f, ChainChance = 0.5f, Slant = 24;

    readonly List<EnemyCharacter> enemyCharacters = [];
    WeaponAnimation? swing;
    SceneObject? nearestEn;
    AttackInfo attackInfo;
    DamageInfo damageinfo;
    Routine? flight;
    int treasureAttackCount = 1;

    /// <summary>Returns the template from which the twin hammer is created.</summary>
    public required Func<ObjectTemplate> template { get; init; }

    /// <summary>The model, which swings from the left or from the right.</summary>
    public required SceneObject body { get; init; }

    public W001A? trollHide { get; private set; }
    public ChainLightning? chainLightning { get; private set; }
    public bool isStompHammer { get; set; }
    public bool isCopy { get; set; }
    public bool isPassiveHammer { get; set; }
    public bool treasureEnable { get; set; }
    public BoxDropEffectSO? boxDropEffect { get; set; }
    public float boxDropRate { get; set; }

    /// <summary>The distance at which the flight takes one second.</summary>
    public float maxDistance { get; init; } = 50;

    /// <summary>True if the latest attack also sent the twin hammer.</summary>
    public bool TrollHideActive { get; private set; }

    public float chainDmg { get; private set; }
    public int chainAmount { get; private set; }

    public event Action<EnemyCharacter>? OnHit;
    public event Action<EnemyCharacter>? OnChainLightning;

    protected override void OnCreate() => swing = Object.Get<WeaponAnimation>();

    protected override void OnEnable()
    {
        OnHit = null;    // Removes the on-hit effects of the previous attack.
        enemyCharacters.Clear();
    }

    protected override void OnDisable() => enemyCharacters.Clear();

    public void SetChainLighting(ChainLightning? caster) => chainLightning = caster;

    /// <summary>Creates the twin hammer that sometimes repeats this hammer's attack.</summary>
    public void CopyThisHammer()
    {
        if (trollHide.IsAlive()) return;
        var o = template().Create();
        o.Active = false;
        Object.Parent!.Add(o);
        trollHide = o.Require<W001A>();
        trollHide.isStompHammer = isStompHammer;
        trollHide.chainLightning = chainLightning;
    }

    // ---- strikes ----

    public void Attack(AttackInfo info)
    {
        info.player = info.player.Alive() ?? GameCore.Player;
        enemyCharacters.Clear();
        Object.Active = true;
        if (treasureEnable) CountTreasure(ref info.dmgInfo);
        damageinfo = info.dmgInfo;
        TrollHideActive = trollHide.IsAlive() && World.Random.Value < TwinChance;
        if (info.target.Alive() is not { } target || info.player is not { } player) return;
        if (TrollHideActive) RunAndForget(SendTwin(info, target.Position));
        Aim(player.Object.Position, target.Position);
        Fly(target, target.Position, GetFlightSeconds(target.Position));
    }

    /// <summary>Attacks as the twin, at the position where the target stood.</summary>
    public void TrollAttack(AttackInfo info, Vector3 point)
    {
        Object.Active = false;    // Cancels an unfinished attack.
        Object.Active = true;
        attackInfo = info;
        nearestEn = info.target;
        damageinfo = info.dmgInfo;
        if ((attackInfo.player.Alive() ?? GameCore.Player) is not { } player) return;
        Aim(player.Object.Position, point);
        Fly(null, point, GetFlightSeconds(nearestEn.Alive()?.Position ?? point));
    }

    IEnumerator<Wait> SendTwin(AttackInfo info, Vector3 point)
    {
        yield return Wait.Seconds(TwinDelay);
        if (trollHide.Alive() is not { } twin) yield break;
        twin.TrollAttack(info, point);
        if (info.weapon.Alive()?.Get<IAttackable>() is { } weapon) ActionManager.OnAttack?.Invoke(weapon);
    }

    /// <summary>Counts an attack. Every eleventh adds the player's coins to its damage and applies the treasure box effect.</summary>
    void CountTreasure(ref DamageInfo hit)
    {
        OnHit -= ApplyTrasureDebuff;
        if (++treasureAttackCount < StrikesPerTreasure) return;
        treasureAttackCount = 0;
        OnHit += ApplyTrasureDebuff;
        hit.damage += GameCore.PlayerData.CurrentNorseCoin + 50;
    }

    public void ApplyTrasureDebuff(EnemyCharacter enemy)
    {
        if (boxDropEffect != null) enemy.ApplyStatusEffect(boxDropEffect with { DropRate = boxDropRate });
    }

    // ---- flight ----

    void Aim(Vector3 from, Vector3 to)
    {
        if (!isStompHammer) body.LocalRotation = Maths.Euler(Effects.Random.Percent(50) ? -Slant : Slant, 0, 0);
        Object.Rotation = Maths.Turn(Maths.Yaw(to - from) + 90);    // The model swings sideways.
        Object.Position = from;
    }

    float GetFlightSeconds(Vector3 to) => Thrown.GetSeconds(Object.Position, to, maxDistance);

    void Fly(SceneObject? target, Vector3 point, float seconds)
    {
        flight?.Stop();
        flight = Run(Thrown.Fly(Object, target, point, seconds, Swing));
    }

    void Swing()
    {
        swing?.Attack();
        ActionManager.OnAttackAugment?.Invoke(this);
    }

    // ---- hits ----

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Get<EnemyCharacter>() is not { } enemy)
        {
            other.Get<BaseObjectInteraction>()?.ActivateInteraction();
            return;
        }

        if (enemyCharacters.Contains(enemy)) return;
        enemyCharacters.Add(enemy);
        var at = enemy.Object.Position;
        OnHit?.Invoke(enemy);
        enemy.TakeDamage(damageinfo);
        if (chainLightning.Alive() is { } caster && World.Random.Value < ChainChance) CastLightning(caster, enemy, at);
    }

    void CastLightning(ChainLightning caster, EnemyCharacter enemy, Vector3 from)
    {
        float spellDamage = GameCore.Player?.GetFinalStatValue(CharacterStatType.SPELL_DAMAGE) ?? 0;
        chainDmg = 2 * spellDamage + 30;
        chainAmount = Maths.WholePart(spellDamage / 100) + 4;
        caster.CastChainLightning(new(damage: chainDmg, isWeapon: true), from, chainAmount);
        OnChainLightning?.Invoke(enemy);
    }
}
