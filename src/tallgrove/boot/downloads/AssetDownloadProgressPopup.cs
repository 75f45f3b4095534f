/*
 * Drives the cover shown during a download, and the reward icons on it. The caller sets the
 * rewards before Show, because Show looks at their number to decide whether the reward panel
 * appears. It then waits until IsShowing is false, feeds Refresh with the progress, calls
 * OnCompleteDownload to fill the bar and tick off the rewards, and closes with Hide. The steps of
 * entrance and exit lie with AssetDownloadProgressPopup_Anim; each DownloadRewardView animates
 * itself through two routine slots.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Boot;

/// <summary>Covers the game while a download runs: how far it is, and what the player gets for waiting.</summary>
public sealed partial class AssetDownloadProgressPopup : UIBase
{
    private const string REWARD_VIEW_PATH = "AssetDownload/DownloadRewardView";
    private const float FILL_DURATION = 0.3f;

    [Set]
    private AssetDownloadProgressPopup_Anim _anim = null!;

    [Set]
    private RectTransform _rtf_RewardPanel = null!;

    [Set]
    private RectTransform _rtf_FilledBar = null!;

    [Set]
    private float _progressWidth = 594;

    [Set]
    private float _delay_BeforeRewardShow = 0.25f;

    [Set]
    private float _delay_BeforeRewardClear = 0.25f;

    [Set]
    private float _delay_BeforeLoad = 1;

    [Set]
    private float _duration_RewardShow = 0.35f;

    [Set]
    private float _duration_RewardClear = 0.15f;

    [Set]
    private float _startSize_RewardShow = 0.25f;

    [Set]
    private float _startSize_RewardClear = 0.35f;

    [Set]
    private Curve _curve_RewardShow = AssetDownloadProgressPopup_Anim.Grow;

    [Set]
    private Curve _curve_RewardClear = AssetDownloadProgressPopup_Anim.Grow;

    private Rows<DownloadRewardView>? _rewards;
    private IReadOnlyList<DownloadRewardView> RewardViews => _rewards?.Shown ?? [];
    private float _totalSize_Mb;
    private float _curProgress;
    /// <summary>
    /// Megabytes times ten, as last written to the label; -1 makes the first Refresh write it even
    /// at 0.
    /// </summary>
    private int _shownTenths;

    /// <summary>On its way in.</summary>
    public bool IsShowing { get; private set; }

    public void Init() => Hide(isImmediate: true);

    public void SetRewards(IEnumerable<RewardInfo> rewards)
    {
        // The template is loaded once and its rows are reused. If it cannot be loaded, RewardViews
        // stays empty and the cover works without rewards.
        if (_rewards is null && Assets.Load<DownloadRewardView>(REWARD_VIEW_PATH).Exists(out var template))
            _rewards = new Rows<DownloadRewardView>(template, _rtf_RewardPanel.Object);
        if (_rewards is null)
            Log.Error($"[AssetDownloadProgressPopup - SetRewards] 경로 {REWARD_VIEW_PATH}가 유효하지 않습니다.");
        // Param is read as a currency, so callers must pass currency rewards only.
        _rewards?.Show(rewards, static (view, reward) => view.Init((ECurrencyType)reward.Param, reward.Value));
    }

    public void Show(bool isImmediate, long totalSize)
    {
        IsShowing = true;
        LocaleHelper.Localize(TMP_PanelTitle, LocaleKey.DL_PROG_REWARD_TITLE);
        LocaleHelper.Localize(TMP_DownloadingFiles, LocaleKey.DL_PROG_DOWNLOADING);
        CVG_Root.Object.SetActive(true);
        // The exit fades the root to 0 and the entrance does not raise it, so without this a
        // second showing would be invisible.
        CVG_Root.Alpha = 1;
        (_totalSize_Mb, _shownTenths) = ((float)AssetDownloadPopup.ToMegabytes(totalSize, 1), -1); // as the offer said
        Refresh(0);
        HideRewards();
        // The first callback ends IsShowing, on which the manager holds back the download. Without
        // rewards the second is null and the panel is left out.
        _anim.Show(isImmediate, () => IsShowing = false, RewardViews.Count > 0 ? () => StartRoutine(Co_ShowRewards()) : null);
    }

    /// <param name="progress">From 0 to 1.</param>
    public void Refresh(float progress)
    {
        _curProgress = progress;
        _rtf_FilledBar.SizeDelta = _rtf_FilledBar.SizeDelta with { X = _progressWidth * progress };
        var (size, tenths) = (_totalSize_Mb * progress, (int)MathF.Round(_totalSize_Mb * progress * 10));
        // The bar moves on each report, the text only when its tenth changes: of 20 MB, 0.25 gives
        // 50 tenths and 0.251 gives 5.02 MB, still 50, so no new string is built.
        if (tenths == _shownTenths)
            return;
        _shownTenths = tenths;
        TMP_SizeProgress.Text = $"({size:F1}MB / {_totalSize_Mb:F1}MB)";
    }

    /// <summary>Fills the bar, ticks the rewards off, and gives the player a moment to see it.</summary>
    public void OnCompleteDownload(Action? doneCallback) => StartRoutine(Co_Complete(doneCallback));

    public void Hide(bool isImmediate)
    {
        IsShowing = false; // its entrance ends here, and the download waits for it
        _anim.Hide(
            isImmediate,
            () =>
            {
                // Runs after the fade. A Show before then stops that routine, so this cannot
                // switch off a cover that is in use again.
                HideRewards();
                _rtf_FilledBar.SizeDelta = _rtf_FilledBar.SizeDelta with { X = 0 };
                CVG_Root.Object.SetActive(false);
            }
        );
    }

    private void HideRewards()
    {
        foreach (var view in RewardViews)
            view.Hide();
    }

    private IEnumerator Co_ShowRewards()
    {
        yield return CoroutineUtil.WaitForSecondsUnscaled(_delay_BeforeRewardShow);
        foreach (var view in RewardViews)
            view.Show(_duration_RewardShow, _startSize_RewardShow, 1, _curve_RewardShow);
    }

    private IEnumerator Co_Complete(Action? doneCallback)
    {
        // Kept aside because Refresh overwrites _curProgress on each step. From 0.9, a share of
        // 0.5 gives 0.95.
        var start = _curProgress;
        yield return ViewUtil.Run(FILL_DURATION, share => Refresh(float.Lerp(start, 1, share)));
        if (RewardViews.Count > 0)
        {
            yield return CoroutineUtil.WaitForSecondsUnscaled(_delay_BeforeRewardClear);
            foreach (var view in RewardViews)
                view.ShowClear(_duration_RewardClear, _startSize_RewardClear, 1, _curve_RewardClear);
        }
        // With the defaults the caller hears back after about 0.3 + 0.25 + 1 = 1.55 seconds, or
        // 1.3 without rewards; the ticks, 0.15 seconds long, run inside this last wait.
        yield return CoroutineUtil.WaitForSecondsUnscaled(_delay_BeforeLoad);
        doneCallback?.Invoke();
    }
}

/// <summary>What the download pays of one currency.</summary>
public sealed partial class DownloadRewardView : UIBase
{
    [Set]
    private SceneObject _go_Clear = null!;

    [Set]
    private RectTransform _rtf_Check = null!;

    private Routine? _coSetScale;
    private Routine? _coSetAlpha;

    public void Init(ECurrencyType currencyType, int amount)
    {
        _go_Clear.SetActive(false);
        IMG_Icon.Sprite = CurrencyHelper.LoadThumbnail(currencyType);
        TMP_Amount.Text = amount.ToStringWithUnit();
    }

    public void Show(float duration, float startScale, float endScale, Curve curve)
    {
        RTF_Root.Object.SetActive(true);
        _go_Clear.SetActive(false);
        Grow(RTF_Root, CVG_Contents, duration, startScale, endScale, curve);
    }

    /// <summary>Ticks it off.</summary>
    public void ShowClear(float duration, float startScale, float endScale, Curve curve)
    {
        _go_Clear.SetActive(true);
        Grow(_rtf_Check, CVG_ClearDimed, duration, startScale, endScale, curve);
    }

    public void Hide()
    {
        RTF_Root.Object.SetActive(false);
        CVG_Contents.Alpha = 1;
    }

    private void Grow(RectTransform rect, CanvasGroup group, float duration, float startScale, float endScale, Curve curve)
    {
        // Show and ShowClear share the two slots, so the later call takes over from the one still
        // running.
        this.SwapCoroutine(ref _coSetScale, ViewUtil.Co_SetScale(rect, new Vector3(startScale), new Vector3(endScale), duration, curve));
        this.SwapCoroutine(ref _coSetAlpha, ViewUtil.Co_SetAlpha(group, 0, 1, duration));
    }
}
