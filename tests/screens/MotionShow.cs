/*
 * Films one popup frame by frame while it opens, is pressed and closes. Filming is switched on
 * before the popup appears, so that its first frames are caught.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>How things move: a popup that opens and closes, and a press, frame by frame.</summary>
internal static class MotionShow
{
    public static IEnumerator Play(Studio studio)
    {
        studio.IsFilming = true;
        Tables.Load();
        FontManager.ChangeLanguage(SystemLanguage.English);
        CommonGuideManager.ShowSimpleChoicePopup(static () => false, static () => false, "CURRENCY_AMBER", "CURRENCY_AMBER_DESC");
        yield return studio.Film("motion-opening", 12);
        yield return studio.Shoot("motion-open");

        // The hand has to rest on the popup's button before it presses, and stays down while the
        // pressing is filmed.
        studio.Hand.Move(new Vector2(222, 578));
        studio.Hand.Press();
        yield return studio.Film("motion-pressing", 4);
        studio.Hand.Release();
        yield return studio.Film("motion-releasing", 8);

        SceneObject.FindAll<Button>().First(static button => button.Name == "BTN_Close").Press();
        yield return studio.Film("motion-closing", 8);
    }
}
