namespace Tallgrove.Combat;

/// <summary>How strong the player is, in one number.</summary>
public sealed partial class CombatInfoView : UIBase
{
    public void Init()
    {
        CombatStatToastViewManager.RegisterCombatPowerChanged(Refresh);
        Refresh();
    }

    public void Release() => CombatStatToastViewManager.UnregisterCombatPowerChanged(Refresh);

    /// <summary>It leads to all figures of the player.</summary>
    public override void OnButtonEvent(Button button) => PlayerStatsManager.TryShowStatsView();

    private void Refresh() => TMP_Combat.Text = StatCalculator.CalculateCombatPower().ToStringWithUnit(forceShowDecimal: true);
}
