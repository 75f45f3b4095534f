/*
 * Lets a player run blindly after an arrow, a pin or the ring and checks that he gets to the goal
 * in time. Each test opens the lands, sets the goal and hands Follow a function that reads the
 * pointer as a direction on the screen. Follow asks it anew each frame, turns the answer into a
 * direction on the ground with Right and Ahead, and pushes the stick that way.
 */
using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>He knows nothing of the field, and only runs where the screen points.</summary>
public sealed class SignpostTests : ChapterFixture
{
    [Fact]
    public void WhoeverFollowsALessonsArrowArrives()
    {
        var goal = GetGoalBehindBorders();
        var view = RenewOnboardingManager.View!;
        view.ShowArrowInWorld(goal, 8, 6);
        Stage.Play(1);
        // This arrow stands in the world, so its direction is first split into its shares along
        // Right and Ahead, the form Follow expects.
        Follow(() => new Vector2(Vector3.Dot(view.Arrow.Object.Forward, Right), Vector3.Dot(view.Arrow.Object.Forward, Ahead)), goal, 30);
    }

    [Fact]
    public void WhoeverFollowsAPinArrives()
    {
        var goal = GetGoalBehindBorders();
        var tip = Pin(goal);
        // The tip points up when unturned. While it is hidden the answer is null, and Follow heads
        // straight for the goal.
        Follow(() => tip.ActiveInHierarchy ? Vector3.Transform(Vector3.UnitY, tip.LocalRotation).AsVector2() : null, goal, 30);
    }

    /// <summary>Another house is nearer through the air, and twice as far on foot.</summary>
    [Fact]
    public void WhoeverFollowsTheRingComesHomeTheShortWay()
    {
        OpenLands();
        BuildingManager.DEV_Active(2);
        Settle();
        Walk(new Vector3(132, 0, 141));
        Settle();
        UserManager.AddCargoAmount(ECurrencyType.Meat, 100000, useLimit: true);
        Stage.Play(1.5);
        var ring = Part(SceneObject.Find<NavigatorCircleView>()!, "_viewportRTF");
        // The ring's turn is in degrees and counts against the clock: 0 points up the screen, 90
        // to the left.
        Follow(() => Vector3.Transform(Vector3.UnitY, Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(ring.LocalTurn.Z))).AsVector2(), Player.Home!, 20);
    }

    private SceneObject Pin(SceneObject goal)
    {
        var pin = Assets.Load<SceneObject>("SuddenEnemy/SuddenEnemyIndicatorView")!.Copy(new SceneObject("Canvas").Add<Canvas>().Object).Get<SuddenEnemyIndicatorView>()!;
        pin.Init();
        pin.SetTarget(Player.Object, goal);
        return Part(pin, "_arrowPivotRTF");
    }

    /// <summary>Straight ahead of there lie borders and water.</summary>
    private SceneObject GetGoalBehindBorders()
    {
        OpenLands();
        Player.RestoreHPAll(); // he has grown, but one bite would still end him
        Walk(new Vector3(59, 0, 40));
        return new SceneObject("Egg") { Position = new Vector3(132, 0, -47) };
    }

    private void OpenLands()
    {
        UserManager.DEV_SetLevel(17);
        Stage.Play(3);
        Settle();
        // Raised so that the long ways can be run within the 20 or 30 seconds Follow is given.
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.Speed, 35);
    }

    private static Vector3 Right => Camera.Main!.Object.Right;
    /// <summary>
    /// The camera looks down at the field, so its direction is flattened and brought back to length
    /// 1, to weigh as much as Right.
    /// </summary>
    private static Vector3 Ahead => (Camera.Main!.Object.Forward with { Y = 0 }).Normalised();

    /// <summary>
    /// Inactive parts are searched too, since a pointer may be hidden at first. The name must exist
    /// in the view, or this throws.
    /// </summary>
    private static SceneObject Part(UIBase view, string name) => view.Object.GetAllInChildren<RectTransform>(includeInactive: true).Find(part => part.Object.Name == name)!.Object;

    /// <param name="getWay">On the screen. None: he sees the goal.</param>
    private void Follow(Func<Vector2?> getWay, SceneObject goal, float seconds)
    {
        const float THERE = 14;
        var unhurt = CharacterBase.DisableDamage();
        var (stick, end) = (Player.CreateJoypadInputContext()!, Time.Now + seconds);
        stick.BeginControl();
        // Ends on arrival within 14 units or when the time is up; the assertion after the loop
        // tells which it was.
        for (; Time.Now < end && Left() > THERE; Stage.Frame())
            Taps.Push(stick, getWay() is { } way ? Right * way.X + Ahead * way.Y : goal.Position - Player.Object.Position);
        stick.EndControl();
        unhurt.Expire();
        Assert.True(Left() <= THERE, $"still {Left():0} m away at {Player.Object.Position:0}");

        // Measured along the ground, so a goal at another height can still be reached.
        float Left() => Vector3.Distance(Player.Object.Position with { Y = 0 }, goal.Position with { Y = 0 });
    }
}
