using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Corvane.Engine;

/// <summary>The library's solver knows only loose bodies and what stops them.</summary>
public static partial class Physics
{
    private static readonly LayerMask StopsLooseBodies = LayerMask.Of("Ground", "Wall", "LockZone");

    private static readonly List<LooseBody> s_loose = [];
    private static readonly Stack<RigidBody> s_waiting = [];
    private static readonly JVector s_waitingPlace = new(0, -5000, 0);
    private static World? s_world;

    [Lasting]
    private static Task? s_practice;

    private static World World
    {
        get
        {
            s_practice ??= Task.Run(Practise);
            return s_world ??= NewWorld();
        }
    }

    private static World NewWorld() =>
        new()
        {
            Gravity = new JVector(0, -9.81f, 0),
            EnableAuxiliaryContactPoints = false,
            BroadPhaseFilter = new Crowd(),
        };

    /// <summary>The first throw has much code to compile. Done here, while the chapter loads, it holds up no frame.</summary>
    private static void Practise()
    {
        using var world = NewWorld();
        var ground = world.CreateRigidBody();
        ground.AddShape(new BoxShape(10, 1, 10));
        ground.MotionType = MotionType.Static;
        var drop = world.CreateRigidBody();
        drop.AddShape(new SphereShape(0.5f));
        drop.Position = new JVector(0, 1.1f, 0);
        for (var i = 0; i < 20; i++)
            world.Step(0.02f, multiThread: false);
    }

    /// <summary>Those that burst out of one point fly through each other, or they would shoot each other away.</summary>
    private sealed class Crowd : IBroadPhaseFilter
    {
        public bool Filter(IDynamicTreeProxy one, IDynamicTreeProxy other) =>
            !(IsLoose(one, out var hasLanded) && IsLoose(other, out var hasOtherLanded)) || hasLanded && hasOtherLanded;

        private static bool IsLoose(IDynamicTreeProxy proxy, out bool hasLanded)
        {
            var loose = (proxy as RigidBodyShape)?.RigidBody.Tag as LooseBody;
            hasLanded = loose is { HasLanded: true };
            return loose is not null;
        }
    }

    private static void ClearLoose()
    {
        s_loose.Clear();
        s_waiting.Clear();
        s_world?.Dispose();
        s_world = null;
    }

    private static void BuildWall(Solid solid)
    {
        TakeDownWall(solid);
        if (!StopsLooseBodies.Has(solid.Layer) || solid.Collider is Trigger)
            return;
        var wall = World.CreateRigidBody();
        wall.MotionType = MotionType.Static;
        wall.Tag = solid.Collider;
        wall.AddShapes(solid.Shapes.ToArray(), MassInertiaUpdateMode.Preserve);
        solid.Wall = wall;
        solid.PlaceWall();
    }

    private static void TakeDownWall(Solid solid)
    {
        if (solid.Wall is not { } wall)
            return;
        wall.ClearShapes(MassInertiaUpdateMode.Preserve); // or the shapes cannot be used again
        World.Remove(wall);
        solid.Wall = null;
    }

    /// <summary>A ball that weighs 1. Fights throw many: those that are done wait far away for their next throw.</summary>
    internal static RigidBody AddLoose(LooseBody loose, float radius)
    {
        s_loose.Add(loose);
        if (!s_waiting.TryPop(out var body))
        {
            body = World.CreateRigidBody();
            body.AddShape(new SphereShape(radius));
        }
        ((SphereShape)body.Shapes[0]).Radius = radius;
        body.SetMassInertia(1);
        (body.AffectedByGravity, body.Tag) = (true, loose);
        return body;
    }

    internal static void RemoveLoose(LooseBody loose, RigidBody body)
    {
        if (!s_loose.Remove(loose))
            return;
        for (var contacts = body.Contacts.GetEnumerator(); contacts.MoveNext(); contacts = body.Contacts.GetEnumerator())
            World.Remove(contacts.Current); // or the next flight would end where this one did
        (body.AffectedByGravity, body.Tag) = (false, null);
        (body.Velocity, body.AngularVelocity) = (default, default);
        body.Position = s_waitingPlace + new JVector(s_waiting.Count * 10, 0, 0); // they must not touch
        body.DeactivationTime = TimeSpan.Zero;
        s_waiting.Push(body);
    }

    private static void MoveLoose(float seconds)
    {
        if (s_loose.Count == 0)
            return;
        for (var i = 0; i < s_loose.Count; i++)
            s_loose[i].BeforeStep(seconds);
        World.Step(seconds, multiThread: false);
        for (var i = s_loose.Count - 1; i >= 0; i--) // backwards, since a landing may end a flight or begin one
            if (i < s_loose.Count)
                s_loose[i].AfterStep(seconds);
    }
}
