/*
 * Places and labels the main-screen button that reopens a download offer; the manager builds its
 * context, then calls Show and Hide.
 */
namespace Tallgrove.Boot;

/// <summary>On the main screen: leads back to an offer that the player has put off.</summary>
public sealed partial class AssetDownloadView : IngameButtonBase<AssetDownloadView.IngameButtonContext>
{
    private const int RIGHT_MAIN_UI_VER = 2;

    public sealed class IngameButtonContext(Action onClick) : IngameButtonContextBase(onClick, null, null)
    {
        /// <summary>
        /// Read once, when the context is made; a remote value that changes later does not move
        /// this button.
        /// </summary>
        public bool IsRightPosition { get; } = RemoteConfig.MAIN_UI_VER.RemoteConfigToInt() == RIGHT_MAIN_UI_VER;
    }

    [Set]
    private Label _labelTMP = null!;

    /// <summary>
    /// Without a context the button takes the left-top place, row 1 and column 5.
    /// </summary>
    public override EButtonAlignType ButtonAlignType =>
        Context is { IsRightPosition: true } ? EButtonAlignType.Right : EButtonAlignType.LeftTop;
    public override int RowIndex => Context is { IsRightPosition: true } ? 5 : 1;
    public override int ColIndex => Context is { IsRightPosition: true } ? 1 : 5;
    public override int PriorityOnStacked => 0;

    public void Show(bool isNewChapter)
    {
        LocaleHelper.Localize(_labelTMP, isNewChapter ? LocaleKey.DL_INGAME_NEW_CHAPTER : LocaleKey.DL_INGAME_NEW_CONTENTS);
        Object.SetActive(true);
    }

    public void Hide() => Object.SetActive(false);
}
