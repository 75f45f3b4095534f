using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>A press on the way.</summary>
/// <param name="Target">What is to be pressed; none while it has not come.</param>
/// <param name="IsDone">Then the next one follows. What the player has done already is left out.</param>
public sealed record GuidedPress(Func<OnboardingInfo?> Target, Func<bool> IsDone)
{
    public const float CLOSE_HAND_EULER_Z = 120;

    public float HandEulerZ { get; init; } = 22;

    /// <summary>Where the hand points. None: at the target. If it answers none, no hand is shown.</summary>
    public Func<OnboardingInfo?>? Hand { get; init; }

    /// <summary>Key of what is said above it.</summary>
    public string? Text { get; init; }

    /// <summary>Gives what the press needs.</summary>
    public Action? Prepare { get; init; }

    /// <summary>Whether it was pressed now, or is left out.</summary>
    public Action? Then { get; init; }

    /// <summary>Seconds to enjoy what the press has done, before the next one is shown.</summary>
    public float Rest { get; init; }
}

/// <summary>
/// Leads the player through screens, one press after another. What does not come in time, or is not wanted, ends the walk,
/// gives everything free, and lets it begin anew another time.
/// </summary>
public sealed class OnboardingRunTimeTask_Walk(params GuidedPress[] way) : OnboardingRunTimeTask
{
    private const double LONGEST_WAIT = 10;

    private Routine? _coPlay;

    /// <summary>Until the chapter is left.</summary>
    public bool IsRegistered => Tool is not null;

    /// <summary>Other steps wait for this one: whoever walks away from it has done with it.</summary>
    public bool IsOnlyOnce { get; init; }

    protected override void OnPlay()
    {
        Tool?.SetRayBlock(true);
        App.SwapCoroutine(ref _coPlay, Co_Play());
    }

    protected override void OnStop()
    {
        if (_coPlay is null)
            return;
        App.ReleaseCoroutine(ref _coPlay);
        HideHandAndText();
        Tool?.DisappearBlind();
        Tool?.SetRayBlock(false);
    }

    private IEnumerator Co_Play()
    {
        yield return null;
        OverlayButtonManager.FlushSort();
        foreach (var press in way)
        {
            if (press.IsDone())
            {
                press.Then?.Invoke();
                continue;
            }
            press.Prepare?.Invoke();
            var (target, centre) = ((OnboardingInfo?)null, Vector2.Zero);
            yield return Co_WaitFor(() =>
                (target = press.Target()) is not null
                && target.RTF.Exists(out var place)
                && place.Object.ActiveInHierarchy
                && HasSettled(place, ref centre)
            );
            if (target is not null)
                yield return Co_Guide(press, target);
            if (press.IsDone())
            {
                press.Then?.Invoke();
                if (press.Rest > 0)
                    Tool?.DisappearBlind();
                yield return CoroutineUtil.WaitForSeconds(press.Rest);
                continue;
            }
            if (IsOnlyOnce)
                break;
            Log.Warning($"[{nameof(OnboardingRunTimeTask_Walk)}] step {StepID} ends early, at press {Array.IndexOf(way, press) + 1}");
            RenewOnboardingManager.Abort(StepID);
            yield break;
        }
        OnComplete();
    }

    /// <summary>A page that still grows would leave the hand beside its button.</summary>
    private static bool HasSettled(RectTransform place, ref Vector2 centre)
    {
        var before = centre;
        centre = place.Centre;
        return Vector2.Distance(centre, before) < 1;
    }

    private IEnumerator Co_Guide(GuidedPress press, OnboardingInfo target)
    {
        var isPressed = false;
        Tool?.AppearBlind(
            target.RTF,
            () =>
            {
                isPressed = true;
                target.OnClick();
            }
        );
        if ((press.Hand is { } hand ? hand() : target) is { } point)
            Tool?.ShowHand(point.RTF, press.HandEulerZ);
        if (press.Text is { } text)
            Tool?.ShowMessageBubble(new Vector3(Interface.Size.X / 2, target.RTF.Bounds.Top, 0), text.Locale());
        var patience = new Patience(LONGEST_REFUSAL);
        while (!isPressed && !press.IsDone() && !patience.IsOver() && target.RTF.Exists(out var place) && place.Object.ActiveInHierarchy)
            yield return null;
        HideHandAndText();
        if (isPressed)
            yield return Co_WaitFor(press.IsDone);
    }

    private void HideHandAndText()
    {
        Tool?.HideHand();
        Tool?.HideMessageBubble();
    }

    private static IEnumerator Co_WaitFor(Func<bool> isTrue)
    {
        for (var end = Time.UnscaledNow + LONGEST_WAIT; !isTrue() && Time.UnscaledNow < end; )
            yield return null;
    }
}
