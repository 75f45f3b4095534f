/*
 * Checks that SimpleTransformer2 brings a target to anchors found by key, and that VisibleFollower
 * hands its object's activity on to others. The constructor sets the scene: anchors, an end at x =
 * 10 with scale 2, and a curve that stays at 1.2. A test starts a change, lets the stage play past
 * its duration and compares the target with the end. Done appends to _story, so a callback that is
 * missing or comes twice shows.
 */
using System.Numerics;
using static Tallgrove.Core.SimpleTransformer2;

namespace Tallgrove.Tests.UI;

public sealed class TransformerTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly SceneObject _target = new("Target");
    private readonly SceneObject _end = new("End");
    private readonly SimpleTransformer2 _transformer = new SceneObject("Transformer").Add<SimpleTransformer2>();
    private string _story = "";

    public TransformerTests()
    {
        // Two anchors share the key "end". Old stays at the origin, so a result of 12 or 10 can
        // only come from the later one.
        _transformer._infos =
        [
            MakeAnchor(new SceneObject("Old"), "end"),
            MakeAnchor(_end, "end"),
            MakeAnchor(new SceneObject("Middle") { Position = new Vector3(5, 5, 0) }, "middle"),
        ];
        _transformer._curves = [new("beyond", new Curve(new(0, 1.2f), new(1, 1.2f)))];
        _end.Position = new Vector3(10, 0, 0);
        _end.LocalScale = new Vector3(2);
    }

    public void Dispose() => _stage.Dispose();

    private static SimpleTransformInfo MakeAnchor(SceneObject at, string key) =>
        (SimpleTransformInfo)at.Add(new SimpleTransformInfo { Key = key });

    private void Done() => _story += "done";

    /// <summary>
    /// The curve gives 0 + 10 * 1.2 = 12 and 1 + (2 - 1) * 1.2 = 2.2. Clamping cuts the share to 1,
    /// which leaves 10 and 2.
    /// </summary>
    [Theory]
    [InlineData(false, 12, 2.2f)]
    [InlineData(true, 10, 2)]
    public void ItMayGoBeyondTheEndAndFollowsIt(bool isClamped, float x, float scale)
    {
        _transformer.Change(_target, EOption.Position | EOption.Scale, 0.5f, "end", "beyond", Done, isClamped);
        Assert.Equal((x, scale), (_target.Position.X, _target.LocalScale.X));
        // The end moves during the run. Landing on 20, not on 20 * 1.2 = 24, shows that the last
        // step takes the anchor's present values and leaves the curve aside.
        _end.Position = new Vector3(20, 0, 0);
        _stage.Play(0.6);
        Assert.Equal((20, 2, "done"), (_target.Position.X, _target.LocalScale.X, _story));
    }

    /// <summary>
    /// A float near 360 cannot hold 359.999999, so adding 360 to the second angle rounds to a whole
    /// turn, where 0 is expected.
    /// </summary>
    [Theory]
    [InlineData(-90, 270)]
    [InlineData(-0.000001f, 0)]
    public void AnglesAreNeverAWholeTurn(float turn, float expected)
    {
        _end.Turn = new Vector3(0, turn, 0);
        Assert.Equal(expected, _transformer.GetRotation("end").Y, 0.01f);
    }

    /// <summary>
    /// Empty keys are reported before any lookup: in the third row "End" is unknown too, yet the
    /// curve's key is named. Keys are case-sensitive.
    /// </summary>
    [Theory]
    [InlineData(0, "end", "beyond", "해당 옵션을 실행할 수 없습니다. option: 0")]
    [InlineData(1, "", "beyond", "끝 정보의 키가 없습니다.")]
    [InlineData(1, "End", "", "커브 정보의 키가 없습니다.")]
    [InlineData(1, "End", "beyond", "끝 정보를 찾을 수 없습니다. key: End")]
    [InlineData(1, "end", "straight", "커브 정보를 찾을 수 없습니다. key: straight")]
    public void WhatIsMissingIsNamedAndTheCallerGoesOn(int option, string end, string curve, string text)
    {
        Assert.Null(_transformer.Change(_target, (EOption)option, 1, end, curve, Done));
        Assert.Equal(($"[SimpleTransformer2.Change] {text}", "done"), (_stage.Errors.Single(), _story));
    }

    [Fact]
    public void ABowEndsAtItsEnd()
    {
        _transformer._curves = [new("even", new Curve(new(0, 0, 1, 1), new(1, 1, 1, 1)))];
        _transformer.ChangePositionBezier(_target, EUpdateOption.EveryFixedStep, 1, "middle", "end", "even", Done);
        _stage.Play(0.5);
        // Halfway, with "middle" as the control point, the bow is at 0.5 * (5, 5) + 0.25 * (10, 0)
        // = (5, 2.5). The tolerance leaves room for the fixed steps.
        Assert.Equal(new Vector3(5, 2.5f, 0), _target.Position, (a, b) => Vector3.Distance(a, b) < 0.3f);
        _stage.Play(0.6);
        Assert.Equal((new Vector3(10, 0, 0), "done"), (_target.Position, _story));
    }

    [Fact]
    public void AShakeEndsWhereItBegan()
    {
        var farthest = 0f;
        _transformer.Shake(_target, 1, 4, 1, 0.5f, toSmall: true);
        for (var i = 0; i < 90; i++, _stage.Frame())
            farthest = Math.Max(farthest, _target.Position.Length());
        Assert.InRange(farthest, 0.9f, 1.01f);
        Assert.Equal(Vector3.Zero, _target.Position);
    }

    [Fact]
    public void FollowersComeLaterAndGoAtOnce()
    {
        var leader = new SceneObject("Leader");
        leader.SetActive(false);
        _target.SetActive(false);
        leader.Add(new VisibleFollower { _followers = [_target] });
        leader.SetActive(true);
        Assert.False(_target.ActiveSelf);
        _stage.Frame();
        Assert.True(_target.ActiveSelf);
        leader.SetActive(false);
        Assert.False(_target.ActiveSelf);
        // Switched on and off within one frame, the leader must also cancel the activation that
        // was waiting for the next frame.
        leader.SetActive(true);
        leader.SetActive(false);
        _stage.Frame();
        Assert.False(_target.ActiveSelf);
    }
}
