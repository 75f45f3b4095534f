using System.Collections.Concurrent;

namespace Corvane.Engine.Models;

/// <summary>A <c>.model.xml</c>. What it looks like depends on the parts that a kind wears.</summary>
/// <param name="shared">Parts that many bodies wear stand in one file beside them.</param>
public sealed class ModelFile(Node root, Func<Node?> shared)
{
    private readonly ConcurrentDictionary<string, Lazy<ModelShape>> _shapes = [];


    /// <param name="parts">With blanks between.</param>
    public ModelShape With(string parts) =>
        _shapes.GetOrAdd(parts, static (parts, file) => new Lazy<ModelShape>(() => file.Build(parts)), this).Value;

    private ModelShape Build(string parts) =>
        new ModelReader(parts.Split(' ', StringSplitOptions.RemoveEmptyEntries)).Read(root, shared);
}
