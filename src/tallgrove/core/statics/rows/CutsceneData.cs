/*
 * Holds one cutscene's table row and looks rows up by id through DataBase, logging and returning
 * null when there is none.
 */
namespace Corvane.Statics;

public class CutsceneData : Data
{
    public int cutscene_id;
    public int group;
    public bool is_skippable;
    public string cutscene_path = "";

    public static CutsceneData? GetData(int id)
    {
        var data = DataBase.Get<CutsceneData>(id);
        if (data is null)
            Log.Info($"[CutsceneData] - [GetData] {id}의 CutsceneData가 존재하지 않습니다.");
        return data;
    }
}
