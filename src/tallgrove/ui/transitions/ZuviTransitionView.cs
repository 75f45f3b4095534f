/*
 * Picks the cover for a kind of transition and remembers it, so that Hide needs no kind. Init
 * hides the covers without motion and belongs before the first Show.
 */
namespace Tallgrove.UI;

/// <summary>All covers there are. At most one shows.</summary>
public sealed partial class ZuviTransitionView : BehaviourBase
{
    [Set]
    private List<ZuviTransitionUnitView> _views = [];
    private ZuviTransitionUnitView? _showingView;

    public void Init()
    {
        foreach (var view in _views)
            view.Hide(skip: true);
    }

    public void Show(EZuviTransition transition, Action? onDone)
    {
        // A kind with no cover in the list is done at once, and a cover already showing stays.
        if (!_views.Find(view => view.TransitionType == transition).Exists(out var wanted))
        {
            onDone?.Invoke();
            return;
        }
        // The former cover goes without motion, and whoever waited for it is told before the new
        // one starts.
        if (_showingView.Exists() && _showingView != wanted)
            _showingView.Hide(skip: true);
        _showingView = wanted;
        wanted.Show(onDone);
    }

    public void Hide(Action? onDone)
    {
        var showing = _showingView;
        _showingView = null; // first: the callback may show it again
        if (showing.Exists())
            showing.Hide(skip: false, onDone);
        else
            onDone?.Invoke();
    }
}
