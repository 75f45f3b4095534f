using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>Leads a new player, step by step. One step plays at a time, and whatever he does instead, he gets on.</summary>
public sealed partial class RenewOnboardingManager : ManagerBase<RenewOnboardingManager>
{
    private const string VIEW_PATH = "OnboardingView";
    private const int TUTORIAL_END_LEVEL = 2;
    private const int FIRST_QUEST = 1008;

    /// <summary>They end with the second level, however far the player has come.</summary>
    private static readonly int[] s_tutorial = [1000, 1001, 1002, 1003, 1004, 1005, 1006];

    private readonly OrderedDictionary<int, OnboardingInst> _insts = [];
    private OnboardingSaveData _saveData = null!;
    private OnboardingView? _view;
    private OnboardingTool? _tool;
    private Routine? _coResume;
    private FocusConfirmPopup? _focusConfirmPopup;

    // ---- what is shown

    public static OnboardingView? View => IsInited ? Instance!._view.Alive() : null;
    public static OnboardingBlind? Blind => View.Alive()?.Blind;
    public static OnboardingRayBlocker? RayBlocker => View.Alive()?.RayBlocker;
    public static OnboardingGuideHands? GuideHands => View.Alive()?.GuideHands;
    public static OnboardingMessage? Message => View.Alive()?.Message;

    /// <summary>The player can press nothing but what he is shown.</summary>
    public static bool HasUiGuide => View.Exists(out var view) && (view.RayBlocker.IsBlock || view.Blind.IsVisible);
    public static bool IsArrowPlaying =>
        View.Exists(out var view) && view.Arrow.IsPlaying || IsInited && Instance!._focusArrow.Exists(out var arrow) && arrow.IsPlaying;

    /// <summary>The arrow that leads the player lies beneath that part of the screen.</summary>
    public static bool IsArrowUnder(in Rect area) => View.Exists(out var view) && view.Arrow.IsUnder(area);

    public static bool IsGoalUnder(in Rect area) => View.Exists(out var view) && view.Arrow.IsGoalUnder(area);

    public static void SetMSGVisibility(bool isVisible) => Message.Alive()?.SetVisibility(isVisible);

    public static void SetWolrdVisibility(bool isVisible) => View.Alive()?.SetActiveWorld(isVisible);

    public static void ChangeScaleAndFromDistanceByLevel(int level) => View.Alive()?.Arrow.ChangeScaleAndFromDistanceByLevel(level);

    // ---- steps

    /// <summary>
    /// A lesson without a step of its own: a hand on a button, and nothing else answers. Over when it is pressed, or can't be any more.
    /// </summary>
    public static IEnumerator Co_LetPress(RectTransform button, Vector2 handOffset, float handEulerZ, Action onClick)
    {
        if (!Blind.Exists(out var blind) || !GuideHands.Exists(out var hands))
            yield break;
        var isPressed = false;
        hands.ShowHand(EGuideHandType.Normal, button, handOffset, handEulerZ);
        yield return blind.Co_Ask(
            button,
            () =>
            {
                isPressed = true;
                hands.HideHand();
                onClick();
            }
        );
        if (!isPressed && (!blind.Target.Exists(out var other) || other == button))
            hands.HideHand(); // else it is the next one's
    }

    /// <summary>One that does not exist, or not yet, keeps nobody waiting.</summary>
    public static bool IsComplete(int id) =>
        IsInited && (Instance!._saveData.ContainsCompleteStepID(id) || Find(id) is not { IsCompleted: false });

    public static bool IsPlaying(int id) => Find(id) is { IsPlay: true };

    /// <summary>The player is being led through a step.</summary>
    public static bool IsGuiding => IsInited && Find(Instance!._saveData.PlayStepID) is { IsGuiding: true };

    public static bool CheckCondition(int stepID) => Find(stepID) is { } inst && inst.CheckCondition();

    public static void RegistTask(IOnboardingTask? task)
    {
        if (!IsInited || !task.Exists())
            return;
        if (Find(task.StepID) is { IsCompleted: false } inst)
            inst.RegistTask(task);
        else
            task.SetEnabled(false);
    }

    public static void RegistTask(OnboardingRunTimeTask task, OnboardingTaskData data)
    {
        task.SetTaskData(data);
        RegistTask(task);
    }

    /// <summary>Begins a step, unless the player is being led through another.</summary>
    public static bool TryPlay(int stepID)
    {
        if (
            Find(stepID) is not { IsCompleted: false } inst
            || Find(Instance!._saveData.PlayStepID) is { IsGuiding: true } other && other != inst
        )
            return false;
        inst.Play();
        return inst.IsPlay;
    }

    public static void Abort(int stepID)
    {
        if (Find(stepID) is not { } inst)
            return;
        inst.Stop();
        Instance!.ForgetPlaying(stepID);
    }

    /// <summary>Also one that has not begun.</summary>
    public static void CompleteForced(int stepID) => Find(stepID)?.CompleteForced();

    public static void CompleteTutorialOnboarding()
    {
        if (UserManager.Level < TUTORIAL_END_LEVEL)
            return;
        foreach (var stepID in s_tutorial)
            CompleteForced(stepID);
        if (CheckCondition(FIRST_QUEST))
            TryPlay(FIRST_QUEST); // whoever has grown without a word with anybody still has nothing to do
    }

    /// <summary>The chapter is left.</summary>
    public static void ResetChapterResources()
    {
        if (!IsInited)
            return;
        foreach (var inst in Instance!._insts.Values)
            inst.ResetTask();
        Instance.OnCancelCamera();
        Instance.HidePath();
        Instance._camController = null;
        View.Alive()?.Clear();
    }

    internal bool OnIsCompleteWithOrder(int id, int order) => IsComplete(id) || Find(id) is { } inst && inst.PlayOrder > order;

    private static OnboardingInst? Find(int stepID) => IsInited ? Instance!._insts.GetValueOrDefault(stepID) : null;

    // ---- beginning and end

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
        {
            Log.Error("온보딩 저장 데이터가 없습니다.");
            return false;
        }
        if (StaticsOnboardingCondition.Get(_saveData.PlayStepID) is null || _saveData.ContainsCompleteStepID(_saveData.PlayStepID))
            _saveData.SetPlayStepID(OnboardingSaveData.NONE);
        if (!Overlay.Make<OnboardingView>(VIEW_PATH).Exists(out _view))
        {
            Log.Error($"경로({VIEW_PATH})가 유효하지 않습니다.");
            return false;
        }
        _tool = new OnboardingTool(_view, this);
        PopupManager.TryCreatePopup(new FocusConfirmPopup.PopupContext(), out _focusConfirmPopup);
        return true;
    }

    protected override bool OnPostInit()
    {
        foreach (var def in StaticsOnboardingCondition.GetAll())
            if (!_saveData.ContainsCompleteStepID(def.ID))
                _insts.TryAdd(def.ID, new OnboardingInst(def, SetPlayStepID, Complete, _tool!));
            else
                EventCollector.CountOnce(EGlobalEventType.CompleteOnboarding, def.ID);
        App.SwapCoroutine(ref _coResume, Co_Resume());
        return true;
    }

    protected override void OnRelease()
    {
        foreach (var inst in _insts.Values)
            inst.Release();
        _insts.Clear();
        App.ReleaseCoroutine(ref _coResume);
        ReleaseCamera();
        _tool?.Release();
        _view.Alive()?.Object.Destroy();
        PopupManager.DestroyPopup(ref _focusConfirmPopup);
    }

    /// <summary>Goes on where the player has left, from the beginning of that step.</summary>
    private IEnumerator Co_Resume()
    {
        while (!StageHelper.GetPlayerTF().Exists())
            yield return null;
        _coResume = null;
        var stepID = _saveData.PlayStepID;
        if (stepID == OnboardingSaveData.NONE)
            stepID =
                _insts.Values.FirstOrDefault(static inst => inst.CheckCondition() && IsShownOnRestart(inst.ID))?.ID
                ?? OnboardingSaveData.NONE;
        if (IsShownOnRestart(stepID))
            Find(stepID)?.Play();
        else
            _saveData.SetPlayStepID(OnboardingSaveData.NONE);
    }

    private static bool IsShownOnRestart(int stepID) => StaticsOnboardingCondition.Get(stepID) is { ShowOnRestart: true };

    // ---- what steps tell

    /// <summary>The one before makes room.</summary>
    private void SetPlayStepID(int stepID)
    {
        if (_saveData.PlayStepID != stepID)
            Find(_saveData.PlayStepID)?.Stop();
        _saveData.SetPlayStepID(stepID);
        _saveData.ReserveSave();
    }

    private void Complete(int stepID)
    {
        _saveData.AddCompleteStepID(stepID);
        ForgetPlaying(stepID);
        _saveData.ReserveSave();
        AnalyticsHelper.Tutorial.SendEvent_Complete(
            stepID,
            (StaticsOnboardingCondition.Get(stepID)?.ConditionType ?? EGlobalEventType.Unknown).ToString()
        );
        SendFunnelHelper.SendTutorialByCompleteOnboarding(stepID);
        EventCollector.AddEventCount(EGlobalEventType.CompleteOnboarding, eventParam: stepID);
    }

    private void ForgetPlaying(int stepID)
    {
        if (_saveData.PlayStepID != stepID)
            return;
        _saveData.SetPlayStepID(OnboardingSaveData.NONE);
        _saveData.ReserveSave();
    }
}
