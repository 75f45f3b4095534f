/*
 * Counts spent amber as points and opens presents at the marks they reach. The base class calls
 * the overrides: it loads the save data, picks the group and subscribes OnSpendAmber, which adds
 * points and then reports the stage. A stage is the point value of a mark, not a running number.
 * For gems, OnPassSkipButtonClick adds just the points missing to the next mark, at the cost that
 * CalculateSkipButtonCost works out.
 */
namespace Tallgrove.LiveOps;

/// <summary>Presents for spending amber. Gems buy the rest of the way to the next one.</summary>
public sealed class AmberPass() : LaterPass(RemoteConfig.PASS_AMBER_QUEST_ID)
{
    private const int NO_BUTTON = -1;

    /// <summary>
    /// Stands in while there is no group: the loops then run over nothing, giving stage 0 and no
    /// next mark.
    /// </summary>
    private static readonly PassGroup s_noPresents = new(0, []);

    public override EPassType PassType => EPassType.Amber;
    public override string PassViewPrefabPath => "MetaFeature/BattlePass/AmberPassView";
    public override string TitleKey => LocaleKey.POPUP_AMBER_PASS_TITLE;
    public override string DescKey => LocaleKey.POPUP_AMBER_PASS_DESC;

    private int Points => (SaveData as AmberPassSaveData)?.AmberPoint ?? 0;

    protected override PassSaveData? LoadSaveData() => SaveDataManager.GetData<AmberPassSaveData>();

    protected override int GetPassGroupId() => FindPermanentGroup(static groups => groups.AmberPassGroupID);

    protected override void SubscribeProgressEvent() =>
        EventCollector.RegistListener(EGlobalEventType.Spend_SpecificCurrency, OnSpendAmber);

    protected override void UnsubscribeProgressEvent() =>
        EventCollector.UnregistListener(EGlobalEventType.Spend_SpecificCurrency, OnSpendAmber);

    protected override string GetAnalyticsFreeDetail() => "amber_pass_free";

    protected override string GetAnalyticsPaidDetail() => "amber_pass_paid";

    /// <summary>The last mark that the points have reached.</summary>
    protected override int GetCurrentStage()
    {
        var (points, reached) = (Points, 0);
        // With free presents at 100, 300 and 600, 350 points give 300. Max makes the order of the
        // table irrelevant; below the first mark it stays 0.
        foreach (var def in Group ?? s_noPresents)
            if (!def.Paid && def.UnlockLevel <= points)
                reached = Math.Max(reached, def.UnlockLevel);
        return reached;
    }

    /// <summary>
    /// The bar runs from 0 to the next mark, such as 350 of 600. After the last mark Points stands
    /// on both sides, so it is full; the 1 keeps the maximum above 0.
    /// </summary>
    public override PassProgressInfo OnGetProgressInfo() => new(Points, Math.Max(FindNextMark() ?? Points, 1), CurrentStage);

    private int? FindNextMark()
    {
        int? next = null;
        foreach (var def in Group ?? s_noPresents)
            if (!def.Paid && def.UnlockLevel > Points && !(next <= def.UnlockLevel))
                next = def.UnlockLevel;
        return next;
    }

    private int CalculateRemainingPointsToNextStep() => FindNextMark() is { } next ? next - Points : 0;

    private void OnSpendAmber(IEventInfo info)
    {
        if (info.EventParam != (int)ECurrencyType.Amber || info.LastIncreasedCount < 1 || !IsUnlocked)
            return;
        AddPoints(info.LastIncreasedCount);
        // Comes after AddPoints, since CurrentStage reads the points. The base stays silent while
        // the stage is the same: 350 to 400 tells nobody, 350 to 620 does.
        OnProgressChanged(CurrentStage);
    }

    private void AddPoints(int points)
    {
        if (SaveData is not AmberPassSaveData saveData)
            return;
        saveData.AddAmberPoint(points);
        saveData.ReserveSave();
    }

    // ---- the rest of the way for gems

    /// <summary>Never free: without a price it is not for sale. Neither is it while its points could not be kept.</summary>
    public override int? CalculateSkipButtonCost() =>
        SaveData is { IsClosed: false }
        && RemoteConfigCacher.GetFloat(RemoteConfig.PASS_AMBER_POINT_PRICE, 0) is > 0 and var price
        && CalculateRemainingPointsToNextStep() is > 0 and var missing
            ? Math.Max(1, (int)MathF.Round(price * missing))
            : null;

    /// <summary>Gems and points are written together.</summary>
    public override bool OnPassSkipButtonClick()
    {
        // The cost is worked out anew at the click, so points gained since the button was drawn
        // count.
        if (!IsUnlocked || CalculateSkipButtonCost() is not { } cost)
            return false;
        if (!CurrencyManager.CanAffordCost(ECurrencyType.Gem, cost))
        {
            ShopManager.TellMissing(NO_BUTTON, EShopPurchaseLocation.Shop, [new CostInfo(ECurrencyType.Gem, cost)]);
            return false;
        }
        SaveDataManager.SaveTogether(() =>
        {
            // Does not save by itself, because the points of the next line belong to the same
            // write.
            CurrencyManager.Use(ECurrencyType.Gem, cost, new UseSource(ESpendLocationType.unknown, "amber_pass"), isSaveImmediately: false);
            // Lands exactly on the mark: from 350 points with the next at 600 it adds 250.
            AddPoints(CalculateRemainingPointsToNextStep());
        });
        OnProgressChanged(CurrentStage);
        return true;
    }
}
