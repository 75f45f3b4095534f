/*
 * Shows a board with a slot for each item of one type, lit when it has been found, with a bar and
 * a count. Init lights what is already found and switches the board off; Co_ReceiveItem opens it,
 * lays in one item and ends when the board is closed. What has been found is not stored here but
 * asked through _getIsActivated, so Init must come first, and an item must be recorded before
 * Co_ReceiveItem can count it.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>All finds of a chapter on one board.</summary>
public sealed partial class ChapterItemPopupView : UIBase, IAutoPlayable
{
    private const int ORDER_ABOVE_QUEST_GUIDE = 1600;
    private const float GATHER_TIME = 0.6f;
    private const float GATHER_SOUND_DELAY = 0.42f;

    private static readonly int OPEN = Animator.Hash("Open");

    [Set]
    private EChapterItemType _itemType = EChapterItemType.Undefined;

    [Set]
    private Image _progressBar = null!;

    [Set]
    private Label _progressText = null!;

    private Func<EChapterItemType, int, bool>? _getIsActivated;
    private Func<EChapterItemType, bool>? _getHasRemainingReward;

    public bool IsShowing { get; private set; }
    public int MaxItemCount => LIST_IMG_Stone.Count;

    public void Init(Func<EChapterItemType, int, bool> getIsActivated, Func<EChapterItemType, bool>? getHasRemainingReward)
    {
        (_getIsActivated, _getHasRemainingReward) = (getIsActivated, getHasRemainingReward);
        for (var i = 0; i < MaxItemCount; i++)
            if (getIsActivated(_itemType, i))
                Light(i);
        ShowCollected();
        Object.SetActive(false);
    }

    public void Show()
    {
        // Only this type changes its description. Without a callback, rewards count as remaining.
        if (_itemType == EChapterItemType.Essence)
            LocaleHelper.Localize(
                TMP_Description,
                _getHasRemainingReward?.Invoke(_itemType) ?? true ? LocaleKey.ESSENCE_DESC : LocaleKey.ESSENCE_TBU_DESC_LOCALE_KEY
            );
        Object.SetActive(true);
        AMT_BG.SetBool(OPEN, true);
        AudioHelper.PlaySFX(SoundData.MainQuestPopup);
        IsShowing = true;
    }

    public void Hide()
    {
        if (!IsShowing)
            return;
        // Cleared before Co_Leave starts, since that switches the object off only if the flag is
        // still false after its wait.
        IsShowing = false;
        AMT_BG.SetBool(OPEN, false);
        StartRoutine(Co_Leave());
    }

    /// <summary>Lays the new one into its slot, and waits until the player has seen it.</summary>
    public IEnumerator Co_ReceiveItem(int index)
    {
        Show();
        // While the close button is off, OnButtonEvent ignores BTN_Dimd too.
        BTN_Close.Object.SetActive(false);
        // A wrong index or a missing picture skips the animation, but the board still opens and
        // waits to be closed.
        if (index >= 0 && index < MaxItemCount && Light(index))
        {
            AudioHelper.PlaySFX(SoundData.EvolutionStone_UI, delay: GATHER_SOUND_DELAY);
            var (start, slot) = (_progressBar.FillAmount, LIST_IMG_Stone[index].Object);
            yield return ViewUtil.Run(
                GATHER_TIME,
                share =>
                {
                    slot.LocalScale = new Vector3(share);
                    // start is the bar as it stood before, and CollectedShare is asked anew at
                    // each step: with five slots and the third item just found, the bar runs from
                    // 0.4 to 0.6.
                    _progressBar.FillAmount = float.Lerp(start, CollectedShare, share);
                }
            );
            ShowCollected();
        }
        BTN_Close.Object.SetActive(true);
        // Ends as well when the view is destroyed, so whoever waits for this routine is not held
        // for ever.
        while (this.Exists() && IsShowing)
            yield return null;
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Close || button == BTN_Dimd && BTN_Close.Object.ActiveSelf) // before, something is being laid into its slot
            Hide();
    }

    public int GetOrder() => Math.Max(AutoPlayButtonUtil.GetSortingOrder(this), ORDER_ABOVE_QUEST_GUIDE);

    public bool IsActive => IsShowing && IsActiveAndEnabled;
    public bool IsReady => IsActive && AutoPlayButtonUtil.IsReady(BTN_Close);

    public void AutoPlay(Action? onDone) => AutoPlayButtonUtil.Click(BTN_Close, onDone);

    private float CollectedShare => MaxItemCount == 0 ? 0 : (float)Collected / MaxItemCount;
    private int Collected => Enumerable.Range(0, MaxItemCount).Count(index => _getIsActivated?.Invoke(_itemType, index) ?? false);

    private bool Light(int index)
    {
        if (QuestUIHelper.GetChapterItemSprite(_itemType, index) is not { } picture)
            return false;
        (LIST_IMG_Stone[index].Sprite, LIST_IMG_Stone[index].Colour) = (picture, Colour.White);
        return true;
    }

    private void ShowCollected()
    {
        _progressBar.FillAmount = CollectedShare;
        _progressText.Text = $"{Collected}/{MaxItemCount}";
    }

    private IEnumerator Co_Leave()
    {
        yield return CoroutineUtil.WaitForSecondsUnscaled(0.2);
        // Show may have opened the board again during the 0.2 seconds; then it stays on.
        if (!IsShowing)
            Object.SetActive(false);
    }
}
