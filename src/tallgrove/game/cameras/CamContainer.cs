/*
 * Holds one camera, one tracker and one CamController, so that other code reaches them through
 * static calls. CamController registers all three in Init and takes them out in Release. The
 * getters give null when nothing is registered or the object has been destroyed, so callers have
 * to check.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Where every feature finds the chapter's camera, and who moves it.</summary>
public sealed class CamContainer : ManagerBase<CamContainer>
{
    private Camera? _mainCamera;
    private Tracker? _tracker;
    private CamController? _camController;

    public static Camera? GetMainCamera() => Instance?._mainCamera.Alive();

    public static Tracker? GetTracker() => Instance?._tracker.Alive();

    public static CamController? GetCamController() => Instance?._camController.Alive();

    /// <summary>
    /// A missing or destroyed camera doesn't displace the registered one; taking it out needs
    /// UnregistMainCamera.
    /// </summary>
    public static void RegistMainCamera(Camera? camera) => Instance?._mainCamera = camera.Alive() ?? Instance._mainCamera;

    public static void RegistTracker(Tracker? tracker) => Instance?._tracker = tracker.Alive() ?? Instance._tracker;

    public static void RegistCamController(CamController? camController) =>
        Instance?._camController = camController.Alive() ?? Instance._camController;

    public static void UnregistMainCamera() => Existing?._mainCamera = null;

    public static void UnregistTracker() => Existing?._tracker = null;

    public static void UnregistCamController() => Existing?._camController = null;

    /// <summary>Perhaps beneath something on the main screen: what the player sees, <see cref="TakenPlaces.IsSeen"/> knows.</summary>
    public static bool IsInPicture(Vector3 point, out Vector2 place, float edge = 0)
    {
        // Without a camera the default has a Z of 0, so the answer below is no.
        var onScreen = GetMainCamera().Exists(out var camera) ? camera.ToScreen(point) : default;
        place = onScreen.AsVector2();
        // Z leaves out points behind the camera. The edge is taken off on both sides: a width of
        // 1000 with an edge of 50 leaves 50 to 950.
        return onScreen.Z > 0 && new Rect(edge, edge, Interface.Size.X - 2 * edge, Interface.Size.Y - 2 * edge).Contains(place);
    }

    protected override void OnRelease() => (_mainCamera, _tracker, _camController) = (null, null, null);
}
