/*
 * Shows one chapter of the map as a set of zone views and tells where on it the player stands.
 * SetChapterState finds the zone of each stage, hands it to the view at the same place in the list
 * and then gives that view one of three looks: open, locked, or dark without a lock of its own
 * while the whole chapter is closed. A press on a view passes its current zone to WorldMapManager.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>A place on a page of the map.</summary>
public sealed partial class ZoneMapView : UIBase
{
    private static readonly Colour UNLOCKED_COLOR = Colour.White;
    private static readonly Colour LOCKED_COLOR = new(0.067f, 0.067f, 0.067f);

    [Set]
    private Image? _stageImage = null;

    private ZoneDef? _zone;

    public void SetZone(ZoneDef zone)
    {
        // SetChapterState calls this on every refresh, so picture and texts are only loaded again
        // when the zone differs.
        if (_zone == zone)
            return;
        _zone = zone;
        _stageImage.Alive()?.Sprite = Assets.Load<Sprite>(zone.Picture);
        LocaleHelper.Localize(TMP_Name, zone.NameLocale);
        LocaleHelper.Localize(TMP_Level, LocaleKey.ZONE_LEVEL, zone.UnlockLevel);
    }

    public void SetStageState(bool isUnlocked) => Show(isUnlocked ? UNLOCKED_COLOR : LOCKED_COLOR, isUnlocked, !isUnlocked);

    public void SetAllStageLock() => Show(LOCKED_COLOR, isOpen: false, isLocked: false);

    public Vector2 GetPlayerLocationPoint() => RTF_Location_Point.Position;

    public Vector2 GetPlayerLocationPoint_Hidden() => RTF_Location_Point_Hidden.Position;

    public override void OnButtonEvent(Button button)
    {
        if (_zone is not null)
            WorldMapManager.TellWayTo(_zone);
    }

    private void Show(Colour colour, bool isOpen, bool isLocked)
    {
        _stageImage.Alive()?.Colour = colour;
        GO_UnlockGroup.SetActive(isOpen);
        GO_LockGroup.SetActive(isLocked);
    }
}

/// <summary>A chapter's page of the map.</summary>
public sealed partial class ChapterMapView : UIBase
{
    [Set]
    private List<ZoneMapView> _zoneMapViews = [];

    [Set]
    private SceneObject? _chapterLock = null;

    /// <param name="maxStageIndex">The stages up to it are open; below 1 the whole chapter is closed.</param>
    public void SetChapterState(int chapter, int maxStageIndex)
    {
        _chapterLock.Alive()?.SetActive(maxStageIndex < 1);
        // The order of the list is the order of the stages: with maxStageIndex 3 the views 0 to 2
        // (stages 1 to 3) open and view 3 stays locked. A view whose stage has no zone keeps the
        // zone it had but still takes the new state.
        for (var i = 0; i < _zoneMapViews.Count; i++)
        {
            if (StaticsZone.All.FirstOrDefault(zone => zone.Chapter == chapter && zone.Stage == i + 1) is { } zone)
                _zoneMapViews[i].SetZone(zone);
            if (maxStageIndex < 1)
                _zoneMapViews[i].SetAllStageLock();
            else
                _zoneMapViews[i].SetStageState(i < maxStageIndex);
        }
    }

    /// <param name="stageIndex">From 1 on. None for a stage without a place.</param>
    public Vector2? GetPlayerLocationPoint(int stageIndex, EZoneType zoneType)
    {
        // Stage 0 asks for place -1, which ElementAtOrDefault answers with null instead of
        // throwing.
        if (_zoneMapViews.ElementAtOrDefault(stageIndex - 1) is not { } stage)
            return null;
        return zoneType == EZoneType.Hidden ? stage.GetPlayerLocationPoint_Hidden() : stage.GetPlayerLocationPoint();
    }
}
