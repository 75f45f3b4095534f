using System.Numerics;

namespace Corvane.Engine.Models;

public sealed record Joint(string Name, int Parent, Vector3 At, Quaternion Rest);

/// <summary>Joints in order, parents first. The first one carries whatever names no joint.</summary>
public sealed class Skeleton
{
    public const int MaxJoints = 24;

    private readonly List<Joint> _joints = [new Joint("root", -1, Vector3.Zero, Quaternion.Identity)];

    public IReadOnlyList<Joint> Joints => _joints;
    public string[] Names => field ??= [.. _joints.Select(joint => joint.Name)];

    public void Add(Joint joint)
    {
        if (_joints.Count == MaxJoints)
            throw new FormatException($"more than {MaxJoints} joints");
        _joints.Add(joint);
    }

    public int Find(string name) => _joints.FindIndex(joint => joint.Name == name);

    /// <summary>One matrix a joint, each from where its points were drawn to where they are now.</summary>
    public void Place(ReadOnlySpan<JointPose> pose, ReadOnlySpan<float> growths, Span<Matrix4x4> places)
    {
        for (var i = 0; i < _joints.Count; i++)
        {
            var joint = _joints[i];
            ref readonly var posed = ref pose[i];
            // size, turn, and the joint's own point stays where it is
            var place = Matrix4x4.CreateFromQuaternion(joint.Rest * posed.Turn);
            var size = growths.IsEmpty ? posed.Size : posed.Size * growths[i];
            (place.M11, place.M12, place.M13) = (place.M11 * size.X, place.M12 * size.X, place.M13 * size.X);
            (place.M21, place.M22, place.M23) = (place.M21 * size.Y, place.M22 * size.Y, place.M23 * size.Y);
            (place.M31, place.M32, place.M33) = (place.M31 * size.Z, place.M32 * size.Z, place.M33 * size.Z);
            place.Translation = joint.At + posed.Move - Vector3.TransformNormal(joint.At, place);
            places[i] = joint.Parent < 0 ? place : place * places[joint.Parent];
        }
    }
}
