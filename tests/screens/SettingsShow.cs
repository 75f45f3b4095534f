using System.Collections;

namespace Tallgrove.Screens;

internal static class SettingsShow
{
    public static IEnumerator Play(Studio studio)
    {
        yield return Studio.Load();
        OptionManager.ShowOptionPopup(onRebootGame: null);
        yield return studio.Shoot("settings", 40);
        var page = SceneObject.Find<OptionPopupView>()!;
        page.OnClickMusic();
        page.OnClickLanguageOpen();
        yield return studio.Shoot("settings-language", 20);
        page.OnClickMusic();
        PopupManager.HideAllPopup();
    }
}
