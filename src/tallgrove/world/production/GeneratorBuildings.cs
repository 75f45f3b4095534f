/*
 * Runs two buildings of the generator quest: the stations, which collect what they want and then
 * brew, and the ship, which shows how many stations are done and opens the portal. Both fetch
 * their state from GeneratorQuestManager in OnSetActive, register there as handlers, and undo that
 * in OnRelease. Refresh draws the state on the model, and the Play methods run the reward scenes
 * and report their end through done. The stations share s_timed, which decides whose timer is
 * visible.
 */
using static Tallgrove.Boot.SceneSelector;

namespace Tallgrove.World;

/// <summary>A station in the field. Whoever comes hands over what it wants.</summary>
public sealed class Building_GeneratorStation : BuildingBase, IGeneratorQuestStationHandler
{
    [Set]
    private int _stationID = 100;

    [Set]
    private int _speechBubbleGroupID = 30;

    /// <summary>One at a time shows how long it still brews.</summary>
    private static Building_GeneratorStation? s_timed;

    private GeneratorBuildingInfo? _buildingInfo;
    private StationBuildingModel? _stationModel;
    private SmartSpeechBubbleHandler? _speechBubbleHandler;
    private GeneratorButtonInfo? _generatorButtonInfo;

    /// <summary>
    /// A static field outlives its scene, so it is emptied on a restart; a station from before must
    /// not keep the slot.
    /// </summary>
    static Building_GeneratorStation() => Restart.Register(static () => s_timed = null);

    public SceneObject Tf => Object;
    protected override string? ButtonPath => "Buildings/BuildingInteractionButtonView_Generator";

    protected override void OnSetActive()
    {
        _buildingInfo = GeneratorQuestManager.GetBuildingInfo(_stationID);
        _stationModel = _model as StationBuildingModel;
        // Without quest data or a fitting model the station is not registered, and Refresh and
        // OnUpdate stop at the same check.
        if (_buildingInfo is null || !_stationModel.Exists())
            return;
        GeneratorQuestManager.RegistStationHandler(_stationID, this);
        Refresh();
    }

    protected override void OnRelease()
    {
        GeneratorQuestManager.UnregistBuildingHandler(_stationID);
        _speechBubbleHandler?.Expire();
        (_speechBubbleHandler, _stationModel, _buildingInfo) = (null, null, null);
    }

    public void Refresh()
    {
        if (_buildingInfo is not { } info || !_stationModel.Exists())
            return;
        _stationModel.Refresh(info);
        // Until the brew is rewarded, the liquid stands at the share of rewarded collection
        // quests; afterwards the station is empty.
        _stationModel.SetLiquid(info.IsRewarded ? 0 : FillOf(info));
        _interactionButton.Alive()?.RefreshButtonInfo(ButtonInfo);
    }

    /// <summary>
    /// Order counts from 1: the second of four quests raises the fill from (2 - 1) / 4 = 0.25 to 2
    /// / 4 = 0.5. The float operands prevent integer division. Without a model done is called at
    /// once, so whoever waits for it can go on.
    /// </summary>
    public void PlayQuestReward(GeneratorCollectionQuestInfo quest, Action done)
    {
        if (_stationModel.Exists())
            _stationModel.PlayQuestReward(
                (quest.Order - 1f) / quest.Building.CollectionInfos.Count,
                (float)quest.Order / quest.Building.CollectionInfos.Count,
                done
            );
        else
            done();
    }

    public void PlayRefineReward(GeneratorBuildingInfo building, Action done)
    {
        if (_stationModel.Exists())
            _stationModel.PlayRefineReward(done);
        else
            done();
    }

    public void ShowGuideButton()
    {
        // ShowContent below relies on the button being there, so nothing may happen unless
        // PrepareButton succeeds.
        if (!PrepareButton())
            return;
        ShowButton();
        _interactionButton!.ShowContent();
    }

    public void HideGuideButton()
    {
        // While the player is interacting, the button is there for him and not just for the guide,
        // so it stays.
        if (!IsInteracting)
            _interactionButton.Alive()?.HideImmediately();
    }

    /// <summary>Whoever comes hands over what he carries, before he presses anything.</summary>
    protected override void ShowInteractionButton()
    {
        // This calls the base version on purpose: the override in this class would open the quest
        // view as soon as the player arrives.
        base.Interact();
        if (GeneratorQuestManager.TryCollect(_buildingInfo?.CurrentCollection))
            Refresh();
        // Comes after collecting, so the button appears with the state that the handed-over items
        // have led to.
        ShowButton();
    }

    private void ShowButton()
    {
        if (_buildingInfo is { } info)
            _interactionButton.Alive()?.Show(ButtonInfo, usePopAnim: info.IsRewardable);
    }

    protected override void Interact() => GeneratorQuestManager.ShowView(_stationID);

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (_buildingInfo is not { } info || !_stationModel.Exists())
            return;
        var isMinded = info is { IsActivated: true, IsRewarded: false };
        // The first brewing station to update takes the free slot and keeps it until its brewing
        // ends; a destroyed holder counts as none. If A and B both brew, A shows its time. When A
        // is done, its update frees the slot and B takes it in its own next update.
        if (info.IsRefining)
            s_timed = s_timed.Alive() ?? this;
        else if (s_timed == this)
            s_timed = null;
        _stationModel.ShowTimer(s_timed == this ? info.RemainRefineTime : null);
        // This runs at every update and would otherwise override the scientist while the manager
        // plays a scene.
        if (!GeneratorQuestManager.IsPlayingDirect)
            _stationModel.SetActiveScientist(isMinded);
        Speak(isMinded);
    }

    /// <summary>
    /// Made on first use and then kept. Refresh and ShowButton both check _buildingInfo before they
    /// come here, and the "!" relies on that.
    /// </summary>
    private GeneratorButtonInfo ButtonInfo =>
        _generatorButtonInfo ??= new GeneratorButtonInfo(_interactionBtnTf.Alive() ?? Object, Interact, _buildingInfo!);

    /// <summary>
    /// Called at every update, after the model has been checked. The handler is made when first
    /// needed and dropped once the station wants nothing, so a later need makes a new one.
    /// </summary>
    private void Speak(bool isMinded)
    {
        if (isMinded && _stationModel!.SpeechBubbleViewPoint.Exists(out var point))
            (_speechBubbleHandler ??= SpeechBubbleManager.CreateSmartHandler(_speechBubbleGroupID, point))?.Play();
        else if (!isMinded)
        {
            _speechBubbleHandler?.Expire();
            _speechBubbleHandler = null;
        }
    }

    private static float FillOf(GeneratorBuildingInfo info)
    {
        var done = 0;
        foreach (var quest in info.CollectionInfos)
            if (quest.IsRewarded)
                done++;
        // Three of four rewarded quests give 0.75. Without quests the division would be 0 / 0 and
        // give NaN, so 0 is returned instead.
        return info.CollectionInfos.Count > 0 ? (float)done / info.CollectionInfos.Count : 0;
    }
}

/// <summary>The ship: a picture of what the player has done, and the way to the other chapter.</summary>
public sealed class Building_GeneratorShip : BuildingBase, IGeneratorQuestShipHandler
{
    private const string PORTAL_PATH = "PortalView";

    [Set]
    private int _chapterID = 1;

    [Set]
    private EScene _destSceneTypeEnum = EScene.Chapter2;

    [Set]
    private EChapterItemType _conditionChapterItemType = EChapterItemType.Runestone;

    private GeneratorShipBuildingModel? _shipModel;
    private GeneratorQuestInfo? _questInfo;
    private PortalView? _portalView;

    public static event Action<EScene>? OnEnterPlace;

    /// <summary>
    /// Drops the subscribers on a restart, since a static event would keep them and go on calling
    /// them.
    /// </summary>
    static Building_GeneratorShip() => Restart.Register(static () => OnEnterPlace = null);

    private bool HasItems => ChapterItemManager.IsCompletedItems(_chapterID, _conditionChapterItemType);

    public SceneObject ShipTf => _shipModel.Exists(out var model) ? model.ShipTf : Object;
    public SceneObject BatteryTf => _shipModel.Exists(out var model) ? model.BatteryTf : Object;

    /// <summary>
    /// A ship whose quest is not known counts as not done.
    /// </summary>
    private bool AreStationsDone => _questInfo is { } quest && quest.GetBuildingRewardedCount() >= quest.BuildingInfosCount;

    /// <summary>Its land was hidden: its animators begin anew, and the runes' place is built after the ship.</summary>
    protected override void OnEnable() => Refresh();

    protected override void OnSetActive()
    {
        _questInfo = GeneratorQuestManager.GetQuestInfoFromChapter(_chapterID);
        _shipModel = _model as GeneratorShipBuildingModel;
        GeneratorQuestManager.RegistShipHandler(this);
        // New items can change HasItems, and with it the picture. OnRelease passes the same method
        // to take this back.
        ChapterItemManager.RegistReceiveItemDone(Refresh);
        Refresh();
    }

    protected override void OnRelease()
    {
        GeneratorQuestManager.UnregistShipHandler();
        ChapterItemManager.UnregistReceiveItemDone(Refresh);
        // The portal is a copy that this ship made for itself, so it also has to remove it.
        _portalView.Alive()?.Object.Destroy();
        (_portalView, _shipModel, _questInfo) = (null, null, null);
    }

    /// <summary>
    /// Does nothing without a model, so OnEnable may call it before OnSetActive has run. An unknown
    /// quest is drawn as 0 stations done.
    /// </summary>
    public void Refresh() => _shipModel.Alive()?.Refresh(_questInfo?.GetBuildingRewardedCount() ?? 0, AreStationsDone, HasItems);

    public void PlayRefineReward(GeneratorBuildingInfo building, Action done)
    {
        if (_shipModel.Exists())
            _shipModel.PlayRefineReward(building.Order, done);
        else
            done();
    }

    public void PlayRefineShip(Action done)
    {
        if (_shipModel.Exists())
            _shipModel.PlayRefineShip(_questInfo?.GetBuildingRewardedCount() ?? 0, done);
        else
            done();
        Refresh(); // its sign must not call it asleep while it rises
    }

    protected override void Interact()
    {
        base.Interact();
        if (_questInfo is null)
            return;
        if (AreStationsDone && HasItems)
        {
            ShowPortal();
            return;
        }
        // Reached only if something is missing. Stations done but no items names the runestones,
        // items but unfinished stations names the generators, and neither gives the general
        // message.
        var missing =
            AreStationsDone ? LocaleKey.TOAST_SHIP_RUNESTONE
            : HasItems ? LocaleKey.TOAST_SHIP_GENERATOR
            : LocaleKey.TOAST_SHIP_LOCKED;
        IngameToastMessage.Show(missing.Locale());
    }

    protected override void Exit() => _portalView.Alive()?.Hide();

    private void ShowPortal()
    {
        // The copy is made at the first use and shown again later. If the asset cannot be loaded
        // nothing appears, and the next visit tries again.
        if (!_portalView.Exists() && Assets.Load<PortalView>(PORTAL_PATH).Exists(out var template))
            _portalView = Templates.Copy(template);
        _portalView.Alive()?.Show(_shipModel.Exists(out var model) ? model.PortalViewParent : Object, _destSceneTypeEnum, Enter);
    }

    /// <summary>
    /// Passed to the portal as its callback. The ship does not change the scene itself; it tells
    /// the listeners of OnEnterPlace where to go.
    /// </summary>
    private void Enter()
    {
        if (ChapterDownloadManager.IsDownloaded) // else he is asked first, and may stay
            _portalView.Alive()?.Hide();
        Guard.TellAll(OnEnterPlace, _destSceneTypeEnum);
    }
}
