/*
 * Simulates and draws the particles of one loaded effect, with a Flock of fixed capacity for each
 * of its sprays. Play resets the clock; OnLateUpdate, or a direct call of Skip, cuts the time
 * passed into short steps, and in Go each step moves the living, throws new ones and then checks
 * for the end. Stays decides whether a spray's particles are kept in the space of their object or
 * of the world, and throwing, sorting and drawing must agree on it. Both ways of drawing, the
 * interface method for a canvas and DrawAll for the field, meet in the private Draw, which
 * reorders a flock but never ages it.
 */
using System.Numerics;
using Corvane.Engine.Rendering;

namespace Corvane.Engine;

/// <summary>Plays an effect: in the field, or among the elements of a canvas.</summary>
public sealed class Particles : SceneComponent, IInterfaceDrawing
{
    private const float LongestStep = .05f;
    private const float Floor = .05f; // just over the ground

    private EffectFile? _file;
    private Flock[] _flocks = [];
    private float _now;
    private uint _luck = 1;
    private bool _isSpraying;

    /// <summary>Those of one spray that are in the air.</summary>
    private sealed class Flock(Spray spray)
    {
        public readonly Spray Spray = spray;
        /// <summary>
        /// Only the first Count entries are alive; what lies behind them is stale and gets
        /// overwritten.
        /// </summary>
        public readonly Particle[] Flying = new Particle[spray.Most];
        public int Count;
        public float Owed; // of the next one, while it sprays evenly
    }

    /// <summary>
    /// At and Speed are in the object's space if the spray Stays, else in the world's.
    /// </summary>
    private record struct Particle(Vector3 At, Vector3 Speed, float Age, float Life, float Size, float Turn, float Spin, Colour Tint);

    [Set]
    public string Effect
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Load();
            }
        }
    } = "";

    /// <summary>
    /// Read only in OnEnable, so setting it later starts nothing by itself.
    /// </summary>
    [Set]
    public bool PlaysAtOnce { get; set; } = true;

    [Set]
    public bool IgnoresTimeScale { get; set; }

    /// <summary>It sprays, or some still fly.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Until it is stopped, or has sprayed all there is.</summary>
    public bool IsSpraying => _isSpraying;

    /// <summary>Once, when the last one has gone.</summary>
    public event Action? Stopped;

    private bool IsInterface => Object.Rect is not null;

    public void Play()
    {
        // Tries again, since an Effect set without an object, or on a template, loads nothing.
        if (_file is null)
            Load();
        if (_file is null || !IsActiveAndEnabled)
            return;
        (_now, _isSpraying, IsPlaying) = (0, true, true);
        foreach (var flock in _flocks)
            flock.Owed = 0;
    }

    /// <summary>Those that fly end as they would.</summary>
    public void Stop() => _isSpraying = false;

    public void StopAndClear()
    {
        // Everything is emptied before End, because a listener of Stopped may call Play at once.
        _isSpraying = false;
        foreach (var flock in _flocks)
            flock.Count = 0;
        End();
    }

    /// <summary>As if so much time had passed, after a jump.</summary>
    public void Skip(float seconds)
    {
        // Skip(.12f) makes steps of about .05, .05 and .02, so a long frame bends paths no more
        // than short ones do. It leaves early once the effect has ended.
        for (; seconds > 0 && IsPlaying; seconds -= LongestStep)
            Go(MathF.Min(seconds, LongestStep));
    }

    private void Load()
    {
        _file = Effect != "" && Object is { IsTemplate: false } ? Assets.Load<EffectFile>(Effect) : null;
        _flocks = _file is null ? [] : [.. _file.Sprays.Select(spray => new Flock(spray))];
        // The product wraps within 32 bits. The same InstanceId gives the same row of numbers
        // after each load, while Play goes on in that row.
        _luck = (uint)(Object?.InstanceId ?? 1) * 2654435761 | 1;
        if (_file is null)
            StopAndClear();
    }

    protected override void OnEnable()
    {
        Field.Effects.Add(this);
        if (PlaysAtOnce)
            Play();
    }

    protected override void OnDisable()
    {
        Field.Effects.Remove(this);
        // Clears the flags directly instead of through End, so disabling does not raise Stopped.
        foreach (var flock in _flocks)
            flock.Count = 0;
        (_isSpraying, IsPlaying) = (false, false);
    }

    protected override void OnLateUpdate()
    {
        if (IsPlaying)
            Skip(IgnoresTimeScale ? Time.UnscaledDelta : Time.Delta);
    }

    private void End()
    {
        // This check is what keeps Stopped to one call for each run, however often the effect is
        // stopped.
        if (!IsPlaying)
            return;
        IsPlaying = false;
        Guard.TellAll(Stopped);
    }

    // ---- flying

    private void Go(float seconds)
    {
        var before = _now;
        _now += seconds;
        var flying = 0;
        foreach (var flock in _flocks)
        {
            // Moving comes before throwing, so that new particles are first seen where they began,
            // at age 0.
            Move(flock, seconds);
            if (_isSpraying)
                Throw(flock, before, seconds);
            flying += flock.Count;
        }
        if (_now >= _file!.Length)
        {
            if (_file.Loops)
                _now -= _file.Length;
            else
                _isSpraying = false;
        }
        if (flying == 0 && !_isSpraying)
            End();
    }

    private static void Move(Flock flock, float seconds)
    {
        var (spray, flying) = (flock.Spray, flock.Flying);
        // Exponential, so the slowing does not depend on how time is cut: with a drag of 2, two
        // steps of .05 leave exp(-.2), about .82, just as one of .1 does.
        var slowing = MathF.Exp(-spray.Drag * seconds);
        // Backwards, because the last living one fills the gap of a dead one: coming from the end,
        // it has already been moved in this step and must not be moved twice.
        for (var i = flock.Count - 1; i >= 0; i--)
        {
            ref var one = ref flying[i];
            one.Age += seconds;
            if (one.Age >= one.Life)
            {
                one = flying[--flock.Count];
                continue;
            }
            one.Speed = (one.Speed + spray.Pull * seconds) * slowing;
            one.At += one.Speed * seconds;
            one.Turn += one.Spin * seconds;
        }
    }

    private void Throw(Flock flock, float before, float seconds)
    {
        var spray = flock.Spray;
        // The start of the step counts and its end does not, so a moment on the border of two
        // steps falls into just one of them.
        if (spray.Count > 0 && before <= spray.At && spray.At < _now)
            for (var i = 0; i < spray.Count; i++)
                Throw(flock);
        // At a rate of 30 and steps of .016 the debt grows by .48: nothing at .48 and .96, then
        // one at 1.44, and .44 is carried on.
        for (flock.Owed += spray.Rate * seconds; flock.Owed >= 1; flock.Owed--)
            Throw(flock);
    }

    private void Throw(Flock flock)
    {
        // A full flock drops the newcomer. The caller still lowers Owed, so no backlog builds up.
        if (flock.Count == flock.Flying.Length)
            return;
        var spray = flock.Spray;
        var growth = 1f;
        var at = new Vector3(Luck() * 2 - 1, Luck() * 2 - 1, Luck() * 2 - 1) * spray.Area;
        var speed = Beside(spray.Way, spray.Spread.At(Luck()), Luck()) * spray.Speed.At(Luck());
        // Those that don't stay take the object's place, direction and scale once, at birth; later
        // moves of the object leave them alone. TransformNormal keeps the object's position out of
        // the speed.
        if (!Stays(spray))
            (at, speed, growth) = (Object.ToWorld(at), Vector3.TransformNormal(speed, Object.World), Growth);
        // Luck stays below 1, so the tint's index stays inside the array: .7 with three tints
        // gives 2.1, hence index 2.
        flock.Flying[flock.Count++] = new Particle(
            at,
            speed,
            Age: 0,
            spray.Life.At(Luck()),
            spray.Size.At(Luck()) * growth,
            spray.Turn.At(Luck()),
            spray.Spin.At(Luck()),
            spray.Tints[(int)(Luck() * spray.Tints.Length)]
        );
    }

    /// <summary>In the space of its object. In a canvas all do, since popups move as a whole.</summary>
    private bool Stays(Spray spray) => spray.Follows || IsInterface;

    /// <summary>How much larger its object is. A canvas has that in its directions already.</summary>
    private float Growth =>
        IsInterface ? 1
        : Object.Scale is var scale ? MathF.Max(MathF.Abs(scale.X), MathF.Abs(scale.Y))
        : 1;

    private Vector3 Beside(Vector3 way, float degrees, float around)
    {
        if (degrees == 0)
            return way;
        if (IsInterface) // to the left or the right of it
        {
            var (s, c) = MathF.SinCos(float.DegreesToRadians(around < .5f ? degrees : -degrees));
            return new Vector3(way.X * c - way.Y * s, way.X * s + way.Y * c, 0);
        }
        // The helper axis must not be nearly parallel to the way, or the cross product shrinks
        // towards zero and can't be normalised.
        var side = Vector3.Normalize(Vector3.Cross(way, MathF.Abs(way.Y) < .9f ? Vector3.UnitY : Vector3.UnitX));
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        var (round, across) = MathF.SinCos(around * MathF.Tau);
        // A unit way stays of length 1: it leans by the degrees towards a direction that 'around'
        // picks on the circle about it.
        return way * cos + (side * across + Vector3.Cross(way, side) * round) * sin;
    }

    /// <summary>From 0 to 1. Its own, so that effects never change how a game runs.</summary>
    private float Luck() => ((_luck = _luck * 747796405 + 2891336453) >> 8) / 16777216f;

    // ---- to be seen

    void IInterfaceDrawing.Draw(IInterfaceBatch batch, Colour tint)
    {
        ref readonly var world = ref Object.World;
        Draw(batch, tint, new Vector3(world.M11, world.M12, world.M13), new Vector3(world.M21, world.M22, world.M23), Vector3.Zero, null);
    }

    internal static void DrawAll(IInterfaceBatch batch, Camera camera, in View view)
    {
        var hasBegun = false;
        foreach (var effect in Field.Effects)
        {
            if (!effect.IsPlaying || effect.IsInterface || !camera.Layers.Has(effect.Object.Layer))
                continue;
            // Begun only at the first effect that is drawn, so a view without any opens no batch.
            if (!hasBegun)
                batch.Begin(view.From(Vector3.Zero), isInField: true);
            hasBegun = true;
            effect.Draw(batch, Colour.White, view.Right, view.Up, -view.Forward, camera.Picture == "" ? view.Eye : null);
        }
        if (hasBegun)
            batch.End();
    }

    /// <param name="nearer">Towards the camera: they surround what they come from.</param>
    /// <param name="eye">None: it looks at no field, whose ground could cut through them.</param>
    private void Draw(IInterfaceBatch batch, Colour tint, Vector3 right, Vector3 up, Vector3 nearer, Vector3? eye)
    {
        // One buffer for all particles; inside the loop, each stackalloc would take more stack
        // until the method returns.
        Span<Corner> corners = stackalloc Corner[4];
        foreach (var flock in _flocks)
        {
            var spray = flock.Spray;
            var stretch = spray.Sprite is { } sprite ? new Vector2(spray.Size.To) / sprite.Size : Vector2.One;
            // The others had their growth multiplied into Size when thrown; here it would count
            // twice.
            var growth = Stays(spray) ? Growth : 1;
            if (!IsInterface)
                SortByDepth(flock, Stays(spray) ? ToLocal(nearer) : nearer);
            var above = spray.IsFlat ? null : eye;
            // Flat ones lie along the object's own axes and are neither shifted to the camera nor
            // lifted out of the ground.
            var (x, y, shift) = spray.IsFlat && !IsInterface ? (Object.Right, Object.Forward, Vector3.Zero) : (right, up, nearer);
            foreach (ref readonly var one in flock.Flying.AsSpan(0, flock.Count))
            {
                var share = one.Age / one.Life;
                var colour = (spray.Fade is { } fade ? Colour.Mix(one.Tint, fade, share) : one.Tint) * tint;
                // Half the edge, since the corners lie on both sides of the middle: a size of 2
                // reaches 1 each way.
                var size = one.Size * growth * spray.Grow.At(share) / 2;
                if (size <= 0)
                    continue;
                var (sin, cos) = MathF.SinCos(float.DegreesToRadians(one.Turn));
                var at = (Stays(spray) ? Object.ToWorld(one.At) : one.At) + shift * size;
                var (a, b) = ((x * cos + y * sin) * size, (y * cos - x * sin) * size);
                // With an eye at height 4.55, a corner at -.45 goes .5 / 5, a tenth of the way
                // towards it, and ends at .05. On that line it still covers the same spot of the
                // picture.
                corners[0] = new Corner(LiftOut(at - a + b, above), Vector2.Zero);
                corners[1] = new Corner(LiftOut(at + a + b, above), Vector2.UnitX);
                corners[2] = new Corner(LiftOut(at + a - b, above), Vector2.One);
                corners[3] = new Corner(LiftOut(at - a - b, above), Vector2.UnitY);
                batch.Draw(spray.Sprite, stretch, corners, colour.WithAlpha(colour.A * Math.Clamp(spray.Alpha.At(share), 0, 1)));
            }
        }
    }

    /// <summary>Out of the ground, to where it looks the same.</summary>
    private static Vector3 LiftOut(Vector3 corner, Vector3? eye) =>
        eye is { Y: > Floor } above && corner.Y < Floor ? Vector3.Lerp(corner, above, (Floor - corner.Y) / (above.Y - corner.Y)) : corner;

    /// <summary>A direction, as its object sees it.</summary>
    private Vector3 ToLocal(Vector3 way)
    {
        // Dot products with the rows, not an inverse: a local position times this result equals
        // its turned and scaled form times 'way', so the depths compare rightly even on a scaled
        // object.
        ref readonly var world = ref Object.World;
        return new Vector3(
            Vector3.Dot(way, new Vector3(world.M11, world.M12, world.M13)),
            Vector3.Dot(way, new Vector3(world.M21, world.M22, world.M23)),
            Vector3.Dot(way, new Vector3(world.M31, world.M32, world.M33))
        );
    }

    /// <summary>The farthest first, or the back of a ring covers its front. They stay nearly sorted from frame to frame.</summary>
    private static void SortByDepth(Flock flock, Vector3 nearer)
    {
        var flying = flock.Flying;
        for (var i = 1; i < flock.Count; i++)
        {
            // A smaller product with 'nearer' means farther away, so rising order draws the
            // farthest first. Equal ones keep their order, as only a strictly greater one is
            // pushed back.
            var (one, near, to) = (flying[i], Vector3.Dot(flying[i].At, nearer), i);
            for (; to > 0 && Vector3.Dot(flying[to - 1].At, nearer) > near; to--)
                flying[to] = flying[to - 1];
            flying[to] = one;
        }
    }
}
