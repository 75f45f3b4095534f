/*
 * Queues the announcements of new tabs and plays them when a strip closes. Features register the
 * button to which an announcement flies. ReserveCinematics runs whenever a tab of a group is
 * shown: it marks the tabs that can be opened as unlocked and queues those not yet announced.
 * PlayReservedCinematics then hands the queue to the scheduler. The played mark is set when the
 * cinematic completes, so one that was cut short can be queued again.
 */
namespace Tallgrove.Game;

/// <summary>New tabs are announced once, after the player has closed the screens.</summary>
public sealed partial class TabViewManager
{
    private const float SAVE_DELAY = 0.3f;

    /// <summary>
    /// A button keeps its first registration until it is unregistered, since TryAdd ignores a
    /// second one.
    /// </summary>
    private readonly Dictionary<EIngameButtonType, TabViewCinematicContext> _cinematicContextDict = [];
    private readonly OrderedDictionary<ETabContentType, TabViewCinematicContext> _reservedCinematicContexts = [];

    /// <param name="playAnim">Plays on the button when a new tab arrives there.</param>
    public static void RegisterTabViewCinematic(
        EIngameButtonType buttonType,
        RectTransform? rectTransform,
        Func<bool>? isUnlock,
        Action? playAnim
    ) => Instance?._cinematicContextDict.TryAdd(buttonType, new TabViewCinematicContext(rectTransform, isUnlock, playAnim));

    public static void UnregisterTabViewCinematic(EIngameButtonType buttonType) => Existing?._cinematicContextDict.Remove(buttonType);

    /// <summary>The player knows it already.</summary>
    public static void ForcedActiveTab(ETabContentType tabContentType)
    {
        if (Instance is not { _saveData: var saveData })
            return;
        // Unlocked alone would not do: without the played mark, ReserveCinematics would still
        // queue the tab.
        saveData.SetUnlock(tabContentType, true);
        saveData.SetPlayedCinematic(tabContentType, true);
        saveData.ReserveSave(SAVE_DELAY);
    }

    private void ReserveCinematics(TabViewGroup group)
    {
        // The button of the first tab stands for the whole group. If it is not registered, or its
        // check returns false, nothing is unlocked or queued. A button without a check passes,
        // because null is not equal to false.
        if (!_cinematicContextDict.TryGetValue(group.Tabs[0].ButtonType, out var button) || button.IsUnlock?.Invoke() == false)
            return;
        foreach (var tab in group.Tabs)
        {
            if (!_contextList.TryGetValue(tab.ContentType, out var context) || !context.CheckActiveTab())
                continue; // nobody has opened it yet
            _saveData.SetUnlock(tab.ContentType, true);
            // The group may be shown several times before its strip closes; TryAdd keeps one entry
            // for each tab.
            if (tab.UseCinematic && !_saveData.IsPlayedCinematic(tab.ContentType))
                _reservedCinematicContexts.TryAdd(tab.ContentType, button);
        }
        _saveData.ReserveSave(SAVE_DELAY);
    }

    private void PlayReservedCinematics()
    {
        foreach (var (type, button) in _reservedCinematicContexts)
        {
            var title = StaticsTabView.Get((int)type)!.LocaleKey.Locale();
            GlobalScheduler.ScheduleLook(
                () => PlayCinematic(type, button, title),
                static () => !ContentUnlockCinematicManager.IsPlaying,
                ESchedulePriority.Medium
            );
        }
        // The scheduled actions hold their own type, button and title, so the queue can be emptied
        // before they run.
        _reservedCinematicContexts.Clear();
    }

    private void PlayCinematic(ETabContentType type, TabViewCinematicContext button, string title)
    {
        // The same tab can be scheduled twice: the queue is emptied before anything is marked as
        // played, so opening and closing the strip again in between queues it anew. Whichever
        // comes second stops here.
        if (_saveData.IsPlayedCinematic(type))
            return;
        ContentUnlockCinematicManager.Play(
            new ContentUnlockCinematicRequest
            {
                IconSprite = AllyManagementHelper.LoadThumbnail(type, isOn: true),
                LocalizedTitle = title,
                Destination = button.RectTransform,
                OnArrive = button.OnComplete,
                OnComplete = () =>
                {
                    _saveData.SetPlayedCinematic(type, true);
                    _saveData.ReserveSave(SAVE_DELAY);
                },
            }
        );
    }
}
