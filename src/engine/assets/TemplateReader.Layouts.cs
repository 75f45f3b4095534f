/*
 * Builds the element trees of layouts. ReadRoot decides who takes the names, ReadElement builds an
 * element, binds its names, sets what is left of its attributes and goes on to its children, and
 * ReadUse sets another layout into the tree. The order counts: SetRest gives every attribute not
 * yet asked for to a component, so whoever else wants one must ask before. Names and references go
 * into the tables shared with the rest of the reader.
 */
namespace Corvane.Engine;

internal sealed partial class TemplateReader
{
    /// <summary>Who takes the names of the elements that are being read. None in a fragment on its own.</summary>
    private readonly record struct Taker(ViewNames? Names, int Group)
    {
        public object? Owner => Names?.OwnerOf(Group);
    }

    /// <summary>
    /// The layouts now being read, one within the other. ReadUse looks here, so that a layout that
    /// uses itself, directly or through another, is refused instead of being read without end.
    /// </summary>
    private readonly Stack<string> _inUse = [];

    private SceneObject ReadLayout(Node node, string path)
    {
        var root = SceneObject.NewTemplate(path[(path.LastIndexOf('/') + 1)..]);
        _inUse.Push(path);
        ReadRoot(node, root, default);
        _inUse.Pop();
        return root;
    }

    /// <summary>A view takes its own names, a fragment gives them to the view that uses it.</summary>
    /// <param name="use">Who names the fragment from outside.</param>
    private Taker ReadRoot(Node node, SceneObject root, Taker user, Node? use = null)
    {
        root.GetOrAdd<RectTransform>(); // before all others, as in every element
        var taker = node.Find("class") is { } name ? AddView(node, name, root) : user;
        return ReadElement(node, root, taker, use);
    }

    /// <summary>
    /// The view is itself a component of the root, so attributes left on the root element can set
    /// its members too.
    /// </summary>
    private static Taker AddView(Node node, string name, SceneObject root)
    {
        if (TypeNames.Find(name, typeof(SceneComponent)) is not { } type)
            throw node.Error($"there is no class {name}");
        var view = root.Add(type);
        root.Names = new ViewNames(view);
        return new Taker(root.Names, 0);
    }

    private Taker ReadElement(Node node, SceneObject element, Taker taker, Node? use = null)
    {
        Try(() => LayoutElements.Build(element, node));
        // Names given from outside are bound first, and the fragment's own names then go to
        // whoever those opened. Only the outer taker is returned: what stands within the Use
        // element must not fall under the names of the fragment's root.
        var user = use is null ? taker : BindNames(use, element, taker);
        var inner = BindNames(node, element, user);
        SetRest(node, element);
        ReadElements(node, element, inner);
        return user;
    }

    private void ReadElements(Node node, SceneObject parent, Taker taker)
    {
        foreach (var child in node.Children)
            Try(() =>
            {
                if (child.Kind == "Set")
                {
                    // A fragment read on its own has no owner, so Set is passed over there; used
                    // by a view, it sets members of that view.
                    if (taker.Owner is { } owner)
                        SetMembers(owner, child);
                }
                else if (child.Kind == "Use")
                    ReadUse(child, parent, taker);
                else if (LayoutElements.Has(child.Kind))
                    ReadElement(child, SceneObject.NewTemplate(child.Kind, parent), taker);
                else if (TypeNames.Find(child.Kind, typeof(SceneComponent)) is { } type)
                    ReadExtra(child, type, parent, taker);
                else
                    throw child.Error("is neither an element nor a component");
            });
    }

    /// <summary>A component on the element around it, which may have it already because of its name.</summary>
    private void ReadExtra(Node node, Type type, SceneObject element, Taker taker)
    {
        var component = element.Components.FirstOrDefault(known => known.GetType() == type) ?? element.Add(type);
        // Before SetMembers, because it asks for "name", which would otherwise be taken for a
        // member of the component.
        BindNames(node, element, taker);
        SetMembers(component, node);
    }

    private void ReadUse(Node node, SceneObject parent, Taker taker)
    {
        var path = node.Text("layout");
        if (_inUse.Contains(path))
            throw node.Error($"\"{path}\" uses itself");
        var used = Assets.FindFile(path, ".view.xml")?.ReadXml() ?? throw node.Error($"there is no layout \"{path}\"");
        var element = SceneObject.NewTemplate(path[(path.LastIndexOf('/') + 1)..], parent);

        var isView = used.Find("class") is not null;
        // References of the used layout are to find its own names, even where the outer one has
        // the same. Connect must run before the tables are put back, since a reference looks its
        // name up only when it runs.
        var (names, references) = (_names, _references);
        (_names, _references) = ([], []); // its references are its own
        _inUse.Push(path);
        var inner = ReadRoot(used, element, taker, isView ? null : node);
        _inUse.Pop();
        Connect();
        // The outer layout can refer to these names too, but one it has already keeps its element.
        foreach (var (name, below) in _names)
            names.TryAdd(name, below);
        (_names, _references) = (names, references);

        // ReadRoot returned the used view as taker. The Use element and what stands within it
        // belong to the view outside, so they are bound there instead. For a fragment ReadElement
        // has done this already.
        if (isView)
            inner = BindNames(node, element, taker);
        // After the used layout has been read, so that attributes on the Use element win over
        // those of its root.
        Try(() => LayoutElements.Place(element, node));
        SetRest(node, element);
        ReadElements(node, element, inner);
    }

    /// <summary>One element may have several names. Returns who takes those below it.</summary>
    private Taker BindNames(Node node, SceneObject element, Taker taker)
    {
        if (node.Find("name") is not { } names)
            return taker;
        var inner = taker;
        var isFirst = true;
        foreach (var name in names.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (isFirst)
                element.Name = name;
            isFirst = false;
            // The first element with a name keeps it for references, unlike in ReadPlace, where
            // the last one does.
            _names.TryAdd(name, element);
            if (taker.Names is not { } view)
                continue;
            // Each name is added to the group around the element. One that opens another group
            // sends the names below there, and the last such name decides. A refused name is told
            // only if it has an underscore; others may serve for references alone.
            var group = view.Add(taker.Group, name, element);
            if (group >= 0 && group != taker.Group)
                inner = taker with { Group = group };
            else if (group < 0 && name.Contains('_'))
                Log.Error(
                    node.Error($"does not fit as {name} of {taker.Owner!.GetType().Name}, or the layout is newer than the program").Message
                );
        }
        return inner;
    }

    /// <summary>What the kind of element did not ask for belongs to one of its components.</summary>
    private void SetRest(Node node, SceneObject element)
    {
        element.SetActive(node.Flag("active", element.ActiveSelf));
        foreach (var name in node.Unasked.ToList())
            Try(() =>
            {
                // The first component with such a member gets it. To reach a later one that has
                // the same member, write that component as an element of its own.
                var owner =
                    element.Components.FirstOrDefault(component => MemberTable.Of(component.GetType()).Find(name) is not null)
                    ?? throw node.Error($"has no '{name}'");
                SetMember(owner, MemberTable.Of(owner.GetType()).Find(name)!, node, node.Text(name));
            });
    }
}
