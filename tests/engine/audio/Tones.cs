/*
 * Writes a formula's samples as a 16-bit WAV file with one channel in memory and reads it back
 * through Sound.Read, so tests need no sound files.
 */
namespace Corvane.Engine.Tests;

/// <summary>Sounds out of a formula.</summary>
internal static class Tones
{
    /// <summary>
    /// The formula gets the sample's number and must stay between -1 and 1, where 1 becomes 32767;
    /// larger values do not fit a short.
    /// </summary>
    public static Sound Make(double seconds, Func<int, double> sample, int rate = 48_000)
    {
        var count = (int)Math.Round(seconds * rate);
        using var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        writer.Write("RIFF"u8);
        writer.Write(36 + count * 2);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(rate);
        writer.Write(rate * 2);
        writer.Write((short)2);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(count * 2);
        for (var i = 0; i < count; i++)
            writer.Write((short)Math.Round(sample(i) * short.MaxValue));
        var file = bytes.ToArray();
        return Sound.Read(new AssetFile("Tone", "Tone.wav", () => new MemoryStream(file)));
    }

    /// <summary>
    /// Counts in 48000 samples a second, which must match Make's default rate for the pitch to be
    /// right.
    /// </summary>
    public static Sound Hum(double seconds, double loudness = 0.5, double pitch = 200) =>
        Make(seconds, i => loudness * Math.Sin(2 * Math.PI * pitch * i / 48_000));
}
