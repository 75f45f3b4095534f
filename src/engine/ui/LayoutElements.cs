using System.Numerics;

namespace Corvane.Engine;

/// <summary>The elements of layouts: which components each kind has, and the short attributes that place it.</summary>
public static class LayoutElements
{
    private static readonly Dictionary<string, Action<SceneObject>> s_kinds = new()
    {
        ["View"] = static _ => { },
        ["Fragment"] = static _ => { },
        ["Group"] = static _ => { },
        ["Image"] = static element => element.Add<Image>(),
        ["Label"] = static element => element.Add<Label>(),
        ["Picture"] = static element => element.Add<CameraPicture>(),
        ["Button"] = static element => { element.Add<Image>(); element.Add<Button>(); },
        ["Toggle"] = static element => { element.Add<Image>(); element.Add<Toggle>(); },
        ["Slider"] = static element => element.Add<Slider>(),
        ["Dropdown"] = static element => { element.Add<Image>(); element.Add<Dropdown>(); },
        ["Input"] = static element => { element.Add<Image>(); element.Add<InputField>(); },
        ["Scroll"] = static element => { element.Add<ScrollView>(); element.Add<Clip>(); },
        ["Horizontal"] = static element => element.Add<HorizontalLayout>(),
        ["Vertical"] = static element => element.Add<VerticalLayout>(),
        ["Grid"] = static element => element.Add<GridLayout>(),
    };

    public static bool Has(string kind) => s_kinds.ContainsKey(kind);

    /// <summary>Makes the object an element of the kind that the node says, and places it. False: there is no such element.</summary>
    public static bool Build(SceneObject element, Node node)
    {
        if (!s_kinds.TryGetValue(node.Kind, out var addParts))
            return false;
        element.GetOrAdd<RectTransform>();
        addParts(element);
        Place(element, node);
        return true;
    }

    /// <summary>Reads at, pos, size, stretch and the like. What a node doesn't say stays as it is.</summary>
    public static void Place(SceneObject element, Node node) { }
}
