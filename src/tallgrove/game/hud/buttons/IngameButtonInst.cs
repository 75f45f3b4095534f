using System.Numerics;

namespace Tallgrove.Game;

/// <summary>The button itself, as its feature has registered it.</summary>
/// <param name="CinematicStartScale">Of the icon before it flies there.</param>
public sealed record IngameButtonContext(
    Action<bool>? OnActiveButton,
    Action<float>? OnSetAlpha,
    Func<RectTransform?>? OnGetButtonRTF,
    Vector3 CinematicStartScale
)
{
    public RectTransform? ButtonRTF => OnGetButtonRTF?.Invoke().Alive();
}

/// <summary>
/// Asks whether the player has earned a button: whenever something is counted that it waits for, and when somebody registers it.
/// </summary>
public sealed class IngameButtonConditionChecker
{
    private const int CODEX_NO_QUEST_NEED_LEVEL = 1;
    private const float CODEX_NO_QUEST_NEED_EXP = 0.65f;

    private readonly IngameButtonDef _def;
    private readonly Action _onConditionMet;

    public IngameButtonConditionChecker(IngameButtonDef def, Action onConditionMet)
    {
        (_def, _onConditionMet) = (def, onConditionMet);
        if (def.Type == EIngameButtonType.CombatBuff && RemoteConfig.RVBUFF_ENABLE.RemoteConfigToInt() != 1)
            return;
        EventCollector.RegistListener(def.UnlockConditionTypeEnum, OnEvent);
        if (WaitsForQuest)
            EventCollector.RegistListener(EGlobalEventType.Move_to_Building, OnEvent);
        CheckCondition();
    }

    private bool WaitsForQuest => _def.UnlockConditionTypeEnum == EGlobalEventType.CompleteQuest;

    public void CheckCondition()
    {
        // nobody can complete a quest that is not there: then the level alone counts
        var isQuestMissing = WaitsForQuest && QuestManager.IsInited && !QuestManager.HasQuest(_def.UnlockConditionParam);
        if (
            IsLevelReached(isQuestMissing)
            && (
                isQuestMissing
                || EventCollector.GetEventCountWithParam(_def.UnlockConditionTypeEnum, _def.UnlockConditionParam)
                    >= _def.UnlockConditionCount
            )
        )
            _onConditionMet();
    }

    public void Release()
    {
        EventCollector.UnregistListener(_def.UnlockConditionTypeEnum, OnEvent);
        EventCollector.UnregistListener(EGlobalEventType.Move_to_Building, OnEvent);
    }

    private void OnEvent(IEventInfo info) => CheckCondition();

    private bool IsLevelReached(bool isQuestMissing)
    {
        var (level, exp) =
            isQuestMissing && _def.Type == EIngameButtonType.Codex
                ? (CODEX_NO_QUEST_NEED_LEVEL, CODEX_NO_QUEST_NEED_EXP)
                : (_def.NeedLevel, _def.NeedExp);
        return UserManager.LevelData.HasReached(level, exp);
    }
}

/// <summary>One kind of button: its row, how far the player has come with it, and the button if somebody has registered one.</summary>
public sealed class IngameButtonInst
{
    private readonly IngameButtonDef _def;
    private readonly IngameButtonSaveData _saveData;
    private readonly IngameButtonConditionChecker _conditionChecker;

    public IngameButtonInst(IngameButtonDef def, IngameButtonSaveData saveData, Action<IngameButtonInst> onConditionMet)
    {
        (_def, _saveData) = (def, saveData);
        _conditionChecker = new IngameButtonConditionChecker(def, () => onConditionMet(this));
    }

    public int ID => _def.ID;
    public EIngameButtonType ButtonType => _def.Type;
    public SceneObject? IconOrigin => _def.IconOrigin;
    public string LocalizedTitle => _def.TitleLocale.Locale();
    public IngameButtonContext? Context { get; private set; }
    public bool IsUnlock => _saveData.IsUnlock(ID);
    public bool IsPlayedCinematic => _saveData.IsPlayedCinematic(ID);
    public bool CanPlayCinematic => _def.CanPlayCinematic && !DEV_SkipIngameButtonCinematic;

    /// <summary>Nobody sees a button before it has been announced.</summary>
    public bool IsShown => IsUnlock && (IsPlayedCinematic || !CanPlayCinematic);
    public bool WaitsForCinematic => IsUnlock && !IsPlayedCinematic && Context is not null;

    private static bool DEV_SkipIngameButtonCinematic =>
        BuildSetting.IS_DEV && Preferences.GetInt("Cheat_Preset_SkipIngameButtonCinematic") == 1;

    public void SetContext(IngameButtonContext? context)
    {
        Context = context;
        _conditionChecker.CheckCondition();
    }

    public void SetActiveButton(bool isActive) => Guard.TellAll(Context?.OnActiveButton, isActive);

    public void SetAlpha(float alpha) => Guard.TellAll(Context?.OnSetAlpha, alpha);

    public void Release() => _conditionChecker.Release();
}
