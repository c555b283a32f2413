using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Kelvara.Engine;

/// <summary>Names a sound event by 16 bytes; all zero names none. In data it is written as the event's name.</summary>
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

/// <summary>What plays while the event's parameter has a value.</summary>
public sealed record SoundPiece
{
    /// <summary>One of them is drawn each time.</summary>
    public IReadOnlyList<string> Files { get; init; } = [];
    public bool Loop { get; init; }
}

/// <summary>A sound as designers describe it.</summary>
public sealed record SoundEvent
{
    public required string Name { get; init; }
    public SoundBus Bus { get; init; } = SoundBus.Sfx;
    /// <summary>Paths below the folder of sounds. One of them is drawn each time.</summary>
    public IReadOnlyList<string> Files { get; init; } = [];
    public bool Loop { get; init; }
    /// <summary>Read from disk while it plays, as music is.</summary>
    public bool IsStreamed { get; init; }
    public float Volume { get; init; } = 1;
    /// <summary>0.1: up to a tenth higher or lower.</summary>
    public float PitchSpread { get; init; }
    /// <summary>It has a place in the world: softer from Near on, silent at Far.</summary>
    public bool IsSpatial { get; init; }
    public float Near { get; init; } = 8;
    public float Far { get; init; } = 40;
    public float FadeOutSeconds { get; init; } = 0.1f;
    /// <summary>One more ends the oldest.</summary>
    public int MostAtOnce { get; init; } = 8;
    /// <summary>The parameter that chooses among the pieces.</summary>
    public string Parameter { get; init; } = "";
    public IReadOnlyDictionary<int, SoundPiece> Pieces { get; init; } = new Dictionary<int, SoundPiece>();

    [JsonIgnore] public EventReference Reference => EventReference.Of(Name);

    SoundPiece Only => field ??= new() { Files = Files, Loop = Loop };

    internal SoundPiece? PieceAt(float value) => Pieces.Count == 0 ? Only : Pieces.GetValueOrDefault(Maths.Round(value));
}
