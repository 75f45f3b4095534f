/*
 * Records which chapter items the player has and stages the arrival of a new one. ReceiveItem
 * stores the item first and then starts Co_ReceiveItem, which shows it on the board, moves the
 * camera to its place, lights the slot and, if the set is full, plays the completion. The routine
 * depends on what the scene has handed in: places through AddPlace and the camera through
 * SetupScene. SetupScene also restores items that completed quests have already paid.
 */
using System.Collections;

namespace Tallgrove.Game;

/// <summary>The runes and other finds of the chapters: who has them, and how each comes to its place.</summary>
public sealed class ChapterItemManager : ManagerBase<ChapterItemManager>
{
    private const string POPUP_VIEW_PATH = "ChapterItemPopupView";
    private const string CLEAR_VIEW_PATH = "UI/ChapterClearView";
    private const float CLEAR_VIEW_DELAY = 6;
    private const int FIRST_STONE = 100;

    /// <summary>
    /// One place for each pair of chapter and type: adding another with the same pair replaces the
    /// first.
    /// </summary>
    private readonly Dictionary<(int Chapter, EChapterItemType Type), ChapterItemPlace> _places = [];
    private readonly Dictionary<EChapterItemType, ChapterItemPopupView> _popupViewDict = [];
    private ChapterItemSaveData _saveData = null!;
    private ChapterClearView? _clearView;
    private CamController? _camController;
    /// <summary>
    /// Called towards the end of Co_ReceiveItem once the item's place was found, whether its zone
    /// is open or still locked.
    /// </summary>
    private Action? _onReceiveItemDone;

    /// <summary>The camera sets out for a place in that zone.</summary>
    public static event Action<int>? OnMoveCamera;

    /// <summary>
    /// A static event outlives the manager and the scene, so its listeners are dropped at a
    /// restart.
    /// </summary>
    static ChapterItemManager() => Restart.Register(static () => OnMoveCamera = null);

    public static void SetupScene(CamController? camController)
    {
        if (Instance is not { } manager)
            return;
        // Null is stored as well and so clears the old camera; items are restored only when there
        // is a camera.
        manager._camController = camController;
        if (camController.Exists())
            manager.RestoreEarnedItems();
    }

    public static void AddPlace(int chapter, ChapterItemPlace? place)
    {
        if (place.Exists() && Instance is { } manager)
            manager._places[(chapter, place.ChapterItemType)] = place;
    }

    public static void RemovePlace(int chapter, ChapterItemPlace? place)
    {
        if (IsInited && place.Exists())
            Instance!._places.Remove((chapter, place.ChapterItemType));
    }

    public static bool IsActivated(int itemId) => Instance?._saveData.IsActivated(itemId) ?? false;

    /// <summary>
    /// An index without a definition counts as not activated.
    /// </summary>
    public static bool IsActivated(EChapterItemType type, int idx) =>
        StaticsChapterItem.GetByTypeAndIndex(type, idx) is { } def && IsActivated(def.ID);

    /// <summary>Only a place that stands in this chapter can be complete.</summary>
    public static bool IsCompletedItems(int chapter, EChapterItemType type) =>
        Instance?.FindPlace(chapter, type).Alive()?.CompleteItems ?? false;

    public static void ShowPopup(EChapterItemType type)
    {
        if (!(Instance?.GetPopup(type)).Exists(out var popup))
            return;
        popup.Show();
        SendFunnelHelper.SendTutorialBySpecificCase(11);
    }

    /// <summary>
    /// Looks only among the popups already made; GetPopup would load one just to hide it.
    /// </summary>
    public static void HidePopup(EChapterItemType type) => Existing?._popupViewDict.GetValueOrDefault(type).Alive()?.Hide();

    public static void RegistReceiveItemDone(Action callback) => Instance?._onReceiveItemDone += callback;

    public static void UnregistReceiveItemDone(Action callback) => Existing?._onReceiveItemDone -= callback;

    /// <summary>It is kept at once, and then shown.</summary>
    public static void ReceiveItem(int id)
    {
        if (Instance is not { } manager)
            return;
        if (StaticsChapterItem.Get(id) is not { } def)
        {
            manager.Logger.Error(nameof(ReceiveItem), "Item Data is null.");
            return;
        }
        var board = manager.GetPopup(def.ItemType); // first: a new one shows all that is collected already
        // A repeated item needs no new save, but the staging below runs in either case.
        if (manager._saveData.Activate(id))
            manager._saveData.ReserveSave();
        App.Coroutine(manager.Co_ReceiveItem(def, board));
        if (def.ItemType == EChapterItemType.Runestone)
            EventCollector.AddEventCount(EGlobalEventType.GatherStone);
    }

    protected override bool OnPreInit() => SaveDataManager.TryGetData(ref _saveData);

    protected override void OnRelease()
    {
        _places.Clear();
        (_camController, _onReceiveItemDone) = (null, null);
    }

    private ChapterItemPlace? FindPlace(int chapter, EChapterItemType type) => _places.GetValueOrDefault((chapter, type)).Alive();

    /// <summary>It goes with the scene.</summary>
    private ChapterItemPopupView? GetPopup(EChapterItemType type)
    {
        // Exists also turns down a popup that was destroyed with its scene; a new one then takes
        // over the key.
        if (_popupViewDict.GetValueOrDefault(type).Exists(out var popup))
            return popup;
        if (!Assets.Load<ChapterItemPopupView>($"{POPUP_VIEW_PATH}/{type}").Exists(out var template))
        {
            Logger.Error(nameof(GetPopup), $"there is no {POPUP_VIEW_PATH}/{type}");
            return null;
        }
        popup = _popupViewDict[type] = Templates.Copy(template);
        popup.Init(IsActivated, HasRemainingReward);
        return popup;
    }

    /// <summary>
    /// The test accepts only items of this type that the player does not have yet. An id without a
    /// definition fails, since its type comes out as null.
    /// </summary>
    private bool HasRemainingReward(EChapterItemType type) =>
        QuestManager.HasRewardParam(
            ERewardType.ChapterItem,
            id => StaticsChapterItem.Get(id)?.ItemType == type && !_saveData.IsActivated(id)
        );

    /// <summary>Quests pay only once: what they have paid must be there, or the way over the sea stays closed for ever.</summary>
    private void RestoreEarnedItems()
    {
        var hasNews = false;
        // The |= operator does not short-circuit, so Activate still runs for the later quests
        // after the first one has brought news. One save at the end covers them all.
        foreach (var quest in QuestManager.GetSelectedQuestData())
            if (GetItemId(quest) is { } id && QuestManager.IsCompleted(quest.unique_id))
                hasNews |= _saveData.Activate(id);
        if (hasNews)
            _saveData.ReserveSave();
    }

    /// <summary>
    /// Gives the item that a quest pays. A Stone reward counts from FIRST_STONE, so a parameter of
    /// 3 means item 103; a ChapterItem reward carries the id itself. Any other reward gives null
    /// and is passed over.
    /// </summary>
    private static int? GetItemId(RenewalQuestData quest) =>
        (ERewardType)quest.reward_type switch
        {
            ERewardType.Stone => quest.reward_param + FIRST_STONE,
            ERewardType.ChapterItem => quest.reward_param,
            _ => null,
        };

    private IEnumerator Co_ReceiveItem(ChapterItemDef def, ChapterItemPopupView? board)
    {
        // The main screen stays hidden as long as this is held, so each way out of the routine
        // must expire it. A new early exit has to do the same.
        var hold = MainScreen.Hide();
        yield return board.Alive()?.Co_ReceiveItem(def.Index);
        // Looked up only now, because places may have come or gone while the board was playing.
        if (!FindPlace(def.Chapter, def.ItemType).Exists(out var place))
        {
            hold.Expire(); // the slot is lit when its place is next made
            yield break;
        }
        // With the zone locked, the camera stays where it is. Init sets the slots from the saved
        // state, which already holds the new item, so it will be there when the clouds are gone.
        if (!ZoneManager.GetUnlockSpecificZone(place.Zone))
        {
            place.Init(); // it still lies under the clouds: there is nothing to see
            hold.Expire();
            Guard.TellAll(_onReceiveItemDone);
            yield break;
        }
        Guard.TellAll(OnMoveCamera, place.Zone);
        yield return _camController.Alive()?.Co_ChangeTarget(place.CamTf, immediately: false);
        // The place can be destroyed during any of the waits, so it is checked again before each
        // use.
        if (place.Exists())
            yield return place.Co_ActivateItem(def.Index);
        // Reads the slots, so it can only turn true after Co_ActivateItem has lit the last one:
        // with eight slots, on the eighth find.
        if (place is { IsDestroyed: false, CompleteItems: true })
        {
            // The view is only started here, with its delay; the routine does not wait for it and
            // goes on with the completion.
            ShowClearView();
            yield return place.Co_CompleteItems();
        }
        yield return _camController.Alive()?.Co_ChangeTargetToDefault(immediately: false);
        // The main screen is given back before the listeners are told, so they do not run under
        // this hold.
        hold.Expire();
        Guard.TellAll(_onReceiveItemDone);
        // The ad gets its turn only if the review request reports that it was not shown, so the
        // player does not meet both at once.
        if (!InappReviewHelper.TryShow())
            IntervalAdManager.TryTriggerAd(EInterstitialPlacement.QuestInterval, null);
    }

    /// <summary>When the camera is back.</summary>
    private void ShowClearView()
    {
        // The view is kept for later use and copied again if it was destroyed. If the template
        // does not load, the step is skipped.
        if (!_clearView.Exists() && Assets.Load<ChapterClearView>(CLEAR_VIEW_PATH).Exists(out var template))
            _clearView = Templates.Copy(template);
        _clearView.Alive()?.Show(CLEAR_VIEW_DELAY);
    }
}
