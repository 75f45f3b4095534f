namespace Tallgrove.Allies;

/// <summary>A friend whom one may be for a while before one has it.</summary>
public sealed class AllyTrialDef(AllyTrialData rawData) : DefBase<AllyTrialData>(rawData)
{
    public int AllyId => _rawData.ally_id;

    /// <summary>In seconds.</summary>
    public float TrialDuration => _rawData.trial_duration;

    /// <summary>It comes when the player next enters a hatcher.</summary>
    public bool StartByHatcher => _rawData.start_by_hatcher;

    /// <summary>After the first time, a video pays for each further one.</summary>
    public bool IsRVEnabled => _rawData.is_rv_enabled;
    public string BehaviourPath => _rawData.behaviour_path;
    public string ButtonPath => _rawData.button_path;
    public string PopupPath => _rawData.popup_path;
}

public sealed class StaticsAllyTrial : StaticsBase<StaticsAllyTrial, AllyTrialDef, AllyTrialData>
{
    protected override AllyTrialDef GenerateDef(AllyTrialData rawData) => new(rawData);
}

/// <summary>What the feature that invites a friend knows about the visit.</summary>
/// <param name="isValid">False: it is over.</param>
/// <param name="getProductId">What sells the friend; 0: nobody does.</param>
/// <param name="canShowWorld">It may also stand in the field.</param>
public sealed class AllyTrialHandler(
    int id,
    Func<bool> isValid,
    Func<TimeSpan> getRemainTime,
    Func<int> getProductId,
    Func<bool> canShowWorld
)
{
    public int Id => id;
    public bool IsValid => isValid();

    public TimeSpan GetRemainTime() => getRemainTime();

    public int GetProductId() => getProductId();

    public bool CanShowWorld() => canShowWorld();
}

/// <summary>An invitation, and a visit from the moment in which it begins.</summary>
public sealed class AllyTrialInst(AllyTrialDef def, AllyTrialHandler handler)
{
    public AllyTrialDef Def => def;
    public AllyTrialHandler Handler => handler;
    public int Id => def.ID;
    public bool IsValid => handler.IsValid;

    /// <summary>It has waited long enough.</summary>
    public bool IsReady { get; set; } = !def.StartByHatcher;
}
