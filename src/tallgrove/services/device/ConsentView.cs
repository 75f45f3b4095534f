namespace Tallgrove.Services;

/// <summary>A question that the phone asks, not the game: who asks brings the texts.</summary>
public sealed partial class ConsentView : UIBase
{
    private Action<bool>? _answered;

    public void Ask(string title, string question, string yes, string no, Action<bool> answered)
    {
        (TMP_Title.Text, TMP_Desc.Text, TMP_Yes.Text, TMP_No.Text) = (title, question, yes, no);
        _answered = answered;
    }

    public override void OnButtonEvent(Button button)
    {
        if (button != BTN_Yes && button != BTN_No)
            return;
        Object.Destroy();
        _answered?.Invoke(button == BTN_Yes);
        _answered = null;
    }
}
