using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Kelvara.Engine;

/// <summary>Identifies a sound event by a 16-byte hash of its name; all zeros means none. Data files give the event's name.</summary>
[JsonConverter(typeof(NameConverter))]
public readonly record struct EventReference(Guid Id)
{
    public bool IsSet => Id != default;

    public static EventReference Of(string name) => name == "" ? default : new(new Guid(SHA256.HashData(Encoding.UTF8.GetBytes(name)).AsSpan(0, 16)));

    sealed class NameConverter : JsonConverter<EventReference>
    {
        public override EventReference Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => Of(reader.GetString() ?? "");
        public override void Write(Utf8JsonWriter writer, EventReference value, JsonSerializerOptions options) => writer.WriteStringValue(value.Id.ToString());
    }
}

/// <summary>The sound that an event plays for one value of its parameter.</summary>
public sealed record SoundPiece
{
    int last = -1;

    /// <summary>The variations, one of which is picked at random for each playback.</summary>
    public IReadOnlyList<string> Files { get; init; } = [];
    public bool Loop { get; init; }

    /// <summary>Picks a random variation, but never the same one twice in a row.</summary>
    internal string PickFile()
    {
        int leastStep = last >= 0 && Files.Count > 1 ? 1 : 0;
        last = (Math.Max(last, 0) + Effects.Random.Range(leastStep, Files.Count)) % Files.Count;
        return Files[last];
    }
}

/// <summary>The definition of a sound event, as loaded from data files.</summary>
public sealed record SoundEvent
{
    public required string Name { get; init; }
    public SoundBus Bus { get; init; } = SoundBus.Sfx;
    /// <summary>The variations as paths relative to the sounds folder. One is picked at random for each playback.</summary>
    public IReadOnlyList<string> Files { get; init; } = [];
    public bool Loop { get; init; }
    /// <summary>Whether the file is streamed from disk during playback, as music is.</summary>
    public bool IsStreamed { get; init; }
    public float Volume { get; init; } = 1;
    /// <summary>The random pitch variation. 0.1 means up to 10% higher or lower.</summary>
    public float PitchSpread { get; init; }
    /// <summary>Whether the sound is faster and higher when the game is played faster, and stands still with it. Streams keep their speed.</summary>
    public bool FollowsGameSpeed { get; init; }
    /// <summary>Whether the sound is positional. It fades with distance from <see cref="Near"/> and is silent at <see cref="Far"/>.</summary>
    public bool IsSpatial { get; init; }
    public float Near { get; init; } = 8;
    public float Far { get; init; } = 40;
    public float FadeOutSeconds { get; init; } = 0.1f;
    /// <summary>The maximum number of simultaneous instances. Starting another stops the oldest.</summary>
    public int MostAtOnce { get; init; } = 8;
    /// <summary>A start within this many seconds of the last one is left out, because
    /// equal sounds at the same moment are only louder. The nearer place counts.</summary>
    public float LeastGap { get; init; }
    /// <summary>The name of the parameter that selects one of the <see cref="Pieces"/>.</summary>
    public string Parameter { get; init; } = "";
    public IReadOnlyDictionary<int, SoundPiece> Pieces { get; init; } = new Dictionary<int, SoundPiece>();

    [JsonIgnore] public EventReference Reference => EventReference.Of(Name);

    SoundPiece Only => field ??= new() { Files = Files, Loop = Loop };

    internal SoundPiece? PieceAt(float value) => Pieces.Count == 0 ? Only : Pieces.GetValueOrDefault(Maths.Round(value));
}
