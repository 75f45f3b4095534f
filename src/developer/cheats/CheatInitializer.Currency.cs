/*
 * Fills the Currency group: it clears, grants and sets amounts, and changes the figures behind the
 * VIP offer. The list s_currencies feeds both the clearing button and the "Set" rows, so a
 * currency added there turns up in both. Exact amounts go through DEV_SetCurrencyAmount, which
 * turns the wanted total into a gain or a use of the difference.
 */
using System.Globalization;
using static Corvane.Statics.ECurrencyType;

namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    /// <summary>In the order of the menu; the last is left alone when all are taken.</summary>
    private static readonly ECurrencyType[] s_currencies =
    [
        Meat,
        Amber,
        Gem,
        Key_Diamond,
        Key_Platinum,
        Key_Legendary,
        Key_Cosmic,
        GoatBell,
        PteroWing,
        EasterCandy,
        Obsidian,
        Ornament,
        PurpleAmber,
        Lapis,
        EvolutionStone,
        MutantMeat,
        EasterPoint,
        MeteorPoint,
        ChristmasPoint,
        DragonStone,
        InfernoStone,
        AwakeningPassPoint,
        RVSkipTicket,
    ];

    private void RegistCheat_Currency(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.Currency);
        menu.Button(
            "Clear All Currency",
            "소지하고 있는 모든 재화를 0으로 만듭니다.",
            static () =>
            {
                // The exception is made by name and not by place, so reordering the list does not
                // change what is kept.
                foreach (var type in s_currencies)
                    if (type != RVSkipTicket)
                        DEV_SetCurrencyAmount(type, 0);
            }
        );
        menu.Button(
            "Obtain Default + 1,000,000",
            "기본 재화 3종을 100만개 획득합니다.",
            static () =>
            {
                // Added on top of what the player has, unlike the "Set" rows, and saved after each
                // currency.
                foreach (var type in (ReadOnlySpan<ECurrencyType>)[Meat, Amber, Gem])
                    CurrencyManager.Get(type, 1_000_000, CheatGetSource, isSaveImmediately: true);
            }
        );
        menu.Label(
            "Total IAP Rev (User.TotalIapRev)",
            "누적 인앱 매출 누계값. 세그먼트 오퍼·ARPPU 등에 사용됩니다.",
            static () => User.TotalIapRev.ToString("F2", CultureInfo.InvariantCulture)
        );
        menu.Label(
            "VIP Segment (ARPPU)",
            "현재 ARPPU 기준 세그먼트 그룹과 VIP 세이브 잠금 그룹을 표시합니다.",
            VIPOfferController.Cheat_GetSegmentDebugLabel
        );
        // Both ends are included, and the ids between them must follow each other without gaps.
        // The id is copied into group because a for loop has one variable for all its passes:
        // without the copy, each button would set the id that ended the loop.
        for (var id = VipOfferSegmentCalculator.GROUP_TADPOLE; id <= VipOfferSegmentCalculator.GROUP_DOLPHIN; id++)
        {
            var (group, name) = (id, VipOfferSegmentCalculator.GetGroupName(id));
            menu.Button(
                $"VIP Segment → {name} ({group})",
                $"VIP 오퍼 세그먼트 잠금 그룹을 {name}({group})로 강제 지정합니다.",
                () => VIPOfferController.Cheat_SetLockedSegmentGroup(group)
            );
        }
        menu.Button("Show VIP Offer", "VIP 오퍼 팝업을 날짜와 상관없이 바로 표시합니다.", VIPOfferController.Cheat_ForceShowPopup);
        menu.Button(
            "+5 Total IAP Rev",
            "User.TotalIapRev에 5를 가산합니다.",
            static () =>
            {
                // The new total is saved before it is logged, so it does not wait for a later
                // save.
                User.TotalIapRev += 5;
                User.Save();
                Log.Info($"[Cheat] User.TotalIapRev = {User.TotalIapRev.ToString("F2", CultureInfo.InvariantCulture)}");
            }
        );
        // Here a foreach variable is new in each pass, so the lambdas may hold it directly. Text
        // that is no number counts as 0 and therefore empties the currency.
        foreach (var type in s_currencies)
            menu.Number(
                $"Set {type}",
                "소지하고 있는 재화를 지정한 수량으로 변경합니다.",
                amount => DEV_SetCurrencyAmount(type, amount),
                () => CurrencyManager.GetCurrencyAmount(type).ToStringWithUnit()
            );
        // Offers a whole capacity and leaves it to useLimit to stop when the cargo is full, so the
        // present load need not be subtracted.
        menu.Button(
            "Cargo Full",
            "플레이어 Cargo를 고기로 Full까지 채웁니다. 이미 Full이면 Full 이벤트는 재발생하지 않습니다.",
            static () => UserManager.AddCargoAmount(Meat, UserManager.GetCargoCapacity(Meat), useLimit: true)
        );
    }

    /// <param name="target">Below 0: none is left.</param>
    private static void DEV_SetCurrencyAmount(ECurrencyType type, int target)
    {
        // With 300 in hand, a target of 500 gains 200, 100 uses 200, and -5 counts as 0 and uses
        // all 300. An equal target does nothing, so no empty gain or use is booked.
        var (current, wanted) = (CurrencyManager.GetCurrencyAmount(type), Math.Max(target, 0));
        if (wanted > current)
            CurrencyManager.Get(type, wanted - current, CheatGetSource, isSaveImmediately: true);
        else if (wanted < current)
            CurrencyManager.Use(type, current - wanted, CheatUseSource, isSaveImmediately: true);
    }
}
