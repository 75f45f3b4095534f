using System.Numerics;

namespace Tallgrove.Game;

/// <summary>A place that the camera can show.</summary>
public class CameraViewPoint : BehaviourBase
{
    [Set]
    private int _zoneId = 0;

    [Set]
    private Vector3 _offset = new(0, -5.5f, 0);

    [Set]
    private float _arrowScaleFactor = 1;

    [Set]
    private float _overrideCamRadius = -1;

    public int ZoneId => _zoneId;

    /// <summary>Moves the arrow that points at it. As it comes, both are in one picture.</summary>
    public Vector3 Offset => _offset;
    public float ArrowScaleFactor => _arrowScaleFactor;

    /// <summary>From how far the camera looks at it; -1 says nothing.</summary>
    public float OverrideCamRadius => _overrideCamRadius;

    protected override void OnCreate() => CameraViewPointManager.RegistViewPoint(this);

    protected override void OnDestroy() => CameraViewPointManager.UnregistViewPoint(this);
}

public sealed class CameraViewPoint_Building : CameraViewPoint
{
    [Set]
    private EBuilding _buildingType = EBuilding.None;

    public EBuilding BuildingType => _buildingType;
}

public sealed class CameraViewPoint_Quest : CameraViewPoint
{
    [Set]
    private EGlobalEventType _questType = EGlobalEventType.Unknown;

    [Set]
    private int _questParam = 0;

    public EGlobalEventType QuestType => _questType;
    public int QuestParam => _questParam;
}
