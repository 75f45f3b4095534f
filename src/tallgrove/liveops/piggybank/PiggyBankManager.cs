/*
 * Keeps at most one piggy bank going and ties it to its currency, its views and its purchases.
 * Init resumes the run named in the save data, OnStart otherwise looks for one that is open now,
 * and both pass through Begin, which starts listening to the currency. Each change of balance then
 * feeds the save data and redraws the button. OnTryBuy empties the bank, and ShowPayout shows the
 * result once the popup is out of the way. Every way out goes through DropBank, so that no
 * listener outlives its bank.
 */
namespace Tallgrove.LiveOps;

/// <summary>
/// A piggy that eats along while the player collects an event's currency, and gives back many times as much: the first time for
/// free, then for money. It comes with a hunt, or by itself.
/// </summary>
public sealed class PiggyBankManager() : LiveOpsEvent("LPB", 1000)
{
    private const int RESULT_PRIORITY = 9;

    /// <summary>A run that another event has asked for.</summary>
    private sealed record ReserveInfo(int EventID, int Priority, DateTime StartDateUTC, DateTime EndDateUTC) : ILiveOpsEventInfo
    {
        public bool IsEnable => true;
    }

    private static readonly LogClassPrinter s_logger = new(nameof(PiggyBankManager), "13af32");
    /// <summary>
    /// Static, so events can reserve without an instance. Kept sorted by priority, because the
    /// search for a run takes the first that fits.
    /// </summary>
    private static readonly List<ReserveInfo> _reserveInfos = Restart.Emptied(new List<ReserveInfo>());

    private PiggyBank? _curPiggyBank;
    private PiggyBankSaveData? _saveData;
    private PiggyBankPopup? _popup;
    private PiggyBankPopupBtnView? _popupBtn;
    /// <summary>
    /// Set by the free payout and used up by the next ShowPayout, which then opens the popup again.
    /// </summary>
    private bool _showsNextStage;

    /// <summary>
    /// Between the last purchase and the end both this and CanEndEvent are false. If buying closes
    /// ten minutes before the end, the bank spends those ten minutes in WaitEnd: no views, but not
    /// ended either.
    /// </summary>
    public override bool IsRunning => _curPiggyBank is { CurState: PiggyBank.EState.OnGoing };

    /// <summary>Not in its last minutes: there is nothing to end yet.</summary>
    public override bool CanEndEvent => _curPiggyBank is { CurState: PiggyBank.EState.CanEnd };

    /// <summary>Lets a piggy come along with an event. The event says so each time it begins or goes on.</summary>
    /// <param name="priority">The smallest comes first.</param>
    public static void ReserveEvent(int eventID, int priority, DateTime startUTC, DateTime endUTC)
    {
        // A repeated call replaces the entry with the same event and start day, so new times or a
        // new priority take effect without a duplicate.
        _reserveInfos.RemoveAll(info => info.EventID == eventID && info.StartDateUTC.Date == startUTC.Date);
        // Equal priorities keep the order of their calls: into 1, 3, 3 a 2 goes at index 1, and
        // another 3 finds no larger one and goes to the end.
        var place = _reserveInfos.FindIndex(other => other.Priority > priority);
        _reserveInfos.Insert(place < 0 ? _reserveInfos.Count : place, new ReserveInfo(eventID, priority, startUTC, endUTC));
    }

    // ---- beginning and end

    public override void Init()
    {
        base.Init();
        if (!SaveDataManager.TryGetData(ref _saveData!))
        {
            s_logger.Error(nameof(Init), "PiggyBankSaveData를 가져올 수 없습니다.");
            return;
        }
        if (UserManager.Level == 1)
        {
            _saveData.ClearData();
            _saveData.ReserveSave();
        }
        // 0 stands for no run in progress; OnStart may still find one.
        if (_saveData.CurEventID == 0)
            return;
        // Matched by the UID of the run, not by the event's ID alone. If the run or its definition
        // is gone, the saved run is closed, which leaves room for a new one.
        if (
            Runs.FirstOrDefault(run => run.GenerateUID() == _saveData.CurEventUID) is { } run
            && StaticsPiggyBankEvent.Get(run.EventID) is { } def
        )
            Begin(def, run);
        else
        {
            s_logger.Log(nameof(Init), $"curUID:{_saveData.CurEventUID}를 통해 받아올 수 있는 eventInfo 데이터가 없습니다.");
            _saveData.End();
            _saveData.ReserveSave();
        }
    }

    public override void Release()
    {
        // The save data stays as it is, so a later Init can take up the same run.
        DropBank();
        CloseViews();
    }

    /// <summary>
    /// Reserved runs come before the remote ones. The query is evaluated anew each time it is
    /// walked, so it sees reservations made since.
    /// </summary>
    private IEnumerable<ILiveOpsEventInfo> Runs => _reserveInfos.Concat<ILiveOpsEventInfo>(RemoteConfigs).Where(static run => run.IsEnable);

    protected override void OnStart()
    {
        if (_curPiggyBank is not null || _saveData is null)
            return;
        LoadRemoteConfigs();
        var now = DateTimeHelper.UtcNow;
        // Only the first open run is considered. If the player doesn't qualify for it, nothing
        // begins on this call.
        if (Runs.FirstOrDefault(run => run.IsIn(now)) is not { } run)
            return;
        if (StaticsPiggyBankEvent.Get(run.EventID) is not { } def)
            s_logger.Error(nameof(OnStart), $"id:{run.EventID}에 해당하는 PiggyBankEvent가 시트 상에 존재하지 않습니다.");
        else if (IsForPlayer(def))
            Begin(def, run);
    }

    private static bool IsForPlayer(PiggyBankEventDef def) =>
        CurrencyManager.GetCurrencyAmount(def.CurrencyTypeEnum) >= def.Min_EventStartAmount
        && UserManager.LevelData.HasReached(def.Min_EventStartLevel, def.Min_EventStartExp);

    private void Begin(PiggyBankEventDef def, ILiveOpsEventInfo run)
    {
        // The bank holds the same save data object as the manager, so its stage and amount follow
        // each change without being told.
        _curPiggyBank = new PiggyBank(def, run, _saveData!);
        _saveData!.Begin(def.ID, _curPiggyBank.EventUID);
        EventCollector.AddEventCount(EGlobalEventType.Open_PiggyBank, 1, def.ID);
        CurrencyManager.AddOnChangeListener(def.CurrencyTypeEnum, OnChangeCurrencyAmount);
        // The listener hears only of changes, so the present balance is handed over once by hand.
        OnChangeCurrencyAmount(def.CurrencyTypeEnum, CurrencyManager.GetCurrencyAmount(def.CurrencyTypeEnum));
    }

    private void OnChangeCurrencyAmount(ECurrencyType type, int balance)
    {
        // This is the whole balance, not the difference to the last one.
        _saveData!.Eat(balance);
        _saveData.ReserveSave();
        RefreshButton();
    }

    protected override void OnEnd()
    {
        if (!CanEndEvent)
            return;
        DropBank();
        CloseViews();
        _saveData!.End();
        _saveData.ReserveSave();
    }

    private void DropBank()
    {
        // The listener is registered by currency, which only the bank knows, so it is removed
        // before the bank is forgotten.
        if (_curPiggyBank is { } piggy)
            CurrencyManager.RemoveOnChangeListener(piggy.CurrencyType, OnChangeCurrencyAmount);
        _curPiggyBank = null;
    }

    public override void ClearEvent()
    {
        DropBank();
        CloseViews();
        _saveData?.ClearData();
        _saveData?.Save();
    }

    public override int GetCurrentEventWeek() => _curPiggyBank is { } piggy ? WeeksSince(piggy.StartDateUTC) : 0;

    // ---- what the player sees of it

    public override void UpdateEvent()
    {
        // Stands before the check for a bank, so that a payout still waiting is shown even when
        // the bank is gone.
        ShowPayout();
        if (_curPiggyBank is not { } piggy)
            return;
        // Only the views go here. The bank stays until OnEnd, which needs it to see that the run
        // is over.
        if (!IsRunning)
        {
            CloseViews();
            return;
        }
        _popupBtn.Alive()?.RefreshTime(piggy.ViewRemainTime);
        _popup?.RefreshTime(piggy.ViewRemainTime);
    }

    protected override void OnShowViews()
    {
        // Without a stage there is no amount to show, and a button that already exists is kept.
        if (_curPiggyBank is not { Stage: not null } piggy || _popupBtn.Exists())
            return;
        if (!Assets.Load<PiggyBankPopupBtnView>(piggy.Def.ButtonPath).Exists(out var template))
        {
            s_logger.Error(nameof(OnShowViews), $"경로가 유효하지 않습니다. 경로:{piggy.Def.ButtonPath}");
            return;
        }
        _popupBtn = Templates.Copy(template);
        _popupBtn.Init(new PiggyBankPopupBtnView.IngameButtonContext(ShowPopup));
        _popupBtn.SetActiveGuideHand(piggy.IsOnboarding); // until it was pressed
        RefreshButton();
        _popupBtn.RefreshTime(piggy.ViewRemainTime);
        TryMakePopup(piggy);
    }

    private bool TryMakePopup(PiggyBank piggy) =>
        _popup is not null
        || PopupManager.TryCreatePopup(new PiggyBankPopup.PopupContext { PiggyBank = piggy, OnTryBuy = OnTryBuy }, out _popup);

    private void RefreshButton()
    {
        if (_popupBtn.Exists() && _curPiggyBank is { Stage: { } stage } piggy)
            _popupBtn.Refresh(piggy.TotalAmount, stage.CurrencyGroup.GetStep(piggy.TotalAmount));
    }

    /// <summary>Each run has pages of its own.</summary>
    private void CloseViews()
    {
        _popupBtn.Alive()?.Release();
        _popupBtn = null;
        PopupManager.DestroyPopup(ref _popup);
    }

    public void ShowPopup()
    {
        // TryMakePopup comes last because it may create the popup; once it succeeds, _popup can be
        // used below.
        if (!IsRunning || _curPiggyBank is not { } piggy || !TryMakePopup(piggy))
            return;
        var isPtero = piggy.CurrencyType == ECurrencyType.PteroWing;
        ShopHelper.FetchQuillonHolds(isPtero ? EShopCategory.HE_PTERO_PIGGY_BANK : EShopCategory.HE_GOAT_PIGGY_BANK);
        // Payouts wait while the popup is open, so hiding it asks for them again.
        _popup!.Show(onHide: ShowPayout);
    }

    // ---- emptying it

    /// <param name="product">None: it is free.</param>
    public void OnTryBuy(IShopProduct? product)
    {
        // The free round must come without a product and every later one with a product; the other
        // two pairings are refused, as is a bank that is no longer running.
        if (_curPiggyBank is not { } piggy || !IsRunning || piggy.IsOnboarding != product is null)
            return;
        // Fixes the amount as it stands now, before paying out can change the stage.
        var claim = piggy.CreateClaim(product?.ProductId ?? 0);
        if (product is null)
        {
            PiggyBankPayout.PayFree(_saveData!, claim);
            // Set before OnEmptied, so that it is in place whenever the popup closes and
            // ShowPayout runs.
            _showsNextStage = true;
            OnEmptied();
            return;
        }
        _saveData!.Promise(claim);
        _saveData.Save(); // before any money goes: the game may be killed at any moment
        ShopManager.TryBuyByProduct(
            product,
            product.GetCostGroupData(0),
            EShopPurchaseLocation.Shop,
            isBought =>
            {
                if (isBought)
                    OnEmptied();
            }
        );
    }

    private void OnEmptied()
    {
        RefreshButton();
        _popup?.OnEmptied();
    }

    /// <summary>After the free one the player sees what the next would be.</summary>
    private void ShowPayout()
    {
        // Called on every update and when the popup hides, so returning here only puts the payout
        // off.
        if (!PiggyBankPayout.HasUnseen || _popup is { IsShowing: true })
            return;
        // Copied and cleared first, so the popup is reopened for one result only. ShowPopup checks
        // again whether the bank is running by then.
        var isOpenedAgain = _showsNextStage;
        _showsNextStage = false;
        RewardHelper.ReserveShowResultView(PiggyBankPayout.TakeUnseen(), RESULT_PRIORITY, isOpenedAgain ? ShowPopup : null);
    }
}
