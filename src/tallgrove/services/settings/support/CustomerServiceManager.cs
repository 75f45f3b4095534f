/*
 * Writes a mailto link for one of three kinds of request and opens it, and shows a popup about
 * refunds. SendEmail escapes what GetTitle and GetBody return; GetBody puts the request first,
 * then a separator, then lines about the machine and the player or account. The popup's view is
 * made when first needed and kept in s_refundHelp until a restart drops it.
 */
using System.Runtime.InteropServices;
using System.Text;

namespace Tallgrove.Services;

public enum ECustomerServiceMessageType
{
    General = 0,
    Refund = 1,
    Account = 2,
}

/// <summary>Begins a letter to the maker in the player's mail program. He sees all of it, and sends it or not.</summary>
public static class CustomerServiceManager
{
    private const string SEPARATOR = "\n\n\n\n======================================";
    private const string REFUND_HELP_PATH = "AppleRefundHelpPopup/AppleRefundHelpPopupView";

    private static AppleRefundHelpPopupView? s_refundHelp;

    /// <summary>
    /// Runs once, before the class is first used, so the callback is registered a single time. The
    /// next call after a restart makes a new view.
    /// </summary>
    static CustomerServiceManager() => Restart.Register(static () => s_refundHelp = null);

    /// <param name="exParameters">Lines that help with an account.</param>
    /// <param name="email">None: the maker's own address.</param>
    /// <returns>False: there is nobody to write to, or nothing to write with.</returns>
    public static bool SendEmail(ECustomerServiceMessageType type, IEnumerable<string>? exParameters = null, string? email = null)
    {
        var address = string.IsNullOrEmpty(email) ? BuildSetting.SUPPORT_ADDRESS : email;
        // An empty address ends here with false. Title and body are escaped because they hold
        // spaces and line breaks, and a bare & or # would cut the text short.
        return address.Length > 0
            && Application.OpenLink(
                $"mailto:{address}?subject={Uri.EscapeDataString(GetTitle(type))}&body={Uri.EscapeDataString(GetBody(type, exParameters ?? []))}"
            );
    }

    /// <summary>How to get money back from a store.</summary>
    public static bool TryOpenAppleRefundHelpPopup()
    {
        s_refundHelp = s_refundHelp.Alive() ?? Overlay.Make<AppleRefundHelpPopupView>(REFUND_HELP_PATH);
        // Asked again, since Make may have given nothing to show.
        s_refundHelp.Alive()?.Show();
        return s_refundHelp.Exists();
    }

    /// <summary>
    /// The name is added to the result of the whole switch, so each title ends with it. A kind not
    /// listed gets the general prefix.
    /// </summary>
    internal static string GetTitle(ECustomerServiceMessageType type) =>
        type switch
        {
            ECustomerServiceMessageType.Refund => "[REFUND] ",
            ECustomerServiceMessageType.Account => "[CS: ACCOUNT] ",
            _ => "[CS] ",
        } + BuildSetting.GAME_NAME;

    internal static string GetBody(ECustomerServiceMessageType type, IEnumerable<string> exParameters)
    {
        // A refund letter has the separator twice: here between request and receipt, and once more
        // below, as in the others.
        var request = type switch
        {
            ECustomerServiceMessageType.Refund => LocaleKey.MAIL_REFUND.Locale() + SEPARATOR + "\n" + LocaleKey.MAIL_RECEIPT.Locale(),
            ECustomerServiceMessageType.Account => LocaleKey.MAIL_ACCOUNT.Locale(),
            _ => LocaleKey.MAIL_GENERAL.Locale(),
        };
        var body = new StringBuilder(request).Append(SEPARATOR);
        string[] machine =
        [
            $"Device : {Device.Id}",
            $"Device OS : {RuntimeInformation.OSDescription}",
            $"Device Model : {RuntimeInformation.OSArchitecture}",
            $"App Version : {Application.Version}",
            $"Game Name : {BuildSetting.GAME_NAME}",
            $"ABCV : {AnalyticsManager.Instance.ABTestConfig}",
        ];
        // An account letter carries the caller's lines in place of the player's. For other kinds
        // exParameters is not used.
        foreach (var line in machine.Concat(type == ECustomerServiceMessageType.Account ? exParameters : Player()))
            body.Append('\n').Append(line);
        return body.ToString();
    }

    /// <summary>
    /// Gives three lines for a player who is logged in, two for a guest with an id and one for a
    /// guest without.
    /// </summary>
    private static IEnumerable<string> Player()
    {
        yield return $"Use User Login : {AccountManager.IsLoggedIn}";
        if (AccountManager.IsLoggedIn)
        {
            yield return $"User Type : {AccountManager.LoggedInAccountType}";
            yield return $"User ID : {AccountManager.LoggedInUserId}";
        }
        else if (User.AUTH_UID is { Length: > 0 } id)
            yield return $"Guest ID : {id}";
    }
}

public sealed partial class AppleRefundHelpPopupView : UIBase
{
    [Set]
    private ShowHideDirector _showHideDirector = null!;

    public void Show()
    {
        if (_showHideDirector.IsShown)
            return;
        (TXT_Title.Text, TXT_Message.Text) = (LocaleKey.REFUND_HELP_TITLE.Locale(), LocaleKey.REFUND_HELP_MESSAGE.Locale());
        TXT_BtnOKCaption.Text = LocaleKey.REFUND_HELP_OK.Locale();
        // Only an absolute address counts as a page. Otherwise page is null, no host is written
        // and the link button is hidden.
        var hasPage = Uri.TryCreate(BuildSetting.REFUND_PAGE, UriKind.Absolute, out var page);
        TXT_AppleLink.Text = $"<color=#323232>{LocaleKey.REFUND_HELP_LINK.Locale()}</color> {page?.Host}";
        BTN_AppleLink.Object.SetActive(hasPage);
        Object.SetActive(true);
        _showHideDirector.Show();
    }

    /// <summary>
    /// Any button but the link closes the popup. The object is switched off in the callback given
    /// to Hide, and Show switches it on again.
    /// </summary>
    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_AppleLink)
            Application.OpenLink(BuildSetting.REFUND_PAGE);
        else
            _showHideDirector.Hide(() => Object.SetActive(false));
    }
}
