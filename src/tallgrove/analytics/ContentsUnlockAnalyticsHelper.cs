/*
 * Watches game events, level and experience, and reports content the player has gained. Init
 * subscribes the listeners and runs a catch-up check; both lead to the last TrySend overload,
 * which asks EventCollector whether the thing is already remembered, remembers it, and then sends.
 * One event goes out at once through Progress, the other waits in a queue that a coroutine empties
 * frame by frame. Release unsubscribes and sends the rest of the queue. Two static flags hold back
 * reports for players who had built something before this check first ran.
 */
using System.Collections;
using System.Text.Json;

namespace Tallgrove.Analytics;

/// <summary>What the player comes across in the course of the game. Events call them by these names.</summary>
public enum EContentsUnlock
{
    /// <summary>
    /// Lies in neither number range of IsUnlocked, so the initial check passes over it.
    /// </summary>
    Unknown = 0,

    // buildings: 100 and their number
    Nest = 101,
    /// <summary>
    /// The number matters twice: the listener adds 100 to the building number to find the member,
    /// and EventCollector remembers the member by it. After renumbering, an older memory would no
    /// longer match.
    /// </summary>
    SecondNest = 102,
    ThirdNest = 103,
    FourthNest = 104,
    FifthNest = 105,
    SixthNest = 106,
    TalentBuilding = 110,
    Statue = 111,
    AltarOfSoul = 112,
    PurpleAmberRefinery = 114,
    MutantMarket = 115,
    AncientTemple = 116,
    MeatFarm = 120,
    AmberFarm = 121,
    EvoStoneFarm = 122,
    CombinedFarm = 124,
    Ship = 133,
    AncientStone = 140,
    EvolutionChamber = 141,
    EssencePlace = 142,
    /// <summary>
    /// ToName puts an underscore between "shop" and 7, so this is sent as "bot_shop_700".
    /// </summary>
    BotShop700 = 160,
    BotHangar = 161,
    BotShop720 = 162,

    // buttons of the main screen
    Dinobless = 201,
    /// <summary>
    /// IsUnlocked gives false for this range: 202 is 102 as a building and -98 as a zone. Buttons
    /// are caught up by their finished cinematics instead.
    /// </summary>
    MonthlyCard = 202,
    Upgrade = 203,
    Gather = 204,
    Shop = 205,
    PermanentPass = 206,
    Codex = 207,
    SevenDayCarnival = 208,
    Worldmap = 209,
    RadiationIndicator = 210,
    ChainOffer = 211,
    Mission = 212,
    Expedition = 213,
    RvSkipTicket = 214,

    // zones: 300 and their number
    Savana = 301,
    Jungle = 302,
    Highlands = 303,
    Laboratory = 304,
    AmusementPark = 305,
    Coastline = 306,
    MilitaryBase = 307,
    Firelands = 308,
    LostCity = 311,
    /// <summary>
    /// Member names become event names through ToName, so this goes out as "dessert". Renaming a
    /// member changes what is sent.
    /// </summary>
    Dessert = 312,
    TwilightCave = 313,
    IceLand = 314,
    ElderForest = 315,
    JurassicCity = 316,
    Metropolis = 317,
    ForgottenCity = 318,
    SpaceBase = 319,

    // those of which there are several
    InitialAbilities = 401,
    /// <summary>
    /// Remembered by id under a guard event of its own, not by this number. The number serves to
    /// choose name and type.
    /// </summary>
    Box = 402,
    HuntingEvent = 403,
    PromotionOffer = 404,
    PiggyBank = 405,
    SaleEvent = 406,
    BattlePassSlot = 407,

    // what somebody tells when it comes
    Attend = 501,
    GachaTab = 502,
    ValuePicksTab = 503,
    NoAdsProducts = 504,
    NoAdsPopup = 505,
    RnSale = 506,
    CosmicKey = 507,
    RvAdditionalCurrency = 508,
    InterstitialStart = 509,
    EggCollector = 510,
    InappReview = 511,
    SuddenEnemy = 513,
}

/// <summary>Tells once when something becomes available to the player. What he had before anybody told of it is only remembered.</summary>
public static class ContentsUnlockAnalyticsHelper
{
    /// <summary>
    /// Also the width of the building range: IsUnlocked accepts building numbers 1 to 99.
    /// </summary>
    private const int FIRST_BUILDING = 100;
    private const int FIRST_ZONE = 300;
    private const string OTHER = "Other";
    private const string LV = "Lv";

    private static readonly Dictionary<EIngameButtonType, EContentsUnlock> KEY_BY_BUTTON_TYPE = new()
    {
        [EIngameButtonType.CombatBuff] = EContentsUnlock.Dinobless,
        [EIngameButtonType.MonthlyCard] = EContentsUnlock.MonthlyCard,
        [EIngameButtonType.NormalUpgrade] = EContentsUnlock.Upgrade,
        [EIngameButtonType.Cave] = EContentsUnlock.Gather,
        [EIngameButtonType.Shop] = EContentsUnlock.Shop,
        [EIngameButtonType.PermanentPass] = EContentsUnlock.PermanentPass,
        [EIngameButtonType.Codex] = EContentsUnlock.Codex,
        [EIngameButtonType.SevenDayCarnival] = EContentsUnlock.SevenDayCarnival,
        [EIngameButtonType.WorldMap] = EContentsUnlock.Worldmap,
        [EIngameButtonType.RadiationIndicator] = EContentsUnlock.RadiationIndicator,
        [EIngameButtonType.ChainOffer] = EContentsUnlock.ChainOffer,
        [EIngameButtonType.MissionCenter] = EContentsUnlock.Mission,
        [EIngameButtonType.Expedition] = EContentsUnlock.Expedition,
        [EIngameButtonType.RVSkipTicket] = EContentsUnlock.RvSkipTicket,
    };

    /// <summary>
    /// Read in three places: the static constructor makes listeners of it, RunInitialCheck catches
    /// up from it, and IsOnlyTold holds its values back in a migration session, InterstitialStart
    /// and EggCollector excepted. A new entry takes part in all three.
    /// </summary>
    private static readonly Dictionary<EGlobalEventType, EContentsUnlock> KEY_BY_BROADCAST = new()
    {
        [EGlobalEventType.Open_Attend] = EContentsUnlock.Attend,
        [EGlobalEventType.Open_CosmicKey] = EContentsUnlock.CosmicKey,
        [EGlobalEventType.Open_InappReview] = EContentsUnlock.InappReview,
        [EGlobalEventType.Open_NoAdsProducts] = EContentsUnlock.NoAdsProducts,
        [EGlobalEventType.Open_NoAdsPopup] = EContentsUnlock.NoAdsPopup,
        [EGlobalEventType.Open_SuddenEnemy] = EContentsUnlock.SuddenEnemy,
        [EGlobalEventType.Open_RnSale] = EContentsUnlock.RnSale,
        [EGlobalEventType.Open_RvAdditionalCurrency] = EContentsUnlock.RvAdditionalCurrency,
        [EGlobalEventType.Show_Interstitial] = EContentsUnlock.InterstitialStart,
        [EGlobalEventType.EggCollector_Intro] = EContentsUnlock.EggCollector,
    };

    /// <summary>Each of them by itself, and under which event it is remembered.</summary>
    private static readonly Dictionary<EGlobalEventType, (EContentsUnlock Key, EGlobalEventType Guard)> DYNAMIC_KEY_BY_BROADCAST = new()
    {
        [EGlobalEventType.OpenBox] = (EContentsUnlock.Box, EGlobalEventType.ContentsUnlock_Box),
        [EGlobalEventType.Open_HuntingEvent] = (EContentsUnlock.HuntingEvent, EGlobalEventType.ContentsUnlock_HuntingEvent),
        [EGlobalEventType.Open_PromotionOffer] = (EContentsUnlock.PromotionOffer, EGlobalEventType.ContentsUnlock_PromotionOffer),
        [EGlobalEventType.Open_PiggyBank] = (EContentsUnlock.PiggyBank, EGlobalEventType.ContentsUnlock_PiggyBank),
        [EGlobalEventType.Open_SaleEvent] = (EContentsUnlock.SaleEvent, EGlobalEventType.ContentsUnlock_SaleEvent),
    };

    /// <summary>
    /// Decides the type of the queued event alone: a member found here goes as "monetization",
    /// another as "contents".
    /// </summary>
    private static readonly HashSet<EContentsUnlock> s_monetization =
    [
        EContentsUnlock.MonthlyCard,
        EContentsUnlock.PermanentPass,
        EContentsUnlock.ChainOffer,
        EContentsUnlock.RvSkipTicket,
        EContentsUnlock.PromotionOffer,
        EContentsUnlock.PiggyBank,
        EContentsUnlock.SaleEvent,
        EContentsUnlock.BattlePassSlot,
        EContentsUnlock.GachaTab,
        EContentsUnlock.ValuePicksTab,
        EContentsUnlock.NoAdsProducts,
        EContentsUnlock.NoAdsPopup,
        EContentsUnlock.RnSale,
        EContentsUnlock.CosmicKey,
        EContentsUnlock.RvAdditionalCurrency,
        EContentsUnlock.InterstitialStart,
        EContentsUnlock.EggCollector,
    ];

    /// <summary>
    /// Init and Unsubscribe both walk this table, so the same delegate instances are registered and
    /// removed. Building 10 becomes 110, TalentBuilding; zone 11 becomes 311, LostCity, and is told
    /// with "Zone" and 11.
    /// </summary>
    private static readonly Dictionary<EGlobalEventType, Action<IEventInfo>> s_listeners = new()
    {
        [EGlobalEventType.Build] = static _ => CheckAbilities(),
        [EGlobalEventType.Upgrade] = static _ => CheckAbilities(),
        [EGlobalEventType.ClosePopupAfterUpgrade] = static _ => CheckAbilities(),
        [EGlobalEventType.Building_Interaction] = static info => TrySend((EContentsUnlock)(FIRST_BUILDING + info.EventParam)),
        [EGlobalEventType.Open_SpecificZone] = static info =>
            TrySend((EContentsUnlock)(FIRST_ZONE + info.EventParam), "Zone", info.EventParam),
        [EGlobalEventType.CompleteIngameButtonCinematic] = static info =>
        {
            // The button goes first, then the abilities, because normal abilities count only once
            // the NormalUpgrade button is unlocked.
            TrySendButton(info.EventParam);
            CheckAbilities();
        },
    };

    private static readonly Queue<(string Name, string Type, int Id)> _sendQueue = new();
    /// <summary>
    /// Null or over means nobody is emptying the queue, and the next entry starts a new coroutine.
    /// </summary>
    private static Routine? _coSend;
    /// <summary>
    /// On only within RunInitialCheck. Things found then are remembered but not sent.
    /// </summary>
    private static bool _isSilent;
    /// <summary>
    /// Outlasts the check and later calls of Init, until the callback given to Restart clears it.
    /// </summary>
    private static bool _isMigrationSession;

    /// <summary>
    /// Field initializers run before this body, so the tables are filled when it completes
    /// s_listeners. The indexer replaces an existing entry: an event type listed in two tables
    /// would keep its last listener.
    /// </summary>
    static ContentsUnlockAnalyticsHelper()
    {
        foreach (var (type, key) in KEY_BY_BROADCAST)
            s_listeners[type] = _ => TrySend(key);
        // Each kind has its own guard event, so its ids cannot be mixed up with the member numbers
        // kept under ContentsUnlock, such as box 101 with Nest.
        foreach (var (type, (key, guard)) in DYNAMIC_KEY_BY_BROADCAST)
            s_listeners[type] = info => TrySendWithId(key, guard, info.EventParam, OTHER, 0);
        Restart.Register(static () =>
        {
            _sendQueue.Clear();
            (_coSend, _isSilent, _isMigrationSession) = (null, false, false);
        });
    }

    /// <summary>With each visit to a chapter.</summary>
    public static void Init()
    {
        // Init comes with every visit. Without this, a second call would add the level and
        // experience handlers twice.
        Unsubscribe();
        foreach (var (type, listener) in s_listeners)
            EventCollector.RegistListener(type, listener);
        UserManager.OnChangedLevelEvent += OnLevelChanged;
        UserManager.OnChangedExp += OnExpChanged;
        RunInitialCheck();
    }

    /// <summary>What still waits is told at once.</summary>
    public static void Release()
    {
        Unsubscribe();
        _coSend?.Stop();
        // Forgotten, so that an entry queued after the next Init starts a fresh coroutine.
        _coSend = null;
        while (_sendQueue.Count > 0)
            SendNext();
    }

    private static void Unsubscribe()
    {
        foreach (var (type, listener) in s_listeners)
            EventCollector.UnregistListener(type, listener);
        UserManager.OnChangedLevelEvent -= OnLevelChanged;
        UserManager.OnChangedExp -= OnExpChanged;
    }

    /// <summary>
    /// Also called by RunInitialCheck with the current level, to catch up on abilities, pass slots
    /// and tabs.
    /// </summary>
    private static void OnLevelChanged(int level)
    {
        CheckAbilities();
        CheckBattlePass(level);
        CheckShopTabs();
    }

    private static void OnExpChanged(int exp)
    {
        // Spares the tab check on each gain of experience once the gacha tab is remembered. After
        // that, tabs are looked at on level changes and in Init.
        if (!EventCollector.HasEventCountWithParam(EGlobalEventType.ContentsUnlock, (int)EContentsUnlock.GachaTab))
            CheckShopTabs();
    }

    // ---- what is there already

    /// <summary>Who has played before this was told keeps silent about all that.</summary>
    private static void RunInitialCheck()
    {
        var isKnown = EventCollector.HasEventCount(EGlobalEventType.ContentsUnlock_Migrated);
        // Without the migration mark, an earlier Build tells an old player from a new one. The old
        // one gets both flags, so the check only remembers; for the new one both are false and
        // what is found is sent.
        if (!isKnown)
            _isSilent = _isMigrationSession = EventCollector.HasEventCount(EGlobalEventType.Build);
        // Only buildings and zones can pass IsUnlocked. The other kinds are caught up by the loops
        // below and by OnLevelChanged.
        foreach (var key in Enum.GetValues<EContentsUnlock>())
            if (IsUnlocked(key))
                TrySend(key);
        foreach (var button in StaticsIngameButton.GetAll())
            if (EventCollector.HasEventCountWithParam(EGlobalEventType.CompleteIngameButtonCinematic, button.ID))
                TrySendButton(button.ID);
        foreach (var (type, key) in KEY_BY_BROADCAST)
            if (EventCollector.HasEventCount(type))
                TrySend(key);
        foreach (var (type, (key, guard)) in DYNAMIC_KEY_BY_BROADCAST)
        {
            // A null result counts as no ids. Each id that has occurred is checked by itself.
            foreach (var (id, count) in EventCollector.GetParamsByCount(type) ?? [])
                if (count > 0)
                    TrySendWithId(key, guard, id, OTHER, 0);
        }
        // Must run while _isSilent still holds, or an old player's abilities, slots and tabs would
        // be sent as new.
        OnLevelChanged(UserManager.Level);
        _isSilent = false;
        // Marked last: if the check breaks off earlier, the next Init decides again who is an old
        // player.
        if (!isKnown)
            EventCollector.AddEventCount(EGlobalEventType.ContentsUnlock_Migrated);
    }

    /// <summary>Of buildings and zones.</summary>
    private static bool IsUnlocked(EContentsUnlock key)
    {
        // 115 gives building 15 and zone -185; 311 gives building 211 and zone 11. At most one of
        // the two falls within its range.
        var (building, zone) = ((int)key - FIRST_BUILDING, (int)key - FIRST_ZONE);
        // Normally a building counts once the player has interacted with it. In the silent check
        // having built it is enough, so a later first interaction is not told as new.
        if (building is > 0 and < FIRST_BUILDING)
            return EventCollector.HasEventCountWithParam(EGlobalEventType.Building_Interaction, building)
                || _isSilent && EventCollector.HasEventCountWithParam(EGlobalEventType.Build, building);
        return zone is > 0 and < 100 && EventCollector.HasEventCountWithParam(EGlobalEventType.Open_SpecificZone, zone);
    }

    private static void CheckAbilities()
    {
        foreach (var ability in StaticsAbility.GetAll())
        {
            var id = (int)ability.AbilityType;
            // Only abilities open from level 1 or below are meant. Those already remembered leave
            // here, before the page and unlock lookups.
            if (ability.UnlockLevel > 1 || EventCollector.HasEventCountWithParam(EGlobalEventType.ContentsUnlock_Ability, id))
                continue;
            // An ability is not told while its page is closed. Several events call this method
            // again, so it is caught once the page opens.
            var hasPage =
                ability.Category == EAbilityCategory.Normal
                    ? IngameButtonManager.IsUnlock(EIngameButtonType.NormalUpgrade)
                    : AbilityManager.IsCategoryContentActive(ability.Category);
            if (hasPage && AbilityManager.IsAbilityUnlocked(ability.Category, ability.AbilityType))
                TrySendWithId(EContentsUnlock.InitialAbilities, EGlobalEventType.ContentsUnlock_Ability, id, OTHER, 0);
        }
    }

    private static void CheckBattlePass(int level)
    {
        var pass = PassManager.GetPass(EPassCategory.Permanent, EPassType.Battle);
        // No pass or no group gives 0 slots, and the loop does not run.
        var slots = pass is null ? 0 : StaticsPass.GetGroup(pass.PassGroupId)?.MaxUnlockLevel ?? 0;
        var last = Math.Min(level, slots);
        // Starts from 1 each time and leaves the guard to stop repeats, so a jump from level 3 to
        // 6 still tells 4, 5 and 6. Level 7 with 5 slots ends at 5.
        for (var slot = 1; slot <= last; slot++)
            TrySendWithId(EContentsUnlock.BattlePassSlot, EGlobalEventType.ContentsUnlock_BattlePassSlot, slot, LV, slot);
    }

    private static void CheckShopTabs()
    {
        if (ShopHelper.IsOpenTab(ETabContentType.Shop_Gacha))
            TrySend(EContentsUnlock.GachaTab);
        if (ShopHelper.IsOpenTab(ETabContentType.Shop_ValuePicks))
            TrySend(EContentsUnlock.ValuePicksTab);
    }

    private static void TrySendButton(int buttonId)
    {
        // An unknown button, or one whose type is not in the table, is passed over and not
        // remembered.
        if (StaticsIngameButton.Get(buttonId) is not { } button || !KEY_BY_BUTTON_TYPE.TryGetValue(button.Type, out var key))
            return;
        // The unlock condition goes before the level: a quest button that also needs level 5 is
        // told as "Quest" with the condition's parameter. Without a listed condition, NeedLevel 8
        // gives "Lv" and 8, and NeedLevel 0 gives "Other" and 0.
        var type = button.UnlockConditionTypeEnum switch
        {
            EGlobalEventType.CompleteQuest => "Quest",
            EGlobalEventType.CompleteOnboarding => "Tutorial",
            EGlobalEventType.Open_SpecificZone => "Zone",
            EGlobalEventType.PurchaseIAP => "Purchase",
            _ => button.NeedLevel > 0 ? LV : OTHER,
        };
        var id = type switch
        {
            LV => button.NeedLevel,
            OTHER => 0,
            _ => button.UnlockConditionParam,
        };
        TrySend(key, type, id);
    }

    // ---- telling

    private static void TrySend(EContentsUnlock key, string unlockType = OTHER, int unlockId = 0)
    {
        // Listeners compute the key from a number, which may have no member: building 7 gives 107
        // and is dropped here, unremembered.
        if (Enum.IsDefined(key))
            TrySend(key, EGlobalEventType.ContentsUnlock, (int)key, ToName(key), 0, unlockType, unlockId);
    }

    /// <summary>
    /// The id becomes part of the name, as in "box_3". Pass slots share the one name
    /// "battle_pass_slot" and are told apart by id and unlock id.
    /// </summary>
    private static void TrySendWithId(EContentsUnlock key, EGlobalEventType guard, int id, string unlockType, int unlockId) =>
        TrySend(key, guard, id, key == EContentsUnlock.BattlePassSlot ? ToName(key) : $"{ToName(key)}_{id}", id, unlockType, unlockId);

    private static void TrySend(
        EContentsUnlock key,
        EGlobalEventType guard,
        int guardParam,
        string name,
        int id,
        string unlockType,
        int unlockId
    )
    {
        if (EventCollector.HasEventCountWithParam(guard, guardParam))
            return;
        // Remembered before the flags are asked, so what is held back now is not sent later
        // either.
        EventCollector.AddEventCount(guard, 1, guardParam);
        // In a migration session this still holds back broadcast kinds and the hunting, promotion,
        // piggy bank and sale events, whose first sighting may not be the first. Boxes, buildings
        // and zones are sent again once the silent check is over.
        if (_isSilent || _isMigrationSession && IsOnlyTold(key))
            return;
        AnalyticsHelper.Progress.SendEvent_ContentUnlock(name, unlockType, unlockId);
        _sendQueue.Enqueue((name, s_monetization.Contains(key) ? "monetization" : "contents", id));
        // True when there is no coroutine or the last one is over. A running one picks up the new
        // entry itself, since its loop asks for the count again after each frame.
        if (_coSend is not { IsOver: false })
            _coSend = App.Coroutine(Co_Send());
    }

    /// <summary>Nobody knows whether the player had it before.</summary>
    private static bool IsOnlyTold(EContentsUnlock key) =>
        key is EContentsUnlock.HuntingEvent or EContentsUnlock.PromotionOffer or EContentsUnlock.PiggyBank or EContentsUnlock.SaleEvent
        || key is not (EContentsUnlock.InterstitialStart or EContentsUnlock.EggCollector) && KEY_BY_BROADCAST.ContainsValue(key);

    /// <summary>One in a frame: there is much to tell with each.</summary>
    private static IEnumerator Co_Send()
    {
        while (_sendQueue.Count > 0)
        {
            SendNext();
            yield return null;
        }
    }

    private static void SendNext()
    {
        // The queue must not be empty, as Dequeue would throw; both callers check the count first.
        // Taking the entry out before sending keeps Release from sending it again.
        var (name, type, id) = _sendQueue.Dequeue();
        AnalyticsHelper.ProgressMeaningful.SendContentsUnlockStat(name, type, id);
    }

    /// <summary>LostCity is "lost_city".</summary>
    private static string ToName(EContentsUnlock key) =>
        JsonNamingPolicy.SnakeCaseLower.ConvertName($"{key}").Replace("shop7", "shop_7", StringComparison.Ordinal);
}
