using System.Collections;

namespace Tallgrove.Boot;

/// <summary>The screen over long waits. Callers raise its bar; once that is full the screen goes by itself.</summary>
public sealed class Loading : ManagerBase<Loading>
{
    private const string VIEW_PATH = "Flow/LoadingView";
    private const float SHOW_WAIT_TIME = 0.5f;
    private const int ORDER = 3000;
    private const int ORDER_BEHIND_POPUPS = 100;

    private static readonly string[] ENCOURAGMENT_LOCALE_KEY_LIST =
    [
        .. Enumerable.Range(1, 13).Select(static i => $"LOADING_ENCOURAGMENT_{i:00}"),
    ];

    /// <summary>The bar, for whoever shows the screen. The next one to do so takes it over.</summary>
    public sealed class Handler(LoadingView? view)
    {
        private LoadingView? _view = view;

        public bool IsExpired => !_view.Exists();
        public float FillAmount => _view.Exists() ? _view.TargetFillAmount : 0;

        public void SetFillAmount(float value)
        {
            if (_view.Exists())
                _view.SetFillAmount(value);
        }

        public void Expire() => _view = null;
    }

    private LoadingView? _view;
    private Handler? _handler;
    private Routine? _coShow;

    public static bool IsShowing => Existing?._view.Alive()?.IsShowing ?? false;

    /// <summary>Its pictures are large: whoever has time before it shows lets them be drawn.</summary>
    public static void Prepare() => Overlay.Prepare<LoadingView>(VIEW_PATH);

    /// <param name="onFinish">The screen covers everything now.</param>
    public static Handler Show(Action? onFinish = null, bool withoutTXT = false, bool isSailing = false)
    {
        if (Instance is not { } loading) // without its layout the game starts all the same
        {
            onFinish?.Invoke();
            return new Handler(null);
        }
        loading._handler?.Expire();
        App.SwapCoroutine(ref loading._coShow, loading.Co_Show(onFinish, withoutTXT, isSailing));
        return loading._handler = new Handler(loading._view);
    }

    /// <summary>For a question that cannot wait until the screen is gone.</summary>
    public static void LetPopupsThrough(bool isBehind)
    {
        if (Instance is { } loading && loading._view.Exists(out var view))
            view.Object.Get<Canvas>()!.Order = isBehind ? ORDER_BEHIND_POPUPS : ORDER;
    }

    /// <summary>Tells that the game looks plainer on this machine.</summary>
    public static bool ShowLowSpecPanel() =>
        IsShowing
        && HasTexts
        && Instance!._view!.ShowLowSpecPanel(
            LocaleKey.LOADING_LOW_SPEC_NOTICE_TITLE.Locale(),
            LocaleKey.LOADING_LOW_SPEC_NOTICE_DESC.Locale()
        );

    private static bool HasTexts => DataBase.Initialized;

    protected override bool OnPreInit()
    {
        _view = Overlay.Make<LoadingView>(VIEW_PATH);
        return _view.Exists();
    }

    protected override void OnRelease()
    {
        App.ReleaseCoroutine(ref _coShow);
        _view.Alive()?.Object.Destroy();
    }

    private IEnumerator Co_Show(Action? onFinish, bool withoutTXT, bool isSailing)
    {
        if (!_view.Exists())
            yield break;
        _view.Show(withoutTXT ? "" : Encouragement(), isSailing);
        yield return CoroutineUtil.WaitForSecondsUnscaled(SHOW_WAIT_TIME);
        onFinish?.Invoke();
        while (!withoutTXT && _view.IsShowing && !_view.HasMessage) // the tables come while it shows
        {
            yield return null;
            _view.SetMessage(Encouragement());
        }
    }

    private static string Encouragement() =>
        HasTexts ? ENCOURAGMENT_LOCALE_KEY_LIST[Dice.Range(0, ENCOURAGMENT_LOCALE_KEY_LIST.Length)].Locale() : "";
}
