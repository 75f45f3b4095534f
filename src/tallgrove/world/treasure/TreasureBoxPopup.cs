namespace Tallgrove.World;

/// <summary>
/// What is in a box: to take as it is, or more of it for a video. When all of today's have been opened it says when there are new ones.
/// </summary>
public sealed class TreasureBoxPopup
    : PopupBase<
        TreasureBoxPopup.PopupContext,
        TreasureBoxPopupView,
        PopupViewEmptyContext,
        TreasureBoxPopupView.EEvent,
        TreasureBoxPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        /// <summary>Whether it shall be more, for a video.</summary>
        public Action<bool>? OnClickClaim { get; set; }
        public Action? OnShowNoRewardPopup { get; set; }

        protected override void OnRelease() => (OnClickClaim, OnShowNoRewardPopup) = (null, null);
    }

    public sealed class PopupData : IPopupData
    {
        public EConditionType Condition { get; set; }
        public TreasureBoxDef? BoxDef { get; set; }
        public string ThumbnailPath { get; set; } = "";

        /// <summary>How many can still be opened today, and how many in all.</summary>
        public int RemainOpenCount { get; set; }
        public int OpenCount { get; set; }

        public bool IsLimited => Condition is EConditionType.BossKill or EConditionType.Field && OpenCount > 0;

        public void Clear() => (Condition, BoxDef, ThumbnailPath, RemainOpenCount, OpenCount) = (EConditionType.Unknown, null, "", 0, 0);
    }

    protected override string ViewPrefabPath => "TreasureBox/TreasureBoxPopupView";
    protected override string[] AutoPlayButtons => ["BTN_SkipRv", "BTN_PlayRv_SkipAllAds", "BTN_Exit"];

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        if (Data.BoxDef is not { } box)
            return false;
        if (Data is { IsLimited: true, RemainOpenCount: <= 0 })
        {
            Guard.TellAll(Context.OnShowNoRewardPopup);
            View.SetPopup_NoReward(Data);
            return true;
        }
        StaticsTreasureBoxReward.TryGetRewardList(box.BaseRewardGroupID, out var rewards);
        StaticsTreasureBoxReward.TryGetRewardList(box.ExRewardGroupID, out var more);
        View.SetPopup_Reward(Data, rewards, more);
        return true;
    }

    protected override void OnEvent(TreasureBoxPopupView.EEvent eventType, object? param)
    {
        if (eventType == TreasureBoxPopupView.EEvent.Pass_Closed)
        {
            TryRefresh();
            return;
        }
        if (eventType != TreasureBoxPopupView.EEvent.Click_Exit)
            Context.OnClickClaim?.Invoke(eventType == TreasureBoxPopupView.EEvent.Click_PlayRv);
        Hide();
    }
}
