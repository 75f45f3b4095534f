/*
 * Shows the button, the progress page and the last page of a hunt and keeps them in step with its
 * data. OnShowViews puts up the button, which opens the page through ShowPopup. Claims change the
 * hunt first and the views after it. UpdateEvent refreshes times and ranking while the hunt runs
 * and closes the views once it is over. The last page is shown by the coroutine that ends the
 * hunt.
 */
using System.Collections;

namespace Tallgrove.LiveOps;

/// <summary>What the player sees of a hunt outside the field.</summary>
public sealed partial class HuntingEvent
{
    private const string SHOP_ENTRY = "HuntingEvent";

    /// <summary>
    /// One entry for each step, shared with the page. Entries are updated in place, so the page
    /// needs a Refresh and no new list.
    /// </summary>
    private readonly List<ProgressionViewData> _viewDatas = [];
    private IngameHuntingButtonView? _buttonView;
    private HuntingPopup? _huntingPopup;
    private HuntingEndPopup? _huntingEndPopup;
    private double _nextRankingAt;

    protected override void OnShowViews()
    {
        if (!IsRunning)
            return;
        ShowButton();
        ShowOffers();
    }

    private void ShowButton()
    {
        // An existing button is kept, so repeated calls make no second one. If the template can't
        // be loaded nothing is set, and a later call tries again.
        if (
            _buttonView.Exists()
            || _inst is not { } inst
            || !Assets.Load<IngameHuntingButtonView>(inst.GetPath(ELiveOpsResourceKey.Hunting_Button_Main)).Exists(out var template)
        )
            return;
        _buttonView = Templates.Copy(template);
        _buttonView.Init(new IngameHuntingButtonView.IngameButtonContext(ShowPopup));
        _buttonView.RefreshTime(inst.RemainTime);
        RefreshButton();
        // The dot also lights up until the page has been opened once, even with nothing to claim.
        RefreshRedDot(inst, isNew: !inst.Saved.IsFirstPopupShown);
    }

    private void RefreshButton()
    {
        if (_inst is { } inst)
            _buttonView.Alive()?.Refresh(inst.CurrRank, inst.CalProgress());
    }

    /// <summary>
    /// Claimed up to step 2 with enough for step 4, the dot is on; once both are 4 it goes out.
    /// </summary>
    private void RefreshRedDot(HuntingEventInst inst, bool isNew = false) =>
        _buttonView.Alive()?.SetActiveRedDot(isNew || inst.ClaimIndex < inst.ClaimableIndex);

    private void RefreshRanking()
    {
        _inst?.CalcRanking();
        RefreshButton();
    }

    // ---- the page

    public void ShowPopup()
    {
        // CreatePopupMain must come last: it needs the instance, and only its success makes the
        // use of _huntingPopup below valid.
        if (!IsRunning || _inst is not { } inst || !CreatePopupMain(inst))
            return;
        // Amounts and ranking are brought up to date before the page is shown, because it may have
        // been built long before.
        RefreshViewDatas(inst);
        inst.CalcRanking();
        _huntingPopup!.Show(onHide: RefreshRanking);
        if (inst.Saved.IsFirstPopupShown)
            return;
        inst.Saved.IsFirstPopupShown = true;
        _saveData!.ReserveSave();
        // The flag is set by now, so the dot stays only if a step waits to be claimed.
        RefreshRedDot(inst);
    }

    private bool CreatePopupMain(HuntingEventInst inst)
    {
        // The page is built once for a hunt and reused until CloseViews destroys it.
        if (_huntingPopup is not null)
            return true;
        if (inst.Def.ProgressGroup is not { Count: > 0 } steps)
        {
            s_logger.Error(nameof(CreatePopupMain), "progressGroup이 없습니다.");
            return false;
        }
        // Entries of a former hunt may still be in the list.
        _viewDatas.Clear();
        for (var i = 0; i < steps.Count; i++)
            _viewDatas.Add(new ProgressionViewData(i, steps[i]!));
        return PopupManager.TryCreatePopup(
            new HuntingPopup.PopupContext
            {
                Inst = inst,
                ProgressionList = _viewDatas,
                OnClickClaimAll = ClaimAll,
                OnClickShopBtn = () => ShopManager.ShowShop(RefreshPopupView, inst.Def.EventShopProductCategoryEnum, SHOP_ENTRY),
            },
            out _huntingPopup
        );
    }

    private void RefreshViewDatas(HuntingEventInst inst)
    {
        foreach (var data in _viewDatas)
            data.Update(inst.CurrenyAmount, inst.ClaimIndex);
    }

    private void RefreshPopupView()
    {
        if (_inst is not { } inst)
            return;
        RefreshViewDatas(inst);
        _huntingPopup?.Refresh();
    }

    private void ClaimAll()
    {
        if (_inst is not { } inst)
            return;
        // The steps are paid and saved here, before the animation. If the page is closed midway,
        // only the showing of the rewards is at stake.
        var rewards = inst.UpdateClaimIndex(inst.ClaimableIndex);
        RefreshViewDatas(inst);
        _huntingPopup?.PlayClaimAll(() =>
        {
            if (rewards.Count > 0)
                RewardHelper.ReserveShowResultView(rewards, RESULT_PRIORITY, null);
        });
        RefreshButton();
        RefreshRedDot(inst);
        CombatStatToastViewManager.TryShow(EPlayerScreenState.LiveOps);
    }

    // ---- as time goes by

    public override void UpdateEvent()
    {
        if (_inst is not { } inst)
            return;
        if (inst.IsEndReady)
        {
            ReleaseBehaviour();
            // While the end coroutine runs the views are left alone, since CloseViews would
            // destroy the last page under the player's eyes. CanEndEvent uses the same test.
            if (_coEnd is not { IsOver: false })
                CloseViews();
            return;
        }
        // Starts at 0, so the first update calculates the ranking at once. After that the hunt's
        // own interval applies.
        if (Time.Now >= _nextRankingAt)
        {
            _nextRankingAt = Time.Now + inst.Def.RankingRefreshInterval;
            RefreshRanking();
        }
        _buttonView.Alive()?.RefreshTime(inst.RemainTime);
        // Buying stops at LastPurchaseUTC, which is asked apart from the end of the hunt.
        if (DateTimeHelper.UtcNow >= inst.LastPurchaseUTC)
            _huntingPopup?.HidePlusButton();
        UpdateOffers(inst);
    }

    private void CloseViews()
    {
        _buttonView.Alive()?.Release();
        _buttonView = null;
        PopupManager.DestroyPopup(ref _huntingPopup);
        PopupManager.DestroyPopup(ref _huntingEndPopup);
        CloseOffers();
    }

    private IEnumerator Co_ShowLastPage(HuntingEventInst inst)
    {
        // Without the page the coroutine just ends, and Co_End goes on to pay the player.
        if (!PopupManager.TryCreatePopup(new HuntingEndPopup.PopupContext { Inst = inst }, out _huntingEndPopup))
            yield break;
        var isOver = false;
        _huntingEndPopup.Show(onHide: () => isOver = true);
        // Waits for the player to close the page, but also stops if the page was destroyed from
        // elsewhere. Otherwise the hunt would never be finished.
        while (!isOver && _huntingEndPopup is not null)
            yield return null;
        if (_huntingEndPopup is not { } popup)
            yield break;
        // Set before control returns to Co_End, so the rewards that Finish pays next find the
        // display ready at the page's position.
        CurrencyHUD.EnableUseAbsorbFx(true);
        CurrencyHUD.SetSpreadPoint(popup.HudSpreadPos);
    }

    public override IEnumerable<IEventShopProductInfo>? GetShopProductInfos() =>
        IsRunning ? [new HuntingEventShopProductInfo(_inst!, _saveData!)] : null;
}
