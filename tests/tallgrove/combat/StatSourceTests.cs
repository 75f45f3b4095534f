/*
 * Holds the stats page against the calculators behind it: listed sources must add up to the stat,
 * a source must move the figures it is listed under, and a restart must leave the page as it was.
 * s_sources has one action for each kind of giver, and its names become the cases of
 * WhatIsListedCounts and, through Sources and Take, of a test in GainTests, so a new entry is
 * tested in both. Read turns the page into plain values, which lets two moments be compared.
 */
namespace Tallgrove.Tests.Combat;

/// <summary>What the player reads about a stat, with something from everybody who gives any.</summary>
public sealed class StatSourceTests : Progress.GrowthFixture
{
    [Theory]
    [InlineData(EStatType.MaxHP, EAbilityType.HP, EBuffType.HP)]
    [InlineData(EStatType.Damage, EAbilityType.Power, EBuffType.Damage)]
    [InlineData(EStatType.Capacity, EAbilityType.Capacity, EBuffType.Capacity)]
    public void TheSourcesOfAStatAddUpToIt(EStatType stat, EAbilityType ability, EBuffType help)
    {
        UserManager.DEV_SetLevel(12);
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, ability, 20);
        AllyBuffManagementDataModel.AddBuff(help, 1, EValueUnit.Value, 7, 0);
        AllyManagementManager.TryAddAllyExp(103, 30, default, null, -1, autoCollect: true, null);
        foreach (var talent in StaticsTalent.GetAll().Take(12))
            TalentManager.DEV_Open(talent.ID);

        var told = PlayerStatsManager.GetStatsGroups()[0].StatDetails[(int)stat];
        // Level, upgrade, help, friend and talents are set up above, and at least four entries
        // must come of it. The list itself is the message if they do not.
        Assert.True(told.StatInfos.Count >= 4, string.Join('\n', told.StatInfos));
        // Shares in percent have to be listed as the points they yield, because the sum below
        // would otherwise add 0.2 to 10.
        Assert.All(told.StatInfos, static source => Assert.Equal(EValueUnit.Value, source.ValueUnit));
        Assert.Equal(Stat(stat), told.StatInfos.Sum(static source => source.Value), 0.01f);
    }

    /// <summary>A friend's help ends after some seconds.</summary>
    [Fact]
    public void ThePowerShownIsThePowerThatIs()
    {
        var shown = 0f;
        CombatStatToastViewManager.SetEnabled(true);
        // The callback keeps the last power that was told. Taking the buff away has to call it
        // again, or shown would stay at the higher figure and no longer match the calculation.
        CombatStatToastViewManager.RegisterCombatPowerChanged(() => shown = StatCalculator.CalculateCombatPower());
        AllyBuffManagementDataModel.AddBuff(EBuffType.AttackSpeed, 1, EValueUnit.Percent, 0.3f, 0);
        var helped = shown;
        AllyBuffManagementDataModel.RemoveBuff(EBuffType.AttackSpeed, 1);
        Assert.Equal(StatCalculator.CalculateCombatPower(), shown);
        Assert.True(helped > shown);
    }

    /// <summary>After five weeks it is beyond what an int holds.</summary>
    [Fact]
    public void PowerGrowsWithoutEnd()
    {
        UserManager.DEV_SetLevel(60);
        AbilityManager.DEV_GradeUpForced(EAbilityCategory.Ancient, 40);
        // Power is left out here, so that the figure before it and the step that it adds can be
        // looked at separately.
        foreach (var ability in StaticsAbility.GetAll().Where(static ability => ability.AbilityType != EAbilityType.Power))
            AbilityManager.DEV_SetLevel(ability.Category, ability.AbilityType, int.MaxValue);
        var before = StatCalculator.CalculateCombatPower();
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.Power, int.MaxValue);
        // Asks for two things: the power has reached int.MaxValue even without the Power upgrade,
        // and that upgrade adds at least a million more. A figure that stops at the limit of an
        // int would fail the second.
        Assert.InRange(before, int.MaxValue, StatCalculator.CalculateCombatPower() - 1000000);
        Assert.Equal(before.ToStringWithUnit(), before.RoundWithUnit().ToString()); // the sign and the banner
    }

    /// <summary>One of everybody who gives something, at once for all stats that it may concern.</summary>
    private static readonly Dictionary<string, Action> s_sources = new()
    {
        ["upgrades"] = static () =>
        {
            // Level 5, because WhatIsListedCounts has already put each ability at 1 and needs to
            // see a change.
            foreach (var ability in StaticsAbility.GetAll())
                AbilityManager.DEV_SetLevel(ability.Category, ability.AbilityType, 5);
        },
        ["stars"] = static () => AbilityManager.DEV_GradeUpForced(EAbilityCategory.Special, 3),
        ["a chase"] = static () =>
        {
            var chase = LiveOpsEventManager.GetEvent<HuntingEvent>()!;
            // Started before Inst is used, as the claim index is set on the instance of the event.
            chase.StartEvent(static () => { });
            chase.Inst!.UpdateClaimIndex(3);
        },
        ["talents"] = static () => StaticsTalent.GetAll().ToList().ForEach(static talent => TalentManager.DEV_Open(talent.ID)),
        ["friends"] = static () =>
            StaticsAlly
                .GetAll()
                .ToList()
                .ForEach(static ally => AllyManagementManager.TryAddAllyExp(ally.ID, 30, default, null, -1, autoCollect: true, null)),
        ["the statue"] = static () =>
        {
            AllyStatueGradeManager.RefreshData();
            AllyStatueGradeManager.CalStatueGrade(1000);
            AllyStatueGradeManager.UpgradeStatueTier();
        },
        ["a friend's help"] = static () =>
        {
            AllyBuffManagementDataModel.AddBuff(EBuffType.Damage, 1, EValueUnit.Percent, 0.3f, 0);
            AllyBuffManagementDataModel.AddBuff(EBuffType.AttackSpeed, 1, EValueUnit.Percent, 0.3f, 0);
        },
        ["videos and cards"] = static () =>
            StaticsRewardBuff.GetAll().ToList().ForEach(static buff => RewardBuffManager.ActivateBuff(buff.ID, null)),
        ["stations"] = static () =>
        {
            foreach (var station in GeneratorQuestManager.GetQuestInfoFromChapter(1)!.BuildingInfos)
                station.Segment.IsRewarded = true;
        },
        ["bad air"] = static () => RadiationManager.DEV_SetRadiationExposure(RadiationManager.DEV_GetMaxRadiationExposure()),
    };

    /// <summary>
    /// The cases carry names instead of actions, which keeps them readable in the test run; the
    /// dictionary leads from the name back to the action.
    /// </summary>
    public static TheoryData<string> Sources => [.. s_sources.Keys];

    /// <summary>
    /// Throws on an unknown name, so a misspelt source cannot pass as one that changes nothing.
    /// </summary>
    internal static void Take(string source) => s_sources[source]();

    /// <summary>Whoever reads that something makes him stronger is stronger by it.</summary>
    [Theory]
    [MemberData(nameof(Sources))]
    public void WhatIsListedCounts(string source)
    {
        UserManager.DEV_SetLevel(12);
        foreach (var ability in StaticsAbility.GetAll())
            AbilityManager.DEV_SetLevel(ability.Category, ability.AbilityType, 1); // something to multiply
        var before = Read();
        s_sources[source]();
        var after = Read();
        // The source must first show up somewhere. If no list changed, the search for idle stats
        // below would find nothing and pass without having tested anything.
        Assert.NotEqual(
            string.Join('|', before.Select(static stat => stat.Value.List)),
            string.Join('|', after.Select(static stat => stat.Value.List))
        );
        // Idle is a stat whose list has changed while its value has not, such as one that gains an
        // entry and stays at 20. Stats that were not on the page before are left out, since they
        // have no older value to compare.
        var idle = after.Where(stat =>
            before.TryGetValue(stat.Key, out var old) && old.List != stat.Value.List && old.Value == stat.Value.Value
        );
        // Compared as text with nothing, so that a failure names each idle stat with its value and
        // sources.
        Assert.Equal(
            "",
            string.Join('\n', idle.Select(static stat => $"{(EStatType)stat.Key} stays {stat.Value.Value} with {stat.Value.List}"))
        );
    }

    [Fact]
    public void ARestartChangesNoFigure()
    {
        UserManager.DEV_SetLevel(12);
        foreach (var source in (string[])["upgrades", "talents", "friends", "stations"])
            s_sources[source]();
        var figures = Read();
        // Saved before Again starts over, since an unsaved change would be missing from the second
        // reading.
        SaveDataManager.FlushAllDatas();
        Again();
        // Dictionaries are compared entry by entry, so the values must match exactly and the lists
        // word for word, including the order of the sources.
        Assert.Equal(figures, Read());
    }

    [Fact]
    public void WhoeverIsImmuneLosesLessInBadAir()
    {
        User.Stage = StageHelper.GetFirstZoneIdOfChapter(2);
        foreach (var type in (EAbilityType[])[EAbilityType.Power, EAbilityType.Capacity])
            AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, type, 20);
        s_sources["bad air"]();
        var weakened = RadiationManager.GetStat(EStatType.Damage);
        AbilityManager.DEV_SetLevel(EAbilityCategory.Mutant, EAbilityType.Mutant_Radiation_Immunity, 5);
        // The stat is a loss and therefore below 0. If the bad air costs -0.3, immunity has to
        // bring it to between -0.299 and 0: less of a loss, but no gain.
        Assert.InRange(RadiationManager.GetStat(EStatType.Damage), weakened + 0.001f, 0);
    }

    /// <summary>
    /// The sources are written out as one text per stat, because texts in a tuple compare by
    /// content, while lists would compare by identity.
    /// </summary>
    private static Dictionary<int, (float Value, string List)> Read() =>
        PlayerStatsManager
            .GetStatsGroups()[0]
            .StatDetails.ToDictionary(
                static stat => stat.Key,
                static stat =>
                    (
                        stat.Value.FinalStat,
                        string.Join(", ", stat.Value.StatInfos.Select(static info => $"{info.StatName} {info.ValueUnit} {info.Value}"))
                    )
            );
}
