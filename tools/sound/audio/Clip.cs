namespace Tallgrove.Sounds;

/// <summary>A stereo sound in memory.</summary>
internal sealed class Clip(int length)
{
    public const int Rate = 48_000;

    public float[] Left { get; } = new float[length];
    public float[] Right { get; } = new float[length];
    public int Length => Left.Length;
    public double Seconds => (double)Length / Rate;

    public static int Samples(double seconds) => (int)Math.Round(seconds * Rate);

    /// <summary>Mixes another sound into this one. What does not fit is left out.</summary>
    public void Add(Clip other, int at = 0, double gain = 1)
    {
        var count = Math.Min(other.Length, Length - at);
        for (var i = 0; i < count; i++)
        {
            Left[at + i] += (float)(other.Left[i] * gain);
            Right[at + i] += (float)(other.Right[i] * gain);
        }
    }

    /// <summary>Mixes one channel in. Pan runs from -1 (left) to 1 (right) at equal power.</summary>
    public void Add(float[] mono, int at, double gain, double pan)
    {
        var angle = (pan + 1) * Math.PI / 4;
        double left = gain * Math.Cos(angle);
        double right = gain * Math.Sin(angle);
        var count = Math.Min(mono.Length, Length - at);
        for (var i = 0; i < count; i++)
        {
            Left[at + i] += (float)(mono[i] * left);
            Right[at + i] += (float)(mono[i] * right);
        }
    }

    public void Scale(double gain)
    {
        for (var i = 0; i < Length; i++)
        {
            Left[i] *= (float)gain;
            Right[i] *= (float)gain;
        }
    }

    public Clip Part(int start, int count)
    {
        var part = new Clip(count);
        Left.AsSpan(start, count).CopyTo(part.Left);
        Right.AsSpan(start, count).CopyTo(part.Right);
        return part;
    }

    /// <summary>Cuts the sound to a loop and lets what rang on after its end sound at its start.</summary>
    public Clip Loop(int length)
    {
        var loop = Part(0, length);
        for (var start = length; start < Length; start += length)
            loop.Add(Part(start, Math.Min(length, Length - start)));
        return loop;
    }
}
