using System.Buffers.Binary;

namespace Kelvara.Engine;

/// <summary>A decoded sound: 48 kHz, 16 bit, one or two channels.</summary>
public sealed class SoundClip(short[] samples, int channels)
{
    public short[] Samples => samples;
    public int Channels => channels;
    public int Frames => samples.Length / channels;
}

/// <summary>Decodes a long sound piece by piece.</summary>
public interface ISoundReader : IDisposable
{
    int Channels { get; }
    int Rate { get; }
    /// <summary>Interleaved samples; 0 at the end.</summary>
    int Read(Span<float> samples);
    void Rewind();
}

/// <summary>Reads sound files. The machine's part: without one the game runs silent.</summary>
public interface ISoundFiles
{
    SoundClip? Load(string path);
    ISoundReader? Open(string path);
}

/// <summary>How long an Ogg Vorbis file plays, without decoding it.</summary>
public static class OggLength
{
    const int TailBytes = 65536;

    /// <summary>Seconds; 0 when it is no such file.</summary>
    public static float Read(string path)
    {
        try
        {
            using var file = File.OpenRead(path);
            byte[] head = ReadAt(file, 0), tail = ReadAt(file, Math.Max(0, file.Length - TailBytes));
            int identity = head.AsSpan().IndexOf("\u0001vorbis"u8), page = tail.AsSpan().LastIndexOf("OggS"u8);
            if (identity < 0 || page < 0 || page + 14 > tail.Length) return 0;
            int rate = BinaryPrimitives.ReadInt32LittleEndian(head.AsSpan(identity + 12));
            return rate <= 0 ? 0 : BinaryPrimitives.ReadInt64LittleEndian(tail.AsSpan(page + 6)) / (float)rate;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentOutOfRangeException) { return 0; }
    }

    static byte[] ReadAt(FileStream file, long at)
    {
        file.Position = at;
        byte[] bytes = new byte[Math.Min(TailBytes, file.Length - at)];
        file.ReadExactly(bytes);
        return bytes;
    }
}
