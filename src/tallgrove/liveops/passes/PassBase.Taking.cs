namespace Tallgrove.LiveOps;

/// <summary>What the player takes and buys.</summary>
public abstract partial class PassBase
{
    /// <param name="stepNum">From 0.</param>
    public bool HasPurchased(int stepNum) => SaveData?.IsPurchased(stepNum) ?? false;

    /// <summary>Opens the second row of a step, for who has paid for it.</summary>
    /// <param name="itemId">From 1, as products name it.</param>
    public void EarnProduct(int itemId)
    {
        if (Steps.ElementAtOrDefault(itemId - 1) is { } step)
            step.Purchased = true;
        else
            Log.Error($"{itemId - 1} index의 데이터가 없습니다");
        SaveData?.SetPurchased(itemId - 1);
        SaveData?.ReserveSave();
        MainThreadDispatcher.Enqueue(TellChanged); // the goods come first
    }

    /// <summary>Pays all that can be taken of a step. Whenever the game is killed, it is paid once.</summary>
    internal List<RewardInfo> OnReceiveRewards(StepItemsData step)
    {
        var items = step.DueItems(CurrentStage).ToList();
        if (items.Count == 0 || SaveData is not { } saveData)
            return [];
        var batch = new AnalyticsHelper.PassClaimBatch(AnalyticsHelper.Ids.New(), ReportedName, AnalyticsRunId);
        var (free, paid) = (items.FindAll(static item => !item.IsPaid), items.FindAll(static item => item.IsPaid));
        var receipts = (Free: batch.BeginGroup(free.ConvertAll(ToSource)), Paid: batch.BeginGroup(paid.ConvertAll(ToSource)));
        SaveDataManager.SaveTogether(() =>
        {
            foreach (var item in items)
            {
                item.ItemState = ERewardItemState.Received;
                saveData.AddReceivedReward(item.Def.ID);
            }
            saveData.ReserveSave();
            Pay(free, GetAnalyticsFreeDetail(), receipts.Free);
            Pay(paid, GetAnalyticsPaidDetail(), receipts.Paid);
        });
        receipts.Free.SendEvent_RewardClaim();
        receipts.Paid.SendEvent_RewardClaim();
        batch.SendEvent_PassClaim();
        Guard.TellAll(Changed);
        return RewardResultView.SortRewardList(RewardResultView.GetGroupedRewards(items.Select(static item => item.Reward)));
    }

    private static void Pay(IEnumerable<ItemData> items, string detail, AnalyticsHelper.RewardReceipt receipt)
    {
        var rewards = RewardResultView.GetGroupedRewards(items.Select(static item => item.Reward));
        AnalyticsHelper.ResourcesMeaningful.SendEarnAnalytics(EEarnLocationType.pass, detail, rewards);
        RewardManager.Apply(rewards, EEarnLocationType.pass, detail, receipt, showAllyPopup: false);
    }

    private string ReportedName =>
        PassType is EPassType.Battle or EPassType.Evolution or EPassType.Amber or EPassType.Awakening ? $"{PassType}" : "FieldEgg";

    private static AnalyticsHelper.PassClaimBatch.Source ToSource(ItemData item)
    {
        RewardManager.GetFinal(item.Reward, out var type, out var param, out var amount);
        return new(item.Def.ID, item.Def.Step, item.Stage, item.IsPaid ? "Paid" : "Free", type, param, amount);
    }

    // ---- buying

    /// <summary>None: nobody sells the second row of that step.</summary>
    internal static IShopProduct? ResolvePassProduct(StepItemsData step) =>
        step.ProductId > 0 ? ShopManager.GetProduct(step.ProductId) : null;

    /// <param name="price">"-" while the store does not know it.</param>
    internal static bool TryGetPrice(IShopProduct product, out string price)
    {
        price = "-";
        return product.GetCostGroupData(0)?.IapProduct is { } store
            && PurchaseHelper.TryGetLocalPrice(store.ProductCategoryEnum, store.ProductNameEnum, out price);
    }

    /// <param name="done">Once: whether the second row is open now.</param>
    internal static void OnTryBuyProduct(StepItemsData step, Action<bool> done)
    {
        if (!step.Purchased && ResolvePassProduct(step) is { } product)
            ShopManager.TryBuyByProduct(product, product.GetCostGroupData(0), EShopPurchaseLocation.Pass, done);
        else
            done(step.Purchased);
    }

    /// <summary>What the way to the next present costs in gems. None: it is not for sale.</summary>
    public virtual int? CalculateSkipButtonCost() => null;

    /// <returns>The player has bought it.</returns>
    public virtual bool OnPassSkipButtonClick() => false;

    // ---- its page

    private PassPopup? _popup;

    /// <summary>The page while it shows.</summary>
    public PassView? ShownView => _popup is { IsShowing: true } ? _popup.ShownView : null;
    public bool IsViewShowing => _popup is { IsShowing: true };

    /// <summary>Fill what only this pass has.</summary>
    public virtual void OnBeforeShowPassView(PassView view) { }

    public virtual void OnAfterShowPassView(PassView view) { }

    /// <param name="onShow">Also when there is nothing to show.</param>
    public void ShowPassPopupView(bool skipAnimation, Action? onShow, Action? onHide)
    {
        if (_popup is null && !PopupManager.TryCreatePopup(new PassPopup.PopupContext { Pass = this }, out _popup))
        {
            onShow?.Invoke();
            onHide?.Invoke();
            return;
        }
        _popup.Show(skipAnimation, onShow, onHide);
    }

    /// <summary>At once: the pass may go right afterwards.</summary>
    public void HidePassPopupPopup()
    {
        if (_popup is { IsShowing: true })
            _popup.Hide(skipAnim: true);
    }
}
