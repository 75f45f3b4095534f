/*
 * Puts the texts, frame height and decoration of the guide popup on screen. GuideTextPopup calls
 * the setters on each refresh, and a tap on a button goes back to it as Click_Close.
 */
namespace Tallgrove.UI;

public sealed partial class GuideTextPopupView : ScalingPopupView<PopupViewEmptyContext, GuideTextPopupView.EEvent>
{
    public enum EEvent
    {
        None,
        Click_Close,
    }

    /// <summary>
    /// Height of the first block when it stands alone; with two blocks it takes
    /// _twoGuideFrameHeight instead.
    /// </summary>
    [Set]
    private float _oneGuideFrameHeight = 500;

    [Set]
    private float _twoGuideFrameHeight = 240;

    /// <summary>One for each decoration, in the order of its kinds.</summary>
    [Set]
    private List<SceneObject> _decoEntries = [];

    public void SetGuideMode(EGuidePopupMode mode)
    {
        LIST_CLS_Guide[1].GO_Self.SetActive(mode == EGuidePopupMode.TwoGuide);
        LIST_CLS_Guide[0].RTF_Self.Height = mode == EGuidePopupMode.TwoGuide ? _twoGuideFrameHeight : _oneGuideFrameHeight;
    }

    public void SetTitle(string? key) => LocaleHelper.Localize(TMP_Title, key);

    public void SetFirstGuide(string? subTitleKey, string? guideKey) => SetGuide(LIST_CLS_Guide[0], subTitleKey, guideKey);

    public void SetSecondGuide(string? subTitleKey, string? guideKey) => SetGuide(LIST_CLS_Guide[1], subTitleKey, guideKey);

    private static void SetGuide(Guide block, string? subTitleKey, string? guideKey)
    {
        LocaleHelper.Localize(block.TMP_SubTitle, subTitleKey);
        LocaleHelper.Localize(block.TMP_Guide, guideKey);
        // Comes after both texts, as the block's layout depends on them.
        Interface.RebuildNow(block.RTF_Self);
    }

    public void SetDecoType(EGuideDecoType type)
    {
        // None is 0 and i + 1 begins at 1, so None switches all entries off. Radiation is 1 and
        // lights entry 0.
        for (var i = 0; i < _decoEntries.Count; i++)
            _decoEntries[i].SetActive(i + 1 == (int)type);
    }

    public override void OnButtonEvent(Button button) => DoEvent(EEvent.Click_Close);
}
