namespace Tallgrove.UI;

/// <summary>What a popup needs to play by itself: it only has to say <c>, IAutoPlayable</c>. It closes, unless it knows better.</summary>
public abstract partial class PopupBase<PopupContext, PopupView, PopupViewContext, PopupEventType>
{
    public virtual int GetOrder() => _view.Exists() ? _view.SortingOrder : 0;

    public virtual bool IsActive => IsShowing;
    public virtual bool IsReady => ReadyButton.Exists();

    public virtual void AutoPlay(Action? onDone) => AutoPlayButtonUtil.Click(ReadyButton, onDone);

    /// <summary>What it presses, the first that is ready.</summary>
    protected virtual string[] AutoPlayButtons => ["CloseButton", "BTN_Close"];

    protected virtual Button? ReadyButton => AutoPlayButtonUtil.FindReady(_view, AutoPlayButtons);
}
