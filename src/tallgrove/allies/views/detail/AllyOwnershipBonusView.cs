/*
 * Shows the bonus of each stat type in its own prepared view, and a label when no entry has one.
 * Refresh asks the function given to Init for every value, so the figures are as fresh as the last
 * call. Release sets both callbacks to null.
 */
namespace Tallgrove.Allies;

/// <summary>What friends give even while they nap at home.</summary>
public sealed partial class AllyOwnershipBonusView : UIBase
{
    public sealed class OwnershipEffectEntry
    {
        [Set]
        public EStatType StatType { get; set; } = EStatType.Unknown;

        [Set]
        public OwnershipEffectView? View { get; set; }
    }

    [Set]
    private List<OwnershipEffectEntry> _entries = [];

    [Set]
    private Label _noneOwnershipEffectView = null!;

    private Func<EStatType, OwnershipEffectValue>? _getOwnershipStat;
    private Action? _evtPressOnboardingButton;

    public void Init(Func<EStatType, OwnershipEffectValue>? getOwnershipStat, Action? evtPressOnboardingButton) =>
        (_getOwnershipStat, _evtPressOnboardingButton) = (getOwnershipStat, evtPressOnboardingButton);

    public void Release() => Init(null, null);

    public void Refresh()
    {
        var hasAny = false;
        foreach (var entry in _entries)
        {
            var value = _getOwnershipStat?.Invoke(entry.StatType) ?? default;
            // Either part is enough: 0 flat and a share of 0.05 still shows the entry.
            var isShown = value.AdditiveValue + value.MultiplicativeValue > 0;
            hasAny |= isShown;
            entry.View!.Object.SetActive(isShown);
            if (isShown)
                entry.View.SetEffectValue(ToText(value));
        }
        _noneOwnershipEffectView.Object.SetActive(!hasAny);
    }

    public void OnClickOnboardingButton() => _evtPressOnboardingButton?.Invoke();

    private static string ToText(OwnershipEffectValue value)
    {
        // The flat part is cut, the share is rounded with halves going to the even number: 3.9
        // becomes 3, and 0.125 becomes 12.
        var (amount, share) = ((int)value.AdditiveValue, (int)MathF.Round(value.MultiplicativeValue * 100));
        // A part that is not positive is left out: 5 and 0 give "+5", 0 and 0.1 give "+10%", both
        // give "+5, +10%".
        return value.MultiplicativeValue <= 0 ? $"+{amount}"
            : value.AdditiveValue <= 0 ? $"+{share}%"
            : $"+{amount}, +{share}%";
    }
}
