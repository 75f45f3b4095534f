/*
 * Serves the lookup tables of the ally statue: grades, the buffs of each group, the material of
 * each tier and the texts of the view. GenerateDef wraps a raw row, and OnInit then builds the
 * sorted lists and dictionaries that the static lookups read through Instance. A grade is found by
 * the friends' summed levels, its BuffGroupID leads to an AllyStatueBuffGroup, and its Tier leads
 * to a material. The grades must be sorted before ExcutePostProcessing links each one to the next.
 */
namespace Tallgrove.Allies;

public enum EStatueBuffType
{
    None = -1,
    Damage = 1,
    Hp = 2,
    Meat = 3,
}

public enum EStatueMatType
{
    Undefined = -1,
    Stone = 1,
    Bronze = 2,
    Silver = 3,
    Gold = 4,
}

public sealed class AllyStatueGradeDef(AllyStatueGradeData rawData) : DefBase<AllyStatueGradeData>(rawData)
{
    public int Grade => _rawData.grade;
    public int Tier => _rawData.tier;

    /// <summary>The friends' levels together from which it is reached.</summary>
    public int AllyLvSum => _rawData.ally_lv_sum;
    public int BuffGroupID => _rawData.group;
    public AllyStatueGradeDef? NextGrade { get; private set; }
    /// <summary>
    /// The last grade has no next one and returns its own sum, so the ceiling is never missing.
    /// With sums 0, 10 and 30 the second grade gives 30, and so does the third.
    /// </summary>
    public int NextGradeCeiling => (NextGrade ?? this).AllyLvSum;

    /// <summary>
    /// Needs the list that OnInit fills; on an empty list GetNext finds nothing and NextGrade would
    /// stay null.
    /// </summary>
    public override void ExcutePostProcessing() => NextGrade = StaticsAllyStatueGrade.GetNext(this);
}

public sealed class StaticsAllyStatueGrade : StaticsBase<StaticsAllyStatueGrade, AllyStatueGradeDef, AllyStatueGradeData>
{
    /// <summary>
    /// Ascending by AllyLvSum. GetByAllyLvSum, GetByGrade and GetNext rely on this order;
    /// GetByGrade therefore also expects grade numbers to rise along with the sums.
    /// </summary>
    private readonly List<AllyStatueGradeDef> _ordered = [];
    /// <summary>
    /// Each tier's list ascends by Grade, so a position in it plus 1 is the star count.
    /// </summary>
    private readonly Dictionary<int, List<AllyStatueGradeDef>> _byTier = [];

    /// <summary>The highest grade that these levels reach; below the first one, the first. None only without any.</summary>
    public static AllyStatueGradeDef? GetByAllyLvSum(int allyLvSum)
    {
        // FindLast searches from the end, so the first hit has the largest sum that is still
        // reached. With sums 0, 10 and 30, a total of 15 gives the grade at 10.
        var grades = Instance._ordered;
        return grades.FindLast(def => def.AllyLvSum <= allyLvSum) ?? grades.FirstOrDefault();
    }

    /// <summary>The closest below for a grade that is none, or the first.</summary>
    public static AllyStatueGradeDef? GetByGrade(int grade) =>
        Instance._ordered.FindLast(def => def.Grade <= grade) ?? Instance._ordered.FirstOrDefault();

    /// <summary>
    /// A tier without grades counts 0 stars.
    /// </summary>
    public static int GetTotalStarCountInTier(int tier) => Instance._byTier.GetValueOrDefault(tier)?.Count ?? 0;

    /// <summary>Which of its tier it is, from 1.</summary>
    public static int GetStarCountInTier(AllyStatueGradeDef? def) =>
        def is null ? 0 : (Instance._byTier.GetValueOrDefault(def.Tier)?.FindIndex(other => other.Grade == def.Grade) ?? -1) + 1;

    /// <summary>
    /// Behind the last grade the index equals the list's length, and ElementAtOrDefault turns that
    /// into null.
    /// </summary>
    internal static AllyStatueGradeDef? GetNext(AllyStatueGradeDef def) =>
        Instance._ordered.ElementAtOrDefault(Instance._ordered.IndexOf(def) + 1);

    protected override AllyStatueGradeDef GenerateDef(AllyStatueGradeData rawData) => new(rawData);

    protected override void OnGenerateFields()
    {
        // OnInit only appends, so both must be empty before it runs again; otherwise every grade
        // would be listed twice and the star totals would double.
        _ordered.Clear();
        _byTier.Clear();
    }

    protected override bool OnInit()
    {
        _ordered.AddRange(OnGetAll(DataBase.TYPE_BY.ID).OrderBy(static def => def.AllyLvSum));
        // Sorted anew by Grade, because the tier lists need grade order whatever order the level
        // sums have.
        foreach (var def in _ordered.OrderBy(static def => def.Grade))
            _byTier.AddTo(def.Tier, def);
        return true;
    }
}

public sealed class AllyStatueBuffDef(AllyStatueBuffData rawData) : DefBase<AllyStatueBuffData>(rawData)
{
    public int GroupID => _rawData.group;
    public int Order => _rawData.order;
    public EStatueBuffType BuffType => (EStatueBuffType)_rawData.buff_type;

    /// <summary>For meat 0.05 is 5 %.</summary>
    public float Value => _rawData.value;
}

/// <summary>All that one grade gives.</summary>
public sealed class AllyStatueBuffGroup : IEnumerable<AllyStatueBuffDef>
{
    private readonly List<AllyStatueBuffDef> _ordered;
    private readonly Dictionary<EStatueBuffType, AllyStatueBuffDef> _byType = [];

    public int GroupID { get; }
    public int Count => _ordered.Count;
    /// <summary>
    /// An index outside the list gives null instead of throwing: with three buffs, both -1 and 3
    /// do.
    /// </summary>
    public AllyStatueBuffDef? this[int index] => index >= 0 && index < _ordered.Count ? _ordered[index] : null;

    /// <summary>
    /// Goes through defs twice, once to sort and once to fill the dictionary, so it must be a
    /// sequence that can be enumerated again.
    /// </summary>
    public AllyStatueBuffGroup(int groupID, IEnumerable<AllyStatueBuffDef> defs)
    {
        GroupID = groupID;
        _ordered = [.. defs.OrderBy(static def => def.Order)];
        // Of two buffs of one type the dictionary keeps the one that comes first in defs, not the
        // one with the lower Order. The sorted list keeps both.
        foreach (var def in defs)
            if (!_byType.TryAdd(def.BuffType, def))
                Log.Error($"[AllyStatueBuffGroup] group({groupID}) 에 buff_type({(int)def.BuffType})이 중복입니다.");
    }

    public AllyStatueBuffDef? GetByBuffType(EStatueBuffType type) => _byType.GetValueOrDefault(type);

    public bool TryGetByBuffType(EStatueBuffType type, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out AllyStatueBuffDef? def) =>
        _byType.TryGetValue(type, out def);

    /// <summary>
    /// Hands out the list's own struct enumerator, so a foreach over the group itself allocates
    /// nothing; through the interfaces below it gets boxed.
    /// </summary>
    public List<AllyStatueBuffDef>.Enumerator GetEnumerator() => _ordered.GetEnumerator();

    IEnumerator<AllyStatueBuffDef> IEnumerable<AllyStatueBuffDef>.GetEnumerator() => GetEnumerator();

    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();
}

public sealed class StaticsAllyStatueBuff
    : StaticsBaseWithGroups<StaticsAllyStatueBuff, AllyStatueBuffDef, AllyStatueBuffData, AllyStatueBuffGroup>
{
    protected override AllyStatueBuffDef GenerateDef(AllyStatueBuffData rawData) => new(rawData);

    protected override int GroupOf(AllyStatueBuffDef def) => def.GroupID;

    protected override AllyStatueBuffGroup GenerateGroup(int groupID, IEnumerable<AllyStatueBuffDef> defs) => new(groupID, defs);
}

public sealed class AllyStatueMatDef : DefBase<AllyStatueMatData>
{
    public int Tier => _rawData.tier;
    /// <summary>
    /// Stays Undefined when the raw number is unknown, and StaticsAllyStatueMat leaves such a row
    /// out.
    /// </summary>
    public EStatueMatType MatType { get; } = EStatueMatType.Undefined;

    public AllyStatueMatDef(AllyStatueMatData rawData)
        : base(rawData)
    {
        // Checked because a cast accepts any number: 3 becomes Silver, while 7 is logged and
        // leaves Undefined.
        if (Enum.IsDefined((EStatueMatType)rawData.mat))
            MatType = (EStatueMatType)rawData.mat;
        else
            Log.Error($"[AllyStatueMatDef] mat({rawData.mat})이 EStatueMatType 에 정의되어 있지 않습니다. ID: {ID}");
    }
}

/// <summary>What the statue is made of in each tier.</summary>
public sealed class StaticsAllyStatueMat : StaticsBase<StaticsAllyStatueMat, AllyStatueMatDef, AllyStatueMatData>
{
    private readonly Dictionary<int, AllyStatueMatDef> _byTier = [];

    public static EStatueMatType GetMatTypeByTier(int tier) =>
        Instance._byTier.GetValueOrDefault(tier)?.MatType ?? EStatueMatType.Undefined;

    protected override AllyStatueMatDef GenerateDef(AllyStatueMatData rawData) => new(rawData);

    protected override void OnGenerateFields() => _byTier.Clear();

    protected override bool OnInit()
    {
        // The first usable row of a tier wins and a later one is only logged. An Undefined row is
        // skipped before TryAdd, so it does not take the tier's place.
        foreach (var def in OnGetAll(DataBase.TYPE_BY.ID))
            if (def.MatType != EStatueMatType.Undefined && !_byTier.TryAdd(def.Tier, def))
                Log.Error($"[StaticsAllyStatueMat] tier({def.Tier})가 중복입니다. ID: {def.ID}");
        return true;
    }
}

/// <summary>How the statue tells what it gives. The id is the kind of buff.</summary>
public sealed class AllyStatueViewDef(AllyStatueViewData rawData) : DefBase<AllyStatueViewData>(rawData)
{
    public string DescLocaleKey => _rawData.desc_locale;
    public string DescLocale => DescLocaleKey.Locale();
}

public sealed class StaticsAllyStatueView : StaticsBase<StaticsAllyStatueView, AllyStatueViewDef, AllyStatueViewData>
{
    protected override AllyStatueViewDef GenerateDef(AllyStatueViewData rawData) => new(rawData);
}
