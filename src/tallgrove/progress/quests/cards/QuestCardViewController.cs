/*
 * Creates the card canvas when it is needed, passes calls on to it and shows a guide hand on
 * rewards left unclaimed. ShowQuestCardCanvas and AddCard create the canvas through EnsureCanvas;
 * the other calls do nothing, or give false or -1, while there is none. OnShowCompleteDone, given
 * to the canvas as a callback, notes when a wait begins, and OnUpdate compares these times with
 * the clock to choose a card for the hand. Init or InitV2 has to come first.
 */
namespace Tallgrove.Progress;

/// <summary>Brings the list of cards when there is something to show, and reminds of presents that nobody takes.</summary>
public sealed class QuestCardViewController
{
    private const string QUEST_CARD_CANVAS_PATH = "Quest/UI/QuestCardCanvas";
    private const double COMPLETE_GUIDE_WAIT_TIME = 30;
    private const double CHECK_INTERVAL = 0.1;

    /// <summary>
    /// Quest ID to the moment its wait began. A start of now minus 30 makes the card due at once.
    /// </summary>
    private readonly Dictionary<int, double> _completeCardStartTimes = [];
    private readonly List<int> _removeList = [];
    private FrameCaller? _behaviour;
    private QuestCardCanvas? _questCardCanvas;
    private Action<int>? _onClickActive;
    private Action<int>? _onClickPopup;
    private Action<int>? _onComplete;
    private Action<int>? _onCompleteQuestDEV;
    private double _lastCheckTime;

    /// <summary>The narrow cards.</summary>
    public void Init(Action<int> onClickActive, Action<int> onComplete, Action<int> onCompleteQuestDEV) =>
        InitV2(onClickActive, null, onComplete, onCompleteQuestDEV);

    public void InitV2(Action<int> onClickActive, Action<int>? onClickPopup, Action<int> onComplete, Action<int> onCompleteQuestDEV)
    {
        (_onClickActive, _onClickPopup, _onComplete, _onCompleteQuestDEV) = (onClickActive, onClickPopup, onComplete, onCompleteQuestDEV);
        _behaviour = FrameCaller.Create(nameof(QuestCardViewController), OnUpdate);
    }

    public void Release()
    {
        _questCardCanvas.Alive()?.Release();
        _behaviour.Alive()?.Release();
        _completeCardStartTimes.Clear();
        _questCardCanvas = null;
        _behaviour = null;
        // Also keeps EnsureCanvas from making a new canvas after the release.
        _onClickActive = null;
        _onClickPopup = null;
        _onComplete = null;
        _onCompleteQuestDEV = null;
    }

    // ---- the list

    /// <summary>Whoever comes back is reminded at once of what can be claimed.</summary>
    public void ShowQuestCardCanvas()
    {
        if (!EnsureCanvas().Exists(out var canvas))
            return;
        canvas.SetVisibility(true);
        // Overwrites a running wait, unlike TryAdd in OnShowCompleteDone: a card that has waited 5
        // seconds is now due at the next check.
        foreach (var id in canvas.GetAllCardIDs())
            if (canvas.GetCard(id).Exists(out var card) && card.IsClaimable)
                _completeCardStartTimes[id] = Time.Now - COMPLETE_GUIDE_WAIT_TIME;
    }

    public void HideQuestCardCanvas() => _questCardCanvas.Alive()?.SetVisibility(false);

    public void FadeCards(float alpha) => _questCardCanvas.Alive()?.Fade(alpha);

    public void AddCard(IQuestViewInst quest) => EnsureCanvas().Alive()?.AddCard(quest);

    public void ShowCompleteCard(int questID) => _questCardCanvas.Alive()?.ShowCompleteCard(questID);

    public void RefreshCard(int questID) => _questCardCanvas.Alive()?.RefreshCard(questID);

    public void SortCardsByPriority() => _questCardCanvas.Alive()?.SortCardsByPriority();

    public void RemoveCardImmediate(int questID)
    {
        _completeCardStartTimes.Remove(questID);
        _questCardCanvas.Alive()?.RemoveCardImmediate(questID);
    }

    public bool TryCollectVisibleCards(List<QuestCard> buffer) =>
        _questCardCanvas.Exists(out var canvas) && canvas.TryCollectVisibleCards(buffer);

    public int DEV_GetFirstQuestID() => _questCardCanvas.Alive()?.DEV_GetFirstQuestID() ?? -1;

    public int DEV_GetLastQuestID() => _questCardCanvas.Alive()?.DEV_GetLastQuestID() ?? -1;

    /// <summary>It hangs in the chapter's main screen, and goes with it.</summary>
    private QuestCardCanvas? EnsureCanvas()
    {
        if (_questCardCanvas.Exists())
            return _questCardCanvas;
        // No callback means not initialised or already released; no parent means no screen to hang
        // in. Both give null without a log entry, and a later call tries again.
        if (_onClickActive is null || !StageHelper.GetTopUIViewTF().Exists(out var parent))
            return null;
        if (!Assets.Load<QuestCardCanvas>(QUEST_CARD_CANVAS_PATH).Exists(out var template))
        {
            Log.Error($"[QuestCardViewController] QuestCardCanvas 로드 실패. 경로={QUEST_CARD_CANVAS_PATH}");
            return null;
        }
        // These times belong to the cards of an earlier canvas that is gone.
        _completeCardStartTimes.Clear();
        _questCardCanvas = Templates.Copy(template, parent);
        _questCardCanvas.Object.SetAsFirstSibling();
        _questCardCanvas.Init(_onClickActive, _onClickPopup, _onComplete!, _onCompleteQuestDEV!, OnShowCompleteDone);
        return _questCardCanvas;
    }

    // ---- the hand that reminds

    private void OnShowCompleteDone(int questID)
    {
        var isUrgent = _questCardCanvas.Alive()?.GetCard(questID) is { WantsHandAtOnce: true };
        // TryAdd keeps the first time, so a second report for the same quest does not start the
        // wait anew.
        _completeCardStartTimes.TryAdd(questID, isUrgent ? Time.Now - COMPLETE_GUIDE_WAIT_TIME : Time.Now);
    }

    /// <summary>One hand at a time, on the uppermost present that has waited long enough.</summary>
    private void OnUpdate()
    {
        // Scrolling leaves _lastCheckTime as it is, so a check held back by it comes as soon as
        // the list is at rest.
        if (
            _completeCardStartTimes.Count == 0
            || Time.Now - _lastCheckTime < CHECK_INTERVAL
            || !_questCardCanvas.Exists(out var canvas)
            || canvas.IsScrolling
        )
            return;
        _lastCheckTime = Time.Now;
        var isAnyShown = RenewOnboardingManager.HasUiGuide;
        QuestCard? next = null;
        // Cards that are gone or already claimed are only noted here and removed after the loop,
        // so the dictionary is not changed while it is walked. A hand that is already up, or
        // another guide, keeps a new one away. Among the due cards the greatest Position.Y is the
        // uppermost.
        foreach (var (id, start) in _completeCardStartTimes)
            if (!canvas.GetCard(id).Exists(out var card) || !card.IsClaimable)
                _removeList.Add(id);
            else if (card.IsGuideHandShowing)
                isAnyShown = true;
            else if (Time.Now - start >= COMPLETE_GUIDE_WAIT_TIME && (!next.Exists() || card.Object.Position.Y > next.Object.Position.Y))
                next = card;
        // The start time stays, so if the hand goes down with the reward still unclaimed, the card
        // is due again at the next check.
        if (!isAnyShown)
            next.Alive()?.ShowGuideHand();
        foreach (var id in _removeList)
            _completeCardStartTimes.Remove(id);
        _removeList.Clear();
    }
}
