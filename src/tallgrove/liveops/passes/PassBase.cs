namespace Tallgrove.LiveOps;

public enum EPassCategory
{
    Unknown = -1,
    Permanent = 0,
    Limited = 1,
}

/// <summary>How far the player is, as the bar of a pass tells it.</summary>
/// <param name="MaxValue">What the next step needs.</param>
public readonly record struct PassProgressInfo(float CurrentValue, float MaxValue, int CurrentStep)
{
    public float GetNormalizedProgress() => MaxValue > 0 ? Math.Clamp(CurrentValue / MaxValue, 0, 1) : 0;
}

/// <summary>
/// Presents for getting on with something. A pass says what that is; its presents stand in the table, and what the player has
/// of them in a document. An event makes its own and gives it to <see cref="PassManager.RegisterPass"/>.
/// </summary>
public abstract partial class PassBase
{
    private const int INVALID_PASS_GROUP_ID = -1;

    private IReadOnlyList<StepItemsData>? _steps;
    private int _toldStage;

    /// <summary>The player has got on, or has taken or bought something.</summary>
    public event Action? Changed;

    // ---- what a pass adds

    public abstract EPassCategory PassCategory { get; }
    public abstract EPassType PassType { get; }
    public abstract string PassViewPrefabPath { get; }
    public abstract string TitleKey { get; }
    public abstract string DescKey { get; }

    /// <summary>Which run of an event it belongs to.</summary>
    public virtual string AnalyticsRunId => "Permanent";

    /// <summary>The player can see it.</summary>
    public virtual bool IsUnlocked => true;

    /// <summary>The player has not looked at it yet.</summary>
    public virtual bool IsGuideHandActived => false;

    protected abstract PassSaveData? LoadSaveData();
    protected abstract int GetPassGroupId();
    protected abstract int GetCurrentStage();
    public abstract PassProgressInfo OnGetProgressInfo();

    /// <summary>Listens for what gets the player on, and answers with <see cref="OnProgressChanged"/>.</summary>
    protected abstract void SubscribeProgressEvent();
    protected abstract void UnsubscribeProgressEvent();

    /// <summary>Where presents come from, as reports name it.</summary>
    protected abstract string GetAnalyticsFreeDetail();
    protected abstract string GetAnalyticsPaidDetail();

    // ---- its presents

    protected PassSaveData? SaveData { get; private set; }
    protected PassGroup? Group { get; private set; }

    public int PassGroupId => GetPassGroupId();
    public int CurrentStage => GetCurrentStage();

    /// <summary>None when its table says nothing: then it has nothing to show, either.</summary>
    public IReadOnlyList<StepItemsData> Steps => _steps ??= BuildSteps();

    /// <summary>Something can be taken.</summary>
    public bool HasRedDot
    {
        get
        {
            var stage = CurrentStage;
            foreach (var step in Steps)
                if (step.HasDueItem(stage))
                    return true;
            return false;
        }
    }

    /// <summary>The stage up to which the player has seen the locks open.</summary>
    internal int PrevShownLevel
    {
        get => SaveData?.PrevShownLevel ?? 0;
        set
        {
            if (SaveData is not { } saveData || saveData.PrevShownLevel == value)
                return;
            saveData.PrevShownLevel = value;
            saveData.ReserveSave();
        }
    }

    public void Init()
    {
        SaveData = LoadSaveData();
        UnsubscribeProgressEvent();
        SubscribeProgressEvent();
        _ = Steps; // who asks for the stage needs the group
        _toldStage = CurrentStage;
    }

    public void Release()
    {
        UnsubscribeProgressEvent();
        PopupManager.DestroyPopup(ref _popup);
        (_steps, Group, SaveData, Changed) = (null, null, null, null);
    }

    protected void OnProgressChanged(int stage)
    {
        if (stage == _toldStage)
            return;
        _toldStage = stage;
        TellChanged();
    }

    protected void TellChanged()
    {
        Guard.TellAll(Changed);
        _popup?.RefreshWithUnlockAnimation();
    }

    /// <summary>That of the group which the permanent passes have just now.</summary>
    protected static int FindPermanentGroup(Func<PassABGroupDef, int> which) =>
        StaticsPassABGroup.Get(RemoteConfigCacher.GetInt(RemoteConfig.AB_PASS_GROUP, 0)) is { } groups
            ? which(groups)
            : INVALID_PASS_GROUP_ID;

    /// <summary>The last step in which the player has reached something.</summary>
    internal int FindCurrentStep()
    {
        var stage = CurrentStage;
        var (best, found) = (-1, 0);
        for (var i = 0; i < Steps.Count; i++)
            if (Steps[i].IndexOf(stage) is >= 0 and var row && Steps[i].Data[row].Stage >= best)
                (best, found) = (Steps[i].Data[row].Stage, i);
        return found;
    }

    /// <summary>Once, also when there is nothing: the fault is told once.</summary>
    private IReadOnlyList<StepItemsData> BuildSteps()
    {
        var groupID = GetPassGroupId();
        if (StaticsPass.GetGroup(groupID) is not { } group)
            Log.Error($"PassGroup을 가져올 수 없습니다. passType={PassType}, groupId={groupID}");
        else if (group.PassTypeEnum != PassType)
            Log.Error($"그룹의 pass_type이 다릅니다. passType={PassType}, groupId={groupID}, groupPassType={group.PassTypeEnum}");
        else
        {
            Group = group;
            return [.. group.GroupBy(static def => def.Step).OrderBy(static step => step.Key).Select(BuildStep)];
        }
        return [];
    }

    private StepItemsData BuildStep(IGrouping<int, PassDef> step, int index)
    {
        var rows = new List<ItemsByStageData>();
        foreach (var level in step.GroupBy(static def => def.UnlockLevel).OrderBy(static level => level.Key))
            if (level.FirstOrDefault(static def => !def.Paid) is { } free && level.FirstOrDefault(static def => def.Paid) is { } paid)
                rows.Add(new ItemsByStageData(level.Key, ItemOf(free), ItemOf(paid)));
            else
                Log.Warning(
                    $"무료·유료 행이 쌍으로 없어 단계를 건너뜁니다. groupId={Group!.GroupID}, step={step.Key}, unlockLevel={level.Key}"
                );
        return new StepItemsData([.. rows]) { Purchased = SaveData?.IsPurchased(index) ?? false };
    }

    private ItemData ItemOf(PassDef def) => new(def, SaveData?.HasReceivedReward(def.ID) ?? false);
}
