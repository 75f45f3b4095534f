/*
 * Runs the talent board: which talents can be bought, how they are paid for and what bonus the
 * open ones give. OnPreInit wraps each sheet row in a TalentInst over one shared save data and
 * links every step to the one before it. The popup calls TryOpen, which checks the talent and then
 * takes currency or shows a video; both ways end in Complete and Open, which update the save and
 * count events. Stats are summed from the open talents at each call, so no stored total can fall
 * behind.
 */
namespace Tallgrove.Progress;

public enum ETalentOpenResult
{
    Unknown = -1,
    Success = 0,
    NotAccessible = 10,
    AlreadyOpen = 20,
    NotEnoughCurrency = 30,
    FailLoadRV = 100,
    NotEnoughRV = 101,
}

/// <summary>The talent board: bonuses that are bought once, one after another, level by level.</summary>
public sealed class TalentManager : ManagerBase<TalentManager>
{
    /// <summary>
    /// Joins level and order into one sort key. Orders must stay from 0 to 999: level 3 with order
    /// 1000 would give 4000, the key of level 4 with order 0.
    /// </summary>
    private const int STEPS_PER_LEVEL = 1000;
    private const float SAVE_DELAY = 0.3f;

    /// <summary>
    /// Stats missing from this map get nothing from talents: GetStat returns 0 and
    /// GetStatDetailInfo the default value.
    /// </summary>
    private static readonly Dictionary<EStatType, ETalent> s_talents = new()
    {
        [EStatType.MaxHP] = ETalent.Hp,
        [EStatType.Damage] = ETalent.Attack,
        [EStatType.Capacity] = ETalent.Cargo,
        [EStatType.Damage_Reduction] = ETalent.Defense,
        [EStatType.Meat_Acquisition_Up] = ETalent.Currency,
        [EStatType.Exp_Up] = ETalent.Exp,
    };

    private readonly List<TalentInst> _instList = [];
    private readonly Dictionary<int, TalentInst> _instDictByID = [];

    /// <summary>The board: of each grade, the talents of each step.</summary>
    private readonly OrderedDictionary<ETalentGrade, SortedDictionary<int, List<TalentInst>>> _instsDictByGrade = [];
    /// <summary>
    /// One sender for each grade, made at its first currency purchase. They stay here and are
    /// finished whenever the popup hides.
    /// </summary>
    private readonly Dictionary<ETalentGrade, SpendAnalyticsSender> _spendAnalyticsSenders = [];
    private TalentSaveData? _saveData;
    private TalentPopup? _talentPopup;
    /// <summary>
    /// Set by Complete and read when the popup hides, so that closing counts as an event only after
    /// a purchase.
    /// </summary>
    private bool _isUpgradeDone;

    public override string LoggerColorHex => "#ACB378";

    /// <summary>The next talent can be had now.</summary>
    public static bool CanUpgradeTalent() =>
        Instance?._instList.Exists(static inst => !inst.IsOpen && inst.IsAccessible && inst.IsCostable) ?? false;

    /// <summary>
    /// Adds up the open talents of the matching kind. With Attack talents worth 1, 2 and 4, of
    /// which the first two are open, the result is 3.
    /// </summary>
    public static float GetStat(EStatType statType)
    {
        if (!s_talents.TryGetValue(statType, out var type) || Instance is not { } manager)
            return 0;
        var sum = 0f;
        foreach (var inst in manager._instList)
            if (inst.Type == type && inst.IsOpen)
                sum += inst.Value;
        return sum;
    }

    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) =>
        s_talents.TryGetValue(statType, out var type)
            ? new PlayerStatDetailInfo(statType, LocaleKey.TALENT_TITLE, GetValueUnit(type), GetStat(statType))
            : default;

    /// <summary>
    /// Takes the unit of the first talent of this kind in ID order, so the talents of one kind need
    /// to share a unit.
    /// </summary>
    private static EValueUnit GetValueUnit(ETalent type) =>
        Instance?._instList.Find(inst => inst.Type == type)?.UnitType switch
        {
            ETalentUnit.Value => EValueUnit.Value,
            ETalentUnit.Percent => EValueUnit.Percent,
            _ => EValueUnit.Unknown,
        };

    public static void ShowView() => Instance?.OnShowView();

    /// <summary>
    /// Opens a talent without checking level, earlier talents or funds. Its price is booked as
    /// paid, but no currency is used and the popup is not told.
    /// </summary>
    public static void DEV_Open(int id)
    {
        if (Instance is not { _saveData: { } saveData } manager || !manager._instDictByID.TryGetValue(id, out var inst) || inst.IsOpen)
            return;
        saveData.AddPaidCostValue(id, GetCostValue(inst));
        manager.Open(inst);
    }

    // ---- beginning and end

    protected override bool OnPreInit()
    {
        // Must come before the loop, because each TalentInst is handed this object and reads its
        // open state from it.
        _saveData = SaveDataManager.GetData<TalentSaveData>();
        foreach (var def in StaticsTalent.GetAllInSheetOrder())
            Add(new TalentInst(def, StaticsTalentType.GetByTalentType(def.TalentType), _saveData));
        _instList.Sort(static (a, b) => a.ID.CompareTo(b.ID));
        foreach (var steps in _instsDictByGrade.Values)
        {
            // Starts empty for each grade, so the grades form separate chains and a first step
            // needs only the player's level.
            IReadOnlyList<TalentInst> previous = [];
            foreach (var step in steps.Values)
            {
                step.Sort(static (a, b) => a.ID.CompareTo(b.ID));
                // Each talent waits for all talents of the step just before it. If step 3001 holds
                // two talents, both must be open before one of step 3002 is accessible. The steps
                // come in ascending key order from the sorted dictionary.
                foreach (var inst in step)
                    inst.LinkPrev(previous);
                previous = step;
            }
        }
        return true;
    }

    protected override void OnRelease() => PopupManager.DestroyPopup(ref _talentPopup);

    private void Add(TalentInst inst)
    {
        _instList.Add(inst);
        _instDictByID[inst.ID] = inst;
        var steps = _instsDictByGrade.GetOrAdd(inst.GradeType, static _ => []);
        var step = inst.NeedLevel * STEPS_PER_LEVEL + inst.Order;
        steps.AddTo(step, inst);
    }

    // ---- the board

    private void OnShowView()
    {
        // Stops if the popup cannot be created or is already showing. Once created, it is kept and
        // shown again.
        if (
            _talentPopup is null && !PopupManager.TryCreatePopup(new TalentPopup.PopupContext(_instsDictByGrade, TryOpen), out _talentPopup)
            || _talentPopup.IsShowing
        )
            return;
        _isUpgradeDone = false;
        // Onboarding plays at each showing until the tutorial's talent is open.
        var isKnown = _saveData?.GetOpen(DefineHelper.GetDefineInt(StaticDefine.TUT_TALENT_ID)) ?? false;
        _talentPopup.Show(onShow: isKnown ? null : _talentPopup.PlayOnboarding, onHide: OnHideCallback);
    }

    private void OnHideCallback()
    {
        foreach (var sender in _spendAnalyticsSenders.Values)
            sender.Finish();
        if (!_isUpgradeDone)
            return;
        _isUpgradeDone = false;
        EventCollector.AddEventCount(EGlobalEventType.ClosePopupAfterUpgrade);
    }

    // ---- opening

    /// <param name="onDone">Once, however it ends.</param>
    private void TryOpen(int id, Action<ETalentOpenResult>? onDone)
    {
        // The order of the checks decides the answer: an open talent reports AlreadyOpen even if
        // the player's level would not allow it.
        if (_saveData is null || !_instDictByID.TryGetValue(id, out var inst))
        {
            Logger.Error(nameof(TryOpen), $"ID({id})에 대응되는 탤런트가 존재하지 않습니다.");
            onDone?.Invoke(ETalentOpenResult.Unknown);
        }
        else if (inst.IsOpen)
            onDone?.Invoke(ETalentOpenResult.AlreadyOpen);
        else if (!inst.IsAccessible)
            onDone?.Invoke(ETalentOpenResult.NotAccessible);
        else
            TryPay(inst, AnalyticsHelper.Ids.New(), onDone);
    }

    private void TryPay(TalentInst inst, string opId, Action<ETalentOpenResult>? onDone)
    {
        // The operation ID goes into the payment source and, for currency, also into the growth
        // event, which ties the two together.
        var source = new UseSource(SpendLocation(inst.GradeType), $"{inst.ID}", opId) { SpendType = ECurrencySpendType.Tanlent };
        if (inst.CostType == ETalentCost.RV)
        {
            PayWithVideo(inst, source, onDone);
            return;
        }
        if (!inst.IsCostable)
        {
            TellMissing(inst);
            onDone?.Invoke(ETalentOpenResult.NotEnoughCurrency);
            return;
        }
        // The spending is not saved at once; Complete reserves the talent's save right after.
        // Funds were checked above, so the purchase is not tried without them.
        var change = CurrencyManager.Use(inst.Currency, inst.CostValue, source, isSaveImmediately: false);
        Complete(inst, opId, change.IsCost ? 1 : 0);
        SendSpendAnalytics(inst);
        onDone?.Invoke(ETalentOpenResult.Success);
    }

    private void PayWithVideo(TalentInst inst, UseSource source, Action<ETalentOpenResult>? onDone)
    {
        if (!AdsHelper.RewardedVideo.IsAdReady)
        {
            onDone?.Invoke(ETalentOpenResult.NotEnoughRV);
            return;
        }
        AdsHelper.RewardedVideo.ShowWithResult(
            ERewardedPlacement.TalentRV,
            result =>
            {
                // The result comes later, so the talent may have been opened meanwhile. It is then
                // not booked twice, but the caller still hears Success.
                if (result.Success && !inst.IsOpen)
                {
                    Complete(inst, result.OperationId, result.CostTypeCount);
                    _saveData!.Save(); // nobody watches a video twice for it
                }
                if (!result.Success)
                    IngameToastMessage.Show(LocaleKey.TOAST_ADS_FAIL.Locale());
                onDone?.Invoke(result.Success ? ETalentOpenResult.Success : ETalentOpenResult.FailLoadRV);
            },
            source.OpId,
            paymentSelected: null,
            source.Location,
            source.Detail
        );
    }

    /// <summary>
    /// Common end of both ways to pay. Open runs before the analytics call, so the grade's event
    /// count sent there already includes this talent.
    /// </summary>
    private void Complete(TalentInst inst, string opId, int costTypeCount)
    {
        _isUpgradeDone = true;
        _saveData!.AddPaidCostValue(inst.ID, GetCostValue(inst));
        Open(inst);
        _talentPopup?.ShowPower();
        AnalyticsHelper.Growth.SendEvent_TalentUpgrade(
            opId,
            inst.ID,
            (int)inst.GradeType,
            inst.Order,
            isTalentOpen: true,
            EventCollector.GetEventCountWithParam(EGlobalEventType.Open_SpecificGradeTalent, (int)inst.GradeType),
            costTypeCount
        );
    }

    private void Open(TalentInst inst)
    {
        _saveData!.SetOpen(inst.ID, true);
        _saveData.ReserveSave(SAVE_DELAY);
        PlayerStatManager.NotifyChanged();
        // The event for this one talent is counted once at most, while the general and the grade
        // events grow with each call.
        if (EventCollector.GetEventCountWithParam(EGlobalEventType.Open_SpecificTalentID, inst.ID) < 1)
            EventCollector.AddEventCount(EGlobalEventType.Open_SpecificTalentID, 1, inst.ID);
        EventCollector.AddEventCount(EGlobalEventType.OpenTalent);
        EventCollector.AddEventCount(EGlobalEventType.Open_SpecificGradeTalent, 1, (int)inst.GradeType);
    }

    private void TellMissing(TalentInst inst) =>
        ShopManager.TellMissing(
            inst.ID,
            EShopPurchaseLocation.Talent,
            [new CostInfo(inst.Currency, inst.CostValue)],
            () => _talentPopup?.TryRefresh(scrollToFocus: false)
        );

    /// <summary>A video counts as one.</summary>
    private static int GetCostValue(TalentInst inst) => inst.CostType == ETalentCost.RV ? 1 : inst.CostValue;

    private static ESpendLocationType SpendLocation(ETalentGrade grade) =>
        grade == ETalentGrade.Normal ? ESpendLocationType.talent_common : ESpendLocationType.talent_special;

    /// <summary>
    /// Only currency purchases come here. A video spends no currency and leaves the senders alone.
    /// </summary>
    private void SendSpendAnalytics(TalentInst inst)
    {
        if (!_spendAnalyticsSenders.TryGetValue(inst.GradeType, out var sender))
            _spendAnalyticsSenders[inst.GradeType] = sender = CreateSpendAnalyticsSender(SpendLocation(inst.GradeType), "upgrade");
        sender.AddSpendInfo(inst.Currency, inst.CostValue);
    }
}
