/*
 * Tells PassBase what sets each permanent pass apart: its document, its group of presents, its
 * current stage and the event that moves the stage. BattlePass follows the player's level.
 * LaterPass adds the quest that opens a pass and the hand that shows until its page was seen, and
 * EvolutionPass builds on it and follows the grade of the statue. Subscribe and unsubscribe must
 * name the same event and handler.
 */
namespace Tallgrove.LiveOps;

/// <summary>Presents for growing. It has three steps.</summary>
public sealed class BattlePass : PassBase
{
    public const int BATTLEPASS_ONBOARDING_ID = 7000;

    public override EPassCategory PassCategory => EPassCategory.Permanent;
    public override EPassType PassType => EPassType.Battle;
    public override string PassViewPrefabPath => "MetaFeature/BattlePass/BattlePassView";
    public override string TitleKey => LocaleKey.POPUP_LEVEL_PASS_TITLE;
    public override string DescKey => LocaleKey.POPUP_LEVEL_PASS_DESC;
    /// <summary>
    /// Hangs on the onboarding and not on the save data, so completing 7000 elsewhere also ends the
    /// hand.
    /// </summary>
    public override bool IsGuideHandActived => !RenewOnboardingManager.IsComplete(BATTLEPASS_ONBOARDING_ID);

    protected override PassSaveData? LoadSaveData() => SaveDataManager.GetData<BattlePassSaveData>();

    /// <summary>
    /// Passes only the choice of column; the lookup itself is shared with EvolutionPass.
    /// </summary>
    protected override int GetPassGroupId() => FindPermanentGroup(static groups => groups.BattlePassGroupID);

    protected override int GetCurrentStage() => UserManager.Level;

    protected override void SubscribeProgressEvent() => UserManager.OnChangedLevelEvent += OnProgressChanged;

    protected override void UnsubscribeProgressEvent() => UserManager.OnChangedLevelEvent -= OnProgressChanged;

    protected override string GetAnalyticsFreeDetail() => "level_pass_free";

    protected override string GetAnalyticsPaidDetail() => "level_pass_paid";

    public override PassProgressInfo OnGetProgressInfo()
    {
        var level = UserManager.LevelData;
        return new PassProgressInfo(level.CurrExp, level.MaxExp, level.CurrLevel);
    }

    public override void OnAfterShowPassView(PassView view)
    {
        // Explains the page on the first visit only: CompleteForced below makes IsGuideHandActived
        // false, and later visits return here.
        if (!IsGuideHandActived)
            return;
        view.Explain();
        RenewOnboardingManager.CompleteForced(BATTLEPASS_ONBOARDING_ID);
    }
}

/// <summary>One that opens with a quest. A hand shows the way until the player has looked at it.</summary>
public abstract class LaterPass(string questKey) : PassBase
{
    public sealed override EPassCategory PassCategory => EPassCategory.Permanent;

    /// <summary>
    /// Read from the remote config at each call, so a changed value takes effect without a new
    /// pass. A missing key gives 0.
    /// </summary>
    internal int UnlockQuestID => RemoteConfigCacher.GetInt(questKey, 0);

    /// <summary>
    /// An id of 0 or less keeps the pass locked. Otherwise either record is enough: a quest that
    /// QuestManager knows as completed opens the pass even if no event was counted for it.
    /// </summary>
    public override bool IsUnlocked =>
        UnlockQuestID > 0
        && (
            EventCollector.HasEventCountWithParam(EGlobalEventType.CompleteQuest, UnlockQuestID) || QuestManager.IsCompleted(UnlockQuestID)
        );

    /// <summary>
    /// Without save data the pattern fails and no hand is shown.
    /// </summary>
    public override bool IsGuideHandActived => IsUnlocked && SaveData is LaterPassSaveData { HasSeenPass: false };

    public override void OnAfterShowPassView(PassView view)
    {
        // Lets only the first visit through, so a save is reserved once and not at each opening.
        if (SaveData is not LaterPassSaveData { HasSeenPass: false } saveData)
            return;
        saveData.HasSeenPass = true;
        saveData.ReserveSave();
    }
}

/// <summary>Presents for the statue of friends.</summary>
public sealed class EvolutionPass() : LaterPass(RemoteConfig.PASS_EVOLUTION_QUEST_ID)
{
    public override EPassType PassType => EPassType.Evolution;
    public override string PassViewPrefabPath => "MetaFeature/BattlePass/EvolutionPassView";
    public override string TitleKey => LocaleKey.POPUP_EVOLUTION_PASS_TITLE;
    public override string DescKey => LocaleKey.POPUP_EVOLUTION_PASS_DESC;

    public override PassProgressInfo OnGetProgressInfo() =>
        new(AllyStatueGradeManager.AllyLevelSum, AllyStatueGradeManager.NextGradeCeiling, CurrentStage);

    protected override PassSaveData? LoadSaveData() => SaveDataManager.GetData<EvolutionPassSaveData>();

    protected override int GetPassGroupId() => FindPermanentGroup(static groups => groups.EvolutionPassGroupID);

    protected override int GetCurrentStage() => AllyStatueGradeManager.StatueGrade;

    protected override void SubscribeProgressEvent() => EventCollector.RegistListener(EGlobalEventType.StatueGradeUp, OnGradeUp);

    protected override void UnsubscribeProgressEvent() => EventCollector.UnregistListener(EGlobalEventType.StatueGradeUp, OnGradeUp);

    protected override string GetAnalyticsFreeDetail() => "evolution_pass_free";

    protected override string GetAnalyticsPaidDetail() => "evolution_pass_paid";

    /// <summary>
    /// The event brings an IEventInfo while OnProgressChanged wants a stage, so the stage is taken
    /// from CurrentStage. As a named method it can be unregistered again.
    /// </summary>
    private void OnGradeUp(IEventInfo info) => OnProgressChanged(CurrentStage);
}
