/*
 * Puts a two-way choice in a popup: open the configured store link and quit, or play on, in which
 * case playOn runs from the popup's onHide, once popups are no longer let through.
 */
namespace Tallgrove.Boot;

/// <summary>Update, or play on with an older version?</summary>
internal static class NewerSaveQuestion
{
    public static void Ask(Action playOn)
    {
        Loading.LetPopupsThrough(true);
        CommonGuideManager.ShowSimpleChoicePopup(
            Update,
            () => true,
            LocaleKey.FUTURE_SAVE_DATA_POPUP_TITLE,
            LocaleKey.FUTURE_SAVE_DATA_POPUP_DESC,
            LocaleKey.FUTURE_SAVE_DATA_POPUP_UPDATE,
            LocaleKey.FUTURE_SAVE_DATA_POPUP_CONTINUE,
            isShowCloseButton: false,
            onHide: () =>
            {
                Loading.LetPopupsThrough(false);
                playOn();
            }
        );
    }

    private static bool Update()
    {
        // An empty setting only skips the link; the program quits all the same.
        var store = RemoteConfig.USPATH_A.RemoteConfigAsString();
        if (store.Length > 0)
            Application.OpenLink(store);
        Application.Quit();
        return false;
    }
}
