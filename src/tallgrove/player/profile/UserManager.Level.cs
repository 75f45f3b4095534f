namespace Tallgrove.Player;

/// <summary>How far the player has grown.</summary>
public struct LevelData
{
    public int CurrLevel;

    /// <summary>Within the level.</summary>
    public int CurrExp;

    /// <summary>What the level takes; 0 at the last one.</summary>
    public int MaxExp;

    /// <summary>From 0 to 1.</summary>
    public float Percent;

    /// <param name="percent">Of the way to the next level, at exactly that one: from 0 to 1.</param>
    public readonly bool HasReached(int level, float percent) => CurrLevel > level || CurrLevel == level && Percent >= percent;

    public readonly int MaxLevel
    {
        get
        {
            if (StaticsABTestHelper.GetABTestDef() is { } group)
                return StaticsLevelUpExp.GetMaxLevel(group.LevelExpGroup);
            Log.Error("[UserManager] MaxLevel를 찾을 수 없습니다.");
            return -1;
        }
    }
}

public sealed partial class UserManager
{
    private LevelData _levelData;
    private int _levelExpGroup = -1;
    private bool _isLevelUpSequenceDeferred;
    private bool _hasPendingLevelUpSequence;
    private bool _isCheat;

    public static event Action<int>? OnChangedExp;
    public static event Action<LevelData>? OnChangedLevelData;
    public static event Action<int>? OnChangedLevelEvent;

    /// <summary>The player has grown, and it is time to show it.</summary>
    public static event Action<int>? OnLevelUpSequenceEvent;

    public static int Level => Instance?._levelData.CurrLevel ?? 0;
    public static LevelData LevelData => Instance?._levelData ?? default;

    public static int Exp
    {
        get => Instance?._levelData.CurrExp ?? 0;
        set => Instance?.SetExp(value, sendNow: true);
    }

    /// <summary>The result of a level-up is for the caller to send, with its own reason.</summary>
    public static AnalyticsHelper.PlayerLevelChangeResult? SetExperience(int value) => Instance?.SetExp(value, sendNow: false);

    /// <summary>Holds the celebration back, or lets it come: once, however many levels were gained.</summary>
    public static void SetLevelUpSequenceDeferred(bool isDeferred)
    {
        if (Instance is not { } manager)
            return;
        manager._isLevelUpSequenceDeferred = isDeferred;
        manager.StartLevelUpSequence();
    }

    /// <summary>Somebody has come who can show what happened while nobody could.</summary>
    public static void StartPendingLevelUpSequence() => Existing?.StartLevelUpSequence();

    /// <summary>The levels whose presents are due. Whoever asks has to pay them: they are told only once.</summary>
    public static IEnumerable<int> TakeLevelsToCelebrate()
    {
        if (Instance is not { _saveData: var saveData })
            return [];
        var first = saveData.Levels.CelebratedLevel + 1;
        saveData.Levels.CelebratedLevel = Math.Max(saveData.Levels.CelebratedLevel, Level);
        saveData.Save(); // before anything is paid: nobody gets it twice
        return Enumerable.Range(first, Math.Max(Level + 1 - first, 0));
    }

    public static void RefreshExp() => Guard.TellAll(OnChangedExp, Exp);

    /// <summary>True once after a developer's change.</summary>
    public static bool IsCheat
    {
        get
        {
            if (Instance is not { _isCheat: true } manager)
                return false;
            manager._isCheat = false;
            return true;
        }
    }

    public static void Cheat_LevelUp() => Cheat_ExpUp(1);

    public static void Cheat_ExpUp(float ratio)
    {
        if (Instance is not { } manager)
            return;
        manager._isCheat = true;
        var requirement = StaticsLevelUpExp.GetRequireExp(manager.LevelExpGroup, Level);
        Exp = MathUtil.Sum(Exp, (int)MathF.Round(requirement * ratio));
    }

    public static void DEV_SetLevel(int level)
    {
        if (Instance is not { } manager)
            return;
        manager._isCheat = true;
        manager.SetLevel(level);
        manager._saveData.Levels.CelebratedLevel = level;
        Exp = 0;
    }

    private int LevelExpGroup
    {
        get
        {
            if (_levelExpGroup != -1)
                return _levelExpGroup;
            if (StaticsABTestHelper.GetABTestDef() is { } group)
                return _levelExpGroup = group.LevelExpGroup;
            Log.Error("[UserManager] LevelExpGroup를 찾을 수 없습니다.");
            return -1;
        }
    }

    /// <summary>At most one level at a time: what the next level does not hold is lost.</summary>
    private AnalyticsHelper.PlayerLevelChangeResult? SetExp(int value, bool sendNow)
    {
        var previousLevel = _levelData.CurrLevel;
        var maxLevel = _levelData.MaxLevel;
        if (maxLevel < 0)
        {
            _levelData.CurrExp = value;
            return TellExp(LOOSY_SAVE_WAITING_TIME);
        }
        if (previousLevel > maxLevel)
        {
            _levelData.Percent = 1;
            Guard.TellAll(OnChangedExp, _levelData.CurrExp);
            return null;
        }
        if (previousLevel == maxLevel)
        {
            (_levelData.MaxExp, _levelData.Percent) = (_levelData.CurrExp, 1);
            return TellExp();
        }

        var requirement = StaticsLevelUpExp.GetRequireExp(LevelExpGroup, previousLevel);
        (_levelData.MaxExp, _levelData.CurrExp) = (requirement, value);
        if (value < requirement)
        {
            TellProgress(value, requirement);
            _saveData.ReserveSave(LOOSY_SAVE_WAITING_TIME);
            return null;
        }
        SendFunnel(previousLevel, 1);
        var isLast = previousLevel + 1 == maxLevel;
        requirement = isLast ? 0 : StaticsLevelUpExp.GetRequireExp(LevelExpGroup, previousLevel + 1);
        var left = isLast ? 0 : Math.Max(value - requirement, 0);
        _saveData.Levels.ChangeExp(left); // first: whoever hears of the new level may save it
        SetLevel(previousLevel + 1);
        TellProgress(left, requirement);
        _saveData.ReserveSave();
        return IsInited ? AnalyticsHelper.Growth.OnPlayerLevelUp(previousLevel, _levelData.CurrLevel, _levelData.CurrExp, sendNow) : null;
    }

    private void TellProgress(int exp, int requirement)
    {
        (_levelData.CurrExp, _levelData.MaxExp) = (exp, requirement);
        _levelData.Percent = requirement == 0 ? 1 : Math.Clamp((float)exp / requirement, 0, 1);
        SendFunnel(_levelData.CurrLevel, _levelData.Percent);
        Guard.TellAll(OnChangedExp, exp);
        Guard.TellAll(OnChangedLevelData, _levelData);
        _saveData.Levels.ChangeExp(exp);
    }

    private AnalyticsHelper.PlayerLevelChangeResult? TellExp(float saveWithin = 0)
    {
        Guard.TellAll(OnChangedExp, _levelData.CurrExp);
        _saveData.Levels.ChangeExp(_levelData.CurrExp);
        _saveData.ReserveSave(saveWithin);
        return null;
    }

    private void SetLevel(int value)
    {
        var isRise = _levelData.CurrLevel > 0 && value > _levelData.CurrLevel; // what was saved is nothing new
        _levelData.CurrLevel = value;
        User.Level = value;
        User.Save();
        _saveData.Levels.ChangeLevel(value);
        _saveData.ReserveSave();
        Guard.TellAll(OnChangedLevelEvent, value);
        _hasPendingLevelUpSequence |= isRise;
        StartLevelUpSequence();
    }

    private void StartLevelUpSequence()
    {
        if (!_hasPendingLevelUpSequence || _isLevelUpSequenceDeferred || OnLevelUpSequenceEvent is null)
            return;
        if (RenewOnboardingManager.HasUiGuide)
            return; // its blind would lie over the presents
        _hasPendingLevelUpSequence = false;
        Guard.TellAll(OnLevelUpSequenceEvent, _levelData.CurrLevel);
    }

    private static void SendFunnel(int level, float percent)
    {
        if (IsInited)
            SendFunnelHelper.SendFunnelByLevelProgress(level, percent);
    }
}
