using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Player;
using static Kelvara.Audio.HeroEmitterManager;

namespace Kelvara.Audio;

/// <summary>Plays the player's sounds: steps, dashes, damage, pickups and the
/// low-HP heartbeat. It also makes the player the audio listener.</summary>
public sealed class PlayerSoundEventListener : BaseSoundEventListener
{
    const float HEARTBEAT_INTERVAL = 0.6f;

    PlayerCharacter _playerCharacter = null!;    // set in OnCreate
    bool _isChamberStared;
    Routine? heartbeat;

    /// <summary>The fraction of maximum HP at or below which the heartbeat plays.</summary>
    public float lowHpFactor { get; init; } = 0.2f;

    HeroEmitterManager? _heroEmitterManager;
    public HeroEmitterManager GetHeroEmitterManager() => _heroEmitterManager ??= new();

    protected override void OnCreate()
    {
        _playerCharacter = Object.Require<PlayerCharacter>();
        InitPlayerAsListener();
        ActionManager.OnPlayerDashPerform += OnDash;
        ActionManager.OnPlayerDashComplete += OnDashComplete;
        ActionManager.OnPlayerStartMoving += OnStartMoving;
        ActionManager.OnPlayerStandStill += OnStandStill;
        ActionManager.OnPlayerEscape += OnEscape;
        ActionManager.OnStartChamber += OnStartChamber;
        ActionManager.OnEndChamber += OnEndChamber;
        ActionManager.OnHpChange += OnHpChange;
    }

    protected override void OnEnable() => RegisterEvents();
    protected override void OnStart() => RegisterMapLoadEvent();    // subscribes in OnEnable, not through the manager

    protected override void OnDisable()
    {
        UnRegisterEvents();
        StopLowHp();
        PlayState(HeroState.IDLE);
    }

    protected override void OnDestroy()
    {
        UnRegisterMapLoadEvent();
        ActionManager.OnPlayerDashPerform -= OnDash;
        ActionManager.OnPlayerDashComplete -= OnDashComplete;
        ActionManager.OnPlayerStartMoving -= OnStartMoving;
        ActionManager.OnPlayerStandStill -= OnStandStill;
        ActionManager.OnPlayerEscape -= OnEscape;
        ActionManager.OnStartChamber -= OnStartChamber;
        ActionManager.OnEndChamber -= OnEndChamber;
        ActionManager.OnHpChange -= OnHpChange;
        _heroEmitterManager?.CleanUp();
    }

    public override void RegisterEvents()
    {
        UnRegisterEvents();
        ActionManager.OnInteractItem += OnInteractItem;
        ActionManager.OnPlayerAfterTakeDamage += OnTakeDamage;
        ActionManager.OnPlayReviveEffect += OnRevive;
        ActionManager.OnPlayerSpawnedInScene += OnSpawned;
        _playerCharacter.OnDie += OnDie;
    }

    public override void UnRegisterEvents()
    {
        ActionManager.OnInteractItem -= OnInteractItem;
        ActionManager.OnPlayerAfterTakeDamage -= OnTakeDamage;
        ActionManager.OnPlayReviveEffect -= OnRevive;
        ActionManager.OnPlayerSpawnedInScene -= OnSpawned;
        _playerCharacter.OnDie -= OnDie;
    }

    public void InitPlayerAsListener() => SoundManager.SetListenerObject(Object);

    // ---- moving ----

    public void PlayState(HeroState state) => GetHeroEmitterManager().SetSoundState(state, Object);

    void OnDash(PlayerController player) => PlayState(HeroState.DASH);
    void OnStartMoving(PlayerController player) => PlayState(HeroState.RUN);
    void OnStandStill(PlayerController player) => PlayState(HeroState.IDLE);
    /// <summary>Resumes the footsteps if the player is still moving, because no new start-moving event is raised after a dash.</summary>
    void OnDashComplete(PlayerController player) => PlayState(player.IsPlayerStandingStill() ? HeroState.IDLE : HeroState.RUN);

    // ---- spawn, damage, death and pickups ----

    void OnSpawned(PlayerCharacter player) => PlayHere(Sounds.SFX_PLAYER_BIRTH);
    void OnRevive() => PlayHere(Sounds.SFX_PLAYER_REVIVE);
    void OnEscape(PlayerCharacter player) => PlayHere(Sounds.SFX_PLAYER_ESCAPE);

    void OnDie(BaseCharacter player, DamageCauseType cause)
    {
        if (!this.IsAlive()) return;
        GetHeroEmitterManager().StopEmitters();
        StopLowHp();
    }

    void OnTakeDamage(DamageInfo hit, PlayerCharacter player) => PlayHere(GetHurtSound(hit));

    static EventReference GetHurtSound(DamageInfo hit)
    {
        var attacker = hit.character.Alive();
        if (attacker is PlayerCharacter) return Sounds.SFX_PLAYER_DAMAGE_SELF;
        if (attacker?.Object.Get<BaseEnemyCharacterStateListener>()?.PlayerHurtSound is { } sound) return sound;
        return hit.damageCauseType == DamageCauseType.LAVA ? Sounds.SFX_PLAYER_DAMAGE_LAVA : Sounds.SFX_PLAYER_DAMAGE;
    }

    void OnInteractItem(BaseItemInteraction item)
    {
        EventReference? sound = item switch
        {
            ExpInteraction => Sounds.SFX_ITEM_PICKUP_EXP,
            CoinInteraction => Sounds.SFX_ITEM_PICKUP_COIN,
            HealingHerbInteraction => Sounds.SFX_ITEM_PICKUP_HP,
            BoxItemInteraction => Sounds.SFX_ITEM_PICKUP_BOX,
            _ => null,
        };
        if (sound is { } cue) SoundManager.PlaySoundAt(cue, item.Object.Position);
    }

    // ---- the heartbeat ----

    void OnStartChamber()
    {
        _isChamberStared = true;
        StopLowHp();
    }

    void OnEndChamber()
    {
        _isChamberStared = false;
        StopLowHp();
    }

    void OnHpChange(float hp, float maxHp) => CheckHealthChanged();
    public void CheckHealthChanged() => CheckLowHealth(_playerCharacter.CurrentHp, _playerCharacter.GetFinalStatClampedValue(CharacterStatType.MAX_HP));

    void CheckLowHealth(float hp, float maxHp)
    {
        if (hp <= 0 || maxHp <= 0 || hp / maxHp > lowHpFactor) StopLowHp();    // Hits may still land on a dead player.
        else PlayLowHp();
    }

    public void PlayLowHp()
    {
        if (_isChamberStared && heartbeat is not { IsRunning: true }) heartbeat = Run(RepeatHeartbeat());
    }

    public void StopLowHp()
    {
        heartbeat?.Stop();
        heartbeat = null;
    }

    IEnumerator<Wait> RepeatHeartbeat()
    {
        while (true)
        {
            PlayHere(Sounds.UI_PLAYER_HEARTBEAT);
            yield return Wait.Seconds(HEARTBEAT_INTERVAL);
        }
    }
}
