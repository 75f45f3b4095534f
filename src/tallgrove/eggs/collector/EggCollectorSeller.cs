/*
 * Runs the egg collector in the field: his model, his button, the view over his head and his short
 * speeches. RegisterCallbacks has to come before the first shown button, which takes the click
 * callback when it is made. The trigger events and SetBlockedGetView set two flags, and
 * RefreshGetView turns them into a shown or hidden view. Walking and speaking go through Play,
 * which lets one sequence run at a time. Clear ends the offer but keeps the callbacks; OnRelease
 * drops them too.
 */
using System.Collections;

namespace Tallgrove.Eggs;

/// <summary>Offers the egg collector: he walks in once, says what he has to say, and waits.</summary>
public sealed class EggCollectorSeller : ZoneTriggerObject
{
    private const string BUTTON_VIEW_PATH = "UI/EggCollectorButtonView";
    private const string GET_VIEW_PATH = "EggCollectorGetView";
    private const float INTRO_CHAT_WAIT_TIME = 1.5f;
    /// <summary>
    /// Seconds after which Co_Intro gives up waiting for the walk and puts him in his place.
    /// </summary>
    private const double LONGEST_WALK = 10;

    private static readonly int ANIM_MOVE_KEY = Animator.Hash("MoveSpeed");

    [Set]
    private SceneObject? _uiPointTf = null;

    [Set]
    private SceneObject? _introTf = null;

    [Set]
    private SceneObject? _originTf = null;

    [Set]
    private NavAgent? _agent = null;

    [Set]
    private Animator? _anim = null;

    private EggCollectorGetView? _getView;
    private EggCollectorButtonView? _buttonView;
    private Routine? _coShowSequence;
    private SimpleSpeechBubbleHandler? _speechBubbleHandler;
    private bool _isPlayerInside;
    private bool _isBlockedGetView;
    private Action? _onClickGetButton;
    private Func<bool>? _isNotStartOnboarding;

    /// <param name="isNotStartOnboarding">What he offers is still free.</param>
    public void RegisterCallbacks(Action onClickGetButton, Func<bool> isNotStartOnboarding) =>
        (_onClickGetButton, _isNotStartOnboarding) = (onClickGetButton, isNotStartOnboarding);

    protected override void OnRelease()
    {
        // The sequence ends first, so that it cannot speak again after Clear has expired the
        // speech handler.
        this.ReleaseCoroutine(ref _coShowSequence);
        Clear();
        _getView.Alive()?.Object.Destroy();
        (_getView, _onClickGetButton, _isNotStartOnboarding) = (null, null, null);
    }

    // ---- he and his buttons

    public void SetShowing(bool isShowModel, bool isShowButton)
    {
        Object.SetActive(isShowModel);
        if (isShowButton)
            ShowButton();
        else
            _buttonView.Alive()?.Hide();
        if (!isShowModel)
            Forget();
    }

    /// <summary>He has sold what he had.</summary>
    public void Clear()
    {
        Object.SetActive(false);
        Forget();
        _buttonView.Alive()?.Release();
        _buttonView = null;
    }

    private void Forget()
    {
        // Both flags go down before RefreshGetView, which therefore hides the view. With
        // _isPlayerInside still true it could show one for a seller who is gone.
        _speechBubbleHandler?.Expire();
        _speechBubbleHandler = null;
        (_isPlayerInside, _isBlockedGetView) = (false, false);
        RefreshGetView();
    }

    private void ShowButton()
    {
        // Chapter and callback are read only when the button is made. A later call shows the same
        // button until Clear drops it.
        if (!_buttonView.Exists())
        {
            var template = Assets.Load<EggCollectorButtonView>($"{BUTTON_VIEW_PATH}_{Chapter.CurrentChapter}");
            _buttonView = template.Exists() ? Templates.Copy(template) : null;
            var context = new EggCollectorButtonView.IngameButtonContext(
                _onClickGetButton,
                static () => EggCollectorPopup.ShowForced(skipAnim: true),
                static () => EggCollectorPopup.HideForced(skipAnim: true)
            );
            _buttonView.Alive()?.Init(context);
        }
        EggCollectorPopup.AddOnCallback(OnShowPopup, OnHidePopup);
        _buttonView.Alive()?.Show();
    }

    private void OnShowPopup(bool skipAnim)
    {
        // Changes with skipAnim set are not passed on to the button; its own context asks for the
        // popup in just that way.
        if (!skipAnim)
            _buttonView.Alive()?.NotifyShowPopupViewOnNormal();
    }

    private void OnHidePopup(bool skipAnim)
    {
        if (!skipAnim)
            _buttonView.Alive()?.NotifyHidePopupViewOnNormal();
    }

    /// <summary>
    /// Reaches only a button that exists already and is not remembered, so SetShowing has to make
    /// the button first.
    /// </summary>
    public void SetEnableFreeTrial(bool isEnabled) => _buttonView.Alive()?.SetEnableFreeTrial(isEnabled);

    public void SetBlockedGetView(bool isBlocked)
    {
        _isBlockedGetView = isBlocked;
        RefreshGetView();
    }

    protected override void OnEnterTriggerProcess(Collider col)
    {
        _isPlayerInside = true;
        RefreshGetView();
        EventCollector.AddEventCount(EGlobalEventType.EggCollector_Enter);
    }

    protected override void OnExitTriggerProcess(Collider col)
    {
        _isPlayerInside = false;
        RefreshGetView();
    }

    private void RefreshGetView()
    {
        // Unblocking while the player still stands there brings the view back without a new
        // trigger event, because _isPlayerInside is kept.
        if (!_isPlayerInside || _isBlockedGetView)
        {
            _getView.Alive()?.Hide();
            return;
        }
        if (!_getView.Exists())
            _getView = Overlay.Make<EggCollectorGetView>(GET_VIEW_PATH);
        // Asked at each refresh that shows the view. With no delegate registered the comparison
        // fails and the label is GET.
        var label = _isNotStartOnboarding?.Invoke() == true ? LocaleKey.FREE_TRIAL : LocaleKey.GET;
        _getView.Alive()?.Show(_uiPointTf.Alive() ?? Object, label.Locale(), OnClickGetButton);
    }

    private void OnClickGetButton()
    {
        // The flags stay as they are, so the next refresh can show the view again. Stop leaves the
        // handler in its field for the next speech, whereas Forget drops it.
        _getView.Alive()?.Hide();
        Guard.TellAll(_onClickGetButton);
        _speechBubbleHandler?.Stop();
    }

    // ---- what he does and says; each tells when it is over, however it ends

    public void ShowIntro(Action? done) => Play(Co_Intro(), done);

    public void ShowStart(Action? done) => Play(Co_Say(LocaleKey.EGG_COLLECTOR_FREE_START), done);

    public void ShowFinish(Action? done) => Play(Co_Say(LocaleKey.EGG_COLLECTOR_FREE_FINISH), done);

    public void ShowPurchaseSequence(Action? done) => Play(Co_Say(LocaleKey.EGG_COLLECTOR_PURCHASE), done);

    /// <summary>
    /// If a sequence still runs, or a parent keeps the object inactive, the new one is skipped and
    /// its done is told at once, so that no caller waits in vain. He is switched on first, or a
    /// hidden seller would fail the second test.
    /// </summary>
    private void Play(IEnumerator sequence, Action? done)
    {
        Object.SetActive(true);
        if (_coShowSequence is { IsOver: false } || !Object.ActiveInHierarchy)
            Guard.TellAll(done);
        else
            _coShowSequence = this.Invoke(sequence, done);
    }

    private IEnumerator Co_Intro()
    {
        if (_agent.Exists() && _introTf.Exists() && _originTf.Exists())
        {
            _agent.Warp(_introTf.Position);
            yield return null;
            _anim.Alive()?.SetFloat(ANIM_MOVE_KEY, 1);
            _agent.SetDestination(_originTf.Position);
            // Over when no path is being worked out and the agent has none left or is destroyed.
            // Without the pending test, the moment after SetDestination could pass for an arrival.
            yield return CoroutineUtil.WaitForSecondsOrUntil(
                LONGEST_WALK,
                () => _agent is not { IsDestroyed: false, HasPath: true } and not { IsPathPending: true }
            );
            _agent.Warp(_originTf.Position); // also when something stood in his way
            _anim.Alive()?.SetFloat(ANIM_MOVE_KEY, 0);
        }
        yield return Co_Say(LocaleKey.EGG_COLLECTOR_INTRO);
    }

    private IEnumerator Co_Say(string key)
    {
        if (CamContainer.GetMainCamera().Exists(out var camera))
            Object.LookAt_OnlyYAxis(camera.Object);
        _speechBubbleHandler ??= SpeechBubbleManager.CreateSimpleHandler(_uiPointTf.Alive() ?? Object);
        // Bubble and wait share the same 1.5 seconds, so done follows when the speaking time is
        // over.
        _speechBubbleHandler?.Play(key.Locale(), INTRO_CHAT_WAIT_TIME);
        yield return CoroutineUtil.WaitForSeconds(INTRO_CHAT_WAIT_TIME);
    }
}

/// <summary>Floats over the seller while the player stands before him.</summary>
public sealed partial class EggCollectorGetView : FieldButtonView;
