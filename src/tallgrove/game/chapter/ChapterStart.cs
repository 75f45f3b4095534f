/*
 * Places the camera once, at the start, on a sphere around a point above the hero, and makes it
 * the main one.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Shows the hero in the chapter, until the player can steer.</summary>
public sealed class ChapterStart : BehaviourBase
{
    private const float Radius = 34, Polar = 60, Azimuth = 315, AimHeight = 1.5f;

    [Set] private Camera? _camera = null;
    [Set] private SceneObject? _hero = null;

    protected override void OnStart()
    {
        BGMManager.Play(EBGMType.Stage_1);
        if (!_camera.Exists() || !_hero.Exists())
            return;
        // Polar is measured from straight up, so 60 means 30 degrees of height. The camera ends 17
        // above the aim and about 20.8 towards both minus X and minus Z.
        var (up, around) = (float.DegreesToRadians(90 - Polar), float.DegreesToRadians(Azimuth - 90));
        var aim = _hero.Position + new Vector3(0, AimHeight, 0);
        _camera.Object.Position = aim + Radius * new Vector3(MathF.Cos(up) * MathF.Cos(around), MathF.Sin(up), MathF.Cos(up) * MathF.Sin(around));
        _camera.Object.LookAt(aim);
        _camera.Subject = _hero;
        Camera.Main = _camera;
    }
}
