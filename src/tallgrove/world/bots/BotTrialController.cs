/*
 * Runs the trial bots of one chapter. Begin equips them, stores the trial and shows the arrival,
 * whose callback starts the timer; Tick counts down, Expire pays out leftover cargo, SayGoodbye
 * shows the farewell, and later ticks try to offer the next trial. The saved segment tells where
 * things stand: with seconds left the constructor resumes the trial, and with an end offer pending
 * Tick goes on from the goodbye. End has to run before the resource is released, because the
 * context's change event is hooked to it.
 */
namespace Tallgrove.World;

/// <summary>Lends helpers for a while. The time that is left stands in the document, so a trial goes on after a restart.</summary>
public sealed class BotTrialController
{
    /// <summary>What they can do does not change while they are here.</summary>
    private sealed record AbilityData(EBotAbilityType Type, EValueUnit ValueUnit, float CurValue) : IBotWorldObjectData;

    private static readonly EBotAbilityCategory[] s_categories = [EBotAbilityCategory.CargoBot, EBotAbilityCategory.HunterBot];

    private readonly BotSaveData _saveData;
    private readonly BotChapterResource _resource;
    private readonly BotTrialSaveSegment _segment;
    private readonly BotSharedContext _context;
    /// <summary>
    /// Empty until Equip runs, and the context's lookup throws on a missing category. Paying out
    /// cargo does not use it, so the constructor can do that before any trial.
    /// </summary>
    private readonly Dictionary<EBotAbilityCategory, BotWorldInst> _worldInstsByCategory = [];
    /// <summary>
    /// Stays false during the arrival and the goodbye, although IsActive is true then.
    /// </summary>
    private bool _isTimerRunning;
    /// <summary>
    /// Not saved, so after a restart with the offer still pending the goodbye is shown once more.
    /// </summary>
    private bool _hasSaidGoodbye;

    public BotTrialController(BotSaveData saveData, BotChapterResource resource)
    {
        (_saveData, _resource, _segment) = (saveData, resource, saveData.GetOrCreateTrialSegment(resource.ChapterID));
        _context = new BotSharedContext(saveData, category => _worldInstsByCategory[category], isTrial: true);
        _context.OnChanged += resource.Refresh;
        // A resumed trial gets no film and no onStarted, so it does not count against the day
        // again. Without one, cargo that trial bots left in the save is paid out.
        if (_segment.RemainingSeconds > 0)
            Begin(_segment.GetAbility, _segment.RemainingSeconds, withFilm: false);
        else
            GrantRemainingCargo();
    }

    /// <summary>Or about to begin, or saying goodbye.</summary>
    public bool IsActive { get; private set; }

    public bool TryStartTrial(AdSupplyEtcDef rvDef, Action onStarted)
    {
        // Refusing here leaves everything unchanged: onStarted has not run, so no trial is
        // counted.
        if (IsActive || _resource.IsShowingTrialSequence || rvDef.BotTrialDurationSeconds <= 0 || StaticsAdSupplyEtc.BotTrialCount < 1)
            return false;
        Begin(type => rvDef.GetRewardParameterValue(ToParam(type)), rvDef.BotTrialDurationSeconds, withFilm: true, onStarted);
        return true;
    }

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        if (_isTimerRunning)
        {
            _segment.SetRemainingSeconds(_segment.RemainingSeconds - Time.Delta);
            _saveData.ReserveLoosySave();
            // The setter never goes below 0, so the frame that uses up the rest also ends the
            // trial.
            if (_segment.RemainingSeconds <= 0)
                Expire();
        }
        else if (IsActive || _resource.IsShowingTrialSequence || !_segment.IsEndOfferPending)
            return;
        else if (!_hasSaidGoodbye)
            SayGoodbye();
        else
            OfferNext();
    }

    /// <summary>Again and again, until the player sees it; but whoever has had all of today's trials is offered none.</summary>
    private void OfferNext()
    {
        // With no trials left the offer is skipped and the flag is cleared below. With some left,
        // an offer that could not be shown returns early, keeps the flag and is tried again on the
        // next tick.
        if (BotManager.GetRemainingDailyTrialCount(_resource.ChapterID) > 0 && !TryOfferNext())
            return;
        _segment.CompleteEndOffer();
        _saveData.Save();
    }

    private bool TryOfferNext() =>
        StaticsAdSupplyEtc.GetDef(ERewardType.BotTrial) is { BotTrialDurationSeconds: > 0 } rvDef
        && IngameRVManager.ShowBotTrialOffer(rvDef, _resource.ChapterID, AnalyticsHelper.BotTrial.SHOW_SRC_END_OFFER);

    /// <summary>The chapter is left: what they carry is the player's, and they go on when it comes back.</summary>
    public void End()
    {
        // The remaining seconds are left alone: a trial with 90 s to go resumes with 90 s when a
        // controller is next made for this chapter.
        GrantRemainingCargo();
        _context.OnChanged -= _resource.Refresh;
        (IsActive, _isTimerRunning) = (false, false);
        _saveData.Save();
    }

    /// <summary>
    /// On a resume getAbility reads the same segment that Start clears; ToDictionary has copied the
    /// values by then, so they survive.
    /// </summary>
    private void Begin(Func<EBotAbilityType, int> getAbility, float seconds, bool withFilm, Action? onStarted = null)
    {
        (IsActive, _hasSaidGoodbye) = (true, false);
        Equip(getAbility);
        // they come next time if the game is closed before they are here
        _segment.Start(BotTrialSaveSegment.SAVED_ABILITY_TYPES.ToDictionary(static type => type, getAbility), seconds);
        // Runs between Start and the save, so the daily count is written together with the trial
        // it belongs to.
        onStarted?.Invoke();
        _saveData.Save();
        // The timer starts in the callback, so the arrival takes nothing from the trial's time.
        _resource.ShowTrialStart(
            _context,
            withFilm,
            () =>
            {
                _isTimerRunning = true;
                _saveData.Save();
            }
        );
    }

    private void Equip(Func<EBotAbilityType, int> getAbility)
    {
        // Makes new holders each time, so the values of an earlier trial do not remain beside the
        // new ones.
        foreach (var category in s_categories)
            _worldInstsByCategory[category] = new BotWorldInst(category);
        Add(EBotAbilityCategory.CargoBot, EBotAbilityType.CargoBot_Count, StaticsAdSupplyEtc.BotTrialCargoCount);
        Add(EBotAbilityCategory.CargoBot, EBotAbilityType.CargoBot_Capacity, getAbility(EBotAbilityType.CargoBot_Capacity));
        Add(EBotAbilityCategory.CargoBot, EBotAbilityType.CargoBot_Speed, StaticsAdSupplyEtc.BotTrialCargoSpeed);
        Add(EBotAbilityCategory.HunterBot, EBotAbilityType.HunterBot_Count, StaticsAdSupplyEtc.BotTrialHunterCount);
        Add(EBotAbilityCategory.HunterBot, EBotAbilityType.HunterBot_Power, getAbility(EBotAbilityType.HunterBot_Power));
        Add(EBotAbilityCategory.HunterBot, EBotAbilityType.HunterBot_Capacity, getAbility(EBotAbilityType.HunterBot_Capacity));
        Add(EBotAbilityCategory.HunterBot, EBotAbilityType.HunterBot_Speed, StaticsAdSupplyEtc.BotTrialHunterSpeed);
    }

    private void Add(EBotAbilityCategory category, EBotAbilityType type, float value)
    {
        var isSpeed = type is EBotAbilityType.CargoBot_Speed or EBotAbilityType.HunterBot_Speed;
        var ability = new AbilityData(type, isSpeed ? EValueUnit.Percent : EValueUnit.Value, value);
        _worldInstsByCategory[category].AddBotWorldObjectData(ability);
    }

    /// <summary>
    /// Called for SAVED_ABILITY_TYPES only, where the last arm can mean just CargoBot_Capacity. A
    /// type added to that list needs its own arm, or it would read the carrier's capacity.
    /// </summary>
    private static EAdSupplyEtcParamType ToParam(EBotAbilityType type) =>
        type switch
        {
            EBotAbilityType.HunterBot_Capacity => EAdSupplyEtcParamType.HunterBotCapacity,
            EBotAbilityType.HunterBot_Power => EAdSupplyEtcParamType.HunterBotPower,
            _ => EAdSupplyEtcParamType.CargoBotCapacity,
        };

    /// <summary>
    /// Stops the timer first, so Tick cannot expire the trial twice. Finish is saved before the
    /// farewell, so closing the game during it still leads back to the goodbye and the offer.
    /// </summary>
    private void Expire()
    {
        _isTimerRunning = false;
        var undelivered = GrantRemainingCargo();
        AnalyticsHelper.BotTrial.SendEvent_BotTrialEnd(_resource.ChapterID, undelivered);
        _segment.Finish();
        _saveData.Save();
        SayGoodbye();
    }

    private void SayGoodbye()
    {
        // Already true after Expire, but not after a restart; it keeps Tick from starting a second
        // goodbye and a new trial from beginning meanwhile.
        IsActive = true;
        // Nothing is equipped yet if the goodbye follows a restart, so the bots get the abilities
        // kept in the segment.
        if (_worldInstsByCategory.Count == 0)
            Equip(_segment.GetAbility);
        _resource.ShowTrialEnd(
            _context,
            () =>
            {
                (IsActive, _hasSaidGoodbye) = (false, true);
                GrantRemainingCargo(); // what was still flying to them
                _saveData.Save();
            }
        );
    }

    /// <returns>How much they still carried.</returns>
    private int GrantRemainingCargo()
    {
        var carried = 0;
        foreach (var category in s_categories)
        {
            // The player's own bots share this save under lower indices and must not be paid out
            // here. ToArray takes the indices out of the live query before the loop works on the
            // cargo.
            var indices = _saveData.GetBotIndices(category).Where(static index => index >= BotChapterResource.FIRST_TRIAL_INDEX).ToArray();
            foreach (var index in indices)
            {
                // Read before Deliver, which empties the cargo. This is the raw amount: 10 carried
                // at a gain factor of 1.5 pays 15 but adds 10 here.
                carried = MathUtil.Sum(carried, _saveData.GetCargo(category, index));
                _context.Deliver(category, index);
            }
        }
        return carried;
    }
}
