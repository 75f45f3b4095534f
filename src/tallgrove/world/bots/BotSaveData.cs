/*
 * Keeps the bot save document: ability levels, the offer, the cargo of each bot and the trials by
 * chapter. The work is done by segments that write and read their own JSON, while this class
 * passes calls on and joins them under four keys. The methods that change levels, cargo or trials
 * touch memory only, so the caller has to save or reserve a save afterwards.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.World;

/// <summary>How good the helpers are, what each of them carries, and how far their offer and their trials are.</summary>
public sealed class BotSaveData : SaveDataBase
{
    private const string KEY_ABILITY = "ability";
    private const string KEY_OFFER = "offer";
    private const string KEY_WORLD = "world";
    private const string KEY_TRIAL = "trial";

    private readonly BotAbilitySegment _abilitySegment = new();
    private readonly BotWorldSaveSegment _worldSegment = new();
    private readonly Dictionary<int, BotTrialSaveSegment> _trialSegments = [];

    public override string Filename => "bot";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;
    public BotOfferSegment Offer { get; } = new();

    // ---- upgrades

    public int GetBotAbilityLevel(EBotAbilityType type) => _abilitySegment.GetBotAbilityLevel(type);

    public void SetBotAbilityLevel(EBotAbilityType type, int level) => _abilitySegment.SetBotAbilityLevel(type, level);

    // ---- what they carry

    public int GetCargo(EBotAbilityCategory category, int botIndex) => _worldSegment.GetOrCreate(category, botIndex).Total;

    /// <summary>
    /// Hands out the live dictionary, so a change to it changes the save. Asking for an unknown bot
    /// creates an empty entry for it.
    /// </summary>
    public Dictionary<ECurrencyType, int> GetCargoSet(EBotAbilityCategory category, int botIndex) =>
        _worldSegment.GetOrCreate(category, botIndex).CargoSet;

    public IEnumerable<int> GetBotIndices(EBotAbilityCategory category) => _worldSegment.GetBotIndices(category);

    /// <summary>
    /// A currency the bot does not carry yet counts as 0, so 3 and then 4 leave 7.
    /// </summary>
    public void AddCargo(EBotAbilityCategory category, int botIndex, ECurrencyType currency, int amount)
    {
        var cargo = GetCargoSet(category, botIndex);
        cargo[currency] = MathUtil.Sum(cargo.GetValueOrDefault(currency), amount);
    }

    /// <summary>
    /// Empties the cargo but keeps the bot's entry, so GetBotIndices still lists it.
    /// </summary>
    public void ClearCargo(EBotAbilityCategory category, int botIndex) => GetCargoSet(category, botIndex).Clear();

    // ---- trials, by chapter

    public BotTrialSaveSegment? GetTrialSegment(int chapterID) => _trialSegments.GetValueOrDefault(chapterID);

    public BotTrialSaveSegment GetOrCreateTrialSegment(int chapterID) =>
        _trialSegments.GetOrAdd(chapterID, static key => new BotTrialSaveSegment(key));

    /// <returns>Whether it is another day for one of them.</returns>
    public bool ResetTrialDailyCountsIfDateChanged()
    {
        var isChanged = false;
        // The |= has no short circuit, so every segment is checked; with || the ones after the
        // first change would keep yesterday's count.
        foreach (var segment in _trialSegments.Values)
            isChanged |= segment.ResetDailyCountIfDateChanged();
        return isChanged;
    }

    // ---- the document

    protected override void OnSave(JsonObject node)
    {
        node[KEY_ABILITY] = _abilitySegment.Save();
        node[KEY_OFFER] = Offer.Save();
        node[KEY_WORLD] = _worldSegment.Save();
        node[KEY_TRIAL] = SaveSegment.SaveAll(_trialSegments.Values);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _abilitySegment.Load(node.Member(KEY_ABILITY));
        Offer.Load(node.Member(KEY_OFFER));
        _worldSegment.Load(node.Member(KEY_WORLD));
        // Drops the old chapters first, or those missing from the loaded node would live on.
        _trialSegments.Clear();
        foreach (var element in node.Array(KEY_TRIAL))
        {
            // The chapter is known only once Load has read it, so the segment is filed under
            // ChapterId afterwards. If a chapter occurs twice, the later entry wins.
            var segment = new BotTrialSaveSegment(0);
            segment.Load(element);
            _trialSegments[segment.ChapterId] = segment;
        }
    }
}
