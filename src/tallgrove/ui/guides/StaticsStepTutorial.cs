/*
 * Gives typed access to the rows that describe step tutorials. StaticsStepTutorial wraps a raw row
 * in a StepTutorialDef, and StepTutorialPopup looks it up by the number of an EStepTutorialType.
 */
namespace Tallgrove.Core;

/// <summary>
/// The numbers are keys into the data. Names without one count on from the name before:
/// PiggyBankPtero is 102, AwakeningPass 1006. A name put in between shifts those after it to other
/// rows.
/// </summary>
public enum EStepTutorialType
{
    None,
    AllyTag,
    Expedition,
    PiggyBankGoat = 101,
    PiggyBankPtero,
    MythicAwakening = 201,
    EggPass = 1001,
    EasterPass,
    MeteorPass,
    HalloweenPass,
    ChristmasPass,
    AwakeningPass,
}

/// <summary>What a tutorial in three pictures shows.</summary>
public sealed class StepTutorialDef(StepTutorialData rawData) : DefBase<StepTutorialData>(rawData)
{
    public int Type => _rawData.type;
    public string FirstStepPath => _rawData.first_step_path;
    public string SecondStepPath => _rawData.second_step_path;
    public string ThirdStepPath => _rawData.third_step_path;

    /// <summary>Without the #.</summary>
    public string ThemeColor => _rawData.theme_color;
    public float FirstArrowX => _rawData.first_arrow_x;
    public float FirstArrowY => _rawData.first_arrow_y;
    public float SecondArrowX => _rawData.second_arrow_x;
    public float SecondArrowY => _rawData.seconde_arrow_y;
}

public sealed class StaticsStepTutorial : StaticsBase<StaticsStepTutorial, StepTutorialDef, StepTutorialData>
{
    protected override StepTutorialDef GenerateDef(StepTutorialData rawData) => new(rawData);
}
