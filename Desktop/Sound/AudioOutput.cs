using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Kelvara.Desktop;

/// <summary>Connects the mixer to the audio device. A worker thread decodes music ahead of playback.</summary>
sealed unsafe class AudioOutput : IDisposable
{
    const int PumpMilliseconds = 20;

    readonly Mixer mixer;
    readonly float[] buffer = new float[8192];
    readonly ManualResetEventSlim closing = new();
    readonly Thread worker;
    GCHandle self;
    SDL_AudioStream* stream;

    AudioOutput(Mixer mixer)
    {
        this.mixer = mixer;
        self = GCHandle.Alloc(this);
        worker = new(Pump) { IsBackground = true, Name = "Music" };
    }

    /// <summary>Opens the default audio device. Returns null if there is none; the game then runs without sound.</summary>
    public static AudioOutput? Open(Mixer mixer)
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            Log.Info($"[AudioOutput] There is no sound: {SDL_GetError()}");
            return null;
        }
        var output = new AudioOutput(mixer);
        var form = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Mixer.Rate };
        output.stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &form, &Fill, (nint)output.self);
        if (output.stream == null)
        {
            Log.Info($"[AudioOutput] There is no sound: {SDL_GetError()}");
            output.self.Free();
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            return null;
        }
        output.worker.Start();
        SDL_ResumeAudioStreamDevice(output.stream);    // The device starts paused.
        return output;
    }

    public void Dispose()
    {
        SDL_DestroyAudioStream(stream);
        closing.Set();
        worker.Join();
        self.Free();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    void Pump()
    {
        try { while (!closing.Wait(PumpMilliseconds)) mixer.Pump(); }
        catch (Exception e) { Log.Error(this, e); }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(nint user, SDL_AudioStream* stream, int neededBytes, int totalBytes)
    {
        var output = (AudioOutput)GCHandle.FromIntPtr(user).Target!;
        // An exception that escaped this native callback would end the process.
        try
        {
            for (int left = neededBytes / sizeof(float); left > 0;)
            {
                int n = Math.Min(left, output.buffer.Length);
                output.mixer.Mix(output.buffer.AsSpan(0, n));
                fixed (float* p = output.buffer) SDL_PutAudioStreamData(stream, (nint)p, n * sizeof(float));
                left -= n;
            }
        }
        catch (Exception e) { Log.Error(output, e); }
    }
}
