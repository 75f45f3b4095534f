/*
 * Carries countdowns between the current records and two older files. Values from the account are
 * written into those files by the listeners, and LoadBackwardCompatible, called from OnLoad, turns
 * the files into records. UpdateDataForAccount goes the other way and sends the records out as two
 * lists and a time. The old form holds elapsed seconds and the moment of saving, not a start, so
 * the start has to be worked out from both.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Combat;

/// <summary>Countdowns in the two files of earlier versions, through which they also come from the player's other devices.</summary>
public sealed partial class EnemySaveData
{
    private const string BACKWARD_COMPATIBLE_FILE_NAME_SAVE_REGEN_DATA = "key_save_regen_data";
    private const string BACKWARD_COMPATIBLE_FILE_NAME_SAVE_DATETIME = "key_save_dateTime";
    private const string BACKWARD_COMPATIBLE_KEY_CUR_DATETIME = "k_cur_dateTime";
    private const string BACKWARD_COMPATIBLE_KEY_REGENDATA_TYPE = "key_rgdt_ty";
    private const string BACKWARD_COMPATIBLE_KEY_REGENDATA_TIME = "key_rgdt_tm";
    private const string ACC_REGEN_TYPE = "enemy_regen_type";
    private const string ACC_REGEN_ELAPSED_TIME = "enemy_regen_elapsed_time";
    private const string ACC_DATETIME = "enemy_datetime";

    public override void RegistAccountListener()
    {
        // Types and times come through separate callbacks and are joined by index in one file, so
        // either may arrive first.
        HearAccount<List<int>>(ACC_REGEN_TYPE, WriteTypes);
        HearAccount<List<float>>(ACC_REGEN_ELAPSED_TIME, WriteTimes);
        HearAccount<string>(ACC_DATETIME, WriteDateTime);
    }

    protected override void UpdateDataForAccount(string json)
    {
        // Both lists are made from this one, so index i means the same record in each.
        var records = _regenDataSet.Values.SelectMany(static list => list).ToList();
        CloudValues.Update(ACC_REGEN_TYPE, records.ConvertAll(static record => (int)record.Type));
        CloudValues.Update(
            ACC_REGEN_ELAPSED_TIME,
            records.ConvertAll(static record => (float)GameClock.SecondsSince(record.StartRegenTime))
        );
        CloudValues.Update(ACC_DATETIME, Time.LocalNow.ToString(CultureInfo.CurrentCulture));
    }

    private static void WriteTypes(List<int> types) =>
        WriteAll(BACKWARD_COMPATIBLE_KEY_REGENDATA_TYPE, types.ConvertAll(static type => (JsonNode)type));

    private static void WriteTimes(List<float> times) =>
        WriteAll(BACKWARD_COMPATIBLE_KEY_REGENDATA_TIME, times.ConvertAll(static time => (JsonNode)time));

    private static void WriteDateTime(string time) =>
        FileSaveUtil.Save(
            BACKWARD_COMPATIBLE_FILE_NAME_SAVE_DATETIME,
            new JsonObject { [BACKWARD_COMPATIBLE_KEY_CUR_DATETIME] = time }.ToJsonString()
        );

    private static void WriteAll(string key, List<JsonNode> values)
    {
        // What is already in the file is kept and only this key is set. After two types and then
        // two times, the file holds two objects with both keys. A missing or unreadable file
        // starts as an empty array.
        var records = ReadOld(BACKWARD_COMPATIBLE_FILE_NAME_SAVE_REGEN_DATA) as JsonArray ?? [];
        for (var i = 0; i < values.Count; i++)
            if (i >= records.Count)
                records.Add(new JsonObject { [key] = values[i] });
            else if (records[i] is JsonObject record)
                record[key] = values[i];
        FileSaveUtil.Save(BACKWARD_COMPATIBLE_FILE_NAME_SAVE_REGEN_DATA, records.ToJsonString());
    }

    private void LoadBackwardCompatible()
    {
        var sinceSaved = ReadSecondsSinceSaved();
        if (ReadOld(BACKWARD_COMPATIBLE_FILE_NAME_SAVE_REGEN_DATA) is not JsonArray records)
            return;
        foreach (var record in records.Reverse()) // the last of a kind has run longest
        {
            // A record without a type reads as Unknown. Even if that passes IsDefined, Add drops
            // it, because IsValid refuses it.
            var type = record.Int(BACKWARD_COMPATIBLE_KEY_REGENDATA_TYPE, (int)EEnemyType.Unknown);
            // A countdown that had run 40 seconds when it was saved 60 seconds ago gets a start
            // 100 seconds before now.
            if (Enum.IsDefined((EEnemyType)type))
                AddRegenData(
                    (EEnemyType)type,
                    GameClock.Now.AddSeconds(-sinceSaved - record.Float(BACKWARD_COMPATIBLE_KEY_REGENDATA_TIME))
                );
            else
                Log.Info($"{type} 타입이 없습니다.");
        }
    }

    /// <summary>
    /// Gives 0 when the file is missing or its time cannot be parsed; then only the elapsed seconds
    /// in each record count.
    /// </summary>
    private static double ReadSecondsSinceSaved()
    {
        if (ReadOld(BACKWARD_COMPATIBLE_FILE_NAME_SAVE_DATETIME) is not JsonObject node)
            return 0;
        var text = node.Text(BACKWARD_COMPATIBLE_KEY_CUR_DATETIME);
        if (DateTime.TryParse(text, CultureInfo.CurrentCulture, out var savedAt))
            return (Time.LocalNow - savedAt).TotalSeconds;
        Log.Error($"문자열({text})을 DateTime으로 파싱하기 실패했습니다.");
        return 0;
    }

    /// <summary>
    /// Gives null for an empty file and for broken JSON, which is logged. The callers test the kind
    /// of node they get, so null takes the same way as a node of the wrong kind.
    /// </summary>
    private static JsonNode? ReadOld(string fileName)
    {
        var json = FileSaveUtil.Load(fileName);
        if (json == "")
            return null;
        try
        {
            return JsonNode.Parse(json);
        }
        catch (JsonException error)
        {
            Log.Error($"[{nameof(EnemySaveData)} - {nameof(LoadBackwardCompatible)}] {error.Message}\n{json}");
            return null;
        }
    }
}
