namespace Tallgrove.Game;

/// <summary>Through it the screens of a group talk to their strip, until that closes.</summary>
public sealed class TabViewHandler(TabView tabView)
{
    private bool _isExpired;

    /// <summary>The popup that the open tab shows.</summary>
    internal IPopup? Screen { get; set; }

    public OnboardingInfo Onboarding_CloseButton { get; } = tabView.Onboarding_CloseButton;

    /// <summary>For who plays by himself: the screens have none of their own.</summary>
    public Button? CloseButton => !_isExpired && AutoPlayButtonUtil.IsReady(tabView.BTN_Close) ? tabView.BTN_Close : null;

    /// <summary>The open tab.</summary>
    public ETabContentType GetTabContentType() => _isExpired ? ETabContentType.Unknown : tabView.TabContentType;

    /// <param name="tabContentType">Any of the group: all are refreshed.</param>
    public void RefreshRedDot(ETabContentType tabContentType)
    {
        if (!_isExpired)
            tabView.RefreshRedDot();
    }

    public void RefreshGuideHand(ETabContentType tabContentType)
    {
        if (!_isExpired)
            tabView.RefreshGuideHand();
    }

    public void ResetTabCanvasOrder(ETabContentType tabContentType, int sortingOrder)
    {
        if (!_isExpired)
            tabView.ResetTabCanvasOrder(sortingOrder);
    }

    public void Expire() => _isExpired = true;
}
