/*
 * Puts either the collector or his seller before the player in one chapter, and plays the scenes
 * between the two states. Init wires both, hides them and asks EggCollectManager.RefreshBehaviour,
 * which calls back into the Start and Show methods here. Scenes go through Film, which waits for
 * GlobalScheduler and then runs Co_Film and Co_Act. _isFilming keeps scenes from overlapping, and
 * _isStartCollect tells whether the collector is already at work. Release must come before the
 * object is destroyed.
 */
using System.Collections;

namespace Tallgrove.Eggs;

/// <summary>One chapter's egg collector and seller, and the small films in which they come and go.</summary>
public sealed class EggCollectChapterResource : BehaviourBase
{
    private const float LONGEST_SCENE = 10;
    private const float PURCHASE_REST = 1;

    [Set]
    private int _chapterID = 1;

    [Set]
    private EggCollector _eggCollector = null!;

    [Set]
    private EggCollectorSeller _eggCollectorSeller = null!;

    private ScheduleTicket? _filmTicket;
    private Routine? _coShowSequence;
    /// <summary>
    /// Set by StartEggCollector and cleared by StartEggCollectorSeller, so he can be started again
    /// after going home.
    /// </summary>
    private bool _isStartCollect;
    private bool _isFilming;

    public int ChapterID => _chapterID;

    public void Init()
    {
        _eggCollector.Init(EggHatcherManager.GetRandomEggHatcherHandlerWithEgg);
        _eggCollectorSeller.Init();
        _eggCollector.SetIdlePosition(_eggCollectorSeller.Object.Position);
        _eggCollectorSeller.RegisterCallbacks(EggCollectManager.ShowPopupByCond, EggCollectManager.IsNotStartOnboarding);
        _eggCollector.SetShowing(false);
        _eggCollectorSeller.SetShowing(false, false);
        // Must come last: it shows one of the two just hidden. The manager finds this object
        // through ChapterResource, which therefore has to be set before Init is called.
        EggCollectManager.RefreshBehaviour(_chapterID);
    }

    public void Release()
    {
        // The ticket goes first, so that a film still waiting for its turn cannot begin after the
        // release.
        _filmTicket?.Cancel();
        this.ReleaseCoroutine(ref _coShowSequence);
        _eggCollector.StopCollectingForHide();
        _eggCollector.Release();
        _eggCollectorSeller.Release();
    }

    public void SetPaused(bool isPaused) => _eggCollector.Enabled = !isPaused;

    public void SetBlockedEggCollectorChat(bool isBlocked) => _eggCollector.SetBlockedChat(isBlocked);

    public void ShowFreeTrialLabel() => _eggCollectorSeller.SetEnableFreeTrial(true);

    public void StartEggCollect(INestBehaviourHandler? nest, IEggHatcherBehaviourHandler? hatcher)
    {
        // SetPaused switches this flag off, so a paused collector gets no new work.
        if (_eggCollector.Enabled)
            _eggCollector.StartCollecting(nest, hatcher);
    }

    // ---- who is there

    /// <param name="isShowButton">He is only lent: the seller still has something to sell.</param>
    public void StartEggCollector(bool isShowButton)
    {
        if (_isStartCollect || !EggCollectManager.IsEggCollectorActiveInField(_chapterID))
            return;
        _isStartCollect = true;
        _eggCollector.SetShowing(true);
        if (isShowButton)
            _eggCollectorSeller.SetShowing(false, true);
        else
            _eggCollectorSeller.Clear();
        EggHatcherManager.SetCaringByChapter(_chapterID, true);
        _eggCollector.StartEggCollector();
    }

    public void StartEggCollectorSeller(bool isShowButton)
    {
        _isStartCollect = false;
        _eggCollector.SetShowing(false);
        _eggCollectorSeller.SetShowing(true, isShowButton);
    }

    // ---- films

    public void ShowSellerIntro(Action? doneCallback)
    {
        // During a film the figures are left as they are, and Film then only tells the callback.
        if (!_isFilming)
            StartEggCollectorSeller(false);
        Film(null, _eggCollectorSeller.ShowIntro, doneCallback);
    }

    public void StartTrial(Action? onStarted)
    {
        // Film would run its callback at once while another is on and bring the collector in
        // mid-scene. Returning here prevents that, and onStarted is not told.
        if (_isFilming)
            return;
        Film(
            prepare: null,
            _eggCollectorSeller.ShowStart,
            () =>
            {
                StartEggCollector(true);
                Guard.TellAll(onStarted);
            }
        );
    }

    public void FinishTrial(bool immediately, Action? doneCallback)
    {
        // The caring stays on if he still has a right to be here, for example because he was
        // bought.
        if (!EggCollectManager.IsEggCollectorActiveInField(_chapterID))
            EggHatcherManager.SetCaringByChapter(_chapterID, false);
        if (immediately)
        {
            SendHome();
            Guard.TellAll(doneCallback);
        }
        else
            Film(SendHome, _eggCollectorSeller.ShowFinish, doneCallback);
    }

    /// <summary>
    /// If he is already at work, only the seller has to go. Otherwise he starts after the purchase
    /// scene and its rest.
    /// </summary>
    public void PurchaseEggCollector()
    {
        if (_isStartCollect)
            _eggCollectorSeller.Clear();
        else
            Film(null, _eggCollectorSeller.ShowPurchaseSequence, () => StartEggCollector(false), PURCHASE_REST);
    }

    /// <summary>
    /// Stops his work before moving him. As a film's preparation it runs when the film begins, not
    /// when it is asked for.
    /// </summary>
    private void SendHome()
    {
        _eggCollector.StopCollectingForHide();
        _eggCollector.Warp(_eggCollectorSeller.Object.Position);
        StartEggCollectorSeller(true);
        _eggCollectorSeller.SetEnableFreeTrial(false);
    }

    /// <summary>Waits for its turn. While one is on, the next is over before it has begun.</summary>
    private void Film(Action? prepare, Action<Action?> act, Action? done, float rest = 0)
    {
        if (_isFilming)
        {
            Guard.TellAll(done);
            return;
        }
        // Set on asking and not on starting, so a second request is turned away even while the
        // first still waits in the scheduler.
        _isFilming = true;
        _filmTicket = GlobalScheduler.ScheduleLook(
            () => this.SwapCoroutine(ref _coShowSequence, Co_Film(prepare, act, done, rest)),
            () => !_isFilming,
            ESchedulePriority.Medium
        );
    }

    private IEnumerator Co_Film(Action? prepare, Action<Action?> act, Action? done, float rest)
    {
        try
        {
            _eggCollectorSeller.SetBlockedGetView(true);
            prepare?.Invoke();
            yield return FieldFilm.Co_Play(_eggCollectorSeller.Object, Co_Act(act, done, rest));
        }
        finally
        {
            // In a finally block, because a scene that throws would otherwise leave the flag set
            // and block later films.
            _isFilming = false;
            _eggCollectorSeller.Alive()?.SetBlockedGetView(false);
        }
    }

    private static IEnumerator Co_Act(Action<Action?> act, Action? done, float rest)
    {
        var waiter = new CoroutineWaiter();
        act(waiter.Signal);
        // The limit lets the film end even if the scene never signals.
        yield return waiter.Wait(LONGEST_SCENE);
        yield return CoroutineUtil.WaitForSeconds(rest);
        Guard.TellAll(done);
    }
}
