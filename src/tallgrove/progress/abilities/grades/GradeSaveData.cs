using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Progress;

/// <summary>The grade that a category has reached.</summary>
public interface IGradeSaveData
{
    int GradeLevel { get; }

    /// <summary>Soon.</summary>
    void SaveGrade();
    void GradeUp();
    void DEV_SetLevel(int level);
}

/// <param name="key">In the document, and in the player's account.</param>
public abstract class GradeSaveData(string fileName, string key) : SaveDataBase, IGradeSaveData
{
    private const int FIRST_LEVEL = 1;

    public override string Filename => fileName;
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;
    public int GradeLevel { get; private set; } = FIRST_LEVEL;

    public void SaveGrade() => ReserveSave();

    public void GradeUp() => GradeLevel++;

    public void DEV_SetLevel(int level) => GradeLevel = level;

    public override void RegistAccountListener() => HearAccount<int>(key, WriteOldFile);

    protected override void UpdateDataForAccount(string json) => CloudValues.Update(key, GradeLevel);

    protected override void OnSave(JsonObject node) => node[key] = GradeLevel;

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        if (node is null || loadedVersion < 1)
            node = SaveDataJsonReader.ReadOldFile(fileName, "LoadBackwardCompatible");
        GradeLevel = node.Int(key, FIRST_LEVEL);
    }

    /// <summary>From another device. The next start reads it.</summary>
    private void WriteOldFile(int level) => FileSaveUtil.Save(fileName, new JsonObject { [key] = level }.ToJsonString());
}

/// <summary>The grade of what amber buys.</summary>
public sealed class TierSaveData() : GradeSaveData("tier_user_data", "tier_level")
{
    public int TierLevel => GradeLevel;
}

/// <summary>The grade of what lapis buys.</summary>
public sealed class TranscendSaveData() : GradeSaveData("transcend_user_data", "transcend_level")
{
    public int TranscendLevel => GradeLevel;
}
