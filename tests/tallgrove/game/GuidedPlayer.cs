/*
 * Plays through the game's own auto play, switching it off where a person would pause and on again
 * afterwards. Step runs once a frame: it settles the auto play, passes a newly read page to
 * Errands, lets Live look for something to upgrade, and measures how long nothing told the player
 * what to do. Live also gives the hero his Habits, which do the hunting and the errands. The
 * reading of IsReading keeps _page up to date, and the rest of Step relies on that.
 */
namespace Tallgrove.Tests.Game;

/// <summary>Does what a new player is shown, and else what anybody would do who likes it here.</summary>
internal sealed class GuidedPlayer
{
    private const int CAVE = 13;
    private const int TALENTS = 10;
    private const double SECONDS_BETWEEN_PAGES = 20;
    private const double SECONDS_BETWEEN_QUESTIONS = 0.25;
    /// <summary>
    /// Counted in Time.UnscaledNow, while the two above are counted in Time.Now.
    /// </summary>
    private const double SECONDS_TO_READ = 2;

    /// <summary>Where he can become stronger, one after the other.</summary>
    private static readonly (Func<bool> IsWorthIt, Action Open)[] s_pages =
    [
        (
            static () =>
                BuildingManager.IsBuildingActive(CAVE)
                && AllyManagementManager.AllySet?.Values.Any(AllyManagementManager.CanAutoPlayUpgrade) == true,
            static () => AllyManagementManager.ShowView()
        ),
        (static () => BuildingManager.IsBuildingActive(TALENTS) && TalentManager.CanUpgradeTalent(), static () => TalentManager.ShowView()),
        (
            static () => WantedFarm is { } farm && FarmManager.HasNotification(farm),
            static () => FarmManager.ShowPopUpView(WantedFarm!.Value)
        ),
        (
            static () =>
                !Habits.IsSaving(ECurrencyType.Amber)
                && AbilityManager.IsCategoryContentActive(EAbilityCategory.Special)
                && AbilityManager.IsUpgradableInCategory(EAbilityCategory.Special),
            static () => AbilityManager.ShowAbilityPopup(EAbilityCategory.Special)
        ),
        PageOf(EAbilityCategory.PurpleAmber, ECurrencyType.PurpleAmber),
        PageOf(EAbilityCategory.Mutant, ECurrencyType.MutantMeat),
        PageOf(EAbilityCategory.Ancient, ECurrencyType.Lapis),
        (
            static () =>
                !Habits.IsSaving(ECurrencyType.Meat)
                && IngameButtonManager.IsShown(EIngameButtonType.NormalUpgrade)
                && AbilityManager.IsUpgradableInCategory(EAbilityCategory.Normal),
            static () => AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal)
        ),
    ];

    /// <summary>
    /// Where a quest wants a certain ability of this tree, the page waits until that one can be
    /// bought. Otherwise any upgrade in it is reason enough to open it.
    /// </summary>
    private static (Func<bool>, Action) PageOf(EAbilityCategory tree, ECurrencyType price) =>
        (
            () =>
                !Habits.IsSaving(price)
                && AbilityManager.IsCategoryContentActive(tree)
                && AbilityManager.IsUpgradableInCategory(tree)
                && (Errands.WantedAbility(tree) is not { } ability || AbilityManager.CanAutoPlayPurchase(tree, ability)),
            () => AbilityManager.ShowAbilityPopup(tree)
        );

    /// <summary>
    /// Null without such a quest. The page's Open takes the value unchecked, which holds because
    /// Live calls it directly after IsWorthIt.
    /// </summary>
    private static int? WantedFarm =>
        QuestManager.GetActiveQuestInsts(EGlobalEventType.Farm_UpgradeAnyBySpecificFarm)?.FirstOrDefault()?.CompletionParam;

    /// <summary>
    /// Raised before it is used, so the first look begins with the second page and comes to the
    /// first one last.
    /// </summary>
    private int _lastPage;
    /// <summary>
    /// Infinity makes the first differences negative, so LongestDoubt stays at 0 until he has been
    /// told something once.
    /// </summary>
    private double _toldAt = double.PositiveInfinity;
    private double _looksAgainAt;
    private double _asksAgainAt;
    private double _readsUntil;
    private object? _page;
    /// <summary>
    /// The page last given to Errands.Use. It differs from _page from the moment a page changes
    /// until it has been read.
    /// </summary>
    private object? _used;
    /// <summary>
    /// Once set, auto play is started again even outside the InGame state, for example while a
    /// chapter loads.
    /// </summary>
    private bool _hasBegun;

    /// <summary>The longest time for which nothing told the player what to do.</summary>
    public double LongestDoubt { get; private set; }

    /// <summary>Does everything but press what lies in the light.</summary>
    public bool IsStubborn { get; init; }

    /// <summary>Before the game begins.</summary>
    public GuidedPlayer() => AutoPlayManager.IsAvailable = true;

    /// <summary>Each frame.</summary>
    public void Step()
    {
        var isFree = GameManager.CurrentStateKey == GameManagerStateType.InGame;
        // before there is a chapter to play in
        if (!_hasBegun && SceneObject.Find<AssetDownloadPopup>() is IAutoPlayable { IsReady: true } question)
            question.AutoPlay(null);
        // IsReading must stay the first operand: it has to run each frame, because reading it is
        // what notices a new page.
        if (IsReading || IsStubborn && RenewOnboardingManager.HasUiGuide)
            AutoPlayManager.Instance.SetDefaultType(EDefaultType.None);
        else if (
            (isFree || _hasBegun || PopupManager.HasShowing || RenewOnboardingManager.HasUiGuide || ContentUnlockCinematicManager.IsPlaying)
            && !AutoPlayManager.IsRunning
        )
        {
            _hasBegun = true;
            AutoPlayManager.Instance.Init(EDefaultType.Autoplay, null); // a chapter that begins at once has not done so
            AutoPlayManager.Instance.SetDefaultType(EDefaultType.Autoplay);
        }
        // Once for each change of page, after the reading time. When the last page closes this
        // passes null, without delay.
        if (_used != _page && !IsReading)
            Errands.Use(_used = _page);
        if (isFree && StageHelper.GetPlayer().Exists(out var player))
            Live(player);
        if (Time.Now < _asksAgainAt)
            return;
        _asksAgainAt = Time.Now + SECONDS_BETWEEN_QUESTIONS;
        // Being out of the game counts as being told. Told last at 10 seconds and again at 14, he
        // has been in doubt for about 3.75, as it is sampled every quarter of a second.
        if (!isFree || IsTold)
            _toldAt = Time.Now;
        LongestDoubt = Math.Max(LongestDoubt, Time.Now - _toldAt);
    }

    private void Live(PlayableCharacter player)
    {
        // Asked each time, so a hero whose object is new gets Habits of his own.
        if (!player.Object.Get<Habits>().Exists())
            player.Object.Add<Habits>().Init(player);
        // Leaves the timer alone, so a look that falls due while he is busy or carries an egg
        // happens as soon as he is free.
        if (Time.Now < _looksAgainAt || MainScreen.IsHidden || IsBusy || player.IsCarry)
            return;
        _looksAgainAt = Time.Now + SECONDS_BETWEEN_PAGES;
        CareForFriends();
        // Goes on from the page after the last one opened and round the end of the list, so a page
        // that is always worth it cannot keep the others from their turn. If none is worth it, the
        // index ends where it began.
        for (var i = 0; i < s_pages.Length; i++)
        {
            _lastPage = (_lastPage + 1) % s_pages.Length;
            if (!s_pages[_lastPage].IsWorthIt())
                continue;
            s_pages[_lastPage].Open();
            break;
        }
    }

    /// <summary>All that can have a bed in the cave, the strongest first.</summary>
    private static void CareForFriends()
    {
        if (!BuildingManager.IsBuildingActive(CAVE) || AllyManagementManager.Loaded is not { } cave)
            return;
        foreach (var slot in AllyManagementManager.GetSlotList())
            if (slot.SlotState == ESlotState.Unlocked && CurrencyManager.CanAffordCost(slot.UnlockPriceType, slot.UnlockPrice))
                cave.UnlockSlot(slot);
        // Asked after the beds, so that one unlocked just now can already be taken into account.
        if (AllyManagementManager.HasAutoSetNotice)
            cave.TryAutoEquipTeam();
    }

    /// <summary>Nobody presses in the moment in which something appears.</summary>
    private bool IsReading
    {
        // Changes state when read. A new page on top starts the time afresh: one that appears at
        // 30 is read until 32. No page sets the end to 0, which is long past.
        get
        {
            object? page = PopupManager.GetShowingAutoPlayables().LastOrDefault();
            if (page != _page)
            {
                (_page, _readsUntil) = (page, page is null ? 0 : Time.UnscaledNow + SECONDS_TO_READ);
                if (page is not null)
                    Log.Info($"[GuidedPlayer] reads {page.GetType().Name}");
            }
            return Time.UnscaledNow < _readsUntil;
        }
    }

    private static bool IsBusy =>
        GlobalScheduler.HasSchedule
        || PopupManager.HasShowing
        || RenewOnboardingManager.HasUiGuide
        || RenewOnboardingManager.IsFocusingOnboardingTarget;

    /// <summary>An arrow, a message, a card or a popup says it.</summary>
    public static bool IsTold =>
        PopupManager.HasShowing
        || RenewOnboardingManager.HasUiGuide
        || RenewOnboardingManager.IsArrowPlaying
        || RenewOnboardingManager.IsFocusingOnboardingTarget
        || MainScreen.IsHidden
        || SceneObject.FindAll<QuestCard>().Exists(static card => card.IsValid);
}
