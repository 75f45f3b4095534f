/*
 * Keeps which ally waits for a slot and shows its card in the meantime.
 * AllyManagementSelectionInst holds the ID, and the interface lets others read it without setting
 * it. The selection view hands its calls to the selection card, which adds a pulse and an equip
 * animation to the common ally card. Refresh must come before each showing, because the last
 * animation leaves the card enlarged and unseen.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Allies;

public interface IAllyManagementSelectionInst
{
    /// <summary>-1: nobody.</summary>
    int SelectedAllyID { get; }
    bool IsSelectAlly { get; }
    IAllyInst? SelectedAlly { get; }
}

/// <summary>The friend who waits for a bed.</summary>
public sealed class AllyManagementSelectionInst(Func<int, IAllyInst?> getAlly) : IAllyManagementSelectionInst
{
    public int SelectedAllyID { get; set; } = -1;
    public bool IsSelectAlly => SelectedAllyID != -1;
    /// <summary>
    /// Looked up anew at each read, so it can be null even with an ID set, if getAlly finds nobody.
    /// </summary>
    public IAllyInst? SelectedAlly => IsSelectAlly ? getAlly(SelectedAllyID) : null;
}

/// <summary>The card of the friend who waits. A press sends it back.</summary>
public sealed partial class AllyManagementSelectionCard : UIBase
{
    private const float FADE_TIME = 0.3f;

    [Set]
    private AllyManagementCard _card = null!;

    [Set]
    private RectTransform _rectTransform = null!;

    [Set]
    private CanvasGroup _canvasGroup = null!;

    [Set]
    private Curve _expandCurve = new(new(0, 1), new(1, 1.4f));

    private Action? _evtPress;
    private Routine? _coSlotEquipAnim;

    public void Init(Action evtPress) => _evtPress = evtPress;

    public void Refresh(IAllyInst ally)
    {
        // The animation stops before the reset; its next step would otherwise overwrite scale and
        // alpha again.
        this.ReleaseCoroutine(ref _coSlotEquipAnim);
        (_rectTransform.Object.LocalScale, _canvasGroup.Alpha) = (Vector3.One, 1);
        _card.Refresh(ally, showsBed: false, isDispatching: false);
    }

    public void StartChangeMode() => SetChangeMode(true);

    public void StopChangeMode() => SetChangeMode(false);

    /// <summary>It goes to its bed, and stays unseen until the next one waits.</summary>
    public void PlaySlotEquipAnimation() =>
        this.SwapCoroutine(
            ref _coSlotEquipAnim,
            ViewUtil.Run(
                FADE_TIME,
                share =>
                {
                    // With the default curve the card ends at scale 1.4 and alpha 0; halfway the
                    // alpha is 0.5. Nothing sets them back here, only Refresh does.
                    _rectTransform.Object.LocalScale = new Vector3(_expandCurve.At(share));
                    _canvasGroup.Alpha = 1 - share;
                }
            )
        );

    public override void OnButtonEvent(Button button) => _evtPress?.Invoke();

    private void SetChangeMode(bool isOn)
    {
        if (isOn)
            _card.StartBacklightAnim();
        else
            _card.StopBacklightAnim();
        // The arrow is off while the light pulses and back on afterwards. Whether there is an
        // arrow to see is still decided by the card's own Refresh.
        _card.SetArrowEnabled(!isOn);
    }
}

/// <summary>Who shall make room? The friend waits here until a bed above is pressed.</summary>
public sealed partial class AllyManagementSelectionView : UIBase, IAnimateView<AllyManagementSelectionView.EAnimationType>
{
    public enum EAnimationType
    {
        Default = 0,
        Show = 1,
        Hide = 2,
    }

    [Set]
    private AllyManagementSelectionCard _selectionCard = null!;

    private Routine? _coAnimate;

    public ClipPlayer? ViewAnimation => ANI_Animation;

    public void SwapCoroutine(IEnumerator? routine) => this.SwapCoroutine(ref _coAnimate, routine);

    public void Init(Action evtPressSelectionCard) => _selectionCard.Init(evtPressSelectionCard);

    public void Refresh(IAllyInst ally)
    {
        _selectionCard.Refresh(ally);
        // Stays on until Hide is called; refreshing the card does not end the pulse.
        _selectionCard.StartChangeMode();
    }

    /// <summary>
    /// Ends only the pulse. The caller plays the Hide clip and switches the object off.
    /// </summary>
    public void Hide() => _selectionCard.StopChangeMode();

    public void PlaySlotEquipAnimation() => _selectionCard.PlaySlotEquipAnimation();
}
