/*
 * Holds two buildings that add their own rules to BuildingBase: a hangar that hands out places to
 * bots, and a shop whose door an enemy may block. Both take their typed model in OnSetActive and
 * drop it in OnRelease, and until then their lookups give null or false. The hangar keeps a queue
 * for going in and a single holder for the exit, both by instance ID, and the bots must give their
 * places back. The shop follows the kill count of its enemy and switches its trigger zone by it.
 */
namespace Tallgrove.World;

/// <summary>Where helpers rest. They queue before its door, and only one comes out at a time.</summary>
public sealed class Building_BotHangar : BuildingBase
{
    /// <summary>Who waits, the first in front.</summary>
    private readonly List<int> _waitingBots = [];

    private BotHangarBuildingModel? _botHangarModel;
    /// <summary>
    /// The bot that holds the exit, null when it is free. GetBotExitPosition takes it and
    /// RemoveExitWaitBotInfo gives it back.
    /// </summary>
    private int? _exitingBot;

    public SceneObject? OuterTf => _botHangarModel.Alive()?.OuterTf;
    public SceneObject? InnerTf => _botHangarModel.Alive()?.InnerTf;

    public void PlayOpenDoorAnim() => _botHangarModel.Alive()?.PlayOpenDoorAnim();

    public void PlayCloseDoorAnim() => _botHangarModel.Alive()?.PlayCloseDoorAnim();

    public void PlayCloseDoorIdleAnim() => _botHangarModel.Alive()?.PlayCloseDoorIdleAnim();

    /// <summary>Its place in the queue, the last one for a newcomer. More than there are places share them.</summary>
    public SceneObject? GetWaitBotTf(int instanceID)
    {
        if (!_botHangarModel.Exists())
            return null;
        if (!_waitingBots.Contains(instanceID))
            _waitingBots.Add(instanceID);
        var places = _botHangarModel.WaitBotTfs;
        // The index is looked up at each call, so a bot gets a nearer place once one before it is
        // removed. With 3 places the fourth bot has index 3, and 3 % 3 = 0 puts it on the first
        // one's place.
        return places[_waitingBots.IndexOf(instanceID) % places.Count];
    }

    /// <summary>It has gone in, and those behind it move up.</summary>
    public void RemoveEnterWaitBotInfo(int instanceID) => _waitingBots.Remove(instanceID);

    /// <summary>None while another one comes out.</summary>
    public SceneObject? GetBotExitPosition(int instanceID)
    {
        // The first to ask claims the exit, and may ask again and get the same answer. The model
        // is tested first, so nobody claims an exit that does not exist.
        if (!_botHangarModel.Exists() || (_exitingBot ??= instanceID) != instanceID)
            return null;
        return _botHangarModel.ExitTf;
    }

    public void RemoveExitWaitBotInfo(int instanceID)
    {
        // Only the holder can free the exit; a call with another ID changes nothing.
        if (_exitingBot == instanceID)
            _exitingBot = null;
    }

    protected override void OnSetActive() => _botHangarModel = _model as BotHangarBuildingModel;

    protected override void OnRelease()
    {
        _waitingBots.Clear();
        (_exitingBot, _botHangarModel) = (null, null);
    }
}

/// <summary>Sells helpers, once the one who blocks its door is beaten.</summary>
public sealed class Building_BotShop : PageBuilding
{
    private const int OTHER_CHAPTER = 2;

    private BotShopBuildingModel? _shopModel;

    public override bool HasNotification => _isActive && BotManager.IsAvailableUpgradeAny();

    /// <summary>Nobody blocks its door.</summary>
    public bool IsProbEnemyDie =>
        _shopModel.Exists() && (_shopModel.ProbEnemy is not { } enemy || enemy.IsDead || !enemy.Object.ActiveSelf);

    public void PlayMakeBotAnim() => _shopModel.Alive()?.PlayMakeBotAnim();

    protected override void OnSetActive()
    {
        _shopModel = _model as BotShopBuildingModel;
        if (!(_shopModel.Alive()?.ProbEnemy).Exists(out var enemy))
            return;
        var type = (int)enemy.EnemyType;
        // In this chapter a kill that was never counted is added before OpenIfBeaten looks for it
        // below, so the enemy does not block the door here.
        if (Chapter.CurrentChapter == OTHER_CHAPTER && !EventCollector.HasEventCountWithParam(EGlobalEventType.Kill_SpecificEnemy, type))
            EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, 1, type);
        enemy.Init();
        if (!OpenIfBeaten())
            EventCollector.RegistListener(EGlobalEventType.Kill_SpecificEnemy, OnKill);
    }

    protected override void OnRelease()
    {
        // The listener goes even if the shop was never opened. The enemy is released through the
        // model, so the model is dropped last.
        EventCollector.UnregistListener(EGlobalEventType.Kill_SpecificEnemy, OnKill);
        (_shopModel.Alive()?.ProbEnemy).Alive()?.Release();
        _shopModel = null;
    }

    protected override void ShowPage() => BotManager.ShowUpgradePopup();

    private void OnKill(IEventInfo info)
    {
        // Kills of other enemies arrive here too, so the listener stays until the count for the
        // right type is found.
        if (OpenIfBeaten())
            EventCollector.UnregistListener(EGlobalEventType.Kill_SpecificEnemy, OnKill);
    }

    /// <summary>
    /// Enemy and trigger zone are always switched opposite to each other. Without an enemy it
    /// answers true and leaves the zone as it is.
    /// </summary>
    private bool OpenIfBeaten()
    {
        if (!(_shopModel.Alive()?.ProbEnemy).Exists(out var enemy))
            return true;
        var isBeaten = EventCollector.HasEventCountWithParam(EGlobalEventType.Kill_SpecificEnemy, (int)enemy.EnemyType);
        enemy.Object.SetActive(!isBeaten);
        // The receiver is already there, because ActivateModel registers it before it calls
        // OnSetActive.
        _triggerReceiver.Alive()?.Object.SetActive(isBeaten);
        return isBeaten;
    }
}
