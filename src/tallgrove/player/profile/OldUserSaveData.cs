/*
 * Reads the old profile file into properties and can write single values back into it. Until
 * TryLoad succeeds, the level is 1 and everything else is zero, false or empty. Write works on the
 * file alone, so an instance already loaded does not see the new value.
 */
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Player;

/// <summary>The profile of earlier versions. Values from the player's other devices also come through it.</summary>
public sealed class OldUserSaveData
{
    public const string FILE_NAME = EventCollectorSaveData.OLD_USER_FILE;
    public const string KEY_CURR_LEVEL = EventCollectorSaveData.OLD_KEY_CURR_LEVEL;
    public const string KEY_CURR_EXP = "curr_exp_key";
    public const string KEY_IS_REWARDED_YOUTUBE = "is_rewared_youtube";
    public const string KEY_IS_REWARDED_TIKTOK = "is_rewared_tiktok";
    public const string KEY_IS_REWARDED_INSTAGRAM = "is_rewared_instagram";

    private static readonly (string Key, ECurrencyType Type)[] s_oldestCargo =
    [
        ("meat_absorbed_key", ECurrencyType.Meat),
        ("amber_absorbed_key", ECurrencyType.Amber),
        ("gem_absorbed_key", ECurrencyType.Gem),
    ];

    /// <summary>
    /// Filled from the three separate keys first and from the list second, so the list wins where
    /// both name a currency.
    /// </summary>
    private readonly OrderedDictionary<ECurrencyType, int> _saveCargoAmountSet = [];

    public int CurrLevel { get; private set; } = 1;
    public int CurrExp { get; private set; }
    public bool IsRewared_Youtube { get; private set; }
    public bool IsRewared_Tiktok { get; private set; }
    public bool IsRewared_Instagram { get; private set; }
    public IReadOnlyDictionary<ECurrencyType, int> SaveCargoAmountSet => _saveCargoAmountSet;

    public bool TryLoad()
    {
        if (SaveDataJsonReader.ReadOldFile(FILE_NAME, $"{nameof(OldUserSaveData)} - {nameof(TryLoad)}") is not { } node)
            return false;
        // Here -1 stands for a missing key. A stored 0 is therefore kept as an entry, while an
        // absent currency gets none.
        foreach (var (key, type) in s_oldestCargo)
            if (node.Int(key, -1) is not -1 and var amount)
                _saveCargoAmountSet[type] = amount;
        foreach (var element in node.Array("car").OfType<JsonObject>())
        {
            var typeInt = element.Int("ctp");
            // Undefined numbers are logged and skipped, and Unknown is skipped without a message.
            if (!Enum.IsDefined((ECurrencyType)typeInt))
                Log.Error($"지원하지 않는 재화 타입 발견. typeInt: {typeInt}");
            else if (typeInt != (int)ECurrencyType.Unknown)
                _saveCargoAmountSet[(ECurrencyType)typeInt] = element.Int("cat");
        }
        (CurrLevel, CurrExp) = (node.Int(KEY_CURR_LEVEL, 1), node.Int(KEY_CURR_EXP));
        // The flags are stored as numbers, and a missing key counts as not rewarded.
        IsRewared_Youtube = node.Int(KEY_IS_REWARDED_YOUTUBE) > 0;
        IsRewared_Tiktok = node.Int(KEY_IS_REWARDED_TIKTOK) > 0;
        IsRewared_Instagram = node.Int(KEY_IS_REWARDED_INSTAGRAM) > 0;
        return true;
    }

    public static void Write(string key, int value)
    {
        // Reads the whole file first so that the other keys survive the save, and starts from an
        // empty object when nothing could be read.
        var node = SaveDataJsonReader.ReadOldFile(FILE_NAME, $"{nameof(UserSaveData)} - Acc_WriteListToLocal") ?? [];
        node[key] = value;
        var json = node.ToJsonString();
        FileSaveUtil.Save(FILE_NAME, json);
        Log.Info($"Write List To Local - {FILE_NAME} - {key} \n{json}");
    }
}
