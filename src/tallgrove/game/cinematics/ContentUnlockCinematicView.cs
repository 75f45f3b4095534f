/*
 * Plays the announcement of one request. Play shows the icon and starts Co_Appear, which allows
 * the tap after the animation; the tap swaps it for Co_Fly, which carries the icon to its
 * destination and ends in Finish. Both routines use the slot _coCinematic, so one replaces the
 * other. The request's callbacks come in the order OnStart, OnArrive, OnComplete, and OnDisable
 * makes up for the last two if the view goes away early. Play takes over whatever is running, so a
 * caller asks IsPlaying first.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Something new is open: it is shown in the middle, and flies to its place when the player taps.</summary>
public sealed partial class ContentUnlockCinematicView : UIBase, IAutoPlayable
{
    private const string APPEAR_ANIMATION_NAME = "Cinematic_Appear";
    /// <summary>
    /// Co_Appear waits this long and does not ask the clip, so a clip of another length needs
    /// another number here.
    /// </summary>
    private const float APPEAR_LENGTH = 1.4f;
    private const float BEZIER_LERP_PERCENT = 0.1f;
    private const float BEZIER_UP_PIXEL = 250;
    private const float CINEMATIC_INTERVAL = 0.25f;
    private const float ABSORB_FADE_DURATION = 0.25f;
    private const float ABSORB_SHRINK = 10;
    private const int AUTO_PLAY_ORDER = 1000;

    /// <summary>
    /// Wait is the pause after a sound, so the four start at 0, 0.3, 0.42 and 1 second.
    /// </summary>
    private static readonly (string Key, float Volume, float Wait)[] s_jingle =
    [
        ("boink_generic_054", 1, 0.3f),
        ("HE_PteroSingleProduct", 0.7f, 0.12f),
        ("LP_Unlock_Cell", 1, 0.58f),
        ("positive_jingle_027", 0.6f, 0),
    ];

    [Set]
    private CanvasGroup _unlockCanvasGroup = null!;

    [Set]
    private SceneObject _unlockRoot = null!;

    [Set]
    private SceneObject _moveIconRoot = null!;

    [Set]
    private SceneObject _tapToContinue = null!;

    [Set]
    private ClipPlayer _unlockAnimation = null!;

    [Set]
    private RectTransform _iconRoot = null!;

    [Set]
    private RectTransform _moveButton = null!;

    [Set]
    private Image _iconImage = null!;

    [Set]
    private Image _moveIconImage = null!;

    [Set]
    private Label _descriptionText = null!;

    [Set]
    private Button _tapToContinueButton = null!;

    [Set]
    private float _moveDuration = 1;

    [Set]
    private float _amplitude = 1;

    [Set]
    private float _amplitudeDuration = 0.2f;

    [Set]
    private Curve _speedCurve = new();

    [Set]
    private Curve _scaleCurve = new();

    [Set]
    private Curve _amplitudeCurve = new();

    private Routine? _coCinematic;
    private Routine? _coUnlockSound;
    private ContentUnlockCinematicRequest? _request;
    private SceneObject? _spawnedIcon;
    /// <summary>
    /// Keeps OnArrive to one call per request, since both the flight and Finish lead to it.
    /// </summary>
    private bool _hasArrived;

    public bool IsPlaying { get; private set; }

    bool IAutoPlayable.IsActive => IsPlaying && Object.ActiveInHierarchy;
    bool IAutoPlayable.IsReady => IsPlaying && AutoPlayButtonUtil.IsReady(_tapToContinueButton);

    int IAutoPlayable.GetOrder() => AutoPlayButtonUtil.GetSortingOrder(this) + AUTO_PLAY_ORDER;

    void IAutoPlayable.AutoPlay(Action? onDone) => AutoPlayButtonUtil.Click(_tapToContinueButton, onDone);

    public void Play(ContentUnlockCinematicRequest request)
    {
        (_request, IsPlaying, _hasArrived) = (request, true, false);
        ShowIcon(_iconRoot, _iconImage);
        _descriptionText.Text = LocaleKey.INGAME_BUTTON_UNLOCK.Locale($"<color=yellow>{request.LocalizedTitle}</color>");
        _moveIconRoot.SetActive(false);
        _unlockRoot.SetActive(true);
        Swap(ref _coCinematic, Co_Appear());
        Swap(ref _coUnlockSound, Co_PlayJingle());
        Guard.TellAll(request.OnStart);
    }

    public override void OnButtonEvent(Button button)
    {
        // An active _moveIconRoot means that the flight has begun; a second tap would start it
        // again from the middle.
        if (IsPlaying && !_moveIconRoot.ActiveSelf)
            Swap(ref _coCinematic, Co_Fly());
    }

    /// <summary>Whoever waits for it must not wait for ever.</summary>
    protected override void OnDisable()
    {
        // A view that ended normally has IsPlaying false by now, so its callbacks are not called a
        // second time.
        if (IsPlaying)
            Finish();
    }

    private void Swap(ref Routine? slot, IEnumerator steps)
    {
        slot?.Stop();
        slot = StartRoutine(steps);
    }

    private IEnumerator Co_Appear()
    {
        _tapToContinue.SetActive(false);
        // No tap until the icon has appeared; Co_Fly locks the group again for the flight.
        _unlockCanvasGroup.Interactable = false;
        _unlockAnimation.Play(APPEAR_ANIMATION_NAME);
        yield return CoroutineUtil.WaitForSeconds(APPEAR_LENGTH);
        _tapToContinue.SetActive(true);
        _unlockCanvasGroup.Interactable = true;
    }

    private static IEnumerator Co_PlayJingle()
    {
        foreach (var (key, volume, wait) in s_jingle)
        {
            AudioHelper.PlaySFX(key, volume);
            yield return CoroutineUtil.WaitForSeconds(wait);
        }
    }

    private IEnumerator Co_Fly()
    {
        _unlockCanvasGroup.Interactable = false;
        // With no destination, or one already destroyed, the flight is left out and Finish below
        // still reports arrival and completion.
        if (_request!.Destination is { IsDestroyed: false } destination)
        {
            AudioHelper.PlaySFX("LP_Scroll", 0.5f);
            _unlockRoot.SetActive(false);
            _moveIconRoot.SetActive(true);
            // The icon in the middle is destroyed and made anew inside the moving frame, or the
            // sprite is set there.
            ShowIcon(_moveButton, _moveIconImage);
            var (frame, isLanding) = (_moveButton, _request.ArrivalType == ECinematicArrivalType.Land);
            // The frame shrinks to 1 divided by this. Absorbing ends at 1/10; a landing icon with
            // a start scale of 2 gets a frame of 0.5, and so arrives at its natural size of 1.
            var smaller = isLanding ? _request.IconStartScale : new Vector3(ABSORB_SHRINK, ABSORB_SHRINK, 1);
            var (from, to, size) = (_iconRoot.Position, destination.Centre, new Vector3(1 / smaller.X, 1 / smaller.Y, 1));
            // The control point lies a tenth of the way along and 250 higher: from (0, 0) to
            // (1000, 0) it is (100, 250).
            var bend = Vector2.Lerp(from, to, BEZIER_LERP_PERCENT) + new Vector2(0, BEZIER_UP_PIXEL);
            yield return ViewUtil.Run(
                _moveDuration,
                share =>
                {
                    var way = _speedCurve.At(share);
                    // A quadratic Bezier curve made of three Lerps. For the points above, halfway
                    // gives (50, 125) and (550, 125), and between them (300, 125).
                    frame.Position = Vector2.Lerp(Vector2.Lerp(from, bend, way), Vector2.Lerp(bend, to, way), way);
                    // Clamped, so a curve that overshoots cannot shrink the frame beyond its final
                    // size.
                    frame.Object.LocalScale = Vector3.Lerp(Vector3.One, size, Math.Clamp(_scaleCurve.At(share), 0, 1));
                }
            );
            AudioHelper.PlaySFX("ChainOffer_03", 0.5f);
            // Told before the bounce or fade, so the destination can react while the icon is still
            // seen.
            Arrive();
            // A landing icon bounces around its final size, equally on all axes; an absorbed one
            // fades out.
            yield return isLanding
                ? ViewUtil.Run(
                    _amplitudeDuration,
                    share => frame.Object.LocalScale = size + new Vector3(_amplitudeCurve.At(share) * _amplitude)
                )
                : ViewUtil.Run(ABSORB_FADE_DURATION, share => _moveIconImage.Colour = _moveIconImage.Colour with { A = 1 - share });
            yield return CoroutineUtil.WaitForSeconds(CINEMATIC_INTERVAL);
        }
        // Finish must come before the object is switched off: it clears IsPlaying, and OnDisable
        // would otherwise finish a second time.
        Finish();
        Object.SetActive(false);
    }

    private void ShowIcon(RectTransform parent, Image image)
    {
        _spawnedIcon.Alive()?.Destroy();
        _spawnedIcon = _request!.IconPrefab is { } prefab ? ObjectUtil.Instantiate(prefab, parent.Object) : null;
        // The scale belongs to the spawned icon, not to its frame; a plain sprite is left as it
        // is. The alpha is put back to 1 below, because an absorbed icon has left it at 0.
        if (_spawnedIcon.Exists() && _request.ArrivalType == ECinematicArrivalType.Land)
            _spawnedIcon.LocalScale = _request.IconStartScale;
        image.Object.SetActive(!_spawnedIcon.Exists());
        (image.Sprite, image.Colour) = (_request.IconSprite, image.Colour with { A = 1 });
    }

    private void Arrive()
    {
        if (_hasArrived)
            return;
        _hasArrived = true;
        Guard.TellAll(_request!.OnArrive);
    }

    private void Finish()
    {
        // Arrival is made up for here if the flight never got so far, so OnArrive comes before
        // OnComplete in every case.
        Arrive();
        IsPlaying = false;
        _moveIconRoot.SetActive(false);
        _unlockCanvasGroup.Interactable = true;
        Guard.TellAll(_request!.OnComplete);
    }
}
