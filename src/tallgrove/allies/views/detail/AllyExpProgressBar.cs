/*
 * Shows the progress towards the next level as a bar with text, colour and arrow. SetProgress
 * stores the numbers and either draws them at once or leaves that to the animations. For a
 * level-up, call it with immediately false, then run Co_PlayDrainAnimation and after it
 * Co_PlayFillAnimation, which read the stored values. If the drain is stopped early,
 * ResetAnimationState removes its white flash.
 */
using System.Collections;
using System.Globalization;

namespace Tallgrove.Allies;

/// <summary>How many cards there are for the next level: blue while some are missing, green when it can go on.</summary>
public sealed partial class AllyExpProgressBar : UIBase
{
    private const float FILL_EFFECT_TIME = 0.2f;
    private const float FILL_TIME = 0.5f;
    private const float FILL_TIME_UPGRADABLE = 0.3f;

    [Set]
    private ProgressView _progressView = null!;

    [Set]
    private Curve _fillAnimCurve = new(new(0, 0, 0, 0), new(1, 1, 0, 0));

    private int _cachedCurrent;
    private int _cachedMax;
    private bool _cachedIsUpgradable;
    private bool _cachedIsMaxLevel;

    /// <summary>
    /// 3 of 10 gives 0.3, and 12 of 10 is held at 1. Without a positive maximum nothing is divided:
    /// the bar is full at the top level and empty otherwise.
    /// </summary>
    private float Share =>
        _cachedMax >= 1 ? Math.Clamp((float)_cachedCurrent / _cachedMax, 0, 1)
        : _cachedIsMaxLevel ? 1
        : 0;

    /// <param name="immediately">False: the movements below will show it.</param>
    public void SetProgress(int current, int max, bool isUpgradable, bool isMaxLevel, bool immediately)
    {
        (_cachedCurrent, _cachedMax, _cachedIsUpgradable, _cachedIsMaxLevel) = (current, max, isUpgradable, isMaxLevel);
        // The values are already stored, so the animations can pick them up later.
        if (!immediately)
            return;
        ShowText();
        ShowColour(isUpgradable);
        Fill(Share);
    }

    /// <summary>White flashes over it, and below it is empty.</summary>
    public IEnumerator Co_PlayDrainAnimation()
    {
        ShowText();
        GO_Arrow.Alive()?.SetActive(false);
        IMG_White.Object.SetActive(true);
        yield return ViewUtil.Run(FILL_EFFECT_TIME, IMG_White.SetAlpha, _fillAnimCurve);
        // Colour and fill change while the white covers the bar at its strongest, which hides the
        // jump to empty.
        ShowColour(_cachedIsUpgradable);
        Fill(0);
        yield return ViewUtil.Run(FILL_EFFECT_TIME, share => IMG_White.SetAlpha(1 - share), _fillAnimCurve);
        IMG_White.Object.SetActive(false);
    }

    public IEnumerator Co_PlayFillAnimation()
    {
        // Fills in blue first and turns green only at the end, if the next level is already
        // possible; in that case it also fills faster, in 0.3 instead of 0.5.
        ShowColour(false);
        yield return ViewUtil.Run(_cachedIsUpgradable ? FILL_TIME_UPGRADABLE : FILL_TIME, share => Fill(Share * share), _fillAnimCurve);
        ShowColour(_cachedIsUpgradable);
    }

    public void ResetAnimationState()
    {
        IMG_White.SetAlpha(0);
        IMG_White.Object.SetActive(false);
    }

    private void ShowText()
    {
        TMP_MaxExp.Object.SetActive(_cachedIsMaxLevel);
        // At the top level the count gives way to the separate label for the maximum.
        _progressView.Text = _cachedIsMaxLevel ? "" : string.Create(CultureInfo.InvariantCulture, $"{_cachedCurrent}/{_cachedMax}");
    }

    private void ShowColour(bool isUpgradable)
    {
        // At the top level both coloured bars and the arrow are off.
        IMG_Blue.Object.SetActive(!_cachedIsMaxLevel && !isUpgradable);
        IMG_Green.Object.SetActive(!_cachedIsMaxLevel && isUpgradable);
        GO_Arrow.Alive()?.SetActive(!_cachedIsMaxLevel && isUpgradable);
    }

    /// <summary>
    /// Both bars get the same length, so a change of colour does not make it jump.
    /// </summary>
    private void Fill(float share) => IMG_Blue.FillAmount = IMG_Green.FillAmount = share;
}
