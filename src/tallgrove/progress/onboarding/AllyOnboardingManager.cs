/*
 * Keeps the done phases in a dictionary that is read from the file at the first question and
 * written back when Complete brings something new. The guidance widgets come from the view of the
 * other lessons while that is alive, otherwise from an overlay made here on demand. Release drops
 * both the dictionary and the own overlay, so the next use starts from the file again.
 */
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Progress;

/// <summary>
/// How far somebody has come, from when all first lessons were one piece. The friends' lesson still counts its phases by these numbers.
/// </summary>
public enum EOnboardingType
{
    Unknown = -1,
    Find_Nest = 0,
    Find_NPC = 1,
    Kill_Enemy = 2,
    Return_Nest = 3,
    Return_Nest_Done = 4,
    MainAbility_Start = 5,
    MainAbility_Progress_1 = 6,
    MainAbility_Progress_2 = 7,
    MainAbility_End = 8,
    Show_Shop_Btn = 9,
    Egg_Start = 10,
    Egg_Bring = 11,
    Egg_Wait = 12,
    Egg_Hatch = 13,
    Egg_Hatch_Done = 14,
    Ally_Start = 15,
    Ally_SlotOpen = 16,
    Ally_Equip = 17,
    Ally_LevelUp = 18,
    Ally_End = 19,
    MainQuest = 20,
    MainQuest_Done = 21,
    SpecialAbility = 22,
    SpecialAbility_Done = 23,
    Done = 100,
}

public sealed record AllyOnboardingData(int ID, bool IsComplete)
{
    private const string KEY_ID = "id";
    private const string KEY_IS_COMPLETE = "is_cmpt";

    /// <summary>
    /// An entry without an id gets Unknown, -1, and is kept under that number like the rest.
    /// </summary>
    public static AllyOnboardingData Load(JsonNode? node) =>
        new(node.Int(KEY_ID, (int)EOnboardingType.Unknown), node.Bool(KEY_IS_COMPLETE));

    public JsonObject Save() => new() { [KEY_ID] = ID, [KEY_IS_COMPLETE] = IsComplete };
}

/// <summary>
/// Remembers which phases of the friends' first lesson are done, in a file of its own, and lends the widgets with which somebody is led.
/// </summary>
public static class AllyOnboardingManager
{
    private const string VIEW_PATH = "OnboardingView";
    private const string FILE_NAME = "AllyOnboarding";
    private const string KEY_DICT = "dict";

    /// <summary>
    /// Null means not read yet, which differs from empty: IsComplete loads on null only.
    /// </summary>
    private static Dictionary<int, AllyOnboardingData>? _dict;
    /// <summary>
    /// Only this view is destroyed in Release; the one borrowed from RenewOnboardingManager is left
    /// alone.
    /// </summary>
    private static OnboardingView? _ownView;

    /// <summary>
    /// Runs before the first use of a member of this class, so Release is registered before there
    /// is anything to drop.
    /// </summary>
    static AllyOnboardingManager() => Restart.Register(Release);

    /// <summary>
    /// Reading one of these widgets can create the overlay, as each goes through View. Null when no
    /// living view can be had.
    /// </summary>
    public static OnboardingBlind? Blind => View.Alive()?.Blind;
    public static OnboardingArrow? Arrow => View.Alive()?.Arrow;
    public static OnboardingGuideHands? GuideHands => View.Alive()?.GuideHands;
    public static OnboardingMessage? Message => View.Alive()?.Message;
    public static OnboardingRayBlocker? RayBlocker => View.Alive()?.RayBlocker;
    public static OnboardingButton? Button => View.Alive()?.Button;

    /// <summary>That of all other lessons, if there is one.</summary>
    private static OnboardingView? View =>
        RenewOnboardingManager.View.Alive() ?? (_ownView = _ownView.Alive() ?? Overlay.Make<OnboardingView>(VIEW_PATH));

    public static bool IsComplete(EOnboardingType id) => (_dict ??= Load()).TryGetValue((int)id, out var data) && data.IsComplete;

    /// <summary>Written at once.</summary>
    public static void Complete(params ReadOnlySpan<EOnboardingType> ids)
    {
        var isNew = false;
        foreach (var id in ids)
        {
            // IsComplete has to come first: it loads _dict, which the next line takes for granted,
            // and it must see the old entry before that is overwritten.
            isNew |= !IsComplete(id);
            _dict![(int)id] = new AllyOnboardingData((int)id, IsComplete: true);
        }
        // Phases that were all done before cause no write. Several new ones in one call share a
        // single write.
        if (isNew)
            Save();
    }

    public static void Release()
    {
        _dict = null;
        _ownView.Alive()?.Object.Destroy();
        _ownView = null;
    }

    private static void Save()
    {
        // The whole dictionary is written, not just what changed, so it must have been loaded
        // before; Complete sees to that through IsComplete.
        var guides = new JsonArray([.. _dict!.Values.Select(static data => data.Save())]);
        FileSaveUtil.Save(FILE_NAME, SaveDataJsonWriter.ToSaveJson(new JsonObject { [KEY_DICT] = guides }));
    }

    private static Dictionary<int, AllyOnboardingData> Load()
    {
        var phases = SaveDataJsonReader.ReadOldFile(FILE_NAME, nameof(AllyOnboardingManager)).Array(KEY_DICT);
        var dict = new Dictionary<int, AllyOnboardingData>();
        foreach (var phase in phases)
            if (AllyOnboardingData.Load(phase) is var data)
                dict[data.ID] = data;
        // Once the file holds any phase, the missing ones are filled in as not done, and TryAdd
        // leaves the loaded ones alone. With only 15 stored as done, 15 stays done and 16 is added
        // as open. An empty file leaves the dictionary empty, which IsComplete answers with false
        // just the same.
        foreach (var id in phases.Count > 0 ? Enum.GetValues<EOnboardingType>() : [])
            dict.TryAdd((int)id, new AllyOnboardingData((int)id, IsComplete: false));
        return dict;
    }
}
