/*
 * Turns the parallel lists of a ModelMesh into one array of corners with 16-bit indices.
 * ModelShape calls Of in a background task; a mesh with too many points comes back empty, just as
 * one that fails to build does there.
 */
using System.Numerics;

namespace Corvane.Engine.Models;

/// <summary>A mesh as the graphics card takes it.</summary>
internal sealed record PackedMesh(PackedMesh.Corner[] Corners, ushort[] Indices)
{
    /// <summary>The normal in 127ths; joints, weight in 255ths and tint; half of the colour in 255ths.</summary>
    public readonly record struct Corner(Vector3 At, uint Normal, uint Hold, Half Accent, Half Mark, uint Dye);

    public static PackedMesh Of(ModelMesh mesh)
    {
        if (mesh.Positions.Count > ushort.MaxValue)
        {
            Log.Error($"{mesh.Positions.Count} points are too many for one model");
            return new PackedMesh([], []);
        }
        var corners = new Corner[mesh.Positions.Count];
        for (var i = 0; i < corners.Length; i++)
        {
            // Entry i of each list belongs to point i, so a list shorter than Positions throws
            // here.
            var (normal, hold, paint) = (mesh.Normals[i] * 127, mesh.Holds[i], mesh.Paints[i]);
            // Colours reach up to 2, so they are halved to fit a byte: 2 gives 255, 1 gives 127.
            var dye = Vector3.Clamp(mesh.Colours[i], Vector3.Zero, new Vector3(2)) * 127.5f;
            // Going through sbyte keeps the sign of the normal: -1 becomes -127, stored as 129.
            corners[i] = new Corner(
                mesh.Positions[i],
                Bytes((byte)(sbyte)normal.X, (byte)(sbyte)normal.Y, (byte)(sbyte)normal.Z, 0),
                Bytes((byte)hold.X, (byte)hold.Y, (byte)(hold.Z * 255), (byte)hold.W),
                (Half)paint.X,
                (Half)paint.Y,
                Bytes((byte)dye.X, (byte)dye.Y, (byte)dye.Z, 255)
            );
        }
        return new PackedMesh(corners, [.. mesh.Indices.Select(index => (ushort)index)]);
    }

    /// <summary>
    /// The first byte lands lowest: 1, 2, 0, 0 gives 513.
    /// </summary>
    private static uint Bytes(byte a, byte b, byte c, byte d) => a | (uint)b << 8 | (uint)c << 16 | (uint)d << 24;
}
