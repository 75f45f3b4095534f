using System.Collections;
using System.Numerics;

namespace Tallgrove.World;

/// <summary>Pays what a new level brings, and shows it. A video makes more of the currencies.</summary>
public sealed class LevelUpRewardManager : ManagerBase<LevelUpRewardManager>
{
    private const string FREE_DETAIL = "lvup";

    /// <summary>What is on the player's account already, though nobody has heard of it.</summary>
    private readonly OrderedDictionary<ECurrencyType, CurrencyChange> _untold = [];
    private LevelUpRewardPopup? _popup;
    private Routine? _coClaim;
    private bool _isVideoPlaying;
    private LevelUpView? _devView;

    /// <summary>Nothing is lost if the game ends before the player has seen it.</summary>
    public static void PayReward(int level) => Instance?.OnPayReward(level);

    /// <summary>Shows what was paid.</summary>
    /// <param name="done">When the player has taken everything; at once when there is nothing.</param>
    public static void ClaimReward(Action done)
    {
        if (Instance is { } manager)
            App.SwapCoroutine(ref manager._coClaim, manager.Co_Claim(done));
        else
            done();
    }

    /// <summary>The celebration is over, or has been cut short: the player has it all now, seen or not.</summary>
    public static void EndClaim() => Existing?.OnEndClaim();

    public static void DEV_ClaimReward(int level)
    {
        PayReward(level);
        ClaimReward(static () => { });
    }

    /// <summary>As after a level-up, though the level stays and no zone opens.</summary>
    public static void DEV_ShowLevelUpSequence(int level)
    {
        if (Instance is not { } manager)
            return;
        if (!manager._devView.Exists() && Assets.Load<LevelUpView>("LevelUp/LevelUpView").Exists(out var template))
            manager._devView = Templates.Copy(template);
        manager._devView.Alive()?.Show(level);
        App.SwapCoroutine(ref manager._coClaim, manager.DEV_Co_Claim(level));
    }

    private IEnumerator DEV_Co_Claim(int level)
    {
        yield return CoroutineUtil.WaitWhile(() => _devView is { IsDestroyed: false, Object.ActiveSelf: true });
        PayReward(level);
        yield return Co_Claim(static () => { });
    }

    protected override bool OnPreInit() => PopupManager.TryCreatePopup(new LevelUpRewardPopup.PopupContext(), out _popup);

    protected override void OnRelease()
    {
        App.ReleaseCoroutine(ref _coClaim);
        _isVideoPlaying = false;
        TellPlainly();
        PopupManager.DestroyPopup(ref _popup);
        _devView.Alive()?.Object.Destroy();
        _devView = null;
    }

    /// <summary>Friends make their entrance when the celebration is over.</summary>
    private void OnPayReward(int level)
    {
        foreach (var reward in StaticsLevelUpReward.GetRewards(level))
            if (reward.RewardType == ELevelUpReward.GameCurrency)
                Add((ECurrencyType)reward.RewardID, reward.Amount);
            else if (reward.RewardType == ELevelUpReward.Treasure)
                TreasureBoxManager.Promise(level);
            else if (reward.RewardType == ELevelUpReward.AllyCard)
                Introduce(reward);
        CurrencyManager.SaveImmdiately();
    }

    private static void Introduce(LevelUpRewardDef reward)
    {
        var friend = new ObtainAllyParams(
            reward.RewardID,
            reward.Amount,
            UseReserve: true,
            OnDone: null,
            EEarnLocationType.free,
            FREE_DETAIL,
            ShowDirecting: true,
            SendEarnCardAnalytics: false
        );
        GachaEggManager.TryObtainAlly(friend, receipt: null);
    }

    private void Add(ECurrencyType currency, int amount)
    {
        var change = CurrencyManager.GetSilently(currency, amount);
        if (_untold.TryGetValue(currency, out var earlier))
            change = change with { Previous = change.Previous - earlier.Delta };
        _untold[currency] = change;
    }

    private IEnumerator Co_Claim(Action done)
    {
        if (_untold.Count > 0 && _popup is { } popup)
        {
            popup.Data.Rewards = [.. _untold.Values.Select(static change => new CostInfo(change.Type, change.Delta))];
            popup.Data.Multiplier = DefineHelper.GetDefineInt(StaticDefine.LVUP_RW_MUT);
            (popup.Data.OnTake, popup.Data.OnPlayVideo) = (OnTake, PlayVideo);
            popup.Show();
            if (!RVNoAdsManager.IsSkipAllAds)
                AnalyticsHelper.Ad.ReachedDisplayPlacement(ERewardedPlacement.LevelUpRewardRV);
            while (popup.IsShowing)
                yield return null;
        }
        TellPlainly();
        _coClaim = null;
        done();
    }

    private void OnEndClaim()
    {
        App.ReleaseCoroutine(ref _coClaim);
        if (_popup is { IsShowing: true })
            _popup.Hide(skipAnim: true);
        TellPlainly();
        TreasureBoxManager.RegenTreasureBox(EConditionType.LevelUp, Vector3.Zero, UserManager.Level);
    }

    // ---- currencies

    private void OnTake()
    {
        TellPlainly();
        IntervalAdManager.TryTriggerAd(EInterstitialPlacement.LevelUpInterval, null);
    }

    /// <summary>A video may still make more of it.</summary>
    private void TellPlainly()
    {
        if (!_isVideoPlaying)
            Tell(1, EEarnLocationType.free, FREE_DETAIL, null);
    }

    /// <param name="onDone">Whether it was watched.</param>
    private void PlayVideo(Action<bool> onDone)
    {
        _isVideoPlaying = true;
        AdsHelper.RewardedVideo.Offer(
            ERewardedPlacement.LevelUpRewardRV,
            result =>
            {
                Tell(
                    DefineHelper.GetDefineInt(StaticDefine.LVUP_RW_MUT),
                    EEarnLocationType.ads,
                    $"{ERewardedPlacement.LevelUpRewardRV}",
                    result
                );
                End(isSeen: true);
            },
            () => End(isSeen: false)
        );

        void End(bool isSeen)
        {
            _isVideoPlaying = false;
            onDone(isSeen);
            if (_popup is not { IsShowing: true })
                TellPlainly();
        }
    }

    /// <summary>The first time is paid already. Whatever comes later finds nothing left to tell.</summary>
    private void Tell(int multiplier, EEarnLocationType location, string detail, AnalyticsHelper.Ad.Result? video)
    {
        if (_untold.Count == 0)
            return;
        var changes = _untold.Values.ToList();
        _untold.Clear();
        // all of it before anybody hears of it: a kill must not leave a part
        var gains = changes.ConvertAll(change => CurrencyManager.GetSilently(change.Type, change.Delta * (multiplier - 1)).Delta);
        CurrencyHUD.SetDefaultSpreadPoint();
        var receipt = AnalyticsHelper.RewardReceipt.ForSource($"{location}", detail, video?.OperationId, null);
        foreach (var (change, gain) in changes.Zip(gains))
        {
            var latest = change with { Balance = change.Balance + gain };
            CurrencyManager.Tell(latest, change.Delta * multiplier, receipt.ToGetSource(location, detail), isSaveImmediately: true);
            receipt.AddReward(ERewardType.Currency, (int)change.Type, change.Delta * multiplier);
        }
        receipt.SendEvent_RewardClaim();
        AnalyticsHelper.ResourcesMeaningful.SendEarnAnalytics(
            location,
            detail,
            changes.Select(change => new RewardInfo(ERewardType.Currency, (int)change.Type, change.Delta * multiplier))
        );
        video?.RecordRewards(receipt);
    }
}
