/*
 * Shows one reward with its amount or range of amounts, and hides itself when there is nothing to
 * show. Both Set overloads reject an invalid reward, let RewardHelper.GetFinal settle type, param
 * and amount, word the amount and go on to Show. Show writes the text and asks each
 * RewardThumbnailView whether it fits the type, showing those that do and hiding the rest.
 * ClearCountText has to come after Set, because Show writes the text again.
 */
using System.Globalization;
using System.Numerics;

namespace Tallgrove.Player;

/// <summary>One reward: its picture and how much of it.</summary>
public sealed partial class RewardView : UIBase
{
    /// <summary>
    /// A float, so that 125 / 100 gives 1.25 and not 1; the text is then 1.25%.
    /// </summary>
    private const float ABILITY_PERCENT_VALUE_DIVIDER = 100;
    private const string AMOUNT_RANGE_FORMAT = "{0}-{1}";

    /// <summary>One for each way to picture a reward.</summary>
    [Set]
    private List<RewardThumbnailView> _viewList = [];

    [Set]
    private string _prefix = "";

    [Set]
    private string _suffix = "";

    public RectTransform SelfRTF => Object.Rect!;

    /// <summary>An ability grows by hundredths of a percent.</summary>
    public static string GetAmountText(ERewardType type, int amount) =>
        type == ERewardType.Ability
            ? string.Create(CultureInfo.InvariantCulture, $"{amount / ABILITY_PERCENT_VALUE_DIVIDER}%")
            : amount.ToStringWithUnit();

    /// <summary>
    /// Ability bounds of 50 and 125 read 0.5%-1.25%.
    /// </summary>
    public static string GetAmountRangeText(ERewardType type, int min, int max) =>
        string.Format(CultureInfo.InvariantCulture, AMOUNT_RANGE_FORMAT, GetAmountText(type, min), GetAmountText(type, max));

    public void Set(RewardInfo reward, int subIconNum = 0, bool useNativeSize = false)
    {
        if (!reward.IsValid)
        {
            Log.Error($"Reward info is not vaild. Type: {reward.Type} Param: {reward.Param} Value: {reward.Value}");
            Hide();
            return;
        }
        RewardHelper.GetFinal(reward, out var type, out var param, out var amount);
        Show(type, param, amount, GetAmountText(type, amount), subIconNum, useNativeSize);
    }

    public void Set(RewardRangeInfo reward, int subIconNum = 0, bool useNativeSize = false)
    {
        if (!reward.IsValid)
        {
            Log.Error(
                $"Reward range info is not vaild. Type: {reward.Type} Param: {reward.Param} MinValue: {reward.MinValue} MaxValue: {reward.MaxValue}"
            );
            Hide();
            return;
        }
        // Each bound goes through GetFinal on its own; type and param are taken from the result
        // for the lower one.
        RewardHelper.GetFinal(new RewardInfo(reward.Type, reward.Param, reward.MinValue), out var type, out var param, out var min);
        RewardHelper.GetFinal(new RewardInfo(reward.Type, reward.Param, reward.MaxValue), out _, out _, out var max);
        // The upper bound decides whether anything is shown: final amounts of 0 and 5 are, 0 and 0
        // are not.
        Show(type, param, max, GetAmountRangeText(type, min, max), subIconNum, useNativeSize);
    }

    public void Hide() => Object.SetActive(false);

    public void SetRectSize(Vector2 size) => SelfRTF.SizeDelta = size;

    /// <summary>Where one of a kind needs no number.</summary>
    public void ClearCountText(ERewardType type)
    {
        if (type is ERewardType.Ability or ERewardType.Ally)
            TMP_Amount.Text = "";
    }

    /// <summary>The others one has or has not.</summary>
    private static bool IsCounted(ERewardType type) =>
        type is not (ERewardType.NoAds_IS or ERewardType.NoAds_All or ERewardType.EggCollector);

    private void Show(ERewardType type, int param, int amount, string text, int subIconNum, bool useNativeSize)
    {
        // Looks at the amount after GetFinal, whereas IsValid was asked about the reward before
        // it.
        if (amount < 1)
        {
            Hide();
            return;
        }
        // Kinds that are not counted get no prefix or suffix either.
        TMP_Amount.Text = IsCounted(type) ? _prefix + text + _suffix : "";
        // More than one view may fit the type, and then all of those are shown.
        foreach (var view in _viewList)
            if (view.Fits(type))
                view.Show(type, param, subIconNum, useNativeSize);
            else
                view.Hide();
        Object.SetActive(true);
    }
}
