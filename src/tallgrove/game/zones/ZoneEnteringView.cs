/*
 * Shows chapter and place name on a banner that fades in for 0.5 s, stands for 1.25 s and fades
 * out for 0.5 s, then tells the caller and hides itself. Show and HideImmediately first stop a
 * running routine, as two would pull at the same alpha.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>The name of a place, the first time one comes there.</summary>
public sealed partial class ZoneEnteringView : UIBase
{
    private const float FADE_TIME = 0.5f;
    private const float SMALLEST_NAME = 0.85f;
    private const float SHOWING_DURATION = 1.25f;
    private const float HORN_VOLUME = 0.7f;

    private Routine? _coShow;

    /// <param name="picture">None: one that suits all places.</param>
    public void Show(int chapterNumber, string message, Action? doneCallback, Sprite? picture = null)
    {
        _coShow?.Stop();
        (TMP_MessageChapter.Text, TMP_Message.Text) = (LocaleKey.CHAPTER.Locale(chapterNumber), message);
        if (picture is not null)
            IMG_Bg.Sprite = picture;
        // Co_Show switches the object off at its end, so it must be on again before the routine
        // starts.
        Object.SetActive(true);
        AudioHelper.PlaySFX(SoundData.brass_horn_001, HORN_VOLUME);
        _coShow = StartRoutine(Co_Show(doneCallback));
    }

    public void HideImmediately()
    {
        _coShow?.Stop();
        // Also brings the quest cards back to full, which a routine stopped midway would leave
        // faded.
        SetAlpha(0);
        Object.SetActive(false);
    }

    private IEnumerator Co_Show(Action? doneCallback)
    {
        yield return ViewUtil.Run(FADE_TIME, SetShare, isScaled: true);
        yield return CoroutineUtil.WaitForSeconds(SHOWING_DURATION);
        yield return ViewUtil.Run(FADE_TIME, share => SetAlpha(1 - share), isScaled: true);
        Guard.TellAll(doneCallback);
        Object.SetActive(false);
    }

    private void SetShare(float share)
    {
        // At half share the name stands at 0.925 of its size.
        SetAlpha(share);
        TMP_Message.Object.LocalScale = new Vector3(float.Lerp(SMALLEST_NAME, 1, share));
    }

    /// <summary>The quest cards reach into it, and make room.</summary>
    private void SetAlpha(float alpha)
    {
        CVG_Msg.Alpha = alpha;
        QuestManager.FadeCards(1 - alpha);
    }
}
