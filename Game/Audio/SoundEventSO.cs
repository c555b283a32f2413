namespace Kelvara.Audio;

/// <summary>The definition of a sound event in Content/sounds. Its bus, default file and default spatial setting are derived from its id.</summary>
public sealed record SoundEventSO : Asset
{
    const float PitchSpread = 0.06f, MusicFade = 1.5f, LoopFade = 0.3f, ShotFade = 0.08f;

    [Between(0, 2)] public float Volume { get; init; } = 1;
    public bool Loop { get; init; }
    /// <summary>The maximum number of simultaneous instances. One more stops the oldest. Keep it low for frequent sounds.</summary>
    [Between(1, 16)] public int MostAtOnce { get; init; } = 4;
    /// <summary>Whether the sound is positional. By default effects are, and music, ambience and UI sounds are not.</summary>
    public bool? IsPlaced { get; init; }
    /// <summary>Files that replace the default file. One is picked at random each time.</summary>
    /// <summary>Seconds between two starts of this effect, if it is neither a loop nor a character's state. More of them would only be louder.</summary>
    [Between(0, 1)] public float LeastGap { get; init; } = 0.06f;
    public IReadOnlyList<string> Files { get; init; } = [];
    public string Parameter { get; init; } = "";
    /// <summary>The piece to play for each value of the parameter. A value without a piece is silent.</summary>
    public IReadOnlyDictionary<int, SoundPiece> Pieces { get; init; } = new Dictionary<int, SoundPiece>();

    SoundBus Bus => Id.StartsWith("UI_", StringComparison.Ordinal) ? SoundBus.Ui
        : Id.StartsWith("AMBIENCE_", StringComparison.Ordinal) ? SoundBus.Ambience
        : Id.StartsWith("SFX_", StringComparison.Ordinal) ? SoundBus.Sfx
        : SoundBus.Music;

    bool IsShot => Bus == SoundBus.Sfx && !Loop && Pieces.Count == 0;

    public SoundEvent ToEvent() => new()
    {
        Name = Id,
        Bus = Bus,
        Files = Files.Count > 0 ? Files : [$"effects/{Id}.ogg"],
        Loop = Loop,
        IsStreamed = Bus == SoundBus.Music,
        Volume = Volume,
        PitchSpread = IsShot ? PitchSpread : 0,    // varies the pitch of repeated effects
        LeastGap = IsShot ? LeastGap : 0,
        IsSpatial = IsPlaced ?? Bus == SoundBus.Sfx,
        MostAtOnce = MostAtOnce,
        FadeOutSeconds = Bus == SoundBus.Music ? MusicFade : Loop || Pieces.Count > 0 ? LoopFade : ShotFade,
        Parameter = Parameter,
        Pieces = Pieces,
    };
}
