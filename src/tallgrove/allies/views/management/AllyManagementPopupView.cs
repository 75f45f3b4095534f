/*
 * Lays out the cave screen and ties its parts to the popup's callbacks. OnInit passes the context
 * to the team, the collection and the touch overlay, then hooks PlacePreview to the safe area;
 * OnRelease unhooks it. PlacePreview fits the picture to the screen's ratio and has the overlay
 * place its touch areas again. The button view at the end keeps a red dot in step with the
 * manager's event while it is enabled.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>On top who comes along, in the cave how they live, below it everybody.</summary>
public sealed partial class AllyManagementPopupView : PopupViewBase<AllyManagementPopupView.PopupContext, AllyManagementPopupView.EEvent>
{
    public enum EEvent
    {
        None = 0,
        Click_Close = 1,
        Click_OwnershipBonusInfo = 2,
        Click_AutoEquipTeam = 3,
    }

    public sealed class PopupContext : IPopupViewContext
    {
        public required IReadOnlyList<IAllySlotInst> AllySlots { get; init; }
        public required IReadOnlyDictionary<int, IAllyInst> AllySet { get; init; }
        public required Action<IAllySlotInst, IAllyInst?> EvtPressSlot { get; init; }
        public required Action<IAllyInst> EvtPressCollectionCard { get; init; }
        public required Action EvtPressSelectionCard { get; init; }
        public Func<EStatType, OwnershipEffectValue>? GetOwnershipStat { get; init; }
        public Func<int, bool>? IsAllyDispatching { get; init; }

        public void Release() { }
    }

    private const float PREVIEW_MIN_RATIO = 0.36f;
    private const float PREVIEW_DEFAULT_RATIO = 0.56f;
    private const float PREVIEW_MAX_RATIO = 1.1f;
    private const float PREVIEW_MIN_YHEIGHT = 600;
    private const float PREVIEW_DEFAULT_YHEIGHT = 290;
    private const float PREVIEW_DEFAULT_SIZE = 1024;
    private const float PREVIEW_MAX_SIZE = 1420;

    [Set]
    private AllyManagementTeamView _teamView = null!;

    [Set]
    private AllyManagementCollectionView _collectionView = null!;

    [Set]
    private CombatInfoView _combatInfoView = null!;

    [Set]
    private RectTransform _previewRT = null!;

    [Set]
    private SimpleSafeArea _safeArea = null!;

    [Set]
    private AllyCaveSlotTouchView _caveSlotTouchViewOrigin = null!;

    private AllyCaveSlotTouchOverlay? _caveSlotTouchOverlay;

    public AllyManagementTeamView TeamView => _teamView;
    public AllyManagementCollectionView CollectionView => _collectionView;

    protected override void OnInit(PopupContext viewContext)
    {
        _teamView.Init(viewContext.AllySlots, viewContext.AllySet, viewContext.EvtPressSlot);
        _collectionView.Init(
            viewContext.AllySet,
            viewContext.EvtPressCollectionCard,
            viewContext.EvtPressSelectionCard,
            viewContext.GetOwnershipStat,
            viewContext.IsAllyDispatching,
            () => DoEvent(EEvent.Click_OwnershipBonusInfo)
        );
        _combatInfoView.Init();
        _caveSlotTouchOverlay = new AllyCaveSlotTouchOverlay(_previewRT, _caveSlotTouchViewOrigin);
        // A press on the picture opens the same details as a press on the card. The lookup has no
        // fallback: the slot must hold an ally whose ID is in AllySet.
        _caveSlotTouchOverlay.Init(viewContext.AllySlots, slot => viewContext.EvtPressCollectionCard(viewContext.AllySet[slot.AllyID]));
        // Hooked up only once the overlay exists, because PlacePreview uses it. The direct call
        // after it gives the first layout without waiting for the event.
        _safeArea.OnRefresh += PlacePreview;
        PlacePreview();
    }

    protected override void OnRelease()
    {
        _combatInfoView.Release();
        // Has to mirror the subscription in OnInit, or the safe area would go on calling a
        // released view.
        _safeArea.OnRefresh -= PlacePreview;
        _collectionView.Release();
    }

    public void Refresh()
    {
        _teamView.Refresh();
        _collectionView.Refresh();
        _caveSlotTouchOverlay!.Refresh();
    }

    /// <summary>
    /// The overlay is made in OnInit, so neither this nor Refresh may be called earlier.
    /// </summary>
    public void AlignCaveSlotTouchViews(IReadOnlyList<Vector2> positions) => _caveSlotTouchOverlay!.SetViewportPositions(positions);

    public void OnClickClose() => DoEvent(EEvent.Click_Close);

    public void OnClickAutoEquipTeam() => DoEvent(EEvent.Click_AutoEquipTeam);

    public override IEnumerator Co_Appear()
    {
        ANI_Animation.Play("Show");
        // Holds the coroutine until the clip has ended, so whoever runs it can wait for the whole
        // appearance.
        yield return CoroutineUtil.WaitWhile(() => ANI_Animation.IsPlaying);
    }

    public override IEnumerator Co_Disappear()
    {
        ANI_Animation.Play("Hide");
        yield return CoroutineUtil.WaitWhile(() => ANI_Animation.IsPlaying);
    }

    public override void AppearWithSkip() => ANI_Animation.ShowEnd("Show");

    public override void DisappearWithSkip() => ANI_Animation.ShowEnd("Hide");

    /// <summary>The cave is seen whole between the beds and the collection, on narrow and wide screens.</summary>
    private void PlacePreview()
    {
        var ratio = Interface.Size.X / Interface.Size.Y;
        // Grows from 0 to 1 as the screen narrows from 0.56 to 0.36. At 0.46 it is 0.1 / 0.2 =
        // 0.5, which makes the height 445 before the covered part is taken off.
        var narrow = Math.Clamp((PREVIEW_DEFAULT_RATIO - ratio) / (PREVIEW_DEFAULT_RATIO - PREVIEW_MIN_RATIO), 0, 1);
        // The counterpart for wide screens. At 0.83 it is 0.27 / 0.54 = 0.5, so the size becomes
        // 1222. The clamps let at most one of the two be above zero.
        var wide = Math.Clamp((ratio - PREVIEW_DEFAULT_RATIO) / (PREVIEW_MAX_RATIO - PREVIEW_DEFAULT_RATIO), 0, 1);
        // One number for both sides keeps the picture square.
        _previewRT.SizeDelta = new Vector2(float.Lerp(PREVIEW_DEFAULT_SIZE, PREVIEW_MAX_SIZE, wide));
        // The canvas height left over by the safe area's height and offset: 2000 - 1900 - 30 = 70.
        // The picture is lowered by that much, so a default height of 290 becomes 220.
        var covered = CanvasSize.Y - _safeArea.SizeDelta.Y - _safeArea.AnchoredPosition.Y;
        _previewRT.AnchoredPosition = _previewRT.AnchoredPosition with
        {
            Y = float.Lerp(PREVIEW_DEFAULT_YHEIGHT, PREVIEW_MIN_YHEIGHT, narrow) - covered,
        };
        // Last, because the touch areas belong to a picture that has just changed its size and
        // place.
        _caveSlotTouchOverlay!.ApplyPositions();
    }
}

/// <summary>Puts the strongest friends into the beds. A dot says that this would change something.</summary>
public sealed partial class AllyAutoSetButtonView : UIBase
{
    [Set]
    private SceneObject _redDot = null!;

    protected override void OnEnable()
    {
        AllyManagementManager.EvtNotificationStateChanged += Refresh;
        // While disabled it hears no event, so it catches up here on whatever changed in the
        // meantime.
        Refresh();
    }

    protected override void OnDisable() => AllyManagementManager.EvtNotificationStateChanged -= Refresh;

    public void Refresh() => _redDot.SetActive(AllyManagementManager.HasAutoSetNotice);
}
