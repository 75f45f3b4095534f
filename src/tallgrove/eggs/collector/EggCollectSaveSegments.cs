/*
 * Holds the pieces of the egg collector's save: purchase, seller, onboarding and trial. Each
 * segment writes itself as one JSON object and reads itself back, and its values change only
 * through its own methods or Load. None of them writes to disk: EggCollectSaveData gathers them
 * and is saved by whoever made the change. The keys and the enum numbers are the stored format, so
 * changing them makes existing saves read differently.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Eggs;

public sealed class EggCollectSaveSegment : SaveSegment
{
    private const string KEY_CHAPTER_ID = "ecss_ci";
    private const string KEY_PURCHASED = "ecss_pd";

    /// <summary>
    /// -1 stands for no chapter, and Load gives the same when the key is missing.
    /// </summary>
    public int ChapterID { get; private set; } = -1;
    public bool IsPurchased { get; private set; }

    public EggCollectSaveSegment(int chapterID) => ChapterID = chapterID;

    public EggCollectSaveSegment(JsonNode? node) => Load(node);

    public void Purchase() => IsPurchased = true;

    public override JsonNode Save() => new JsonObject { [KEY_CHAPTER_ID] = ChapterID, [KEY_PURCHASED] = IsPurchased };

    /// <summary>
    /// Both values are replaced together, so nothing of the earlier state is left after a load.
    /// </summary>
    public override void Load(JsonNode? node) => (ChapterID, IsPurchased) = (node.Int(KEY_CHAPTER_ID, -1), node.Bool(KEY_PURCHASED));
}

public sealed class SellerSaveSegment : SaveSegment
{
    private const string KEY_SHOW_SELLER_INTRO = "ssst_ssit";

    /// <summary>The player knows him.</summary>
    public bool IsShowSellerIntro { get; private set; }

    /// <summary>
    /// Goes one way: only Load can set it back.
    /// </summary>
    public void ShowSellerIntro() => IsShowSellerIntro = true;

    public override JsonNode Save() => new JsonObject { [KEY_SHOW_SELLER_INTRO] = IsShowSellerIntro };

    public override void Load(JsonNode? node) => IsShowSellerIntro = node.Bool(KEY_SHOW_SELLER_INTRO);
}

/// <summary>The first eggs are carried for nothing.</summary>
public sealed class EggCollectOnboardingSegment : SaveSegment
{
    private enum EOnboardingState
    {
        /// <summary>
        /// A defined value, so a stored -1 gets through the check in Load. IsNotStart, IsInProgress
        /// and IsFinished are then all false.
        /// </summary>
        None = -1,
        Not_Started = 0,
        In_Progress = 1,
        Finished = 2,
    }

    private const string KEY_ONBOARDING_STATE = "ecos_obst";
    private const string KEY_EGG_HATCH_COUNT = "ecos_ehct";
    private const string KEY_FIRST_SHOWN_POPUP = "ecos_fspp";
    private const string KEY_SHOW_FINISH_ONBOARDING = "ecos_sfob";

    /// <summary>
    /// Starts at 0, which is Not_Started, so a new segment needs no constructor.
    /// </summary>
    private EOnboardingState _stateEnum;

    public int EggHatchCount { get; private set; }
    public bool IsFirstPopupShown { get; private set; }
    public bool IsShowFinishOnboarding { get; private set; }
    public bool IsNotStart => _stateEnum == EOnboardingState.Not_Started;
    public bool IsInProgress => _stateEnum == EOnboardingState.In_Progress;
    public bool IsFinished => _stateEnum == EOnboardingState.Finished;

    public void StartOnboarding() => _stateEnum = EOnboardingState.In_Progress;

    /// <summary>
    /// Works from any state, so a purchase can skip the onboarding altogether.
    /// </summary>
    public void FinishOnboarding() => _stateEnum = EOnboardingState.Finished;

    public void UpdateEggHatchCount() => EggHatchCount++;

    public void ShowFirstPopup() => IsFirstPopupShown = true;

    public void ShowFinishOnboarding() => IsShowFinishOnboarding = true;

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_EGG_HATCH_COUNT] = EggHatchCount,
            [KEY_ONBOARDING_STATE] = (int)_stateEnum,
            [KEY_FIRST_SHOWN_POPUP] = IsFirstPopupShown,
            [KEY_SHOW_FINISH_ONBOARDING] = IsShowFinishOnboarding,
        };

    public override void Load(JsonNode? node)
    {
        // A number outside the enum, say 7, becomes Not_Started. A plain cast would keep it, and
        // none of the three questions would be true.
        _stateEnum =
            (EOnboardingState)node.Int(KEY_ONBOARDING_STATE) is var state && Enum.IsDefined(state) ? state : EOnboardingState.Not_Started;
        EggHatchCount = node.Int(KEY_EGG_HATCH_COUNT);
        IsFirstPopupShown = node.Bool(KEY_FIRST_SHOWN_POPUP);
        IsShowFinishOnboarding = node.Bool(KEY_SHOW_FINISH_ONBOARDING);
    }
}

/// <summary>A chapter's egg collector on trial: for so many eggs, so many times a day.</summary>
public sealed class EggCollectRVSegment : SaveSegment
{
    /// <summary>
    /// Stored as numbers: new states need new numbers, and the present ones must keep theirs.
    /// </summary>
    private enum ERVState
    {
        NotStarted = 0,
        InProgress = 1,
        Finished = 2,
    }

    private const string KEY_CHAPTER_ID = "ecrv_ci";
    private const string KEY_STATE = "ecrv_st";
    private const string KEY_EGG_HATCH_COUNT = "ecrv_ehct";
    private const string KEY_TARGET_EGG_COUNT = "ecrv_tec";
    private const string KEY_DATE_UTC_TICKS = "ecrv_dt";
    private const string KEY_DAILY_REWARDED_COUNT = "ecrv_drc";
    private const string KEY_REWARDED_PLACEMENT = "ecrv_rp";

    private ERVState _state;
    /// <summary>
    /// The day that DailyRewardedCount belongs to. A new segment has DateTime.MinValue here until
    /// its first reset.
    /// </summary>
    private DateTime _dateUtc;

    public int ChapterID { get; private set; } = -1;
    public int EggHatchCount { get; private set; }
    public int TargetEggCount { get; private set; }
    public int DailyRewardedCount { get; private set; }

    /// <summary>Which offer it came from.</summary>
    public string RewardedPlacement { get; private set; } = "";
    public bool IsInProgress => _state == ERVState.InProgress;

    public EggCollectRVSegment(int chapterID) => ChapterID = chapterID;

    public EggCollectRVSegment(JsonNode? node) => Load(node);

    public bool ShouldResetDailyCount() => GameClock.IsNewDay(_dateUtc);

    /// <summary>
    /// Date and count move together. A zero without the new date would be reset again at the next
    /// check, and the uses since then would be lost.
    /// </summary>
    public void ResetDailyCount() => (_dateUtc, DailyRewardedCount) = (GameClock.Today, 0);

    /// <summary>
    /// Checks the day itself, so a count of 3 from yesterday goes to 0 and then to 1, not to 4,
    /// even if nobody has reset it before.
    /// </summary>
    public void AddDailyRewardedCount()
    {
        if (ShouldResetDailyCount())
            ResetDailyCount();
        DailyRewardedCount++;
    }

    /// <summary>
    /// A target of zero or less is ignored and leaves the segment as it was. Otherwise the hatch
    /// count starts again at 0, while the daily count is kept, because it covers all of the day's
    /// trials.
    /// </summary>
    public void StartCollectingEgg(int targetEggCount, string rewardedPlacement)
    {
        if (targetEggCount > 0)
            (TargetEggCount, _state, EggHatchCount, RewardedPlacement) = (targetEggCount, ERVState.InProgress, 0, rewardedPlacement);
    }

    /// <summary>Whoever carried it.</summary>
    public void CollectEgg() => EggHatchCount++;

    /// <summary>
    /// Only the state changes. The target, the eggs hatched, the placement and the daily count
    /// stay, and the daily limit depends on the last of them.
    /// </summary>
    public void FinishCollectingEgg() => _state = ERVState.Finished;

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_CHAPTER_ID] = ChapterID,
            [KEY_STATE] = (int)_state,
            [KEY_EGG_HATCH_COUNT] = EggHatchCount,
            [KEY_TARGET_EGG_COUNT] = TargetEggCount,
            [KEY_DATE_UTC_TICKS] = _dateUtc.Ticks,
            [KEY_DAILY_REWARDED_COUNT] = DailyRewardedCount,
            [KEY_REWARDED_PLACEMENT] = RewardedPlacement,
        };

    public override void Load(JsonNode? node)
    {
        // An undefined number, say 5, becomes NotStarted. A stored InProgress comes back with its
        // count, so a trial of 10 eggs with 4 hatched has 6 to go after a restart.
        _state = (ERVState)node.Int(KEY_STATE) is var state && Enum.IsDefined(state) ? state : ERVState.NotStarted;
        // EggCollectSaveData drops a segment that ends up with -1 here.
        ChapterID = node.Int(KEY_CHAPTER_ID, -1);
        EggHatchCount = node.Int(KEY_EGG_HATCH_COUNT);
        TargetEggCount = node.Int(KEY_TARGET_EGG_COUNT);
        _dateUtc = node.Ticks(KEY_DATE_UTC_TICKS);
        DailyRewardedCount = node.Int(KEY_DAILY_REWARDED_COUNT);
        RewardedPlacement = node.Text(KEY_REWARDED_PLACEMENT);
    }
}
