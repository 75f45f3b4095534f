/*
 * Turns a content file into a tree of template objects. Read chooses by the root element; the
 * methods below it walk the XML, make objects and components, and set members through MemberTable.
 * References with '#' may point to something further down, so they are gathered while reading and
 * carried out by Connect when the tree stands. Try logs a mistake in one part and lets the others
 * go on. A reader holds the names and references of one file, so each Read makes a new one.
 */
using System.Collections;
using System.Numerics;

namespace Corvane.Engine;

/// <summary>Makes templates from scenes, objects and layouts. What is wrong in them is told, and the rest stands.</summary>
internal sealed partial class TemplateReader
{
    /// <summary>
    /// Names of this file's objects or elements, for references. ReadUse puts another table here
    /// while it reads a used layout.
    /// </summary>
    private Dictionary<string, SceneObject> _names = [];
    /// <summary>
    /// Members still to be set, in the order of the file.
    /// </summary>
    private List<Action> _references = [];

    public static SceneObject Read(AssetFile file)
    {
        var node = file.ReadXml();
        var reader = new TemplateReader();
        // Not within a Try: if the root itself cannot be made, the caller gets the exception and
        // no template.
        var root = node.Kind switch
        {
            "View" or "Fragment" => reader.ReadLayout(node, file.Path),
            "Scene" => reader.ReadScene(node),
            "Object" or "Copy" => reader.ReadObject(node, null),
            _ when file.Name.EndsWith(".view.xml", StringComparison.Ordinal) && LayoutElements.Has(node.Kind) => reader.ReadLayout(
                node,
                file.Path
            ),
            _ => throw node.Error("is none of Object, Copy, Scene, View and Fragment"),
        };
        // References first, so that components have them when they begin their slow work. Inactive
        // ones are prepared too.
        reader.Connect();
        foreach (var component in root.GetAllInChildren<IPrepared>(includeInactive: true))
            component.Prepare();
        return root;
    }

    // ---- objects

    private SceneObject ReadScene(Node node)
    {
        var scene = SceneObject.NewTemplate("Scene");
        foreach (var child in node.Children)
            Try(() =>
            {
                if (child.Kind is "Object" or "Copy")
                    ReadObject(child, scene);
                else // a lone component has an object of its own
                {
                    // ReadPlace asks for name, layer, active, pos, turn and scale before the
                    // component is read, so these go to the holder and are not looked for among
                    // the component's members.
                    var holder = SceneObject.NewTemplate(child.Kind, scene);
                    ReadPlace(child, holder);
                    ReadComponent(child, holder, 0);
                }
            });
        return scene;
    }

    /// <summary>Within a copy an object or component that this has already is not made again, but set further.</summary>
    private SceneObject ReadObject(Node node, SceneObject? parent, SceneObject? known = null)
    {
        var thing = known ?? (node.Kind == "Copy" ? ReadCopy(node, parent) : SceneObject.NewTemplate("Object", parent));
        // Counted before anything is added, so only what the copy brought can be set further. If
        // it brought a child "Door", an Object of that name changes it; two new Objects with the
        // same name stay two.
        var (components, children) = (thing.Components.Count, thing.Children.Count);
        Try(() => ReadPlace(node, thing));
        // After ReadPlace has asked for all it knows; an attribute left over is told, and the
        // object stays.
        Try(node.Finish);
        foreach (var child in node.Children)
            Try(() =>
            {
                if (child.Kind == "Object")
                    ReadObject(child, thing, thing.Children.Take(children).FirstOrDefault(known => known.Name == child.Find("name")));
                else if (child.Kind == "Copy")
                    ReadObject(child, thing);
                else
                    ReadComponent(child, thing, components);
            });
        return thing;
    }

    /// <summary>
    /// Without its template there is nothing to set further, so this throws: inside a parent the
    /// whole Copy element is logged and left out.
    /// </summary>
    private static SceneObject ReadCopy(Node node, SceneObject? parent)
    {
        var path = node.Text("path");
        if (Assets.Find(path, typeof(SceneObject), out _) is not SceneObject original)
            throw node.Error($"there is no template \"{path}\"");
        var copy = Templates.CopyAsleep(original, isTemplate: true);
        if (parent is not null)
            copy.SetParent(parent, keepPlace: false);
        return copy;
    }

    /// <summary>
    /// What the file does not mention keeps its value, so a copy stays as its template has it. A
    /// name that comes twice leads to the last object that took it.
    /// </summary>
    private void ReadPlace(Node node, SceneObject thing)
    {
        if (node.Find("name") is { } name)
        {
            thing.Name = name;
            _names[name] = thing;
        }
        if (node.Find("layer") is { } layer)
            thing.Layer = Layers.Find(layer) is >= 0 and var number ? number : throw node.Error($"there is no layer \"{layer}\"");
        thing.SetActive(node.Flag("active", thing.ActiveSelf));
        thing.LocalPosition = node.Vector("pos", thing.LocalPosition);
        if (node.Find("turn") is not null)
            thing.LocalTurn = node.Vector("turn");
        // One number counts for all three axes: "2" gives (2, 2, 2), "1 2 1" is taken as it
        // stands.
        if (node.Find("scale") is { } scale)
            thing.LocalScale = scale.Contains(' ') ? node.Vector("scale") : new Vector3(node.Number("scale"));
    }

    // ---- components and their members

    private void ReadComponent(Node node, SceneObject thing, int knownCount)
    {
        if (TypeNames.Find(node.Kind, typeof(SceneComponent)) is not { } type)
            throw node.Error("is no component");
        // Only the exact class among the first knownCount components counts, not a derived one.
        // With 0 a new component is added every time.
        var known = thing.Components.Take(knownCount).FirstOrDefault(component => component.GetType() == type);
        SetMembers(known ?? thing.Add(type), node);
    }

    /// <summary>
    /// Attributes are single values, child elements are records. Callers must first ask for those
    /// attributes that are not members, as only unasked ones are set here.
    /// </summary>
    private void SetMembers(object owner, Node node)
    {
        var members = MemberTable.Of(owner.GetType());
        foreach (var name in node.Unasked.ToList())
            Try(() => SetMember(owner, members.Find(name) ?? throw node.Error($"has no '{name}'"), node, node.Text(name)));
        foreach (var child in node.Children)
            Try(() => AddRecord(owner, members.Find(child.Kind) ?? throw child.Error($"is no member of {owner.GetType().Name}"), child));
    }

    private void SetMember(object owner, Member member, Node node, string text)
    {
        var item = ValueText.ItemType(member.Type);
        // The type decides, not the sign alone: "#FFC42E" for a colour is read as a value, while
        // "#Door" for a component is a reference.
        if (text.StartsWith('#') && IsPart(item ?? member.Type))
        {
            // Refer runs only in Connect, when later objects have their names too. In a list one
            // part that is not found leaves the whole member unset.
            _references.Add(() =>
                member.Set(
                    owner,
                    item is null
                        ? Refer(text, member.Type, node)
                        : ValueText.MakeList(member.Type, item, [.. ValueText.Parts(text).Select(part => Refer(part, item, node))])
                )
            );
            return;
        }
        try
        {
            member.Set(owner, ValueText.Read(member.Type, text));
        }
        catch (Exception error) // the member's own objections too
        {
            // Try catches only FormatException, so what a setter throws has to become one, with
            // its file and line.
            throw node.Error($"{member.Name}: {error.Message}");
        }
        // The value is set already; a missing file is told but does not take it back.
        if (member.MissingPath(text) is { } path)
            throw node.Error($"{member.Name}: there is no \"{path}\"");
    }

    /// <summary>Elements within a component are records: one for a member, several for a list.</summary>
    private void AddRecord(object owner, Member member, Node node)
    {
        var item = ValueText.ItemType(member.Type);
        var type = item ?? member.Type;
        if (MemberTable.Of(type).Find("type") is null && node.Find("type") is { } name)
            type = TypeNames.Find(name, type) ?? throw node.Error($"there is no {type.Name} {name}");
        var record = CopyMap.NewRecord(type);
        // Filled before it is handed over, so a setter sees the record's values, though not yet
        // its references.
        SetMembers(record, node);
        if (item is null)
            member.Set(owner, record);
        else
            member.Set(
                owner,
                ValueText.MakeList(member.Type, item, [.. (member.Get(owner) as IList ?? Array.Empty<object>()).Cast<object>(), record])
            );
    }

    // ---- references within the file

    private static bool IsPart(Type type) => type == typeof(SceneObject) || type.IsInterface || type.IsAssignableTo(typeof(SceneComponent));

    private object Refer(string reference, Type type, Node node)
    {
        // Only the first slash splits: "#Door/Hinge/Pin" looks up Door among the names and asks it
        // for the child "Hinge/Pin".
        var path = reference.TrimStart('#').Split('/', 2);
        var thing = _names.GetValueOrDefault(path[0]);
        if (path.Length > 1)
            thing = thing?.Child(path[1]);
        if (thing is null)
            throw node.Error($"there is no {reference} in this file");
        return thing.As(type) ?? throw node.Error($"{reference} has no {type.Name}");
    }

    private void Connect()
    {
        foreach (var reference in _references)
            Try(reference);
    }

    /// <summary>
    /// Only mistakes in content are held back here; other exceptions go on to the caller. New
    /// checks should therefore throw what Node.Error makes.
    /// </summary>
    private static void Try(Action read)
    {
        try
        {
            read();
        }
        catch (FormatException error)
        {
            Log.Error(error.Message);
        }
    }
}
