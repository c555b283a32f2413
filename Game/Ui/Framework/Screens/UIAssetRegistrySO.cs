namespace Kelvara.Ui;

/// <summary>One screen that can be built on demand. A higher order lies on top.</summary>
public sealed record UIEntry(UIKey Key, int SortOrder, Func<UIBehaviourCanvasGroup> Template, UIPreloadGroup PreloadGroup = UIPreloadGroup.None);

/// <summary>The catalogue of screens. The first entry of a key counts.</summary>
public sealed class UIAssetRegistrySO(params UIEntry[] entries)
{
    readonly Dictionary<UIKey, UIEntry> cache = Index(entries);

    public IReadOnlyList<UIEntry> GetAllEntries() => entries;
    public UIEntry? GetReference(UIKey key) => cache.GetValueOrDefault(key);

    static Dictionary<UIKey, UIEntry> Index(UIEntry[] entries)
    {
        var byKey = new Dictionary<UIKey, UIEntry>();
        foreach (var entry in entries) if (entry.Key != UIKey.None) byKey.TryAdd(entry.Key, entry);
        return byKey;
    }
}

/// <summary>The screens that a scene gives up when it is left.</summary>
public sealed record UICleanupConfigSO : Asset
{
    public IReadOnlyList<UIKey> KeysToRelease { get; init; } = [];
}
