namespace Tallgrove.Game;

/// <summary>A button that floats over somebody while the player stands there. It steps aside for what has its place on the main screen, and goes and comes with it.</summary>
public abstract class FieldButtonView : UIBase
{
    private static readonly List<FieldButtonView> s_shown = Restart.Emptied(new List<FieldButtonView>());

    [Set] private RectTransform RTF_Content = null!;
    [Set] private Label TMP_Button = null!;

    private SceneObject? _followingTf;
    private Action? _onBtnClick;

    /// <summary>The player may be reading what it offers.</summary>
    public static bool IsAnyShown => s_shown.Count > 0;

    public void Show(SceneObject followingTf, string text, Action onClick)
    {
        Hide(); // each chapter begins with nobody on the list of what the main screen takes along
        (_followingTf, _onBtnClick, TMP_Button.Text) = (followingTf, onClick, text);
        Object.SetActive(true);
        Follow();
    }

    public void Hide()
    {
        (_followingTf, _onBtnClick) = (null, null);
        Object.SetActive(false);
    }

    public override void OnButtonEvent(Button button) => Guard.TellAll(_onBtnClick);

    protected override void OnEnable()
    {
        s_shown.Add(this);
        StageHelper.RegistSetVisibleWorldButton(RTF_Content.Object.SetActive);
        RTF_Content.Object.SetActive(!MainScreen.IsHidden);
    }

    protected override void OnDisable()
    {
        s_shown.Remove(this);
        StageHelper.UnregistSetVisibleWorldButton(RTF_Content.Object.SetActive);
    }

    protected override void OnLateUpdate() => Follow();

    private void Follow() => TakenPlaces.Hover(RTF_Content, _followingTf);
}
