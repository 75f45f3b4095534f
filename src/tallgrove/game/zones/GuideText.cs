/*
 * Shows a text in the field once a start condition is met and hides it on an end condition or
 * after a set time. Init checks the setup and Begin judges both conditions against the counts so
 * far, then listens for further events. Showing is itself recorded as an event under the text's
 * id, which keeps an auto-hiding text from appearing again. Release must be called to stop the
 * listening.
 */
namespace Tallgrove.Game;

/// <summary>Words that stand in the field from one event of the game to another.</summary>
public sealed class GuideText : BehaviourBase
{
    public sealed class Condition
    {
        [Set]
        public EGlobalEventType _typeEnum = EGlobalEventType.Unknown;

        [Set]
        public int _param = 0;

        [Set]
        public int _count = 0;

        /// <summary>
        /// A _count of 0 is met from the start, so such a text shows at once.
        /// </summary>
        public bool IsMet => Count >= _count;
        /// <summary>
        /// Parameter 0 means the total for the event type, whatever the parameter.
        /// </summary>
        private int Count =>
            _param == 0 ? EventCollector.GetEventCount(_typeEnum) : EventCollector.GetEventCountWithParam(_typeEnum, _param);

        /// <summary>
        /// Judges one incoming event by its own accumulated count. With _count 3, the second event
        /// does not meet it, the third and later ones do.
        /// </summary>
        public bool IsMetBy(IEventInfo news) =>
            news.GlobalEventType == _typeEnum && news.EventParam == _param && news.AccumulatedCount >= _count;
    }

    [Set]
    private int _id = 0;

    [Set]
    private Label? _TMP_GuideText = null;

    [Set]
    private Condition? _startCondition = null;

    [Set]
    private Condition? _endCondition = null;

    [Set]
    private bool _autoHide = false;

    [Set]
    private float _autoHideWaitTime = 0;

    [Set]
    private string _textLocaleKey = "";

    private float _elapsedTime;

    public bool HasBeenShown() => EventCollector.HasEventCountWithParam(EGlobalEventType.ShownGuideTextOnWorld, _id);

    public void Init()
    {
        // Hidden first, so the text stays out of sight if a check below fails.
        Object.SetActive(false);
        if (!_TMP_GuideText.Exists())
            Log.Error("가이드 텍스트를 표시할 TMP가 null입니다.");
        else if (_startCondition is null)
            Log.Error("시작 조건이 null입니다.");
        else if (!_autoHide && _endCondition is null)
            Log.Error("시작 혹은 끝 조건이 null입니다.");
        else if (!_autoHide || !HasBeenShown())
            Begin(_startCondition);
    }

    public void Release()
    {
        // Unregistering needs the condition's event type, so the conditions are cleared only
        // afterwards.
        if (_startCondition is not null)
            EventCollector.UnregistListener(_startCondition._typeEnum, OnStartEvent);
        if (_endCondition is not null)
            EventCollector.UnregistListener(_endCondition._typeEnum, OnEndEvent);
        (_startCondition, _endCondition) = (null, null);
    }

    protected override void OnUpdate()
    {
        _elapsedTime += Time.Delta;
        if (_autoHide && _elapsedTime >= _autoHideWaitTime)
            Object.SetActive(false);
    }

    private void Begin(Condition start)
    {
        LocaleHelper.Localize(_TMP_GuideText, _textLocaleKey);
        if (start.IsMet)
            Show();
        EventCollector.RegistListener(start._typeEnum, OnStartEvent);
        // An auto-hiding text ignores its end condition and leaves by time alone.
        if (_autoHide || _endCondition is not { } end)
            return;
        // Judged after the start, so the end wins when both are already met. The text then still
        // counts as shown.
        if (end.IsMet)
            Object.SetActive(false);
        EventCollector.RegistListener(end._typeEnum, OnEndEvent);
    }

    private void Show()
    {
        // Recorded once per id, however often the text comes back.
        if (!HasBeenShown())
            EventCollector.AddEventCount(EGlobalEventType.ShownGuideTextOnWorld, eventParam: _id);
        // The waiting time counts from this showing, not from when the object began to update.
        _elapsedTime = 0;
        Object.SetActive(true);
    }

    private void OnStartEvent(IEventInfo news)
    {
        // A text without auto-hide may return on each matching event.
        if (_startCondition?.IsMetBy(news) == true && !(_autoHide && HasBeenShown()))
            Show();
    }

    private void OnEndEvent(IEventInfo news)
    {
        if (_endCondition?.IsMetBy(news) == true)
            Object.SetActive(false);
    }
}
