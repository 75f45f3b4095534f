namespace Tallgrove.Game;

/// <summary>Where the camera looks to show a quest's goal. No place has one yet.</summary>
public static class CameraViewPointManager
{
    public static SceneObject? GetViewPoint(EGlobalEventType questType, int questParam) => null;
}
