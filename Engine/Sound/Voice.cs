namespace Kelvara.Engine;

/// <summary>The parameters for starting a voice.</summary>
readonly record struct VoiceStart(SoundBus Bus, SoundClip? Clip, MusicStream? Stream, float Volume, float Pitch, bool Loop, Vector3? At, float Near, float Far,
    bool FollowsGameSpeed = false);

/// <summary>One sound being played by the mixer on the audio thread.</summary>
sealed class Voice
{
    const float FullScale = 1 / 32768f;

    VoiceStart start;
    Ramp volume;
    Vector3 place;
    double position;
    float left, right;
    bool isPaused, isFresh, isEnding;

    /// <summary>The id of the playing sound, or 0 while the voice is free.</summary>
    public int Number { get; private set; }
    public SoundBus Bus => start.Bus;

    public void Begin(int number, in VoiceStart how)
    {
        Number = number;
        start = how;
        volume = new(how.Volume);
        position = 0;
        isPaused = false;
        isFresh = true;
        isEnding = false;
        place = how.At ?? default;
    }

    public void Fade(float to, float seconds)
    {
        isEnding = to <= 0;
        volume.To(to, seconds);
        if (isPaused && isEnding) End();
    }

    public void Pause(bool on) => isPaused = on;
    public void Place(Vector3 at) => place = at;

    public void Mix(Span<float> output, Vector3 ear, Vector3 camera, Vector3 cameraRight, float gameSpeed)
    {
        if (isPaused) return;
        int n = output.Length / 2;
        var (l, r) = Loudness(ear, camera, cameraRight);
        float before = volume.Next(n);
        if (isFresh)
        {
            left = l * before;
            right = r * before;
            isFresh = false;
        }
        float toLeft = l * volume.Now, toRight = r * volume.Now;
        float leftStep = (toLeft - left) / n, rightStep = (toRight - right) / n;
        float pitch = start.FollowsGameSpeed ? start.Pitch * gameSpeed : start.Pitch;
        bool more = start.Stream?.Mix(output, left, right, leftStep, rightStep) ?? MixClip(output, left, right, leftStep, rightStep, pitch);
        left = toLeft;
        right = toRight;
        if (!more || isEnding && volume.IsZero) End();
    }

    void End()
    {
        if (start.Stream != null) start.Stream.IsClosed = true;
        Number = 0;
        start = default;
    }

    (float Left, float Right) Loudness(Vector3 ear, Vector3 camera, Vector3 cameraRight)
    {
        if (start.At == null) return (1, 1);
        float near = 1 - Math.Clamp((Vector3.Distance(place, ear) - start.Near) / MathF.Max(0.01f, start.Far - start.Near), 0, 1);
        var way = place - camera;
        float distance = way.Length();
        float pan = distance < 0.01f ? 0 : Vector3.Dot(way / distance, cameraRight) * 0.8f * MathF.Min(1, distance / 2);
        return (near * near * MathF.Sqrt(1 - pan), near * near * MathF.Sqrt(1 + pan));
    }

    bool MixClip(Span<float> output, float l, float r, float leftStep, float rightStep, float pitch)
    {
        if (start.Clip is not { Frames: > 0 } clip) return false;
        short[] samples = clip.Samples;
        int frames = clip.Frames, stereo = clip.Channels - 1;
        for (int i = 0; i < output.Length; i += 2, l += leftStep, r += rightStep, position += pitch)
        {
            if (position >= frames)
            {
                if (!start.Loop) return false;
                position %= frames;
            }
            int at = (int)position, next = at + 1 < frames ? at + 1 : start.Loop ? 0 : at;
            float share = (float)(position - at), a = samples[at << stereo], b = samples[(at << stereo) + stereo];
            output[i] += (a + (samples[next << stereo] - a) * share) * FullScale * l;
            output[i + 1] += (b + (samples[(next << stereo) + stereo] - b) * share) * FullScale * r;
        }
        return true;
    }
}
