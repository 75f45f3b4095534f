/*
 * Shows one page per chapter and a pin on the page where the player is. Init comes first, then
 * Show; only after Show does UpdatePlayerPosition have an effect. It turns to the player's page
 * and either sets the pin at once or lets OnUpdate glide it there. The arrows turn pages through
 * the scroll view, whose event brings texts and buttons up to date. A chapter move is only asked
 * for here: after the confirming press the listener decides, and calls RefreshChapterMoveButton if
 * it refuses.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>All lands on one map, a page each, with a pin where the player is.</summary>
public sealed partial class WorldMapView : UIBase
{
    private const float PIN_POINT_ANIM_DURATION = 0.5f;
    private const float WIDE_SCREEN = 9 / 16f;
    private const float TALL_SCREEN = 9 / 21f;
    private const string CHAPTER_MOVE_SWITCH = "CIM_ON";

    // on the widest screen, and on the tallest
    private static readonly (float Wide, float Tall) s_pageScale = (0.7f, 0.9f);
    /// <summary>
    /// Added to the layout as the vertical anchored position, so a more negative value sits lower.
    /// </summary>
    private static readonly (float Wide, float Tall) s_viewportHeight = (-140, -210);
    private static readonly (float Wide, float Tall) s_buttonHeight = (-30, -130);

    [Set]
    private List<ChapterMapView> _chapterMapViews = [];

    [Set]
    private SnapScrollViewV2 _snapScrollView = null!;

    [Set]
    private Curve? _pinPointAnimCurve = null;

    /// <summary>
    /// Counts from 0, while chapters count from 1; hence the +1 and -1 throughout.
    /// </summary>
    private int _currentChapterIndex;
    private bool _isPinPointAnimating;
    /// <summary>
    /// Set by Show, so that the first position after opening places the pin without a glide.
    /// </summary>
    private bool _shouldInstantPinPointMove;
    private bool _isChapterInstantMove;
    private double _pinPointAnimStartTime;
    private Vector2 _pinPointAnimStartPos;
    private Vector2 _pinPointAnimTargetPos;

    public bool IsShowing { get; private set; }

    /// <summary>With the chapter's number.</summary>
    public event Action<int>? OnChapterMoveRequested;
    public event Action<int>? OnChapterMoveCanceled;

    public void Init()
    {
        // Only the value 1 turns chapter moves on; without a value they stay off.
        _isChapterInstantMove = RemoteConfigCacher.GetInt(CHAPTER_MOVE_SWITCH, 0) == 1;
        BTN_ChapterMove.Object.SetActive(_isChapterInstantMove);
        _snapScrollView.Init();
        _snapScrollView.DragLock = true;
        // Release takes this off again.
        _snapScrollView.OnChangeItemIndexEvent += OnChangePage;
        ShowPageTexts();
        Object.SetActive(false);
    }

    public void Release() => _snapScrollView.Alive()?.OnChangeItemIndexEvent -= OnChangePage;

    public void Show()
    {
        Object.SetActive(true);
        HideQuestion();
        (IsShowing, _shouldInstantPinPointMove) = (true, true);
        FitScreen();
        _snapScrollView.ResetItemNormals();
        RefreshChapterMoveButton();
    }

    public void Hide()
    {
        IsShowing = false;
        Object.SetActive(false);
    }

    /// <summary>
    /// Chapter 1 is page 0. A chapter without a page is ignored.
    /// </summary>
    public void SetWorldMapState(int chapterIndex, int maxStageInChapter) =>
        _chapterMapViews.ElementAtOrDefault(chapterIndex - 1).Alive()?.SetChapterState(chapterIndex, maxStageInChapter);

    /// <summary>Turns to the chapter's page and brings the pin to the place.</summary>
    public void UpdatePlayerPosition(int chapterIndex, int zoneIndexInChapter, EZoneType zoneType)
    {
        // Nothing is kept for later: a position sent while the map is hidden is lost, so it must
        // be sent again after Show.
        if (!IsShowing || _chapterMapViews.ElementAtOrDefault(chapterIndex - 1) is not { } page)
            return;
        // Must be read before the page turns, since that and the line after it change the index.
        var wasHere = _currentChapterIndex == chapterIndex - 1;
        _snapScrollView.GoItemPos(chapterIndex - 1, immediate: true);
        _currentChapterIndex = chapterIndex - 1;
        ShowPageTexts();
        // The layout has to be settled before the point on the page is read.
        Interface.RebuildNow(RTF_WorldMapsViewPort);
        // Without a point for this place the page has still turned, but the pin stays, and the
        // next position after opening is still set at once.
        if (page.GetPlayerLocationPoint(zoneIndexInChapter, zoneType) is not { } target)
            return;
        RTF_PlayerPoint.Object.SetParent(page.Object, keepPlace: false); // it shrinks with the page
        // Glides only within the page already in view. Coming from another page, start and target
        // would belong to different parents.
        _isPinPointAnimating = wasHere && !_shouldInstantPinPointMove;
        _shouldInstantPinPointMove = false;
        (_pinPointAnimStartTime, _pinPointAnimStartPos, _pinPointAnimTargetPos) = (Time.Now, RTF_PlayerPoint.Position, target);
        if (!_isPinPointAnimating)
            RTF_PlayerPoint.Position = target;
    }

    public void RefreshChapterMoveButton()
    {
        var chapter = _currentChapterIndex + 1;
        // Offered only with the switch on, for a chapter that has been reached and is not the
        // present one.
        BTN_ChapterMove.Object.SetActive(
            _isChapterInstantMove && StageHelper.IsAtLeastChapter(chapter) && chapter != Chapter.CurrentChapter
        );
    }

    public override void OnButtonEvent(Button button)
    {
        var chapter = _currentChapterIndex + 1;
        // Any button closes an open question; only BTN_ChapterMove then opens it again.
        HideQuestion();
        if (button == BTN_Close)
            Hide();
        else if (button == BTN_Left || button == BTN_Right)
        {
            // While the pin glides the arrows do nothing.
            if (!_isPinPointAnimating)
                _snapScrollView.GoItemPos(_currentChapterIndex + (button == BTN_Right ? 1 : -1), immediate: false);
        }
        else if (button == BTN_ChapterMove)
            RTF_ChapterMoveConfirm.Object.SetActive(_isChapterInstantMove);
        else if (button == BTN_ChapterMoveConfirm && _isChapterInstantMove)
        {
            // Has to come before the event: a listener that refuses shows the button again during
            // the call, and hiding it afterwards would undo that.
            BTN_ChapterMove.Object.SetActive(false);
            Guard.TellAll(OnChapterMoveRequested, chapter);
        }
        else if (button == BTN_ChapterMoveDismiss)
            Guard.TellAll(OnChapterMoveCanceled, chapter);
    }

    protected override void OnUpdate()
    {
        if (!_isPinPointAnimating)
            return;
        // The part of the glide that is over: after 0.25 s it is 0.25 / 0.5 = 0.5, which without a
        // curve puts the pin halfway. From 1 on the glide ends and the pin is set exactly on the
        // target.
        var share = (float)(Time.Now - _pinPointAnimStartTime) / PIN_POINT_ANIM_DURATION;
        _isPinPointAnimating = share < 1;
        RTF_PlayerPoint.Position = _isPinPointAnimating
            ? Vector2.Lerp(_pinPointAnimStartPos, _pinPointAnimTargetPos, Math.Clamp(_pinPointAnimCurve?.At(share) ?? share, 0, 1))
            : _pinPointAnimTargetPos;
    }

    protected override void OnRectChanged()
    {
        if (IsShowing)
            FitScreen();
    }

    /// <summary>
    /// Follows the scroll view when a page is turned; the pin stays on the player's page.
    /// </summary>
    private void OnChangePage(int index)
    {
        HideQuestion();
        _currentChapterIndex = index;
        ShowPageTexts();
        RefreshChapterMoveButton();
    }

    private void HideQuestion() => RTF_ChapterMoveConfirm.Object.SetActive(false);

    private void ShowPageTexts()
    {
        var chapter = _currentChapterIndex + 1;
        // No arrow points past the ends: with three pages, index 0 hides the left one and index 2
        // the right one, as 3 < 3 is false.
        BTN_Left.Object.SetActive(_currentChapterIndex > 0);
        BTN_Right.Object.SetActive(chapter < _chapterMapViews.Count);
        TMP_Chapter_Num.Text = LocaleKey.CHAPTER.Locale(chapter);
        LocaleHelper.Localize(TMP_Chapter_Name, $"CHAPTER{chapter}_NAME");
        LocaleHelper.Localize(TMP_ChapterMoveDesc, LocaleKey.WORLDMAP_MOVE_DESC, chapter);
    }

    private void FitScreen()
    {
        // 0 on a 9:16 screen, 1 on 9:21, held there beyond either. For 9:18 it is (0.5 - 0.5625) /
        // (0.4286 - 0.5625), about 0.47, which gives a page scale of about 0.79, a viewport height
        // of about -173 and a button height of about -77.
        var tall = Math.Clamp((Interface.Size.X / Interface.Size.Y - WIDE_SCREEN) / (TALL_SCREEN - WIDE_SCREEN), 0, 1);
        var scale = Between(s_pageScale);
        foreach (var page in _chapterMapViews)
            page.Object.LocalScale = new Vector3(scale, scale, 1);
        RTF_WorldMapsViewPort.AnchoredPosition = new Vector2(0, Between(s_viewportHeight));
        RTF_Buttons.AnchoredPosition = new Vector2(0, Between(s_buttonHeight));

        float Between((float Wide, float Tall) values) => float.Lerp(values.Wide, values.Tall, tall);
    }
}
