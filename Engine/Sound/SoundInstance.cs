namespace Kelvara.Engine;

public enum PlaybackState { Playing, Sustaining, Stopped, Starting, Stopping }

/// <summary>One controllable playback of a sound event. All changes made in a frame
/// take effect together. Calling methods on a finished instance is harmless.</summary>
public sealed class SoundInstance
{
    /// <summary>The lowest volume for a fade. It is above 0 because the mixer ends a voice that fades to 0.</summary>
    const float Quietest = 0.001f;

    readonly SoundSystem? system;
    Dictionary<string, float>? parameters;
    SoundPiece? piece;
    SceneObject? carrier;
    Vector3 place;
    int voice;
    float seconds, left, near, far;
    bool isReleased, isMoved;

    /// <summary>Creates a silent instance for an unset or unknown event.</summary>
    public SoundInstance() => State = PlaybackState.Stopped;

    internal SoundInstance(SoundSystem system, SoundEvent what) : this()
    {
        this.system = system;
        Event = what;
        near = what.Near;
        far = what.Far;
    }

    /// <summary>The sound event, or null if it was unset or unknown.</summary>
    public SoundEvent? Event { get; private set; }
    public PlaybackState State { get; private set; }
    /// <summary>True while the instance can be used, which is until it has been both released and stopped.</summary>
    public bool IsValid => Event != null && !(isReleased && State == PlaybackState.Stopped);
    public bool IsPaused { get; private set; }
    /// <summary>The multiplier on the event's volume. During a fade it is the target value.</summary>
    public float Volume { get; private set; } = 1;

    /// <summary>True if no caller has a reference to this instance, so the sound system can pool it when it ends.</summary>
    internal bool IsReusable { get; set; }
    internal double StartedAt { get; private set; }

    internal SoundInstance Reuse(SoundEvent what)
    {
        Event = what;
        near = what.Near;
        far = what.Far;
        isReleased = false;
        return this;
    }

    /// <summary>Starts playback from the beginning. An unreleased instance can be started again after it has ended.</summary>
    public void Start()
    {
        if (!IsValid || system!.IsAlreadyHeard(Event!, Position)) return;
        EndVoice(0);
        State = PlaybackState.Starting;
        StartedAt = system.Now;
        piece = null;
        system.Play(this);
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

    /// <summary>Marks the instance to become invalid once it has stopped. It can be used until then.</summary>
    public void Release() => isReleased = true;

    public void Pause(bool on)
    {
        if (!IsValid || IsPaused == on) return;
        IsPaused = on;
        if (voice != 0) system!.Mixer.Pause(voice, on);
    }

    /// <summary>Fades the volume of this instance only. It keeps playing even when faded to 0.</summary>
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
    /// <summary>The object that the sound follows, or null.</summary>
    public SceneObject? Carrier => carrier.Alive();
    /// <summary>Makes the sound follow an object. If that is destroyed, the sound stays at its last position.</summary>
    public void AttachTo(SceneObject o)
    {
        place = o.Position;
        carrier = o;
        isMoved = true;
    }
    public void SetMinDistance(float distance) => near = distance;
    public void SetMaxDistance(float distance) => far = distance;

    /// <summary>Updates the instance. It is called once per frame, after the game code has run.</summary>
    internal void Step(float dt)
    {
        if (State == PlaybackState.Stopped) return;
        Follow();
        if (State != PlaybackState.Stopping) ChoosePiece();
        if (IsPaused || system!.IsHeld(Event!.Bus) || piece is { Loop: true } && State != PlaybackState.Stopping) return;
        left -= Event.FollowsGameSpeed ? dt * system.GameSpeed : dt;
        if (left > 0) return;
        EndVoice(0);
        State = PlaybackState.Stopped;
    }

    void Follow()
    {
        carrier = carrier.Alive();
        if (carrier != null)
        {
            isMoved |= carrier.Position != place;
            place = carrier.Position;
        }
        if (!isMoved || voice == 0) return;
        system!.Mixer.Place(voice, place);
        isMoved = false;
    }

    /// <summary>Starts the piece that the parameter selects, if it differs from the one that is playing.</summary>
    void ChoosePiece()
    {
        var wanted = Event!.PieceAt(GetParameter(Event.Parameter));
        if (State != PlaybackState.Starting && (wanted == piece || Event.Pieces.Count == 0)) return;
        // A looping piece is faded out, while a one-shot plays to its end.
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
