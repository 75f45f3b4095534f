/*
 * Looks up how long an egg type takes to spawn and to hatch, in the variant group that the remote
 * config names. OnInit sorts the rows by group and type, Get picks the group, and
 * GetByGroupAndType finds the row or logs what is missing.
 */
namespace Tallgrove.Eggs;

/// <summary>How long a kind of egg takes, in seconds.</summary>
public sealed class GachaEggTimeDef(GachaEggTimeData rawData) : DefBase<GachaEggTimeData>(rawData)
{
    public int AbTestGroup => _rawData.ab_test_group;
    public int EggTypeValue => _rawData.type;

    /// <summary>Until an empty nest has one.</summary>
    public float SpawnTime => _rawData.spawn_time;
    public float HatchTime => _rawData.hatch_time;

    /// <summary>What a video takes off.</summary>
    public float SkipTimeOnAds => _rawData.skip_time_on_ads;
}

public sealed class StaticsGachaEggTime : StaticsBase<StaticsGachaEggTime, GachaEggTimeDef, GachaEggTimeData>
{
    private readonly Dictionary<int, Dictionary<int, GachaEggTimeDef>> _byGroupAndType = [];

    /// <summary>In the variant that this player plays.</summary>
    public static GachaEggTimeDef? Get(EEggType type) =>
        GetByGroupAndType(RemoteConfig.FIELD_EGG_TIME_GROUP.RemoteConfigAsInt(), (int)type);

    /// <summary>
    /// Null, after an error, when the group or the type is missing; NestDataInst then counts 0
    /// seconds, so its egg is due at once.
    /// </summary>
    public static GachaEggTimeDef? GetByGroupAndType(int group, int type)
    {
        if (!Instance._byGroupAndType.TryGetValue(group, out var byType))
            Log.Error($"[{nameof(StaticsGachaEggTime)}] 그룹 {group}에 해당하는 데이터가 없습니다. 시트를 확인해주세요.");
        else if (byType.TryGetValue(type, out var def))
            return def;
        else
            Log.Error(
                $"[{nameof(StaticsGachaEggTime)}] 그룹 {group}에 해당하는 데이터들 중 알 타입 {type}을 가지고 있는 데이터가 없습니다. 시트를 확인해주세요."
            );
        return null;
    }

    protected override bool OnInit()
    {
        foreach (var def in OnGetAll(DataBase.TYPE_BY.ID))
        {
            var byType = _byGroupAndType.GetOrAdd(def.AbTestGroup, static _ => []);
            // The first row of a group and type stays; a later one is reported and dropped.
            if (!byType.TryAdd(def.EggTypeValue, def))
                Log.Error(
                    $"[{nameof(StaticsGachaEggTime)}] 그룹 {def.AbTestGroup}의 데이터에 알 타입 {def.EggTypeValue}이 여러개 존재합니다. 시트를 확인해주세요."
                );
        }
        return true;
    }

    /// <summary>
    /// TryAdd keeps old rows, so without this another OnInit would report the same types as
    /// duplicates.
    /// </summary>
    protected override void OnGenerateFields() => _byGroupAndType.Clear();

    protected override GachaEggTimeDef GenerateDef(GachaEggTimeData rawData) => new(rawData);
}
