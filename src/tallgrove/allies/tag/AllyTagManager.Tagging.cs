/*
 * Runs the clocks of the tag and of the rest that follows. OnTryTag or TryTagExternalPlayer leads
 * to TagPlayer and BeginTag; the tag timer then ends in EndTag, which starts the rest. Both timers
 * share the slot _coPlayTimer, while _currTaggingTime and _currCoolTime tell by a value other than
 * -1 which one is under way. The tag adds up frame time, but the rest is measured against a fixed
 * end on the game clock. KeepProgress stores either one, and ResumeTag must run before
 * ResumeCoolTime to restore them.
 */
using System.Collections;

namespace Tallgrove.Allies;

public sealed partial class AllyTagManager
{
    /// <summary>
    /// The smallest share of TagCooltime that levels can leave. At a reduction of 0.02 per level,
    /// level 11 rests for 0.8 of it; level 40 would come to 0.22 and is held at 0.5.
    /// </summary>
    private const float MIN_TAG_COOLTIME_RATIO = 0.5f;
    private const double PROGRESS_SAVE_INTERVAL = 30;

    /// <summary>That of the tag, or that of the rest after it.</summary>
    private Routine? _coPlayTimer;

    /// <summary>Seconds that the tag has run, and that the rest still takes. -1: there is none.</summary>
    private float _currTaggingTime = NONE;
    private float _currCoolTime = NONE;
    /// <summary>
    /// The moment the rest is over, in ticks of GameClock.Now; the seconds left are derived from
    /// it.
    /// </summary>
    private long _coolTimeEndTicks;
    private double _lastProgressSaveAt;

    /// <summary>
    /// A trial with a length of its own uses that, otherwise the table decides. While nobody is
    /// tagged it is 0.
    /// </summary>
    private float TagLength =>
        _saveData is { IsAllyTrial: true, TrialTagDuration: > 0 and var length }
            ? length
            : StaticsAllyTag.GetByAllyID(_taggingAllyID)?.TagDuration ?? 0;
    private bool CanPlayRV => _saveData.DailyRVCount < _dailyRVLimit;

    // ---- the player wants to

    /// <summary>A press on the button. Who still rests gets up for a video.</summary>
    internal void OnTryTag()
    {
        // No rest is -1, so this covers both a finished rest and none at all.
        if (_currCoolTime <= 0)
            TryTagPlayer(null);
        else if (!CanPlayRV)
            ShowToast(LocaleKey.DAILY_LIMIT);
        else
            AdsHelper.RewardedVideo.Offer(ERewardedPlacement.AllyTagRV, OnSeenVideo);
    }

    private void OnSeenVideo(AnalyticsHelper.Ad.Result result)
    {
        _saveData.SetDailyRVCount(_saveData.DailyRVCount + 1);
        _saveData.SetLastDailyRVDate(GameClock.LocalNow);
        TryTagPlayer(result);
    }

    private void TryTagPlayer(AnalyticsHelper.Ad.Result? video)
    {
        var allyID = _saveData.TagReadyAllyID;
        // A running tag is not restarted. With nobody chosen the id is -1, which TagPlayer
        // refuses; count, save and analytics follow only after success.
        if (_currTaggingTime >= 0 || !TagPlayer(allyID, trialDuration: 0))
            return;
        _saveData.AddTagCount();
        _saveData.ReserveSave();
        // TagLength is right only after TagPlayer, which sets the friend and the trial flag that
        // it reads.
        video?.RecordBenefit("Buff", null, (long)TagLength);
        AnalyticsHelper.Ally.SendEvent_AllyTag(allyID, video is null ? "Normal" : "RV", _saveData.TagCount);
    }

    /// <summary>A friend on a visit, whom the player need not have.</summary>
    public static bool TryTagExternalPlayer(int allyID, float duration) => Loaded is { } manager && manager.TagPlayer(allyID, duration);

    /// <param name="trialDuration">0: it is no trial.</param>
    private bool TagPlayer(int allyID, float trialDuration)
    {
        // Tested before anything is changed, so a refused id leaves the current tag, rest and
        // choice as they were.
        if (StaticsAllyTag.GetByAllyID(allyID) is null)
        {
            Logger.Warning(nameof(TryTagPlayer), $"올바르지 않은 ID({allyID})입니다.");
            return false;
        }
        var isTrial = trialDuration > 0;
        // Must be set before BeginTag: its timer stores progress and reads TagLength by these
        // values.
        _saveData.SetIsAllyTrial(isTrial);
        _saveData.SetTrialTagDuration(isTrial ? trialDuration : NONE);
        _saveData.ClearCoolTime();
        // The visitor becomes the chosen friend, because ResumeTag finds the tagged one through
        // TagReadyAllyID. EndTag takes the choice back if the player does not own it.
        if (isTrial)
            ChangeReadyAlly(allyID);
        (_currCoolTime, _coolTimeEndTicks) = (NONE, 0);
        BeginTag(allyID, 0);
        return true;
    }

    // ---- while the player is a friend

    private void BeginTag(int allyID, float time)
    {
        (_taggingAllyID, _taggingAllyBoneType, _currTaggingTime) = (allyID, FindBoneType(allyID), time);
        // The fields above are set first, so a listener that asks IsPlayTagTime or IsTaggingAlly
        // already gets the new answer.
        Guard.TellAll(_onTagPlayer, allyID);
        Guard.TellAll(_onChangeAllyUnit, allyID, false);
        App.SwapCoroutine(ref _coPlayTimer, Co_PlayTagTimer());
        _button.Alive()?.Refresh(allyID);
        TellStats(EPlayerScreenState.TagOn);
    }

    private EAllyBoneType FindBoneType(int allyID)
    {
        // The bone type comes from the model itself. If the definition or model is missing the tag
        // still goes on, with Unknown.
        if (StaticsAlly.GetDef(allyID) is { } def && ResourceLoader.Load<RaptorModel>(def.ModelPath).Exists(out var model))
            return model.BoneType;
        Logger.Warning(nameof(FindBoneType), $"allyID({allyID})의 모델 프리팹을 로드할 수 없습니다.");
        return EAllyBoneType.Unknown;
    }

    private IEnumerator Co_PlayTagTimer()
    {
        do
        {
            KeepProgress(); // at once: a tag that is not a frame old outlives the game too
            yield return null;
            _currTaggingTime += Time.Delta;
        } while (_currTaggingTime < TagLength);
        // Emptied before EndTag, which may put the rest timer into the same slot; clearing it
        // afterwards would lose that one.
        _coPlayTimer = null;
        EndTag();
    }

    /// <summary>While nobody can play. Until <see cref="ResumeTagTime"/> the player stays a friend.</summary>
    public static void HoldTagTime()
    {
        // Drops only the timer. The time stays at 0 or more, so the strength and IsPlayTagTime
        // hold.
        if (Loaded is { _currTaggingTime: >= 0 } manager)
            App.ReleaseCoroutine(ref manager._coPlayTimer);
    }

    public static void ResumeTagTime()
    {
        // Starts only if the slot is empty, so a call without a hold before it does not restart a
        // running timer. The count goes on from _currTaggingTime.
        if (Loaded is { _currTaggingTime: >= 0, _coPlayTimer: null } manager)
            App.SwapCoroutine(ref manager._coPlayTimer, manager.Co_PlayTagTimer());
    }

    private void EndTag()
    {
        // Kept aside, since the next line wipes the field while the callbacks and the rest still
        // need the id.
        var allyID = _taggingAllyID;
        (_taggingAllyID, _taggingAllyBoneType, _currTaggingTime) = (NOBODY, EAllyBoneType.Unknown, NONE);
        ForgetTag();
        Guard.TellAll(_onResetPlayerSetup);
        Guard.TellAll(_onChangeAllyUnit, allyID, true);
        // A visitor whom the player does not own is no longer chosen, and gets no rest.
        if (!AllyManagementManager.IsCollected(_saveData.TagReadyAllyID))
            ChangeReadyAlly(NOBODY);
        else if (StaticsAllyTag.GetByAllyID(allyID) is { } def)
        {
            BeginCoolTime(allyID, CalcTagCoolTime(def, AllyManagementManager.GetAlly(allyID)?.Level ?? 1));
            AnalyticsHelper.Ad.ReachedDisplayPlacement(ERewardedPlacement.AllyTagRV);
        }
        // Comes after BeginCoolTime, so the button shows the rest at once.
        _button.Alive()?.Refresh(_saveData.TagReadyAllyID);
        TellStats(EPlayerScreenState.TagOff);
        Guard.TellAll(EvtTagEnd);
    }

    private void ForgetTag()
    {
        _saveData.SetIsAllyTrial(false);
        _saveData.ClearTrialTagDuration();
        _saveData.ClearTaggingTime();
        _saveData.ClearNormalTaggingTime();
        _saveData.ReserveSave();
    }

    // ---- while the friend rests

    /// <summary>Friends who have grown need less.</summary>
    internal static float CalcTagCoolTime(AllyTagDef def, int allyLevel) =>
        MathF.Max(1 - def.TagCooltimeReduceRatioPerLevel * Math.Max(allyLevel - 1, 0), MIN_TAG_COOLTIME_RATIO) * def.TagCooltime;

    private void BeginCoolTime(int allyID, float seconds)
    {
        (_currCoolTime, _coolTimeEndTicks) = (seconds, GameClock.Now.Ticks + (long)(seconds * TimeSpan.TicksPerSecond));
        _saveData.SetCoolTimeAllyID(allyID);
        App.SwapCoroutine(ref _coPlayTimer, Co_PlayCoolTimer());
    }

    private IEnumerator Co_PlayCoolTimer()
    {
        while (_currCoolTime > 0)
        {
            yield return null;
            // Measured anew instead of subtracting frame time, so seconds in which no frame ran
            // count as well.
            _currCoolTime = MeasureCoolTime();
            KeepProgress();
        }
        (_coPlayTimer, _currCoolTime, _coolTimeEndTicks) = (null, NONE, 0);
        _saveData.ClearCoolTime();
        _saveData.ReserveSave();
    }

    /// <summary>
    /// Divided as double before narrowing, since large tick counts exceed the precision of a float.
    /// 25,000,000 ticks left are 2.5 seconds; past the end it turns negative.
    /// </summary>
    private float MeasureCoolTime() => (float)((_coolTimeEndTicks - GameClock.Now.Ticks) / (double)TimeSpan.TicksPerSecond);

    // ---- what is kept

    private void KeepProgress()
    {
        if (_currTaggingTime >= 0)
        {
            // Trial and normal time have separate fields, and ResumeTag chooses between them by
            // the same flag.
            if (_saveData.IsAllyTrial)
                _saveData.SetTaggingTime(_currTaggingTime);
            else
                _saveData.SetNormalTaggingTime(_currTaggingTime);
        }
        else if (_currCoolTime > 0)
            _saveData.SetCoolTime(_currCoolTime);
        // The values above are set at every call, but a save is requested at most once in 30
        // seconds.
        if (Time.UnscaledNow - _lastProgressSaveAt < PROGRESS_SAVE_INTERVAL)
            return;
        _lastProgressSaveAt = Time.UnscaledNow;
        _saveData.ReserveSave();
    }

    private void ResumeTag()
    {
        var time = _saveData.IsAllyTrial ? _saveData.TaggingTime : _saveData.NormalTaggingTime;
        // Negative means that no tag was kept; 0 is a tag that had just begun and is resumed.
        if (time < 0)
            return;
        if (StaticsAllyTag.GetByAllyID(_saveData.TagReadyAllyID) is not null)
            BeginTag(_saveData.TagReadyAllyID, time);
        else
            ForgetTag();
    }

    private void ResumeCoolTime()
    {
        // A resumed tag comes first, as both would want the same timer slot.
        if (_currTaggingTime >= 0 || _saveData.CoolTime <= 0)
            return;
        // Seconds since the rest was stored: 100 left and 40 away make 60. A clock that was set
        // back counts as 0, so the rest does not grow.
        var away = Math.Max((GameClock.Now.Ticks - _saveData.CoolTimeSavedAtTicks) / (double)TimeSpan.TicksPerSecond, 0);
        var left = _saveData.CoolTime - (float)away;
        if (
            StaticsAllyTag.GetByAllyID(_saveData.CoolTimeAllyID) is { } def
            && AllyManagementManager.GetAlly(_saveData.CoolTimeAllyID) is { } ally
        )
            left = MathF.Min(left, CalcTagCoolTime(def, ally.Level)); // it may have grown since
        if (left > 0)
            BeginCoolTime(_saveData.CoolTimeAllyID, left);
        else
            _saveData.ClearCoolTime();
    }

    private static void ShowToast(string key) => IngameToastMessage.Show(key.Locale());
}
