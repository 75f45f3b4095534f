/*
 * Opens pages and boards through their managers and checks that they can be left, that their texts
 * fit, that they hold the field while open and that a find is counted on its board. Two tests go
 * through the shared list s_all, whose entries only open a page; they rely on Settle to get back
 * to the field before the next one.
 */
using System.Numerics;

namespace Tallgrove.Tests.Game;

public sealed class PageTests : ChapterFixture
{
    private static readonly Action[] s_all =
    [
        static () => AllyManagementManager.ShowView(),
        static () => AllyStatueGradeManager.ShowStatueView(),
        static () => AllyTagManager.ShowView(),
        static () => PlayerStatsManager.TryShowStatsView(),
        static () => AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal),
        TalentManager.ShowView,
        CodexManager.ShowCodexView,
        WorldMapManager.ShowWorldMap,
    ];

    [Theory]
    [InlineData(0)]
    [InlineData(12)]
    public void FromEachPageThereIsAWayBack(int pressesAnywhere)
    {
        // The fixed seed gives the same taps in each run, so a failure can be repeated. All pages
        // draw from this one sequence, so reordering s_all changes the taps each page gets.
        var random = new Random(1);
        foreach (var open in s_all)
        {
            open();
            Stage.Play(1);
            for (var i = 0; i < pressesAnywhere; i++)
            {
                // Both factors lie from 0 up to but not including 1, so a tap can land anywhere on
                // the screen: 0.5 and 0.5 is its middle.
                Stage.Tap(new Vector2(random.NextSingle(), random.NextSingle()) * Interface.Size);
                // Waits at most half a second, so some taps fall into a page's opening or closing.
                Stage.Play(random.NextDouble() / 2);
            }
            Settle();
        }
        Complaints.None(Stage.Errors);
    }

    /// <summary>With all tabs, which nobody has who has just begun.</summary>
    [Fact]
    public void UpgradesHaveRoomForTheirTextsInEachLanguage()
    {
        foreach (var kind in AbilityCategoryKind.All.Values)
        {
            // Kinds without a building need only their tab. The others get the building raised and
            // one interaction counted first.
            if (kind.Building > 0)
            {
                BuildingManager.ForcedActiveBuilding(kind.Building);
                EventCollector.CountOnce(EGlobalEventType.Building_Interaction, kind.Building);
            }
            TabViewManager.ForcedActiveTab(kind.Tab);
        }
        Settle();
        var complaints = new List<string>();
        foreach (var language in FontManager.SupportedLanguages)
        {
            // The popup is closed and opened again for each language, so its texts are laid out
            // anew. Complaints are gathered over all languages and reported together.
            FontManager.ChangeLanguage(language);
            AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal);
            Stage.Play(0.5);
            // Labels without width or height are left out, since no text could fit them.
            var texts = SceneObject.FindAll<Label>().Where(static label => label.Object.Rect!.Size is { X: > 0, Y: > 0 } && !label.Fits);
            complaints.AddRange(texts.Select(label => $"{language}: {label.Object.Path} has no room for \"{label.Text}\""));
            PopupManager.HideAllPopup();
            Stage.Play(0.5);
        }
        Complaints.None(complaints);
    }

    /// <summary>What opens by itself would else be there first: a page's view takes some frames to make.</summary>
    [Fact]
    public void APageHoldsThePlayerFromThePressOn()
    {
        foreach (var open in s_all)
        {
            // A hold left over from the page before would make the check pass even if this page
            // took none.
            Settle(static () => FieldAttention.HeldBy.Length == 0);
            open();
            // The check comes before the frame is played, so round 0 looks right after the press.
            for (var i = 0; i < 10; i++, Stage.Frame())
                Assert.True(FieldAttention.HeldBy.Length > 0, $"{open.Method.Name}, frame {i}");
        }
    }

    /// <summary>These two are no popups, and cover the field all the same.</summary>
    [Fact]
    public void WhoReadsTheMapOrTheBoardIsSafeAndLeftAlone()
    {
        Settle();
        (Action, Action)[] pages =
        [
            (WorldMapManager.ShowWorldMap, WorldMapManager.HideWorldMap),
            (
                static () => ChapterItemManager.ShowPopup(EChapterItemType.Runestone),
                static () => ChapterItemManager.HidePopup(EChapterItemType.Runestone)
            ),
        ];
        foreach (var (open, close) in pages)
        {
            // On the second round this also shows that closing the first page gave both back.
            Assert.True(CharacterBase.CanDamage && FieldAttention.IsFree);
            open();
            Stage.Play(1);
            // Fails if either is still true: damage must be off and the field taken.
            Assert.False(CharacterBase.CanDamage || FieldAttention.IsFree);
            close();
            Stage.Play(1);
        }
        Assert.True(CharacterBase.CanDamage && FieldAttention.IsFree);
    }

    /// <summary>Also on the first board of a visit, which is made for it.</summary>
    [Fact]
    public void AFindCountsOnItsBoardWhenItLiesInItsSlot()
    {
        Settle();
        ChapterItemManager.ReceiveItem(StaticsChapterItem.GetByTypeAndIndex(EChapterItemType.Runestone, 0)!.ID);
        // The labels are collected once and their texts read later, so the same board is seen at
        // 0.3 seconds with 0/8 and at one second with 1/8.
        var words = SceneObject.Find<ChapterItemPopupView>()!.Object.GetAllInChildren<Label>();
        Stage.Play(0.3);
        Assert.Contains(words, static label => label.Text == "0/8");
        Stage.Play(0.7);
        Assert.Contains(words, static label => label.Text == "1/8");
    }

    [Fact]
    public void AutomaticPlayOpensTheUpgradesWhenItCanBuyOne()
    {
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.NormalUpgrade);
        AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal); // whoever has been there is called again
        Settle();
        // Shows that the later call comes from the meat and not from having opened the page.
        Assert.False(Calls());
        CurrencyManager.Get(ECurrencyType.Meat, 1000, default, isSaveImmediately: true);
        Assert.True(Calls());

        static bool Calls() => SceneObject.FindAll<IngameButtonMono>().Any(static button => ((IAutoPlayable)button).IsActive);
    }
}
