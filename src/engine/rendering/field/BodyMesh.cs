using System.Numerics;
using Corvane.Engine.Models;

namespace Corvane.Engine.Rendering;

/// <summary>A model's mesh as the shaders of bodies want it.</summary>
internal static class BodyMesh
{
    private static readonly Part[] s_corner =
        [new(3, PartKind.Float), new(4, PartKind.Signed, IsShare: true), new(4, PartKind.Byte), new(2, PartKind.Half), new(4, PartKind.Byte, IsShare: true)];

    private readonly record struct Corner(Vector3 At, uint Normal, uint Hold, Half Accent, Half Mark, uint Dye);

    public static GpuMesh Load(ModelMesh mesh, params Part[] copy)
    {
        var corners = new Corner[mesh.Positions.Count];
        for (var i = 0; i < corners.Length; i++)
        {
            var (normal, hold, paint) = (mesh.Normals[i] * 127, mesh.Holds[i], mesh.Paints[i]);
            var dye = Vector3.Clamp(mesh.Colours[i], Vector3.Zero, new Vector3(2)) * 127.5f;
            corners[i] = new Corner(mesh.Positions[i],
                Bytes((byte)(sbyte)normal.X, (byte)(sbyte)normal.Y, (byte)(sbyte)normal.Z, 0),
                Bytes((byte)hold.X, (byte)hold.Y, (byte)(hold.Z * 255), (byte)hold.W),
                (Half)paint.X, (Half)paint.Y,
                Bytes((byte)dye.X, (byte)dye.Y, (byte)dye.Z, 255));
        }
        if (corners.Length > ushort.MaxValue)
            throw new InvalidOperationException($"{corners.Length} points are too many for one mesh");
        var indices = new ushort[mesh.Indices.Count];
        for (var i = 0; i < indices.Length; i++)
            indices[i] = (ushort)mesh.Indices[i];
        return GpuMesh.Load<Corner>(corners, indices, s_corner, copy);
    }

    private static uint Bytes(byte a, byte b, byte c, byte d) => a | (uint)b << 8 | (uint)c << 16 | (uint)d << 24;
}
