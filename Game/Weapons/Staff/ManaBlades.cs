/*
 * Spawns a ring of pooled blades around the player and keeps it turning while it is enabled.
 * Enabling the controller computes one hit and one bleed effect and gives both to each blade
 * through Initialize; disabling it deactivates the blades. They are children of the controller's
 * object, so moving and turning that object carries the whole ring. Each blade then handles its
 * own touches and remembers when it may hit an enemy again.
 */
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>A ring of blades that orbits the player while it is active.</summary>
public sealed class ManaBladeController : Component
{
    readonly List<SceneObject> activeBlades = [];
    SceneObject? playerTransform;

    /// <summary>The template of a blade, which needs a <see cref="ManaBlade"/> component.</summary>
    public ObjectTemplate? manaBladePrefab { get; init; }
    public int numberOfBlades { get; init; } = 4;
    public float orbitRadius { get; init; } = 3;
    /// <summary>The orbit speed in degrees per second.</summary>
    public float rotationSpeed { get; init; } = 200;
    public float baseDamage { get; init; } = 50;
    /// <summary>The bonus damage per point of spell damage.</summary>
    public float spellDamageRatio { get; init; } = 1.5f;
    public BleedEffectSO? bleedEffectSO { get; init; }
    public float bleedDuration { get; init; } = 5;

    protected override void OnEnable()
    {
        if (manaBladePrefab == null)
        {
            Log.Error("ManaBlade prefab is not assigned in ManaBladeController.");
            Object.Active = false;
            return;
        }

        playerTransform = GameCore.Player?.Object;
        SpawnBlades();
    }

    protected override void OnFrame()
    {
        // The position is copied instead of parenting the ring to the player, so the player's own
        // turning does not turn the blades.
        if (playerTransform.IsAlive()) Object.Position = playerTransform.Position;
        Object.Rotation *= Maths.Turn(rotationSpeed * Time.Delta);
    }

    protected override void OnDisable()
    {
        foreach (var blade in activeBlades)
        {
            if (blade.IsAlive()) blade.Active = false;
        }
        // A blade left in the list could be deactivated by a later OnDisable while something else
        // is using it.
        activeBlades.Clear();
    }

    public void SpawnBlades()
    {
        if (EffectTemplates.RunPool is not { } pool || GameCore.Player is not { } player) return;
        // Stats are read once per ring: with 40 spell damage a hit is 50 + 40 * 1.5 = 110, even if
        // the stat changes while the blades orbit.
        DamageInfo hit = new(player, baseDamage + player.GetFinalStatValue(CharacterStatType.SPELL_DAMAGE) * spellDamageRatio, isWeapon: true);
        var bleed = (BleedEffectSO?)bleedEffectSO?.CloneFresh();
        // The duration is set on the clone, so bleedEffectSO keeps its own value.
        if (bleed != null) bleed.Duration = bleedDuration;
        for (int i = 0; i < numberOfBlades; i++)
        {
            var o = Tools.UseObjectPooling(pool, manaBladePrefab)!;
            // Four blades stand at 0, 90, 180 and 270 degrees. The same turn sets place and
            // facing, so the local Z axis points outwards.
            var turn = Maths.Turn(360f / numberOfBlades * i);
            o.SetParent(Object, keepPlace: false);
            o.LocalPosition = Vector3.Transform(new(0, 0, orbitRadius), turn);
            o.LocalRotation = turn;
            // The blade gets its damage before it becomes active, so it cannot strike with values
            // from an earlier use.
            o.Require<ManaBlade>().Initialize(hit, bleed);
            o.Active = true;
            activeBlades.Add(o);
        }
    }
}

/// <summary>One orbiting blade, which damages the enemies it touches and makes them bleed.</summary>
public sealed class ManaBlade : Component
{
    readonly Dictionary<EnemyCharacter, double> hitEnemyCooldowns = [];
    DamageInfo damageInfo;
    BleedEffectSO? bleedEffect;

    /// <summary>The seconds before the blade can hit the same enemy again.</summary>
    public float hitCooldown { get; init; } = 0.5f;

    public void Initialize(DamageInfo damage, BleedEffectSO? bleed)
    {
        damageInfo = damage;
        bleedEffect = bleed;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        // An enemy not yet in the dictionary yields 0, so its first touch counts. After a hit at
        // 12.0 seconds, touches before 12.5 are ignored.
        if (other.Get<EnemyCharacter>() is not { } enemy || Time.Now < hitEnemyCooldowns.GetValueOrDefault(enemy)) return;
        hitEnemyCooldowns[enemy] = Time.Now + hitCooldown;
        enemy.TakeDamage(damageInfo);
        if (bleedEffect != null) enemy.ApplyStatusEffect(bleedEffect);
    }

    protected override void OnDisable() => hitEnemyCooldowns.Clear();
}
