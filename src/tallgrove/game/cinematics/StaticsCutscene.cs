/*
 * Keeps the cutscene rows by id and group, and chooses the row that the current player gets.
 * AddDef fills the lookup row by row and notes which groups occur. CutsceneGroupResolver takes the
 * player's group from the remote config, checks it against those groups, and then asks the lookup
 * for one candidate after another.
 */
using System.Diagnostics.CodeAnalysis;

namespace Tallgrove.Game;

public sealed class CutsceneDef(CutsceneData rawData) : DefBase<CutsceneData>(rawData)
{
    public int CutsceneId => _rawData.cutscene_id;

    /// <summary>Players are divided into groups that may see another film; 0 is for all.</summary>
    public int Group => _rawData.group;
    public string CutscenePath => _rawData.cutscene_path;
    public bool IsSkippable => _rawData.is_skippable;
    public bool IsLoadable => ResourceLoader.IsResourceLoadable(CutscenePath);
}

public sealed class StaticsCutscene : StaticsBase<StaticsCutscene, CutsceneDef, CutsceneData>
{
    public const int COMMON_GROUP = 0;

    private readonly Dictionary<(int CutsceneId, int Group), CutsceneDef> _dictByCutsceneIdAndGroup = [];
    /// <summary>
    /// Groups with at least one accepted row. The common group is left out, so HasGroup(0) is false
    /// and callers must test for it themselves.
    /// </summary>
    private readonly HashSet<int> _groups = [];

    public static CutsceneDef? Get(int cutsceneId, int group) => Instance._dictByCutsceneIdAndGroup.GetValueOrDefault((cutsceneId, group));

    public static bool HasGroup(int group) => Instance._groups.Contains(group);

    public static List<int> GetGroups() => [.. Instance._groups.Order()];

    protected override CutsceneDef GenerateDef(CutsceneData rawData) => new(rawData);

    protected override void OnGenerateFields()
    {
        // Rows left from an earlier fill would make the new ones look like duplicates.
        _dictByCutsceneIdAndGroup.Clear();
        _groups.Clear();
    }

    protected override void AddDef(CutsceneDef def)
    {
        // The base receives the row in any case. A row with an id of 0 or less, or with a key
        // already taken, is only kept out of the lookup below.
        base.AddDef(def);
        var key = (def.CutsceneId, def.Group);
        if (def.CutsceneId <= 0)
            Log.Error($"[{nameof(StaticsCutscene)}] 행 {def.ID}의 cutscene_id({def.CutsceneId})가 올바르지 않습니다.");
        else if (_dictByCutsceneIdAndGroup.TryGetValue(key, out var first))
            Log.Error(
                $"[{nameof(StaticsCutscene)}] cutscene_id {def.CutsceneId} / group {def.Group} 행이 중복됩니다. (행 {first.ID}, {def.ID}) 먼저 나온 행 {first.ID}을 사용합니다."
            );
        else
        {
            _dictByCutsceneIdAndGroup[key] = def;
            if (def.Group != COMMON_GROUP)
                _groups.Add(def.Group);
        }
    }
}

/// <summary>Which film a player sees.</summary>
public static class CutsceneGroupResolver
{
    private const int DEFAULT_GROUP = 101;
    private const string CUTSCENE_GROUP = "CUTSCENE_GROUP";

    /// <summary>
    /// For cutscene 5 and group 102 the order is (5, 102), (5, 0), (5, 101). Group 101 does not try
    /// its own row twice, and group 0 starts at (5, 0). A group row must be loadable to be chosen,
    /// but the common row is returned as it is. Null means that no row was left.
    /// </summary>
    public static CutsceneDef? Resolve(int cutsceneId)
    {
        var group = GetCurrentGroup();
        if (group != StaticsCutscene.COMMON_GROUP && TryGetLoadableGroupDef(cutsceneId, group, out var own))
            return own;
        if (StaticsCutscene.Get(cutsceneId, StaticsCutscene.COMMON_GROUP) is { } common)
            return common;
        return group != DEFAULT_GROUP && TryGetLoadableGroupDef(cutsceneId, DEFAULT_GROUP, out var first) ? first : null;
    }

    public static int GetCurrentGroup()
    {
        // With no remote value this is 101. Group 0 is accepted without a row of its own, while
        // another group without rows is replaced by 101, which is not checked itself.
        var group = RemoteConfigCacher.GetInt(CUTSCENE_GROUP, DEFAULT_GROUP);
        if (group == StaticsCutscene.COMMON_GROUP || StaticsCutscene.HasGroup(group))
            return group;
        Log.Warning(
            $"[{nameof(CutsceneGroupResolver)}] CutsceneData에 없는 {CUTSCENE_GROUP}: {group}. 기본 그룹 {DEFAULT_GROUP}을 사용합니다."
        );
        return DEFAULT_GROUP;
    }

    public static bool TryGetLoadableGroupDef(int cutsceneId, int group, [NotNullWhen(true)] out CutsceneDef? def)
    {
        def = StaticsCutscene.Get(cutsceneId, group);
        // A missing row is an ordinary false and stays silent. A row that is there but cannot be
        // loaded goes on to the error.
        if (def is null || def.IsLoadable)
            return def is not null;
        Log.Error(
            $"[{nameof(CutsceneGroupResolver)}] 컷신 {cutsceneId}(group {group}, 행 {def.ID})를 로드할 수 없습니다. 다른 행으로 대체합니다."
        );
        return false;
    }
}
