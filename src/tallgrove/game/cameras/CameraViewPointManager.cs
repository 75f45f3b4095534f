/*
 * Keeps one static list of the view points, which each point joins in its OnCreate and leaves in
 * its OnDestroy, and searches it in order of joining for a building or a quest.
 */
namespace Tallgrove.Game;

/// <summary>Where the camera looks to show a building or a quest's goal.</summary>
public sealed class CameraViewPointManager : ManagerBase<CameraViewPointManager>
{
    private static readonly List<CameraViewPoint> s_viewPoints = Restart.Emptied(new List<CameraViewPoint>());

    public static void RegistViewPoint(CameraViewPoint? viewPoint)
    {
        if (viewPoint.Exists())
            s_viewPoints.Add(viewPoint);
    }

    public static void UnregistViewPoint(CameraViewPoint? viewPoint) => s_viewPoints.RemoveAll(one => one == viewPoint);

    /// <summary>The first that came.</summary>
    public static CameraViewPoint_Building? GetViewPoint(EBuilding buildingType) =>
        s_viewPoints.OfType<CameraViewPoint_Building>().FirstOrDefault(point => point.BuildingType == buildingType);

    /// <summary>
    /// Type and parameter must both be equal, so a point whose parameter stayed 0 fits only a
    /// request for 0; null if none fits.
    /// </summary>
    public static CameraViewPoint_Quest? GetViewPoint(EGlobalEventType questType, int questParam) =>
        s_viewPoints
            .OfType<CameraViewPoint_Quest>()
            .FirstOrDefault(point => point.QuestType == questType && point.QuestParam == questParam);

    protected override void OnRelease() => s_viewPoints.Clear();
}
