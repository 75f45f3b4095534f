/*
 * Makes, keeps and drops the popup's view. EnsureHierarchy runs two steps side by side,
 * SetupParentHierarchy for the view and OnEnsureHierarchy for what a subclass adds, and
 * OnHierarchySetupComplete raises the status only if both succeed. _parallelHierarchySetup is set
 * just while this runs, so it also tells that loading is going on. DestoryHierarchy cancels
 * loading, ends the moves, hides the popup, then drops the view and returns the status to
 * Initialized.
 */
namespace Tallgrove.UI;

public abstract partial class PopupBase<PopupContext, PopupView, PopupViewContext, PopupEventType>
{
    protected const string RESOURCES_DIRECTORY_PATH = "UI/Popups";

    private ParallelHierarchySetup? _parallelHierarchySetup;

    /// <summary>What the view needs beside its layout. Must report once.</summary>
    protected virtual void OnEnsureHierarchy(Action<bool> onResult) => onResult(true);

    /// <summary>Takes back what <see cref="OnEnsureHierarchy"/> has made.</summary>
    protected virtual void OnDestoryHierarchy() { }

    /// <summary>Makes the view, if it is not there, behind a cover that catches presses.</summary>
    public void EnsureHierarchy(Action<bool>? onResult = null)
    {
        if (_popupStatus < EPopupStatus.Initialized)
        {
            Log.Error($"[{Name}] EnsureHierarchy() requires Initialized status or higher. Current: {_popupStatus}");
            onResult?.Invoke(false);
        }
        else if (_view.Exists())
            onResult?.Invoke(true);
        else if (_parallelHierarchySetup is null)
        {
            ZuviTransition.Show(EZuviTransition.Simple_Half);
            // The field is set before Start, because both steps may report at once. Completion
            // then clears it, and a later assignment would leave a finished setup that blocks the
            // next call.
            _parallelHierarchySetup = new ParallelHierarchySetup(
                SetupParentHierarchy,
                OnEnsureHierarchy,
                (parentSuccess, childSuccess) => OnHierarchySetupComplete(parentSuccess, childSuccess, onResult)
            );
            _parallelHierarchySetup.Start();
        }
        else
        {
            Log.Error($"[{Name}] EnsureHierarchy is already in progress. Wait for completion before calling again.");
            onResult?.Invoke(false);
        }
    }

    /// <summary>A popup that shows, comes or goes is hidden at once, and everybody who waits is told.</summary>
    public virtual void DestoryHierarchy()
    {
        CancelLoading();
        var (wasComing, wasGoing) = (End(ref _coShow), End(ref _coHide));
        if (wasComing)
            InvokeShowCallback();
        // With no view there is nothing to hide, so those who wait for the hide are told here;
        // otherwise Co_Hide tells them at its end.
        if (wasComing && !_view.Exists())
            InvokeHideCallback();
        else if (wasComing || wasGoing || _popupStatus == EPopupStatus.Showing)
            StartHide(skipAnim: true);

        if (!HasHierarchy || IsShowing) // whoever was told may have shown it again
            return;
        Guard.TellAll(OnDestoryHierarchy);
        DropView();
        _popupStatus = EPopupStatus.Initialized;
    }

    private void SetupParentHierarchy(ParallelHierarchySetup setup, Action<bool> onResult) =>
        ResourceLoader.LoadAsync<PopupView>(
            ViewPrefabPath,
            template =>
            {
                // Complete ignores reports after a cancel, but that alone would not keep a late
                // template from being copied into the scene.
                if (!setup.IsCancelled)
                    onResult(TryMakeView(template));
            }
        );

    private bool TryMakeView(PopupView? template)
    {
        if (!_owner.Exists())
        {
            Log.Warning($"[{Name}] Owner was destroyed during async loading. Aborting setup.");
            return false;
        }
        if (!template.Exists())
        {
            Log.Error($"[{Name}] Failed to load popup view prefab: {ViewPrefabPath}");
            return false;
        }
        _view = Templates.Copy(template, _owner.TF);
        var isReady = false;
        // isReady is set last, so a failure in Init leaves it false and the setup counts as
        // failed.
        Guard.Try(() =>
        {
            _view.Init(GenerateViewContext(), OnEvent);
            isReady = true;
        });
        Conceal();
        return isReady;
    }

    private void OnHierarchySetupComplete(bool parentSuccess, bool childSuccess, Action<bool>? onResult)
    {
        ZuviTransition.Hide();
        // Cleared before onResult, so whoever is told may ask for the view again.
        _parallelHierarchySetup = null;
        if (parentSuccess && childSuccess)
            _popupStatus = EPopupStatus.Created_Hierarchy;
        else
        {
            // If only the extra step succeeded, what it made is taken back; if only the view came,
            // DropView removes it.
            if (childSuccess)
                Guard.TellAll(OnDestoryHierarchy);
            DropView();
        }
        onResult?.Invoke(parentSuccess && childSuccess);
    }

    /// <summary>
    /// A cancelled setup reports nothing, so a Co_Show that waits for its result would wait for
    /// ever; DestoryHierarchy therefore ends the moves as well.
    /// </summary>
    private void CancelLoading()
    {
        if (_parallelHierarchySetup is null)
            return;
        _parallelHierarchySetup.Cancel();
        _parallelHierarchySetup = null;
        DropView(); // it may have come while the rest was still loading
        ZuviTransition.Hide();
    }

    private void DropView()
    {
        if (_view.Exists())
        {
            // Release comes before Destroy, so OnRelease still finds the object.
            _view.Release();
            _view.Object.Destroy();
        }
        _view = null;
    }

    /// <summary>Runs two steps side by side and reports once when both are done.</summary>
    private sealed class ParallelHierarchySetup(
        Action<ParallelHierarchySetup, Action<bool>> parentSetupAction,
        Action<Action<bool>> childSetupAction,
        Action<bool, bool> onComplete
    )
    {
        private bool? _parentSuccess;
        private bool? _childSuccess;

        public bool IsCancelled { get; private set; }

        public void Start()
        {
            parentSetupAction(this, isSuccess => Complete(ref _parentSuccess, isSuccess));
            childSetupAction(isSuccess => Complete(ref _childSuccess, isSuccess));
        }

        public void Cancel() => IsCancelled = true;

        /// <summary>
        /// Takes the first report of a step and ignores later ones; null means not yet reported. If
        /// the child reports true at once, nothing happens until the parent answers; if that is
        /// false, onComplete gets (false, true).
        /// </summary>
        private void Complete(ref bool? success, bool isSuccess)
        {
            if (IsCancelled || success is not null)
                return;
            success = isSuccess;
            if (_parentSuccess is { } parent && _childSuccess is { } child)
                onComplete(parent, child);
        }
    }
}
