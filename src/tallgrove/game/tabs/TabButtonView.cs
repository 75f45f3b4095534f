/*
 * Draws one tab of a strip and reports a press on it. Set binds the type, pictures, label and
 * callback, and TabView then switches the marks, the divider and the width at each refresh. A
 * press changes nothing here: it only passes the type to the callback, and the look follows when
 * the strip is refreshed.
 */
namespace Tallgrove.Game;

public sealed partial class TabButtonView : UIBase
{
    private Action<ETabContentType>? _onTabChange;

    public ETabContentType ContentType { get; private set; } = ETabContentType.Unknown;
    public Button Button => BTN_Tab;
    public bool IsVisible => Object.ActiveSelf;

    public void Set(ETabContentType contentType, string localeKey, Action<ETabContentType> onTabChange)
    {
        (ContentType, _onTabChange) = (contentType, onTabChange);
        IMG_TabOff.Sprite = AllyManagementHelper.LoadThumbnail(contentType, isOn: false);
        IMG_TabOn.Sprite = AllyManagementHelper.LoadThumbnail(contentType, isOn: true);
        LocaleHelper.Localize(TMP_TabOff, localeKey);
        LocaleHelper.Localize(TMP_TabOn, localeKey);
        // Both marks start off, because TabView's refreshes skip a tab that is hidden and would
        // leave an old mark standing.
        ActiveReddot(false);
        ActiveGuideHand(false);
    }

    public void Clear() => (ContentType, _onTabChange) = (ETabContentType.Unknown, null);

    public void ActiveSelected(bool active)
    {
        GO_TabOn.SetActive(active);
        GO_TabOff.SetActive(!active);
    }

    public void ActiveReddot(bool active) => GO_RedDot.SetActive(active);

    public void ActiveGuideHand(bool active) => GO_GuideHand.SetActive(active);

    /// <summary>Between this tab and the next.</summary>
    public void ActiveDivider(bool active) => GO_Divider.SetActive(active);

    public void SetInteractable(bool interactable) => BTN_Tab.Interactable = interactable;

    public override void OnButtonEvent(Button button) => _onTabChange?.Invoke(ContentType);
}
