/*
 * Decodes wave and Ogg Vorbis files into 16-bit pairs of left and right. Open chooses the reader
 * by the ending of the name; its owner calls Read until it gives 0 and then disposes it. Read has
 * the subclass deliver samples of all its channels through ReadSamples and makes pairs of them. A
 * reader keeps its position and only moves forward. Measure finds rate and length without decoding
 * where the bytes allow it.
 */
using System.Buffers.Binary;
using NVorbis;

namespace Corvane.Engine;

/// <summary>Reads a file of sound from front to back, always as pairs of left and right.</summary>
internal abstract class SoundReader : IDisposable
{
    /// <summary>
    /// Holds the samples between ReadSamples and the pairs; it only grows, so later calls of the
    /// same size allocate nothing.
    /// </summary>
    private float[] _read = [];

    public abstract int Rate { get; }
    public abstract int Channels { get; }
    public abstract long Frames { get; }

    /// <summary>Fills the span and gives the number of pairs; 0 at the end.</summary>
    public int Read(Span<short> pairs)
    {
        // Room for 4 pairs asks for 4 samples of a mono file, and for 24 of one with six channels.
        var wanted = pairs.Length / 2 * Channels;
        if (_read.Length < wanted)
            _read = new float[wanted];
        var count = ReadSamples(_read.AsSpan(0, wanted)) / Channels;
        for (var i = 0; i < count; i++)
        {
            pairs[2 * i] = ToShort(_read[i * Channels]);
            // With one channel the index stays 0 and the right side repeats the left; of more than
            // two channels the first two are heard.
            pairs[2 * i + 1] = ToShort(_read[i * Channels + Math.Min(1, Channels - 1)]);
        }
        return count;
    }

    /// <summary>
    /// Gives the number of single samples, not of frames: Read divides it by Channels. The channels
    /// of a frame stand next to each other.
    /// </summary>
    protected abstract int ReadSamples(Span<float> samples);
    public abstract void Dispose();

    /// <summary>
    /// Decoded samples can go beyond 1, and without the clamp the cast could turn a loud peak into
    /// its opposite.
    /// </summary>
    private static short ToShort(float sample) => (short)MathF.Round(Math.Clamp(sample, -1, 1) * short.MaxValue);

    /// <summary>A reader would decode for tens of milliseconds before it tells the same.</summary>
    public static (int Rate, long Frames) Measure(AssetFile file)
    {
        // Kind and SampleRate count bytes from the start of the file, Position from the start of
        // the last page.
        const int Kind = 28;
        const int SampleRate = 40;
        const int Position = 6; // the last page of a file holds how many samples came
        ReadOnlySpan<byte> bytes = file.ReadBytes();
        ReadOnlySpan<byte> lastPage = bytes[Math.Max(0, bytes.LastIndexOf("OggS"u8))..];
        // The lengths are checked before anything is sliced or read. A wave file fails at the
        // mark, and a last page without a positive position cannot tell the length; both go on to
        // a real reader.
        if (
            bytes.Length > SampleRate + 4
            && bytes[Kind..].StartsWith("\u0001vorbis"u8)
            && lastPage.Length > Position + 8
            && BinaryPrimitives.ReadInt64LittleEndian(lastPage[Position..]) is > 0 and var frames
        )
            return (BinaryPrimitives.ReadInt32LittleEndian(bytes[SampleRate..]), frames);
        using var reader = Open(file);
        return (reader.Rate, reader.Frames);
    }

    public static SoundReader Open(AssetFile file)
    {
        var stream = new MemoryStream(file.ReadBytes(), writable: false);
        try
        {
            // The ending must be in small letters; every other name is taken as Vorbis.
            return file.Name.EndsWith(".wav", StringComparison.Ordinal) ? new WaveReader(stream) : new VorbisFileReader(stream);
        }
        catch (Exception error)
            when (error is ArgumentException or InvalidDataException or EndOfStreamException or InvalidOperationException)
        {
            throw new FormatException($"{file.Name}: is no sound that can be played: {error.Message}");
        }
    }
}

internal sealed class VorbisFileReader(Stream stream) : SoundReader
{
    private readonly VorbisReader _vorbis = new(stream, closeOnDispose: true);

    public override int Rate => _vorbis.SampleRate;
    public override int Channels => _vorbis.Channels;
    public override long Frames => _vorbis.TotalSamples;

    protected override int ReadSamples(Span<float> samples) => _vorbis.ReadSamples(samples);

    public override void Dispose() => _vorbis.Dispose();
}

/// <summary>Plain samples of 16 or 24 bits, as sound programs save them.</summary>
internal sealed class WaveReader : SoundReader
{
    private readonly byte[] _bytes;
    private readonly int _size;
    private readonly int _end;
    private int _at;

    public override int Rate { get; }
    public override int Channels { get; }
    /// <summary>
    /// Counts what is still to come, so it is the full length only before the first read.
    /// </summary>
    public override long Frames => (_end - _at) / _size / Channels;

    public WaveReader(MemoryStream stream)
    {
        _bytes = stream.ToArray();
        if (_bytes.Length < 12 || !_bytes.AsSpan(0, 4).SequenceEqual("RIFF"u8) || !_bytes.AsSpan(8, 4).SequenceEqual("WAVE"u8))
            throw new InvalidDataException("it does not begin as a wave file does");
        // Each part has 8 bytes of head, its name and its length. The walk ends at the first
        // "data", so "fmt " has to come before it.
        for (var at = 12; at + 8 <= _bytes.Length && _end == 0; )
        {
            var length = BinaryPrimitives.ReadInt32LittleEndian(_bytes.AsSpan(at + 4));
            // A length beyond the end of the file is cut to what is there, and a negative one
            // counts as 0.
            var part = _bytes.AsSpan(at + 8, Math.Clamp(length, 0, _bytes.Length - at - 8));
            if (_bytes.AsSpan(at, 4).SequenceEqual("fmt "u8) && part.Length >= 16)
                (Channels, Rate, _size) = (part[2], BinaryPrimitives.ReadInt32LittleEndian(part[4..]), part[14] / 8);
            else if (_bytes.AsSpan(at, 4).SequenceEqual("data"u8))
                (_at, _end) = (at + 8, at + 8 + part.Length);
            // Parts begin at even places: one of 5 bytes takes 8 + 5 + 1 = 14.
            at += 8 + part.Length + part.Length % 2;
        }
        if (_end == 0 || Channels == 0 || Rate <= 0 || _size is not (2 or 3))
            throw new InvalidDataException("its samples are not whole numbers of 16 or 24 bits");
    }

    protected override int ReadSamples(Span<float> samples)
    {
        var count = Math.Min(samples.Length, (_end - _at) / _size);
        for (var i = 0; i < count; i++, _at += _size)
        {
            var last = _at + _size; // the upper 16 bits stand last
            // Of 24 bits the lowest 8 are dropped. Dividing by 32768 maps the lowest value to
            // exactly -1.
            samples[i] = BinaryPrimitives.ReadInt16LittleEndian(_bytes.AsSpan(last - 2)) / 32768f;
        }
        return count;
    }

    public override void Dispose() { }
}
