/*
 * Starts the game through its real beginning and photographs it, either while a guided player
 * plays for some minutes or page by page. Begin does the start for both and returns only when the
 * game is in play. Play then moves to the last unlocked zone and lets the same guided player go
 * on. Open walks one of the two tables instead: it opens an entry, waits, takes the picture,
 * closes everything and lets the main screen settle before the next.
 */
using System.Collections;
using Corvane.Engine.Landscape;
using Tallgrove.Desktop.StandIns;
using Tallgrove.Tests.Game;
using Mood = Tallgrove.Desktop.StandIns.Mood;

namespace Tallgrove.Screens;

/// <summary>A game that somebody saved (--saved): a few minutes of it, and its pages.</summary>
internal static class SavedShow
{
    /// <summary>
    /// With a picture every 4 seconds, 3 minutes give at most 45, and somewhat fewer as taking them
    /// costs time too.
    /// </summary>
    private const double Minutes = 3;
    private const double SecondsBetweenPictures = 4;

    /// <summary>
    /// The name becomes part of the picture's name, and the action runs only when its turn comes.
    /// Names must differ across both tables, since Open puts the same prefix before them. The
    /// numbers are ids handed to the managers as they are.
    /// </summary>
    private static readonly (string Name, Action Open)[] s_pages =
    [
        ("quests", static () => Press("BTN_Fold")),
        ("quest", static () => Press("BTN_Active")),
        ("missions", MissionCenterManager.RequestShowMissionCenter),
        ("stats", static () => Press("BTN_PlayerStats")),
        ("menu", static () => Press("BTN_Hamburger")),
        ("cave", static () => AllyManagementManager.ShowView()),
        ("statue", static () => AllyStatueGradeManager.ShowStatueView()),
        ("tag", static () => AllyTagManager.ShowView()),
        ("talents", static () => TalentManager.ShowView()),
        ("upgrades", static () => AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal)),
        ("evolution", static () => AbilityManager.ShowAbilityPopup(EAbilityCategory.Special)),
        ("refinery", static () => AbilityManager.ShowAbilityPopup(EAbilityCategory.PurpleAmber)),
        ("mutation", static () => AbilityManager.ShowAbilityPopup(EAbilityCategory.Mutant)),
        ("ancient", static () => AbilityManager.ShowAbilityPopup(EAbilityCategory.Ancient)),
        ("friend", static () => AllyManagementManager.ShowAllyCardInfoById(401)),
        ("odds", static () => GachaEggManager.TryShowProbPopup(2, null, null)),
        ("codex", CodexManager.ShowCodexView),
        ("map", WorldMapManager.ShowWorldMap),
        ("bots", BotManager.ShowUpgradePopup),
        ("farm-meat", static () => FarmManager.ShowPopUpView(20)),
        ("farm-amber", static () => FarmManager.ShowPopUpView(21)),
        ("farm-stone", static () => FarmManager.ShowPopUpView(22)),
        ("sanctuary", static () => SanctuaryManager.ShowView(BuildingIds.SANCTUARY_1)),
        ("station-1", static () => GeneratorQuestManager.ShowView(100)),
        ("station-2", static () => GeneratorQuestManager.ShowView(110)),
        ("station-3", static () => GeneratorQuestManager.ShowView(120)),
    ];

    /// <summary>
    /// Entries with "?." depend on what the saved game offers at the time: without the button or
    /// the event they do nothing, and their picture shows the main screen.
    /// </summary>
    private static readonly (string Name, Action Open)[] s_offers =
    [
        ("shop", static () => ShopManager.ShowShop(null, EShopCategory.DAILY_GEM_RV, "show")),
        ("shop-eggs", static () => ShopManager.ShowShop(null, EShopCategory.Egg_3, "show")),
        ("chain", static () => SceneObject.FindAll<OfferButtonView>().Find(static button => button.RowIndex == 6)?.Button?.Press()),
        ("pack-travel", static () => PromotionalOfferManager.ShowPopupForced(10204, null)),
        ("pack-friend", static () => PromotionalOfferManager.ShowPopupForced(20401, null)),
        ("collectors", static () => PromotionalOfferManager.ShowPopupForced(30105, null)),
        ("once", static () => PromotionalOfferManager.ShowPopupForced(101, null)),
        ("offer", static () => SceneObject.Find<OfferButtonView>()?.Button?.Press()),
        ("no-ads", static () => RVNoAdsManager.ShowPopup()),
        ("subscription", GemSubscriptionManager.ShowPurchaseView),
        ("pass", static () => PassManager.ShowPass(EPassType.Battle)),
        ("pass-evolution", static () => PassManager.ShowPass(EPassType.Evolution)),
        ("pass-amber", static () => PassManager.ShowPass(EPassType.Amber)),
        ("attendance", AttendManager.RequestShowAttend),
        ("cargo", CargoRVManager.ShowPopupView),
        ("video-egg", RVEggManager.ShowPopupView),
        ("hunt", static () => LiveOpsEventManager.GetEvent<HuntingEvent>()?.ShowPopup()),
        ("options", static () => OptionManager.ShowOptionPopup(onRebootGame: null)),
        ("coupon", CouponManager.ShowPopup),
        ("medals", SocialManager.ShowAchievementsUI),
        ("support", SupportCenterManager.ShowPopup),
        ("patch-notes", PatchNoteManager.ShowPatchNotePopup),
        ("account", static () => AccountManager.OpenAccountPage(static () => { }, static () => { })),
    ];

    public static IEnumerator Play(Studio studio)
    {
        var player = new GuidedPlayer();
        yield return Begin(player);
        GoFar();
        // The end is checked only between pictures, so the last round is still played out after
        // the time is up.
        for (var (picture, end) = (0, Time.Real + Minutes * 60); Time.Real < end; picture++)
        {
            yield return studio.Shoot($"saved-{picture:000}", 1);
            // The player is stepped once a frame until the next picture is due; without these
            // steps he would stand still between pictures.
            for (var next = Time.Real + SecondsBetweenPictures; Time.Real < next; )
            {
                player.Step();
                yield return null;
            }
        }
    }

    public static IEnumerator PlayPages(Studio studio) => Open(studio, s_pages);

    /// <summary>What is sold and given, and all that the menu leads to.</summary>
    public static IEnumerator PlayOffers(Studio studio) => Open(studio, s_offers);

    private static IEnumerator Open(Studio studio, (string Name, Action Open)[] pages)
    {
        yield return Begin(new GuidedPlayer());
        AutoPlayManager.Instance.SetDefaultType(EDefaultType.None);
        yield return ChapterShow.Settle();
        yield return studio.Shoot("pages-main", 1);
        foreach (var (name, open) in pages)
        {
            open();
            // Unscaled, so that the wait also ends when an open page has halted the game's own
            // time.
            yield return CoroutineUtil.WaitForSecondsUnscaled(2.5f);
            yield return studio.Shoot($"pages-{name}", 1);
            // Both calls follow every entry, whether it opened a popup or the shop, because the
            // next one has to start from the main screen, where the buttons for Press are.
            PopupManager.HideAllPopup();
            ShopManager.HideShop();
            yield return ChapterShow.Settle();
        }
    }

    /// <summary>
    /// Takes the first button whose name contains the given text, so "BTN_Fold" would also match a
    /// longer name around it. When none matches, nothing happens.
    /// </summary>
    private static void Press(string name) =>
        SceneObject.FindAll<Button>().Find(button => button.Object.Name.Contains(name, StringComparison.Ordinal))?.Press();

    /// <summary>Games begin at home; what is new lies in the last zone.</summary>
    private static void GoFar()
    {
        // Zones is one text of asset paths with spaces between. The order in that text decides,
        // not the id: if the first five of nine are unlocked, the fifth is taken. At least one
        // must be unlocked, or Last throws.
        var last = SceneObject
            .Find<Land>()!
            .Zones.Split(' ')
            .Select(static path => Assets.Load<ZoneFile>(path)!)
            .Last(static zone => ZoneManager.GetUnlockSpecificZone(zone.Id));
        // Comes before the warp, so that the zone is enabled when the player arrives there.
        ZoneManager.EnableNearZone(last.Id, isHideNotNearZone: false);
        StageHelper.GetPlayer()!.TryWarp(Plan.ToWorld(last.Centre));
    }

    /// <summary>
    /// The store and the bundles are put in place before the game begins, because its start may
    /// already ask for them. After that the player is stepped every frame until the state is
    /// InGame, which the callers rely on, as they use the scene right away.
    /// </summary>
    internal static IEnumerator Begin(GuidedPlayer player)
    {
        Phone.Purchases = new LocalStore(Mood.Working); // for the prices
        LocalBundles.Open(Mood.Working); // who was beyond the sea has to load that shore again
        Boot.GameStart.Begin();
        while (GameManager.CurrentStateKey != GameManagerStateType.InGame)
        {
            player.Step(); // something may have to be read first
            yield return null;
        }
    }
}
