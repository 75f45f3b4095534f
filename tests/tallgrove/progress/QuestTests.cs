/*
 * Checks quests from their table rows to the reward: how groups are built and faulty rows
 * reported, how conditions count, and how claiming one quest opens the next. Some tests build a
 * QuestDef and QuestInst from a row made on the spot, others drive the QuestManager, which needs
 * ExcutePostProcessing before its quests can be used, also after a restart. The last test loads a
 * catalog of variants through a bundle that Read writes to disk.
 */
namespace Tallgrove.Tests.Progress;

/// <summary>The player's quests, with the game's own tables.</summary>
public sealed class QuestTests : GrowthFixture
{
    private const int GROUP = QuestConditionOverrideInitializer.DEFAULT_GROUP_ID;
    /// <summary>
    /// Completing FIRST is what activates SECOND.
    /// </summary>
    private const int FIRST = 10;
    private const int SECOND = 11;

    private static RenewalQuestData[] Quests => DataBase.GetValues<RenewalQuestData>();

    /// <summary>Whatever is wrong in one row is named, and all others are played.</summary>
    [Theory]
    [InlineData(FIRST, 5000000, GROUP, 1)] // the same row twice
    [InlineData(5000000, 0, GROUP, 1)]
    [InlineData(5000000, FIRST, GROUP, 1)] // another with its number
    [InlineData(5000000, 5000000, GROUP, 12345)] // an unknown reward
    [InlineData(5000000, 0, 999, 1)] // in a group that nobody plays
    public void OneBadRowStopsNoOther(int id, int uniqueId, int group, int reward)
    {
        QuestGroupData.TryCreate(Quests, GROUP, out var before, out _);
        var bad = new RenewalQuestData
        {
            id = id,
            unique_id = uniqueId,
            group = group,
            reward_type = reward,
        };
        // False means that errors were found, not that there is no result: the group is still
        // filled, and it must hold the same quests as without the bad row.
        Assert.False(QuestGroupData.TryCreate([.. Quests, bad], GROUP, out var after, out var errors));
        Assert.NotEmpty(errors);
        Assert.Equal(before.DataByUniqueID.Keys, after.DataByUniqueID.Keys);
    }

    /// <summary>Without the usual ones a new player would have 69 quests at once, and not the first.</summary>
    [Fact]
    public void AGroupThatDoesNotExistChangesNothing()
    {
        DataBase.Get<RemoteConfig>(RemoteConfig.QUEST_GROUP)!.value = "102";
        RemoteConfigCacher.Clear();
        QuestConditionOverrideInitializer.TryInitialize(new QuestSaveData(), out var group, out var errors);
        QuestGroupData.TryCreate(Quests, GROUP, out var usual, out _);
        // Group 102 is replaced by the default group, and the single error names the number that
        // was asked for.
        Assert.Equal(usual.DataByUniqueID.Keys, group!.DataByUniqueID.Keys);
        Assert.Contains("102", Assert.Single(errors));
    }

    /// <summary>
    /// No table has enemy 987654, so its three kills could never happen. The condition counts as
    /// fulfilled from the start, and the player is not stuck with it.
    /// </summary>
    [Fact]
    public void AQuestWhoseTargetIsGoneCanBeClaimed()
    {
        var row = new RenewalQuestData
        {
            id = 5000000,
            unique_id = 5000000,
            completion_cond_type = (int)EGlobalEventType.Kill_SpecificEnemy,
            completion_cond_param = 987654,
            completion_cond_count = 3,
            reward_type = 1,
        };
        Assert.True(new QuestInst(new QuestDef(row)).CompletionFulfilled);
    }

    /// <summary>In every language, on the card that stands beside him all the time.</summary>
    [Fact]
    public void WhatAQuestAsksForFitsItsCard()
    {
        var asleep = new SceneObject("asleep");
        // The card is copied below an inactive object, so it can be measured without becoming
        // active in the scene.
        asleep.SetActive(false);
        var card = Assets.Load<SceneObject>("Quest/UI/QuestCardV2")!.Copy(asleep);
        var label = ContentTests.Find(card, "TMP_ConditionDesc");
        // The text depends on these three values, so rows that share them need to be measured only
        // once for each language.
        var wishes = Quests
            .DistinctBy(static row => (row.completion_cond_type, row.completion_cond_param, row.completion_cond_count))
            .Select(static row => new QuestInst(new QuestDef(row)))
            .ToList();
        // The query runs one pair at a time, so label.Text in the message is still the text that
        // has just failed to fit.
        Complaints.None(
            (
                from language in Assets.Load<FontManagerSettings>("FontManagerSettings")!.SupportedLanguageInfos
                from wish in wishes
                where !ContentTests.Fits(card, label, () => wish.CommonDescription, language.Language)
                select $"{wish.CompletionType} in {language.Language} has no room for \"{label.Text}\". Shorten it in Locale_1.json"
            ).Distinct()
        );
    }

    /// <summary>The page says what is paid, also to somebody who comes back for it late.</summary>
    [Fact]
    public void WhatAQuestPromisesGrowsWithThePlayer()
    {
        var quest = new QuestInst(
            new QuestDef(
                new RenewalQuestData
                {
                    id = 5000000,
                    unique_id = 5000000,
                    reward_type = (int)ERewardType.Currency_Dynamic,
                    reward_param = 1,
                    reward_value = 1,
                }
            )
        );
        // The reward is worked out anew at each reading. This copy keeps the value for the low
        // level, while the next reading, after the change to level 45, must be over a hundred
        // times larger and already be plain meat.
        var early = quest.Reward;
        UserManager.DEV_SetLevel(45);
        var (late, meat) = (quest.Reward, Has(ECurrencyType.Meat));
        Assert.Equal((ERewardType.Currency, (int)ECurrencyType.Meat), (late.Type, late.Param));
        Assert.True(late.Value > early.Value * 100);
        // Pays the very reward that was shown, so the amount received must match it exactly.
        RewardManager.Receive(late, EEarnLocationType.quest, null, showAllyPopup: false);
        Assert.Equal(meat + late.Value, Has(ECurrencyType.Meat));
    }

    [Fact]
    public void OnlyTheKindOfTreasureBoxThatIsAskedForCounts()
    {
        // Event type and count are the same in both reports; only the parameter differs, so it
        // alone decides what counts.
        var condition = new Condition(EGlobalEventType.OpenBox, (int)EConditionType.Field, 1);
        condition.UpdateProgression(new EventInfo(EGlobalEventType.OpenBox, (int)EConditionType.BossKill, 1, 1));
        Assert.False(condition.IsFulfilled);
        condition.UpdateProgression(new EventInfo(EGlobalEventType.OpenBox, (int)EConditionType.Field, 1, 1));
        Assert.True(condition.IsFulfilled);
    }

    [Fact]
    public void AClaimedQuestIsPaidOnceAndLeadsOn()
    {
        QuestManager.ExcutePostProcessing();
        // The listener fails on purpose when the quest is completed. Payment and the activation of
        // the next quest must go through all the same.
        EventCollector.RegistListener(
            EGlobalEventType.CompleteQuest,
            static _ => throw new InvalidOperationException("somebody else's fault")
        );
        var meat = Has(ECurrencyType.Meat);
        QuestManager.ForcedComplete(FIRST);
        QuestManager.ForcedComplete(FIRST);
        Assert.True(QuestManager.IsQuestActivated(SECOND));
        var paid = Has(ECurrencyType.Meat);
        Assert.True(paid > meat);

        Again();
        QuestManager.ExcutePostProcessing();
        // The restart shows that the payment, the completed mark and the opened quest were all
        // saved, and that nothing is paid again on loading.
        Assert.Equal((paid, true, true), (Has(ECurrencyType.Meat), QuestManager.IsCompleted(FIRST), QuestManager.IsQuestActivated(SECOND)));
    }

    /// <summary>Both ask to fill the cheeks.</summary>
    [Fact]
    public void NoQuestWaitsForAnother()
    {
        const int One = 101;
        const int Other = 107;
        QuestManager.ExcutePostProcessing();
        // Each quest is opened by completing the one numbered just before it, here 100 and 106.
        // Both must then be active together, although they ask for the same thing.
        QuestManager.ForcedComplete(One - 1);
        QuestManager.ForcedComplete(Other - 1);
        Assert.Equal((true, true), (QuestManager.IsQuestActivated(One), QuestManager.IsQuestActivated(Other)));
    }

    [Fact]
    public void AVariantChangesWhatAQuestWaitsFor()
    {
        var quest = StaticsQuest.Get(SECOND)!;
        var old = StaticsQuestCondition.GetGroup(quest.ActivationCondGroupID)![0]!;
        // Variant 1 changes nothing. Variant 2 replaces the original condition, adds one with only
        // a parameter, and tries to remove one that does not exist; it also names quest 30 twice.
        var catalog = Read(
            $$"""
            { "type": "QuestConditionOverrideCatalog", "_variants": [
              { "_variantId": 1 },
              { "_variantId": 2, "_disabledQuestIds": [30, 30], "_overrides": [
                { "_questId": {{SECOND}}, "_originalConditionDataId": {{old.ID}}, "_conditionType": "LevelUp", "_count": 2 },
                { "_questId": {{SECOND}}, "_operation": "Add", "_param": 12 },
                { "_questId": {{SECOND}}, "_operation": "Remove", "_originalConditionDataId": 7654321 } ] } ] }
            """
        );
        // The single & calls both methods in any case; with && the compiler would not accept the
        // later use of changed.
        Assert.True(catalog.TryGetVariant(1, out var plain) & catalog.TryGetVariant(2, out var changed));
        Assert.Empty(QuestConditionOverrideValidator.Validate(catalog, plain));
        // The replaced condition keeps the id of its source row, while the added one has id 0 and
        // falls back to CompleteQuest with a count of 1. The impossible removal leaves no trace
        // here and shows up only in the validator's errors.
        Assert.Equal(
            [(old.ID, EGlobalEventType.LevelUp, 2), (0, EGlobalEventType.CompleteQuest, 1)],
            new QuestConditionOverrideResolver(changed)
                .CreateEffectiveConditionSnapshots(SECOND, quest.ActivationCondGroupID)
                .Select(static condition => (condition.SourceDataId, condition.Type, condition.Count))
        );
        // The messages are compared word for word, so rewording them in the validator breaks this
        // test.
        var errors = QuestConditionOverrideValidator.Validate(catalog, changed);
        Assert.Contains("비활성 quest가 중복되었습니다. questId=30", errors);
        Assert.Contains($"교체/제거할 원본 condition row가 대상 quest에 없습니다. questId={SECOND}, conditionId=7654321", errors);
        Assert.Contains("Effective graph에서 10부터 20까지 도달할 수 없습니다.", errors);
    }

    private static QuestConditionOverrideCatalog Read(string text)
    {
        var folder = Path.Combine(Files.DataFolder, "bundle");
        // This folder has to match the one in RESOURCE_PATH, as writing the file does not create
        // it.
        Directory.CreateDirectory(Path.Combine(folder, "Quest/ConditionOverride"));
        File.WriteAllText(Path.Combine(folder, QuestConditionOverrideCatalog.RESOURCE_PATH + ".asset.json"), text);
        Assets.OpenBundle(folder);
        var catalog = Assets.Load<QuestConditionOverrideCatalog>(QuestConditionOverrideCatalog.RESOURCE_PATH)!;
        // The catalog is used after the bundle is closed, so it must be fully read by then.
        Assets.CloseBundle(folder);
        return catalog;
    }
}
