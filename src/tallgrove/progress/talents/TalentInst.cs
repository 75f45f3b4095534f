namespace Tallgrove.Progress;

/// <summary>A talent as the board shows it.</summary>
public interface ITalentInst
{
    int ID { get; }
    string LocalizedTalentName { get; }
    string LocalizedDescription { get; }
    ETalentGrade GradeType { get; }
    ETalent Type { get; }
    ETalentUnit UnitType { get; }
    float Value { get; }
    ETalentCost CostType { get; }
    int CostValue { get; }

    /// <summary>The player's level from which it can be had.</summary>
    int NeedLevel { get; }
    int Order { get; }

    /// <summary>The player has the level, and all talents before it.</summary>
    bool IsAccessible { get; }

    /// <summary>The player can pay for it.</summary>
    bool IsCostable { get; }
    bool IsOpen { get; }
    int PaidCostValue { get; }
    Sprite? Icon { get; }
}

/// <param name="saveData">None: nothing is open.</param>
public sealed class TalentInst(TalentDef def, TalentTypeDef? typeDef, TalentSaveData? saveData) : ITalentInst
{
    private IReadOnlyList<TalentInst> _prevList = [];

    public int ID => def.ID;
    public string LocalizedTalentName => typeDef?.LocalizedTalentName ?? "";
    public string LocalizedDescription => typeDef?.GenerateLocalizedDesc(UnitType, Value) ?? "";
    public ETalentGrade GradeType => def.GradeType;
    public ETalent Type => def.TalentType;
    public ETalentUnit UnitType => def.UnitType;
    public float Value => def.TalentValue;
    public ETalentCost CostType => def.CostType;
    public int CostValue => def.CostValue;
    public int NeedLevel => def.Level;
    public int Order => def.Order;
    public Sprite? Icon => typeDef?.Icon;
    public ECurrencyType Currency => CurrencyTypeConvertHelper.ConvertFromTalentCost(CostType);

    public bool IsOpen => saveData?.GetOpen(ID) ?? false;
    public int PaidCostValue => saveData?.GetPaiedCostValue(ID) ?? 0;
    public bool IsLevelable => UserManager.Level >= NeedLevel;

    public bool IsAccessible
    {
        get
        {
            if (!IsLevelable)
                return false;
            foreach (var previous in _prevList)
                if (!previous.IsOpen)
                    return false;
            return true;
        }
    }

    /// <summary>A video costs nothing. Whether there is one shows when it is asked for.</summary>
    public bool IsCostable =>
        CostType == ETalentCost.RV || Currency != ECurrencyType.Unknown && CurrencyManager.CanAffordCost(Currency, CostValue);

    /// <param name="list">All of them must be open first.</param>
    public void LinkPrev(IReadOnlyList<TalentInst> list) => _prevList = list;
}
