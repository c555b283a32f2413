namespace Kelvara.Engine;

/// <summary>Streams music from disk. A worker decodes over a second ahead into a ring buffer, from which the mixer reads.</summary>
sealed class MusicStream(ISoundReader reader, bool loop)
{
    const int Frames = 65536, Ahead = 60000, Part = 2048;

    readonly float[] ring = new float[Frames * 2];
    readonly float[] part = new float[Part * reader.Channels];
    long written, read;
    double rest;    // The fractional read position left over from resampling.
    volatile bool ended;

    /// <summary>Set when the mixer has finished with the stream.</summary>
    public volatile bool IsClosed;

    /// <summary>Decodes until the given number of sample frames is buffered.</summary>
    public void Pump(int ahead = Ahead)
    {
        bool rewound = false;
        while (!ended && written - Volatile.Read(ref read) < ahead)
        {
            int frames = reader.Read(part) / reader.Channels;
            if (frames > 0)
            {
                Write(frames);
                rewound = false;
            }
            else if (loop && !rewound)
            {
                reader.Rewind();
                rewound = true;
            }
            else
            {
                ended = true;
            }
        }
    }

    /// <summary>Adds samples to the output while ramping the left and right gain. Returns false when the stream has ended.</summary>
    public bool Mix(Span<float> output, float left, float right, float leftStep, float rightStep)
    {
        long ready = Volatile.Read(ref written) - read;
        int n = (int)Math.Min(output.Length / 2, ready);
        for (int i = 0; i < n; i++, left += leftStep, right += rightStep)
        {
            long at = (read + i) % Frames * 2;
            output[i * 2] += ring[at] * left;
            output[i * 2 + 1] += ring[at + 1] * right;
        }
        Volatile.Write(ref read, read + n);
        return n > 0 || !ended;
    }

    public void Close() => reader.Dispose();

    /// <summary>Writes decoded frames to the ring buffer at the mixer's rate.
    /// Nearest-neighbour resampling suffices, as the rates hardly differ.</summary>
    void Write(int frames)
    {
        double step = reader.Rate / (double)Mixer.Rate;
        int last = reader.Channels - 1;
        long at = written;
        for (; rest < frames; rest += step, at++)
        {
            int from = (int)rest * reader.Channels;
            ring[at % Frames * 2] = part[from];
            ring[at % Frames * 2 + 1] = part[from + Math.Min(1, last)];
        }
        rest -= frames;
        Volatile.Write(ref written, at);
    }
}
