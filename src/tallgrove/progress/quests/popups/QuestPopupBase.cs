/*
 * Shows one quest in a popup and passes the player's answer on. A derived popup names the view and
 * supplies Answer; this base fills the view from Data in TryRefresh, turns view events into calls
 * of Answer, and then hides. Data.QuestInst has to be set before a refresh, because without a
 * quest TryRefresh draws nothing and returns false.
 */
namespace Tallgrove.Progress;

/// <summary>What a quest popup shows.</summary>
public sealed class QuestPopupData : IPopupData
{
    public QuestInst? QuestInst { get; set; }

    /// <summary>Its button leads to the place.</summary>
    public bool WithForcedGuide { get; set; }

    public void Clear() => (QuestInst, WithForcedGuide) = (null, false);
}

public interface IQuestPopup : IPopup
{
    QuestPopupData Data { get; }

    /// <summary>Helpers go on while the player reads.</summary>
    void RefreshIfOpen(QuestInst quest);
}

public interface IQuestPopupView
{
    void SetQuestPopupInfo(QuestInst quest, bool withForcedGuide);
}

/// <summary>One quest on one page, whatever the page looks like.</summary>
public abstract class QuestPopupBase<TContext, TView, TEvent>
    : PopupBase<TContext, TView, PopupViewEmptyContext, TEvent, QuestPopupData>,
        IQuestPopup,
        IAutoPlayable
    where TContext : PopupContextBase
    where TView : ScalingPopupView<PopupViewEmptyContext, TEvent>, IQuestPopupView
    where TEvent : struct, Enum
{
    protected sealed override string[] AutoPlayButtons => ["BTN_Guide", "BTN_Complete"];

    protected sealed override PopupViewEmptyContext GenerateViewContext() => new();

    public sealed override bool TryRefresh()
    {
        if (Data.QuestInst is not { } quest)
            return false;
        View.SetQuestPopupInfo(quest, Data.WithForcedGuide);
        return true;
    }

    public void RefreshIfOpen(QuestInst quest)
    {
        // News about another quest must not redraw this page, so the quest is compared as well as
        // the popup's state.
        if (IsShowing && HasHierarchy && Data.QuestInst == quest)
            TryRefresh();
    }

    protected sealed override void OnEvent(TEvent eventType, object? param)
    {
        if (Data.QuestInst is { } quest)
            Answer(eventType, quest.UniqueID);
        // Hides on whatever event arrives, also when no quest is set and Answer was skipped.
        Hide();
    }

    protected abstract void Answer(TEvent eventType, int questID);
}
