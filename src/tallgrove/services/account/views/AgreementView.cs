namespace Tallgrove.Services;

/// <summary>Asks for the player's consent. Two words of the question open what he agrees to.</summary>
public sealed partial class AgreementView : AccountView
{
    private const string TERMS = "terms";
    private const string PRIVACY = "privacy";

    private Action? _onClickAgree;
    private Action? _onClickNotAgree;

    public void Show(Action onClickTermsOfService, Action onClickPrivacyPolicy, Action onClickAgree, Action onClickNotAgree)
    {
        (_onClickAgree, _onClickNotAgree) = (onClickAgree, onClickNotAgree);
        var links = TXT_Message.Object.GetOrAdd<LinkTriggerReceiver>();
        links.RegisterLinkAction(TERMS, _ => onClickTermsOfService());
        links.RegisterLinkAction(PRIVACY, _ => onClickPrivacyPolicy());
        var message = Link(LocaleKey.ACCOUNT_AGREEMENT_MESSAGE.Locale(), LocaleKey.ACCOUNT_AGREEMENT_TERMS, TERMS);
        TXT_Message.Text = Link(message, LocaleKey.ACCOUNT_AGREEMENT_PRIVACY, PRIVACY);
        LocaleHelper.Localize(TXT_AgreeCaption, LocaleKey.ACCOUNT_AGREEMENT_AGREE);
        LocaleHelper.Localize(TXT_NotAgreeCaption, LocaleKey.ACCOUNT_AGREEMENT_NOT_AGREE);
        Appear();
    }

    /// <summary>The words stand in the message as they are, in bold.</summary>
    private static string Link(string message, string wordsKey, string id)
    {
        var words = $"<b>{wordsKey.Locale()}</b>";
        return message.Replace(words, $"<link={id}>{words}</link>", StringComparison.Ordinal);
    }

    public override void OnButtonEvent(Button button) => PressOnce(button == BTN_Agree ? _onClickAgree : _onClickNotAgree);
}
