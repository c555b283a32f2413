using Kelvara.Core;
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

    public PlayerCharacter? player => CoreGameManager.Instance.Player;
    public bool IsUpgrade => isUpgrade;
    public string GetId => Id;

    protected static CoreGameManager Core => CoreGameManager.Instance;
    protected static PlayerData PlayerData => Core.PlayerData;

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
        if (manager.time <= timeStamp) return true;
        ResetCooldown();
        return false;
    }

    public void ResetCooldown() => timeStamp = manager.time + cooldown;

    // ---- what many fates do ----

    /// <summary>A copy of this fate's effect out of the run's pool, placed but still switched off. Null outside a run.</summary>
    protected SceneObject? TakeEffect(Vector3 at)
    {
        if (EffectObject == null || EffectTemplates.RunPool is not { } pool) return null;
        var effect = Tools.UseObjectPooling(pool, EffectObject)!;
        effect.Position = at;
        return effect;
    }
}
