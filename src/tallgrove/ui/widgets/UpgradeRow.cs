/*
 * Shows one upgrade with its values, price and buy button, and leaves it to the subclass to decide
 * what is shown and when. ShowValues, ShowPrice and ShowCanBuy each set their own widgets, so a
 * subclass has to call them again when the state behind them changes. The fields marked Set get no
 * value here and must be filled before the methods run.
 */
namespace Tallgrove.UI;

/// <summary>What all rows do whose layout uses "UI/UpgradeRow".</summary>
public abstract class UpgradeRow : UIBase
{
    private static readonly int s_up = Animator.Hash("UpEffect");

    [Set]
    protected Button BTN_Buy = null!;

    [Set]
    private SceneObject IMG_Arrow = null!;

    [Set]
    private SceneObject GO_FX_LevelUp = null!;

    [Set]
    private Image IMG_Resource_Main = null!;

    [Set]
    private Label TMP_CurrValue = null!;

    [Set]
    private Label TMP_NextValue = null!;

    [Set]
    private Label TMP_Price_Button_Main = null!;

    [Set]
    private Label TMP_Max = null!;

    [Set]
    private Label TMP_AfterStar = null!;

    [Set]
    private Animator _upgradeSlotAnim = null!;

    [Set]
    private Sprite _enableBtnSprite = null!;

    [Set]
    private Sprite _disableBtnSprite = null!;

    /// <param name="next">None: it gets no better, or not yet.</param>
    protected void ShowValues(string now, string? next)
    {
        TMP_CurrValue.Text = now;
        TMP_NextValue.Text = next ?? "";
        TMP_NextValue.Object.SetActive(next is not null);
        IMG_Arrow.SetActive(next is not null);
    }

    /// <param name="price">None: there is nothing to buy.</param>
    /// <param name="waitsForStar">It goes on after the next star. Else it has its last level.</param>
    protected void ShowPrice(Sprite? currency, string? price, bool waitsForStar = false)
    {
        IMG_Resource_Main.Sprite = currency;
        IMG_Resource_Main.Object.SetActive(price is not null && currency.Exists());
        TMP_Price_Button_Main.Text = price ?? "";
        // One label of three is on: with a price this one, without it TMP_Max, or TMP_AfterStar if
        // waitsForStar is true.
        TMP_Price_Button_Main.Object.SetActive(price is not null);
        TMP_Max.Object.SetActive(price is null && !waitsForStar);
        TMP_AfterStar.Object.SetActive(price is null && waitsForStar);
    }

    protected void SetPriceColour(Colour colour) => TMP_Price_Button_Main.Colour = colour;

    /// <summary>
    /// Changes the picture only, not whether the button takes a press.
    /// </summary>
    protected void ShowCanBuy(bool canBuy) => BTN_Buy.Get<Image>()!.Sprite = canBuy ? _enableBtnSprite : _disableBtnSprite;

    protected void PlayUpgradeEffect()
    {
        // An effect still on from the last upgrade has to go off first, or SetActive(true) would
        // change nothing.
        OffEffect();
        GO_FX_LevelUp.SetActive(true);
        _upgradeSlotAnim.Play(s_up);
    }

    public void OffEffect() => GO_FX_LevelUp.SetActive(false);
}
