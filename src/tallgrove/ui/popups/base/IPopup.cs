using System.Collections;

namespace Tallgrove.UI;

public enum EPopupStatus
{
    Unknown = -1,
    Created_Inst,
    Initialized,
    Created_Hierarchy,
    Showing,
}

/// <summary>A popup as its manager sees it.</summary>
public interface IPopup
{
    bool IsShowing { get; }

    /// <summary>Lies above all that are not.</summary>
    bool IsSystemPopup { get; }

    /// <summary>Rises with each popup that is asked to come. Whoever is asked later lies on top, however long their views take.</summary>
    int Turn { get; }

    void Init(IBehaviour owner, IPopupContext context);

    /// <summary>Ends it for good.</summary>
    void Release();

    /// <summary>Frees its view; the next show makes a new one.</summary>
    void DestoryHierarchy();

    /// <summary>Fills the view. False: there is nothing to show.</summary>
    bool TryRefresh();
    void SetupCanvas(int sortingOrder);
    void Show(bool skipAnim = false, Action? onShow = null, Action? onHide = null);
    void Hide(bool skipAnim = false);
}

/// <summary>Where popups run their routines and hang their views.</summary>
public interface IBehaviour
{
    SceneObject TF { get; }
    Routine? StartCoroutine(IEnumerator routine);
    void StopCoroutine(Routine? routine);
}

public interface IPopupContext
{
    void AddShowingPopup(IPopup popup);
    void RemoveShowingPopup(IPopup popup);
    void Release();
}

internal interface IInternalPopupContext
{
    void SetManagerCallbacks(Action<IPopup> addShowingPopup, Action<IPopup> removeShowingPopup);
}

public interface IPopupViewContext
{
    void Release();
}

/// <summary>What a popup keeps while it shows.</summary>
public interface IPopupData
{
    void Clear();
}

/// <summary>For views that need nothing to begin with.</summary>
public sealed class PopupViewEmptyContext : IPopupViewContext
{
    public void Release() { }
}
