using NVorbis;

namespace Kelvara.Desktop;

/// <summary>Reads Ogg Vorbis files. Short sounds are decoded whole and music is streamed.</summary>
sealed class VorbisFiles : ISoundFiles
{
    public SoundClip? Load(string path) => Try(path, static p =>
    {
        using var reader = Decode(p);
        var samples = new float[reader.TotalSamples * reader.Channels];
        int count = 0;
        for (int read; (read = reader.ReadSamples(samples, count, samples.Length - count)) > 0;) count += read;
        return new SoundClip(Resample(samples.AsSpan(0, count), reader.Channels, reader.SampleRate), reader.Channels);
    });

    public ISoundReader? Open(string path) => Try(path, static p => new Reader(p));

    static T? Try<T>(string path, Func<string, T> read) where T : class
    {
        try { return read(path); }
        catch (Exception e) when (IsFault(e))
        {
            Report(path, e);
            return null;
        }
    }

    static bool IsFault(Exception e) => e is IOException or InvalidDataException or ArgumentException or UnauthorizedAccessException;
    static void Report(string path, Exception e) => Log.Warning($"[VorbisFiles] {path} cannot be played: {e.Message}");

    static VorbisReader Decode(string path)
    {
        var vorbis = new VorbisReader(path) { ClipSamples = false };
        if (vorbis.TotalSamples > 0) return vorbis;
        vorbis.Dispose();
        throw new InvalidDataException("It ends before the first sound.");
    }

    /// <summary>Converts samples to 16 bits at the mixer's sample rate.</summary>
    static short[] Resample(ReadOnlySpan<float> samples, int channels, int rate)
    {
        double step = rate / (double)Mixer.Rate;
        int have = samples.Length / channels, frames = (int)(have / step);
        var result = new short[frames * channels];
        for (int i = 0; i < frames; i++)
        {
            double at = i * step;
            int a = (int)at, b = Math.Min(a + 1, have - 1);
            for (int c = 0; c < channels; c++)
            {
                float sample = float.Lerp(samples[a * channels + c], samples[b * channels + c], (float)(at - a));
                result[i * channels + c] = (short)(Math.Clamp(sample, -1, 1) * short.MaxValue);
            }
        }
        return result;
    }

    sealed class Reader(string path) : ISoundReader
    {
        VorbisReader vorbis = Decode(path);
        long read;    // in samples of all channels; the decoder's own position can lag behind, and a loop would then end late
        bool isDamaged;

        public int Channels => vorbis.Channels;
        public int Rate => vorbis.SampleRate;

        /// <summary>Stops at the known length. The decoder would never return when the last page ends a packet early, as some encoders write it.</summary>
        public int Read(Span<float> samples)
        {
            long left = vorbis.TotalSamples * vorbis.Channels - read;
            if (isDamaged || left <= 0) return 0;
            try
            {
                int count = vorbis.ReadSamples(samples[..(int)Math.Min(left, samples.Length)]);
                read += count;
                return count;
            }
            catch (Exception e) when (IsFault(e))
            {
                isDamaged = true;
                Report(path, e);
                return 0;
            }
        }

        /// <summary>Opens the file again, because the decoder cannot seek in every damaged file.</summary>
        public void Rewind()
        {
            var ended = vorbis;
            vorbis = Try(path, Decode) ?? ended;
            if (vorbis == ended) return;
            ended.Dispose();
            read = 0;
        }

        public void Dispose() => vorbis.Dispose();
    }
}
