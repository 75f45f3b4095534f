namespace Tallgrove.Eggs;

/// <summary>One hatcher as long as the game runs, also while its chapter is not there.</summary>
public sealed class EggHatcherDataInst
{
    private readonly Func<int, bool> _isOpen;
    private readonly Action<int, int> _receiveDoneEggImmediately;

    public int ID { get; }
    public int Chapter { get; }
    public int EggID { get; private set; }
    public EEggType EggType { get; private set; }

    /// <summary>When its egg began to hatch. The earliest date: there is none, or it was finished early.</summary>
    public DateTime StartDateTime { get; private set; }

    /// <summary>An egg is flying there.</summary>
    public bool IsReceivingEgg { get; private set; }

    /// <summary>Its egg cracks.</summary>
    public bool IsHatchingEgg { get; private set; }

    /// <summary>Somebody carries an egg that shall lie here.</summary>
    public bool IsOccupied { get; private set; }
    public bool HasEgg => EggType != EEggType.Unknown;

    /// <summary>It stands in the field.</summary>
    public bool IsOpen => _isOpen(ID);

    public EggHatcherDataInst(
        int id,
        int chapter,
        int eggID,
        DateTime startDateTime,
        Func<int, bool> isOpen,
        Action<int, int> receiveDoneEggImmediately
    )
    {
        ID = id;
        Chapter = chapter;
        EggID = eggID;
        StartDateTime = startDateTime;
        _isOpen = isOpen;
        _receiveDoneEggImmediately = receiveDoneEggImmediately;
        EggType = StaticsGachaEgg.Get(eggID)?.EggType ?? EEggType.Unknown;
    }

    // ---- time

    public GachaEggTimeDef? GetEggTimeData() => EggType > 0 ? StaticsGachaEggTime.Get(EggType) : null;

    public TimeSpan GetRemainTime() => TimeSpan.FromSeconds(GetRemainSeconds());

    /// <summary>0 or less: it wants to come out. Whoever has the egg collector waits less, from one moment to the next.</summary>
    public float GetRemainSeconds()
    {
        if (GetEggTimeData() is not { } time)
            return 0;
        var seconds = time.HatchTime;
        if (EggCollectManager.IsEggCollectorProductBenefitActive())
            seconds *= DefineHelper.GetDefineFloat(StaticDefine.EGGCOLLECTOR_HATCHING_TIME_PERC) / 100;
        return (float)(StartDateTime.AddSeconds(seconds) - GameClock.Now).TotalSeconds;
    }

    public void SkipTimer() => StartDateTime = DateTime.MinValue;

    public void ShortenHatchingTime(int shortenedSec) =>
        StartDateTime = StartDateTime.Ticks > shortenedSec * TimeSpan.TicksPerSecond ? StartDateTime.AddSeconds(-shortenedSec) : default;

    // ---- the egg

    public void SetOccupied(bool isOccupied) => IsOccupied = isOccupied;

    public void StartReceivingEgg(int eggID) => IsReceivingEgg = TryPut(eggID);

    public void FinishReceivingEgg() => (StartDateTime, IsReceivingEgg) = (GameClock.Now, false);

    /// <summary>While nobody is there to see it.</summary>
    public void ReceiveEggImmediately(int eggID)
    {
        if (!TryPut(eggID))
            return;
        IsReceivingEgg = false;
        _receiveDoneEggImmediately(ID, eggID);
    }

    public void StartHatchingEgg() => IsHatchingEgg = true;

    /// <summary>It stays: there was nothing in it.</summary>
    public void StopHatchingEgg() => IsHatchingEgg = false;

    public void FinishHatchingEgg() => (EggType, EggID, IsHatchingEgg) = (EEggType.Unknown, -1, false);

    public void RemoveEgg() => (EggType, EggID, StartDateTime) = (EEggType.Unknown, -1, DateTime.MinValue);

    /// <summary>An egg that still flew lies there when the player comes back.</summary>
    public void OnExitChapter() => (IsReceivingEgg, IsHatchingEgg, IsOccupied) = (false, false, false);

    private bool TryPut(int eggID)
    {
        if (StaticsGachaEgg.Get(eggID) is not { } def)
            return false;
        (EggID, EggType, StartDateTime) = (eggID, def.EggType, GameClock.Now);
        return true;
    }
}
