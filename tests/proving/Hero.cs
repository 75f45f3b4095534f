/*
 * Moves the hero by the drag of the pointer and lets him bite by himself, both from OnUpdate. Bite
 * asks Crowd for the nearest living beast and calls its Suffer; beasts answer through Suffer here,
 * and Meat through Take. SideOf shares out the places around him, and its array of five is the
 * limit on how many beasts chase at once.
 */
using System.Numerics;

namespace Tallgrove.Proving;

/// <summary>Runs where the pointer drags, and bites what comes near.</summary>
public sealed class Hero : SceneComponent
{
    private const float Speed = 9;
    private const float Ease = 8;
    private const float Reach = 4.2f;
    private const float BiteLength = .8f;
    private const float BiteMoment = .34f;
    private const float DragLength = 60;

    private static readonly int s_moveSpeed = Animator.Hash("MoveSpeed");
    private static readonly int s_attack = Animator.Hash("Attack");

    private readonly Beast?[] _pack = new Beast?[5];
    private Model _model = null!;
    private Animator _animator = null!;
    private NavAgent _agent = null!;
    private Vector3 _velocity;
    private float _sinceStep;
    private float _sinceBite = BiteLength;
    private bool _hasBitten;

    [Set]
    private Particles? _dust;

    public int Meat { get; private set; }

    protected override void OnStart() => (_model, _animator, _agent) = (Get<Model>()!, Get<Animator>()!, Get<NavAgent>()!);

    protected override void OnUpdate()
    {
        Run();
        Bite();
        _model.Flash = MathF.Max(0, _model.Flash - Time.Delta * 6);
    }

    private void Run()
    {
        var pointer = Input.Pointer;
        // A drag of 60 from where the pointer was pressed gives full speed and 30 gives half; the
        // check below caps longer ones.
        var drag = pointer.IsDown ? (pointer.Position - pointer.PressedAt) / DragLength : Vector2.Zero;
        if (drag.Length() > 1)
            drag /= drag.Length();
        // up on the screen is away from the camera
        var (ahead, right) = Camera.Main is { IsDestroyed: false } camera
            ? (camera.Object.Forward, camera.Object.Right)
            : (Vector3.UnitZ, Vector3.UnitX);
        var wanted = ((ahead with { Y = 0 }).Normalised() * drag.Y + right * drag.X) * Speed;
        // The exponential makes the easing independent of the frame rate: at 60 frames a second,
        // about an eighth of the gap closes in each.
        _velocity = Vector3.Lerp(_velocity, wanted, 1 - MathF.Exp(-Ease * Time.Delta));
        var speed = _velocity.Length();
        _animator.SetFloat(s_moveSpeed, speed < .3f ? 0 : speed / Speed * 1.4f);
        // Below this he neither moves nor turns, so he keeps facing the way he last ran while the
        // remaining speed fades.
        if (speed < .3f)
            return;
        _agent.Move(_velocity * Time.Delta);
        if (Angles.Towards(_velocity) is { } turn)
            Object.Rotation = Quaternion.Slerp(Object.Rotation, turn, 1 - MathF.Exp(-12 * Time.Delta));
        _sinceStep += Time.Delta;
        // Dust comes at most every .3 s, and only from a speed of 5.4 upwards.
        if (_sinceStep < .3f || speed < Speed * .6f)
            return;
        _sinceStep = 0;
        _dust.Alive()?.Play();
    }

    /// <summary>
    /// One bite lasts .8 s and hurts once, at .34 s, when _hasBitten closes it for the rest of that
    /// time. The victim is looked up at that moment, not when the bite starts, and from 1 further
    /// away, so prey that backs off a little is still hit.
    /// </summary>
    private void Bite()
    {
        _sinceBite += Time.Delta;
        if (!_hasBitten && _sinceBite >= BiteMoment)
        {
            _hasBitten = true;
            Crowd.Nearest(Object.Position, Reach + 1).Alive()?.Suffer(Object.Position);
        }
        if (_sinceBite < BiteLength)
            return;
        var isNear = Crowd.Nearest(Object.Position, Reach).Exists();
        _animator.SetBool(s_attack, isNear);
        if (isNear)
            (_sinceBite, _hasBitten) = (0, false);
    }

    /// <summary>So few chase him at once, each from its own side. None: it has no place among them.</summary>
    public Vector3? SideOf(Beast beast)
    {
        // A beast that already has a place keeps it, so its side doesn't change from one thought
        // to the next.
        var side = Array.IndexOf(_pack, beast);
        // A place is free again once its holder is gone, dead or no longer chasing; nobody has to
        // hand it back.
        if (side < 0)
            side = Array.FindIndex(_pack, other => !other.Exists() || !other.IsAlive || !other.IsChasing);
        if (side < 0)
            return null;
        _pack[side] = beast;
        // Five places lie 72 degrees apart: place 0 gives (0, 0, 1), place 1 about (.95, 0, .31).
        var (sin, cos) = MathF.SinCos(side * MathF.Tau / _pack.Length);
        return new Vector3(sin, 0, cos);
    }

    public void Suffer() => _model.Flash = .8f;

    public void Take() => Meat++;
}
