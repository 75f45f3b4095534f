/*
 * Takes over progress from two older files and passes steps between the account and the newer of
 * them. LoadOldData prefers the list of steps and derives them from a single stage number only
 * when that list is empty. Values heard from the account are written to the list file, not into
 * this object, so they count only once LoadOldData reads them.
 */
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Progress;

/// <summary>Steps in the files of earlier versions. Through the first of them they also come from the player's other devices.</summary>
public sealed partial class OnboardingSaveData
{
    private const string OLD_FILE = "onb_sav_dat";
    private const string OLDEST_FILE = "OnboardingdData";
    private const string OLDEST_KEY = "key_onboarding_type";
    private const string ACC_PLAY_STEP = "onb_ps";
    private const string ACC_COMPLETED = "onb_csi";

    /// <summary>How far one had come when the tutorial was one piece: from which stage a step was done, and in which it played.</summary>
    private static readonly (int Step, int DoneFrom, int PlaysFrom, int PlaysTo)[] s_oldStages =
    [
        (1000, 1, 0, 0),
        (1001, 2, 1, 1),
        (1002, 4, 3, 3),
        (1003, 8, 4, 6),
        (1004, 14, 10, 13),
        (1005, 19, 15, 18),
        (2000, 21, 20, 20),
        (2001, 23, 22, 22),
    ];

    public override void RegistAccountListener()
    {
        HearAccount<int>(ACC_PLAY_STEP, Acc_FetchPlayStep);
        HearAccount<List<int>>(ACC_COMPLETED, Acc_FetchCompleteStepIDs);
    }

    protected override void UpdateDataForAccount(string json)
    {
        CloudValues.Update(ACC_PLAY_STEP, PlayStepID);
        // Handed over as a new list, which later additions to the completed steps don't change.
        CloudValues.Update(ACC_COMPLETED, (List<int>)[.. _completed.CompleteStepIds]);
    }

    /// <summary>
    /// Replaces the first entry and keeps the rest: 1003 turns [1002, 1000, 1001] into [1003, 1000,
    /// 1001].
    /// </summary>
    private static void Acc_FetchPlayStep(int stepID) => WriteOldFile(stepID, ReadOldFile().Skip(1).Select(static id => id.AsInt()));

    /// <summary>
    /// The counterpart: the first entry stays. Without a file NONE takes that place, so 1000 and
    /// 1001 give [-1, 1000, 1001] and no done step is mistaken for the playing one.
    /// </summary>
    private static void Acc_FetchCompleteStepIDs(List<int> ids) => WriteOldFile(ReadOldFile().FirstOrDefault().AsInt(NONE), ids);

    /// <summary>First what plays, then what is done.</summary>
    private static void WriteOldFile(int playStep, IEnumerable<int> completed) =>
        FileSaveUtil.Save(OLD_FILE, new JsonArray([playStep, .. completed.Select(static id => (JsonNode)id)]).ToJsonString());

    private static JsonArray ReadOldFile() =>
        SaveDataJsonReader.ReadOldList(OLD_FILE, $"{nameof(OnboardingSaveData)} - TryLoad_FromSprint15");

    private void LoadOldData()
    {
        var steps = ReadOldFile();
        if (steps.Count > 0)
        {
            PlayStepID = steps[0].AsInt(NONE);
            // An entry that can't be read becomes NONE, which Add refuses.
            foreach (var id in steps.Skip(1))
                _completed.Add(id.AsInt(NONE));
            return;
        }
        var stage = SaveDataJsonReader
            .ReadOldFile(OLDEST_FILE, $"{nameof(OnboardingSaveData)} - TryLoad_FromSprint6")
            .Int(OLDEST_KEY, NONE);
        // Stage 5 marks 1000, 1001 and 1002 as done and lets 1003 play, as 5 lies between 4 and 6.
        // Stage 7 lies in no playing range, so PlayStepID stays NONE. Without a file the stage is
        // -1 and no row applies.
        foreach (var (step, doneFrom, playsFrom, playsTo) in s_oldStages)
        {
            if (stage >= doneFrom)
                _completed.Add(step);
            if (stage >= playsFrom && stage <= playsTo)
                PlayStepID = step;
        }
    }
}
