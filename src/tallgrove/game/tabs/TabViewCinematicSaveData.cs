/*
 * Keeps for each tab whether it is unlocked and whether its announcement has played. The base
 * class works with plain numbers, and the methods here translate ETabContentType to and from them.
 * LoadBackwardCompatible turns the entries of an older file into segments of the present form.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Game;

public sealed class TabViewCinematicSaveSegment() : CinematicSaveSegment("ct")
{
    public ETabContentType ContentType => (ETabContentType)Number;
}

/// <summary>Which tabs the player may open.</summary>
public sealed class TabViewCinematicSaveData : CinematicSaveData<TabViewCinematicSaveSegment>
{
    private const string BACKWARD_COMPATIBLE_FILE_NAME = "tab_view_cinematic_save_data";
    private const string JNN_IS_PLAYED_CINEMATIC = "is_played_cinematic";
    private const string JNN_IS_UNLOCK = "is_unlock";

    public override string Filename => "tabviewcinematic";
    public override int Version => 0;

    public bool IsPlayedCinematic(ETabContentType contentType) => IsPlayedCinematic((int)contentType);

    public bool IsUnlock(ETabContentType contentType) => IsUnlock((int)contentType);

    public void SetPlayedCinematic(ETabContentType contentType, bool value) => SetPlayedCinematic((int)contentType, value);

    public void SetUnlock(ETabContentType contentType, bool value) => SetUnlock((int)contentType, value);

    protected override void LoadBackwardCompatible()
    {
        var root = SaveDataJsonReader.ReadOldFile(BACKWARD_COMPATIBLE_FILE_NAME, "TabViewCinematicSaveData - LoadBackwardCompatible");
        if (root is null)
            return;
        // Goes through the known tabs and not through the file, so an old entry without a matching
        // tab is left out. The old file is keyed by the tab's ID, the new segment by its content
        // type.
        foreach (var tab in StaticsTabView.GetAll())
            if (root[$"{tab.ID}"] is JsonObject old)
                Add(
                    new()
                    {
                        Number = (int)tab.ContentType,
                        IsPlayedCinematic = old.Bool(JNN_IS_PLAYED_CINEMATIC),
                        IsUnlock = old.Bool(JNN_IS_UNLOCK),
                    }
                );
    }
}
