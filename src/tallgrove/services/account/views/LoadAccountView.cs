using System.Globalization;
using System.Numerics;

namespace Tallgrove.Services;

/// <summary>The account keeps another game than this device. Which one goes on?</summary>
public sealed partial class LoadAccountView : AccountView
{
    private const float WINDOW_HEIGHT = 860;
    private const float ANSWERS_PLACE = 206;
    private const float SUPPORT_HEIGHT = 146;

    private Action? _onClickOk;
    private Action? _onClickCancel;
    private Action? _onClickContactSupport;

    /// <param name="lastUpdate">When the other one was played.</param>
    /// <param name="onClickContactSupport">None: there is nobody to write to.</param>
    /// <param name="isOwn">The account was this game's, too: whoever cancels keeps it there.</param>
    public void Show(DateTime lastUpdate, Action onClickOk, Action onClickCancel, Action? onClickContactSupport, bool isOwn)
    {
        (_onClickOk, _onClickCancel, _onClickContactSupport) = (onClickOk, onClickCancel, onClickContactSupport);
        LocaleHelper.Localize(TXT_Title, LocaleKey.ACCOUNT_LOAD_TITLE);
        LocaleHelper.Localize(TXT_Message, isOwn ? LocaleKey.ACCOUNT_LOAD_MESSAGE_OWN : LocaleKey.ACCOUNT_LOAD_MESSAGE);
        LocaleHelper.Localize(TXT_LoadDataCaption, LocaleKey.ACCOUNT_LOAD_LOAD);
        LocaleHelper.Localize(TXT_CancelCaption, isOwn ? LocaleKey.ACCOUNT_LOAD_KEEP : LocaleKey.ACCOUNT_LOAD_CANCEL);
        LocaleHelper.Localize(TXT_ContactSupportMessage, LocaleKey.ACCOUNT_LOAD_SUPPORT_MESSAGE);
        LocaleHelper.Localize(TXT_ContactSupportCaption, LocaleKey.ACCOUNT_LOAD_SUPPORT);
        TXT_PreviousTitle.Text =
            $"{LocaleKey.ACCOUNT_LOAD_PREVIOUS.Locale()} {lastUpdate.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture)}";
        GO_Support.SetActive(onClickContactSupport is not null);
        var low = onClickContactSupport is null ? SUPPORT_HEIGHT : 0;
        (RTF_Window.Height, RTF_Answers.AnchoredPosition) = (WINDOW_HEIGHT - low, new Vector2(0, ANSWERS_PLACE - low));
        Appear();
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_ContactSupport)
            Press(_onClickContactSupport);
        else
            PressOnce(button == BTN_LoadData ? _onClickOk : _onClickCancel);
    }
}
