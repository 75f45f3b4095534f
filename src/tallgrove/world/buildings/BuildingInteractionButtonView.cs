/*
 * Shows a button that follows a building across the screen, held within margins and out of places
 * already taken. Show stores the info, turns the object on and places it; OnLateUpdate then places
 * it anew each frame. HideAnimation only starts the way out, and OnLateUpdate calls Hide when that
 * has played. A static list of the shown views lets SetVisible reach them all at once, while a
 * static flag covers those shown later.
 */
using System.Numerics;

namespace Tallgrove.World;

/// <summary>What the button over a building says and does.</summary>
public class BuildingButtonInfo(SceneObject followingTf, Action onClick, string iconPath = "", string desc = "")
{
    public SceneObject FollowingTf => followingTf;
    public Action OnClick => onClick;
    public string IconPath => iconPath;
    public string Desc => desc;
}

/// <summary>Floats over a building while the player is there, and never leaves the screen. Cards and buttons stay free.</summary>
public partial class BuildingInteractionButtonView : UIBase
{
    private const float HIDE_DURATION = 0.2f;
    private const float TIP = 40;
    private const float CANVAS_HORIZONTAL_MIN_RATIO = 0.05f;
    private const float CANVAS_HORIZONTAL_MAX_RATIO = 0.95f;
    private const float CANVAS_VERTICAL_MIN_RATIO = 0.2f;
    private const float CANVAS_VERTICAL_MAX_RATIO = 0.8f;

    private static readonly int ANIM_SHOW = Animator.Hash("show");
    private static readonly int ANIM_POP = Animator.Hash("pop");
    private static readonly int ANIM_NAME = Animator.Hash("BuildingInteractionButtonView_Disppear");
    private static readonly int ANIM_STATE_HIDE = Animator.Hash("BuildingInteractionButtonView_Hide");

    private static readonly List<BuildingInteractionButtonView> _showingViews = Restart.Emptied(new List<BuildingInteractionButtonView>());
    private static bool _isVisible = true;

    protected BuildingButtonInfo? _buttonInfo;

    private bool _isShowing;
    private double _hideStartTime;

    static BuildingInteractionButtonView() => Restart.Register(static () => _isVisible = true);

    /// <summary>All of them, also those that come later.</summary>
    public static void SetVisible(bool isVisible)
    {
        _isVisible = isVisible;
        foreach (var view in _showingViews)
            view.SetContentVisible(isVisible);
    }

    public void Init()
    {
        HideImmediately();
        SetRedDot(false);
    }

    public void Release()
    {
        Hide();
        (_buttonInfo, _isShowing) = (null, false);
    }

    public void Show(BuildingButtonInfo info, bool usePopAnim)
    {
        (_buttonInfo, _isShowing) = (info, true);
        Object.SetActive(true);
        // Show can come again while the view is still up or on its way out. Hide removes a single
        // entry, so the view must not be listed twice.
        if (!_showingViews.Contains(this))
            _showingViews.Add(this);
        SetContentVisible(_isVisible);
        Refresh();
        AMT_Animator.SetBool(ANIM_SHOW, true);
        AMT_Animator.SetBool(ANIM_POP, usePopAnim);
        // Placed at once, so it does not appear for a frame where it last was.
        Follow();
    }

    /// <summary>
    /// _isShowing stays true, so the button keeps following its building while it fades.
    /// </summary>
    public void HideAnimation()
    {
        _hideStartTime = Time.UnscaledNow;
        AMT_Animator.SetBool(ANIM_SHOW, false);
    }

    public void HideImmediately()
    {
        Hide();
        AMT_Animator.SetBool(ANIM_SHOW, false);
        AMT_Animator.SetBool(ANIM_POP, false);
        AMT_Animator.Play(ANIM_STATE_HIDE);
    }

    public void RefreshButtonInfo(BuildingButtonInfo info)
    {
        // Without info, before the first Show or after Release, there is nothing to replace.
        if (_buttonInfo is null)
            return;
        _buttonInfo = info;
        Refresh();
    }

    /// <summary>The guide's hand shows it to whoever comes for the first time.</summary>
    public void RegistButtonOnboarding(int stepID) => OnboardingRunTimeTask_GuideBtn.RegistFirst(stepID, new OnboardingInfo(BTN_Button));

    public void SetRedDot(bool isShown) => CLS_Info.GO_RedDot.SetActive(isShown);

    /// <summary>Whatever is hidden around it.</summary>
    public void ShowContent() => SetContentVisible(true);

    protected virtual void Refresh()
    {
        if (_buttonInfo is not { } info)
            return;
        // An empty text or path leaves what was shown before.
        if (info.Desc.Length > 0)
            CLS_Info.TMP_Desc.Text = info.Desc;
        if (info.IconPath.Length > 0)
            CLS_Info.IMG_Icon.Sprite = Assets.Load<Sprite>(info.IconPath);
    }

    public override void OnButtonEvent(Button button) => _buttonInfo?.OnClick();

    protected override void OnDestroy() => _showingViews.Remove(this);

    protected override void OnLateUpdate()
    {
        if (!_isShowing)
            return;
        // Time alone would not do: _hideStartTime is 0 or old while the view is simply shown, so
        // the animator must also be in its leaving state. Unscaled time lets it finish while the
        // game is paused.
        if (AMT_Animator.Current.Name == ANIM_NAME && Time.UnscaledNow - _hideStartTime >= HIDE_DURATION)
            Hide();
        else
            Follow();
    }

    private void Hide()
    {
        _isShowing = false;
        _showingViews.Remove(this);
        Object.SetActive(false);
    }

    /// <summary>
    /// Works by alpha, not by turning the object off, so the view goes on following and animating
    /// unseen. While hidden it takes no presses and lets them through to what lies beneath.
    /// </summary>
    private void SetContentVisible(bool isVisible)
    {
        CVG_Content.Alpha = isVisible ? 1 : 0;
        CVG_Content.Interactable = CVG_Content.BlocksInput = isVisible;
    }

    private void Follow()
    {
        // Without a target or a camera the button stays where it is.
        if (!(_buttonInfo?.FollowingTf).Exists(out var target) || !CamContainer.GetMainCamera().Exists(out var camera))
            return;
        var (canvas, button) = (Object.Rect!.Size, RTF_BTN.Size);
        var point = camera.ToScreen(target.Position);
        // How far the button reaches from its pivot to either side: 200 wide with a pivot of 0.25
        // gives 50 and 150.
        var (low, high) = (button * RTF_BTN.Pivot, button * (Vector2.One - RTF_BTN.Pivot));
        // The limits are for the pivot, so the button's own reach is added. On a canvas 1000 wide
        // with a reach of 100 each way, X runs from 50 + 100 = 150 to 950 - 100 = 850.
        var least = canvas * new Vector2(CANVAS_HORIZONTAL_MIN_RATIO, CANVAS_VERTICAL_MIN_RATIO) + low;
        var most = canvas * new Vector2(CANVAS_HORIZONTAL_MAX_RATIO, CANVAS_VERTICAL_MAX_RATIO) - high;
        most.Y = MathF.Min(most.Y, canvas.Y - TakenPlaces.TOP - high.Y);
        var place = StepAside(Vector2.Clamp(new Vector2(point.X, point.Y), least, most), low, high);
        // An anchored position counts from the anchor: on 1000 wide with an anchor at 0.5, place
        // 700 becomes 200.
        RTF_BTN.AnchoredPosition = place - canvas * RTF_BTN.AnchorMin;
        // The tip slides along the button to keep pointing at the building. With the building at
        // 900 and the button held at 850 it moves to 50; with a reach of 100 it stops at 60, which
        // keeps it 40 from the edge.
        RTF_Tip.AnchoredPosition = RTF_Tip.AnchoredPosition with { X = Math.Clamp(point.X - place.X, TIP - low.X, high.X - TIP) };
    }

    /// <summary>Into the room between cards and buttons, and rather over the player's head than upon it.</summary>
    private static Vector2 StepAside(Vector2 place, Vector2 low, Vector2 high)
    {
        var (left, right) = TakenPlaces.GetRoom(Rect.Between(place - low, place + high));
        var middle = (left + right) / 2; // there it hides the least if it is too wide
        // Taking the middle into both limits keeps the lower one from passing the upper, which
        // Clamp would reject. In a room from 100 to 400, a reach of 100 allows 200 to 300; a reach
        // of 200 would give 300 and 200, and both become 250.
        var aside = Math.Clamp(place.X, MathF.Min(left + low.X, middle), MathF.Max(right - high.X, middle));
        if (aside == place.X)
            return place;
        place.X = aside;
        // Only a button that was pushed aside is lifted. Its lower edge then rests on the top of
        // the player's rectangle.
        if (TakenPlaces.OfPlayer is { } player && player.Overlaps(Rect.Between(place - low, place + high)))
            place.Y = player.Top + low.Y;
        return place;
    }
}
