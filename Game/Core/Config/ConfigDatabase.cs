using Kelvara.Gods;
using Kelvara.Items;

namespace Kelvara.Core;

/// <summary>All configs of one type, sorted by id. They are shared and must not be modified.</summary>
public abstract class ConfigDatabase<T>(IEnumerable<T> configs, string noun) where T : Asset
{
    readonly List<T> configs = [.. configs.OrderBy(c => c.Id, StringComparer.Ordinal)];

    public List<T> GetAll() => [.. configs];

    /// <summary>Returns the config at an index, or logs an error and returns null if it is out of range.</summary>
    public virtual T? GetByIndex(int index)
    {
        if (index >= 0 && index < configs.Count) return configs[index];
        Log.Error($"Cannot find {noun} with index: {index}");
        return null;
    }

    /// <summary>Returns null without logging for an unknown id, which a leaderboard row from a newer game version may contain.</summary>
    public T? FindById(string? id) => configs.FirstOrDefault(config => config.Id == id);

    /// <summary>Logs an error and returns null for an unknown id. It does not throw, because ids also come from saves and the network.</summary>
    public virtual T? GetById(string id)
    {
        foreach (var config in configs)
        {
            if (config.Id == id) return config;
        }

        Log.Error($"Cannot find {noun} with id: {id}");
        return null;
    }
}

/// <summary>The player characters, each completed with every stat of the game,
/// since a modifier for a missing stat would be silently dropped.</summary>
public sealed class CharacterConfigDatabase(Assets assets, GameConfigSO game) : ConfigDatabase<PlayerCharacterConfigSO>(
    assets.All<PlayerCharacterConfigSO>().Select(c => c with { CharacterStats = game.CompleteStats(c.Stats) }), "character");

public sealed class GodsTrailsConfigDatabase(Assets assets) : ConfigDatabase<GodsTrailsSO>(assets.All<GodsTrailsSO>(), "god's trails");

public sealed class ItemConfigDatabase(Assets assets)
    : ConfigDatabase<ItemConfigSO>(assets.All<ItemConfigSO>().Where(item => item.IsAvailable), "item")
{
    public ItemConfigSO GetRandomItem() => World.Current.Random.Pick(GetAll());
}

public sealed class WeaponConfigDatabase(Assets assets) : ConfigDatabase<WeaponConfigSO>(assets.All<WeaponConfigSO>(), "weapon");
public sealed class WeaponAugmentConfigDatabase(Assets assets) : ConfigDatabase<WeaponAugmentSO>(assets.All<WeaponAugmentSO>(), "weapon augment");

/// <summary>The permanent upgrades. Lookups by id or index through the Get methods return copies.</summary>
public sealed class PermaStatItemDatabase(Assets assets) : ConfigDatabase<PermaStatItemSO>(assets.All<PermaStatItemSO>(), "perma stat")
{
    public override PermaStatItemSO? GetByIndex(int index) => base.GetByIndex(index) is { } found ? found with { } : null;
    public override PermaStatItemSO? GetById(string id) => base.GetById(id) is { } found ? found with { } : null;
}
