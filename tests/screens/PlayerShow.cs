/*
 * Lays out the views for rewards, currencies, the inventory and the player's level, and shoots
 * them with known values. Each show first runs Load, which fills the player's purse once and does
 * nothing while the program is loaded, so later shows go on with what earlier ones left. Add and
 * Place put single views on the canvas, while ShowLevel ties a sample page to the user's level
 * events. PlayLevel also unloads the program and loads it again to show the next day.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>Currencies, rewards and the list of everything else that the player owns.</summary>
internal static class PlayerShow
{
    /// <summary>Until these tables have rows of their own.</summary>
    private static readonly RewardInfo[] s_rewards =
    [
        new(ERewardType.Currency, 1, 12345),
        new(ERewardType.Currency, 2, 640),
        new(ERewardType.Currency, 3, 50),
        new(ERewardType.Currency, 100, 8),
        new(ERewardType.Currency, 102, 3),
        new(ERewardType.Currency_Dynamic, 1, 0),
        new(ERewardType.Exp, 0, 1500),
        new(ERewardType.Egg, 1, 1),
        new(ERewardType.Egg, 6, 1),
        new(ERewardType.Egg, 9, 2),
        new(ERewardType.Key, 1, 5),
        new(ERewardType.Currency, 24, 1),
        new(ERewardType.Stone, 1, 1),
        new(ERewardType.ChapterItem, 104, 1),
        new(ERewardType.Building, 0, 1),
        new(ERewardType.Ally, 101, 20),
        new(ERewardType.Ally, 201, 15),
        new(ERewardType.Ally, 301, 10),
        new(ERewardType.Ally, 401, 5),
        new(ERewardType.Ally, 501, 2),
        new(ERewardType.Ally, 601, 1),
    ];

    public static IEnumerator PlayRewards(Studio studio)
    {
        yield return Load();
        foreach (var language in (SystemLanguage[])[SystemLanguage.English, SystemLanguage.Korean])
        {
            // Set before the page is made, so that its texts are built in this language. English
            // is put back at the end for the shows that follow.
            App.Language = language;
            var page = studio.Show("Samples/Rewards");
            page.GetAllInChildren<Label>().Find(label => label.Name == "TMP_Title")!.Text = "DL_PROG_REWARD_TITLE".Locale();
            var grid = page.GetInChildren<GridLayout>()!.Object;
            foreach (var reward in s_rewards)
                Add<RewardSlot>(grid, "Player/RewardSlot").Set(reward);
            Add<RewardSlot>(grid, "Player/RewardSlot").Set(new RewardRangeInfo(ERewardType.Currency, 2, 100, 2500));
            // Steps through the enum, so the first four slots get Left and the three values after
            // it. A change in the order of ArrowDirection changes the picture.
            var arrow = ArrowDirection.Left;
            foreach (var slot in grid.GetAllInChildren<RewardSlot>().Take(4))
                slot.SetArrowDirection(arrow++);
            yield return studio.Shoot($"rewards-{language}");
        }
        App.Language = SystemLanguage.English;
    }

    public static IEnumerator PlayCounters(Studio studio)
    {
        yield return Load();
        var page = studio.Canvas;
        var x = 60;
        foreach (var currency in (ECurrencyType[])[ECurrencyType.Meat, ECurrencyType.Amber, ECurrencyType.Gem])
        {
            // x moves by 40 before a counter is placed and by 168 after it, which puts the three
            // at 100, 308 and 516.
            var counter = Place(Add<CurrencyHUD>(page, "Player/CurrencyHUD"), x += 40, -40);
            counter.SetCurrencyType(currency);
            counter.SetCanShowGainText(true);
            x += 168;
        }
        Place(Add<KeyA_HUD>(page, "Player/KeyA_HUD"), 60, -140);
        Place(Add<BellHUD>(page, "Player/BellHUD"), 250, -140);
        Place(Add<BonusRewardView>(page, "Player/BonusRewardView"), 460, -146).SetRewardInfo(ECurrencyType.Gem, 12345);
        Place(Add<CurrencyRewardView>(page, "Player/CurrencyRewardView"), 60, -240).Set(ECurrencyType.EvolutionStone, 12345);
        var prices = Place(Add<CurrencyViewGroup>(page, "Player/CurrencyViewGroup"), 200, -280);
        prices.SetValues([new(ECurrencyType.Meat, 1500), new(ECurrencyType.Gem, 5), new(ECurrencyType.Amber, 64)]);
        Place(Add<KeyEffector>(page, "Player/KeyEffector"), 60, -420);
        var button = Place(Add<ButtonCurrencyEffector>(page, "Player/ButtonCurrencyEffector"), 560, -420);
        button.Init(null, CurrencyHelper.LoadThumbnail(ECurrencyType.EasterCandy));
        yield return studio.Shoot("counters");

        // The spread points are set before the currencies are given, because the gain is what sets
        // off the flight from those points.
        CurrencyHUD.SetSpreadPoint(new Vector3(360, 500, 0));
        CurrencyHUD.ShowGainText(ECurrencyType.Meat, 1240);
        CurrencyManager.Get(ECurrencyType.Meat, 1240, default, isSaveImmediately: false);
        CurrencyManager.Get(ECurrencyType.Gem, 9, default, isSaveImmediately: false);
        KeyEffector.SetSpreadPoint(new Vector3(360, 300, 0));
        CurrencyManager.Get(ECurrencyType.Key_Cosmic, 5, default, isSaveImmediately: false);
        button.SetSpreadPoint(new Vector3(360, 200, 0));
        button.Play();
        // Six shots, 12 frames apart, follow the gains over 72 frames.
        for (var i = 1; i <= 6; i++)
            yield return studio.Shoot($"counters-gain-{i}", frames: 12);
    }

    public static IEnumerator PlayInventory(Studio studio)
    {
        yield return Load();
        var all = StaticsCurrencyInventoryView.GetAll().OrderBy(def => def.Order).ToList();
        foreach (var count in (int[])[3, 6, 7, 9])
        {
            var panel = Place(Add<CurrencyInventoryView>(studio.Canvas, "Player/CurrencyInventoryView"), 500, -60);
            // The callback fills the panel when it is opened, and the next line opens it as its
            // button would. Taking the first count entries throws if the list is shorter, so at
            // least nine are needed.
            panel.Init(_ => panel.Show(all[..count]));
            panel.OnButtonEvent(panel.BTN_Currencies);
            yield return studio.Shoot($"inventory-{count}");
            // Removed so that the next panel does not lie on top of this one.
            panel.Object.Destroy();
        }
    }

    /// <summary>Grows, closes the game for a day, and looks again.</summary>
    public static IEnumerator PlayLevel(Studio studio)
    {
        yield return Load();
        RefillCurrencyManager.Register(1, null, AnalyticsHelper.ResourcesMeaningful.EEarnLocationType.ads, null);
        // Tickets are used up first, so that the refill on the next day has something to give
        // back.
        CurrencyManager.Use(ECurrencyType.RVSkipTicket, 7, default, isSaveImmediately: true);
        var page = ShowLevel(studio);
        // The shot's name is made after the gain, so it carries the new level and experience.
        foreach (var gain in (int[])[30, 40, 20, 60])
        {
            UserManager.Exp += gain;
            yield return studio.Shoot($"level-{UserManager.Level}-{UserManager.Exp}", frames: 20);
        }
        // Saved before unloading, because the second load has to find this progress. The clock
        // moves while nothing is loaded, so loading already sees the next day. Co_Load is called
        // directly and not through Load, which would hand out the starting currencies again.
        SaveDataManager.FlushAllDatas();
        page.Destroy();
        ProgramLoader.Unload();
        DateTimeHelper.Adjust(1, 0, 0);
        yield return ProgramLoader.Co_Load();
        RefillCurrencyManager.ForceCheck(); // as when the game comes back to the front
        ShowLevel(studio);
        yield return studio.Shoot("level-next-day");
    }

    /// <summary>
    /// Shows the page and keeps it up to date through two events. The handlers are not removed when
    /// the page is destroyed, so each must check IsDestroyed before it touches a label. PlayLevel
    /// calls this twice, once on each side of the reload.
    /// </summary>
    private static SceneObject ShowLevel(Studio studio)
    {
        var page = studio.Show("Samples/Level");
        // Hidden labels are included so that the banner's title can be found before the banner is
        // shown. First throws if the layout lacks a name.
        var labels = page.GetAllInChildren<Label>(includeInactive: true).ToLookup(label => label.Name);
        var fill = page.GetAllInChildren<Image>().Find(image => image.Name == "IMG_Fill")!;
        var tickets = page.GetInChildren<CurrencyHUD>()!;
        tickets.SetCurrencyType(ECurrencyType.RVSkipTicket);
        tickets.EnablePlusBtn(false);
        UserManager.OnChangedLevelData += Fill;
        UserManager.OnLevelUpSequenceEvent += Celebrate;
        // The event reports just changes, so the first values are filled in by hand.
        Fill(UserManager.LevelData);
        return page;

        void Fill(LevelData data)
        {
            if (page.IsDestroyed)
                return;
            fill.FillAmount = data.Percent;
            labels["Level"].First().Text = $"{data.CurrLevel}";
            labels["TMP_Bar"].First().Text = $"{data.CurrExp}/{data.MaxExp}";
        }

        void Celebrate(int level)
        {
            if (page.IsDestroyed)
                return;
            page.Child("Banner")!.SetActive(true);
            labels["TMP_Title"].First().Text = $"{level}!";
        }
    }

    /// <summary>
    /// Gives each currency its own amount, three times the one before, modulo 77777: 9, 27, 81 and
    /// so on to 59049, then 177147 % 77777 = 21593. Three shares no factor with 77777, so no amount
    /// is zero. The enum is sorted to make the amounts the same in each run, and a new value in the
    /// middle shifts those after it.
    /// </summary>
    internal static IEnumerator Load()
    {
        if (ProgramLoader.IsLoaded)
            yield break;
        Tables.Load();
        yield return ProgramLoader.Co_Load();
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.Shop);
        var amount = 3;
        foreach (var currency in Enum.GetValues<ECurrencyType>().Order())
            CurrencyManager.Get(currency, amount = amount * 3 % 77777, default, isSaveImmediately: false);
    }

    /// <summary>
    /// Copies the loaded layout under the parent and returns the component from the copy, so the
    /// loaded one stays as it is.
    /// </summary>
    private static T Add<T>(SceneObject parent, string layout)
        where T : SceneComponent => Assets.Load<SceneObject>(layout)!.Copy(parent).Get<T>()!;

    /// <summary>From the upper left corner.</summary>
    private static T Place<T>(T view, float x, float y)
        where T : SceneComponent
    {
        var rect = view.Object.Rect!;
        // Both anchors and the pivot go to the same corner, so x counts to the right and a
        // negative y counts down: 60, -140 lies 60 from the left and 140 below the top. The view
        // is returned so that calls can be chained.
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new Vector2(0, 1);
        rect.AnchoredPosition = new Vector2(x, y);
        return view;
    }
}
