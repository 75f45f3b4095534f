/*
 * Shows the message of a finished chapter after a delay, plays its animation and hides itself
 * three seconds later.
 */
using System.Collections;

namespace Tallgrove.Game;

/// <summary>A whole land is done.</summary>
public sealed partial class ChapterClearView : UIBase
{
    private const float HIDE_DELAY = 3;

    private static readonly int KEY_PLAY = Animator.Hash("Play");

    [Set]
    private Animator _AMT_Self = null!;

    private Routine? _coShowDelay;

    public void Show(float delay)
    {
        Object.SetActive(true);
        // An earlier run that went on would hide the view in the middle of this one.
        _coShowDelay?.Stop();
        _coShowDelay = StartRoutine(Co_Show(delay));
    }

    public void Hide()
    {
        _coShowDelay?.Stop();
        Object.SetActive(false);
    }

    public void Release() => _coShowDelay?.Stop();

    private IEnumerator Co_Show(float delay)
    {
        yield return CoroutineUtil.WaitForSeconds(delay);
        // The number is read after the delay, not when Show is called. Chapter 2 gives the keys
        // CHAPTER2_NAME and CHAPTER_CLEAR2.
        LocaleHelper.Localize(TMP_Message, $"CHAPTER{Chapter.CurrentChapter}_NAME");
        LocaleHelper.Localize(TMP_Message_1, $"CHAPTER_CLEAR{Chapter.CurrentChapter}");
        _AMT_Self.SetTrigger(KEY_PLAY);
        yield return CoroutineUtil.WaitForSeconds(HIDE_DELAY);
        Object.SetActive(false);
    }
}
