using Kelvara.Audio;
using Kelvara.Core;
using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Player;

/// <summary>The Iron Bastion's passive: +10 spell damage per point of armour, and volleys
/// of spike rockets while standing still. Each level adds 1 pickup range.</summary>
public sealed class PC013SpecialEffectTrigger() : ReferenceStatPassive(CharacterStatType.ARMOR, 1, CharacterStatType.SPELL_DAMAGE, 10)
{
    /// <summary>The state of a rocket volley that is being launched.</summary>
    record struct RocketVolleyState(int RemainingRocketCount, float LaunchTimer, float Damage);

    const int SPIKY_ROCKET_BASE_AMOUNT = 5;
    const float SPELL_DAMAGE_PER_EXTRA_ROCKET = 100, SPIKY_ROCKET_BASE_DAMAGE = 20, SPIKY_ROCKET_SPELL_DAMAGE_MULTIPLIER = 2;
    const float SPIKY_ROCKET_COOLDOWN = 3, SPIKY_ROCKET_INTERVAL = 0.15f, SPIKY_ROCKET_SPEED = 25, SPIKY_ROCKET_SPAWN_HEIGHT = 1.5f;

    readonly List<RocketVolleyState> activeRocketVolleys = [];
    ObjectTemplate? spikeRocketTemplate;
    float rocketCooldownTimer;
    bool isStandingStill;

    public override void Initialize(PlayerData playerData)
    {
        spikeRocketTemplate = playerData.GetCharacterConfig()?.SpecialEffectTemplate;
        rocketCooldownTimer = SPIKY_ROCKET_COOLDOWN;
        base.Initialize(playerData);
        ActionManager.OnPlayerStandStill += StartWaiting;
        ActionManager.OnPlayerStartMoving += DropVolleys;
        ActionManager.OnTickUpdate += Tick;
    }

    public override void ClearData()
    {
        ActionManager.OnPlayerStandStill -= StartWaiting;
        ActionManager.OnPlayerStartMoving -= DropVolleys;
        ActionManager.OnTickUpdate -= Tick;
        activeRocketVolleys.Clear();
        base.ClearData();
    }

    protected override void LevelUp() => Grant(1, CharacterStatType.PICKUP_RANGE);

    void StartWaiting(PlayerController player) => isStandingStill = true;

    void DropVolleys(PlayerController player)
    {
        isStandingStill = false;
        rocketCooldownTimer = SPIKY_ROCKET_COOLDOWN;
        activeRocketVolleys.Clear();
    }

    void Tick()
    {
        if (!isStandingStill || _playerCharacter.Alive() is not { isDie: false } player) return;
        float delta = World.Current.Time.Delta;
        AdvanceVolleys(player, delta);
        rocketCooldownTimer -= delta;
        if (rocketCooldownTimer > 0) return;
        CastVolley(player);
        rocketCooldownTimer = SPIKY_ROCKET_COOLDOWN;
    }

    void CastVolley(PlayerCharacter player)
    {
        if (spikeRocketTemplate == null || GameCore.CurrentEnemySpawner is not { } enemies || !enemies.HasEnemySpawned()) return;
        float spellDamage = player.GetFinalStatValue(CharacterStatType.SPELL_DAMAGE);
        float damage = SPIKY_ROCKET_SPELL_DAMAGE_MULTIPLIER * spellDamage + SPIKY_ROCKET_BASE_DAMAGE;
        if (!Launch(player, damage)) return;
        int extra = Math.Max(0, Maths.WholePart(MathF.Floor(spellDamage / SPELL_DAMAGE_PER_EXTRA_ROCKET)));
        activeRocketVolleys.Add(new(SPIKY_ROCKET_BASE_AMOUNT - 1 + extra, SPIKY_ROCKET_INTERVAL, damage));
    }

    void AdvanceVolleys(PlayerCharacter player, float delta)
    {
        for (int i = activeRocketVolleys.Count - 1; i >= 0; i--)
        {
            var volley = activeRocketVolleys[i];
            volley.LaunchTimer -= delta;
            if (volley.LaunchTimer <= 0)
            {
                volley.RemainingRocketCount = Launch(player, volley.Damage) ? volley.RemainingRocketCount - 1 : 0;
                volley.LaunchTimer = SPIKY_ROCKET_INTERVAL;
            }

            if (volley.RemainingRocketCount <= 0) activeRocketVolleys.RemoveAt(i);
            else activeRocketVolleys[i] = volley;
        }
    }

    /// <summary>Launches one rocket at a random enemy. Returns false if there is no target.</summary>
    bool Launch(PlayerCharacter player, float damage)
    {
        if (GameCore.GameplaySceneManager is not { } run || GameCore.CurrentEnemySpawner?.GetRandomEnemy() is not { } target) return false;
        if (Tools.UseObjectPooling(run.effectPool, spikeRocketTemplate)?.Get<SpikeRocket>() is not { } rocket) return false;
        var start = player.Object.Position + Vector3.UnitY * SPIKY_ROCKET_SPAWN_HEIGHT;
        rocket.Initialize(new DamageInfo(player, damage), start, target.Object.Position, target, SPIKY_ROCKET_SPEED);
        rocket.StartMove();
        SoundManager.PlaySoundAt(SoundManager.Sounds.SFX_PLAYER_ABILITY_ROCKET_SPAWN, start);
        return true;
    }
}
