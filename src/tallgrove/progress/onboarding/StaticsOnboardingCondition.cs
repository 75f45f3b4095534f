namespace Tallgrove.Progress;

/// <summary>When a step of the guidance begins. Its id is the number of the step.</summary>
public sealed class OnboardingConditionDef : DefBase<OnboardingConditionData>
{
    /// <summary>Unknown: only a feature can begin it.</summary>
    public EGlobalEventType ConditionType { get; }
    public int Param => _rawData.param;
    public int Value => _rawData.value;

    /// <summary>Goes on when the game is opened again.</summary>
    public bool ShowOnRestart => _rawData.show_on_restart;

    public OnboardingConditionDef(OnboardingConditionData rawData)
        : base(rawData) => ConditionType = EnumExtension.Parse<EGlobalEventType>(rawData.condition_type);
}

public sealed class StaticsOnboardingCondition : StaticsBase<StaticsOnboardingCondition, OnboardingConditionDef, OnboardingConditionData>
{
    public static OnboardingConditionDef? GetByConditionAndParam(EGlobalEventType type, int param)
    {
        foreach (var def in GetAll())
            if (def.ConditionType == type && def.Param == param)
                return def;
        return null;
    }

    protected override OnboardingConditionDef GenerateDef(OnboardingConditionData rawData) => new(rawData);
}
