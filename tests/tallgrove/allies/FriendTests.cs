/*
 * Checks the rules for friends: how cards collect them and make them grow, how beds are bought and
 * filled, what the saves may contain, and how often a friend uses its skill. The fixture's helpers
 * give cards and money, the calls go through `Friends`, and the results are read from the friend,
 * from `Beds` or from the counted events. Where a test needs a state that play would reach slowly,
 * it writes the save document directly; segments there are numbered from 1, `Beds` from 0.
 */
using System.Numerics;
using Corvane.Core;
using Tallgrove.Tests.Combat;

namespace Tallgrove.Tests.Allies;

public sealed class FriendTests : FriendsFixture
{
    [Fact]
    public void TheFirstCardBringsAFriendAndTheRestMakeItGrow()
    {
        // Without `autoCollect` a friend who is not there yet gets no cards at all, which the next
        // line confirms.
        Assert.False(AllyManagementManager.TryAddAllyExp(HUMMY, 5, EEarnLocationType.egg, null, 1, autoCollect: false, receipt: null));
        Assert.Equal((false, 0), (AllyManagementManager.IsCollected(HUMMY), AllyManagementManager.GetAlly(HUMMY)!.Exp));
        var hummy = Join(HUMMY);
        Join(HUMMY, 3);
        Assert.Equal((true, true, 4, 1), (hummy.IsCollected, hummy.IsNew, hummy.Exp, AllyManagementManager.CountOfCollectedAlly));
        // Joining is counted once, but cards by rarity are counted one by one: the first and three
        // more make 4.
        Assert.Equal(
            (1, 4),
            (Count(EGlobalEventType.Ally_GetSpecific, HUMMY), Count(EGlobalEventType.Ally_GetGrade, (int)EAllyRarityType.Uncommon))
        );
    }

    [Fact]
    public void ALevelCostsItsCardsAndItsPriceOnce()
    {
        var nibs = Join(NIBS);
        // Taken before the level rises, because all three belong to the current level.
        var (need, price, damage) = (nibs.NeedUpgradeExp, nibs.UpgradePrice, nibs.AtkDmg);
        Assert.False(Friends.TryLevelUpAlly(nibs)); // no cards
        // With the card that brought the friend there are now `need + 2`, so 2 must be left after
        // the level, as 1 is left of `price + 1`.
        Join(NIBS, need + 1);
        Assert.False(Friends.TryLevelUpAlly(nibs)); // no price
        Earn(nibs.UpgradePriceType, price + 1);
        Assert.True(AllyManagementManager.ShouldShowNotification());
        Assert.True(Friends.TryLevelUpAlly(nibs));
        Assert.Equal((2, 2, 1), (nibs.Level, nibs.Exp, CurrencyManager.GetCurrencyAmount(ECurrencyType.Meat)));
        Assert.True(nibs.AtkDmg > damage);
        // `GetTotalExp` includes the cards already spent, so it still tells all `need + 2`.
        Assert.Equal((1, need + 2), (Count(EGlobalEventType.Ally_FirstAchieveLevel, 2), nibs.GetTotalExp));
        SaveDataManager.SaveAll();
        Again();
        Assert.Equal(2, AllyManagementManager.GetAlly(NIBS)!.Level);
    }

    /// <summary>Few of their cards are ever found: else they would never reach those who came earlier.</summary>
    [Fact]
    public void TheRarestBeginSmallAndNeedTheFewestCards()
    {
        const int EMBERLY = 502;
        const int SOLENNE = 602;
        var friends = new[] { NIBS, EMBERLY, SOLENNE }.Select(id => Join(id, 100)).ToList();
        Assert.All(friends, static friend => Assert.Equal(1, friend.Level));
        for (var level = 1; level < 10; level++)
        {
            foreach (var friend in friends)
            {
                Earn(friend.UpgradePriceType, friend.UpgradePrice);
                Assert.True(Friends.TryLevelUpAlly(friend));
            }
            // All began with 100 cards, so whoever needs fewer has more left. Sorted by what is
            // left, the three must stay in the order from the most common to the rarest; equal
            // numbers pass, as the sort is stable.
            Assert.Equal(friends.OrderBy(static friend => friend.Exp), friends);
        }
    }

    [Fact]
    public void WhoeverIsAFriendGivesMoreToThePlayerOnce()
    {
        // Taken from the tables, so that the test does not depend on one friend. The effect must
        // need no more than level 1, otherwise the first card would not yet change anything.
        var gifted = AllyManagementManager
            .GetAllies()!
            .First(static ally =>
                ally.SkillGroup!.Any(static skill =>
                    skill is { ActiveConditionType: ESkillActiveConditionType.OwnershipEffect, RequireLevel: 1 }
                )
            );
        var before = AllStats();
        Join(gifted.ID);
        var after = AllStats();
        // The second card adds to the friend's cards but must not add the gift a second time.
        Join(gifted.ID);
        Assert.NotEqual(before, after);
        Assert.Equal(after, AllStats());

        static (float, float, float) AllStats() => (Bonus(EStatType.Damage), Bonus(EStatType.MaxHP), Bonus(EStatType.Capacity));
        // Adds two kinds of bonus that do not belong together; the sum serves to notice a change
        // and is no real value.
        static float Bonus(EStatType stat) => AllyOwnershipEffect.GetAdditiveValue(stat) + AllyOwnershipEffect.GetMultiplicativeValue(stat);
    }

    [Fact]
    public void BedsAreBoughtFromTheirLevelOn()
    {
        // `Unlocked` means that the bed may be bought, not that it is open. The two refusals below
        // thus have different reasons: the first bed lacks its price, the second its level.
        Assert.Equal((ESlotState.Unlocked, ESlotState.Locked), (Beds[0].SlotState, Beds[1].SlotState));
        Assert.False(Friends.TryUnlockSlot(Beds[0]));
        Assert.False(Friends.TryUnlockSlot(Beds[1]));
        Earn(Beds[0].UnlockPriceType, Beds[0].UnlockPrice);
        var opened = -1;
        // The event tells the place in the list, counted from 0, and not the bed's number in the
        // save.
        AllyManagementManager.EvtSlotUnlocked += index => opened = index;
        Assert.True(Friends.TryUnlockSlot(Beds[0]));
        Assert.Equal(
            (0, ESlotState.Activated, 0, 1),
            (
                opened,
                Beds[0].SlotState,
                CurrencyManager.GetCurrencyAmount(ECurrencyType.Meat),
                EventCollector.GetEventCount(EGlobalEventType.Ally_UnlockSlotAny)
            )
        );
        // Even the call that does not ask for a price refuses a bed that is already open.
        Assert.False(Friends.UnlockSlot(Beds[0]));
    }

    [Fact]
    public void WhoeverMovesLeavesItsOldBedFree()
    {
        OpenBeds(3);
        var (nibs, scritch) = (Join(NIBS), Join(SCRITCH));
        Assert.True(Friends.TryEquipAlly(nibs));
        Assert.False(Friends.TryEquipAlly(nibs));
        Assert.True(Friends.TryEquipAlly(Beds[2], scritch));
        // Moving from the third bed to the first leaves the third free and puts out the friend who
        // lay in the first. He is not moved elsewhere, so one friend and two empty beds remain.
        Assert.True(Friends.TryEquipAlly(Beds[0], scritch));
        Assert.Equal([SCRITCH, -1, -1], Team(3));
        // Nothing would change, and that counts as a refusal.
        Assert.False(Friends.TryEquipAlly(Beds[0], scritch));
        // The fifth bed is not open.
        Assert.False(Friends.TryEquipAlly(Beds[4], nibs));
        Assert.True(Friends.TryUnequipSlot(Beds[0]));
        Assert.Equal([-1, -1, -1], Team(3));
    }

    [Fact]
    public void TheStrongestComeAlongAndWhoStaysKeepsItsBed()
    {
        OpenBeds(2);
        var weak = Join(SCRITCH);
        var strong = Join(601);
        Friends.TryEquipAlly(Beds[0], weak);
        Friends.TryEquipAlly(Beds[1], strong);
        Assert.False(AllyManagementManager.HasAutoSetNotice);
        // Stronger than the friend in the first bed, so the team could now be better and the mark
        // appears.
        Join(501);
        Assert.True(AllyManagementManager.HasAutoSetNotice);
        Assert.True(Friends.TryAutoEquipTeam());
        // 601 stays in the second bed and the newcomer takes the one that became free, although
        // sorting by number or strength might have moved both.
        Assert.Equal([501, 601], Team(2));
        Assert.False(AllyManagementManager.HasAutoSetNotice);
        Assert.False(Friends.TryAutoEquipTeam());
        // Which of the three a friend gives differs, so it is enough that their sum is above zero.
        Assert.True(
            AllyManagementManager.GetEquippedAllyStat(EStatType.Damage)
                + AllyManagementManager.GetEquippedAllyStat(EStatType.MaxHP)
                + AllyManagementManager.GetEquippedAllyStat(EStatType.Capacity)
                > 0
        );
    }

    /// <summary>Each is put right with one line, and what the player has stays.</summary>
    [Fact]
    public void WhatTheTablesDoNotKnowIsPutRight()
    {
        OpenBeds(4);
        foreach (var id in (int[])[NIBS, YODEL])
            Join(id);
        var document = SaveDataManager.GetData<AllyManagementSaveData>()!;
        // Levels beyond either end go to the nearest one that the tables know: here to 20, below
        // to 1. Negative cards become 0.
        document.GetOrGenerateAllySegment(NIBS).SetLevel(int.MaxValue);
        document.GetOrGenerateAllySegment(YODEL).SetLevel(-3);
        document.GetOrGenerateAllySegment(YODEL).SetExp(-1);
        document.GetOrGenerateAllySegment(999999).SetIsCollected(true);
        // Each pair breaks another rule: the same friend in two beds, a friend unknown to the
        // tables, one who has not been collected, and a bed that does not exist. Of the two beds
        // the first keeps its friend.
        foreach (var (bed, ally) in ((int, int)[])[(1, NIBS), (2, NIBS), (3, 999999), (4, HUMMY), (99, YODEL)])
            document.GetOrGenerateSlotSegment(bed).SetAllyID(ally);
        SaveDataManager.SaveAll();
        Again();
        Assert.Equal([NIBS, -1, -1, -1], Team(4));
        Assert.Equal(
            (20, 1, 0),
            (
                AllyManagementManager.GetAlly(NIBS)!.Level,
                AllyManagementManager.GetAlly(YODEL)!.Level,
                AllyManagementManager.GetAlly(YODEL)!.Exp
            )
        );
        Assert.Equal((6, 6), (Beds.Count, Stage.Warnings.Count(static line => line.Contains("AllyManagementManager"))));
        // The record of the unknown friend is kept in the save, although the friend is not shown
        // in any bed.
        Assert.True(SaveDataManager.GetData<AllyManagementSaveData>()!.GetOrGenerateAllySegment(999999).IsCollected);
    }

    [Fact]
    public void FriendsOfEarlierVersionsComeAlong()
    {
        FileSaveUtil.Save("al_sl", """{"al_sl_list":[{"sl_odr":1,"al_id":103},{"sl_odr":3,"al_id":101}]}""");
        FileSaveUtil.Save(
            "al_col",
            """{"al_col_dict":[{"a_id":103,"lv":4,"exp":2,"is_cltd":true},{"a_id":103,"lv":9},{"a_id":101,"is_cltd":true}]}"""
        );
        // A document of its own is loaded straight from the two old files, so what the running
        // game already holds has no part in it.
        var document = new AllyManagementSaveData();
        document.Load();
        Assert.Equal((false, NIBS), (document.GetOrGenerateSlotSegment(1).IsLocked, document.GetOrGenerateSlotSegment(1).AllyID));
        Assert.True(document.GetOrGenerateSlotSegment(3).IsLocked);
        Assert.Equal(
            (4, 2, 1),
            (
                document.GetOrGenerateAllySegment(NIBS).Level,
                document.GetOrGenerateAllySegment(NIBS).Exp,
                document.GetOrGenerateAllySegment(SCRITCH).Level
            )
        );
    }

    /// <summary>
    /// Opens beds in the save without price or level.
    /// </summary>
    private static void OpenBeds(int count)
    {
        var document = SaveDataManager.GetData<AllyManagementSaveData>()!;
        for (var order = 1; order <= count; order++)
            document.GetOrGenerateSlotSegment(order).SetIsLocked(false);
    }

    private static int[] Team(int beds) => [.. Beds.Take(beds).Select(static bed => bed.AllyID)];

    /// <summary>Each clip should say when it is over. This one never does.</summary>
    [Fact]
    public void AFriendWhoseClipWasTornOffUsesItsSkillAgain() => Assert.InRange(CountSkills(Join(NIBS), grows: false), 3, 20);

    /// <summary>It has left the first stage of its skill behind.</summary>
    [Fact]
    public void AFriendWhoGrowsOnKeepsItsSkill()
    {
        // Set before the skills are built, so that they begin with the stage that belongs to level
        // 12.
        SaveDataManager.GetData<AllyManagementSaveData>()!.GetOrGenerateAllySegment(NIBS).SetLevel(12);
        Assert.InRange(CountSkills(Join(NIBS), grows: true), 3, 20);
    }

    /// <summary>
    /// Counts how often a skill begins within ten seconds of game time. With half a second between
    /// two uses there can be about 20, the callers' upper bound; at least 3 shows that the skill
    /// comes again after its first use. With `grows` the skills are also refreshed once, as after a
    /// new level.
    /// </summary>
    private int CountSkills(IAllyInst ally, bool grows)
    {
        // The pools come first, as the fighters and their skills may draw from them.
        EffectPool.Init();
        IngameObjectPool.Init();
        // The enemy stands three units away, so that the friend has somebody to use its skill on.
        var (friend, enemy) = (Fighter.Stand(default, ECharacterType.Ally), Fighter.Stand(new Vector3(0, 0, 3)));
        friend.Fight(enemy);
        var begun = 0;
        var skills = new SkillController(
            ally,
            friend.Object,
            friend,
            player: null,
            (isBegin, _) => begun += isBegin ? 1 : 0,
            _ => friend.Object,
            onChangedRangeBonus: null,
            fixedCooltime: 0.5f,
            isPlayer: true
        );
        if (grows)
            skills.RefreshSkill();
        for (var end = Time.Now + 10; Time.Now < end; Stage.Frame())
        {
            // Asked for again in each frame in which no skill runs. If the end of one went
            // unnoticed, `IsUsingSkill` would stay true and the count would stop at 1.
            if (!skills.IsUsingSkill)
                skills.SetActiveSkillState(true);
            skills.OnUpdate();
        }
        return begun;
    }
}
