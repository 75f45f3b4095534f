/*
 * Small helpers for what changes in a zone's look: the sign with the unlock level, objects tied to
 * the player's level, and roofs or walls that give way to the player. They hold no saved state and
 * act only when called or when an EntranceChecker reports. EntranceToggleGroup needs Init before
 * it reacts and Release to let go of its checkers.
 */
namespace Tallgrove.Game;

public enum EZoneModelShowingType
{
    Unknown = -1,
    Show = 1,
    Hide = 2,
}

/// <summary>Says at the edge of a closed zone which level opens it.</summary>
public sealed class ZoneLockIndicator : BehaviourBase
{
    public bool IsActive
    {
        get => Object.ActiveSelf;
        set => Object.SetActive(value);
    }

    /// <summary>
    /// Looks among inactive children too, so the text can be set while the sign is hidden.
    /// </summary>
    public void SetUnlockLevelText(int unlockLevel) =>
        LocaleHelper.Localize(Object.GetInChildren<Label>(includeInactive: true), LocaleKey.ZONE_LEVEL, unlockLevel);
}

/// <summary>Comes or goes with a level of the player.</summary>
public sealed class ZoneShowObject
{
    [Set]
    public int _level = -1;

    [Set]
    public SceneObject? _root = null;

    [Set]
    public EZoneModelShowingType _type = EZoneModelShowingType.Unknown;

    /// <summary>
    /// Below _level nothing is touched, not even put back. With _level 5 and Show, level 4 leaves
    /// the object as it is and level 5 or more shows it; with Hide the same levels hide it. Unknown
    /// does nothing.
    /// </summary>
    public void SetActiveByType(int level)
    {
        if (level >= _level && _type != EZoneModelShowingType.Unknown)
            _root.Alive()?.SetActive(_type == EZoneModelShowingType.Show);
    }
}

/// <summary>Roofs and walls that are away while the player is inside.</summary>
public sealed class EntranceToggleGroup
{
    [Set]
    public List<EntranceChecker> _entranceCheckers = [];

    [Set]
    public List<SceneObject> _entranceToggleObjs = [];

    /// <summary>
    /// Call once for each Release: a second Init would subscribe the handlers again, and one
    /// Release would leave a set behind.
    /// </summary>
    public void Init()
    {
        foreach (var checker in _entranceCheckers)
        {
            checker.OnTargetInside += Hide;
            checker.OnTargetOutside += ResetToggleObject;
        }
    }

    /// <summary>
    /// Only unsubscribes; objects hidden at that moment stay hidden unless ResetToggleObject is
    /// called.
    /// </summary>
    public void Release()
    {
        foreach (var checker in _entranceCheckers)
        {
            checker.OnTargetInside -= Hide;
            checker.OnTargetOutside -= ResetToggleObject;
        }
    }

    public void ResetToggleObject() => _entranceToggleObjs.ForEach(static one => one.SetActive(true));

    private void Hide() => _entranceToggleObjs.ForEach(static one => one.SetActive(false));
}
