/*
 * Refreshes the events in one coroutine at a time: it ends old ones, starts new ones, loads their
 * handlers, renews the shop's products and shows views, each step waiting for the signal of the
 * one before. A loaded scene, a move to the Hatcher, a finished extra download and a regular check
 * in UpdateLiveOpsHandlers set it off. The handlers it brings share one list, which is updated
 * until they expire or a later refresh replaces them. WireLiveOps opens the regular check, and
 * ReleaseLiveOps stops the coroutine and unloads the handlers.
 */
using System.Collections;

namespace Tallgrove.Game;

/// <summary>Lets events come and go, and holds what they bring into the field.</summary>
public sealed partial class Chapter
{
    private const float END_CHECK_INTERVAL = 0.5f;

    private readonly List<ILiveOpsEventBehaviourHandler> _eventBehaviourHandlers = [];
    private Routine? _coLiveOpsRefresh;
    private double _nextEndCheckAt = double.PositiveInfinity; // what an event brings needs a field that is ready

    private bool IsRefreshingLiveOps => _coLiveOpsRefresh is { IsOver: false };

    private void WireLiveOps()
    {
        EventCollector.RegistListener(EGlobalEventType.IngameSceneLoad, OnLiveOpsRefreshTriggered);
        EventCollector.RegistListener(EGlobalEventType.Move_to_Building, OnLiveOpsRefreshTriggered);
        ChapterDownloadManager.OnFinishExtraDownload += TryStartLiveOpsRefresh;
        _nextEndCheckAt = 0;
    }

    private void ReleaseLiveOps()
    {
        EventCollector.UnregistListener(EGlobalEventType.IngameSceneLoad, OnLiveOpsRefreshTriggered);
        EventCollector.UnregistListener(EGlobalEventType.Move_to_Building, OnLiveOpsRefreshTriggered);
        ChapterDownloadManager.OnFinishExtraDownload -= TryStartLiveOpsRefresh;
        _coLiveOpsRefresh?.Stop();
        _coLiveOpsRefresh = null;
        foreach (var handler in _eventBehaviourHandlers)
            Guard.Try(handler.UnloadChapterResources);
        _eventBehaviourHandlers.Clear();
    }

    private void OnLiveOpsRefreshTriggered(IEventInfo info)
    {
        // EventParam is looked up as a building only for the move event; an unknown building
        // starts nothing.
        if (
            info.GlobalEventType == EGlobalEventType.IngameSceneLoad
            || StaticsBuilding.Get(info.EventParam)?.BuildingEnum == EBuilding.Hatcher
        )
            TryStartLiveOpsRefresh();
    }

    private void TryStartLiveOpsRefresh()
    {
        // A request during a refresh is dropped, not queued.
        if (IsRefreshingLiveOps)
            Log.Info("라이브옵스 갱신 중입니다");
        else
            _coLiveOpsRefresh = StartRoutine(Co_RefreshLiveOpsEvents());
    }

    private void UpdateLiveOpsHandlers()
    {
        // Runs backwards because RemoveAt shifts the later entries. An expired handler only leaves
        // the list; its resources are not unloaded here.
        for (var i = _eventBehaviourHandlers.Count - 1; i >= 0; i--)
            if (_eventBehaviourHandlers[i].IsExpired)
                _eventBehaviourHandlers.RemoveAt(i);
            else
                _eventBehaviourHandlers[i].UpdateBehaviour();
        // Until WireLiveOps sets the time to 0 it is infinite, so handlers are updated but no
        // check runs. A refresh under way leaves the time as it is, so a check that fell due
        // meanwhile comes right after it.
        if (Time.Now < _nextEndCheckAt || IsRefreshingLiveOps)
            return;
        _nextEndCheckAt = Time.Now + END_CHECK_INTERVAL;
        if (LiveOpsEventManager.CanEndEvents() && !ShopManager.IsVisibleShop && !GlobalScheduler.HasSchedule)
            TryStartLiveOpsRefresh();
    }

    /// <summary>The only one who tells events to end, start and show themselves.</summary>
    private IEnumerator Co_RefreshLiveOpsEvents()
    {
        yield return null;
        if (RVNoAdsManager.IsShowing || EggHatcherManager.CheckOpeningEgg())
            yield break; // the next occasion is soon
        // a last page could not be closed below a lesson, and would hide a film
        while (GlobalScheduler.HasSchedule || RenewOnboardingManager.HasUiGuide || FieldAttention.HasFilm)
            yield return null;
        // All steps share this waiter, so each signal must be waited for before the next step
        // begins.
        var waiter = new CoroutineWaiter();
        LiveOpsEventManager.EndEvents(waiter.Signal);
        yield return waiter.Wait();
        LiveOpsEventManager.StartEvents(waiter.Signal);
        yield return waiter.Wait();
        LiveOpsEventManager.LoadEventBehaviour(handlers =>
        {
            // Signalled first, so that a failure while taking the handlers does not leave the
            // coroutine waiting.
            waiter.Signal();
            TakeHandlers(handlers);
        });
        yield return waiter.Wait();
        ShopManager.RefreshEventProduct(waiter.Signal);
        yield return waiter.Wait();
        LiveOpsEventManager.ShowViewsIfNeeded(waiter.Signal);
        yield return waiter.Wait();
        VisitingFriend.Invite();
        AllyTrialManager.TryActiveTrial();
    }

    /// <summary>Whoever is no longer among them has been taken down by its event.</summary>
    private void TakeHandlers(IReadOnlyList<ILiveOpsEventBehaviourHandler?>? handlers)
    {
        // A null list counts as empty, and null entries are dropped. If A and B are held and B and
        // C come, only C is loaded, B stays loaded, and A just leaves the list.
        var next = (handlers ?? []).OfType<ILiveOpsEventBehaviourHandler>().ToList();
        foreach (var handler in next.Except(_eventBehaviourHandlers))
            Guard.Try(handler.LoadChapterResources);
        _eventBehaviourHandlers.Clear();
        _eventBehaviourHandlers.AddRange(next);
    }
}
