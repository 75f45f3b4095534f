/*
 * Keeps one popup of each of three kinds, made on its first request and held until the manager is
 * released. A show method fills the popup's Data while it is hidden and then hands it to Show
 * together with the caller's callback. The popup reads Data when it refreshes its view, so the
 * data has to be written before Show. The IsShowing properties let other code ask first whether a
 * kind is on screen.
 */
namespace Tallgrove.UI;

/// <summary>Through it all features explain and ask. Whoever waits for the end is told, also if nothing can be shown.</summary>
public sealed class CommonGuideManager : ManagerBase<CommonGuideManager>
{
    private GuideTextPopup? _guidePopup;
    private StepTutorialPopup? _stepTutorialPopup;
    private SimpleChoicePopup? _simpleChoicePopup;

    /// <summary>
    /// IsInited is asked first, so that a mere question does not reach for Instance before there is
    /// one.
    /// </summary>
    public static bool IsShowingGuideTextPopup => IsInited && Instance?._guidePopup is { IsShowing: true };
    public static bool IsShowingStepTutorialPopup => IsInited && Instance?._stepTutorialPopup is { IsShowing: true };
    public static bool IsShowingSimpleChoicePopup => IsInited && Instance?._simpleChoicePopup is { IsShowing: true };

    public static void ShowGuideTextPopup(
        EGuidePopupMode guideMode,
        string titleLocaleKey,
        string firstSubTitleLocaleKey,
        string firstGuideLocaleKey,
        string? secondSubTitleLocaleKey = null,
        string? secondGuideLocaleKey = null,
        Action? onComplete = null,
        EGuideDecoType decoType = EGuideDecoType.None
    )
    {
        if (Instance is not { } manager)
            return;
        // A failed creation leaves the field null, so the next request tries again.
        manager._guidePopup ??= Create<GuideTextPopup>(new GuideTextPopup.PopupContext());
        // The pattern also fails for null, which leaves that case to Show. While the popup is on
        // screen the new texts are dropped, but onComplete is still passed on.
        if (manager._guidePopup is { IsShowing: false, Data: var data })
        {
            (data.GuideMode, data.DecoType, data.TitleLocaleKey) = (guideMode, decoType, titleLocaleKey);
            (data.FirstSubTitleLocaleKey, data.FirstGuideLocaleKey) = (firstSubTitleLocaleKey, firstGuideLocaleKey);
            (data.SecondSubTitleLocaleKey, data.SecondGuideLocaleKey) = (secondSubTitleLocaleKey, secondGuideLocaleKey);
        }
        Show(manager._guidePopup, onComplete);
    }

    public static void ShowStepTutorialPopup(EStepTutorialType tutorialType, Action? onComplete = null)
    {
        if (Instance is not { } manager)
            return;
        manager._stepTutorialPopup ??= Create<StepTutorialPopup>(new StepTutorialPopup.PopupContext());
        // Without the check a second request would change the type under a tutorial that is being
        // shown, and its next refresh would load other pictures.
        if (manager._stepTutorialPopup is { IsShowing: false, Data: var data })
            data.TutorialType = tutorialType;
        Show(manager._stepTutorialPopup, onComplete);
    }

    /// <param name="onLeftButton">True closes the question. The right button always does.</param>
    public static void ShowSimpleChoicePopup(
        Func<bool>? onLeftButton,
        Func<bool>? onRightButton,
        string titleLocaleKey,
        string descLocaleKey,
        string? leftButtonLocaleKey = null,
        string? rightButtonLocaleKey = null,
        Action? onHide = null,
        bool isShowCloseButton = true,
        ECurrencyType currencyType = ECurrencyType.Unknown,
        int currencyAmount = 0,
        SimpleChoicePopupView.ELayoutPreset layoutPreset = SimpleChoicePopupView.ELayoutPreset.Default
    )
    {
        if (Instance is not { } manager)
            return;
        manager._simpleChoicePopup ??= Create<SimpleChoicePopup>(new SimpleChoicePopup.PopupContext());
        // The clicks read their callbacks from Data at the moment of the tap, so callbacks and
        // texts are replaced together and while nothing is shown. With ECurrencyType.Unknown the
        // view shows no price, whatever the amount.
        if (manager._simpleChoicePopup is { IsShowing: false, Data: var data })
        {
            (data.OnLeftButton, data.OnRightButton) = (onLeftButton, onRightButton);
            (data.TitleLocaleKey, data.DescLocaleKey) = (titleLocaleKey, descLocaleKey);
            (data.LeftButtonLocaleKey, data.RightButtonLocaleKey) = (leftButtonLocaleKey, rightButtonLocaleKey);
            (data.IsShowCloseButton, data.LayoutPreset) = (isShowCloseButton, layoutPreset);
            (data.CurrencyType, data.CurrencyAmount) = (currencyType, currencyAmount);
        }
        Show(manager._simpleChoicePopup, onHide);
    }

    /// <summary>
    /// The fields go by ref, so that the call can empty them as well as destroy the popups.
    /// </summary>
    protected override void OnRelease()
    {
        PopupManager.DestroyPopup(ref _guidePopup);
        PopupManager.DestroyPopup(ref _stepTutorialPopup);
        PopupManager.DestroyPopup(ref _simpleChoicePopup);
    }

    private static T? Create<T>(PopupContextBase context)
        where T : class, IPopup, new() => PopupManager.TryCreatePopup<T>(context, out var popup) ? popup : null;

    /// <summary>
    /// What shows already stays as it is, so that no answer is taken for another question's. The caller hears when it goes.
    /// </summary>
    private static void Show(IPopup? popup, Action? onHide)
    {
        // Without a popup the callback runs at once, inside the caller's own call, so the caller
        // must be ready for it before asking.
        if (popup is null)
            onHide?.Invoke();
        else
            popup.Show(onHide: onHide);
    }
}
