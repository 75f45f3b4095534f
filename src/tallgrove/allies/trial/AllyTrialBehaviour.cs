/*
 * Puts a visiting trial ally into the field and draws the button that leads to it. Show has to
 * come first: it builds the model, sets the name and creates the handler of the repeating speech
 * bubble. That bubble falls silent while something is inside the trigger zone and during the
 * intro, in which a greeting takes its place. ShowIntro only queues the intro, so it may play
 * later than the call.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>The visitor in the field. It speaks, and once, when it comes, the camera goes to meet it.</summary>
public sealed class AllyTrialBehaviour : ZoneTriggerObject
{
    /// <summary>
    /// Both the life of the greeting and the wait of the film, so the two end together.
    /// </summary>
    private const float INTRO_WAIT_TIME = 1.5f;

    [Set]
    private SceneObject _uiPointTf = null!;

    [Set]
    private SceneObject _speechBubbleTf = null!;

    [Set]
    private SceneObject _nameTxtTf = null!;

    [Set]
    private SceneObject _aboveHeadTf = null!;

    [Set]
    private SceneObject? _exclamationMark = null;

    [Set]
    private int _smartBubbleGroupID = 0;

    /// <summary>
    /// Null before Show and after OnRelease; triggers that arrive then do nothing.
    /// </summary>
    private SmartSpeechBubbleHandler? _smartBubbleHandler;

    public int TrialId { get; private set; } = -1;
    public SceneObject UITransform => _uiPointTf;

    public void Show(AllyTrialDef def)
    {
        TrialId = def.ID;
        // Chapters may enlarge their allies; without a chapter definition the factor is 1. At 1.5
        // the model gets MODEL_SCALE_FACTOR times 1.5, and the node above its head 1.5, so that
        // both grow alike.
        var scale = StaticsChapterPlayerView.GetCurrentDef()?.AllyModelScaleFactor ?? 1;
        var model = AllyUnitGenerator.GenerateModel(def.AllyId, Object);
        model.Alive()?.ChangeScale(CharacterModel.MODEL_SCALE_FACTOR * scale, immediate: true);
        _aboveHeadTf.LocalScale = new Vector3(scale);
        LocaleHelper.Localize(_nameTxtTf.GetInChildren<Label>(includeInactive: true), StaticsAlly.GetDef(def.AllyId)?.NameLocale);
        _smartBubbleHandler = SpeechBubbleManager.CreateSmartHandler(_smartBubbleGroupID, _speechBubbleTf);
        _smartBubbleHandler?.Play();
    }

    public void ShowExclamationMark(bool isShown) => _exclamationMark.Alive()?.SetActive(isShown);

    public void ShowIntro()
    {
        Routine? intro = null;
        // The two lambdas share the local variable: the first starts the routine, the second
        // reports when it is over. If the visitor is gone or inactive when its turn comes, the
        // variable stays null, which counts as over, and the queue is not held up.
        GlobalScheduler.ScheduleLook(
            () =>
            {
                if (this.Exists() && IsActiveAndEnabled)
                    intro = StartRoutine(Co_ShowIntro());
            },
            () => intro is null or { IsOver: true },
            ESchedulePriority.Low
        );
    }

    private IEnumerator Co_ShowIntro()
    {
        var greeting = SpeechBubbleManager.CreateSimpleHandler(_speechBubbleTf);
        try
        {
            yield return FieldFilm.Co_Play(Object, Co_Greet(greeting));
        }
        finally
        {
            // Expired here and not in Co_Greet, so that the greeting's end does not hang on that
            // routine finishing.
            greeting?.Expire();
        }
        _smartBubbleHandler?.Play();
    }

    private IEnumerator Co_Greet(SimpleSpeechBubbleHandler? greeting)
    {
        // Both bubbles hang on _speechBubbleTf, so the repeating one has to stop before the
        // greeting plays; Co_ShowIntro starts it again.
        _smartBubbleHandler?.Stop();
        greeting?.Play(LocaleKey.ALLY_TIRAL_INTRO.Locale(), INTRO_WAIT_TIME);
        yield return CoroutineUtil.WaitForSeconds(INTRO_WAIT_TIME);
    }

    protected override void OnEnterTriggerProcess(Collider col) => _smartBubbleHandler?.Stop();

    protected override void OnExitTriggerProcess(Collider col) => _smartBubbleHandler?.Play();

    protected override void OnRelease()
    {
        _smartBubbleHandler?.Expire();
        _smartBubbleHandler = null;
    }
}

/// <summary>Over the visitor's head while the player stands there.</summary>
public sealed partial class AllyTrialGetView : FieldButtonView;

/// <summary>Leads to the visitor from wherever the player is.</summary>
public sealed partial class AllyTrialButtonView : IngameButtonBase<AllyTrialButtonView.IngameButtonContext>
{
    public sealed class IngameButtonContext(Action show, Action showImmediately, Action hideImmediately, Func<TimeSpan> getRemainTime)
        : IngameButtonContextBase(show, showImmediately, hideImmediately)
    {
        /// <summary>
        /// Asks the delegate at each read, so OnUpdate gets the current time and not that of the
        /// button's creation.
        /// </summary>
        public TimeSpan RemainTime => getRemainTime();
    }

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.LeftTop;
    public override int RowIndex => 4;
    public override int ColIndex => 1;
    public override int PriorityOnStacked => 0;

    /// <summary>
    /// The free label and the remaining time exclude each other; exactly one is switched on.
    /// </summary>
    public void SetEnableFreeTrial(bool isFree)
    {
        GO_FreeTrial.SetActive(isFree);
        GO_RemainTime.SetActive(!isFree);
    }

    protected override void OnUpdate()
    {
        if (Context is { } context)
            TMP_RemainTime.WriteTime(context.RemainTime);
    }
}
