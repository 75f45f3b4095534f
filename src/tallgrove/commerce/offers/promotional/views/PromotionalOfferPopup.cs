namespace Tallgrove.Commerce;

/// <summary>What a promotional offer is shown in.</summary>
public interface IPromotionalOfferPopup
{
    bool IsShowing { get; }

    /// <param name="onHide">Also when it could not come.</param>
    void Show(int productID, Action? onShow, Action? onHide);
}

/// <summary>One that is shown for a product. Another product may have taken its place.</summary>
public abstract class PromotionalOfferPopup<TView, TEvent>
    : PopupBase<
        PromotionalOfferPopup<TView, TEvent>.PopupContext,
        TView,
        PopupViewEmptyContext,
        TEvent,
        PromotionalOfferPopup<TView, TEvent>.PopupData
    >,
        IAutoPlayable,
        IPromotionalOfferPopup
    where TView : PopupViewBase<PopupViewEmptyContext, TEvent>
    where TEvent : struct, Enum
{
    public sealed class PopupContext : PopupContextBase;

    public sealed class PopupData : IPopupData
    {
        public int ProductID { get; set; } = -1;

        public void Clear() => ProductID = -1;
    }

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public void Show(int productID, Action? onShow, Action? onHide)
    {
        if (IsShowing)
        {
            onHide?.Invoke();
            return;
        }
        Data.ProductID = productID;
        Show(onShow: onShow, onHide: onHide);
    }
}
