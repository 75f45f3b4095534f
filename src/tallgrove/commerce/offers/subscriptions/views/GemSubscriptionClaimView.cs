/*
 * Shows one daily present, and holds the button that leads to the cards. Show stores the claim
 * callback and a press spends it. The callback may call Show for the next day, so the view closes
 * only if no new callback has been stored by then. The enter button takes its place on the screen
 * from a remote setting.
 */
namespace Tallgrove.Commerce;

/// <summary>The present of a monthly card for one day.</summary>
public sealed partial class GemSubscriptionClaimView : UIBase
{
    [Set]
    private List<LeafDecoAni> _leafDecoAnis = [];

    [Set]
    private List<CanvasGroup> _canvasGroups = [];

    [Set]
    private Curve _curveShowDirecting = new(new(0, 0), new(1, 1));

    [Set]
    private float _showDirectingDuration = 0.25f;

    /// <summary>
    /// This is also the state of the view: it counts as showing as long as a callback is set.
    /// </summary>
    private Action? _onClaim;

    public bool IsShowing => _onClaim is not null;

    /// <param name="onClaim">Once. It may show the next day's at once.</param>
    public void Show(SubscriptionRewardDef reward, Action onClaim)
    {
        _onClaim = onClaim;
        TMP_Amount.Text = reward.Buff is { } buff ? buff.RateText : $"x{reward.Amount}";
        IMG_Reward.Sprite = reward.Buff?.BuffType.GetPicture(isActivated: true) ?? reward.Currency?.Thumbnail;
        Object.SetActive(true);
        StopAllRoutines();
        StartRoutine(PageEntrance.Co_Appear(RTF_Top, _canvasGroups, _leafDecoAnis, _curveShowDirecting, _showDirectingDuration));
    }

    public override void OnButtonEvent(Button button)
    {
        Guard.TellOnce(ref _onClaim);
        if (!IsShowing)
            Object.SetActive(false);
    }
}

/// <summary>Leads to the monthly cards.</summary>
public sealed partial class GemSubscriptionEnterBtnView : IngameButtonBase<GemSubscriptionEnterBtnView.IngameButtonContext>
{
    private const int LEFT_TOP_MAIN_UI_VER = 2;

    public sealed class IngameButtonContext(Action onClickCallback) : IngameButtonContextBase(onClickCallback, null, null);

    /// <summary>
    /// Read once when the button is made, so alignment and row agree; a later change of the setting
    /// does not move it.
    /// </summary>
    private readonly bool _isAtTop = RemoteConfigCacher.GetInt(RemoteConfig.MAIN_UI_VER, 0) == LEFT_TOP_MAIN_UI_VER;

    public override EButtonAlignType ButtonAlignType => _isAtTop ? EButtonAlignType.LeftTop : EButtonAlignType.LeftBottom;
    public override int RowIndex => _isAtTop ? 1 : 2;
    public override int ColIndex => 1;
    public override int PriorityOnStacked => 0;
}
