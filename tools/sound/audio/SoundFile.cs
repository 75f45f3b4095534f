using System.Diagnostics;
using System.Runtime.InteropServices;
using NVorbis;

namespace Tallgrove.Sounds;

/// <summary>Ogg Vorbis files. ffmpeg writes them; they are read by a decoder that, like the game's, keeps every sample.</summary>
internal static class SoundFile
{
    /// <summary>The same sound always gives the same bytes, so that an unchanged one is no change to commit.</summary>
    public static void Write(Clip clip, string path, double quality)
    {
        string[] arguments =
        [
            "-loglevel",
            "error",
            "-y",
            "-f",
            "f32le",
            "-ar",
            $"{Clip.Rate}",
            "-ac",
            "2",
            "-i",
            "pipe:0",
            "-c:a",
            "libvorbis",
            "-q:a",
            $"{quality}",
            "-flags",
            "+bitexact",
            "-fflags",
            "+bitexact",
            path,
        ];
        using var ffmpeg = Process.Start(new ProcessStartInfo("ffmpeg", arguments) { RedirectStandardInput = true })!;
        var samples = new float[clip.Length * 2];
        for (var i = 0; i < clip.Length; i++)
            (samples[2 * i], samples[2 * i + 1]) = (clip.Left[i], clip.Right[i]);
        using (var input = ffmpeg.StandardInput.BaseStream)
            input.Write(MemoryMarshal.AsBytes(samples.AsSpan()));
        ffmpeg.WaitForExit();
        if (ffmpeg.ExitCode != 0)
            throw new IOException($"ffmpeg failed at {path}");
    }

    public static Clip Read(string path)
    {
        using var reader = new VorbisReader(path) { ClipSamples = false };
        var samples = new float[reader.TotalSamples * 2];
        for (int at = 0, count = 1; at < samples.Length && count > 0; at += count)
            count = reader.ReadSamples(samples, at, samples.Length - at);
        var clip = new Clip(samples.Length / 2);
        for (var i = 0; i < clip.Length; i++)
            (clip.Left[i], clip.Right[i]) = (samples[2 * i], samples[2 * i + 1]);
        return clip;
    }
}
