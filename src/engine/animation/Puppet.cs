/*
 * Writes the values of a clip at one moment into the joints of a model and into scene elements.
 * BeginFade must come before the first Show of the next clip, because it copies what stands now;
 * Show then blends from that copy as share goes from 0 to 1. Elements are looked up once per clip
 * and wrapped in ElementTracks, which read and write the one member that their track moves. Joints
 * are written whole: first the clip, then the Undertones, then the fade.
 */
using System.Numerics;

namespace Corvane.Engine;

/// <summary>What clips move: the joints of the model on an object, and the elements at and below it by their names.</summary>
internal sealed class Puppet(SceneObject root)
{
    /// <summary>
    /// Filled at the first use of a clip and kept, so elements that are added or renamed later are
    /// not found for it.
    /// </summary>
    private readonly Dictionary<Movement, ElementTrack[]> _elements = [];

    /// <summary>Where elements stand by themselves. Once the first clip runs it can no longer be seen.</summary>
    private readonly Dictionary<SceneObject, Vector4> _rests = [];
    private JointPose[] _before = [];
    private bool _hasJointsBefore;

    public Model? Model { get; } = root.Get<Model>();

    /// <summary>What stands now is what the next clip fades from.</summary>
    public void BeginFade(Movement? next)
    {
        // Cleared first, so that without a pose no older copy is faded from. Show leaves the
        // joints of an unseen pose alone, so they may be out of date; then the next clip starts
        // without a fade.
        _hasJointsBefore = false;
        if (Model?.Pose is { } pose)
        {
            if (_before.Length != pose.Joints.Length)
                _before = new JointPose[pose.Joints.Length];
            pose.Joints.CopyTo(_before, 0);
            _hasJointsBefore = pose.IsSeen;
        }
        // Only elements that the next clip moves are noted. Others stay where the last clip left
        // them.
        if (next is not null)
            foreach (var track in ElementsOf(next))
                track.BeginFade();
    }

    /// <summary>False when nobody sees the model: then it costs nothing, and is still to be done.</summary>
    /// <param name="share">How much of the fade is over.</param>
    public bool Show(Movement clip, float time, float share, in Undertones undertones)
    {
        // Elements come before the test for the model, so they move even while nobody sees it.
        foreach (var track in ElementsOf(clip))
            track.Show(time, share);
        if (Model is null)
            return true;
        // Animator does not come to rest on a false, so it calls again in the next frame.
        if (Model.Pose is not { IsSeen: true } pose)
            return false;

        // A joint without tracks is written too, with no move, no turn and size one, so nothing of
        // the last clip remains in it.
        var joints = clip.JointsOf(pose.Names);
        for (var i = 0; i < joints.Length; i++)
            pose.Joints[i] = joints[i].At(time);
        // Mixed in before the fade, so that the fade leads to the finished pose. The other way
        // round, joints with a full undertone would jump to it at once.
        undertones.AddTo(pose);
        if (share < 1 && _hasJointsBefore && _before.Length == joints.Length)
            for (var i = 0; i < joints.Length; i++)
                pose.Joints[i] = JointPose.Mix(_before[i], pose.Joints[i], share);
        pose.MarkWritten();
        return true;
    }

    private ElementTrack[] ElementsOf(Movement clip)
    {
        if (_elements.TryGetValue(clip, out var tracks))
            return tracks;
        var found = new List<ElementTrack>();
        // With a model a name that is not found may be one of its joints, so only a puppet without
        // a model reports it.
        foreach (var (name, track) in clip.Tracks)
            if (Find(root, name) is { } element)
            {
                // TryAdd keeps the place noted for the first clip. By the time a second clip asks,
                // the element may have been moved, and its offsets would add up.
                _rests.TryAdd(element, ElementTrack.Place(element));
                found.Add(new ElementTrack(element, track, _rests[element]));
            }
            else if (Model is null)
                Log.Error($"{root.Path}: the clip \"{clip.Name}\" moves \"{name}\", which is not there");
        return _elements[clip] = [.. found];
    }

    /// <summary>One element may have several names, with blanks between.</summary>
    public static SceneObject? Find(SceneObject at, ReadOnlySpan<char> name)
    {
        // Depth first, and an object comes before its children, so the first match wins. An object
        // called "Arm Left" answers to "Arm" and to "Left", but not to both words together.
        foreach (var word in at.Name.AsSpan().Split(' '))
            if (at.Name.AsSpan()[word].SequenceEqual(name))
                return at;
        foreach (var child in at.Children)
            if (Find(child, name) is { } found)
                return found;
        return null;
    }
}

/// <summary>The joints that go on with another clip, and how much.</summary>
internal readonly record struct Undertones(Undertone? With, float Time, float Share)
{
    public void AddTo(Pose pose)
    {
        // The default value has no With and changes nothing; ClipPlayer passes that.
        if (With is null || Share <= 0)
            return;
        var joints = With.Clip.JointsOf(pose.Names);
        for (var i = 0; i < joints.Length; i++)
            if (Array.IndexOf(With.Joints, pose.Names[i]) >= 0)
                pose.Joints[i] = JointPose.Mix(pose.Joints[i], joints[i].At(Time), Share);
    }
}

/// <summary>A track that has found its element.</summary>
internal sealed class ElementTrack(SceneObject element, Track track, Vector4 rest)
{
    private readonly Graphic? _graphic = element.Get<Graphic>();
    /// <summary>
    /// Alpha goes to a group if there is one. A screen element without a graphic gets one added, so
    /// that its children fade with it.
    /// </summary>
    private readonly CanvasGroup? _group =
        element.Get<CanvasGroup>() ?? (IsGroupThatFades(element, track) ? element.Add<CanvasGroup>() : null);
    private Vector4 _before;

    public static Vector4 Place(SceneObject element) =>
        element.Rect is { } rect ? new Vector4(rect.AnchoredPosition, 0, 0) : new Vector4(element.LocalPosition, 0);

    /// <summary>It has no looks of its own, only children.</summary>
    private static bool IsGroupThatFades(SceneObject element, Track track) =>
        track.Kind == TrackKind.Alpha && element.Rect is not null && element.Get<Graphic>() is null;

    public void BeginFade() => _before = Read();

    public void Show(float time, float share)
    {
        // Move is an offset from the rest: a rest of (100, 20) and a key of (0, 5) give (100, 25).
        // Position is taken as it is.
        var value = track.At(time);
        if (track.Kind == TrackKind.Move)
            value += rest;
        else if (track.Kind == TrackKind.Turn && track.Width == 1 && element.Rect is not null)
            value = new Vector4(0, 0, value.X, 0); // on the screen there is only one way to turn
        // Active is not blended: Read gives 0 for it, so a fade at share 0 would switch the
        // element off.
        Write(share < 1 && track.Kind != TrackKind.Active ? Vector4.Lerp(_before, value, share) : value);
    }

    /// <summary>
    /// Has to read the same member that Write sets for a kind, in the same order of preference, or
    /// a fade would begin with a jump.
    /// </summary>
    private Vector4 Read() =>
        track.Kind switch
        {
            TrackKind.Move or TrackKind.Position => Place(element),
            TrackKind.Turn => new Vector4(element.LocalTurn, 0),
            TrackKind.Scale => new Vector4(element.LocalScale, 0),
            TrackKind.Size when element.Rect is { } rect => new Vector4(rect.SizeDelta, 0, 0),
            TrackKind.Size => new Vector4(element.LocalScale, 0),
            TrackKind.Alpha => new Vector4(_group?.Alpha ?? _graphic?.Colour.A ?? 1),
            TrackKind.Fill => new Vector4((_graphic as Image)?.FillAmount ?? 0),
            TrackKind.Colour when _graphic?.Colour is { } colour => new Vector4(colour.R, colour.G, colour.B, colour.A),
            _ => default,
        };

    private void Write(Vector4 value)
    {
        // Cases for a Rect stand before the general ones, which would otherwise take them. A kind
        // whose target is missing, such as Fill without an Image, matches no case and is passed
        // over.
        switch (track.Kind)
        {
            case TrackKind.Move or TrackKind.Position when element.Rect is { } rect:
                rect.AnchoredPosition = new Vector2(value.X, value.Y);
                break;
            case TrackKind.Move or TrackKind.Position:
                element.LocalPosition = value.AsVector3();
                break;
            case TrackKind.Turn:
                element.LocalTurn = value.AsVector3();
                break;
            case TrackKind.Size when element.Rect is { } rect:
                rect.SizeDelta = new Vector2(value.X, value.Y);
                break;
            case TrackKind.Scale or TrackKind.Size:
                element.LocalScale = value.AsVector3();
                break;
            case TrackKind.Active:
                element.SetActive(value.X > 0);
                break;
            case TrackKind.Alpha when _group is not null:
                _group.Alpha = value.X;
                break;
            case TrackKind.Alpha when _graphic is not null:
                _graphic.Colour = _graphic.Colour.WithAlpha(value.X);
                break;
            case TrackKind.Fill when _graphic is Image image:
                image.FillAmount = value.X;
                break;
            case TrackKind.Colour when _graphic is not null:
                _graphic.Colour = new Colour(value.X, value.Y, value.Z, value.W);
                break;
        }
    }
}
