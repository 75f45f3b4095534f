/*
 * Fills the Ally group: hatching eggs, collecting and levelling allies, adding cards, choosing the
 * pity ally and showing a single gacha result. Entries with several values use CheatGroup.Numbers,
 * so their lambdas can index the array without checking its length. Hatching, levelling and adding
 * cards look the id up with HasRow at the click and do nothing for an unknown one.
 */
namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private const int MaxAllyLevel = 50;

    private void RegistCheat_Ally(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.Ally);
        ReadOnlySpan<(string, int)> eggs =
        [
            ("Bronze", 2),
            ("Silver", 3),
            ("Emerald", 7),
            ("Sapphire", 8),
            ("Easter_1", 1000),
            ("Easter_2", 1001),
            ("Easter_3", 1002),
        ];
        foreach (var (name, id) in eggs)
            RegistHatchEgg(menu, name, 30, id, useCheat: false);
        // These eggs get two buttons each: a single hatch without the cheat flag, and ten with it,
        // marked by a suffix in the name.
        foreach (var (name, id) in (ReadOnlySpan<(string, int)>)[("Platinum", 4), ("Diamond", 5), ("Rainbow", 6), ("Cosmic", 9)])
        {
            RegistHatchEgg(menu, name, 1, id, useCheat: false);
            RegistHatchEgg(menu, name, 10, id, useCheat: true);
        }
        menu.Button("Collect All Allies", "모든 동료를 획득합니다.", AllyManagementManager.DEV_CollectAllies);
        menu.Button("Open All Slots", "모든 동료 슬롯의 잠금을 해제합니다.", AllyManagementManager.DEV_OpenAllSlot);
        // "100, 5" arrives as [100, 5]. "100" or "100, 0" does nothing, while a third number is
        // dropped, so "100, 5, 7" acts like "100, 5".
        menu.Numbers(
            "Set Ally Level (ID, Level)",
            "ID에 해당하는 Ally의 레벨을 변경합니다. 예를 들어 100, 5를 입력한다면 ID 100이 할당된 Ally의 레벨을 5로 변경합니다.",
            2,
            static typed => CollectAlly(typed[0], typed[1]),
            "Ally ID, Level"
        );
        menu.Numbers(
            "Add Ally Card (ID, CardCount)",
            "ID에 해당하는 Ally의 카드를 지정한 개수만큼 획득합니다. 예를 들어 508, 10을 입력한다면 ID 508이 할당된 Ally의 카드를 10장 획득합니다. 미보유 동료는 카드 1장만 획득해도 자동으로 획득 처리됩니다.",
            2,
            static typed =>
            {
                // With autoCollect on, cards for an ally that the player lacks also collect that
                // ally, as the description promises.
                if (HasRow<AllyData>(typed[0]))
                    AllyManagementManager.TryAddAllyExp(
                        typed[0],
                        typed[1],
                        EEarnLocationType.unknown,
                        "cheat",
                        fromEggID: -1,
                        autoCollect: true,
                        receipt: null
                    );
            },
            "Ally ID, Card Count"
        );
        menu.Button(
            "Set All Ally Max Level",
            "모든 동료를 만렙으로 만듭니다.",
            static () =>
            {
                // Goes through the whole AllyData table, so a new ally is covered without a change
                // here; only MaxAllyLevel must keep up with the data.
                foreach (var id in DataBase.GetIds<AllyData>())
                    CollectAlly(id, MaxAllyLevel);
            }
        );
        menu.Numbers(
            "Set Pity Selected Ally (EggID, PityID, AllyID)",
            "알의 천장 횟수가 만족할 때, 선택한 동료 ID를 설정합니다. 예를 들어 100, 5, 101을 입력한다면 ID 100이 할당된 알의 천장 횟수가 만족할 때, 선택한 동료 ID를 101로 변경합니다.",
            3,
            static typed => GachaEggManager.DEV_SetPitySelectedAllyID(typed[0], typed[1], typed[2]),
            "EggID, PityID, AllyID"
        );
        menu.Numbers(
            "Show Specific Ally Gacha Result",
            "특정 동료 ID로 가챠 연출을 보여줍니다. 예: 101",
            1,
            static typed => GachaEggManager.TryShowGachaView(typed[0], 0, null, isFirstObtain: false),
            "AllyID"
        );
    }

    /// <summary>
    /// The id is repeated once per hatch, so an egg 4 with a count of 3 is passed as [4, 4, 4].
    /// CostGem is 0, so no gems are asked for, and the outcome of TryGacha is dropped.
    /// </summary>
    private static void RegistHatchEgg(CheatGroup menu, string eggName, int count, int eggId, bool useCheat) =>
        menu.Button(
            $"Hatch {eggName} x {count}{(useCheat ? " (모든 전설 공룡(Fake))" : "")}",
            $"해당 알을 {count}회 부화시킵니다.",
            () =>
            {
                if (HasRow<GachaEggData>(eggId))
                    GachaEggManager.TryGacha(
                        new GachaParams(
                            eggId,
                            [.. Enumerable.Repeat(eggId, count)],
                            CostGem: 0,
                            UseReserve: true,
                            EGachaDirectFlow.Full,
                            OnDone: null,
                            useCheat,
                            EEarnLocationType.egg,
                            "cheat",
                            EGachaTrigger.None
                        ),
                        out _
                    );
            }
        );

    /// <summary>
    /// Collects first and levels afterwards, so that the level goes to an ally the player already
    /// owns. Both the typed entry and the button for all allies end here.
    /// </summary>
    private static void CollectAlly(int id, int level)
    {
        if (!HasRow<AllyData>(id))
            return;
        AllyManagementManager.DEV_CollectAlly(id);
        AllyManagementManager.DEV_LevelUpAlly(id, level);
    }
}
