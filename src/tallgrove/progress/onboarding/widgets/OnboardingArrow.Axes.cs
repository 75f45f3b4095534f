/*
 * Lets single axes of the arrow's place and turn be held while the others move freely. The setters
 * store a value and flags per axis, in one set for the track and one for the look. The arrow's
 * update computes a free place and turn, and passes each axis through Hold, which keeps or
 * replaces it. Near the goal the held values are not used.
 */
namespace Tallgrove.Progress;

/// <summary>One axis that does not follow.</summary>
public sealed class FixedElement
{
    public float Value { get; set; }
    public bool IsFixed { get; set; }

    /// <summary>Counted from what the arrow follows.</summary>
    public bool IsRelative { get; set; }

    public void Reset() => Fix(0, isFixed: false);

    /// <summary>
    /// Overwrites all three, so a plain value set later also ends a relative hold.
    /// </summary>
    internal void Fix(float value, bool isFixed, bool isRelative = false) => (Value, IsFixed, IsRelative) = (value, isFixed, isRelative);

    /// <summary>
    /// With Value 2 and from 5, a free axis gives free, a relative one 7, a plain fixed one 2.
    /// </summary>
    internal float Hold(float free, float from = 0) =>
        !IsFixed ? free
        : IsRelative ? from + Value
        : Value;
}

public sealed class FixedData
{
    public FixedElement x { get; } = new();
    public FixedElement y { get; } = new();
    public FixedElement z { get; } = new();

    public void Reset()
    {
        x.Reset();
        y.Reset();
        z.Reset();
    }
}

/// <summary>What of its place and turn stays as it is, until it hangs over the goal.</summary>
public sealed partial class OnboardingArrow
{
    private readonly FixedData _fixedTrack = new();
    private readonly FixedData _fixedLook = new();

    /// <summary>
    /// The SetActive methods switch only the flag: the value last set, and whether it is relative,
    /// come back with it.
    /// </summary>
    public void SetActiveFixedTrackX(bool isFixed) => _fixedTrack.x.IsFixed = isFixed;

    public void SetActiveFixedTrackY(bool isFixed) => _fixedTrack.y.IsFixed = isFixed;

    public void SetActiveFixedTrackZ(bool isFixed) => _fixedTrack.z.IsFixed = isFixed;

    public void SetFixedTrackX(float value, bool isFixed) => _fixedTrack.x.Fix(value, isFixed);

    public void SetFixedTrackY(float value, bool isFixed) => _fixedTrack.y.Fix(value, isFixed);

    public void SetFixedTrackZ(float value, bool isFixed) => _fixedTrack.z.Fix(value, isFixed);

    /// <summary>
    /// Track hands in the player's height for this axis alone, so the arrow rises and sinks with
    /// the player.
    /// </summary>
    public void SetFixedTrackYRelativeToFrom(float offset, bool isFixed) => _fixedTrack.y.Fix(offset, isFixed, isRelative: true);

    public void ResetFixedTrack() => _fixedTrack.Reset();

    public void SetActiveFixedLookX(bool isFixed) => _fixedLook.x.IsFixed = isFixed;

    public void SetActiveFixedLookY(bool isFixed) => _fixedLook.y.IsFixed = isFixed;

    public void SetActiveFixedLookZ(bool isFixed) => _fixedLook.z.IsFixed = isFixed;

    public void SetFixedLookX(float degrees, bool isFixed) => _fixedLook.x.Fix(degrees, isFixed);

    public void SetFixedLookY(float degrees, bool isFixed) => _fixedLook.y.Fix(degrees, isFixed);

    public void SetFixedLookZ(float degrees, bool isFixed) => _fixedLook.z.Fix(degrees, isFixed);

    public void ResetFixedLook() => _fixedLook.Reset();
}
