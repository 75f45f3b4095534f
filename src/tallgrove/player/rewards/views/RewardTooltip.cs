using System.Numerics;

namespace Tallgrove.Player;

/// <summary>Says what a reward is, right above it. Each screen has one of its own.</summary>
public sealed partial class RewardTooltip : UIBase
{
    private const float MARGIN = 10;

    /// <param name="slot">Without a name there is nothing to say.</param>
    /// <param name="parent">The bubble stays within it.</param>
    public void Show(RewardSlot? slot, RectTransform parent, float offsetY)
    {
        if (!slot.Exists())
            return;
        var (type, param) = slot.RewardInfo.IsValid
            ? (slot.RewardInfo.Type, slot.RewardInfo.Param)
            : (slot.RewardRangeInfo.Type, slot.RewardRangeInfo.Param);
        if (FindTexts(type, param) is not var (titleKey, detailKey))
            return;
        Show(titleKey, detailKey);
        Place(slot.Object.Rect!, parent, offsetY);
    }

    /// <summary>For something that a product holds.</summary>
    /// <param name="source">The bubble stands on its upper edge.</param>
    public void Show(IShopProductItem? item, RectTransform source, RectTransform parent)
    {
        if (item is null || FindTexts(item) is not var (titleKey, detailKey))
            return;
        Show(titleKey, detailKey);
        Place(source, parent, source.Bounds.Height / 2);
    }

    /// <summary>Where it stands.</summary>
    public void Show(string titleKey, string detailKey)
    {
        Object.SetActive(true);
        Write(TMP_DescBubbleItemName, titleKey);
        Write(TMP_DescBubbleItemDesc, detailKey);
    }

    public void Hide() => Object.SetActive(false);

    public void SetCloseBlockerActive(bool isActive) => BTN_CloseDescBubble.Object.SetActive(isActive);

    public override void OnButtonEvent(Button button) => Hide();

    private static void Write(Label label, string key)
    {
        if (key == "")
            label.Text = "";
        else
            LocaleHelper.Localize(label, key);
    }

    private static (string TitleKey, string DetailKey)? FindTexts(IShopProductItem item) =>
        item.ItemTypeEnum == EShopProductItemType.NoAds
            ? (LocaleKey.SHOP_NOADS, LocaleKey.SHOP_NOADS_DESC)
            : FindTexts(item.ItemTypeEnum.GetRewardType(), item.ItemId);

    /// <summary>Friends have names of their own.</summary>
    private static (string TitleKey, string DetailKey)? FindTexts(ERewardType type, int param) =>
        type == ERewardType.Ally && StaticsAlly.GetDef(param) is { } friend
            ? (friend.NameLocale, StaticsRewardInfo.GetDef(type)?.DescLocaleKey ?? "")
        : RewardManager.GetRewardInfoData(type, param) is { } info ? (info.NameLocaleKey, info.DescLocaleKey)
        : null;

    /// <summary>Its tip keeps pointing at the source.</summary>
    private void Place(RectTransform source, RectTransform parent, float offsetY)
    {
        var (at, room, half) = (source.Centre, parent.Bounds, RTF_Self.Bounds.Width / 2 + MARGIN);
        var x = Math.Max(Math.Min(at.X, room.Right - half), room.X + half);
        RTF_Self.Position = new Vector2(x, at.Y + offsetY);
        RTF_Arrow.Position = RTF_Arrow.Position with { X = at.X };
    }
}
