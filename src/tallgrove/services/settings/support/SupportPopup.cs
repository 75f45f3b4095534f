/*
 * Offers a popup from which the player can begin a general or a refund letter.
 * SupportCenterManager makes it in OnPostInit and puts two actions in its context, each calling
 * CustomerServiceManager.SendEmail with its own kind. The view only turns clicks into events;
 * SupportPopup.OnEvent answers close by hiding, and the other two by running the matching action.
 * OnRelease destroys the popup again.
 */
namespace Tallgrove.Services;

/// <summary>Keeps the page with the ways to write to the maker.</summary>
public sealed class SupportCenterManager : ManagerBase<SupportCenterManager>
{
    private SupportPopup? _supportPopup;

    /// <summary>Somebody reads what players write.</summary>
    public static bool IsAvailable => BuildSetting.SUPPORT_ADDRESS.Length > 0;

    public static void ShowPopup()
    {
        // Nothing happens while there is no manager or no popup, or while the popup is already
        // showing.
        if (Instance?._supportPopup is { IsShowing: false } popup)
            popup.Show();
    }

    /// <summary>
    /// The result says whether the popup was made. The static lambdas capture nothing, so the popup
    /// does not hold on to the manager through them.
    /// </summary>
    protected override bool OnPostInit() =>
        PopupManager.TryCreatePopup(
            new SupportPopup.PopupContext
            {
                OnContactUs = static () => CustomerServiceManager.SendEmail(ECustomerServiceMessageType.General),
                OnRefund = static () => CustomerServiceManager.SendEmail(ECustomerServiceMessageType.Refund),
            },
            out _supportPopup
        );

    protected override void OnRelease() => PopupManager.DestroyPopup(ref _supportPopup);
}

public sealed partial class SupportPopupView : ScalingPopupView<PopupViewEmptyContext, SupportPopupView.EEvent>
{
    public enum EEvent
    {
        None,
        Click_Close,
        Click_ContactUs,
        Click_Refund,
    }

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        LocaleHelper.Localize(TMP_Title, LocaleKey.SUPPORT_CENTER_TITLE);
        LocaleHelper.Localize(TMP_ContactUs, LocaleKey.SUPPORT_CENTER_CONTACT_US);
        LocaleHelper.Localize(TMP_Refund, LocaleKey.SUPPORT_CENTER_REFUND);
    }

    public void OnClickClose() => DoEvent(EEvent.Click_Close);

    public void OnClickContactUs() => DoEvent(EEvent.Click_ContactUs);

    public void OnClickRefund() => DoEvent(EEvent.Click_Refund);
}

/// <summary>It stays open, for who wants to write twice.</summary>
public sealed class SupportPopup
    : PopupBase<SupportPopup.PopupContext, SupportPopupView, PopupViewEmptyContext, SupportPopupView.EEvent>,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        public Action? OnContactUs { get; set; }
        public Action? OnRefund { get; set; }
    }

    protected override string ViewPrefabPath => "UI/SupportPopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    /// <summary>
    /// There is nothing to renew: the view context is empty, and the view sets its texts in OnInit.
    /// </summary>
    public override bool TryRefresh() => true;

    /// <summary>
    /// None matches no case and does nothing. The param is not read, since the view sends these
    /// events without one. An action missing from the context leaves its button without effect.
    /// </summary>
    protected override void OnEvent(SupportPopupView.EEvent eventType, object? param)
    {
        switch (eventType)
        {
            case SupportPopupView.EEvent.Click_Close:
                Hide();
                break;
            case SupportPopupView.EEvent.Click_ContactUs:
                Context.OnContactUs?.Invoke();
                break;
            case SupportPopupView.EEvent.Click_Refund:
                Context.OnRefund?.Invoke();
                break;
        }
    }
}
