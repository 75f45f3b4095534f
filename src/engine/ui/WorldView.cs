using System.Numerics;

namespace Corvane.Engine;

/// <summary>
/// Interface in the field: a hundred units of a layout are one of the field. It shows its layout and the elements that
/// lie below its object.
/// </summary>
public sealed class WorldView : SceneComponent, IPrepared
{
    private const float UnitSize = 0.01f;
    private const float BehindAll = 10000;

    private static readonly List<(float Distance, Canvas Canvas)> s_seen = Restart.Emptied(new List<(float, Canvas)>());

    /// <summary>Carries the elements, turned and small.</summary>
    [Set]
    private SceneObject? _face;

    private bool _isMade;

    [Set(IsPath = true)]
    public string Layout { get; set; } = "";

    /// <summary>"camera" turns towards it, "up" lies on the ground, "" keeps the object's own turn.</summary>
    [Set]
    public string Faces { get; set; } = "camera";

    /// <summary>By so many units it is drawn before what stands around it, and looks as large as ever.</summary>
    [Set]
    public float Before { get; set; }

    /// <summary>All that are not are drawn over it, however far away they are.</summary>
    [Set]
    public bool IsLowest { get; set; }

    /// <summary>Also before anybody has seen it: things change in hidden lands, too.</summary>
    public UIBase? View
    {
        get
        {
            Make();
            return field;
        }
        private set;
    }

    protected override void OnCreate() => Make();

    void IPrepared.Prepare()
    {
        if (Layout != "")
            Assets.Load<SceneObject>(Layout);
    }

    private void Make()
    {
        if (_isMade || Object.IsTemplate)
            return;
        _isMade = true;
        if (_face is null)
        {
            _face = new SceneObject("Face", Object, Object.Layer) { LocalScale = new Vector3(UnitSize) };
            _face.Add<RectTransform>();
            _face.Add(new Canvas { Field = this });
            if (Layout != "" && Assets.Load<SceneObject>(Layout) is { } layout)
                layout.Copy(_face);
        }
        Gather();
        View = _face.GetInChildren<UIBase>(includeInactive: true);
    }

    /// <summary>Elements may come at any time.</summary>
    private void Gather()
    {
        for (var i = Object.Children.Count - 1; i >= 0; i--)
            if (Object.Children[i] is { Rect: not null } child && child != _face)
            {
                child.SetParent(_face, keepPlace: false);
                child.SetAsFirstSibling();
            }
    }

    internal static void FaceAll()
    {
        var canvases = Canvases.InField;
        for (var i = 0; i < canvases.Count; i++)
            canvases[i].Field!.Face();
    }

    private void Face()
    {
        if (Object.Children.Count > 1)
            Gather();
        if (Faces == "" && Before <= 0 || Camera.Main is not { IsDestroyed: false } camera)
            return;
        if (Faces != "")
            _face!.Rotation =
                Faces == "up"
                    ? Quaternion.CreateFromYawPitchRoll(float.DegreesToRadians(camera.Object.Turn.Y), MathF.PI / 2, 0)
                    : camera.Object.Rotation;
        if (Before > 0)
            Approach(camera.Object.Position - Object.Position);
    }

    private void Approach(Vector3 way)
    {
        var distance = MathF.Max(way.Length(), Before * 2);
        _face!.Position = Object.Position + way.Normalised() * Before;
        _face.LocalScale = new Vector3(UnitSize * (distance - Before) / distance);
    }

    internal static void DrawAll(IInterfaceBatch batch, Camera camera, in Matrix4x4 view)
    {
        s_seen.Clear();
        foreach (var canvas in Canvases.InField)
            if (camera.Layers.Has(canvas.Object.Layer) && Distance(canvas.Object, view) is { } distance)
                s_seen.Add((canvas.Field!.IsLowest ? distance + BehindAll : distance, canvas));
        if (s_seen.Count == 0)
            return;
        s_seen.Sort(static (a, b) => b.Distance.CompareTo(a.Distance));
        batch.Begin(view, isInField: true);
        foreach (var (_, canvas) in s_seen)
            canvas.List!.Draw(batch);
        batch.End();
    }

    /// <summary>None: it is outside of the picture.</summary>
    private static float? Distance(SceneObject face, in Matrix4x4 view)
    {
        var reach = 0f;
        for (var i = 0; i < face.Children.Count; i++)
            if (face.Children[i] is { ActiveSelf: true, Rect: { } rect })
                reach = Math.Max(reach, rect.Size.Length() + rect.AnchoredPosition.Length());
        reach *= face.Scale.X;
        var place = Vector4.Transform(new Vector4(face.Position, 1), view);
        // how far a unit of the field reaches on the picture, at most
        var across = new Vector3(view.M11, view.M21, view.M31).Length() * reach;
        var along = new Vector3(view.M12, view.M22, view.M32).Length() * reach;
        return place.W > -reach && MathF.Abs(place.X) < place.W + reach + across && MathF.Abs(place.Y) < place.W + reach + along
            ? place.W
            : null;
    }
}
