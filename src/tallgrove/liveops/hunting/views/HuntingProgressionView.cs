/*
 * Shows one step of the track and turns it to taken when the gauge passes. The list hands a row
 * its data through Set, which writes the fixed parts and lets Refresh draw state and amount.
 * During a climb UpdateDirection gets the level and compares two states in the data: State says
 * what is true, ViewState what the row still shows. When they differ, PlayDirection brings
 * ViewState up to date and reports gems to be flown.
 */
using System.Numerics;

namespace Tallgrove.LiveOps;

/// <summary>One step of the track: on its way, ready, or taken.</summary>
public sealed partial class HuntingProgressionView : UIBase, IRecyclingScrollElementView<ProgressionViewData>
{
    private static readonly int NOTREACHED_ANI_HASH = Animator.Hash("Not Reached");
    private static readonly int CLAIMABLE_ANI_HASH = Animator.Hash("Claimable");
    private static readonly int CLAIM_ANI_HASH = Animator.Hash("Claim");
    private static readonly int CLAIMED_ANI_HASH = Animator.Hash("Claimed");

    [Set]
    private float _fillWidthMin = 28;

    [Set]
    private float _fillWidthMax = 358;

    [Set]
    private Animator _anim = null!;

    [Set]
    private RectTransform _rectTf = null!;

    [Set]
    private RewardView _rewardView = null!;

    [Set]
    private RewardView _claimRewardView = null!;

    /// <summary>
    /// Null until the first Set; Refresh and UpdateDirection do nothing before that.
    /// </summary>
    private ProgressionViewData? _data;

    public event Action? OnClickClaim;

    /// <summary>It has just been taken: what it pays in gems flies from here.</summary>
    public event Action<int, Vector3>? OnPlayClaimDirection;

    public float Height => _rectTf.Height;

    public void Init() { }

    public void Set(float yPos, ProgressionViewData data)
    {
        _data = data;
        _rectTf.AnchoredPosition = new Vector2(0, yPos);
        // Idx counts from 0, the player from 1.
        TMP_Number.Write($"{data.Idx + 1}");
        _rewardView.Set(data.Def.RewardInfo);
        _claimRewardView.Set(data.Def.RewardInfo);
        ShowAbility(data.Def);
        Refresh();
    }

    private void ShowAbility(HuntingProgressDef def)
    {
        var reward = RewardManager.GetRewardInfoData(ERewardType.Ability, (int)def.AbilityTypeEnum);
        // Name, value and icon go to the plain and the Claim fields alike, as the reward does in
        // Set, so both sets agree.
        TMP_AbilityType.Text = TMP_ClaimAbilityType.Text = (reward?.NameLocaleKey).Locale();
        TMP_AbilityValue.Text = TMP_ClaimAbilityValue.Text = $"+{def.RewardAbilityValue}%";
        if (RewardThumbnailView_Ability.GetThumbnail(def.AbilityTypeEnum) is { } icon)
            IMG_AbilityIcn.Sprite = IMG_ClaimAbilityIcn.Sprite = icon;
    }

    public void Refresh()
    {
        if (_data is not { } data)
            return;
        SetState(data.ViewState);
        var need = data.Def.NeedCurrencyAmount;
        TMP_Count.Write($"{data.MyCurrencyAmount.WithUnit()}/{need.WithUnit()}");
        // Any amount above 0 gets at least the smallest width. With 28 and 358, half of the need
        // gives 28 + 0.5 * 330 = 193, and more than the need stays at 358. A need of 0 is caught
        // before the division.
        IMG_Fill.Object.Rect!.Width =
            data.MyCurrencyAmount <= 0 || need <= 0
                ? 0
                : float.Lerp(_fillWidthMin, _fillWidthMax, MathF.Min((float)data.MyCurrencyAmount / need, 1));
    }

    private void SetState(ProgressionViewData.EState state)
    {
        if (state == ProgressionViewData.EState.Undefined)
            return;
        var isClaimed = state == ProgressionViewData.EState.Claimed;
        (IMG_BgFill.FillAmount, IMG_NumberFill.FillAmount) = isClaimed ? (0, 1) : (1, 0);
        _anim.Play(
            isClaimed ? CLAIMED_ANI_HASH
            : state == ProgressionViewData.EState.Claimable ? CLAIMABLE_ANI_HASH
            : NOTREACHED_ANI_HASH
        );
    }

    /// <summary>The gauge climbs past: the number fills, and the row turns round.</summary>
    /// <param name="level">In the list's own places.</param>
    public void UpdateDirection(float level)
    {
        if (_data is not { State: ProgressionViewData.EState.Claimed } data)
            return;
        var marker = IMG_NumberFill.Object.Rect!.Height;
        // The marker sits around the middle of the row, Height / 2 below its position. At position
        // -300, height 200 and marker 40 it reaches from -420 to -380, so a level of -410 gives
        // 0.25.
        var share = Math.Clamp((level - (_rectTf.AnchoredPosition.Y - Height / 2 - marker / 2)) / marker, 0, 1);
        // A lower level than before does not empty the number again.
        if (share > IMG_NumberFill.FillAmount)
            (IMG_BgFill.FillAmount, IMG_NumberFill.FillAmount) = (1 - share, share);
        if (share > 0 && data.ViewState == ProgressionViewData.EState.Claimable)
            PlayDirection(data);
    }

    private void PlayDirection(ProgressionViewData data)
    {
        // ViewState changes first, so the next level of the same climb does not start the turn or
        // the gems again.
        data.ViewState = ProgressionViewData.EState.Claimed;
        SetState(data.ViewState);
        // Has to follow SetState, which has just started the Claimed animation on the same
        // animator.
        _anim.Play(CLAIM_ANI_HASH);
        // Other presents than gems turn the row without anything flying.
        if (data.Def.RewardInfo is { Type: ERewardType.Currency, Param: (int)ECurrencyType.Gem, Value: var gems })
            OnPlayClaimDirection?.Invoke(gems, CVG_Bubble.Object.Position);
    }

    public override void OnButtonEvent(Button button) => Guard.TellAll(OnClickClaim);
}
