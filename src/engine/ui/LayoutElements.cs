using System.Numerics;

namespace Corvane.Engine;

/// <summary>The elements of layouts: which components each kind has, and the short attributes that place it.</summary>
public static class LayoutElements
{
    /// <summary>How large an element is where its layout does not say so.</summary>
    private enum Default
    {
        Nothing,
        Parent,
        Content,
    }

    private sealed record ElementKind(Default Size, Action<SceneObject, Node> AddParts);

    private static readonly Dictionary<string, ElementKind> s_kinds = new()
    {
        ["View"] = new(Default.Parent, static (_, _) => { }),
        ["Fragment"] = new(Default.Parent, static (_, _) => { }),
        ["Group"] = new(Default.Parent, static (_, _) => { }),
        ["Image"] = new(Default.Content, static (element, _) => element.Add<Image>()),
        ["Label"] = new(Default.Content, ReadLabel),
        ["Picture"] = new(Default.Parent, static (element, _) => element.Add<CameraPicture>()),
        ["Button"] = new(Default.Content, ReadButton),
        ["Toggle"] = new(
            Default.Content,
            static (element, _) =>
            {
                element.Add<Image>();
                element.Add<Toggle>();
            }
        ),
        ["Slider"] = new(Default.Parent, static (element, _) => element.Add<Slider>()),
        ["Dropdown"] = new(
            Default.Content,
            static (element, _) =>
            {
                element.Add<Image>();
                element.Add<Dropdown>();
            }
        ),
        ["Input"] = new(
            Default.Content,
            static (element, _) =>
            {
                element.Add<Image>();
                element.Add<InputField>();
            }
        ),
        ["Scroll"] = new(
            Default.Parent,
            static (element, _) =>
            {
                element.Add<ScrollView>();
                element.Add<Clip>();
            }
        ),
        ["Horizontal"] = new(Default.Content, ReadLayout<HorizontalLayout>),
        ["Vertical"] = new(Default.Content, ReadLayout<VerticalLayout>),
        ["Grid"] = new(Default.Content, ReadLayout<GridLayout>),
    };

    public static bool Has(string kind) => s_kinds.ContainsKey(kind);

    /// <summary>Makes the object an element of the kind that the node says, and places it. False: there is no such element.</summary>
    public static bool Build(SceneObject element, Node node)
    {
        if (!s_kinds.TryGetValue(node.Kind, out var kind))
            return false;
        element.GetOrAdd<RectTransform>();
        kind.AddParts(element, node);
        PlaceContent(element);
        for (var axis = 0; axis < 2; axis++)
            if (node.Kind == "Label" && element.Parent?.Get<Button>() is not null)
                element.Rect!.StretchOn(axis, axis == 0 ? 18 : 16, axis == 0 ? 18 : 8); // clear of its rim and lip
            else if (kind.Size == Default.Content)
                Fit(element, axis, true);
            else if (kind.Size == Default.Parent && element.Parent?.Get<LayoutGroup>() is null)
                element.Rect!.StretchOn(axis, 0, 0);
        Place(element, node);
        return true;
    }

    /// <summary>
    /// Reads where an element stands (at, pivot, pos, turn, scale), how large it is (size, width, height, stretch, wide,
    /// tall, fit) and how it shows (alpha, clip, order). What the node doesn't say stays as it is.
    /// </summary>
    public static void Place(SceneObject element, Node node)
    {
        var rect = element.Rect!;
        var at = node.Find("at") is { } side ? ReadSide(node, side) : (Vector2?)null;
        for (var axis = 0; axis < 2; axis++)
        {
            var (margins, size) = (ReadMargins(node, axis), ReadSize(node, axis));
            if (margins is var (from, to))
                rect.StretchOn(axis, from, to);
            else if (at is not null || size is not null && rect.IsStretchedOn(axis))
                rect.HoldOn(axis, at?[axis] ?? 0.5f);
            if (margins is null && size is { } length)
                rect.SizeOn(axis, length);
            if (margins is not null || size is not null)
                Fit(element, axis, false);
        }
        if (node.Find("fit") is { } fit)
        {
            Fit(element, 0, fit is "both" or "width");
            Fit(element, 1, fit is "both" or "height");
        }

        if (node.Find("pivot") is { } pivot)
            rect.Pivot = ReadSide(node, pivot);
        rect.AnchoredPosition += node.Vector2("pos");
        if (node.Numbers("turn") is { Length: > 0 } turn)
            element.LocalTurn = turn.Length == 3 ? new Vector3(turn) : new Vector3(0, 0, turn[0]);
        if (node.Numbers("scale") is { Length: > 0 } scale)
            element.LocalScale = new Vector3(scale[0], scale[^1], 1);
        Show(element, node);
        TellLine(element, node);
    }

    private static void Show(SceneObject element, Node node)
    {
        if (node.Find("alpha") is not null)
            element.GetOrAdd<CanvasGroup>().Alpha = node.Number("alpha");
        if (node.Find("clip") is not null)
            element.GetOrAdd<Clip>().Radius = node.Number("clip");
        if (node.Find("order") is not null)
        {
            var canvas = element.GetOrAdd<Canvas>();
            (canvas.Order, canvas.OverridesOrder) = (node.Whole("order"), true);
        }
    }

    private static void TellLine(SceneObject element, Node node)
    {
        // in a line that gives sizes, who says its own keeps it
        if (element.Parent?.Get<LineLayout>() is { } line && (line.SetsWidth || line.SetsHeight))
        {
            var wish = new Vector2(ReadSize(node, 0) ?? -1, ReadSize(node, 1) ?? -1);
            if (wish != new Vector2(-1))
            {
                var own = element.GetOrAdd<LayoutElement>();
                own.Least = own.Preferred = wish;
            }
        }
        // who says where it stands is no part of the line around it
        if ((node.Find("at") is not null || node.Find("stretch") is not null) && element.Parent?.Get<LayoutGroup>() is not null)
            element.GetOrAdd<LayoutElement>().IsIgnored = true;
    }

    private static float? ReadSize(Node node, int axis)
    {
        var name = axis == 0 ? "width" : "height";
        return node.Find(name) is not null ? node.Number(name)
            : node.Find("size") is not null ? node.Vector2("size")[axis]
            : null;
    }

    /// <summary>
    /// From the left and the right, or from below and above. "stretch" has one number, two (x y) or four (left, top, right, bottom).
    /// </summary>
    private static (float From, float To)? ReadMargins(Node node, int axis)
    {
        var name = axis == 0 ? "wide" : "tall";
        if (node.Find(name) is not null)
            return node.Pair(name);
        return node.Numbers("stretch") switch
        {
            [] => null,
            [var all] => (all, all),
            [var x, var y] => axis == 0 ? (x, x) : (y, y),
            [var left, var top, var right, var bottom] => axis == 0 ? (left, right) : (bottom, top),
            _ => throw node.Error("'stretch' should be one, two or four numbers"),
        };
    }

    private static void Fit(SceneObject element, int axis, bool fits)
    {
        if (!fits && element.Get<ContentFitter>() is null)
            return;
        var fitter = element.GetOrAdd<ContentFitter>();
        if (axis == 0)
            fitter.FitsWidth = fits;
        else
            fitter.FitsHeight = fits;
    }

    /// <summary>"top left", "centre", or the shares from the lower left: "0.5 1".</summary>
    private static Vector2 ReadSide(Node node, string text)
    {
        var side = new Vector2(0.5f);
        if (text.Length > 0 && !char.IsLetter(text[0]))
            return Node.Parse($"<side v=\"{text}\" />", node.File).Vector2("v");
        foreach (var word in text.Split(' '))
            side = word switch
            {
                "left" => side with { X = 0 },
                "right" => side with { X = 1 },
                "top" => side with { Y = 1 },
                "bottom" => side with { Y = 0 },
                "centre" => side,
                _ => throw node.Error($"'{word}' is none of top, bottom, left, right and centre"),
            };
        return side;
    }

    // ---- kinds that know more

    private static void ReadLabel(SceneObject element, Node node)
    {
        var label = element.Add<Label>();
        label.IsHit = false;
        if (node.Find("align") is { } align)
            label.Align = ReadSide(node, align);
    }

    private static void ReadLayout<T>(SceneObject element, Node node)
        where T : LayoutGroup, new()
    {
        var group = element.Add<T>();
        if (node.Find("childAlign") is { } align)
            group.ChildAlign = ReadSide(node, align);
        if (node.Numbers("padding") is { Length: > 0 } padding)
            group.Padding = padding.Length == 4 ? new Vector4(padding) : new Vector4(padding[0], padding[^1], padding[0], padding[^1]);
    }

    private static void ReadButton(SceneObject element, Node node)
    {
        var image = element.Add<Image>();
        element.Add<Button>();
        if (!node.Names.Contains("style") && !node.Names.Contains("sprite"))
            image.Colour = Colour.Clear; // only an area to press
    }

    /// <summary>What scrolls hangs from the top, or from the left.</summary>
    private static void PlaceContent(SceneObject element)
    {
        if (element.Parent?.Get<ScrollView>() is null || element.Parent.Children[0] != element)
            return;
        element.Rect!.HoldOn(0, 0);
        element.Rect.HoldOn(1, 1);
    }
}
