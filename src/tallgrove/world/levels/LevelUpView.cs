/*
 * Shows the new level number with its animation, then fades it and switches the object off, after
 * about 2.5 + 0.4 = 2.9 seconds. LevelUpRewardManager's developer sequence waits for the object to
 * become inactive before it pays and shows the rewards.
 */
using System.Collections;

namespace Tallgrove.World;

/// <summary>The new level, in the middle of the screen, for as long as its film lasts.</summary>
public sealed partial class LevelUpView : UIBase
{
    private const float WAIT_SHOW_FINISH_TIME = 2.5f;
    private const float HIDE_TIME = 0.4f;

    [Set]
    private CanvasGroup _CVG_Self = null!;

    private Routine? _coShow;

    public void Show(int level)
    {
        Object.SetActive(true);
        TMP_Level.Text = TMP_LevelGlow.Text = $"{level}";
        // An earlier fade leaves the alpha at 0, and without this the next showing would be
        // invisible.
        _CVG_Self.Alpha = 1;
        AMT_Root.SetTrigger("Play");
        _coShow?.Stop();
        _coShow = StartRoutine(Co_Show());
    }

    public void Hide()
    {
        _coShow?.Stop();
        Object.SetActive(false);
    }

    private IEnumerator Co_Show()
    {
        yield return CoroutineUtil.WaitForSeconds(WAIT_SHOW_FINISH_TIME);
        yield return ViewUtil.Co_SetAlpha(_CVG_Self, 1, 0, HIDE_TIME);
        Object.SetActive(false);
    }
}
