/*
 * Plays the level-up scene for one ally. Refresh fills in the previous stats, entering the Show
 * clip starts a delayed roar, and the clip later calls ChangeStatView to put in the current stats.
 * The callbacks given to Init reach the outside: they change the model, animate it and report the
 * press to continue. Init has to come before Refresh, or the change of model is lost.
 */
using System.Collections;

namespace Tallgrove.Allies;

/// <summary>A friend has grown: the old level, a scratch over it, the new one.</summary>
public sealed partial class AllyLevelUpView : UIBase, IAnimateView<AllyLevelUpView.EAnimationType>
{
    public enum EAnimationType
    {
        Default = 0,
        Show = 1,
        Hide = 2,
        Idle = 3,
    }

    private const float ROAR_DELAY = 2;

    [Set]
    private StatView _statView = null!;

    private Action<IAllyInst>? _evtPressContinue;
    private Action<IAllyInst>? _evtChangeModel;
    private Action<PreviewAllyModel.EAnimationType>? _evtAnimateModel;
    private IAllyInst? _ally;
    private Routine? _coAnimate;
    private Routine? _coShow;

    public ClipPlayer? ViewAnimation => ANI_Animation;
    public OnboardingInfo Onboarding_TapToContinue => new(BTN_TapToContinue);
    /// <summary>
    /// Read from the canvas group: the cinematic counts as playing for as long as the group takes
    /// no input.
    /// </summary>
    public bool Onboarding_IsPlayLevelUpCinematic => !CVG_Group.Interactable;

    public void SwapCoroutine(IEnumerator? routine) => this.SwapCoroutine(ref _coAnimate, routine);

    public void Init(
        Action<IAllyInst>? evtPressContinue,
        Action<IAllyInst>? evtChangeModel,
        Action<PreviewAllyModel.EAnimationType>? evtAnimateModel
    ) => (_evtPressContinue, _evtChangeModel, _evtAnimateModel) = (evtPressContinue, evtChangeModel, evtAnimateModel);

    /// <summary>Shows what it was before.</summary>
    public void Refresh(IAllyInst ally)
    {
        _ally = ally;
        TMP_Level.Text = $"{LocaleKey.INGAME_LV.Locale()}{ally.Level}";
        TMP_AllyName.Text = ally.LocalizedName;
        // The ally is kept in _ally because ChangeStatView reads the new figures from it later.
        _statView.Set(ally.PrevAtkDmg, ally.PrevAddedAtkDmg);
        _evtChangeModel?.Invoke(ally);
    }

    void IAnimateView<EAnimationType>.OnEnterAnimate(EAnimationType clip)
    {
        // The roar has its own routine slot, so swapping the view's animation in _coAnimate does
        // not stop it.
        if (clip == EAnimationType.Show)
            this.SwapCoroutine(ref _coShow, Co_Roar());
    }

    private IEnumerator Co_Roar()
    {
        yield return CoroutineUtil.WaitForSeconds(ROAR_DELAY);
        _evtAnimateModel?.Invoke(PreviewAllyModel.EAnimationType.Roar);
    }

    public void Skip()
    {
        // The waiting roar goes first. Skipped after one second, it would otherwise still fire at
        // two and break into Idle.
        this.ReleaseCoroutine(ref _coShow);
        this.Animate(EAnimationType.Idle);
        _evtAnimateModel?.Invoke(PreviewAllyModel.EAnimationType.Idle);
    }

    // ---- called by its clip

    public void ChangeStatView()
    {
        if (_ally is not null)
            _statView.Set(_ally.AtkDmg, _ally.AddedAtkDmg);
    }

    public void PlayScratchingSFX() => AudioHelper.PlaySFX("Scratch", 0.5f);

    public override void OnButtonEvent(Button button)
    {
        // Whatever button is not the skip button counts as continue, but only once Refresh has set
        // an ally.
        if (button == BTN_Skip)
            Skip();
        else if (_ally is not null)
            _evtPressContinue?.Invoke(_ally);
    }
}
