/*
 * Runs the loop that brings adverts at intervals: wait until DynamicIntervalManager says one is
 * due, wait until one is loaded, wait for a command unless exposure is automatic, offer the
 * present, show the advert, hand out the reward, begin the next interval. Init must succeed before
 * Start does anything. The caller supplies the advert, the reward and the popup's path through
 * DISContext. TryShowInterstitial and the loop meet in two shared fields, the waiting flag and the
 * stored callback.
 */
using System.Collections;

namespace Tallgrove.Ads;

/// <summary>What whoever wants adverts at intervals does by himself.</summary>
/// <param name="TryShowInterstitial">Calls back when it is over, also when there was none.</param>
/// <param name="RequestRewardDistribution">So much of the present.</param>
/// <param name="GetPopupViewPrefabPath">Empty: no present is offered.</param>
/// <param name="AutoInterstitialExposure">It comes as soon as it may. Otherwise it waits for
/// <see cref="DISManager{T}.TryShowInterstitial"/>.</param>
public sealed record DISContext(
    Func<bool> IsEnableInterstitial,
    Action<Action> TryShowInterstitial,
    Func<bool> IsInterstitialReady,
    Action<int> RequestRewardDistribution,
    Func<string> GetPopupViewPrefabPath,
    bool AutoInterstitialExposure
);

/// <summary>Offers the present before an advert.</summary>
public interface IPopupView
{
    void Init();

    /// <param name="onHideCallback">Once, when it has been closed.</param>
    void Show(int rewardAmount, Action onHideCallback);
}

/// <summary>Lets an advert come when its time has come, one is there, and somebody asks for it.</summary>
public static class DISManager<TPopupView>
    where TPopupView : SceneComponent, IPopupView
{
    private const double STEP = 0.25;
    private const string LINE = "DI-IWP";

    private static readonly LogClassPrinter _log = new("FT.DISWP.Manager", "#e05fff");

    /// <summary>
    /// These fields exist once for each popup type, whereas DynamicIntervalManager below them is
    /// shared by all popup types.
    /// </summary>
    private static DISContext? s_context;
    private static Routine? s_update;
    private static TPopupView? s_popup;
    private static Action<bool>? s_doneCallback;

    public static bool IsInited { get; private set; }
    public static bool EnablePopup { get; private set; }
    public static bool IsWaitingForCommandToShow { get; private set; }
    public static bool IsOnUpdating => s_update is { IsOver: false };
    public static bool Paused
    {
        get => DynamicIntervalManager.Paused;
        set => DynamicIntervalManager.Paused = value;
    }

    /// <summary>
    /// The fields are static and would otherwise carry a finished loop and an old context over a
    /// restart of the game.
    /// </summary>
    static DISManager() =>
        Restart.Register(static () =>
        {
            (s_context, s_update, s_popup, s_doneCallback) = (null, null, null, null);
            (IsInited, EnablePopup, IsWaitingForCommandToShow) = (false, false, false);
        });

    public static bool Init(DISContext context, bool useDebugLogScreen)
    {
        // A second call keeps the first context and ignores the one passed in.
        if (IsInited)
            return true;
        // Nothing is stored when this fails, so IsInited stays false and Start does nothing.
        if (!DynamicIntervalManager.Init(useDebugLogScreen))
            return false;
        (s_context, EnablePopup) = (context, RemoteConfig.DISWP_P_A.RemoteConfigAsInt() == 1);
        return IsInited = true;
    }

    public static void Start()
    {
        if (!IsInited)
            return;
        // The loop below only polls IsIntervalOver; this starts the other loop, which raises it.
        DynamicIntervalManager.StartUpdate();
        if (!IsOnUpdating)
            s_update = App.Coroutine(Co_Update(s_context!));
    }

    public static void Stop()
    {
        if (!IsOnUpdating)
            return;
        // The loop goes first, so that it cannot take up the lowered flag as a command to show.
        App.ReleaseCoroutine(ref s_update);
        IsWaitingForCommandToShow = false;
        DynamicIntervalManager.StopUpdate();
        var doneCallback = s_doneCallback;
        // Emptied before the call, so that a callback which starts anew and asks again does not
        // get its new entry erased.
        s_doneCallback = null;
        Guard.TellAll(doneCallback, false);
    }

    /// <param name="doneCallback">False: none is due, or none comes any more. True when it is over.</param>
    public static void TryShowInterstitial(Action<bool>? doneCallback)
    {
        // With automatic exposure the flag is never raised, so every call ends here with false.
        if (!IsWaitingForCommandToShow)
        {
            Guard.TellAll(doneCallback, false);
            return;
        }
        (s_doneCallback, IsWaitingForCommandToShow) = (doneCallback, false);
    }

    public static void ResetInterval() => DynamicIntervalManager.ResetInterval();

    /// <summary>
    /// True means that rows for the current day were found; the wait already running keeps its
    /// length.
    /// </summary>
    public static bool OverrideGroupID(int groupId) => IsInited && DynamicIntervalManager.OverrideGroupID(groupId);

    public static bool RefreshGroupIDFromRemoteConfig() => IsInited && DynamicIntervalManager.RefreshGroupIDFromRemoteConfig();

    private static IEnumerator Co_Update(DISContext context)
    {
        while (true)
        {
            // The flag stays up until MoveNextInterval at the end of the turn, so the interval
            // manager counts no further advert meanwhile.
            yield return Wait("Waiting Interval", static () => DynamicIntervalManager.IsIntervalOver);
            yield return Wait("Waiting IS ready", context.IsInterstitialReady);
            if (!context.AutoInterstitialExposure)
            {
                IsWaitingForCommandToShow = true;
                // TryShowInterstitial stores its callback and lowers the flag; the loop notices it
                // at its next look, up to 0.25 s later.
                yield return Wait("Waiting command", static () => !IsWaitingForCommandToShow);
            }
            // The interval loop sets this before it raises IsIntervalOver, so it is there by now.
            var slot = DynamicIntervalManager.CurrentIntervalData!;
            var hasPresent = EnablePopup && slot.NeedPopupExposure;
            // When no popup can be made, the turn goes on to the advert without the offer.
            if (hasPresent && MakePopup(context).Exists(out var popup))
                yield return Until(done => popup.Show(slot.RewardAmount, done));
            yield return Until(context.TryShowInterstitial);

            // Null when exposure is automatic or whoever asked passed none. It is taken out first,
            // so that each callback hears of one advert only.
            var doneCallback = s_doneCallback;
            s_doneCallback = null;
            Guard.TellAll(doneCallback, true);
            if (hasPresent && slot.RewardAmount > 0)
                Guard.TellAll(context.RequestRewardDistribution, slot.RewardAmount);
            // Must come last: it lowers IsIntervalOver. Without it the next turn would find the
            // interval still over and go straight on to another advert.
            DynamicIntervalManager.MoveNextInterval();
        }
    }

    /// <summary>
    /// The condition is tested before the first pause, so one already met costs no time.
    /// </summary>
    private static IEnumerator Wait(string what, Func<bool> isDone)
    {
        DynamicIntervalManager.Print(LINE, what);
        while (!isDone())
            yield return CoroutineUtil.WaitForSeconds(STEP);
    }

    /// <summary>
    /// Makes a callback into something the loop can wait for. A callback that comes during the call
    /// itself is fine, as the flag is then set before the first test. Whoever is called must call
    /// back, or the loop stands here until Stop.
    /// </summary>
    private static IEnumerator Until(Action<Action> show)
    {
        var isDone = false;
        show(() => isDone = true);
        while (!isDone)
            yield return null;
    }

    private static TPopupView? MakePopup(DISContext context)
    {
        // One copy serves all turns, which is why it is kept when scenes change and Init runs only
        // once for it.
        if (s_popup.Exists())
            return s_popup;
        var path = context.GetPopupViewPrefabPath();
        if (path.Length == 0 || !Assets.Load<TPopupView>(path).Exists(out var template))
        {
            _log.Error(nameof(MakePopup), path.Length == 0 ? "PopupView path is null or empty" : $"Failed to load resource. path: {path}");
            return null;
        }
        s_popup = Templates.Copy(template);
        s_popup.Object.KeepWhenScenesChange();
        s_popup.Init();
        return s_popup;
    }
}
