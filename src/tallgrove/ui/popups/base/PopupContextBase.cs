namespace Tallgrove.UI;

/// <summary>What a feature hands to its popup: inputs and callbacks.</summary>
public abstract class PopupContextBase : IPopupContext, IInternalPopupContext
{
    private Action<IPopup>? _addShowingPopup;
    private Action<IPopup>? _removeShowingPopup;

    /// <summary>There is one popup of each class, but for those that this tells apart.</summary>
    public virtual string Variant => "";

    /// <summary>It comes or goes before the player's eyes.</summary>
    public Action? OnShow { get; init; }
    public Action? OnHide { get; init; }

    public virtual void AddShowingPopup(IPopup popup) => _addShowingPopup?.Invoke(popup);

    public virtual void RemoveShowingPopup(IPopup popup) => _removeShowingPopup?.Invoke(popup);

    public virtual void Release()
    {
        OnRelease();
        _addShowingPopup = _removeShowingPopup = null;
    }

    void IInternalPopupContext.SetManagerCallbacks(Action<IPopup> addShowingPopup, Action<IPopup> removeShowingPopup) =>
        (_addShowingPopup, _removeShowingPopup) = (addShowingPopup, removeShowingPopup);

    protected virtual void OnRelease() { }
}
