namespace Tallgrove.Allies;

/// <summary>The trial popup as a whole, or as the last step before its friend is bought.</summary>
public enum EAllyTrialPopupIntent
{
    Default = 0,
    DirectPurchase = 1,
}

/// <summary>
/// Mythic friends on a visit. Other features invite them; each may be played for a while, first for free and later for a
/// video, until its invitation is over.
/// </summary>
public sealed class AllyTrialManager : ManagerBase<AllyTrialManager>
{
    private readonly List<AllyTrialInst> _reservations = [];
    private readonly List<AllyTrialInst> _visits = [];
    private AllyTrialSaveData _saveData = null!;
    private AllyTrialViewController _viewController = null!;
    private FrameCaller? _driver;
    private Action? _pendingTrialStartedCallback;
    private Action? _pendingHidePopupCallback;
    private Action<bool>? _pendingPurchaseResultCallback;

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
        {
            Logger.Error(nameof(OnPreInit), "AllyTrialSaveData를 불러올 수 없습니다.");
            return false;
        }
        _viewController = new AllyTrialViewController(this);
        EventCollector.RegistListener(EGlobalEventType.EggHatcher_Enter, OnEnterHatcher);
        AllyTagManager.EvtTagEnd += _viewController.Refresh;
        return true;
    }

    protected override void OnRelease()
    {
        EventCollector.UnregistListener(EGlobalEventType.EggHatcher_Enter, OnEnterHatcher);
        AllyTagManager.EvtTagEnd -= _viewController.Refresh;
        _driver.Alive()?.Object.Destroy();
        _viewController.Release();
    }

    // ---- who comes and goes

    /// <summary>
    /// Asked for again while it waits or is here, it changes nothing. It comes with the next <see cref="TryActiveTrial"/>.
    /// </summary>
    public static void ReserveTrial(AllyTrialHandler handler)
    {
        if (
            Instance is { } manager
            && handler.IsValid
            && StaticsAllyTrial.Get(handler.Id) is { } def
            && !manager._reservations.Concat(manager._visits).Any(trial => trial.Id == handler.Id)
        )
            manager._reservations.Add(new AllyTrialInst(def, handler));
    }

    private void OnEnterHatcher(IEventInfo info)
    {
        foreach (var trial in _reservations)
            trial.IsReady |= trial.IsValid;
    }

    /// <summary>Also brings those back to the field who stood there before it was left.</summary>
    public static void TryActiveTrial()
    {
        if (Instance is not { } manager)
            return;
        foreach (var trial in manager._reservations.FindAll(static trial => trial.IsReady || !trial.IsValid))
        {
            manager._reservations.Remove(trial);
            if (trial.IsValid)
                manager.Welcome(trial);
        }
        foreach (var visit in manager._visits)
            if (visit.Handler.CanShowWorld())
                manager._viewController.CreateBehaviour(visit.Def);
        manager._viewController.Refresh();
    }

    private void Welcome(AllyTrialInst trial)
    {
        _visits.Add(trial);
        _driver = _driver.Alive() ?? FrameCaller.Create(nameof(AllyTrialManager), Update);
        if (trial.Handler.CanShowWorld())
            _viewController.CreateBehaviour(trial.Def);
        _viewController.CreateButtonView(trial.Def);
        if (_saveData.HasPlayedCinematic(trial.Id) || !_viewController.TryShowIntro(trial.Id))
            return;
        _saveData.PlayCinematic(trial.Id);
        _saveData.ReserveSave();
    }

    private void Update()
    {
        for (var i = _visits.Count - 1; i >= 0; i--)
            if (!_visits[i].IsValid)
                Dismiss(_visits[i]);
        _viewController.Update();
    }

    private void Dismiss(AllyTrialInst visit)
    {
        _visits.Remove(visit);
        if (_viewController.Remove(visit.Id))
            _pendingPurchaseResultCallback = null;
    }

    /// <summary>The chapter goes, and whoever stands in it.</summary>
    public static void ReleaseBehaviour() => Existing?._viewController.ReleaseBehaviour();

    // ---- popups that other features ask for

    /// <param name="suppressControlPanel">The button on the main screen does not take part.</param>
    /// <param name="immediately">The player comes from a neighbour's offer.</param>
    public static void ShowAllyTrialPopup(int trialId, Action? onTrialStarted, bool suppressControlPanel, bool immediately = false)
    {
        if (Instance is not { } manager || manager.Find(trialId) is null)
            return;
        manager._pendingTrialStartedCallback = onTrialStarted;
        manager._viewController.ShowPopup(trialId, EAllyTrialPopupIntent.Default, suppressControlPanel, immediately);
    }

    public static void ShowAllyProductPopup(int trialId, Action<bool>? onPurchaseResult, Action? onHidePopup, bool suppressControlPanel)
    {
        if (Instance is not { } manager || manager.GetProductId(trialId) <= 0)
            return;
        (manager._pendingPurchaseResultCallback, manager._pendingHidePopupCallback) = (onPurchaseResult, onHidePopup);
        manager._viewController.ShowPopup(trialId, EAllyTrialPopupIntent.DirectPurchase, suppressControlPanel);
    }

    // ---- asked and told by the views

    /// <summary>Its button asks in every frame, so this makes no lambda.</summary>
    internal AllyTrialInst? Find(int trialId)
    {
        foreach (var visit in _visits)
            if (visit.Id == trialId && visit.IsValid)
                return visit;
        return null;
    }

    internal bool HasCompletedFreeTrial(int trialId) => _saveData.HasCompletedFreeTrial(trialId);

    internal TimeSpan GetRemainTime(int trialId) => Find(trialId)?.Handler.GetRemainTime() ?? TimeSpan.Zero;

    internal int GetProductId(int trialId) => Find(trialId)?.Handler.GetProductId() ?? 0;

    internal void StartAllyTrial(int trialId)
    {
        if (Find(trialId) is not { } visit)
            return;
        if (AllyTagManager.IsPlayTagTime)
            ShowToast(LocaleKey.FREE_TRIAL_OTHER_COMPANION_ACTIVE);
        else if (!HasCompletedFreeTrial(trialId))
            ApplyTrial(visit.Def);
        else if (visit.Def.IsRVEnabled)
            AdsHelper.RewardedVideo.Offer(
                ERewardedPlacement.MythicDragonTrialRV,
                result =>
                {
                    if (ApplyTrial(visit.Def))
                        result.RecordBenefit("Buff", null, (long)visit.Def.TrialDuration);
                },
                waits: true
            );
    }

    private bool ApplyTrial(AllyTrialDef def)
    {
        if (!AllyTagManager.TryTagExternalPlayer(def.AllyId, def.TrialDuration))
        {
            ShowToast(LocaleKey.FREE_TRIAL_OTHER_COMPANION_ACTIVE);
            return false;
        }
        _saveData.CompleteFreeTrial(def.ID);
        _saveData.ReserveSave();
        _viewController.Refresh();
        Guard.TellOnce(ref _pendingTrialStartedCallback);
        return true;
    }

    internal void ShowShopPopup(int trialId)
    {
        if (Find(trialId) is not null)
            ShopManager.ShowShop(null, GetProductId(trialId), "AllyTrial");
    }

    /// <summary>However the popup went. A trial may begin only now, after its video.</summary>
    internal void OnPopupHidden() => Guard.TellOnce(ref _pendingHidePopupCallback);

    /// <summary>Empty where nobody sells the friend.</summary>
    internal string GetProductPriceText(int trialId) => ShopManager.GetProduct(GetProductId(trialId))?.LocalPrice ?? "";

    internal void TryDirectBuyAllyProduct(int trialId)
    {
        ShopManager.TryBuyById(
            GetProductId(trialId),
            isBought =>
            {
                if (isBought)
                {
                    _pendingHidePopupCallback = null;
                    _viewController.HidePopup();
                }
                else
                    ShowToast(LocaleKey.TOAST_PURCHASE_FAIL);
                var callback = _pendingPurchaseResultCallback;
                _pendingPurchaseResultCallback = null;
                Guard.TellAll(callback, isBought);
            }
        );
    }

    private static void ShowToast(string key) => IngameToastMessage.Show(key.Locale());
}
