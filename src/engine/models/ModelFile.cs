using System.Collections.Concurrent;
using System.Numerics;

namespace Corvane.Engine.Models;

/// <summary>A <c>.model.xml</c>. What it looks like depends on the parts that a kind wears.</summary>
/// <param name="shared">Parts that many bodies wear stand in one file beside them.</param>
public sealed class ModelFile(Node root, Func<Node?> shared)
{
    private readonly ConcurrentDictionary<string, Lazy<ModelShape>> _shapes = [];
    private readonly ConcurrentDictionary<string, byte> _complaints = [];

    /// <summary>Where it stops walkers: circles on the ground, each with x, z and radius.</summary>
    public Vector3[] Solid { get; } =
    [
        .. root.Numbers("solid")
            .Chunk(3)
            .Select(circle =>
                circle.Length == 3 ? new Vector3(circle) : throw root.Error("'solid' should be x, z and radius of each circle")
            ),
    ];

    public static ModelFile Read(AssetFile file)
    {
        var folder = file.Path[..(file.Path.LastIndexOf('/') + 1)];
        return new ModelFile(file.ReadXml(), () => Assets.FindFile(folder + "Parts", ".model.xml")?.ReadXml());
    }

    /// <param name="parts">With blanks between.</param>
    public ModelShape With(string parts) =>
        _shapes.GetOrAdd(parts, static (parts, file) => new Lazy<ModelShape>(() => file.Build(parts)), this).Value;

    /// <summary>None, and a line in the log, when the file has a mistake.</summary>
    public ModelShape? TryWith(string parts)
    {
        try
        {
            return With(parts);
        }
        catch (FormatException error)
        {
            if (_complaints.TryAdd(error.Message, 0))
                Log.Error(error.Message);
            return null;
        }
    }

    private ModelShape Build(string parts) => new ModelReader(parts.Split(' ', StringSplitOptions.RemoveEmptyEntries)).Read(root, shared);
}
