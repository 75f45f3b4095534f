namespace Corvane.Engine;

/// <summary>
/// An effect or a piece of music. An effect is decoded in the background before it is heard first, and then kept; what is
/// long is read anew each time while it plays.
/// </summary>
public sealed class Sound
{
    private const float LongestEffect = 10;

    private readonly AssetFile _file;
    private readonly Lazy<Task<short[]>> _samples;

    public string Path => _file.Path;

    /// <summary>Seconds.</summary>
    public float Length { get; }

    internal int Rate { get; }
    internal long Frames { get; }
    internal bool IsLong => Length > LongestEffect;

    private Sound(AssetFile file)
    {
        _file = file;
        _samples = new(() => Task.Run(Decode));
        (Rate, Frames) = SoundReader.Measure(file);
        Length = (float)((double)Frames / Rate);
    }

    internal static Sound Read(AssetFile file) => new(file);

    /// <summary>Makes it ready to be heard without any delay.</summary>
    public void Prepare()
    {
        if (!IsLong)
            _ = _samples.Value;
    }

    /// <summary>Left and right in turn. None: not decoded yet.</summary>
    internal short[]? Samples => _samples.Value is { IsCompletedSuccessfully: true, Result: var samples } ? samples : null;

    internal SoundReader Open() => SoundReader.Open(_file);

    private short[] Decode()
    {
        var samples = new short[Frames * 2];
        try
        {
            using var reader = Open();
            for (int at = 0, count = 1; at < samples.Length && count > 0; at += count)
                count = reader.Read(samples.AsSpan(at)) * 2;
        }
        catch (Exception error)
        {
            Log.Error(_file.Name, error);
        }
        return samples;
    }

    public override string ToString() => Path;
}
