using Kelvara.Gods;
using Kelvara.Items;

namespace Kelvara.Core;

/// <summary>All definitions of one kind, in the order of their ids. They are shared: never change one.</summary>
public abstract class ConfigDatabase<T>(IEnumerable<T> configs, string noun) where T : Asset
{
    readonly List<T> configs = [.. configs.OrderBy(c => c.Id, StringComparer.Ordinal)];

    public List<T> GetAll() => [.. configs];

    /// <summary>Null, with a line in the log, outside the list.</summary>
    public virtual T? GetByIndex(int index)
    {
        if (index >= 0 && index < configs.Count) return configs[index];
        Log.Error($"Cannot find {noun} with index: {index}");
        return null;
    }

    /// <summary>Null, without a word, for an id that nothing has: a leaderboard row may come from a newer version of the game.</summary>
    public T? FindById(string? id) => configs.FirstOrDefault(config => config.Id == id);

    /// <summary>Null, with a line in the log, for an id that nothing has: ids also come from saves and from the net.</summary>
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

/// <summary>Its characters have every stat of the game: a change to a stat that a character lacks would be lost without a word.</summary>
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

/// <summary>Hands out copies of what it finds.</summary>
public sealed class PermaStatItemDatabase(Assets assets) : ConfigDatabase<PermaStatItemSO>(assets.All<PermaStatItemSO>(), "perma stat")
{
    public override PermaStatItemSO? GetByIndex(int index) => base.GetByIndex(index) is { } found ? found with { } : null;
    public override PermaStatItemSO? GetById(string id) => base.GetById(id) is { } found ? found with { } : null;
}
