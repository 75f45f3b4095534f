/*
 * Keeps one runtime buff for each table row and switches it on and off by the game's clock.
 * OnPreInit builds them and revives the sustainable ones from the save. After that Activate and
 * End change the state, and both update the save data before Tell informs the listeners, the
 * player's stats and the toast. CheckBuffTime, run by the frame caller, ends what has run out and
 * stores the time left at intervals. Other classes get a buff as IRewardBuff, from which
 * RewardBuffExtensions works out seconds, texts and stat bonuses.
 */
namespace Tallgrove.Ads;

public enum ERewardBuffType
{
    Unknown = -1,
    MeatAmount = 1,
    AttackDamage = 2,
    Exp = 3,
    Speed = 4,
    CargoCapacity = 5,
}

public interface IRewardBuff
{
    int BuffId { get; }
    string BuffName { get; }
    string LocalizedBuffName { get; }
    bool IsActivated { get; }

    /// <summary>On the game's clock, which stands still while the game is closed.</summary>
    double EndTime { get; }
    bool IsPermanant { get; }

    /// <summary>It goes on after a restart with what was left.</summary>
    bool IsSustainable { get; }
    bool ShowEffect { get; }

    /// <summary>0.2 means a fifth more.</summary>
    float RateValue { get; }
    float DurationSec { get; }
    ERewardBuffType BuffType { get; }
}

public static class RewardBuffExtensions
{
    /// <summary>
    /// Never negative: with EndTime 100 and the clock at 130 it gives 0.
    /// </summary>
    public static double SecondsLeft(this IRewardBuff buff) => Math.Max(0, buff.EndTime - Time.Now);

    /// <summary>
    /// 0.2 gives +20%. Halves go to the even number, so 0.125 becomes 12.5 and then +12%.
    /// </summary>
    public static string ToRateText(this float rate) => $"+{MathF.Round(rate * 100)}%";

    /// <summary>
    /// The name of the enum member is part of the path, so renaming one loses its picture:
    /// MeatAmount, activated, loads RVBuff/MeatAmount_PopUp_ICN_Activated.
    /// </summary>
    public static Sprite? GetPicture(this ERewardBuffType type, bool isActivated) =>
        ResourceLoader.Load<Sprite>($"RVBuff/{type}_PopUp_ICN_{(isActivated ? "Activated" : "Deactivated")}");

    /// <summary>What it adds to a stat now.</summary>
    public static float GetStat(this IRewardBuff? buff, EStatType type) =>
        buff is { IsActivated: true } && StatOf(buff.BuffType) == type ? buff.RateValue : 0;

    /// <summary>
    /// Null for a type without a stat. Null equals no EStatType, so GetStat gives 0 for it.
    /// </summary>
    private static EStatType? StatOf(ERewardBuffType type) =>
        type switch
        {
            ERewardBuffType.MeatAmount => EStatType.Meat_Acquisition_Up,
            ERewardBuffType.AttackDamage => EStatType.Damage,
            ERewardBuffType.Exp => EStatType.Exp_Up,
            ERewardBuffType.Speed => EStatType.Move_Speed,
            ERewardBuffType.CargoCapacity => EStatType.Capacity,
            _ => null,
        };
}

/// <summary>What makes the player better for a while, or for good: each row of the table is one.</summary>
public sealed class RewardBuffManager : ManagerBase<RewardBuffManager>
{
    private const double UPDATE_INTERVAL = 5;
    private const float TOAST_SECONDS = 2;

    private sealed class RewardBuffInst(RewardBuffDef def) : IRewardBuff
    {
        public int BuffId => def.ID;
        public string BuffName => def.Name;
        public string LocalizedBuffName => def.NameLocaleKey.Locale();
        public bool IsActivated { get; set; }
        public double EndTime { get; set; }
        public bool IsPermanant => def.IsPermanent;
        public bool IsSustainable => def.IsSustainable;
        public bool ShowEffect => def.ShowEffect;
        public float RateValue => def.RateValue;
        public float DurationSec => def.DurationSec;
        public ERewardBuffType BuffType => def.BuffType;
    }

    private readonly Dictionary<int, RewardBuffInst> _buffs = [];
    private RewardBuffSaveData _saveData = null!;
    private FrameCaller? _frames;
    private double _lastUpdateTime;
    private Action<IRewardBuff>? _onChangeBuff;

    public static IRewardBuff? GetRewardBuff(int buffId) => Instance?.Find(buffId);

    /// <summary>For its whole time from now on, also when it runs already.</summary>
    /// <param name="result">The video that has paid for it.</param>
    public static void ActivateBuff(int buffId, AnalyticsHelper.Ad.Result? result) => Instance?.Activate(buffId, result);

    public static void DeactivateBuff(int buffId)
    {
        if (Instance?.Find(buffId) is { IsActivated: true } buff)
            Instance.End(buff);
    }

    public static void RegisterOnChangeBuffCallBack(Action<IRewardBuff> callback)
    {
        if (Instance is { } manager)
            manager._onChangeBuff += callback;
    }

    public static void UnregisterOnChangeBuffCallBack(Action<IRewardBuff> callback) => Existing?._onChangeBuff -= callback;

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        foreach (var def in StaticsRewardBuff.GetAll())
        {
            var buff = _buffs[def.ID] = new RewardBuffInst(def);
            // Revived quietly, without listeners, toast or event count. With 90 seconds saved and
            // the clock at 10, the buff ends at 100.
            if (buff.IsSustainable && _saveData.TryGetRemainingTime(def.ID, out var left))
                (buff.IsActivated, buff.EndTime) = (true, Time.Now + left);
        }
        _frames = FrameCaller.Create("REWARD_BUFF_MANAGER", CheckBuffTime);
        return true;
    }

    protected override void OnRelease() => _frames.Alive()?.Release();

    private RewardBuffInst? Find(int buffId)
    {
        if (_buffs.TryGetValue(buffId, out var buff))
            return buff;
        Logger.Warning(nameof(Find), $"Cannot find RV Buff (id : {buffId})");
        return null;
    }

    private void Activate(int buffId, AnalyticsHelper.Ad.Result? result)
    {
        if (Find(buffId) is not { } buff)
            return;
        // Has to be read before the next statement sets IsActivated.
        var isNew = !buff.IsActivated;
        (buff.IsActivated, buff.EndTime) = (true, Time.Now + buff.DurationSec);
        // The time starts over and does not add up: a buff of 600 seconds with 200 left has 600
        // again.
        _saveData.SetRemainingTime(buffId, buff.DurationSec);
        _saveData.Save(); // it has been paid for
        // A permanent buff reports no duration; for others the fraction is cut off, 90.5 to 90.
        result?.RecordBenefit("Buff", null, buff.IsPermanant ? null : (long)buff.DurationSec);
        // A renewal ends here: the event count and the listeners hear only of a buff that was off
        // before.
        if (!isNew)
            return;
        EventCollector.AddEventCount(EGlobalEventType.ActivateBuff, 1, buffId);
        Tell(buff, EPlayerScreenState.BuffOn);
    }

    private void End(RewardBuffInst buff)
    {
        (buff.IsActivated, buff.EndTime) = (false, 0);
        // Without the entry the buff is not revived at the next start. Its state is off by now, so
        // listeners called by Tell read a bonus of 0.
        _saveData.Remove(buff.BuffId);
        _saveData.ReserveSave();
        Tell(buff, EPlayerScreenState.BuffOff);
    }

    private void Tell(RewardBuffInst buff, EPlayerScreenState change)
    {
        Guard.TellAll(_onChangeBuff, buff);
        PlayerStatManager.NotifyChanged();
        CombatStatToastViewManager.TryShow(change);
    }

    private void CheckBuffTime()
    {
        var isAnyRunning = false;
        // End changes the fields of a buff and not the dictionary, so it may be called inside this
        // loop.
        foreach (var buff in _buffs.Values)
        {
            if (!buff.IsActivated || buff.IsPermanant)
                continue;
            isAnyRunning = true;
            // At exactly EndTime the buff still runs; it ends at the first check after that.
            if (buff.EndTime >= Time.Now)
                continue;
            IngameToastMessage.ShowGoodNews(LocaleKey.TOAST_BUFF_RV_END.Locale(buff.LocalizedBuffName), TOAST_SECONDS);
            End(buff);
        }
        // Limits how often the save is touched. The stored time may therefore lag by some 5
        // seconds, which a player gets back after a sudden stop.
        if (!isAnyRunning || Time.Now - _lastUpdateTime < UPDATE_INTERVAL)
            return;
        _lastUpdateTime = Time.Now;
        // Comes after the first loop, so a buff that has just ended is not written back.
        foreach (var buff in _buffs.Values)
            if (buff is { IsActivated: true, IsPermanant: false })
                _saveData.SetRemainingTime(buff.BuffId, (float)buff.SecondsLeft());
        _saveData.ReserveSave();
    }
}
