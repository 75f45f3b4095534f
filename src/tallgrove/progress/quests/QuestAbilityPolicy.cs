namespace Tallgrove.Progress;

/// <summary>Which upgrades the player's quests ask for. They ask for nothing yet.</summary>
public sealed class QuestAbilityPolicy
{
    private readonly Action _onChange;

    private QuestAbilityPolicy(Action onChange)
    {
        _onChange = onChange;
        QuestManager.OnChangeQuestStatus += OnChangeQuestStatus;
    }

    public static QuestAbilityPolicy CreatePolicyWithCallback(Action onChange) => new(onChange);

    /// <summary>A quest that points the way asks for an upgrade, whichever.</summary>
    public bool HasAbilityGuideByActiveQuests() => false;
    public List<EAbilityType>? GetAbilityTypesByActiveGuideQuests() => null;

    public void Release() => QuestManager.OnChangeQuestStatus -= OnChangeQuestStatus;

    private void OnChangeQuestStatus(EGlobalEventType type, int questID) => _onChange();
}
