namespace Tallgrove.UI;

/// <summary>What a popup needs to play by itself: it only has to say <c>, IAutoPlayable</c>. It closes, unless it knows better.</summary>
public abstract partial class PopupBase<PopupContext, PopupView, PopupViewContext, PopupEventType>
{
    public virtual int GetOrder() => _view.Exists() ? _view.SortingOrder : 0;
    public virtual bool IsActive => IsShowing;
    public virtual bool IsReady => CloseButton.Exists();
    public virtual void AutoPlay(Action? onDone) => AutoPlayButtonUtil.Click(CloseButton, onDone);

    private Button? CloseButton => AutoPlayButtonUtil.FindReady(_view, "CloseButton", "BTN_Close");
}
