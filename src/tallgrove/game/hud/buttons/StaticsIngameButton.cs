namespace Tallgrove.Game;

public enum EIngameButtonType
{
    Unknown = -1,
    CombatBuff = 10,
    MonthlyCard = 20,
    NormalUpgrade = 30,
    Cave = 40,
    Shop = 50,
    PermanentPass = 60,
    Codex = 70,
    SevenDayCarnival = 80,
    WorldMap = 90,
    RadiationIndicator = 100,
    ChainOffer = 110,
    MissionCenter = 120,
    Expedition = 130,
    RVSkipTicket = 1000,
}

/// <summary>When a button comes to the main screen, and how it is announced.</summary>
public sealed class IngameButtonDef(IngameButtonData rawData) : DefBaseWithType<IngameButtonData, EIngameButtonType>(rawData)
{
    private readonly EIngameButtonType _type = EnumExtension.Parse<EIngameButtonType>(rawData.button_type);

    public override EIngameButtonType Type => _type;

    /// <summary>Flies to the button's place.</summary>
    public SceneObject? IconOrigin => _rawData.icon_path == "" ? null : Assets.Load<SceneObject>(_rawData.icon_path);
    public EGlobalEventType UnlockConditionTypeEnum { get; } = EnumExtension.Parse<EGlobalEventType>(rawData.unlock_condtion_type);
    public int UnlockConditionParam => _rawData.unlock_condition_param;
    public int UnlockConditionCount => _rawData.unlock_condition_value;
    public int NeedLevel => _rawData.need_level;

    /// <summary>The share of the way to the next level that it takes at exactly that level.</summary>
    public float NeedExp => _rawData.need_exp;
    public string TitleLocale => _rawData.title_locale;
    public bool CanPlayCinematic => _rawData.can_play_cinematic;
}

public sealed class StaticsIngameButton : StaticsBase<StaticsIngameButton, IngameButtonDef, IngameButtonData, EIngameButtonType>
{
    public static IngameButtonDef? GetData(EIngameButtonType buttonType) => Get(buttonType);

    protected override IngameButtonDef GenerateDef(IngameButtonData rawData) => new(rawData);
}
