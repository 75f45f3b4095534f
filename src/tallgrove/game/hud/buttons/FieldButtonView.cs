namespace Tallgrove.Game;

/// <summary>
/// A button that floats over somebody while the player stands there. It steps aside for what has its place on the main screen, and goes and
/// comes with it.
/// </summary>
public abstract class FieldButtonView : UIBase
{
    [Set]
    private RectTransform RTF_Content = null!;

    [Set]
    private Label TMP_Button = null!;

    [Set]
    private SceneObject? GO_Tip = null;

    [Set]
    private SceneObject? GO_TipUp = null;

    private SceneObject? _followingTf;
    private Action? _onBtnClick;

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
        StageHelper.RegistSetVisibleWorldButton(RTF_Content.Object.SetActive);
        RTF_Content.Object.SetActive(!MainScreen.IsHidden);
    }

    protected override void OnDisable() => StageHelper.UnregistSetVisibleWorldButton(RTF_Content.Object.SetActive);

    protected override void OnLateUpdate() => Follow();

    private void Follow()
    {
        var isBelow = TakenPlaces.Hover(RTF_Content, _followingTf, canBeBelow: GO_TipUp.Exists());
        GO_Tip.Alive()?.SetActive(!isBelow);
        GO_TipUp.Alive()?.SetActive(isBelow);
    }
}
