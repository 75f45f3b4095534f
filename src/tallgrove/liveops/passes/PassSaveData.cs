/*
 * Remembers for each pass which rewards were taken, which steps were bought and which stage was
 * last shown, and writes this to a JSON document. PassSaveData holds what all passes share;
 * LaterPassSaveData adds whether the page was seen, and AmberPassSaveData the points. Each
 * override calls its base first, so all layers write into one flat object and their keys must
 * differ. Loading replaces what is in memory.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.LiveOps;

/// <summary>What the player has of a pass. A pass of an event has a document of its own, too.</summary>
public abstract class PassSaveData : SaveDataBase
{
    /// <summary>
    /// The name of each constant is itself the key in the document, so renaming one loses what
    /// players have already stored under it.
    /// </summary>
    private const string KEY_RECEIVED_REWARD_IDS = nameof(KEY_RECEIVED_REWARD_IDS);
    private const string KEY_PREV_SEEN_LEVEL = nameof(KEY_PREV_SEEN_LEVEL);
    private const string KEY_PURCHASED_PASS_STEPS = nameof(KEY_PURCHASED_PASS_STEPS);

    private readonly HashSet<int> _receivedRewardIds = [];
    private readonly HashSet<int> _purchasedPassSteps = [];

    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>The stage that the player has seen on the page.</summary>
    public int PrevShownLevel { get; set; }

    public bool HasReceivedReward(int rewardID) => _receivedRewardIds.Contains(rewardID);

    /// <summary>
    /// Changes only the set in memory and asks for no save. Adding the same id twice changes
    /// nothing.
    /// </summary>
    public void AddReceivedReward(int rewardID) => _receivedRewardIds.Add(rewardID);

    /// <param name="stepIndex">From 0; the document counts from 1, as the shop does.</param>
    public bool IsPurchased(int stepIndex) => _purchasedPassSteps.Contains(stepIndex + 1);

    public void SetPurchased(int stepIndex) => _purchasedPassSteps.Add(stepIndex + 1);

    protected override void OnSave(JsonObject node)
    {
        node[KEY_RECEIVED_REWARD_IDS] = new JsonArray([.. _receivedRewardIds.Select(static id => JsonValue.Create(id))]);
        // A 0 is left out, and OnLoad relies on a missing key being read as 0.
        if (PrevShownLevel != 0)
            node[KEY_PREV_SEEN_LEVEL] = PrevShownLevel;
        node[KEY_PURCHASED_PASS_STEPS] = new JsonArray([.. _purchasedPassSteps.Select(static step => JsonValue.Create(step))]);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        Read(node, KEY_RECEIVED_REWARD_IDS, _receivedRewardIds);
        Read(node, KEY_PURCHASED_PASS_STEPS, _purchasedPassSteps);
        PrevShownLevel = node.Int(KEY_PREV_SEEN_LEVEL);
    }

    private static void Read(JsonObject? node, string key, HashSet<int> numbers)
    {
        // The sets live as long as the object, so numbers from an earlier load have to go first.
        numbers.Clear();
        // Drops 0 and negative numbers, and the set drops repeats: [3, 3, 0, -1, 7] becomes 3 and
        // 7. No bought step is lost by this, because step 0 is stored as 1.
        foreach (var element in node.Array(key))
            if (element.AsInt() is var number and > 0)
                numbers.Add(number);
    }
}

public sealed class BattlePassSaveData : PassSaveData
{
    public override string Filename => "battlepass";
}

/// <summary>Of a pass that opens later, and is shown to the player then.</summary>
public abstract class LaterPassSaveData : PassSaveData
{
    private const string KEY_HAS_SEEN_PASS = nameof(KEY_HAS_SEEN_PASS);

    public bool HasSeenPass { get; set; }

    protected override void OnSave(JsonObject node)
    {
        base.OnSave(node);
        node[KEY_HAS_SEEN_PASS] = HasSeenPass;
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        base.OnLoad(node, loadedVersion);
        HasSeenPass = node.Bool(KEY_HAS_SEEN_PASS);
    }
}

public sealed class EvolutionPassSaveData : LaterPassSaveData
{
    public override string Filename => "evolutionpass";
}

public sealed class AmberPassSaveData : LaterPassSaveData
{
    private const string KEY_AMBER_POINT = nameof(KEY_AMBER_POINT);

    public override string Filename => "amberpass";

    /// <summary>All amber that the player has spent since the pass opened.</summary>
    public int AmberPoint { get; private set; }

    public void AddAmberPoint(int amount) => AmberPoint = MathUtil.Sum(AmberPoint, amount);

    protected override void OnSave(JsonObject node)
    {
        base.OnSave(node);
        if (AmberPoint != 0)
            node[KEY_AMBER_POINT] = AmberPoint;
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        base.OnLoad(node, loadedVersion);
        // The count never starts below 0: a stored -5 is loaded as 0.
        AmberPoint = Math.Max(node.Int(KEY_AMBER_POINT), 0);
    }
}
