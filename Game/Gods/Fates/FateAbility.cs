using System.Diagnostics.CodeAnalysis;
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Gods;

/// <summary>A fate that the player has chosen. It answers to all that its class implements of the fate hooks.
/// Stats change on two layers: the run ("main"), and the character of this chamber. Stable ones are modifiers, unstable ones bonuses that come and go.
/// The fate remembers its own share of each, so that it can take back exactly that.</summary>
public abstract class FateAbility
{
    public const string HEALING_HERB_ITEM_ID = "T1001";

    public FateManager manager = null!;    // set when the fate is registered
    protected Dictionary<CharacterStatType, float> statMainCache = [], statCharacterCache = [];    // stable and unstable together
    protected Dictionary<CharacterStatType, float> stableMainStatCache = [], unstableMainStatCache = [];
    protected Dictionary<CharacterStatType, float> stableCharacterStatCache = [], unstableCharacterStatCache = [];

    public string Id = "";
    public bool isUpgrade;

    /// <summary>What the fate shows in the chamber, if anything.</summary>
    public ObjectTemplate? EffectObject;

    protected float timeStamp, cooldown;    // in fate time

    public PlayerCharacter? player => GameCore.Player;
    public bool IsUpgrade => isUpgrade;
    public string GetId => Id;

    protected static PlayerData PlayerData => GameCore.PlayerData;

    // ---- the life of a fate ----

    /// <summary>Once, when the fate is chosen for the first time.</summary>
    public virtual void AbilityStart()
    {
        string godId = Id[..3];
        var god = manager.GetGodsTrailsData.FirstOrDefault(g => g.GodId == godId);
        EffectObject = god?.FateVFX.FirstOrDefault(effect => effect.Id == Id)?.VFXPrefab;
    }

    /// <summary>The character was built anew from the run's player, for a chamber or after a revival.</summary>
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

    /// <summary>Chosen a second time.</summary>
    public virtual void Upgrade() => isUpgrade = true;

    /// <summary>What a saved run must remember beyond the choice; null: nothing.</summary>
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

    /// <summary>A change of the run is one of the present character as well.</summary>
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
        if (isNothing) cache.Remove(type); else cache[type] = rest;
    }

    // ---- cooldown: stands still between fights ----

    /// <summary>A fate that is ready starts to cool down with this very question.</summary>
    public bool IsCooldown()
    {
        if (!IsReady) return true;
        ResetCooldown();
        return false;
    }

    protected bool IsReady => manager.time > timeStamp;

    public void ResetCooldown() => timeStamp = manager.time + cooldown;

    // ---- what many fates do ----

    protected static Rng Random => World.Current.Random;
    protected static EnemySpawner? Spawner => GameCore.CurrentEnemySpawner;

    /// <summary>The effects of fates need the run scene, and their hits need the effects.</summary>
    protected bool CanShow => EffectObject != null && EffectTemplates.RunPool != null;

    /// <summary>The player's stat at this moment.</summary>
    protected float Stat(CharacterStatType type) => player?.GetFinalStatValue(type) ?? 0;

    /// <summary>Run stats are worked out between fights, those of the character in them.</summary>
    protected static bool IsCounted(bool isMainStat) => GameCore.CurrentGameController is { IsInGameplay: true } != isMainStat;

    protected static bool IsLiving([NotNullWhen(true)] EnemyCharacter? enemy) => enemy.Alive() is { isDie: false };

    protected static bool IsBoss(EnemyCharacter enemy) => enemy.GetEnemyType() is EnemyType.BOSS or EnemyType.MINIBOSS;

    protected void Hit(EnemyCharacter? enemy, float damage)
    {
        if (IsLiving(enemy)) enemy.TakeDamage(new(player, damage));
    }

    /// <summary>Straight off the player's HP: nothing but immunity stops it, and it can kill.</summary>
    protected void HurtPlayer(float damage) => player?.TakeDamage(new(player, damage, isEvadable: false, isBlockable: false,
        isIgnoreInvulnerability: true, isGiveInvulnerability: false, isFixedDamageValue: true, isIgnoreNulltifier: true));

    /// <summary>A copy of this fate's effect, or of another one, placed but still switched off. Null outside a run.</summary>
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

    /// <summary>Shows the effect on the player. It stays there when it has what it takes to follow.</summary>
    protected SceneObject? ShowOnPlayer(string? cue = null, Vector3 offset = default)
    {
        if (player is not { } target || TakeEffect(target.Object.Position + offset) is not { } effect) return null;
        effect.Get<SnapTarget>()?.SetUp(target.Object, offset);
        effect.Active = true;
        Cue(cue, effect);
        return effect;
    }

    /// <summary>The effect hurts every enemy that it touches.</summary>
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

    /// <summary>The effect flies from the player to the enemy.</summary>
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
