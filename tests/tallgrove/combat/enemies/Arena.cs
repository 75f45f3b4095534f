/*
 * Sets up a duel between a player and an enemy on an open field and drives it frame by frame. The
 * constructor makes the Stage first, then the walking area and the pools, and the Duel last; the
 * properties pass on what the Duel holds. Play updates the enemy's Mind, runs the caller's action
 * and advances the Stage by a frame, and PlayUntil repeats that until a condition holds. Given
 * WalkOutOfMarks as the action, the player leaves marked areas while the fight goes on.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Combat;

/// <summary>A plain field on which one enemy, in its own body, meets a player who can stay or walk out of marks.</summary>
internal sealed class Arena : IDisposable
{
    private const float WalkingSpeed = 8;
    private const float PlayerRadius = Duel.PlayerRadius;
    private const float Step = 0.25f;
    private const float FarEnough = 20;

    private readonly Duel _duel;

    public Arena()
    {
        Stage = new Stage();
        Navigation.SetArea(new OpenField());
        UIPool.Init();
        IngameObjectPool.Init(); // for shots
        _duel = new Duel(default);
    }

    public Stage Stage { get; }
    public Fighter Player => _duel.Player;
    public Fighter Enemy => _duel.Enemy;
    public EnemySharedContext Context => _duel.Context;
    public EnemyFSMController Mind => _duel.Mind;
    public Animator Animator => _duel.Animator;
    public Fighter? Target
    {
        get => _duel.Target;
        set => _duel.Target = value;
    }

    public void Dispose() => Stage.Dispose();

    /// <inheritdoc cref="Duel.Meet"/>
    public void Meet(EEnemyType type, IEnemyPresetBundle? bundle, float distance, PathHelper.Path? path = null)
    {
        _duel.Leave();
        Stage.Frame();
        _duel.Meet(type, bundle, distance, path);
    }

    public bool IsHurt => Player.HP < Player.MaxHP;

    public void Play(double seconds, Action? eachFrame = null)
    {
        for (var end = Time.Now + seconds; Time.Now < end; )
        {
            // The mind moves first, so that eachFrame can answer within the same frame.
            Mind.Update();
            eachFrame?.Invoke();
            Stage.Frame();
        }
    }

    public bool PlayUntil(Func<bool> isTrue, double longest = 10)
    {
        // Play runs at least one frame for any time above 0, so the condition is looked at between
        // short steps. It is asked once more for the result and should therefore change nothing
        // itself.
        for (var end = Time.Now + longest; Time.Now < end && !isTrue(); )
            Play(0.01);
        return isTrue();
    }

    /// <summary>As somebody does who has just seen the mark: the shortest way out of all that are there.</summary>
    public void WalkOutOfMarks()
    {
        var marks = Marks.Seen;
        if (!IsMarked(marks, Player.Object.Position))
            return;
        var best = (Length: FarEnough, Way: Vector3.Zero);
        for (var turn = 0; turn < 16; turn++)
        {
            // Sixteen directions, 22.5 degrees apart, are searched outwards in steps of 0.25. A
            // free point shortens best.Length, which ends this direction and limits the later
            // ones, so the first of equally short ways wins. If none is free within 20, the way
            // stays zero and the player stands still.
            var way = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, turn * 22.5f, 0)));
            for (var length = Step; length < best.Length; length += Step)
                if (!IsMarked(marks, Player.Object.Position + way * length))
                    best = (length, way);
        }
        Player.Object.Position += best.Way * (WalkingSpeed * Time.Delta);
    }

    public bool IsMarked(Vector3 point) => IsMarked(Marks.Seen, point);

    private static bool IsMarked(List<Marks.Mark> marks, Vector3 point) =>
        marks.Exists(mark =>
        {
            // Height does not count. A rectangle begins at its anchor, with Size.Y as its length
            // and Size.X as its full width; other marks are sectors with Size.X as radius. Both
            // grow by the player's radius, and a sector's angle by 5 degrees on each side: a Width
            // of 90 covers 50 degrees either way.
            var way = (point - mark.Anchor) with { Y = 0 };
            var (ahead, aside) = (Vector3.Dot(way, mark.Forward), MathF.Abs(Vector3.Dot(way, Vector3.Cross(Vector3.UnitY, mark.Forward))));
            return mark.Kind == EAreaMarkerType.Rectangle
                ? ahead > -PlayerRadius && ahead < mark.Size.Y + PlayerRadius && aside < mark.Size.X / 2 + PlayerRadius
                : way.Length() < mark.Size.X + PlayerRadius
                    && MathF.Abs(float.RadiansToDegrees(MathF.Atan2(aside, ahead))) < mark.Width / 2 + 5;
        });
}
