namespace Tallgrove.Services;

/// <summary>
/// A word when nothing can be saved any more, now and then as long as that lasts, and another when all has been saved after all.
/// </summary>
public sealed class FullDiskNotice : ManagerBase<FullDiskNotice>
{
    private const double LOOKS_EVERY = 0.3;
    private const double AGAIN_AFTER = 120;

    /// <summary>Longer than between two attempts: where room comes and goes, the player is not told each time.</summary>
    private const double CALM_AFTER = 5;

    private Routine? _coLook;
    private double _refusedAt;
    private double _nextAt;
    private bool _isTold;

    protected override bool OnPostInit()
    {
        App.SwapCoroutine(ref _coLook, CoroutineUtil.Every(LOOKS_EVERY, Look, isRealtime: true));
        return true;
    }

    protected override void OnRelease() => App.ReleaseCoroutine(ref _coLook);

    private void Look()
    {
        if (Loading.IsShowing)
            return;
        if (SaveDataManager.IsRefused)
        {
            _refusedAt = Time.Real;
            if (_refusedAt >= _nextAt)
                Warn();
        }
        else if (_isTold && Time.Real - _refusedAt >= CALM_AFTER)
        {
            (_isTold, _nextAt) = (false, 0);
            SimpleToastMessage.Show(LocaleKey.TOAST_SAVED_AGAIN.Locale(), showingDuration: SimpleToastMessage.LONG_DURATION);
        }
    }

    /// <summary>Once more at once if another notice takes its place.</summary>
    private void Warn()
    {
        (_isTold, _nextAt) = (true, Time.Real + 2 * SimpleToastMessage.LONG_DURATION);
        SimpleToastMessage.Show(
            LocaleKey.TOAST_NOT_SAVED.Locale(),
            () => _nextAt = Time.Real + AGAIN_AFTER,
            showingDuration: SimpleToastMessage.LONG_DURATION
        );
    }
}
