/*
 * Offers autoplay a click on the BTN_OK button of the visible view, looking up both anew at each
 * read.
 */
namespace Tallgrove.Devtools;

/// <summary>Answers the explanation before the phone asks for consent.</summary>
public sealed class AttPrePopupAutoPlayTask : BehaviourBase, IAutoPlayable
{
    private const int ORDER = 2500;

    public bool IsActive => ATTPrePopupManager.IsVisiblePopup && FindVisibleView().Exists();
    public bool IsReady => IsActive && Button.Exists();

    private static Button? Button => AutoPlayButtonUtil.FindReady(FindVisibleView(), "BTN_OK");

    public static ATTPrePopupView? FindVisibleView() => SceneObject.Find<ATTPrePopupView>();

    /// <summary>
    /// A view sorted above 2500 raises the order with it; int.MinValue can never win against ORDER.
    /// </summary>
    public int GetOrder() => Math.Max(ORDER, AutoPlayButtonUtil.GetSortingOrder(FindVisibleView(), int.MinValue));

    public void AutoPlay(Action? onDone) => AutoPlayButtonUtil.Click(Button, onDone);
}
