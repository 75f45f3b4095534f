/*
 * Keeps what an element would like to be on each axis, and has it arranged again when that may
 * have changed. ContentChanged forgets the kept wishes, queues the element and climbs to the
 * groups that depend on it; Arrangement later calls Arrange, which fits the element and has its
 * group place the children. SizeChanged passes a new size on. Wishes are worked out only when
 * asked for, and the one for the height uses the current width, so widths have to be settled
 * first.
 */
using System.Numerics;

namespace Corvane.Engine;

/// <summary>
/// The order gives the values 0, 1, 2, 3. Both is therefore X | Y, and axis + 1 is the flag of an
/// axis.
/// </summary>
[Flags]
internal enum Axes
{
    None,
    X,
    Y,
    Both,
}

/// <summary>What the element would like to be, and who has to look at it again when that changes.</summary>
public sealed partial class RectTransform
{
    private bool _arePartsKnown;
    private bool _isHeard;
    private Canvas? _canvas;
    private Graphic? _graphic;
    private LayoutGroup? _group;
    private ContentFitter? _fitter;
    private LayoutElement? _element;

    private Axes _due;
    private Axes _known;
    private Vector2 _least = new(-1);
    private Vector2 _preferred = new(-1);
    private Vector2 _flexible = new(-1);

    internal Canvas? Canvas => Parts()._canvas;
    internal Graphic? Graphic => Parts()._graphic;
    /// <summary>
    /// Enabled is read each time, so switching a group off needs no new search.
    /// </summary>
    internal LayoutGroup? Group => Parts()._group is { Enabled: true } group ? group : null;
    private ContentFitter? Fitter => Parts()._fitter is { Enabled: true } fitter ? fitter : null;
    internal bool IsIgnored => Parts()._element is { Enabled: true, IsIgnored: true };

    /// <summary>Waits to hear that it was resized.</summary>
    internal bool IsTellingDue;

    /// <summary>Components came or went.</summary>
    internal void PartsChanged() => _arePartsKnown = false;

    private RectTransform Parts()
    {
        if (_arePartsKnown)
            return this;
        _arePartsKnown = true;
        (_canvas, _graphic, _group, _fitter, _element, _isHeard) = (null, null, null, null, null, false);
        var components = Object.Components;
        for (var i = 0; i < components.Count; i++)
        {
            _isHeard |= components[i].HookSet.RectChanged;
            // The first of each kind counts; later ones are passed over.
            switch (components[i])
            {
                case Canvas canvas:
                    _canvas ??= canvas;
                    break;
                case Graphic graphic:
                    _graphic ??= graphic;
                    break;
                case LayoutGroup group:
                    _group ??= group;
                    break;
                case ContentFitter fitter:
                    _fitter ??= fitter;
                    break;
                case LayoutElement element:
                    _element ??= element;
                    break;
            }
        }
        return this;
    }

    // ---- wishes; axis 0 is x, 1 is y

    internal float Least(int axis) => Wishes(axis)._least[axis];

    internal float Preferred(int axis) => Wishes(axis)._preferred[axis];

    internal float Flexible(int axis) => Wishes(axis)._flexible[axis];

    private RectTransform Wishes(int axis)
    {
        var bit = (Axes)(axis + 1);
        if ((_known & bit) != 0)
            return this;
        // Marked before asking, so that a change coming in meanwhile clears the mark again and is
        // not lost.
        _known |= bit;
        if (Group is { } group)
            (_least[axis], _preferred[axis], _flexible[axis]) = group.Wish(axis);
        else
        {
            _least[axis] = 0;
            _preferred[axis] = Graphic?.PreferredSizeIn(axis == 0 ? float.PositiveInfinity : _size.X)[axis] ?? 0;
            _flexible[axis] = 0;
        }
        // Group has run Parts by now, so the field is current. 0 is a real wish here; a negative
        // one leaves what was found.
        if (_element is { Enabled: true } element)
        {
            if (element.Least[axis] >= 0)
                _least[axis] = element.Least[axis];
            if (element.Preferred[axis] >= 0)
                _preferred[axis] = element.Preferred[axis];
            if (element.Flexible[axis] >= 0)
                _flexible[axis] = element.Flexible[axis];
        }
        // A least of 120 lifts a preferred 80 to 120.
        _preferred[axis] = Math.Max(_least[axis], _preferred[axis]);
        return this;
    }

    /// <summary>Its size after it has fitted itself to what is in it.</summary>
    internal float FittedSize(int axis)
    {
        Fit(axis);
        return _size[axis];
    }

    private Axes Fits => Fitter is { } fitter ? (fitter.FitsWidth ? Axes.X : 0) | (fitter.FitsHeight ? Axes.Y : 0) : 0;

    private void Fit(int axis)
    {
        if ((Fits & (Axes)(axis + 1)) == 0)
            return;
        var most = _fitter!.Most[axis];
        var size = Preferred(axis);
        if (most > 0 && size > most)
            // what breaks gets narrower
            size = axis == 0 && Graphic is { } graphic ? Math.Min(graphic.PreferredSizeIn(most).X, most) : most;
        if (size != _size[axis])
            SizeOn(axis, size);
    }

    /// <summary>By the group above: counted from the left or from the top.</summary>
    internal void PlaceOn(int axis, float start, float size)
    {
        // Anchored to the left or the top edge, with y running upwards. Start 10, size 40 and a
        // pivot of 0.5 give 30 on x and -30 on y.
        var (anchor, position) = axis == 0 ? (0, start + size * _pivot.X) : (1, -start - size * (1 - _pivot.Y));
        if (_anchorMin[axis] == anchor && _anchorMax[axis] == anchor && _position[axis] == position && _sizeDelta[axis] == size)
            return;
        (_anchorMin[axis], _anchorMax[axis], _position[axis], _sizeDelta[axis]) = (anchor, anchor, position, size);
        Renew();
    }

    /// <summary>Its turn to fit itself and to place its children.</summary>
    internal void Arrange(int axis)
    {
        var bit = (Axes)(axis + 1);
        // Cleared before the work, so that a change made during it can queue the element again.
        _due &= ~bit;
        if (IsDestroyed)
            return;
        // The group above owns the size on the axes it sets, so fitting there would work against
        // it. Fitting comes before the children are placed, since their places hang on the new
        // size.
        if (!(Above?.Group is { } above && !IsIgnored && (above.Sets & bit) != 0))
            Fit(axis);
        Group?.Arrange(axis);
    }

    // ---- changes

    /// <summary>What is in it would like another size: tells everybody whose own size or places hang on that.</summary>
    internal void ContentChanged(Axes axes = Axes.Both)
    {
        for (var at = this; ; )
        {
            at._known &= ~axes;
            var fits = at.Fits & axes;
            if (fits != 0 || at.Group is not null)
                at.MakeDue(axes);
            // Stops where nobody above depends on it: there is no group, it is ignored, or the
            // group leaves its size alone and it does not fit itself either.
            if (at.Above is not { Group: { } group } above || at.IsIgnored || ((group.Sets & axes) | fits) == 0)
                return;
            at = above;
        }
    }

    private void SizeChanged(bool x, bool y)
    {
        var axes = (x ? Axes.X : 0) | (y ? Axes.Y : 0);
        Redraw();
        if (Group is not null)
        {
            // Another width may break the content otherwise, so the wished height is out of date.
            if (x)
                _known &= ~Axes.Y;
            MakeDue(x ? Axes.Both : Axes.Y);
        }
        else if (x && Graphic is Label)
            ContentChanged(Axes.Y);
        // A group that is placing its children just now caused the change itself; telling it would
        // make it due again for its own work.
        if (Above is { Group: not null } above && above != Arrangement.Current && !IsIgnored)
            above.ContentChanged(axes);
        if (_isHeard)
            Arrangement.TellLater(this);
    }

    private void MakeDue(Axes axes)
    {
        // Add refuses what is inactive; the bit then stays clear, so that a later change tries
        // again.
        var missing = axes & ~_due;
        if (missing != 0 && Arrangement.Add(this, missing))
            _due |= missing;
    }

    private void Redraw()
    {
        if (Graphic is { } graphic)
            graphic.IsGeometryOld = true;
    }
}
