namespace Tallgrove.Game;

/// <summary>Stands in the box of whatever floats over the field for who has stopped there. Notes and pins keep off it.</summary>
public class FieldSign : BehaviourBase
{
    private static readonly List<FieldSign> s_showing = Restart.Emptied(new List<FieldSign>());

    public static bool IsShowing => s_showing.Count > 0;

    /// <summary>A ring on the ground takes none.</summary>
    public static void AddPlacesTo(List<Rect> places)
    {
        foreach (var sign in s_showing)
            if (sign.Object.Rect.Exists(out var place))
                places.Add(place.Bounds);
    }

    protected override void OnEnable() => s_showing.Add(this);

    protected override void OnDisable() => s_showing.Remove(this);
}
