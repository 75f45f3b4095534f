/*
 * Photographs the sample layouts: the buttons as they are, the widgets once in each language, and
 * a list at rest and under a dragging finger. PlayWidgets and PlayList hand their page to Say,
 * which fills labels by name from s_words. The language and the hand outlast a show, so
 * PlayWidgets goes back to the first language and PlayList lets go at the end.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>The common widgets in every state, and in five languages.</summary>
internal static class WidgetShow
{
    /// <summary>
    /// The position in this array is also the position of the word in s_words, so a language added
    /// here needs its word at the same place there.
    /// </summary>
    private static readonly string[] s_languages = ["en", "ko", "de", "th", "ar"];

    /// <summary>In the order of the languages.</summary>
    private static readonly Dictionary<string, string[]> s_words = new()
    {
        ["TMP_Title"] = ["Well bitten!", "잘 물었어요!", "Gut gebissen!", "กัดได้ดีมาก!", "عضة رائعة!"],
        ["TMP_Name"] = ["Friends", "친구들", "Freunde", "เพื่อนๆ", "الأصدقاء"],
        ["TMP_Info"] = ["Lv. 18", "레벨 18", "Stufe 18", "เลเวล 18", "المستوى 18"],
        ["TMP_Feed"] = ["Feed", "먹이 주기", "Füttern", "ให้อาหาร", "أطعم"],
        ["TMP_Choose"] = ["Choose", "선택하기", "Auswählen", "เลือก", "اختر"],
        ["TMP_TabOff"] = ["Shop", "상점", "Laden", "ร้านค้า", "متجر"],
        ["Hint"] = ["Your name", "이름", "Dein Name", "ชื่อของคุณ", "اسمك"],
        ["TMP_CostAmount"] = ["12.34k"],
        ["TMP_Amount"] = ["3,120"],
        ["TMP_Bar"] = ["68/100"],
        ["TMP_Now"] = ["182"],
        ["TMP_Next"] = ["200"],
    };

    public static IEnumerator PlayButtons(Studio studio)
    {
        studio.Show("Samples/Buttons");
        yield return studio.Shoot("buttons");
    }

    public static IEnumerator PlayWidgets(Studio studio)
    {
        for (var language = 0; language < s_languages.Length; language++)
        {
            Fonts.Language = s_languages[language];
            Say(studio.Show("Samples/Widgets"), language);
            yield return studio.Shoot($"widgets-{s_languages[language]}");
        }
        Fonts.Language = s_languages[0];
    }

    public static IEnumerator PlayList(Studio studio)
    {
        var page = studio.Show("Samples/List");
        var scroll = page.GetInChildren<ScrollView>()!;
        var row = Assets.Load<SceneObject>("Samples/Row")!;
        // Makes one row for each of the ten icons, as copies under the scrolling content.
        foreach (var icon in (string[])["Heart", "Clock", "Gift", "Crown", "Trophy", "Target", "Flag", "Calendar", "TreasureBox", "Star"])
        {
            var copy = row.Copy(scroll.Content!.Object);
            copy.GetAllInChildren<Image>().Find(image => image.Name == "IMG_Icon")!.Sprite = Assets.Load<Sprite>($"Icons/Signs/{icon}");
        }
        // Comes after the rows are added, because Say reaches only labels that are already on the
        // page.
        Say(page, 0);
        yield return studio.Shoot("list");

        studio.Hand.Move(new Vector2(360, 500));
        studio.Hand.Press();
        // Moves 20 units a frame from 500 to 700, so the list sees a drag and not one jump.
        for (var y = 500; y <= 700; y += 20)
        {
            studio.Hand.Move(new Vector2(360, y));
            yield return null;
        }
        // Taken while the hand is still down, so the list is seen as it is held, before it can
        // settle.
        yield return studio.Shoot("list-dragged", frames: 1);
        studio.Hand.Release();
    }

    private static void Say(SceneObject page, int language)
    {
        // A word that is the same in all languages is listed once, and Math.Min leads each
        // language to it: for Thai, index 3, TMP_Bar gives words[0], while TMP_Title gives
        // words[3]. A label whose name is not in s_words is left alone.
        foreach (var label in page.GetAllInChildren<Label>(includeInactive: true))
            if (label.Text == "" && s_words.TryGetValue(label.Name, out var words))
                label.Text = words[Math.Min(language, words.Length - 1)];
    }
}
