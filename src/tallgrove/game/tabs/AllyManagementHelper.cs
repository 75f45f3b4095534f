/*
 * Finds the icon of a tab through its StaticsTabView row, and logs an error and returns null when
 * the row or the sprite is missing.
 */
namespace Tallgrove.Game;

public static class AllyManagementHelper
{
    /// <summary>The picture of a tab, open or not.</summary>
    public static Sprite? LoadThumbnail(ETabContentType contentType, bool isOn)
    {
        if (StaticsTabView.Get((int)contentType) is not { } tab)
        {
            Log.Error($"[{nameof(AllyManagementHelper)} - {nameof(LoadThumbnail)}] TabViewData({contentType}) 데이터가 존재하지 않습니다.");
            return null;
        }
        // A path without {0} stays as it is.
        var path = (isOn ? tab.OnIconPath : tab.OffIconPath).Replace("{0}", $"{contentType}");
        var sprite = Assets.Load<Sprite>(path);
        if (sprite is null)
            Log.Error($"[AllyManagementHelper - LoadThumbnail] 해당 경로에 파일이 존재하지 않습니다. 경로 : {path}");
        return sprite;
    }
}
