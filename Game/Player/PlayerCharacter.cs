using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Persistence;
using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Player;

/// <summary>The player's character in a chamber: stats, HP, mana, shield, hits taken, death and revival.
/// What is changed here lasts until the next chamber; lasting changes go through <see cref="PlayerData"/>.</summary>
public sealed class PlayerCharacter : BaseCharacter
{
    const float MaxShield = 999999;

    readonly DamageIntake intake;
    float _accumulatedDamage, shield, protectOneHitTimeStamp;
    double _accumulatedDamageResetTime, lastDamageTime = double.NegativeInfinity, lifeStealTimeStamp;
    bool isFirstTimeInitialize = true;
    BaseStatusEffectSO? statusEffect;
    Routine? regeneration, shieldDecay;
    Dictionary<CharacterStatType, float> unstableStats = [];
    readonly StatModifications modificationStats = new();

    public required PlayerController PlayerController { get; init; }
    public required PlayerInteraction playerInteraction { get; init; }
    public required BuffManager buffManager { get; init; }
    public required PlayerAppearance Appearance { get; init; }
    public required PopUPDamageNumber popupDamageNumber { get; init; }
    public required DashTriggerDamage dashTriggerDamage { get; init; }
    /// <summary>Parent of the weapon's objects.</summary>
    public required SceneObject abilityContainer { get; init; }
    public VolumeControl? dieVolume { get; init; }
    public VolumeControl? winVolume { get; init; }
    public float lowHpPercentage { get; init; } = 30;
    /// <summary>The seconds after the shield was last hit before it starts to decay.</summary>
    public float shieldDecayDelay { get; init; } = 3;
    public float protectOneHitCooldown { get; init; } = 60;

    public PlayerCharacterConfigSO? PlayerConfig { get; private set; }
    public Ability? WieldingWeapons { get; private set; }
    public Animator? Animator => Appearance.Animator;
    public VolumeControl? PlayerDieVolume => dieVolume;
    public Dictionary<CharacterStatType, float> UnstableStats => new(unstableStats);

    /// <summary>The percentage by which damage taken is increased, unless the hit has a fixed damage value.</summary>
    public float BonusPercentEffectiveDamage { get; set; }
    /// <summary>While true, the player takes no damage from hits.</summary>
    public bool IsOnImmuneMode { get; set; }
    /// <summary>While true, a lethal hit leaves the player at 1 HP.</summary>
    public bool IsPreventDead { get; set; }

    static bool IsInGameplay => CoreGameManager.hasInstance && GameCore.CurrentGameController is { IsInGameplay: true };

    float MaxHp => GetFinalStatClampedValue(CharacterStatType.MAX_HP);
    float MaxMana => GetFinalStatClampedValue(CharacterStatType.MAX_MANA);
    PlayerStatusVFX? StatusVFX => baseStatusVFX as PlayerStatusVFX;

    public PlayerCharacter() => intake = new(this);

    // ---- engine callbacks ----

    protected override void OnCreate()
    {
        ActionManager.OnPlayReviveEffect += OnEffectRevived;
        ActionManager.OnAfterRevival += OnPlayerRevived;
    }

    protected override void OnEnable() => ActionManager.OnStartGameController += OnStartFloor;

    protected override void OnFrame()
    {
        if (Object.Position.Y < -5 && World.Navigation.Nearest(Object.Position, 1000, out var ground)) Object.Position = ground;
    }

    protected override void OnDisable()
    {
        intake.ClearInvulnerability();
        ActionManager.OnStartGameController -= OnStartFloor;
        PlayerController.SetStopMovement(false);
        popupDamageNumber.ClearPopDamage();
        PlayerHud.ClearStatus();
        PlayerHud.HideLowHp();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        ActionManager.OnPlayReviveEffect -= OnEffectRevived;
        ActionManager.OnAfterRevival -= OnPlayerRevived;
    }

    // ---- set-up ----

    /// <summary>Prepares the player for a chamber or after a revival. Run it with SafeExecution.SafeStart and wait for it.</summary>
    public IEnumerator<Wait> Initialize(PlayerData playerData)
    {
        // ORDER: item effects, passives, fates and the HUD listen to the start and finish events and read the state that exists at that point.
        ActionManager.OnPlayerStartInitialize?.Invoke(this);
        if (isFirstTimeInitialize)
        {
            PlayerConfig = playerData.GetCharacterConfig();
            Appearance.ShowModel(PlayerConfig?.Model ?? "");
        }

        dieVolume?.SetVolumeWeight(0);
        winVolume?.SetVolumeWeight(0);
        Object.Active = true;
        GameCore.AbilityManager.Init(this, abilityContainer);

        buffManager.PlayerInit(this);
        buffManager.ClearBuffs();
        BonusPercentEffectiveDamage = 0;
        IsOnImmuneMode = false;
        IsPreventDead = false;
        intake.ClearInvulnerability();
        modificationStats.Set(playerData.GetModificationStats());
        Initialize(PlayerConfig?.CharacterName ?? "", playerData.GetCharacterStat());
        unstableStats = playerData.GetCharacterUnstableStat();
        RefreshShield();
        protectOneHitTimeStamp = World.Scenes.SecondsSinceLoad;

        var controller = PlayerController.Run(PlayerController.Initialize(this, Appearance.Animator));
        var interaction = playerInteraction.Run(playerInteraction.Initialize(this));
        yield return controller;
        yield return interaction;

        FateManager.InitPlayerStat(this);
        characterHeight = Object.Get<CharacterController>()?.Height ?? characterHeight;
        popupDamageNumber.Initialize("PLAYER");
        popupDamageNumber.StartLookAtCamera();
        RestoreHp();
        PlayerHud.Prepare(currentMana, MaxMana);
        FateManager.SetCharacter(this);
        if (CameraManager.hasInstance) CameraManager.Instance.MainCameraController?.SetFollowPlayer(true);
        World.Single<Drawables>().Subject = Object;
        isFirstTimeInitialize = false;
        ActionManager.OnPlayerFinishInitialize?.Invoke(this);
    }

    /// <summary>Copies the stats without changing the current HP or the death state.</summary>
    public override void Initialize(string name, IReadOnlyList<CharacterStat> characterStats) => SetUp(name, characterStats);

    public void OnStartFloor()
    {
        StartHpRegeneration();
        StartShieldDecayRoutine();
    }

    public void EquipWeapon(Ability weapon) => WieldingWeapons = weapon;

    public void UnequipWeapon(Ability weapon)
    {
        if (WieldingWeapons == weapon) WieldingWeapons = null;
    }

    /// <summary>Sets the effect that is applied when a hit steals life.</summary>
    public void SetPassiveEffect(BaseStatusEffectSO effect) => statusEffect = effect.CloneFresh();

    /// <summary>Shows a text over the player. Pickups may still arrive after a death, but nothing may cover the "game over" banner.</summary>
    public void PlayerPopText(string text, Color color, float fontSize)
    {
        if (!isDie) TextPopUpManager.EnterPlayerText(HeadPosition, text, color, fontSize);
    }

    public void ActiveBuff(BuffType type, float seconds) => buffManager.ActiveBuff(type, seconds);
    public void EscapeVFX() => Appearance.Escape();

    void RestoreHp()
    {
        var run = GameCore.RunProgressionData;
        bool keepsHp = GameCore.DifficultyLevel == DifficultyLevel.Ragnarok && run != null
            && (GameCore.CurrentFloor != 1 || run.CurrentChamberState.HasFlag(RunProgression.ChamberState.Main));
        if (keepsHp && run!.PlayerHealth > 0) currentHp = run.PlayerHealth;
        currentHp = keepsHp ? Clamp(currentHp, MaxHp) : MaxHp;    // A curse may have lowered the maximum between two chambers.
    }

    // ---- stats ----

    /// <summary>Returns a stat including the weapon and its augments, but without temporary bonuses.</summary>
    public float GetStatValue(CharacterStatType type) => StoredStat(type) + GameCore.AbilityManager.GetSumOfWeaponAndAugmentsStatValue(type);

    public float GetUnstableStatValue(CharacterStatType type)
    {
        if (unstableStats.TryGetValue(type, out float value)) return value;
        Log.Error($"Cannot get unstable stat of {type} type.");
        return 0;
    }

    public override float GetFinalStatValue(CharacterStatType type) => GetStatValue(type) + GetUnstableStatValue(type);

    public override float GetFinalStatClampedValue(CharacterStatType type)
    {
        float value = GetFinalStatValue(type);
        return GameCore.PlayerData.TryGetStatBoundByType(type, out var bound) ? Math.Clamp(value, bound.Min, bound.Max) : value;
    }

    /// <summary>Sets a stat. Does nothing unless a combat chamber is in progress.</summary>
    public override void SetStatValue(CharacterStatType type, float value)
    {
        if (!IsInGameplay) return;
        base.SetStatValue(type, value);
        ActionManager.OnPlayerCharacterStatChange?.Invoke(type);
        AdaptTo(type);
    }

    public override StatModifier AddStatValue(StatModifier statModifier, bool calWithMod = true)
    {
        if (!IsInGameplay) return statModifier with { value = 0 };
        if (calWithMod) statModifier = modificationStats.ApplyTo(statModifier);
        float stored = StoredStat(statModifier.statType), change = ChangeOf(statModifier, stored);
        SetStatValue(statModifier.statType, stored + change);
        if (statModifier.statType == CharacterStatType.MAX_HP) FollowMaxHp(change);
        return statModifier;
    }

    public override void RemoveStatValue(StatModifier statModifier, bool calWithMod = false)
    {
        if (!IsInGameplay) return;
        if (calWithMod) statModifier = modificationStats.ApplyTo(statModifier);
        float stored = StoredStat(statModifier.statType), change = ChangeOf(statModifier, stored);
        SetStatValue(statModifier.statType, stored - change);
        if (statModifier.statType == CharacterStatType.MAX_HP) FollowMaxHp(-change);
    }

    /// <summary>Adds a temporary bonus for the current chamber and returns the amount that was added.</summary>
    public float AddUnstableStatValue(CharacterStatType type, float value, bool calWithMod = true)
    {
        if (value == 0 || !IsInGameplay) return 0;
        if (calWithMod) value = modificationStats.ApplyTo(new(type, StatModifierType.FLAT, value)).value;
        unstableStats[type] = unstableStats.GetValueOrDefault(type) + value;
        AdaptTo(type);
        if (type == CharacterStatType.MAX_HP) FollowMaxHp(value);
        ActionManager.OnPlayerCharacterStatChange?.Invoke(type);
        return value;
    }

    /// <summary>Scales all later changes of a stat by a percentage.</summary>
    public void AddModificationStat(StatModifier modifier) => modificationStats.Add(modifier);

    void AdaptTo(CharacterStatType type)
    {
        if (type == CharacterStatType.HP_REGENERATION) StartHpRegeneration();
        else if (type == CharacterStatType.MAX_MANA) PlayerHud.ShowMaxMana(MaxMana);
    }

    /// <summary>Adjusts the current HP after max HP changed. An increase heals by
    /// the same amount, and HP above a lowered maximum is lost as damage.</summary>
    void FollowMaxHp(float change)
    {
        float maxHp = MaxHp;
        if (change > 0) IncreaseCurrentHp(change, calWithAmp: false);
        else if (change < 0 && maxHp < currentHp) DecreaseCurrentHp(currentHp - maxHp);
    }

    // ---- HP and mana ----

    public void HealCurrentHp(float value)
    {
        if (isDie || !(value >= 0) || float.IsInfinity(value)) return;
        ActionManager.OnHealing?.Invoke(value);
        IncreaseCurrentHp(value, calWithAmp: true);
    }

    public void IncreaseCurrentHp(float value, bool calWithAmp)
    {
        if (isDie || !float.IsFinite(value)) return;
        float amplification = calWithAmp ? GetFinalStatClampedValue(CharacterStatType.HEAL_AMPLIFICATION) : 0;
        if (!float.IsNaN(amplification)) value += value * amplification / 100;
        float maxHp = MaxHp;
        currentHp = Clamp(currentHp + value, maxHp);
        PlayerHud.ShowHp(currentHp, maxHp, lowHpPercentage);
        ActionManager.OnHpChange?.Invoke(currentHp, maxHp);
    }

    /// <summary>Reduces HP, updates the HUD and raises the HP events. It never kills the player; <see cref="TakeDamage"/> does that.</summary>
    public void DecreaseCurrentHp(float value)
    {
        if (!float.IsFinite(value)) return;
        float maxHp = MaxHp;
        currentHp -= value;
        if (IsPreventDead)
        {
            PopIcon("immune");
            if (currentHp <= 0)
            {
                ActionManager.OnPlayerTakeDamageToDead?.Invoke(this);
                currentHp = 1;
            }
        }

        currentHp = ProtectOneHit(Clamp(currentHp, maxHp), maxHp, value);
        PlayerHud.ShowHp(currentHp, maxHp, lowHpPercentage);
        ShowDamage(maxHp, value);
        ActionManager.OnHpChange?.Invoke(currentHp, maxHp);
        ActionManager.OnHpDecrease?.Invoke(currentHp, maxHp);
    }

    public void IncreaseCurrentMana(float value) => IgnoreRulesIncreaseMana(value);

    public void IgnoreRulesIncreaseMana(float value) => SetMana(currentMana + value * (1 + GetFinalStatClampedValue(CharacterStatType.TRAIL_PRAY) / 100));

    public void DecreaseCurrentMana(float value) => SetMana(currentMana - value);

    void SetMana(float value)
    {
        currentMana = Clamp(value, MaxMana);
        PlayerHud.ShowMana(currentMana);
        ActionManager.OnManaChange?.Invoke(currentMana);
    }

    /// <summary>One-shot protection: a lethal hit of more than 70% of max HP leaves
    /// 1 HP, unless this is on cooldown. Returns the resulting HP.</summary>
    float ProtectOneHit(float hp, float maxHp, float damage)
    {
        float now = World.Scenes.SecondsSinceLoad;
        if (isDie || hp >= 1 || now < protectOneHitTimeStamp || !(damage / maxHp > 0.7f)) return hp;
        protectOneHitTimeStamp = now + protectOneHitCooldown;
        return 1;
    }

    void ShowDamage(float maxHp, float damage)
    {
        ShakePreset.TakeDamage(damage / maxHp);
        if (Time.Now > _accumulatedDamageResetTime) _accumulatedDamage = 0;
        _accumulatedDamage += damage;
        _accumulatedDamageResetTime = Time.Now + 1;
        PlayerHud.ShowDamage(hasShield: false, isHeavy: _accumulatedDamage > 0.3f * maxHp);
    }

    /// <summary>Starts or restarts HP regeneration with the current value of the stat.</summary>
    public void StartHpRegeneration()
    {
        regeneration?.Stop();
        regeneration = isDie ? null : Run(Regenerate(GetFinalStatClampedValue(CharacterStatType.HP_REGENERATION)));
    }

    IEnumerator<Wait> Regenerate(float rate)
    {
        int amount = Maths.WholePart(MathF.Ceiling((rate + 1) / 100));
        if (amount <= 0) yield break;
        float interval = MathF.Max(0.01f, 5 / ((rate - 1) / 2.25f + 1));

        // Each heal is due one interval after the last was due, so a long frame loses none.
        for (double due = Time.Now + interval; ; due += interval)
        {
            if (due > Time.Now) yield return Wait.Seconds((float)(due - Time.Now));
            HealCurrentHp(amount);
        }
    }

    /// <summary>Applies the life steal effect, at most ten times per second.</summary>
    public void ApplyLifeSteal()
    {
        if (Time.Now <= lifeStealTimeStamp) return;
        lifeStealTimeStamp = Time.Now + 0.1;
        statusEffect?.OnTick(Object);
    }

    // ---- shield ----

    public float GetShield() => shield;
    public static float GetCalculateMaxShield() => MaxShield;

    public void IncreaseShield(float value) => SetShield(GetFinalStatClampedValue(CharacterStatType.SHIELD) + value);

    /// <summary>Reduces the shield and returns the damage that it could not absorb.</summary>
    public float DecreaseShield(float value)
    {
        float left = GetFinalStatClampedValue(CharacterStatType.SHIELD);
        if (left <= 0)
        {
            SetShield(0);
            return 0;
        }

        left -= value;
        if (left <= 0) ActionManager.OnShieldBreaking?.Invoke();
        SetShield(left);
        return MathF.Max(0, -left);
    }

    public void StartShieldDecayRoutine()
    {
        shieldDecay?.Stop();
        shieldDecay = Run(DecayShield());
    }

    void SetShield(float value)
    {
        shield = Clamp(value, MaxShield);
        SetStatValue(CharacterStatType.SHIELD, shield);
        StatusVFX?.SetShield(shield > 0);
    }

    void RefreshShield()
    {
        shield = Clamp(GetFinalStatClampedValue(CharacterStatType.SHIELD), MaxShield);
        StatusVFX?.SetShield(shield > 0);
    }

    /// <summary>Decays a shield of 30 or more that has not been hit recently. Larger shields decay faster.</summary>
    IEnumerator<Wait> DecayShield()
    {
        while (true)
        {
            yield return Wait.Seconds(0.25f);
            if (Time.Now - lastDamageTime < shieldDecayDelay || shield < 30) continue;
            DecreaseShield(shield * (0.015f + 0.035f * Math.Clamp((shield - 30) / 370, 0, 1)));
        }
    }

    /// <summary>Every hit on the player comes through here.</summary>
    public override void TakeDamage(DamageInfo damageInfo) => intake.Take(damageInfo);

    /// <summary>Takes damage from the shield, then from HP. Returns what was lost of both.</summary>
    internal float Lose(int damage, bool isPastShield)
    {
        float hp = currentHp;
        if (isPastShield || !(GetFinalStatClampedValue(CharacterStatType.SHIELD) > 0))
        {
            DecreaseCurrentHp(damage);
            return hp - currentHp;
        }

        RefreshShield();
        float held = shield, overflow = DecreaseShield(damage);
        lastDamageTime = Time.Now;
        if (overflow > 0)
        {
            DecreaseCurrentHp(Maths.Round(overflow));
            return held + (hp - currentHp);
        }

        PlayerHud.ShowDamage(hasShield: true, isHeavy: false);
        return damage;
    }

    internal void PopIcon(string kind) => TextPopUpManager.StartPopUpUIAnimation(HeadPosition, kind);

    // ---- invulnerability ----

    public void ActivateInvulnerabilityForSecond(InvulnerabilityData entry) => Run(intake.StayInvulnerable(entry));

    public void ActivateInvulnerabilityOnHit(float receivedDamage, bool showPopup) =>
        ActivateInvulnerabilityForSecond(new(CalculateInvunerabilityFromDamageAmount(receivedDamage), showPopup, isBossIgnore: true));

    /// <summary>Returns the invulnerability time after a hit, from 0.05 s for 1% of max HP to 0.5 s for 30% or more.</summary>
    public float CalculateInvunerabilityFromDamageAmount(float damage)
    {
        float share = Math.Clamp(damage / MaxHp, 0.01f, 0.3f);
        return 0.05f + 0.45f * Math.Clamp((share - 0.01f) / 0.29f, 0, 1);
    }

    // ---- death and revival ----

    /// <summary>Kills the player but leaves the object in place. The chamber's controller decides whether they are revived.</summary>
    public override void Die(DamageCauseType cause = DamageCauseType.DEFAULT)
    {
        isDie = true;
        regeneration?.Stop();
        shieldDecay?.Stop();
        if (cause is DamageCauseType.ROCK or DamageCauseType.TRAP)
        {
            GameCore.AllTimeProgressionData.TotalTrapDeaths++;
            GameCore.SaveLoadSystem.SaveGame(false);
        }

        GameCore.PlayerData.ResultGameData.PlayerDieCount++;
        StatusVFX?.Die();
        popupDamageNumber.StopLookAtCamera();
        PlayerHud.EndAllStatus();
        ActionManager.OnPlayerDie?.Invoke(cause);
        ActiveOnDead(cause);
        DropStatusEffects();
    }

    void OnEffectRevived()
    {
        currentHp = MaxHp;
        PlayerHud.ShowHp(currentHp, MaxHp, lowHpPercentage);
        ActionManager.OnHpChange?.Invoke(currentHp, MaxHp);
    }

    void OnPlayerRevived()
    {
        if (!Object.ActiveInHierarchy) return;    // A resumed run replays its revivals while the character is inactive.

        isDie = false;
        OnStartFloor();
    }

    // ---- status effects ----

    public override void ApplyStatusEffect(BaseStatusEffectSO effect)
    {
        if (!effect.Stacks && FindStatus(effect) is { } running)
        {
            if (effect.HasExists) return;
            running.ResetStatus(Object);
            PlayerHud.RestartStatus(running.StatusID);
            return;
        }

        var copy = effect.CloneFresh();
        copy.StatusID = Guid.NewGuid().ToString();
        statusEffects.Add(copy);
        PlayerHud.ShowStatus(copy);
    }

    public override void RemoveStatusEffect(BaseStatusEffectSO effect)
    {
        if (FindStatus(effect) is { } running) PlayerHud.EndStatus(running.StatusID);
        base.RemoveStatusEffect(effect);
    }

    /// <summary>Ends curses and slows after a won fight, where time no longer ends them, and removes the look of all buffs and the shield.</summary>
    public void EndTimedEffects()
    {
        foreach (var effect in statusEffects.Where(effect => effect.Duration > 0).ToArray()) RemoveStatusEffect(effect);
        shieldDecay?.Stop();
        PlayerHud.EndAllStatus();
        foreach (var effects in Object.GetInChildren<BaseStatusVFX>()) effects.RemoveAll();
    }

    // Math.Clamp would throw once a curse has pushed the maximum below zero.
    static float Clamp(float value, float max) => MathF.Max(0, MathF.Min(value, max));
}
