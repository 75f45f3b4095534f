/*
 * Remembers by button id whether it is unlocked and whether its cinematic has been played, which
 * is how IngameButtonManager knows what still waits to be announced.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Game;

public sealed class IngameButtonSaveSegment() : CinematicSaveSegment("id")
{
    public int ID => Number;
}

/// <summary>Which buttons of the main screen the player has earned.</summary>
public sealed class IngameButtonSaveData : CinematicSaveData<IngameButtonSaveSegment>
{
    private const string OLD_FILE_NAME = "lb_btn_acs";
    private const string OLD_KEY_IS_PLAYED_CINEMATIC = "is_pl_cm";
    private const string OLD_KEY_IS_UNLOCK = "is_unlock";

    public override string Filename => "ingamebutton";
    public override int Version => 1;

    protected override void LoadBackwardCompatible()
    {
        // The old file maps an id to an object with two flags. Entries whose key is no integer or
        // whose value is no object are passed over, and a null result adds nothing.
        foreach (var (key, value) in SaveDataJsonReader.ReadOldFile(OLD_FILE_NAME, "IngameButtonSaveData - LoadBackwardCompatible") ?? [])
            if (value is JsonObject old && int.TryParse(key, out var id))
                Add(
                    new()
                    {
                        Number = id,
                        IsPlayedCinematic = old.Bool(OLD_KEY_IS_PLAYED_CINEMATIC),
                        IsUnlock = old.Bool(OLD_KEY_IS_UNLOCK),
                    }
                );
    }
}
