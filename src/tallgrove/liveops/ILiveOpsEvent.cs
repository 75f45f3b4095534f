namespace Tallgrove.LiveOps;

/// <summary>
/// Something that comes and goes with the calendar. It is told to end, start, bring its part of the field and show itself, one
/// event after another, so each must call back once: also when it has nothing to do, and while no page of its own waits for the player,
/// soon.
/// </summary>
public interface ILiveOpsEvent
{
    /// <summary>The smallest comes first.</summary>
    int Priority { get; }
    bool IsRunning { get; }
    void Init();
    void Release();

    /// <summary>Starts or resumes a run if its time has come.</summary>
    void StartEvent(Action doneCallback);
    void EndEvent(Action doneCallback);
    void ShowViewsIfNeeded(Action doneCallback);
    void LoadEventBehaviourHandler(Action<ILiveOpsEventBehaviourHandler?> doneCallback);

    IEnumerable<IEventShopProductInfo>? GetShopProductInfos();
    IEnumerable<(EAbilityType Type, float Value)>? Calc_ObtainedTotalAbilities();
    float Calc_ObtainedStat(EStatType statType);
    PlayerStatDetailInfo GetStatDetailInfo(EStatType statType);

    /// <summary>Twice a second at most, also while nothing runs.</summary>
    void UpdateEvent();

    /// <summary>There is a run that <see cref="EndEvent"/> would end now: the chapter asks until it has.</summary>
    bool CanEndEvent { get; }

    /// <summary>Forgets the run.</summary>
    void ClearEvent();

    /// <summary>Whole weeks since the run began.</summary>
    int GetCurrentEventWeek();
    void UpdateAccountData();
}

/// <summary>An event's part of the field.</summary>
public interface ILiveOpsEventBehaviourHandler
{
    /// <summary>The chapter lets go of it.</summary>
    bool IsExpired { get; }
    void LoadChapterResources();
    void UnloadChapterResources();

    /// <summary>In each frame.</summary>
    void UpdateBehaviour();
}

/// <summary>Products that stand in the shop while an event runs.</summary>
public interface IEventShopProductInfo
{
    EShopCategory ShopCategoryEnum { get; }
    bool IsExpired { get; }

    /// <summary>The card that shows them; empty: the shop's own.</summary>
    string PrefabPath { get; }
    bool IsFirstShown { get; }
    DateTime EndDateUtc { get; }
    void SetFirstShown();
}
