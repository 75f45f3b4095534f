namespace Tallgrove.Eggs;

/// <summary>One nest as long as the game runs, also while its chapter is not there.</summary>
public sealed class NestDataInst
{
    private readonly NestDef _def;
    private DateTime _endDateTimeUtc;

    public int DefID => _def.ID;
    public int GroupID => _def.GroupID;
    public int NestIndex => _def.Index;
    public int ZoneID => _def.ZoneID;
    public int Chapter => StageHelper.TryGetChapterAndStageFromZoneId(ZoneID, out var chapter, out _) ? chapter : -1;
    public int ZoneUnlockLevel => _def.ZoneDef?.UnlockLevel ?? -1;
    public bool IsOpen => _def.ZoneDef is { } zone && zone.UnlockLevel <= UserManager.Level;
    public EEggType EggType { get; private set; } = EEggType.Unknown;
    public bool HasEgg => EggType != EEggType.Unknown;

    /// <summary>Somebody is on the way to take its egg.</summary>
    public bool IsOccupied { get; private set; }

    /// <summary>Which egg of its row lies there, or comes next.</summary>
    public int EggGerateOrder { get; private set; }
    public int EggID => _def.GetEggIDByOrder(EggGerateOrder);
    public DateTime StartDateTimeUtc { get; private set; }

    /// <summary>Seconds until there is an egg; 0 or less when one is due.</summary>
    public float CurrRemainTime => (float)(_endDateTimeUtc - GameClock.Now).TotalSeconds;

    public NestDataInst(NestDef def, EggGenerateSegment? segment)
    {
        _def = def;
        if (segment is null)
            return;
        Read(segment);
    }

    private void Read(EggGenerateSegment segment)
    {
        EggGerateOrder = segment.EggGenerateOrderIndex;
        StartSpawnTime(segment.StartedDateUtc);
    }

    /// <summary>An egg that never came into a house lies here again.</summary>
    public void TakeBack(EggGenerateSegment segment)
    {
        if (!segment.IsFull || segment.EggGenerateOrderIndex == EggGerateOrder)
            return;
        EggType = EEggType.Unknown;
        Read(segment);
    }

    public void SetOccupied(bool isOccupied) => IsOccupied = isOccupied;

    public void SetEggTypeForeced(EEggType eggType) => EggType = eggType;

    public void ResetEggGenerateOrder() => EggGerateOrder = 0;

    public void UpdateTime()
    {
        if (!HasEgg && GameClock.Now >= _endDateTimeUtc)
            EggType = CurrentKind();
    }

    public bool TryRemoveAndReturnEgg(out int eggID)
    {
        eggID = EggID;
        EggType = EEggType.Unknown;
        EggGerateOrder++;
        StartSpawnTime(GameClock.Now);
        return true;
    }

    /// <summary>From its first egg on, at once.</summary>
    public void Restart()
    {
        (EggType, EggGerateOrder) = (EEggType.Unknown, 0);
        StartSpawnTime(DateTime.MinValue);
    }

    /// <param name="start">Since when it has been empty; the earliest date makes the next egg due at once.</param>
    private void StartSpawnTime(DateTime start)
    {
        var seconds = CurrentKind() is var kind && kind != EEggType.Unknown ? StaticsGachaEggTime.Get(kind)?.SpawnTime ?? 0 : 0;
        (StartDateTimeUtc, _endDateTimeUtc) = (start, start.AddSeconds(seconds));
    }

    private EEggType CurrentKind() => StaticsGachaEgg.Get(EggID)?.EggType ?? EEggType.Unknown;
}
