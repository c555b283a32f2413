using System.Diagnostics.CodeAnalysis;
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Gods;

/// <summary>The base class of a fate that the player has chosen. It reacts to the events of the fate hook interfaces that it implements. Stats change
/// on two layers: the run's player data ("main") and the current chamber's character. Stable changes are stat modifiers; unstable ones are bonuses
/// that come and go. The fate records its own share of each, so that it can remove exactly that.</summary>
public abstract class FateAbility
{
    public const string HEALING_HERB_ITEM_ID = "T1001";

    public FateManager manager = null!;    // set when the fate is registered
    protected Dictionary<CharacterStatType, float> statMainCache = [], statCharacterCache = [];    // The sums of the stable and unstable shares.
    protected Dictionary<CharacterStatType, float> stableMainStatCache = [], unstableMainStatCache = [];
    protected Dictionary<CharacterStatType, float> stableCharacterStatCache = [], unstableCharacterStatCache = [];

    public string Id = "";
    public bool isUpgrade;

    /// <summary>The template of the fate's visual effect, or null if it has none.</summary>
    public ObjectTemplate? EffectObject;

    protected float timeStamp, cooldown;    // Measured in FateManager.time.

    public PlayerCharacter? player => GameCore.Player;
    public bool IsUpgrade => isUpgrade;
    public string GetId => Id;

    protected static PlayerData PlayerData => GameCore.PlayerData;

    // ---- lifecycle ----

    /// <summary>Called once, when the fate is first chosen.</summary>
    public virtual void AbilityStart()
    {
        string godId = Id[..3];
        var god = manager.GetGodsTrailsData.FirstOrDefault(g => g.GodId == godId);
        EffectObject = god?.FateVFX.FirstOrDefault(effect => effect.Id == Id)?.VFXPrefab;
    }

    /// <summary>Called when the character has been rebuilt from the run's player data, for a chamber or after a revival.</summary>
    public virtual void OnInitCharacter()
    {
        statCharacterCache = new(statMainCache);
        stableCharacterStatCache = new(stableMainStatCache);
        unstableCharacterStatCache = new(unstableMainStatCache);
    }

    public virtual void FateRegistry(FateManager fateManager)
    {
        manager = fateManager;
        fateManager.Register(this);
    }

    /// <summary>Called when the fate is chosen a second time.</summary>
    public virtual void Upgrade() => isUpgrade = true;

    /// <summary>Returns the state that a save must keep besides the choice itself, or null if there is none.</summary>
    public virtual Dictionary<CharacterStatType, float>? GetStatForSave() => null;

    public virtual void SetStatForSave(Dictionary<CharacterStatType, float> stat)
    {
        foreach (var (type, value) in stat)
        {
            CacheStat(type, manager.AddMainStat(type, value, isStable: false, isMod: false), isMain: true, isStable: false);
            CacheStat(type, manager.AddCharacterStat(type, value, isStable: false, isMod: false), isMain: false, isStable: false);
        }
    }

    // ---- stats ----

    /// <summary>Replaces this fate's share of a stat.</summary>
    public virtual void SetStat(CharacterStatType type, float value, bool isMain, bool isStable)
    {
        RemoveStat(type, isStable, isMain);
        AddStat(type, value, isMain, isStable);
    }

    /// <summary>Adds to this fate's share of a stat.</summary>
    public virtual void AddStat(CharacterStatType type, float value, bool isMain, bool isStable)
    {
        if (value != 0) UpdateStatToPlayer(type, value, isMain, isStable);
    }

    public virtual void RemoveStat(CharacterStatType type, bool isStable, bool isMain)
    {
        if (isMain) RemoveCachedStat(type, isMain: true, isStable);
        RemoveCachedStat(type, isMain: false, isStable);
    }

    /// <summary>Adds to a stat of the character and, if <paramref name="isMain"/> is set, of the run as well.</summary>
    public virtual void UpdateStatToPlayer(CharacterStatType type, float val, bool isMain, bool isStable)
    {
        if (isMain) CacheStat(type, manager.AddMainStat(type, val, isStable, isMod: true), isMain: true, isStable);
        CacheStat(type, manager.AddCharacterStat(type, val, isStable, isMod: true), isMain: false, isStable);
    }

    public void RemoveCachedStat(CharacterStatType type, bool isMain, bool isStable)
    {
        if (!GetStatCache(isMain, isStable).Remove(type, out float share)) return;
        if (isMain) manager.AddMainStat(type, -share, isStable, isMod: false);
        else manager.AddCharacterStat(type, -share, isStable, isMod: false);
        RemoveFromCombinedCache(isMain ? statMainCache : statCharacterCache, type, share);
    }

    public void CacheStat(CharacterStatType type, float value, bool isMain, bool isStable)
    {
        if (value == 0) return;
        AddToCache(GetStatCache(isMain, isStable), type, value);
        AddToCache(isMain ? statMainCache : statCharacterCache, type, value);
    }

    public Dictionary<CharacterStatType, float> GetStatCache(bool isMain, bool isStable) => (isMain, isStable) switch
    {
        (true, true) => stableMainStatCache,
        (true, false) => unstableMainStatCache,
        (false, true) => stableCharacterStatCache,
        (false, false) => unstableCharacterStatCache,
    };

    public static void AddToCache(Dictionary<CharacterStatType, float> cache, CharacterStatType type, float value) =>
        cache[type] = cache.GetValueOrDefault(type) + value;

    public static void RemoveFromCombinedCache(Dictionary<CharacterStatType, float> cache, CharacterStatType type, float value)
    {
        if (!cache.TryGetValue(type, out float sum)) return;
        float rest = sum - value;
        bool isNothing = MathF.Abs(rest) <= 1e-6f * MathF.Max(MathF.Abs(sum), MathF.Abs(value));
        if (isNothing) cache.Remove(type);
        else cache[type] = rest;
    }

    // ---- cooldown, which does not advance between fights ----

    /// <summary>Returns true while the fate is on cooldown. Otherwise it starts the cooldown and returns false.</summary>
    public bool IsCooldown()
    {
        if (!IsReady) return true;
        ResetCooldown();
        return false;
    }

    protected bool IsReady => manager.time > timeStamp;

    public void ResetCooldown() => timeStamp = manager.time + cooldown;

    // ---- helpers for fates ----

    protected static Rng Random => World.Current.Random;
    protected static EnemySpawner? Spawner => GameCore.CurrentEnemySpawner;

    /// <summary>True if the fate has an effect and a run is active. Fates that deal damage through their effect need both.</summary>
    protected bool CanShow => EffectObject != null && EffectTemplates.RunPool != null;

    /// <summary>Returns the current value of a player stat, or 0 without a player.</summary>
    protected float Stat(CharacterStatType type) => player?.GetFinalStatValue(type) ?? 0;

    /// <summary>Returns whether a change on this layer is handled now: run stats between fights, character stats during them.</summary>
    protected static bool IsActiveStatLayer(bool isMainStat) => GameCore.CurrentGameController is { IsInGameplay: true } != isMainStat;

    protected static bool IsLiving([NotNullWhen(true)] EnemyCharacter? enemy) => enemy.Alive() is { isDie: false };

    protected static bool IsBoss(EnemyCharacter enemy) => enemy.GetEnemyType() is EnemyType.BOSS or EnemyType.MINIBOSS;

    protected void Hit(EnemyCharacter? enemy, float damage)
    {
        if (IsLiving(enemy)) enemy.TakeDamage(new(player, damage));
    }

    /// <summary>Deals fixed damage to the player that only immunity prevents. It can kill.</summary>
    protected void HurtPlayer(float damage) => player?.TakeDamage(new(player, damage, isEvadable: false, isBlockable: false,
        isIgnoreInvulnerability: true, isGiveInvulnerability: false, isFixedDamageValue: true, isIgnoreNulltifier: true));

    /// <summary>Returns an inactive pooled copy of this fate's effect, or of another one, at a position. Returns null outside a run.</summary>
    protected SceneObject? TakeEffect(Vector3 at, ObjectTemplate? other = null)
    {
        if (BaseGodManager.Take(other ?? EffectObject) is not { } effect) return null;
        effect.Position = at;
        return effect;
    }

    protected SceneObject? ShowEffect(Vector3 at, string? cue = null)
    {
        if (TakeEffect(at) is not { } effect) return null;
        effect.Active = true;
        Cue(cue, effect);
        return effect;
    }

    /// <summary>Shows the fate's effect on the player. An effect with a <see cref="SnapTarget"/> follows them.</summary>
    protected SceneObject? ShowOnPlayer(string? cue = null, Vector3 offset = default)
    {
        if (player is not { } target || TakeEffect(target.Object.Position + offset) is not { } effect) return null;
        effect.Get<SnapTarget>()?.SetUp(target.Object, offset);
        effect.Active = true;
        Cue(cue, effect);
        return effect;
    }

    /// <summary>Shows an effect at a position that damages every enemy it touches.</summary>
    protected SceneObject? Strike(Vector3 at, float damage, float size, string? cue = null, float startDelay = 0, float duration = 0.2f,
        BaseStatusEffectSO? status = null, float knockBack = 0, ObjectTemplate? other = null)
    {
        if (TakeEffect(at, other) is not { } effect) return null;
        effect.Require<EffectDamage>().StartDamage(player, damage, startDelay, duration, size, status, knockBack);
        Cue(cue, effect);
        return effect;
    }

    protected SceneObject? StrikeAroundPlayer(float damage, float size, string? cue = null,
        BaseStatusEffectSO? status = null, float knockBack = 0, float startDelay = 0) =>
        player is { } centre ? Strike(centre.Object.Position, damage, size, cue, startDelay, status: status, knockBack: knockBack) : null;

    /// <summary>Sends the fate's effect from the player to an enemy as a missile. It deals no damage itself.</summary>
    protected SceneObject? SendMissile(EnemyCharacter enemy, int side, float height, string cue)
    {
        if (player is not { } from || TakeEffect(from.Object.Position) is not { } missile) return null;
        var flight = missile.Require<MissileMovement>();
        flight.Init(from.Object, enemy.Object, new(Effects.Random.Range(-side, side), height, 0), new(0, 3.2f, 0), FlightSeconds);
        missile.Active = true;
        flight.StartMovement();
        Cue(cue, missile);
        return missile;
    }

    protected const float FlightSeconds = 0.5f;

    protected static void Cue(string? cue, SceneObject where)
    {
        if (cue != null) GodTrailsManager.OnGodFateString?.Invoke(cue, where);
    }

    protected static BaseStatusEffectSO? Status(FateEffectType type, float seconds)
    {
        if (FateManager.GetEffectSOInstance(type) is not { } effect) return null;
        effect.Duration = seconds;
        return effect;
    }
}
