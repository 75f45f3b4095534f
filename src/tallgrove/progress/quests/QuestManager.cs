namespace Tallgrove.Progress;

/// <summary>What the player is asked to do, on the main screen.</summary>
public sealed record QuestCard(EGlobalEventType CompletionType, int CompletionParam, bool IsClaimable = false);

public static class QuestManager
{
    /// <summary>Which of the cards somebody should follow who plays by himself.</summary>
    internal static QuestCard? AutoPlayTarget { get; set; }

    static QuestManager() => Restart.Register(static () => AutoPlayTarget = null);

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
