/*
 * Holds the player's level in one line of upgrades and derives from it what the shop and the
 * helpers read. SetLevel is the single place where the level changes: it looks up the definitions
 * of the current and the next level, and values and costs are read from those two. The two
 * interfaces give the shop and the helpers separate views of the same object, so an Upgrade shows
 * in both at once.
 */
namespace Tallgrove.World;

/// <summary>An upgrade as the shop shows it.</summary>
public interface IBotAbilityViewData
{
    string Title { get; }
    string Desc { get; }
    Sprite? Thumbnail { get; }
    EBotAbilityCategory CategoryType { get; }
    EBotAbilityType Type { get; }
    EValueUnit ValueUnit { get; }
    float CurValue { get; }
    float NextValue { get; }
    int CurLevel { get; }
    int MaxLevel { get; }

    /// <summary>Unknown: there is no such cost.</summary>
    ECurrencyType CostType_1 { get; }
    ECurrencyType CostType_2 { get; }
    int CostAmount_1 { get; }
    int CostAmount_2 { get; }
    int Order { get; }
    bool IsCurrencyEnough_1 { get; }
    bool IsCurrencyEnough_2 { get; }

    /// <summary>There is a helper whom it can improve.</summary>
    bool GetIsActivated();
}

/// <summary>An upgrade as the helpers read it.</summary>
public interface IBotWorldObjectData
{
    EBotAbilityType Type { get; }
    EValueUnit ValueUnit { get; }
    float CurValue { get; }
}

/// <summary>One line of upgrades, and how far the player has it.</summary>
public sealed class BotAbilityInst : IBotAbilityViewData, IBotWorldObjectData
{
    private readonly BotAbilityDef _def;
    private readonly Func<EBotAbilityType, bool> _getIsUpgradedOnce;
    private readonly List<CostInfo> _upgradeCostInfos = [];
    private BotAbilityUpgradeDef? _curUpgradeDef;
    /// <summary>
    /// Null when the lookup finds no next level. The next value and the amounts then read as 0, the
    /// cost types as Unknown, and neither cost counts as affordable.
    /// </summary>
    private BotAbilityUpgradeDef? _nextUpgradeDef;

    public BotAbilityInst(BotAbilityDef def, int level, Func<EBotAbilityType, bool> getIsUpgradedOnce)
    {
        (_def, _getIsUpgradedOnce) = (def, getIsUpgradedOnce);
        SetLevel(level);
    }

    public int ID => _def.ID;
    public string Title => _def.TitleLocaleKey.Locale();
    public string Desc => _def.DescLocaleKey.Locale();
    public Sprite? Thumbnail => SimpleResourcePool<Sprite>.GetResource(_def.ThumbnailPath);
    public EBotAbilityCategory CategoryType => _def.BotAbilityCategory;
    public EBotAbilityType Type => _def.BotAbilityType;
    public EValueUnit ValueUnit => _def.ValueUnit;
    public float CurValue => _curUpgradeDef?.IncreaseValue ?? 0;
    public float NextValue => _nextUpgradeDef?.IncreaseValue ?? 0;
    public int CurLevel { get; private set; }
    public int MaxLevel => _def.MaxLevel;
    public bool IsMaxLevel => CurLevel >= MaxLevel;
    public ECurrencyType CostType_1 => _nextUpgradeDef?.CostType1 ?? ECurrencyType.Unknown;
    public ECurrencyType CostType_2 => _nextUpgradeDef?.CostType2 ?? ECurrencyType.Unknown;
    public int CostAmount_1 => _nextUpgradeDef?.CostAmount1 ?? 0;
    public int CostAmount_2 => _nextUpgradeDef?.CostAmount2 ?? 0;
    public int Order => _def.Order;
    public bool IsCurrencyEnough_1 => _nextUpgradeDef is not null && CurrencyManager.CanAffordCost(CostType_1, CostAmount_1);
    public bool IsCurrencyEnough_2 => _nextUpgradeDef is not null && CurrencyManager.CanAffordCost(CostType_2, CostAmount_2);

    /// <summary>It can be paid. It may have its last level all the same.</summary>
    public bool CanUpgrade => IsCurrencyEnough_1 && IsCurrencyEnough_2;

    /// <summary>The same list each time, filled anew.</summary>
    public List<CostInfo> UpgradeCostInfos
    {
        // Each read clears and refills the shared list, so a caller who wants to keep the costs
        // past the next read must copy them.
        get
        {
            _upgradeCostInfos.Clear();
            if (CostType_1 != ECurrencyType.Unknown)
                _upgradeCostInfos.Add(new CostInfo(CostType_1, CostAmount_1));
            if (CostType_2 != ECurrencyType.Unknown)
                _upgradeCostInfos.Add(new CostInfo(CostType_2, CostAmount_2));
            return _upgradeCostInfos;
        }
    }

    public bool GetIsActivated()
    {
        // Either this upgrade is the very one that CountAbilityOf gives for the category, or
        // _getIsUpgradedOnce says yes to that one.
        var count = BotWorldInst.CountAbilityOf(CategoryType);
        return Type == count || _getIsUpgradedOnce(count);
    }

    public void Upgrade()
    {
        // No payment is taken or checked here. The caller has to settle the costs first, because
        // after SetLevel the cost properties speak of the following level. At the last level the
        // call does nothing.
        if (!IsMaxLevel)
            SetLevel(CurLevel + 1);
    }

    private void SetLevel(int level)
    {
        // Only the top is limited: a saved 7 with a MaxLevel of 5 becomes 5. The parameter is
        // lowered together with CurLevel, so both lookups below use the limited level.
        CurLevel = level = Math.Min(level, MaxLevel); // a newer version may have saved more
        _curUpgradeDef = StaticsBotAbilityUpgrade.GetCurLevelDef(Type, level);
        _nextUpgradeDef = StaticsBotAbilityUpgrade.GetNextLevelDef(Type, level);
        if (_curUpgradeDef is null)
            Log.Error($"CurLevel={level}, _def.AbilityType={Type}에 해당하는 BotAbilityUpgradeDef을 찾을 수 없습니다.");
    }
}
