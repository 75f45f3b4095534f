/*
 * Asks the player whether to download, in up to two rounds, and reports the answer. The owner
 * calls Init once, then SetCallbacks and Show, which stores the offer and draws the first
 * question. Clicks arrive in OnButtonEvent: a yes closes the popup, a first no plays it out and
 * brings it back with the second question, a second no closes it. ShowScreen draws both rounds
 * from the stored mode, content type and size.
 */
namespace Tallgrove.Boot;

/// <summary>
/// Offers a download: how large it is and what it brings. Who says "Not now" is asked once more, in fewer words.
/// </summary>
public sealed partial class AssetDownloadPopup : UIBase, IAutoPlayable
{
    private const double BYTES_PER_MB = 1048576;

    [Set]
    private int _sizeDecimalPlaces = 1;

    [Set]
    private ShowHideDirector _showHideDirector = null!;

    [Set]
    private BonusRewardView? _bonusRewardView = null;

    [Set]
    private DownloadContentInfoConfig? _contentInfoConfig = null;

    [Set]
    private DownloadContentCellView _longCell = null!;

    [Set]
    private DownloadContentCellView _shortCell = null!;

    private Action? _onClickOk;
    private Action? _onClickNotNow;
    private Action? _hideCallback;
    private Action<bool, int>? _onInteraction;
    /// <summary>
    /// Written by ShowScreen alone; a click reads it to tell the two questions apart.
    /// </summary>
    private bool _isReconfirmState;
    private EDownloadPopupMode _currentMode;
    private EDownloadContentType _currentContentType;
    private long _currentTotalSize;

    /// <summary>Also between its two questions.</summary>
    public bool IsShowing => CVG_Root.Object.ActiveSelf;

    public void Init()
    {
        CVG_Root.Object.SetActive(false);
        // No config means no cells. Earlier copies are not cleared here, so Init must run once per
        // popup.
        foreach (var info in _contentInfoConfig?.Infos ?? [])
        {
            Templates.Copy(_longCell, RTF_ContentInfo_Long.Object).Set(info);
            Templates.Copy(_shortCell, RTF_ContentInfo_Short.Object).Set(info);
        }
    }

    /// <param name="onInteraction">Hears whether it was a yes, and whether the player was asked for the first or the second time.</param>
    public void SetCallbacks(Action? onClickOk, Action? onClickNotNow, Action<bool, int>? onInteraction) =>
        (_onClickOk, _onClickNotNow, _onInteraction) = (onClickOk, onClickNotNow, onInteraction);

    /// <summary>
    /// The arguments are stored first, because ShowBonus and ShowScreen read the fields instead of
    /// taking parameters.
    /// </summary>
    public void Show(long totalSize, Action? hideCallback, EDownloadPopupMode mode, EDownloadContentType contentType)
    {
        (_currentTotalSize, _hideCallback, _currentMode, _currentContentType) = (totalSize, hideCallback, mode, contentType);
        CVG_Root.Object.SetActive(true);
        ShowBonus();
        ShowScreen(isReconfirm: false);
    }

    public override void OnButtonEvent(Button button)
    {
        if (!_showHideDirector.IsShown || button != BTN_Ok && button != BTN_NotNow) // on its way out
            return;
        // Taken before the branches, since ShowScreen changes _isReconfirmState and the report
        // below must name the round in which the click was made.
        var (isYes, popupDivision) = (button == BTN_Ok, _isReconfirmState ? 2 : 1);
        if (isYes)
        {
            Hide();
            _onClickOk?.Invoke();
        }
        else if (_isReconfirmState)
        {
            Hide();
            _onClickNotNow?.Invoke();
        }
        else
            _showHideDirector.Hide(() => ShowScreen(isReconfirm: true));
        // Each accepted click counts, so a player who declines both rounds adds two to the No
        // count.
        EventCollector.AddEventCount(isYes ? EGlobalEventType.Click_Download_Yes : EGlobalEventType.Click_Download_No);
        _onInteraction?.Invoke(isYes, popupDivision);
    }

    /// <summary>Keys of the title and of the line with the size.</summary>
    internal static (string Title, string Desc) GetConfig(EDownloadPopupMode mode, EDownloadContentType contentType, bool isReconfirm) =>
        (contentType, isReconfirm, mode) switch
        {
            (EDownloadContentType.AwakeningEvent, false, _) => (LocaleKey.DL_AE_POPUP_TITLE, LocaleKey.DL_AE_POPUP_DESC),
            (EDownloadContentType.Default, false, EDownloadPopupMode.AppStart) => (
                LocaleKey.DL_POPUP_TITLE,
                LocaleKey.DL_POPUP_DESC_UPDATE
            ),
            (_, false, _) => (LocaleKey.DL_POPUP_TITLE, LocaleKey.DL_POPUP_DESC),
            (EDownloadContentType.Default, true, EDownloadPopupMode.AppStart) => (
                LocaleKey.DL_POPUP_RE_TITLE,
                LocaleKey.DL_POPUP_RE_DESC_UPDATE
            ),
            _ => (LocaleKey.DL_POPUP_RE_TITLE, LocaleKey.DL_POPUP_RE_DESC),
        };

    /// <summary>Rounded down: nobody is told more than will come.</summary>
    internal static double ToMegabytes(long size, int decimalPlaces)
    {
        var factor = Math.Pow(10, decimalPlaces);
        // With one decimal place the factor is 10: 1,600,000 bytes are about 1.526 MB, become
        // 15.26, are floored to 15 and come out as 1.5. Less than a tenth of a megabyte comes out
        // as 0.
        return Math.Floor(size / BYTES_PER_MB * factor) / factor;
    }

    private void ShowScreen(bool isReconfirm)
    {
        _showHideDirector.Show(); // first: it may still be on its way to its second question
        _isReconfirmState = isReconfirm;
        // Awakening content has its own texts in the first round only; its second question falls
        // through to the general ones, whatever the mode.
        var (title, desc) = GetConfig(_currentMode, _currentContentType, isReconfirm);
        LocaleHelper.Localize(TMP_Title, title);
        LocaleHelper.Localize(TMP_Message_Size, desc, ToMegabytes(_currentTotalSize, _sizeDecimalPlaces));
        LocaleHelper.Localize(TMP_Message, LocaleKey.DL_POPUP_WIFI);
        LocaleHelper.Localize(TMP_NotNow, LocaleKey.DL_POPUP_NOT_NOW);
        LocaleHelper.Localize(TMP_Ok, LocaleKey.DL_POPUP_OK);
        RTF_ContentInfo_Long.Object.SetActive(!isReconfirm);
        RTF_ContentInfo_Short.Object.SetActive(isReconfirm);
    }

    private void ShowBonus()
    {
        if (!_bonusRewardView.Exists())
            return;
        const int Group = ChapterDownloadManager.AWAKENING_EVENT_REWARD_GROUP;
        // Only awakening content advertises a bonus, and only until its reward group is marked as
        // received. The first entry of the group stands for it; an empty group gives null and
        // hides the view.
        var reward =
            _currentContentType == EDownloadContentType.AwakeningEvent
            && !EventCollector.HasEventCountWithParam(EGlobalEventType.ReceiveDownloadReward, Group)
                ? StaticsAssetDownloadReward.GetGroup(Group).FirstOrDefault()
                : null;
        _bonusRewardView.Object.SetActive(reward is not null);
        if (reward is not null)
            _bonusRewardView.SetRewardInfo(reward.CurrencyType, reward.Value);
    }

    /// <summary>
    /// For final answers. The first no calls the director directly instead, which leaves the root
    /// active between the rounds.
    /// </summary>
    private void Hide() =>
        _showHideDirector.Hide(() =>
        {
            CVG_Root.Object.SetActive(_showHideDirector.IsShown); // it may have been asked for again
            Guard.TellAll(_hideCallback);
        });

    // ---- when the game plays by itself

    private Button TargetButton => _currentMode == EDownloadPopupMode.AppStart ? BTN_Ok : BTN_NotNow;

    /// <summary>
    /// Auto-play accepts at app start and declines in other modes, so there it has to press Not now
    /// once per round.
    /// </summary>
    bool IAutoPlayable.IsActive => _showHideDirector.IsShown;
    bool IAutoPlayable.IsReady => _showHideDirector.IsShown && AutoPlayButtonUtil.IsReady(TargetButton);

    int IAutoPlayable.GetOrder() => AutoPlayButtonUtil.GetSortingOrder(this, int.MinValue);

    void IAutoPlayable.AutoPlay(Action? onDone) => AutoPlayButtonUtil.Click(TargetButton, onDone);
}
