/*
 * Lets a button appear, take in flying currency icons and hide again after a short wait. Init ties
 * the effector to the button and takes over the feature's icon; Play shows the button, sends the
 * icons and starts the wait, and each arriving icon triggers OnAbsorbParticle. Stop ends a run but
 * keeps the subscription and icon for another Play, while Release gives up both. Each Init needs
 * its own Release, or the handler is subscribed twice.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Player;

/// <summary>A feature's button that shows itself for a moment while something flies into it.</summary>
public sealed partial class ButtonCurrencyEffector : UIBase
{
    private const float WAIT_HIDE_TIME = 2.5f;
    private const float SOUND_HAPTIC_COOLDOWN = 0.05f;

    private static readonly int PASSBTN_SHOW_ANI_HASH = Animator.Hash("Show");
    private static readonly int PASSBTN_HIDE_ANI_HASH = Animator.Hash("Hide");
    private static readonly int PASSBTN_HIDEIDLE_ANI_HASH = Animator.Hash("HideIdle");
    private static readonly int PASSBTN_ABSORB_ANI_HASH = Animator.Hash("Absorb");

    [Set]
    private CurrencyEffector _currencyEffector = null!;

    [Set]
    private int _effectCount = 10;

    private Routine? _coWaitHide;
    private SceneObject? _passIconGO;
    private double _nextPlayableTime;

    /// <param name="passIcon">The feature's own icon, which belongs to this from now on.</param>
    public void Init(SceneObject? passIcon, Sprite? currency)
    {
        _currencyEffector.SetAbsorbPoint_FromUI(RTF_Button.Object.Position);
        _currencyEffector.OnAbsorbParticle += OnAbsorbParticle;
        AMT_Button.SetTrigger(PASSBTN_HIDEIDLE_ANI_HASH);
        // Without a sprite the image keeps the one it has, which Play also uses for the flying
        // icons.
        if (currency is not null)
            IMG_Currency.Sprite = currency;
        _passIconGO = passIcon;
        if (!passIcon.Exists())
            return;
        passIcon.SetParent(RTF_Root.Object, keepPlace: false);
        var rect = passIcon.GetOrAdd<RectTransform>();
        // Both anchors at the middle and a zero offset centre the icon on the root, wherever it
        // stood before.
        rect.AnchorMin = rect.AnchorMax = new Vector2(0.5f);
        rect.AnchoredPosition = Vector2.Zero;
        passIcon.LocalTurn = Vector3.Zero;
        passIcon.SetActive(true);
    }

    public void Release()
    {
        _currencyEffector.OnAbsorbParticle -= OnAbsorbParticle;
        _currencyEffector.HideAllParticle();
        this.ReleaseCoroutine(ref _coWaitHide);
        _passIconGO.Alive()?.Destroy();
        _passIconGO = null;
    }

    public void SetSpreadPoint(Vector3 worldPosition) => _currencyEffector.SetSpreadPoint_FromUI(worldPosition);

    public void Play()
    {
        AMT_Button.Object.SetActive(true);
        AMT_Button.SetTrigger(PASSBTN_SHOW_ANI_HASH);
        _currencyEffector.Play(IMG_Currency.Sprite, RTF_CurrencyEffectSpreadPoint.Size, _effectCount);
        // The wait starts anew with each Play, so gains in quick succession keep the button out
        // until 2.5 seconds after the last.
        this.SwapCoroutine(ref _coWaitHide, Co_WaitHide());
    }

    public void Stop()
    {
        AMT_Button.SetTrigger(PASSBTN_HIDEIDLE_ANI_HASH);
        _currencyEffector.HideAllParticle();
        this.ReleaseCoroutine(ref _coWaitHide);
    }

    private IEnumerator Co_WaitHide()
    {
        yield return CoroutineUtil.WaitForSeconds(WAIT_HIDE_TIME);
        AMT_Button.SetTrigger(PASSBTN_HIDE_ANI_HASH);
        _coWaitHide = null;
    }

    private void OnAbsorbParticle()
    {
        AMT_Button.SetTrigger(PASSBTN_ABSORB_ANI_HASH);
        // Only sound and haptics are limited, not the animation above. Icons arriving at 0, 0.02
        // and 0.06 seconds all trigger the animation, but only the first and third are heard.
        if (Time.Now < _nextPlayableTime)
            return;
        _nextPlayableTime = Time.Now + SOUND_HAPTIC_COOLDOWN;
        AudioHelper.PlaySFX("Absorb_Item");
        HapticHelper.PlayOneshot(HapticPreset.LightImpact);
    }
}
