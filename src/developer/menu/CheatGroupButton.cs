/*
 * Fills one entry of the group list and wires its clicks: the main button runs the caller's
 * action, the info button flips the description, and a click on the description closes it.
 */
namespace Tallgrove.Developer;

public sealed partial class CheatGroupButton : UIBase
{
    [Set]
    private Label _textName = null!;

    [Set]
    private Button _groupBtn = null!;

    [Set]
    private Button _btnInfo = null!;

    [Set]
    private SceneObject _objDescription = null!;

    [Set]
    private Button _btnDescription = null!;

    [Set]
    private Label _textDescription = null!;

    public void Init(CheatGroupInfo info, Action onClick)
    {
        _textName.Text = info.GroupName;
        _groupBtn.Clicked.Add(onClick);
        // With no description there is nothing to open, so the info button is hidden.
        _btnInfo.Object.SetActive(info.Description.Length > 0);
        _textDescription.Text = info.Description;
        _objDescription.SetActive(false);
        _btnInfo.Clicked.Add(() => _objDescription.SetActive(!_objDescription.ActiveSelf));
        _btnDescription.Clicked.Add(() => _objDescription.SetActive(false));
    }
}
