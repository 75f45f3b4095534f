/*
 * Asks one question with one answer: each button event of the view raises Click_Confirm, on which
 * OnEvent calls the action from the PopupContext and hides the popup. That action is given by
 * whoever creates the popup and may be null, in which case the popup just closes.
 */
namespace Tallgrove.Combat;

/// <summary>Asks whether the player wants to see who has come.</summary>
public sealed class SuddenEnemySpawnPopup
    : PopupBase<
        SuddenEnemySpawnPopup.PopupContext,
        SuddenEnemySpawnPopupView,
        PopupViewEmptyContext,
        SuddenEnemySpawnPopupView.EEvent,
        SuddenEnemySpawnPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        public Action? OnClickConfirm { get; set; }
    }

    public sealed class PopupData : IPopupData
    {
        public SuddenEnemyDef? SuddenEnemyDef { get; set; }

        public void Clear() => SuddenEnemyDef = null;
    }

    protected override string ViewPrefabPath => "SuddenEnemy/SuddenEnemySpawnPopupView";
    protected override string[] AutoPlayButtons => ["BTN_Confirm"];

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    /// <summary>
    /// Nothing is redrawn here; it just reports success.
    /// </summary>
    public override bool TryRefresh() => true;

    protected override void OnEvent(SuddenEnemySpawnPopupView.EEvent eventType, object? param)
    {
        // None, or a value added later, neither runs the action nor closes the popup.
        if (eventType != SuddenEnemySpawnPopupView.EEvent.Click_Confirm)
            return;
        Context.OnClickConfirm?.Invoke();
        Hide();
    }
}

public sealed partial class SuddenEnemySpawnPopupView : ScalingPopupView<PopupViewEmptyContext, SuddenEnemySpawnPopupView.EEvent>
{
    public enum EEvent
    {
        None = 0,
        Click_Confirm = 1,
    }

    public override void OnButtonEvent(Button button) => DoEvent(EEvent.Click_Confirm);
}
