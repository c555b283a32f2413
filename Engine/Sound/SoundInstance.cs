namespace Kelvara.Engine;

public enum PlaybackState { Playing, Sustaining, Stopped, Starting, Stopping }

/// <summary>One playing of an event, which can be steered. What it is told in a frame is heard as one.
/// Telling an ended one anything is harmless.</summary>
public sealed class SoundInstance
{
    /// <summary>The mixer ends a voice that fades to 0.</summary>
    const float Quietest = 0.001f;

    readonly SoundSystem? system;
    Dictionary<string, float>? parameters;
    SoundPiece? piece;
    SceneObject? carrier;
    Vector3 place;
    int voice;
    float seconds, left, near, far;
    bool isReleased, isMoved;

    /// <summary>An instance of an unset or unknown event: it does nothing.</summary>
    public SoundInstance() => State = PlaybackState.Stopped;

    internal SoundInstance(SoundSystem system, SoundEvent what) : this()
    {
        this.system = system;
        Event = what;
        near = what.Near;
        far = what.Far;
    }

    /// <summary>Null when there is no such event.</summary>
    public SoundEvent? Event { get; private set; }
    public PlaybackState State { get; private set; }
    /// <summary>It can still be used: not released, or released and not ended yet.</summary>
    public bool IsValid => Event != null && !(isReleased && State == PlaybackState.Stopped);
    public bool IsPaused { get; private set; }
    /// <summary>The share of its event's volume at which it plays, or which it is fading to.</summary>
    public float Volume { get; private set; } = 1;

    /// <summary>Nobody holds or steers this instance, so the system uses it again after its end.</summary>
    internal bool IsReusable { get; set; }

    internal SoundInstance Reuse(SoundEvent what)
    {
        Event = what;
        near = what.Near;
        far = what.Far;
        isReleased = false;
        return this;
    }

    /// <summary>Also again, after it ended.</summary>
    public void Start()
    {
        if (!IsValid) return;
        EndVoice(0);
        State = PlaybackState.Starting;
        piece = null;
        system!.Play(this);
    }

    public void Stop(bool fadeOut = true)
    {
        if (!IsValid || State == PlaybackState.Stopped) return;
        if (fadeOut && State == PlaybackState.Stopping) return;
        float fade = fadeOut && voice != 0 && !IsPaused ? Event!.FadeOutSeconds : 0;
        EndVoice(fade);
        State = fade > 0 ? PlaybackState.Stopping : PlaybackState.Stopped;
        left = fade;
    }

    /// <summary>It goes when it has ended; until then it can be used.</summary>
    public void Release() => isReleased = true;

    public void Pause(bool on)
    {
        if (!IsValid || IsPaused == on) return;
        IsPaused = on;
        if (voice != 0) system!.Mixer.Pause(voice, on);
    }

    /// <summary>Makes this instance softer or louder, apart from the rest of its bus. It keeps playing at any volume.</summary>
    public void FadeTo(float volume, float seconds)
    {
        Volume = Math.Clamp(volume, Quietest, 1);
        if (voice != 0) system!.Mixer.Fade(voice, Event!.Volume * Volume, seconds);
    }

    public void SetParameter(string name, float value) => (parameters ??= [])[name] = value;
    public float GetParameter(string name) => parameters?.GetValueOrDefault(name) ?? 0;

    public void Place(Vector3 at)
    {
        place = at;
        carrier = null;
        isMoved = true;
    }
    public Vector3 Position => carrier.Alive()?.Position ?? place;
    /// <summary>What it follows.</summary>
    public SceneObject? Carrier => carrier.Alive();
    /// <summary>It follows the object, and stays where that was last.</summary>
    public void AttachTo(SceneObject o)
    {
        place = o.Position;
        carrier = o;
        isMoved = true;
    }
    public void SetMinDistance(float distance) => near = distance;
    public void SetMaxDistance(float distance) => far = distance;

    /// <summary>Once in each frame, after the game has said all it wants.</summary>
    internal void Step(float dt)
    {
        if (State == PlaybackState.Stopped) return;
        Follow();
        if (State != PlaybackState.Stopping) ChoosePiece();
        if (IsPaused || system!.IsHeld(Event!.Bus) || piece is { Loop: true } && State != PlaybackState.Stopping) return;
        left -= dt;
        if (left > 0) return;
        EndVoice(0);
        State = PlaybackState.Stopped;
    }

    void Follow()
    {
        if (carrier.IsAlive()) (place, isMoved) = (carrier.Position, isMoved || carrier.Position != place);
        else carrier = null;
        if (!isMoved || voice == 0) return;
        system!.Mixer.Place(voice, place);
        isMoved = false;
    }

    /// <summary>Begins what the parameter asks for, softly in the place of what played before.</summary>
    void ChoosePiece()
    {
        var wanted = Event!.PieceAt(GetParameter(Event.Parameter));
        if (State != PlaybackState.Starting && (wanted == piece || Event.Pieces.Count == 0)) return;
        // A loop makes room; a blow rings out.
        if (piece is { Loop: false }) voice = 0;
        else EndVoice(State == PlaybackState.Starting ? 0 : 0.05f);
        piece = wanted;
        State = PlaybackState.Playing;
        (voice, seconds) = wanted == null ? (0, 0) : system!.Begin(this, wanted, Event.IsSpatial ? place : null, near, far);
        left = seconds;
        isMoved = false;
        if (Volume < 1) FadeTo(Volume, seconds: 0);
        if (IsPaused && voice != 0) system!.Mixer.Pause(voice, true);
    }

    void EndVoice(float fade)
    {
        if (voice != 0) system!.Mixer.Fade(voice, 0, fade);
        voice = 0;
    }
}
