using System.Numerics;

namespace Corvane.Engine;

/// <summary>How a joint stands, beside the way in which its model was drawn.</summary>
public record struct JointPose(Vector3 Move, Quaternion Turn, Vector3 Size)
{
    public static readonly JointPose Rest = new(Vector3.Zero, Quaternion.Identity, Vector3.One);

    public static JointPose Mix(in JointPose from, in JointPose to, float share) =>
        new(Vector3.Lerp(from.Move, to.Move, share), Quaternion.Slerp(from.Turn, to.Turn, share), Vector3.Lerp(from.Size, to.Size, share));
}

/// <summary>The joints of one model on the stage. Animation writes them, drawing reads them.</summary>
/// <param name="names">One list for all models from the same file.</param>
public sealed class Pose(IReadOnlyList<string> names)
{
    public IReadOnlyList<string> Names => names;
    public JointPose[] Joints { get; } = [.. names.Select(_ => JointPose.Rest)];

    private float[]? _growths;

    /// <summary>How much larger each joint is than the clips have it. Empty: none is.</summary>
    internal ReadOnlySpan<float> Growths => _growths;

    /// <summary>Whether anybody will look at it. If not, nobody needs to write it.</summary>
    public bool IsSeen { get; set; } = true;

    /// <summary>Rises whenever somebody has written.</summary>
    public int Version { get; private set; }

    public void MarkWritten() => Version++;

    /// <summary>
    /// Makes a joint larger than all clips have it, such as a cheek that is full. A body without that joint stays as it is.
    /// </summary>
    public void Grow(string joint, float size)
    {
        for (var i = 0; i < names.Count; i++)
            if (names[i] == joint)
            {
                if (_growths is null)
                    Array.Fill(_growths = new float[names.Count], 1);
                _growths[i] = size;
                MarkWritten();
            }
    }
}
