using System.Text.Json.Serialization;

namespace Kelvara.Ui;

public readonly record struct CodexItemInfo(string Id, string Name, string Description);

/// <summary>A topic of the codex: its place in the list, and the ids of its texts.</summary>
public sealed record CodexContentSO : Asset
{
    public int Order { get; init; }

    [JsonPropertyName("name")] public string NameKey { get; init; } = "";
    [JsonPropertyName("description")] public string DescriptionKey { get; init; } = "";

    [JsonIgnore] public string Name => LocalizeManager.Get(NameKey);
    [JsonIgnore] public string Description => LocalizeManager.Get(DescriptionKey);
    [JsonIgnore] public CodexItemInfo Information => new(Id, Name, Description);
}
