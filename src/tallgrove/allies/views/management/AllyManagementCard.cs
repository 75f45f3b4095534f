/*
 * Draws one ally as a card and can make its backlight pulse. Refresh sets the card's contents from
 * the ally's state, so the same card can be given another ally. The pulse is separate state: start
 * and stop set a flag and a timer, and OnUpdate scales the light only while the flag is on.
 * Refresh leaves that flag alone.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>A friend: how rare, how strong, how far to the next level.</summary>
public sealed partial class AllyManagementCard : UIBase
{
    public enum EState
    {
        Uncollected = 1,
        Unequipped = 2,
        Equipped = 3,
    }

    private const float BACKLIGHT_ORIGIN_SCALE = 1;
    private const float BACKLIGHT_ANIM_SCALE = 0.02f;
    private const float BACKLIGHT_ANIM_DURATION = 1.25f;

    [Set]
    private AllyExpProgressBar _progressBar = null!;

    [Set]
    private CharacterCard _characterCard = null!;

    [Set]
    private SimpleAllyRarityFrame _rarityFrame = null!;

    private bool _isBacklightAnim;
    private float _backlightTimer;

    /// <param name="showsBed">Whether it says that the friend is in the team.</param>
    public void Refresh(IAllyInst ally, bool showsBed, bool isDispatching)
    {
        // With showsBed false, even an equipped ally is drawn as unequipped and without the frame.
        var isInTeam = showsBed && ally is { IsCollected: true, IsEquipped: true };
        GO_SelectFrame.SetActive(isInTeam);
        _rarityFrame.Refresh(ally.RarityType);
        GO_Level.SetActive(ally.IsCollected);
        GO_Arrow.SetActive(ally is { IsCollected: true, IsMaxLevel: false, IsUpgradable: true });
        var state =
            !ally.IsCollected ? EState.Uncollected
            : isInTeam ? EState.Equipped
            : EState.Unequipped;
        // The enum's number goes straight to the animator, so changing the values changes which
        // state it is told.
        AMT_Animator.SetInt("iState", (int)state);
        _characterCard.SetCard(ally.RarityType, ally.Thumbnail);
        TMP_Level.Text = $"{LocaleKey.INGAME_LV.Locale()}{ally.Level}";
        TMP_Power.Text = ally.IsCollected ? ally.CombatPower.ToStringWithUnit() : "";
        _progressBar.SetProgress(ally.Exp, ally.NeedUpgradeExp, ally.IsUpgradable, ally.IsMaxLevel, immediately: true);
        GO_Dispatching.SetActive(ally.IsCollected && isDispatching);
    }

    /// <summary>
    /// Switches the image and not GO_Arrow, so a later Refresh does not undo it.
    /// </summary>
    public void SetArrowEnabled(bool isEnabled) => IMG_Arrow.Enabled = isEnabled;

    /// <summary>It waits for the player's decision.</summary>
    public void StartBacklightAnim() => SetBacklight(true);

    public void StopBacklightAnim() => SetBacklight(false);

    private void SetBacklight(bool isOn)
    {
        (_isBacklightAnim, _backlightTimer) = (isOn, 0);
        // Scale and timer start afresh both ways, so stopping in mid-pulse leaves no swollen light
        // behind.
        IMG_BackLight.Object.SetActive(isOn);
        IMG_BackLight.Object.LocalScale = Vector3.One;
    }

    protected override void OnUpdate()
    {
        if (!_isBacklightAnim)
            return;
        // One whole sine wave fits the duration, so wrapping the timer makes no jump.
        _backlightTimer = (_backlightTimer + Time.Delta) % BACKLIGHT_ANIM_DURATION;
        // A quarter through, at 0.3125 seconds, the sine is 1 and the scale 1.02; at three
        // quarters it is 0.98.
        IMG_BackLight.Object.LocalScale = new Vector3(
            BACKLIGHT_ORIGIN_SCALE + BACKLIGHT_ANIM_SCALE * MathF.Sin(MathF.Tau * _backlightTimer / BACKLIGHT_ANIM_DURATION)
        );
    }
}
