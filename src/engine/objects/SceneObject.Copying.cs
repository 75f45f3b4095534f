namespace Corvane.Engine;

public sealed partial class SceneObject
{
    /// <summary>If a view stands here: its named elements.</summary>
    internal ViewNames? Names { get; set; }

    /// <summary>The bare tree, with new components, in no scene.</summary>
    internal SceneObject CopyTree(CopyMap map, bool isTemplate)
    {
        var copy = new SceneObject(Name, Layer, isTemplate)
        {
            _activeSelf = _activeSelf,
            _localPosition = _localPosition,
            _localRotation = _localRotation,
            _localScale = _localScale,
        };
        map.Add(this, copy);
        foreach (var component in _components)
            copy.Add(component.GetType());
        foreach (var child in _children)
        {
            var below = child.CopyTree(map, isTemplate);
            below.Parent = copy;
            copy._children.Add(below);
        }
        return copy;
    }

    internal SceneComponent Add(Type component) => Add((SceneComponent)Activator.CreateInstance(component, nonPublic: true)!);

    /// <summary>Itself or its first component that is of the type.</summary>
    internal object? As(Type type)
    {
        if (type == typeof(SceneObject))
            return this;
        foreach (var component in _components)
            if (type.IsInstanceOfType(component))
                return component;
        return null;
    }
}
