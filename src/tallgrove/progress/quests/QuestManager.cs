namespace Tallgrove.Progress;

/// <summary>What the player is asked to do, on the main screen.</summary>
public sealed record QuestCard(EGlobalEventType CompletionType, int CompletionParam, bool IsClaimable = false);

public static class QuestManager
{
    /// <summary>Which of the cards somebody should follow who plays by himself.</summary>
    internal static QuestCard? AutoPlayTarget { get; set; }

    /// <summary>What a quest asks for, and which quest: it begins, is fulfilled or is over.</summary>
    public static event Action<EGlobalEventType, int>? OnChangeQuestStatus;

    /// <summary>A quest wants the player to go to the friends.</summary>
    public static event Action? OnShowAllyManagementView;

    static QuestManager() => Restart.Register(static () => (AutoPlayTarget, OnChangeQuestStatus, OnShowAllyManagementView) = (null, null, null));

    internal static void TellShowAllyManagementView() => Guard.TellAll(OnShowAllyManagementView);

    /// <summary>The kinds of enemies that somebody wants beaten.</summary>
    public static IEnumerable<EEnemyType>? GetTargetEnemyTypes() => null;

    internal static void TellChange(EGlobalEventType type, int questID) => Guard.TellAll(OnChangeQuestStatus, type, questID);

    public static bool IsCompleted(int questID) => false;
    public static void ForcedComplete(int questID) { }

    /// <summary>There is no such quest, so nobody can ever complete it.</summary>
    public static bool IsMissing(int questID) => false;

    public static bool TryGetAutoPlayTargetQuestCard(out QuestCard? card) => (card = AutoPlayTarget) is not null;
}

/// <summary>Somebody in the field who has quests to give.</summary>
public sealed class NPC : BehaviourBase
{
    private static readonly Dictionary<int, NPC> s_all = Restart.Emptied(new Dictionary<int, NPC>());

    [Set] public int ID { get; set; } = -1;

    public static bool TryGetNPC(int id, out NPC? npc) => s_all.TryGetValue(id, out npc) && npc.Exists();

    protected override void OnCreate() => s_all[ID] = this;
}
