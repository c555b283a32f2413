using System.Reflection;
using Kelvara.Combat;
using Kelvara.Enemies;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Online;
using Kelvara.Persistence;
using Kelvara.Player;
using Kelvara.Ui;
using Kelvara.Weapons;

namespace Kelvara.Core;

/// <summary>The global event bus that connects the run, player, weapons, enemies, items, gods and screens. It outlives every scene, so subscribe and
/// unsubscribe in paired callbacks.</summary>
public static class ActionManager
{
    /// <summary>A listener returns true to block a hit on the player.</summary>
    public delegate bool OnIgnoreDamage();

    public static Action<PlayerCharacter>? OnPlayerStartInitialize;
    public static Action<PlayerCharacter>? OnPlayerFinishInitialize;
    public static Action<PlayerCharacter>? OnPlayerTakeDamageToDead;    // death is prevented, HP stays at 1
    public static Action<PlayerController>? OnPlayerDashPerform;
    public static Action<PlayerController>? OnPlayerDashComplete;
    public static Action<DashDamageInfo>? OnCalculateDashDamage;    // listeners may change the hit
    public static Action<PlayerController>? OnPlayerStartMoving;
    public static Action<PlayerController>? OnPlayerStandStill;
    public static Action<PlayerCharacter>? OnPlayerSpawnedInScene;
    public static Action<PlayerCharacter>? OnPlayerEscape;
    public static Action? OnPlayerSpectralWardenDanceStart;
    public static Action? OnPlayerSpectralWardenDanceFinish;
    public static Action? OnPerformDashButton;
    public static Action? OnPerformSkillButton;
    public static Action? OnUseGodTrail;
    public static Action? OnEchoGodTrail;
    public static Action<GodType>? OnGodSelection;
    public static Action<string>? OnFateSelection;    // fate id
    public static Action<string>? OnFateSelected;    // fate id, applied
    public static Action<ItemConfigSO>? OnItemSelection;
    public static Action? OnPauseButtonClick;
    public static Action<bool>? OnPause;    // true: paused
    public static Action? OnTickUpdate;
    public static Action<bool>? OnToggleHDR;    // new setting
    public static Action<UISceneLoading.LoadingType, bool>? OnSceneTransition;    // transition style; true to show it, false to hide it
    public static Action? OnComicPlay;
    public static Action? OnComicStop;
    public static Action? OnExitGameplay;
    public static Action? OnStartGameController;
    public static Action? OnEndGameController;
    public static Action? OnStartChamber;
    public static Action? OnEndChamber;
    public static Action<IChamberController.ChamberEndData>? OnEndChamberWithData;
    public static Action<CharacterStatType>? OnPlayerDataStatChange;
    public static Action<CharacterStatType>? OnPlayerCharacterStatChange;
    public static Action<CharacterStatType>? OnWeaponStatChange;
    public static Action<IBulletHitArg>? OnBulletHit;
    public static Action<IAttackAugment>? OnAttackAugment;
    public static Action<string, SceneObject>? OnAttackAugmentString;    // cue name, where it happens
    public static Action<IAttackable>? OnAttack;
    public static Action<DamageInfo, PlayerCharacter>? OnPlayerBeforeTakeDamage;    // a copy of the hit
    public static Action<DamageInfo, PlayerCharacter>? OnPlayerAfterTakeDamage;    // carries the damage dealt
    public static Action<DamageInfo, PlayerCharacter>? OnPlayerEvasion;
    public static Action? OnAttackDamage;
    public static Action? OnShieldBreaking;
    public static Action<EnemyCharacterConfigSO, Vector3, float>? OnPreEnemySpawning;    // position, seconds until it appears
    public static Action<EnemyPhase>? OnBossChangePhase;
    public static Action<Vector3>? OnEnemySpawning;    // position
    public static Action<EnemyCharacter>? OnEnemySpawned;
    public static Action<DamageInfo, EnemyCharacter>? OnKillEnemy;
    public static Action? OnKillEgg;
    public static Action? OnLifeSteal;
    public static Action<float>? OnReceivedNorseCoin;    // amount
    public static Action<float>? OnCollectedNorseCoin;    // value of the pickup
    public static Action<float>? OnUseNorseCoin;    // amount
    public static Action<float, float>? OnFloorTiming;    // current time, total time
    public static Action<float, float>? OnChamberTimeUpdate;    // current time, total time
    public static Action<float, float>? OnHpChange;    // current HP, maximum HP
    public static Action<float, float>? OnHpDecrease;    // current HP, maximum HP
    public static Action<float>? OnHealing;    // amount
    public static Action<DamageCauseType>? OnPlayerDie;
    public static Action? OnEnemyDie;
    public static Action<BaseItemInteraction>? OnInteractItem;
    public static Action? OnPlayReviveEffect;
    public static Action? OnAfterRevival;
    public static Action<WeaponConfigSO[], WeaponAugmentSO[]>? OnRemoveWeapon;    // the removed weapons and their augments
    public static Action<float>? OnManaChange;    // current mana
    public static Action<float>? OnUpdateMoveDistance;    // squared distance since the last sample
    public static Action<LocalRanking.NewRecordInfo>? OnNewRecord;
    public static Action? OnObjectInterctivonTrigger;
    public static Action<DamageInfo, EnemyCharacter>? OnEnemyBeforeTakeDamage;
    public static Action<DamageInfo, EnemyCharacter>? OnEnemyAfterTakeDamage;
    public static Action<DamageInfo, EnemyCharacter>? OnEnemyCriticalHit;
    public static Action<EnemyCharacter, BaseStatusEffectSO>? OnEnemyStatusEffectApplied;
    public static Action<BaseItemConfigSO, int>? OnBuyItem;    // item, price paid
    public static Action<Button, MultiTargetButton.ButtonState>? OnButtonStateChanged;
    public static Action<BaseTrap, BaseCharacter>? OnTrapDamage;
    public static Action? OnGameServiceSuccess;
    public static Action<string>? OnGameServiceFailed;    // message of the service
    public static Action<PlayerCharacterConfigSO>? OnUnlockPlayerCharacter;
    public static Action<string>? OnUnlockGod;    // god id
    public static Action<string>? OnUnlockWeapon;    // weapon id
    public static Action<AchievementType>? OnUnlockAchievement;
    public static Action<PermaStaItemInfo>? OnUpgradePermaStat;
    public static Action<int>? OnDailyRewardFertilizer;    // amount
    public static OnIgnoreDamage? IgnoreDamage;    // the first true blocks the hit, the others are not asked

    internal static readonly HashSet<string> keptAtQuit =
    [
        nameof(OnCalculateDashDamage), nameof(OnPlayerSpawnedInScene), nameof(OnPlayerEscape),
        nameof(OnPerformDashButton), nameof(OnPerformSkillButton), nameof(OnFateSelected),
        nameof(OnPauseButtonClick), nameof(OnToggleHDR), nameof(OnComicPlay), nameof(OnComicStop),
        nameof(OnPreEnemySpawning), nameof(OnBossChangePhase), nameof(OnCollectedNorseCoin),
        nameof(OnObjectInterctivonTrigger), nameof(OnGameServiceFailed),
    ];

    /// <summary>Removes the handlers of all events except those in keptAtQuit, which may still be needed while the program quits.</summary>
    public static void ClearAllActions()
    {
        foreach (var e in Events())
        {
            if (!keptAtQuit.Contains(e.Name)) e.SetValue(null, null);
        }
    }

    /// <summary>True when a listener blocks the hit.</summary>
    public static bool IsDamageIgnored()
    {
        foreach (var ask in Delegate.EnumerateInvocationList(IgnoreDamage))
        {
            if (ask()) return true;
        }

        return false;
    }

    /// <summary>Removes every handler. Called when the program or a test starts.</summary>
    internal static void Reset()
    {
        foreach (var e in Events()) e.SetValue(null, null);
    }

    internal static IEnumerable<FieldInfo> Events() => typeof(ActionManager).GetFields(BindingFlags.Public | BindingFlags.Static);
}
