namespace Kelvara.Ui;

/// <summary>Describes a screen that is built on demand. A higher sort order draws on top.</summary>
public sealed record UIEntry(UIKey Key, int SortOrder, Func<UIBehaviourCanvasGroup> Template, UIPreloadGroup PreloadGroup = UIPreloadGroup.None);

/// <summary>The registry of screens. If a key occurs twice, its first entry is used.</summary>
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

/// <summary>Lists the screens that are released when a scene is left.</summary>
public sealed record UICleanupConfigSO : Asset
{
    public IReadOnlyList<UIKey> KeysToRelease { get; init; } = [];
}
