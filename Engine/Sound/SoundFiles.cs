using System.Buffers;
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
    /// <summary>Reads interleaved samples and returns their count, or 0 at the end of the file.</summary>
    int Read(Span<float> samples);
    void Rewind();
}

/// <summary>Decodes sound files. The host provides it; without one the game is silent.</summary>
public interface ISoundFiles
{
    SoundClip? Load(string path);
    ISoundReader? Open(string path);
}

/// <summary>Finds the duration of an Ogg Vorbis file without decoding it.</summary>
public static class OggLength
{
    const int HeadBytes = 512, TailBytes = 65536;

    /// <summary>Returns the duration in seconds, or 0 if the file is missing or not Ogg Vorbis.</summary>
    public static float Read(string path)
    {
        byte[] buffer = ArrayPool<byte>.Shared.Rent(HeadBytes + TailBytes);
        try
        {
            using var file = File.OpenRead(path);
            var head = ReadAt(file, 0, buffer.AsSpan(0, HeadBytes));
            var tail = ReadAt(file, Math.Max(0, file.Length - TailBytes), buffer.AsSpan(HeadBytes, TailBytes));
            int identity = head.IndexOf("\u0001vorbis"u8), page = tail.LastIndexOf("OggS"u8);
            if (identity < 0 || page < 0 || page + 14 > tail.Length) return 0;
            int rate = BinaryPrimitives.ReadInt32LittleEndian(head[(identity + 12)..]);
            return rate <= 0 ? 0 : BinaryPrimitives.ReadInt64LittleEndian(tail[(page + 6)..]) / (float)rate;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentOutOfRangeException) { return 0; }
        finally { ArrayPool<byte>.Shared.Return(buffer); }
    }

    static Span<byte> ReadAt(FileStream file, long at, Span<byte> room)
    {
        file.Position = at;
        var bytes = room[..(int)Math.Min(room.Length, file.Length - at)];
        file.ReadExactly(bytes);
        return bytes;
    }
}
