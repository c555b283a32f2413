namespace Kelvara.Audio;

/// <summary>The definition of a sound event in Content/sounds. Its bus, default file and default spatial setting are derived from its id.</summary>
public sealed record SoundEventSO : Asset
{
    /// <summary>Leaves room for the many effects of a crowd, which add up.</summary>
    const float EffectVolume = 0.75f;

    const float PitchSpread = 0.06f, MusicFade = 1.5f, LoopFade = 0.3f, ShotFade = 0.08f;

    [Between(0, 2)] public float Volume { get; init; } = 1;
    public bool Loop { get; init; }
    /// <summary>The maximum number of simultaneous instances. One more stops the oldest. Keep it low for frequent sounds.</summary>
    [Between(1, 16)] public int MostAtOnce { get; init; } = 4;
    /// <summary>Seconds between two starts of this effect, if it is neither a loop nor a character's state. More of them would only be louder.</summary>
    [Between(0, 1)] public float LeastGap { get; init; } = 0.06f;
    /// <summary>For a sound that begins with a warning and ends with the blow, so that both also meet when the game is played faster.</summary>
    public bool FollowsGameSpeed { get; init; }
    /// <summary>Whether the sound is positional. By default effects are, and music, ambience and UI sounds are not.</summary>
    public bool? IsPlaced { get; init; }
    /// <summary>How many versions of the default file there are: ID.ogg, ID_2.ogg and so on. One is picked at random each time.</summary>
    [Between(1, 9)] public int Takes { get; init; } = 1;
    /// <summary>Files that replace the default file. One is picked at random each time.</summary>
    public IReadOnlyList<string> Files { get; init; } = [];
    public string Parameter { get; init; } = "";
    /// <summary>The piece to play for each value of the parameter. A value without a piece is silent.</summary>
    public IReadOnlyDictionary<int, SoundPiece> Pieces { get; init; } = new Dictionary<int, SoundPiece>();

    bool IsShot => Bus == SoundBus.Sfx && !Loop && Pieces.Count == 0;

    SoundBus Bus => Id.StartsWith("UI_", StringComparison.Ordinal) ? SoundBus.Ui
        : Id.StartsWith("AMBIENCE_", StringComparison.Ordinal) ? SoundBus.Ambience
        : Id.StartsWith("SFX_", StringComparison.Ordinal) ? SoundBus.Sfx
        : SoundBus.Music;

    public SoundEvent ToEvent() => new()
    {
        Name = Id,
        Bus = Bus,
        Files = Files.Count > 0 ? Files : [.. Enumerable.Range(1, Takes).Select(take => take == 1 ? $"effects/{Id}.ogg" : $"effects/{Id}_{take}.ogg")],
        Loop = Loop,
        IsStreamed = Bus == SoundBus.Music,
        Volume = Bus == SoundBus.Sfx ? Volume * EffectVolume : Volume,
        PitchSpread = IsShot ? PitchSpread : 0,    // varies the pitch of repeated effects
        LeastGap = IsShot ? LeastGap : 0,
        FollowsGameSpeed = FollowsGameSpeed,
        IsSpatial = IsPlaced ?? Bus == SoundBus.Sfx,
        MostAtOnce = MostAtOnce,
        FadeOutSeconds = Bus == SoundBus.Music ? MusicFade : Loop || Pieces.Count > 0 ? LoopFade : ShotFade,
        Parameter = Parameter,
        Pieces = Pieces,
    };
}
