/*
 * Runs developer menu rows against the real chapter and checks the game state they leave. Do finds
 * a row by group and name and calls its callback directly, without opening the menu view. Tests of
 * presets, restarts and saved mappings then start the game once more, through Again or the restart
 * row, and check what survived. Further tests call the initializer's helpers for dated config sets
 * and shortened names.
 */
using Tallgrove.Tests.Game;
using static Corvane.Statics.ECurrencyType;
using static Corvane.Statics.EGlobalEventType;

namespace Tallgrove.Tests.Developer;

/// <summary>What the rows do in the real chapter, and what presets leave behind.</summary>
public sealed class CheatTests : ChapterFixture
{
    private static CheatManager<ECheatGroup> Menu => CheatManager<ECheatGroup>.Instance;

    /// <summary>
    /// A static constructor runs before the first instance is built, and so before the fixture's
    /// constructor; the tools are in place by the time the chapter starts.
    /// </summary>
    static CheatTests() => DeveloperTools.Running = new Tools();

    /// <summary>As the menu does.</summary>
    private static void Do(ECheatGroup group, string name, string typed = "")
    {
        // Line breaks in a row's name count as spaces, so tests can write it on one line. Single
        // throws if no row or more than one matches.
        var row = Menu.GetRows(group.ToString()).Single(row => row.Name.Replace('\n', ' ') == name);
        switch (row)
        {
            case CheatButtonContext button:
                button.OnClick!();
                break;
            case CheatInputFieldContext field:
                field.OnClick!(typed);
                break;
            case CheatCheckboxContext box:
                // Whatever text is typed switches the box on; the default empty text switches it
                // off.
                box.OnToggle!(typed.Length > 0);
                break;
            case CheatSliderContext slider:
                slider.OnClick!(typed.FloatValue());
                break;
            case CheatDropdownContext dropdown:
                // The first option with the typed ending is chosen, so a test can leave out what
                // stands before it. Without a match FindIndex hands -1 to the callback.
                dropdown.OnClick!(dropdown.StringOptions.ToList().FindIndex(option => option.EndsWith(typed, StringComparison.Ordinal)));
                break;
            default:
                throw new ArgumentException($"{row.GetType().Name} does nothing");
        }
    }

    [Fact]
    public void RowsDoWhatTheySay()
    {
        Assert.Equal(["AppInfo", "Debug Tools", .. Enum.GetNames<ECheatGroup>()], Menu.Groups);

        Assert.All(Enum.GetNames<ECheatGroup>(), static group => Assert.NotEmpty(Menu.GetRows(group)));

        Do(ECheatGroup.Currency, "Set Gem", " 77 ");
        Do(ECheatGroup.Currency, "Set RVSkipTicket", "3");
        Assert.Equal((77, 3), (Gem.GetCurrency(), RVSkipTicket.GetCurrency()));
        // Clearing takes the gems but leaves the 3 skip tickets.
        Do(ECheatGroup.Currency, "Clear All Currency");
        Assert.Equal((0, 3), (Gem.GetCurrency(), RVSkipTicket.GetCurrency()));

        Do(ECheatGroup.GlobalEvent, "Select Event", nameof(Upgrade_Sanctuary));
        // The event has to be selected first, as the text here carries only numbers: 100 is the
        // count and 5 the parameter. Neither the trailing x nor the "-1" that follows changes the
        // result.
        Do(ECheatGroup.GlobalEvent, "Execute Event", "100, 5, x");
        Do(ECheatGroup.GlobalEvent, "Execute Event", "-1");
        Assert.Equal(
            (100, 100),
            (EventCollector.GetEventCount(Upgrade_Sanctuary), EventCollector.GetEventCountWithParam(Upgrade_Sanctuary, 5))
        );

        // Tier 9 is above the range and ends at 5.
        Do(ECheatGroup.Ability, "Set Tier (1 ~ 5)", "9");
        Assert.Equal(5, AbilityManager.GetGradeLevel(EAbilityCategory.Special));
        // An id without a level changes nothing; the friend is collected once both numbers are
        // given.
        Do(ECheatGroup.Ally, "Set Ally Level (ID, Level)", "302");
        Assert.False(AllyManagementManager.IsCollected(302));
        Do(ECheatGroup.Ally, "Set Ally Level (ID, Level)", "302, 4");
        Assert.True(AllyManagementManager.IsCollected(302));

        Do(ECheatGroup.Ext, "Activate Buff", "1");
        Assert.True(RewardBuffManager.GetRewardBuff(1)!.IsActivated);
        Do(ECheatGroup.Ext, "Deactivate Buff", "1");
        Assert.False(RewardBuffManager.GetRewardBuff(1)!.IsActivated);
        Do(ECheatGroup.Ally, "Open All Slots");
        Assert.All(AllyManagementManager.GetSlotList(), static slot => Assert.NotEqual(ESlotState.Locked, slot.SlotState));

        // So many days exceed what a TimeSpan can hold (about 10.7 million), and the entry adds
        // nothing. The 3 days and the 1 from the next row make the 4 expected, compared to two
        // decimals.
        Do(ECheatGroup.Ext, "LiveOpsEvent Adjust Days", "99999999");
        Do(ECheatGroup.Ext, "LiveOpsEvent Adjust Days", "3");
        Do(ECheatGroup.OneButtonCheat, "날짜 1일 추가");
        Assert.Equal(4, (DateTimeHelper.UtcNow - Time.UtcNow).TotalDays, 2);
        Do(ECheatGroup.RefillCurrency, "Force Check");
        Stage.Play(0.1);
        var nextCheck = (CheatLabelContext)Menu.GetRows(nameof(ECheatGroup.RefillCurrency)).First();
        Assert.Matches(@" \(\d{1,3}초 후\)$", nextCheck.OnUpdate!());
        // The slider's 0 to 1 is spread over x1 to x3: 0.5 gives 1 + 0.5 * 2 = 2, and 0 gives 1.
        Do(ECheatGroup.Ext, "Time Scale (x1 ~ x3)", "0.5");
        Assert.Equal(2, Time.Scale);
        Do(ECheatGroup.Ext, "Time Scale (x1 ~ x3)", "0");
        Assert.Equal(1, Time.Scale);

        Do(ECheatGroup.OneButtonCheat, "존 중심 워프", "Zone 4");
        Stage.Play(1);
        Assert.True(ZoneManager.GetUnlockSpecificZone(4));
        Assert.Equal(4, ZoneManager.GetCurStage());
        Assert.InRange(System.Numerics.Vector3.Distance(Player.Object.Position, ZoneManager.GetZone(4)!.Object.Position), 0, 20);
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void TheNextStartMeetsAGameOfALaterVersion()
    {
        Do(ECheatGroup.Ext, "[TEST] Set Future SaveData Version");
        Application.Quit();
        Stage.Frame();
        // A fresh document is loaded after quitting, so the version is read from what was saved
        // and not from an object in memory.
        var document = new ClientVersionSaveData();
        document.Load();
        Assert.Equal("999.0.0", document.SavedVersion);
    }

    [Fact]
    public void ASwitchThatWasTakenBackIsGoneAfterARestartWithinTheWindow()
    {
        var usual = RemoteConfigOverrideManager.GetValue(RemoteConfig.AB_SE1_SD);
        RemoteConfigOverrideManager.ApplyOverride(RemoteConfig.AB_SE1_SD, "2026/12/24");
        RemoteConfigOverrideManager.ClearAll();
        Do(ECheatGroup.Ext, "Restart");
        // The unloading must be seen first; otherwise the next wait would be met at once by the
        // program that is still loaded.
        Assert.True(Stage.PlayUntil(static () => !ProgramLoader.IsLoaded, 60));
        Assert.True(Stage.PlayUntil(static () => ProgramLoader.IsLoaded, 120));
        Assert.Equal(usual, RemoteConfigOverrideManager.GetValue(RemoteConfig.AB_SE1_SD));
    }

    [Fact]
    public void NobodyIsHurtUnlessItIsWanted()
    {
        var health = Player.RemainHPRatio;
        Do(ECheatGroup.Ext, "Player Invincible", "on");
        Do(ECheatGroup.Ext, "Apply Poison To Player");
        Stage.Play(2.5);
        Assert.Equal(health, Player.RemainHPRatio);

        Do(ECheatGroup.Ext, "Player Invincible");
        Do(ECheatGroup.Ext, "Enable Zero Damage", "on");
        // Switching on twice must count as once, because a single switch off below has to let
        // damage through again.
        Do(ECheatGroup.Ext, "Enable Zero Damage", "on");
        Stage.Play(2.5);
        Assert.Equal(health, Player.RemainHPRatio);

        Do(ECheatGroup.Ext, "Enable Zero Damage");
        // The poison from the first step is still at work here, which also shows that the two
        // quiet spells were not quiet for lack of harm.
        Stage.Play(2.5);
        Assert.True(Player.RemainHPRatio < health);
    }

    /// <summary>
    /// A zone of 0 means that the stage is not checked. A friend's level of 0 means that friend 101
    /// must not be collected at all.
    /// </summary>
    [Theory]
    [InlineData("QA 구간 LV5", 5, 3, 1, 2)]
    [InlineData("QA 구간 LV25", 25, 12, 2, 7)]
    [InlineData("v62 빌드 테스트 - 봇샵 해금", 7, 4, 1, 0)]
    [InlineData("Chapter 1 Clear", 23, 0, 1, 2)]
    [InlineData("Chapter 2 Tour", 50, 11, 2, 0)]
    public void APresetLeavesTheNextStartWhereItSays(string preset, int level, int zone, int chapter, int friendsLevel)
    {
        Do(ECheatGroup.Preset, preset);
        Assert.True(Stage.PlayUntil(static () => Application.IsQuitting, 30));
        Complaints.None(Stage.Errors);
        Stage.Frame();
        // The chapter is read straight from the preferences, before the next line overwrites it
        // for the restart.
        Assert.Equal(chapter, Preferences.GetInt("key_ss_si", 1));
        Preferences.Set("key_ss_si", 1); // the other shore would have to be loaded first

        Again();
        Assert.Equal(level, UserManager.Level);
        Assert.Equal(friendsLevel > 0, AllyManagementManager.IsCollected(101));
        if (friendsLevel > 0)
            Assert.Equal(friendsLevel, AllyManagementManager.GetAlly(101)!.Level);
        if (zone > 0)
            Assert.Equal(zone, User.Stage);
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void ANewPlayerHasOnlyWhatThePresetGivesHim()
    {
        // Files.EmptyDataFolder refuses a folder that was not claimed, so the claim comes before
        // the preset that has to start from nothing.
        Files.ClaimDataFolder();
        // These three leave traces that the new player must not inherit: afterwards the override
        // is gone, amber is 0 and the level is 1.
        Do(ECheatGroup.RemoteConfig, "AB_SE_ON", "5");
        Do(ECheatGroup.Currency, "Set Amber", "500");
        Do(ECheatGroup.Ability, "Set Level", "9");
        Do(ECheatGroup.Preset, "v62 빌드 테스트 - 신규 유저");
        Stage.Frame();

        Again();
        Assert.Equal((1, 4000, 0), (UserManager.Level, Gem.GetCurrency(), Amber.GetCurrency()));
        Assert.True(User.NoAds);
        Assert.False(RemoteConfigOverrideManager.HasOverride(RemoteConfig.AB_SE_ON));
        Assert.True(RemoteConfigOverrideManager.HasOverride(RemoteConfig.MAIN_UI_VER));

        // A second preset on top of the first must take back the freedom from adverts that the
        // first one gave.
        Do(ECheatGroup.Preset, "v62 오프닝 연출 - 디폴트");
        Stage.Frame();
        Again();
        Assert.Equal((false, "101"), (User.NoAds, RemoteConfigOverrideManager.GetValue(RemoteConfig.CUTSCENE_GROUP)));
    }

    [Fact]
    public void DatesOfASetCountFromToday()
    {
        // Dates are counted from the day passed in: the first set starts one day before it and
        // ends 6 days after, the second ends 13 days after. Of the entries added, "=x" has no key
        // and "y" no value, and both must do no harm. The last is split at its first equals sign,
        // leaving "a=b" as the value.
        CheatInitializer.ApplyQaRemoteConfigSet(QaRemoteConfigSet.Events[0].Entries + ";=x;y;MAIN_UI_VER=a=b", new DateTime(2025, 3, 10));

        (string, string)[] values =
        [
            (RemoteConfig.AB_LHU1_SD, "2025/03/09"),
            (RemoteConfig.AB_LHU1_ED, "2025/03/16"),
            (RemoteConfig.AB_LHU2_ED, "2025/03/23"),
            (RemoteConfig.MAIN_UI_VER, "a=b"),
        ];
        Assert.All(values, static value => Assert.Equal(value.Item2, RemoteConfigOverrideManager.GetValue(value.Item1)));
    }

    [Fact]
    public void TestersReplaceProductsLineByLine()
    {
        // Spaces around the parts are dropped and a later line wins, so gem100 ends at gem700 and
        // not gem300. A line without a third part gives a null replacement. The blank line and the
        // one for quillon_b add nothing to the mappings in force.
        Do(
            ECheatGroup.Quillon,
            "리모트 키에 매핑 추가 (여러 줄)",
            "QUILLON_A|gem100|gem300\nquillon_b|x|y\n\n QUILLON_A | gem100 | gem700\nQUILLON_A|ctpack3"
        );
        Assert.Equal([("ctpack3", null), ("gem100", "gem700")], Now());

        Again();
        Assert.Equal([("ctpack3", null), ("gem100", "gem700")], Now());
        Do(ECheatGroup.Quillon, "치트 매핑 전체 삭제");
        // Clearing again with nothing left must work too.
        Do(ECheatGroup.Quillon, "치트 매핑 전체 삭제");
        Assert.Empty(Now());

        // Sorting keeps the comparison free of the order in which mappings are stored.
        static IEnumerable<(string, string?)> Now() =>
            QuillonManager.Mappings.Select(static mapping => (mapping.OldSku, mapping.NewSku)).Order();
    }

    /// <summary>
    /// The ellipsis counts towards the length: 5 leaves four letters, two from either end, and 1
    /// leaves room for the ellipsis alone. A name that just fits stays whole.
    /// </summary>
    [Theory]
    [InlineData(5, "AB…IJ")]
    [InlineData(1, "…")]
    [InlineData(10, "ABCDEFGHIJ")]
    public void LongNamesKeepTheirEnds(int length, string shown) =>
        Assert.Equal(shown, CheatInitializer.AbbreviateForSmallCheatField("ABCDEFGHIJ", length));
}
