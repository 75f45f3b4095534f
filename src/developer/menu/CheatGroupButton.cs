namespace Tallgrove.Developer;

public sealed partial class CheatGroupButton : UIBase
{
    [Set] private Label _textName = null!;
    [Set] private Button _groupBtn = null!;
    [Set] private Button _btnInfo = null!;
    [Set] private SceneObject _objDescription = null!;
    [Set] private Button _btnDescription = null!;
    [Set] private Label _textDescription = null!;

    public void Init(CheatGroupInfo info, Action onClick)
    {
        _textName.Text = info.GroupName;
        _groupBtn.Clicked.Add(onClick);
        Describe(info.Description);
        _objDescription.SetActive(false);
        _btnInfo.Clicked.Add(() => _objDescription.SetActive(!_objDescription.ActiveSelf));
        _btnDescription.Clicked.Add(() => _objDescription.SetActive(false));
    }

    public void Describe(string description)
    {
        _btnInfo.Object.SetActive(description.Length > 0);
        _textDescription.Text = description;
    }
}
