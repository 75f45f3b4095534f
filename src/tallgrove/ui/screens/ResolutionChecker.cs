/*
 * Passes on a change of the interface's size to those who listen, and keeps an element as large as
 * the whole interface. SimpleSafeArea listens while it is enabled and then tells its own listeners
 * through OnRefresh.
 */
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>Tells when the window has another size.</summary>
public sealed class ResolutionChecker : ManagerBase<ResolutionChecker>
{
    private static event Action? _onChangeResolution;

    static ResolutionChecker() => Restart.Register(() => _onChangeResolution = null);

    public static event Action OnChangeResolution
    {
        add
        {
            PreInit();
            _onChangeResolution += value;
        }
        remove => _onChangeResolution -= value;
    }

    protected override bool OnPreInit()
    {
        Interface.Resized += Tell;
        return true;
    }

    protected override void OnRelease()
    {
        Interface.Resized -= Tell;
        _onChangeResolution = null;
    }

    private static void Tell() => Guard.TellAll(_onChangeResolution);
}

/// <summary>Keeps an element where nothing covers it. A window has no notch, so that is all of it.</summary>
public sealed class SimpleSafeArea : BehaviourBase
{
    public event Action? OnRefresh;

    public Vector2 AnchoredPosition => Object.Rect!.AnchoredPosition;
    public Vector2 SizeDelta => Object.Rect!.SizeDelta;

    public void Refresh()
    {
        // With both anchors at one point, SizeDelta is the size itself: an interface of 1280 by
        // 720 gives an area of 1280 by 720 from the origin.
        var rect = Object.Rect!;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.Zero, Vector2.Zero, Vector2.Zero);
        (rect.AnchoredPosition, rect.SizeDelta) = (Vector2.Zero, Interface.Size);
        Guard.TellAll(OnRefresh);
    }

    protected override void OnEnable()
    {
        ResolutionChecker.OnChangeResolution += Refresh;
        // A change while it was disabled went unheard, so the size is taken anew.
        Refresh();
    }

    protected override void OnDisable() => ResolutionChecker.OnChangeResolution -= Refresh;
}
