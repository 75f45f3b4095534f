/*
 * Finds the sprites for quest goals, rewards and chapter items, mostly by building a path from
 * table data and loading it. Callers must expect null when a table row or a picture is missing.
 */
namespace Tallgrove.Progress;

/// <summary>The pictures of goals and rewards.</summary>
public static class QuestUIHelper
{
    /// <summary>None: nobody drew it.</summary>
    public static Sprite? GetThumbnail(EGlobalEventType type, int param)
    {
        if (StaticsQuestView.Get((int)type) is not { } view)
        {
            Log.Error($"{(int)type}에 해당하는 id를 가진 QuestViewDef가 시트상에 없습니다.");
            return null;
        }
        // Only views marked for it get a name put in: "Icons/{0}" with the name Wood becomes
        // "Icons/Wood". If NameOf finds no row the name is empty, and the path is tried all the
        // same.
        var path = view.UseThumbnailByParam
            ? view.ThumbnailPath.Replace("{0}", NameOf(type, param), StringComparison.Ordinal)
            : view.ThumbnailPath;
        var sprite = Assets.Load<Sprite>(path);
        if (sprite is null)
            Log.Warning($"[QuestUIHelper - GetThumbnail] 해당 경로에 파일이 존재하지 않습니다. 경로 : {path}");
        return sprite;
    }

    /// <summary>What has a picture of its own in its table is shown by that, all else by its name.</summary>
    private static string NameOf(EGlobalEventType type, int param) =>
        type switch
        {
            EGlobalEventType.Move_to_Building or EGlobalEventType.Build => DataBase.Get<BuildingData>(param)?.icon_path,
            EGlobalEventType.Farm_UpgradeAnyBySpecificFarm => DataBase.Get<FarmData>(param)?.tier_icon_path,
            EGlobalEventType.Collect_SpecificCurrency or EGlobalEventType.Spend_SpecificCurrency => ((ECurrencyType)param).ToString(),
            EGlobalEventType.Upgrade_SpecificAbility => StaticsAbility.GetDef((EAbilityType)param)?.ThumbnailPath,
            _ => type.GetParamAsPathIdStr(param),
        } ?? "";

    public static Sprite? GetRewardThumbnail(ERewardType type, int param) => RewardThumbnailView.GetRewardThumbnail(type, param);

    /// <summary>
    /// Runestone pictures count from 1 and index from 0, so index 0 loads Stone/1. Other types need
    /// a table row, whose ID names the picture; without one the result is null and nothing is
    /// logged here.
    /// </summary>
    public static Sprite? GetChapterItemSprite(EChapterItemType type, int index) =>
        type == EChapterItemType.Runestone ? Assets.Load<Sprite>($"Reward/Thumbnail/Stone/{index + 1}")
        : StaticsChapterItem.GetByTypeAndIndex(type, index) is { } item ? Assets.Load<Sprite>($"Thumbnails/ChapterItem/{item.ID}")
        : null;
}
