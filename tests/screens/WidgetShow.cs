using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>The common widgets in every state, and in five languages.</summary>
internal static class WidgetShow
{
    private static readonly string[] s_languages = ["en", "ko", "de", "th", "ar"];

    /// <summary>In the order of the languages.</summary>
    private static readonly Dictionary<string, string[]> s_words = new()
    {
        ["TMP_Title"] = ["Well bitten!", "잘 물었어요!", "Gut gebissen!", "กัดได้ดีมาก!", "عضة رائعة!"],
        ["TMP_Name"] = ["Friends", "친구들", "Freunde", "เพื่อนๆ", "الأصدقاء"],
        ["TMP_Info"] = ["Lv. 18", "레벨 18", "Stufe 18", "เลเวล 18", "المستوى 18"],
        ["TMP_Feed"] = ["Feed", "먹이 주기", "Füttern", "ให้อาหาร", "أطعم"],
        ["TMP_Choose"] = ["Choose", "선택하기", "Auswählen", "เลือก", "اختر"],
        ["TMP_Empty"] =
        [
            "No friends yet. Hatch an egg to find your first one.", "아직 친구가 없어요. 알을 부화시켜 첫 친구를 만나 보세요.",
            "Noch keine Freunde. Brüte ein Ei aus und finde den ersten.", "ยังไม่มีเพื่อน ฟักไข่เพื่อพบเพื่อนคนแรกของคุณ",
            "لا أصدقاء بعد. افقس بيضة لتجد صديقك الأول.",
        ],
        ["TMP_Tip"] = ["More meat per bite", "한 입에 더 많은 고기", "Mehr Fleisch pro Bissen", "ได้เนื้อ\u200Bมากขึ้น\u200Bต่อคำ", "لحم أكثر في كل عضة"],
        ["TMP_Speech"] = ["Hungry?", "배고파요?", "Hunger?", "หิวไหม?", "جائع؟"],
        ["TMP_TabOff"] = ["Shop", "상점", "Laden", "ร้านค้า", "متجر"],
        ["TMP_Tag"] = ["New", "신규", "Neu", "ใหม่", "جديد"],
        ["Hint"] = ["Your name", "이름", "Dein Name", "ชื่อของคุณ", "اسمك"],
        ["TMP_CostAmount"] = ["12.34k"],
        ["TMP_Amount"] = ["3,120"],
        ["TMP_Time"] = ["1d 12:45"],
        ["TMP_Count"] = ["3"],
        ["TMP_Level"] = ["24"],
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
        foreach (var icon in (string[])["Heart", "Clock", "Gift", "Medal", "Crown", "Trophy", "Target", "Flag", "Mail", "Calendar", "TreasureBox", "Star"])
        {
            var copy = row.Copy(scroll.Content!.Object);
            copy.GetAllInChildren<Image>().Find(image => image.Name == "IMG_Icon")!.Sprite = Assets.Load<Sprite>($"Icons/Signs/{icon}");
        }
        Say(page, 0);
        yield return studio.Shoot("list");

        studio.Hand.Move(new Vector2(360, 500));
        studio.Hand.Press();
        for (var y = 500; y <= 700; y += 20)
        {
            studio.Hand.Move(new Vector2(360, y));
            yield return null;
        }
        yield return studio.Shoot("list-dragged", frames: 1);
        studio.Hand.Release();
    }

    private static void Say(SceneObject page, int language)
    {
        foreach (var label in page.GetAllInChildren<Label>(includeInactive: true))
            if (label.Text == "" && s_words.TryGetValue(label.Name, out var words))
                label.Text = words[Math.Min(language, words.Length - 1)];
    }
}
