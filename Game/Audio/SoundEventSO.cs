namespace Kelvara.Audio;

/// <summary>A sound as designers tune it. What they leave out follows from its name: the file, the bus, and whether it has a place in the world.</summary>
public sealed record SoundEventSO : Asset
{
    const float PitchSpread = 0.06f, MusicFade = 1.5f, LoopFade = 0.3f, ShotFade = 0.08f;

    [Between(0, 2)] public float Volume { get; init; } = 1;
    public bool Loop { get; init; }
    /// <summary>One more ends the oldest: few for what comes many times a second.</summary>
    [Between(1, 16)] public int MostAtOnce { get; init; } = 4;
    /// <summary>Heard from where it is. Without a word effects are, music, ambience and interface are not.</summary>
    public bool? IsPlaced { get; init; }
    /// <summary>In place of the one file of its name. One of them is drawn each time.</summary>
    public IReadOnlyList<string> Files { get; init; } = [];
    public string Parameter { get; init; } = "";
    /// <summary>What plays while the parameter has a value. Silence for a value without a piece.</summary>
    public IReadOnlyDictionary<int, SoundPiece> Pieces { get; init; } = new Dictionary<int, SoundPiece>();

    SoundBus Bus => Id.StartsWith("UI_", StringComparison.Ordinal) ? SoundBus.Ui
        : Id.StartsWith("AMBIENCE_", StringComparison.Ordinal) ? SoundBus.Ambience
        : Id.StartsWith("SFX_", StringComparison.Ordinal) ? SoundBus.Sfx
        : SoundBus.Music;

    public SoundEvent ToEvent() => new()
    {
        Name = Id,
        Bus = Bus,
        Files = Files.Count > 0 ? Files : [$"effects/{Id}.ogg"],
        Loop = Loop,
        IsStreamed = Bus == SoundBus.Music,
        Volume = Volume,
        PitchSpread = Bus == SoundBus.Sfx && !Loop && Pieces.Count == 0 ? PitchSpread : 0,    // no blow sounds twice the same
        IsSpatial = IsPlaced ?? Bus == SoundBus.Sfx,
        MostAtOnce = MostAtOnce,
        FadeOutSeconds = Bus == SoundBus.Music ? MusicFade : Loop || Pieces.Count > 0 ? LoopFade : ShotFade,
        Parameter = Parameter,
        Pieces = Pieces,
    };
}
