/*
 * Keeps the camera on a fixed slant behind the hero. Follow runs in the late update, after he has
 * moved, and eases both the point looked at and the distance.
 */
using System.Numerics;

namespace Tallgrove.Proving;

/// <summary>Follows the hero from behind and above, a little further away while he runs.</summary>
public sealed class Rig : SceneComponent
{
    private static readonly Vector3 s_back = Vector3.Normalize(new Vector3(-.612f, .5f, -.612f));

    private Vector3 _target;
    private Vector3 _before;
    private float _radius = 34;

    [Set]
    private SceneObject? _hero;

    protected override void OnStart()
    {
        Camera.Main = Get<Camera>();
        Camera.Main!.Subject = _hero;
        _target = _before = _hero!.Position;
        // A share of 1 puts the camera in place at once instead of letting it glide in.
        Follow(1);
    }

    protected override void OnLateUpdate() => Follow(1 - MathF.Exp(-7 * Time.Delta));

    private void Follow(float share)
    {
        var place = _hero!.Position;
        // Scaled by the frame's time, this means faster than 3 a second.
        var isRunning = Vector3.Distance(place, _before) > Time.Delta * 3;
        _before = place;
        // A quarter of the share lets the distance change more slowly than the target, so short
        // stops don't make the view pump.
        _radius = float.Lerp(_radius, isRunning ? 40 : 34, share * .25f);
        _target = Vector3.Lerp(_target, place, share);
        var aim = _target + new Vector3(0, 1.5f, 0);
        Object.Position = aim + s_back * _radius;
        Object.LookAt(aim);
    }
}
