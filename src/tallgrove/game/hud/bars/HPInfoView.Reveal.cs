/*
 * Plays the cinematic in which the health bar appears enlarged near the middle of the screen,
 * shows the damage and flies to its resting place. PlayRevealCinematic records the resting state
 * and starts CoReveal, which runs the damage text as a second routine beside it. StopReveal ends
 * both routines and puts the recorded state back, whether the cinematic ran to its end or was cut
 * short. The recorded _hudPosition doubles as the sign that there is something to put back.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Game;

public sealed partial class HPInfoView
{
    private const float PlaySpeed = 0.825f;
    private const float CenterScale = 1.955f;
    private const float RevealCenterOffsetY = 100;
    private const float AppearAlphaStart = 0.5f;
    private const float ApproachRatio = 0.7f;
    /// <summary>
    /// Dividing by PlaySpeed stretches a duration when the speed is below 1: 0.13 / 0.825 is about
    /// 0.158 seconds.
    /// </summary>
    private const float AppearDuration = 0.13f / PlaySpeed;
    private const float MoveDuration = 0.36f / PlaySpeed;
    private const float LandDuration = 0.34f / PlaySpeed;
    private const float DamageTextFadeIn = 0.1f / PlaySpeed;
    private const float DamageTextHold = 0.35f / PlaySpeed;
    private const float DamageTextExit = 0.18f / PlaySpeed;
    private const float DamageTextDrop = -12;
    private const float DamageTextFly = 24;

    [Set]
    private Curve _appearScaleCurve = null!;

    [Set]
    private Curve _moveCurve = null!;

    [Set]
    private Curve _shrinkCurve = null!;

    [Set]
    private Curve _landCurve = null!;

    private Routine? _revealRoutine;
    private Routine? _damageTextRoutine;
    /// <summary>
    /// Set only from the start of a cinematic until StopReveal; HUDCenter reads it so that the
    /// resting place stays known while the bar is elsewhere.
    /// </summary>
    private Vector2? _hudPosition;
    private Vector2 _damageTextPosition;
    private int _hudSiblingIndex;
    /// <summary>
    /// While true, UpdateHP stores new data but does not draw it, so the count from startHP is not
    /// disturbed.
    /// </summary>
    private bool _isLockedHP;
    private bool _isApproached;

    private bool IsRevealing => _revealRoutine is { IsOver: false };

    public void PlayRevealCinematic(int startHP)
    {
        if (_isVisible)
            return;
        _isVisible = true;
        Object.SetActive(true);
        // An inactive view cannot run the routine, so the bar simply stays in place and both
        // listeners are told at once, as if the reveal were over.
        if (!IsActiveAndEnabled)
        {
            Guard.TellAll(_onApproachHUD);
            Guard.TellAll(_onRevealComplete);
            return;
        }
        _hudPosition = Object.Rect!.AnchoredPosition;
        _hudSiblingIndex = Object.SiblingIndex;
        _damageTextPosition = _damageText.Object.Rect!.AnchoredPosition;
        (_isLockedHP, _isApproached) = (true, false);
        _revealRoutine = StartRoutine(CoReveal(startHP));
    }

    private IEnumerator CoReveal(int startHP)
    {
        // The landing point must be read before the first Place call moves the bar.
        var (targetHP, land) = (_latestHPData.CurrHP, Object.Rect!.Centre);
        var centre = Interface.Size / 2 + new Vector2(0, RevealCenterOffsetY);
        Object.SetAsLastSibling();
        Guard.TellAll(_onDamageVignette);
        _damageTextRoutine = StartRoutine(CoShowDamageText(startHP - targetHP));
        yield return ViewUtil.Run(
            AppearDuration,
            share =>
            {
                Place(centre, _appearScaleCurve.At(share) * CenterScale);
                _canvasGroup.Alpha = float.Lerp(AppearAlphaStart, 1, share);
                // The number drops faster than the bar appears: 0.13 / 0.1 is 1.3, so it reaches
                // the target at a share of about 0.77 and Min holds it there.
                Refresh(float.Lerp(startHP, targetHP, Math.Min(share * AppearDuration / DamageTextFadeIn, 1)), trails: false);
            },
            isScaled: true
        );
        // From here UpdateHP draws again, and the refresh below catches up with data that came
        // during the lock.
        _isLockedHP = false;
        Refresh(_latestHPData.CurrHP, trails: false);

        // Times the flight to start just after the damage text has gone: before the division by
        // PlaySpeed, 0.13 + 0.35 + 0.162 = 0.642 here against 0.1 + 0.35 + 0.18 = 0.63 there.
        yield return CoroutineUtil.WaitForSeconds(DamageTextHold + 0.9f * DamageTextExit);
        yield return ViewUtil.Run(
            MoveDuration,
            share =>
            {
                var way = _moveCurve.At(share);
                Place(Vector2.Lerp(centre, land, way), float.Lerp(CenterScale, 1, _shrinkCurve.At(share)));
                if (way >= ApproachRatio)
                    NotifyApproach();
            },
            isScaled: true
        );
        yield return ViewUtil.Run(LandDuration, share => Place(land, 1 + _landCurve.At(share)), isScaled: true);
        // Cleared first so that StopReveal does not stop the routine it is called from.
        _revealRoutine = null;
        StopReveal();
        Guard.TellAll(_onRevealComplete);
    }

    private IEnumerator CoShowDamageText(int damage)
    {
        if (damage <= 0)
            yield break;
        var rect = _damageText.Object.Rect!;
        _damageText.Text = $"-{damage}";
        _damageText.Object.SetActive(true);
        yield return ViewUtil.Run(DamageTextFadeIn, _damageText.SetAlpha, isScaled: true);
        yield return CoroutineUtil.WaitForSeconds(DamageTextHold);
        yield return ViewUtil.Run(
            DamageTextExit,
            share =>
            {
                // Zero for the first half of the exit, then rising to 1. The text therefore sinks
                // to -12 at half time and climbs from there to +24 while it fades.
                var leaving = Math.Max(share * 2 - 1, 0);
                rect.AnchoredPosition =
                    _damageTextPosition
                    + new Vector2(0, DamageTextDrop * Math.Min(share * 2, 1) + (DamageTextFly - DamageTextDrop) * leaving);
                _damageText.SetAlpha(1 - leaving);
            },
            isScaled: true
        );
        _damageText.Object.SetActive(false);
    }

    /// <param name="centre">Of the bar, wherever its pivot is.</param>
    private void Place(Vector2 centre, float scale)
    {
        var rect = Object.Rect!;
        Object.LocalScale = new Vector3(scale, scale, 1);
        // Scaling works around the pivot, so the pivot is shifted by the scaled offset: with the
        // centre 50 above the pivot and a scale of 2, the pivot goes 100 below the wanted centre.
        rect.Position = centre - rect.Rect.Centre * scale;
    }

    private void NotifyApproach()
    {
        // The flight calls this in each step past ApproachRatio and StopReveal calls it once more;
        // the flag lets one call per cinematic through.
        if (_isApproached)
            return;
        _isApproached = true;
        Guard.TellAll(_onApproachHUD);
    }

    /// <summary>All is as if it had been here always.</summary>
    private void StopReveal()
    {
        _revealRoutine?.Stop();
        _damageTextRoutine?.Stop();
        _isLockedHP = false;
        // With no recorded position there is nothing to restore, which makes a repeated call, or a
        // Release without a reveal, harmless to the layout.
        if (_hudPosition is not { } rest)
            return;
        // A cinematic cut short before the approach still has to make its neighbours give way,
        // since the bar now takes its place.
        NotifyApproach();
        _damageText.Object.SetActive(false);
        _damageText.Object.Rect!.AnchoredPosition = _damageTextPosition;
        Object.LocalScale = Vector3.One;
        Object.Rect!.AnchoredPosition = rest;
        Object.SiblingIndex = _hudSiblingIndex;
        _canvasGroup.Alpha = 1;
        _hudPosition = null;
        Refresh(_latestHPData.CurrHP, trails: false);
    }
}
