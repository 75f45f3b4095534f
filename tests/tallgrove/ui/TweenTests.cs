/*
 * Checks the tweens and loops of TweenUtil and the easing functions of EaseUtil. The tween tests
 * scale one target that starts at size 1, let the stage play for a given time and read the size
 * back through Size. Done collects callbacks in _story, so their number can be compared along with
 * the size. The easing tests need no scene time and compare plain numbers.
 */
using System.Numerics;
using static Tallgrove.Core.TweenUtil;

namespace Tallgrove.Tests.UI;

public sealed class TweenTests : IDisposable
{
    private readonly Stage _stage = new();
    /// <summary>
    /// VisibleFollower serves here as a plain component to hand to the tweens; it is given no
    /// followers.
    /// </summary>
    private readonly SceneComponent _target = new SceneObject("Target").Add<VisibleFollower>();
    private string _story = "";

    public void Dispose() => _stage.Dispose();

    private float Size => _target.Object.LocalScale.X;

    private void Done(int token) => _story += "done";

    /// <summary>
    /// A yoyo goes there and back within the one duration, so it reaches 3 at half time and is back
    /// at 1 at the end.
    /// </summary>
    [Theory]
    [InlineData(false, 1, 2, 3)]
    [InlineData(true, 1, 3, 1)]
    public void ATweenEndsExactlyAndTellsOnce(bool isYoyo, float begin, float middle, float end)
    {
        var token = TweenScale(_target, new Vector3(3), (isYoyo, 1), Done);
        Assert.Equal(begin, Size);
        _stage.Play(0.5);
        Assert.Equal(middle, Size, 0.1f);
        Assert.Equal((true, ""), (token.IsValid, _story));
        _stage.Play(0.6);
        Assert.Equal((end, false, "done"), (Size, token.IsValid, _story));

        TweenScale(_target, new Vector3(5), (false, 0), Done); // without a duration it is over at once
        Assert.Equal((5, "donedone"), (Size, _story));
    }

    [Fact]
    public void AStoppedTweenStaysWhereItIs()
    {
        var token = TweenScale(_target, new Vector3(3), (false, 1), Done);
        _stage.Play(0.5);
        var size = Size;
        // The first Stop ends a running tween and returns true; the second finds nothing to stop.
        // A stopped tween does not call Done.
        Assert.Equal((true, false), (token.Stop(), token.Stop()));
        _stage.Play(1);
        Assert.Equal((size, ""), (Size, _story));

        LoopScale(_target, new Vector3(3), (true, 1));
        // The loop loses its target while running and must end without an error.
        _target.Object.Destroy();
        _stage.Play(1);
        Complaints.None(_stage.Errors);
    }

    /// <summary>A change of the game's speed on the way must not make it leap.</summary>
    [Theory]
    [InlineData(TimeType.Scale, 1.75f)]
    [InlineData(TimeType.FixedScale, 1.75f)]
    [InlineData(TimeType.Unscale, 2)]
    [InlineData(TimeType.FixedUnscale, 2)]
    public void EachClockRunsOn(TimeType clock, float expected)
    {
        // The clocks must be well past zero first, or a tween that applied the new speed to time
        // already gone would hardly show it. Scaled clocks then count 0.5 + 0.25 of 2 seconds,
        // giving 1 + 2 * 0.375 = 1.75; unscaled ones count 1 second, giving 2.
        _stage.Play(5);
        TweenScale(_target, new Vector3(3), new Params(clock) { secDuration = 2 });
        _stage.Play(0.5);
        Time.Scale = 0.5f;
        _stage.Play(0.5);
        Assert.Equal(expected, Size, 0.05f);
    }

    [Fact]
    public void LoopsThatBeganTogetherStayTogether()
    {
        var other = new SceneObject("Other").Add<VisibleFollower>();
        // Both loops share these parameters, so their phase does not depend on when they were
        // started. At 1.65 seconds both are at 1.65; counted from its own start, the second would
        // be at 1.35.
        var together = new Params(TimeType.Scale, 0) { secDuration = 1 };
        LoopScale(_target, Vector3.One, new Vector3(2), together);
        _stage.Play(0.3);
        LoopScale(other, Vector3.One, new Vector3(2), together);
        _stage.Play(1.35);
        Assert.Equal(Size, other.Object.LocalScale.X);
        Assert.Equal(1.65f, Size, 0.03f);
    }

    /// <summary>
    /// Some curves miss their ends slightly: ExpoIn begins at 2 to the power of -10, about 0.00098,
    /// and not at 0.
    /// </summary>
    [Theory]
    [InlineData(EaseType.SineOut, 0.5f, 0.70711f)]
    [InlineData(EaseType.QuadOut, 0.5f, 0.75f)]
    [InlineData(EaseType.QuintIn, 0.5f, 0.03125f)]
    [InlineData(EaseType.ExpoIn, 0, 0.0009766f)]
    [InlineData(EaseType.CircOut, 0.5f, 0.86603f)]
    [InlineData(EaseType.BackIn, 0.42f, -0.1f)]
    [InlineData(EaseType.BackOut, 0.58f, 1.1f)]
    [InlineData(EaseType.ElasticIn, 0, -0.00048828f)]
    [InlineData(EaseType.ElasticOut, 1, 1.00048828f)]
    [InlineData(EaseType.BounceOut, 0.5f, 0.765625f)]
    [InlineData(EaseType.BounceIn, 0.5f, 0.234375f)]
    public void ThingsGatherSpeedAndComeToRest(EaseType type, float share, float expected)
    {
        Assert.Equal(expected, EaseUtil.Interpolate(type, share), 0.0005f);
        // With two types the first fills the first half at half height: QuadOut at 0.25 gives 0.75
        // / 2. The small subtraction keeps a share of 1 just below the switch to Linear.
        Assert.Equal(expected / 2, EaseUtil.Interpolate(type, EaseType.Linear, share / 2 - 0.00001f), 0.0005f);
        Assert.Equal([0, 0.25f, 0.5f, 1], EaseUtil.ToAnimationCurve(type, 4).Keys.ToArray().Select(static key => key.Time));
    }

    /// <summary>
    /// QuadOut(0.05) is 1 - 0.95 * 0.95 = 0.0975. A curve that lay flat at its keys would lag
    /// behind this just after the start.
    /// </summary>
    [Fact]
    public void NothingStopsAtTheKeysOfASampledCurve() =>
        Assert.Equal(EaseUtil.QuadOut(0.05f), EaseUtil.ToAnimationCurve(EaseType.QuadOut, 5).At(0.05f), 0.02f);

    [Fact]
    public void WhatIsMissingIsNamed()
    {
        // Both arguments are null here, and the message shows that the first is checked first.
        // Assert.Throws wants exactly ArgumentException, so a derived type would fail.
        Assert.Equal(
            "TweenUtil : to is null",
            Assert.Throws<ArgumentException>(() => TweenPosition(null!, (SceneComponent)null!, (false, 1))).Message
        );
        Assert.Equal(
            "TweenUtil : form is null",
            Assert.Throws<ArgumentException>(() => TweenPosition(_target, (SceneComponent)null!, (false, 1))).Message
        );
        Assert.Equal("TweenUtil : job is null", Assert.Throws<ArgumentException>(() => TweenManual(null!, (false, 1))).Message);
    }
}
