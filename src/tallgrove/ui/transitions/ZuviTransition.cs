/*
 * Static access to one cover view, which is made in OnPreInit and destroyed in OnRelease. Show and
 * Hide only pass the call on; while there is no manager or no living view they do nothing, and
 * onDone is not run.
 */
namespace Tallgrove.UI;

public enum EZuviTransition
{
    None,
    Simple_Half,
}

/// <summary>Covers the screen and catches presses while something slow happens behind it.</summary>
public sealed class ZuviTransition : ManagerBase<ZuviTransition>
{
    private const string VIEW_PATH = "UI/ZuviTransitionView";

    private ZuviTransitionView? _view;

    public static void Show(EZuviTransition transition, Action? onDone = null) => Instance?._view.Alive()?.Show(transition, onDone);

    public static void Hide(Action? onDone = null) => Instance?._view.Alive()?.Hide(onDone);

    protected override bool OnPreInit()
    {
        if (!Overlay.Make<ZuviTransitionView>(VIEW_PATH).Exists(out _view))
            return false;
        // Hides the covers in the view's list, whatever state the layout left them in.
        _view.Init();
        return true;
    }

    protected override void OnRelease() => _view.Alive()?.Object.Destroy();
}
