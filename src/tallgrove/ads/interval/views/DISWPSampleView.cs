/*
 * Shows a present with one of two buttons, by whether there is a reward, and tells the waiting
 * callback when either is pressed.
 */
namespace Tallgrove.Ads;

/// <summary>A present before an advert. The game's own adverts bring none, so it has no layout.</summary>
public sealed class DISWPSampleView : UIBase, IPopupView
{
    [Set]
    private Button? BTN_GetReward = null;

    [Set]
    private Button? BTN_OK = null;

    [Set]
    private Label? TMP_GetRewardCaption = null;

    private Action? _onHideCallback;

    public void Init() => Object.SetActive(false);

    public void Show(int rewardAmount, Action onHideCallback)
    {
        _onHideCallback = onHideCallback;
        Object.SetActive(true);
        // The two conditions are opposites for whole numbers, so one button is on: 0 gives BTN_OK,
        // 1 gives BTN_GetReward.
        BTN_GetReward.Alive()?.Object.SetActive(rewardAmount > 0);
        BTN_OK.Alive()?.Object.SetActive(rewardAmount < 1);
        TMP_GetRewardCaption.Alive()?.Text = $"GET {rewardAmount}";
    }

    public override void OnButtonEvent(Button button)
    {
        Guard.TellOnce(ref _onHideCallback);
        Object.SetActive(false);
    }
}
