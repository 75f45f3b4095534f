using System.Collections;

namespace Tallgrove.Game;

/// <summary>The ground of a zone: a ray that meets it tells where one is. The land gives it its colours and clouds.</summary>
public class Zone_Ground : BehaviourBase
{
    private static readonly Dictionary<Collider, ZoneIdentifier> _identifierDict = Restart.Emptied(
        new Dictionary<Collider, ZoneIdentifier>()
    );

    /// <summary>None: the ground that the land has for this zone.</summary>
    [Set]
    private List<Collider> _groundColliders = [];

    private Land? _land;
    private IReadOnlyList<Collider> _grounds = [];
    private int _zoneId = -1;
    private Routine? _coLerp;
    private Action? _onAwake;

    public static ZoneIdentifier GetZoneIdentifier(Collider? collider) =>
        collider.Exists() && _identifierDict.TryGetValue(collider, out var identifier) ? identifier : ZoneIdentifier.None;

    public void Init(bool isLock, int zoneId, EZoneType zoneType)
    {
        _zoneId = zoneId;
        if (_groundColliders.Count == 0)
            _land = SceneObject.Find<Land>();
        _grounds = _land.Alive()?.GroundOf(zoneId) ?? _groundColliders;
        foreach (var ground in _grounds)
            _identifierDict[ground] = new ZoneIdentifier(zoneId, zoneType);
        _land.Alive()?.SetOpen(zoneId, !isLock);
    }

    /// <summary>Colours come back and clouds drift off.</summary>
    /// <param name="doneCallback">Once, also when the zone is left meanwhile.</param>
    public void StartLerpColor(float time, bool immediate, Action? doneCallback)
    {
        _coLerp?.Stop();
        Guard.TellOnce(ref _onAwake);
        _land.Alive()?.SetOpen(_zoneId, isOpen: true, immediate ? 0 : time);
        _onAwake = doneCallback;
        if (immediate || !IsActiveAndEnabled)
            Guard.TellOnce(ref _onAwake);
        else
            _coLerp = StartRoutine(Co_Wait(time));
    }

    public void Release()
    {
        foreach (var ground in _grounds)
            _identifierDict.Remove(ground);
        (_land, _grounds) = (null, []);
    }

    protected override void OnDisable() => Guard.TellOnce(ref _onAwake);

    protected override void OnDestroy() => Release();

    private IEnumerator Co_Wait(float time)
    {
        yield return CoroutineUtil.WaitForSeconds(time);
        Guard.TellOnce(ref _onAwake);
    }
}
