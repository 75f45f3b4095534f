/*
 * Keeps two flags per trial ID, free trial completed and cinematic played, and writes them as a
 * JSON array with one object per trial. An ID without an entry reads as false for both, so nothing
 * has to be registered beforehand.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Allies;

/// <summary>Who has been tried for free, and who has introduced itself.</summary>
public sealed class AllyTrialSaveData : SaveDataBase
{
    /// <summary>
    /// These keys are the stored format; renaming one cuts off the values already saved under it.
    /// </summary>
    private const string KEY_TRIALS = "astst";
    private const string KEY_ID = "id";
    private const string KEY_FREE_TRIAL = "hcft";
    private const string KEY_CINEMATIC = "hpc";

    private readonly Dictionary<int, (bool HasCompletedFreeTrial, bool HasPlayedCinematic)> _trials = [];

    public override string Filename => "ally_trial";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public bool HasCompletedFreeTrial(int id) => _trials.GetValueOrDefault(id).HasCompletedFreeTrial;

    public bool HasPlayedCinematic(int id) => _trials.GetValueOrDefault(id).HasPlayedCinematic;

    /// <summary>
    /// Starts from the stored pair, or from two false flags, so that setting one leaves the other
    /// as it was.
    /// </summary>
    public void CompleteFreeTrial(int id) => _trials[id] = _trials.GetValueOrDefault(id) with { HasCompletedFreeTrial = true };

    public void PlayCinematic(int id) => _trials[id] = _trials.GetValueOrDefault(id) with { HasPlayedCinematic = true };

    protected override void OnSave(JsonObject node) =>
        node[KEY_TRIALS] = new JsonArray([
            .. _trials.Select(static trial =>
                (JsonNode)
                    new JsonObject
                    {
                        [KEY_ID] = trial.Key,
                        [KEY_FREE_TRIAL] = trial.Value.HasCompletedFreeTrial,
                        [KEY_CINEMATIC] = trial.Value.HasPlayedCinematic,
                    }
            ),
        ]);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Loading replaces what is in memory instead of merging. If an ID occurs twice, the later
        // entry wins.
        _trials.Clear();
        foreach (var trial in node.Array(KEY_TRIALS))
            _trials[trial.Int(KEY_ID, -1)] = (trial.Bool(KEY_FREE_TRIAL), trial.Bool(KEY_CINEMATIC));
    }
}
