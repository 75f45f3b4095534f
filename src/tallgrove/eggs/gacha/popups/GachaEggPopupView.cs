/*
 * Holds the two screens of the egg popup, the film and the result, and shows at most one of them
 * at a time. Clicks in either child view come back through the callbacks given in OnInit, become
 * an EEvent and go to the popup, which makes the decisions. In the other direction the popup calls
 * the Show and Set methods here, and HideAll puts everything back to the start before each
 * showing.
 */
namespace Tallgrove.Eggs;

/// <summary>While eggs open: a tap anywhere goes on.</summary>
public sealed partial class GachaEggDirectView : UIBase
{
    /// <summary>
    /// Both callbacks are null until Init; a tap before that does nothing.
    /// </summary>
    private Action? _onClickNext;
    private Action? _onClickSkip;

    public void Init(Action onClickNext, Action onClickSkip) => (_onClickNext, _onClickSkip) = (onClickNext, onClickSkip);

    public void ShowHint(bool isWaiting) => TMP_Hint.Object.SetActive(isWaiting);

    public void OnClickNext() => _onClickNext?.Invoke();

    public void OnClickSkip() => _onClickSkip?.Invoke();
}

/// <summary>Eggs open, friends come, and at the end all of them stand here.</summary>
public sealed partial class GachaEggPopupView : PopupViewBase<PopupViewEmptyContext, GachaEggPopupView.EEvent>
{
    /// <summary>
    /// The detail card event is the one sent with a parameter, the ally's ID.
    /// </summary>
    public enum EEvent
    {
        None = 0,
        Click_Next = 1,
        Click_SkipAll = 2,
        Click_BonusReward_Ads = 10,
        Click_BonusReward_Currency = 11,
        Click_BonusReward_Unlock = 12,
        Click_AllyDetailCard = 20,
    }

    /// <summary>
    /// Hashed once; the white screen's animator needs a trigger of exactly this name.
    /// </summary>
    private static readonly int ANIM_PLAY = Animator.Hash("play");

    [Set]
    private SceneObject _panelDirectRenderGO = null!;

    [Set]
    private Image _direcetBackground = null!;

    [Set]
    private Animator _whiteScreenAnim = null!;

    [Set]
    private GachaEggDirectView _directView = null!;

    [Set]
    private GachaEggResultView _resultView = null!;

    /// <summary>
    /// False while the result view is inactive, whatever state its cards are in.
    /// </summary>
    public bool IsFinishedResultDirect => _resultView.Object.ActiveSelf && _resultView.IsFinishedDirect;

    /// <summary>
    /// There is no transition of its own here.
    /// </summary>
    protected override ITransitionAnim? TransitionAnim => null;

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        _directView.Init(() => DoEvent(EEvent.Click_Next), () => DoEvent(EEvent.Click_SkipAll));
        _resultView.Init(
            () => DoEvent(EEvent.Click_Next),
            () => DoEvent(EEvent.Click_BonusReward_Ads),
            () => DoEvent(EEvent.Click_BonusReward_Currency),
            () => DoEvent(EEvent.Click_BonusReward_Unlock),
            allyID => DoEvent(EEvent.Click_AllyDetailCard, allyID)
        );
        HideAll();
    }

    /// <summary>
    /// The only place that switches the render panel off; ShowDirectUI and ShowResultUI leave it as
    /// it is, so the stage picture remains behind the cards.
    /// </summary>
    public void HideAll()
    {
        _panelDirectRenderGO.SetActive(false);
        SetDirectBGColor(Colour.Clear);
        _directView.Object.SetActive(false);
        _resultView.Object.SetActive(false);
    }

    public void SetDirectBGColor(Colour colour) => _direcetBackground.Colour = colour;

    public void ShowHint(bool isWaiting) => _directView.ShowHint(isWaiting);

    public void PlayWhiteScreen() => _whiteScreenAnim.SetTrigger(ANIM_PLAY);

    /// <summary>From here on the stage is filmed.</summary>
    public void ShowDirectImage() => _panelDirectRenderGO.SetActive(true);

    public void ShowDirectUI()
    {
        _directView.Object.SetActive(true);
        _resultView.Object.SetActive(false);
    }

    public void ShowResultUI(ResultViewInfo info)
    {
        _directView.Object.SetActive(false);
        // The view is made active before it is filled.
        _resultView.Object.SetActive(true);
        _resultView.SetView(info);
    }

    public void SkipResultDirect() => _resultView.SkipDirect();

    /// <summary>
    /// Updates the bonus part alone, for a watched video or an unlocked second card, without
    /// handing the drawn cards over again.
    /// </summary>
    public void SetBonusRewardInfo(ResultBonusRewardInfo info) => _resultView.SetBonusRewardInfo(info);
}
