/*
 * Draws rewards for egg requests, pays them and shows them in popups. TryGacha draws through
 * TryGenerateGachaResultInfo, which tries a promise first and an ordinary draw second for each
 * egg; PayAndShow then pays and hands the film to ShowOrReserve. TryObtainAlly takes the same last
 * step for cards of one friend, without an egg. OnPreInit has to fetch the save data and create
 * the popups before this can work, and OnRelease cancels waiting films and destroys the popups.
 * The films share one GachaEggPopup, so a new one is refused or waits while another is showing.
 */
using static Tallgrove.Analytics.AnalyticsHelper;

namespace Tallgrove.Eggs;

/// <summary>Opens eggs: draws what is in them, pays it, and lets the player see who hatches.</summary>
public sealed partial class GachaEggManager : ManagerBase<GachaEggManager>
{
    /// <summary>
    /// Films still waiting in the scheduler, kept so that OnRelease can cancel them; ShowOrReserve
    /// drops spent tickets before it adds another.
    /// </summary>
    private readonly List<ScheduleTicket> _gachaTickets = [];
    private GachaEggSaveData _saveData = null!;
    private GachaEggPopup? _gachaEggPopup;
    private GachaEggProbPopup? _gachaEggProbPopup;
    private GachaEggPickupPopup? _gachaEggPickupPopup;

    /// <summary>What the eggs give is paid before anything is shown.</summary>
    /// <param name="receipt">The action that the eggs belong to.</param>
    /// <param name="benefitMethod">How a video was paid for.</param>
    /// <returns>False: there was nothing in them for this player.</returns>
    public static bool TryGacha(
        GachaParams request,
        out GachaEggGroupResultInfo? result,
        RewardReceipt? receipt = null,
        string? benefitMethod = null
    )
    {
        // Success here means that Instance and the result are both set, which is why the next line
        // uses them without a null check.
        if (TryGenerateGachaResultInfo(request, out result))
            return Instance!.PayAndShow(request, result!, receipt, benefitMethod);
        Guard.TellAll(request.OnDone);
        return false;
    }

    public static bool HasAllyReward(int eggID, int allyID) =>
        StaticsGachaEgg.Get(eggID)?.InfoGroup?.GetABRewardGroup() is { } rows && rows.HasAllyReward(allyID);

    /// <summary>Draws without paying or showing anything. Promises count on.</summary>
    public static bool TryGenerateGachaResultInfo(GachaParams request, out GachaEggGroupResultInfo? result)
    {
        result = null;
        // The first ID, not MainEggID, picks the egg that stands for the whole request, so an
        // unknown first ID fails the request even when later ones are known.
        if (Instance is not { } manager || request.EggIDs is not { Count: > 0 } eggIDs || StaticsGachaEgg.Get(eggIDs[0]) is not { } mainEgg)
            return false;
        var results = new List<GachaEggResultInfo>(eggIDs.Count);
        // Each entry is drawn on its own, repeats included, and one that is unknown or gives
        // nothing is left out: IDs 5, 99, 5 without an egg 99 give at most two results. The
        // ordinary draw runs only when the promise draw returns null.
        foreach (var id in eggIDs)
            if (
                StaticsGachaEgg.Get(id) is { } egg
                && (manager.TryProcessPityGacha(egg) ?? manager.TryProcessNormalGacha(egg)) is { } opened
            )
                results.Add(opened);
        if (results.Count == 0)
            return false;
        // Both bonus groups are looked up by a number from the remote config, with 0 as the
        // fallback, and by the InfoGroupID of the first egg.
        result = new GachaEggGroupResultInfo(
            mainEgg,
            results,
            StaticsGachaBonusReward.GetGroup(RemoteConfigCacher.GetInt(RemoteConfig.GC_BNS_RWD_GRP, 0), mainEgg.InfoGroupID),
            StaticsExtraGachaBonusReward.GetGroup(RemoteConfigCacher.GetInt(RemoteConfig.EXT_GC_BNS_RWD_GRP, 0), mainEgg.InfoGroupID),
            request
        );
        return true;
    }

    /// <summary>Gives the player cards of one friend, who may make an entrance.</summary>
    public static bool TryObtainAlly(ObtainAllyParams? request, RewardReceipt? receipt)
    {
        if (request is null)
            return false;
        if (Instance is not { } manager || StaticsAlly.GetDef(request.AllyID) is null)
        {
            Guard.TellAll(request.OnDone);
            return false;
        }
        // Has to be read before the payment, which hands over the friend; read later, it could no
        // longer tell a first meeting.
        var isFirst = !AllyManagementManager.IsCollected(request.AllyID);
        var reward = new RewardInfo(ERewardType.Ally, request.AllyID, request.ObtainedCount);
        // A receipt passed in is left for its owner to report; one made here is reported here,
        // right after the payment.
        var told = receipt ?? RewardReceipt.ForSource($"{request.EarnLocationType}", request.EarnDetail, null, null);
        SaveDataManager.SaveTogether(() =>
            RewardManager.Apply(reward, request.EarnLocationType, request.EarnDetail, told, showAllyPopup: false)
        );
        if (receipt is null)
            told.SendEvent_RewardClaim();
        if (request.SendEarnCardAnalytics)
        {
            var earned = CreateEarnAnalyticsSender(request.EarnLocationType, request.EarnDetail);
            earned.AddEarnInfo(reward);
            earned.Finish();
        }
        if (!request.ShowDirecting)
        {
            Guard.TellAll(request.OnDone);
            return true;
        }
        return manager.ShowOrReserve(
            request.UseReserve,
            () => TryShowGachaView(request.AllyID, request.ObtainedCount, request.OnDone, isFirst)
        );
    }

    /// <summary>Shows what came out of eggs.</summary>
    /// <param name="useCheat">With all myths, who are only to be seen.</param>
    public static bool TryShowGachaView(GachaEggGroupResultInfo? result, EGachaDirectFlow direct, Action? onDone, bool useCheat = false)
    {
        if (result is not null && direct != EGachaDirectFlow.None && Instance is { _gachaEggPopup: { IsShowing: false } popup })
        {
            (popup.Data.GroupResultInfo, popup.Data.DirectType, popup.Data.UseCheat) = (result, direct, useCheat && BuildSetting.IS_DEV);
            popup.Show(onShow: SimpleLoading.HidePartsOfScreen, onHide: onDone);
            return true;
        }
        // Reached when there is no result, no film is wanted, or the popup is absent or busy.
        // OnDone runs at once in each case, but only a result that wanted no film counts as
        // success.
        Guard.TellAll(onDone);
        return result is not null && direct == EGachaDirectFlow.None;
    }

    /// <summary>Shows one friend.</summary>
    public static bool TryShowGachaView(int allyID, int obtainedCount, Action? onDone, bool isFirstObtain)
    {
        if (StaticsAlly.GetDef(allyID) is { } ally && Instance is { _gachaEggPopup: { IsShowing: false } popup })
        {
            // GroupResultInfo is left as it was, so DirectType is what marks this as a film of one
            // friend.
            popup.Data.OnlyAllyData = ally;
            popup.Data.OnlyAllyObtainedCount = obtainedCount;
            popup.Data.OnlyAllyIsFirstObtain = isFirstObtain;
            popup.Data.DirectType = EGachaDirectFlow.OnlyIndividualAllies;
            popup.Show(onShow: SimpleLoading.HidePartsOfScreen, onHide: onDone);
            return true;
        }
        Guard.TellAll(onDone);
        return false;
    }

    /// <summary>Lists the odds of an egg.</summary>
    /// <param name="getRemainTime">How long it is offered.</param>
    public static bool TryShowProbPopup(int eggID, Func<TimeSpan>? getRemainTime, Action? onDone)
    {
        if (Instance is not { _gachaEggProbPopup: { IsShowing: false } popup })
        {
            Guard.TellAll(onDone);
            return false;
        }
        (popup.Data.EggId, popup.Data.GetRemainTime) = (eggID, getRemainTime);
        popup.Show(onHide: onDone);
        return true;
    }

    public static bool IsGachaPopupShowing => IsInited && Instance is { _gachaEggPopup.IsShowing: true };

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        var context = new GachaEggPopup.PopupContext
        {
            ObtainableBonusCount = GetObtainableBonusCount,
            CalcRemainingObtainableCount = CalculateObtainableBonusCount,
            GetResetTimeUTC = GetResetTimeUTC,
            AddObtainedBonusRewardCount = AddObtainedBonusRewardCount,
            OnClickAllyDetailCard = ShowAllyDetailInfo,
        };
        EventCollector.RegistListener(EGlobalEventType.FieldEgg_PlaceToHatcher, PrepareFilm);
        return PopupManager.TryCreatePopup(context, out _gachaEggPopup)
            && PopupManager.TryCreatePopup(new GachaEggProbPopup.PopupContext(), out _gachaEggProbPopup)
            && PopupManager.TryCreatePopup(
                new GachaEggPickupPopup.PopupContext { SelectAlly = OnSelectAlly, ShowGlasses = OnShowGlasses },
                out _gachaEggPickupPopup
            );
    }

    protected override void OnRelease()
    {
        EventCollector.UnregistListener(EGlobalEventType.FieldEgg_PlaceToHatcher, PrepareFilm);
        // Cancelled before the popups are destroyed, so that no waiting film starts on a popup
        // that is gone.
        foreach (var ticket in _gachaTickets)
            ticket.Cancel();
        PopupManager.DestroyPopup(ref _gachaEggPopup);
        PopupManager.DestroyPopup(ref _gachaEggProbPopup);
        PopupManager.DestroyPopup(ref _gachaEggPickupPopup);
    }

    /// <summary>While the egg is kept warm, so that nobody waits when it cracks.</summary>
    private static void PrepareFilm(IEventInfo placed) => GachaEggPopup.LoadAhead();

    private static void ShowAllyDetailInfo(int allyID)
    {
        if (AllyManagementManager.GetAlly(allyID) is { } ally)
            AllyManagementManager.ShowAllyDetailPopupInfoOnly(ally, ally.MaxLevel);
    }

    private GachaEggResultInfo? TryProcessNormalGacha(GachaEggDef egg)
    {
        if (Draw(egg, egg.InfoGroup) is not { } result)
            return null;
        // Runs before the save is reserved, so that its changes to the promises are in that save.
        // A draw that gave nothing has already returned and changes no promise.
        KeepMetPromise(result);
        _saveData.ReserveSave();
        return result;
    }

    /// <summary>
    /// Collects a reward for each drawn row that can be turned into one and drops the others.
    /// Without a group or a usable row the answer is null, so a result made here holds at least one
    /// reward.
    /// </summary>
    private GachaEggResultInfo? Draw(GachaEggDef egg, GachaRewardGroup? group)
    {
        var rewards = new List<RewardInfo>();
        if (group?.GetABRewardGroup() is { } rows)
            foreach (var row in rows.GetRandomRewardDefs())
                if (GachaRewardGenerator.TryGenerateRewardInfo(row, GetWantedAllyIDs(egg), out var reward))
                    rewards.Add(reward);
        return rewards.Count > 0 ? new GachaEggResultInfo(egg, rewards) : null;
    }

    /// <summary>
    /// Pays first and shows second, so a delayed or refused film costs the player nothing. The
    /// returned bool speaks of the film, not the payment: a reserved film gives true, and a busy
    /// popup can give false after the rewards are paid.
    /// </summary>
    private bool PayAndShow(GachaParams request, GachaEggGroupResultInfo result, RewardReceipt? receipt, string? benefitMethod)
    {
        var flewIn = CurrencyHUD.GetFocusedHUD<CurrencyHUD>() is { UseAbsorbFx: true };
        CurrencyHUD.EnableUseAbsorbFx(false); // nobody would see them fly
        Pay(result, receipt, benefitMethod);
        return ShowOrReserve(request.UseReserve, () => TryShowGachaView(result, request.Direct, OnDone, request.UseCheat));

        // Takes the place of request.OnDone, so that the absorb effect is back before the caller
        // goes on. It is switched on only if it was on before the payment.
        void OnDone()
        {
            if (flewIn)
                CurrencyHUD.EnableUseAbsorbFx(true);
            Guard.TellAll(request.OnDone);
        }
    }

    /// <summary>
    /// Without a receipt from the caller, the one made by the payment sends its own event.
    /// Otherwise it is hung beneath the caller's receipt and no event is sent here.
    /// </summary>
    private static void Pay(GachaEggGroupResultInfo result, RewardReceipt? receipt, string? benefitMethod)
    {
        var hatched = RewardManager.Apply(result, receipt, benefitMethod);
        if (receipt is null)
            hatched?.SendEvent_RewardClaim();
        else
            receipt.AddChild(hatched);
    }

    /// <summary>
    /// Runs the film now, or leaves it to the scheduler on the condition that no egg film is
    /// showing. A reserved film is reported as a success at once, and what show returns later is
    /// dropped.
    /// </summary>
    private bool ShowOrReserve(bool useReserve, Func<bool> show)
    {
        if (!useReserve)
            return show();
        _gachaTickets.RemoveAll(static ticket => !ticket.IsValid);
        if (GlobalScheduler.Schedule(() => show(), static () => !IsGachaPopupShowing, ESchedulePriority.Medium) is { } ticket)
            _gachaTickets.Add(ticket);
        return true;
    }
}
