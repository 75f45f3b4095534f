namespace Tallgrove.Game;

/// <summary>The edge of a zone that opens with a level of the player.</summary>
public class LockZone : BehaviourBase
{
    private static readonly Dictionary<Collider, LockZone> _identifierDict = Restart.Emptied(new Dictionary<Collider, LockZone>());

    [Set] private Collider? _col = null;
    [Set] private int _requireLevel = -1;

    public int RequireLevel => _requireLevel;

    public static LockZone? Identify(Collider? collider) =>
        collider.Exists() && _identifierDict.TryGetValue(collider, out var zone) ? zone.Alive() : null;

    protected override void OnStart()
    {
        if (_col.Exists())
            _identifierDict[_col] = this;
    }
}
