/*
 * Holds the quality choice and the state of the low-spec check as four properties, and turns them
 * into JSON and back under short keys. OnLoad and OnSave must agree on those keys. A save from
 * before version 2 is brought up to date while it is read, and a new save is then asked for.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Services;

/// <summary>The quality that the player has chosen. Music, sound and vibration are kept by those who make them.</summary>
public sealed class OptionSaveData : SaveDataBase
{
    private const string KEY_HIGH_QUALITY = "k_hq_o";
    private const string KEY_CHANGED_BY_HAND = "k_mcq";
    private const string KEY_LOW_SPEC_JUDGED = "k_lsj";
    private const string KEY_LOW_SPEC_NOTICES = "k_lsnc";
    private const int LOW_SPEC_JUDGED_MIGRATION_VERSION = 2;

    public override string Filename => "option";
    public override int Version => 2;
    public override bool BelongsToDevice => true;

    /// <summary>A first start takes what the machine can do.</summary>
    public bool IsHighQualityOn { get; set; } = Graphics.Advised != Quality.Low;
    public bool IsManualChangedQuality { get; set; }
    public bool IsLowSpecJudged { get; set; }
    public int LowSpecNoticeShowCount { get; set; }

    protected override void OnLoad(JsonObject? node, int version)
    {
        // With no node the properties keep what they had, so the quality stays as Graphics.Advised
        // set it.
        if (node is null)
            return;
        IsHighQualityOn = node.Member(KEY_HIGH_QUALITY).AsBool();
        IsManualChangedQuality = node.Member(KEY_CHANGED_BY_HAND).AsBool();
        // For version 1 the left side is already true, so the key is not read. From version 2 on,
        // the stored value decides.
        IsLowSpecJudged = version < LOW_SPEC_JUDGED_MIGRATION_VERSION || node.Member(KEY_LOW_SPEC_JUDGED).AsBool();
        LowSpecNoticeShowCount = node.Member(KEY_LOW_SPEC_NOTICES).AsInt();
        if (version < LOW_SPEC_JUDGED_MIGRATION_VERSION)
            ReserveSave();
    }

    protected override void OnSave(JsonObject node)
    {
        node[KEY_HIGH_QUALITY] = IsHighQualityOn;
        node[KEY_CHANGED_BY_HAND] = IsManualChangedQuality;
        node[KEY_LOW_SPEC_JUDGED] = IsLowSpecJudged;
        node[KEY_LOW_SPEC_NOTICES] = LowSpecNoticeShowCount;
    }
}
