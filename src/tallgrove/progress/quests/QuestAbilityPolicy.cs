/*
 * Passes on quest status changes that concern ability upgrades, and tells which abilities the
 * active quests ask for. The constructor subscribes Tell to the static QuestManager event, so an
 * instance stays referenced and goes on being called until Release takes it off. The callbacks
 * share one delegate field, which Tell calls only for Upgrade and Upgrade_SpecificAbility.
 */
using static Corvane.Statics.EGlobalEventType;

namespace Tallgrove.Progress;

/// <summary>What an upgrade button wants to know of the quests.</summary>
public sealed class QuestAbilityPolicy
{
    private readonly List<EAbilityType> _abilityTypes = [];
    private Action? _onChangeQuestStatus;

    private QuestAbilityPolicy() => QuestManager.OnChangeQuestStatus += Tell;

    public static QuestAbilityPolicy CreatePolicyWithCallback(Action callback) => new() { _onChangeQuestStatus = callback };

    public void RegisterOnChangeQuestStatus(Action callback) => _onChangeQuestStatus += callback;

    public void UnregisterOnChangeQuestStatus(Action callback) => _onChangeQuestStatus -= callback;

    public void Release()
    {
        QuestManager.OnChangeQuestStatus -= Tell;
        _onChangeQuestStatus = null;
    }

    public bool HasAbilityGuideByActiveQuests() => QuestManager.HasActiveAbilityUpgradeGuideQuest();

    /// <summary>The list is used again for the next question.</summary>
    public List<EAbilityType>? GetAbilityTypesByActiveGuideQuests()
    {
        // Null means that QuestManager gave no list, an empty result that no quest in it names a
        // defined ability. Two quests with the same ability give it twice.
        if (QuestManager.GetActiveQuestInstsWithGuide(Upgrade_SpecificAbility) is not { } quests)
            return null;
        _abilityTypes.Clear();
        foreach (var quest in quests)
            if (Enum.IsDefined((EAbilityType)quest.CompletionParam))
                _abilityTypes.Add((EAbilityType)quest.CompletionParam);
        return _abilityTypes;
    }

    private void Tell(EGlobalEventType type, int questID)
    {
        if (QuestHelper.IsAbilityUpgradeGuideQuest(type))
            Guard.TellAll(_onChangeQuestStatus);
    }
}
