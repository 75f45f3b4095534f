/*
 * Offers presets that write a known state of progress into the save and then quit, so that the
 * next start loads it. A preset button goes through ChangePreset, which stops a preset still
 * running and wraps the new one in a loading screen. The preset coroutines open with BeginPreset,
 * apply their steps over several frames and end in QuitAfterPreset, some by way of
 * FinishChangePreset. The new-user preset takes another path: it resets the data and leaves a flag
 * that TryApplyCommonSettingOfNewUser picks up later.
 */
using System.Collections;
using static Corvane.Statics.EAbilityType;
using static Corvane.Statics.EGlobalEventType;

namespace Tallgrove.Developer;

/// <summary>Puts the saved game to a known place and closes it. The next start stands there.</summary>
public sealed partial class CheatInitializer
{
    private const string SceneSelectorPrefsKeySceneId = "key_ss_si";
    /// <summary>
    /// Only the presence of this key counts, not its value. It carries the wish for the common
    /// settings across the restart of the new-user preset.
    /// </summary>
    private const string KEY_COMMON_SETTING = "Cheat_Preset_CommonSetting";

    /// <summary>
    /// The one slot for a running preset. Null and a routine that is over both mean that none is
    /// running.
    /// </summary>
    private Routine? _coChangePreset;

    private void RegistCheat_Preset(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.Preset);
        // Takes a function, not an enumerator, because an iterator can run only once. Each press
        // thus gets a fresh one.
        void Regist(string name, string description, Func<IEnumerator> preset) =>
            menu.Button(name, description, () => ChangePreset(preset()));

        // This one is no coroutine, so it bypasses Regist and the loading screen.
        menu.Button(
            "v62 빌드 테스트 - 신규 유저",
            "세이브·PlayerPrefs 리셋 후 v62 RemoteConfig·공통 세팅을 적용하고 처음부터 재시작합니다.",
            ApplyV62NewUserPreset
        );
        Regist(
            "v62 빌드 테스트 - 봇샵 해금",
            "1챕터 4존, 레벨 7, 경험치 0, 일반 업그레이드(힘 20·용량 10·속도 5·체력 5·크리티컬 2·공격속도 2). 봇샵은 레벨업 7회 해금이라 직전 상태입니다. v62 RemoteConfig·공통 세팅 후 재시작.",
            Co_ChangePresetV62BotShopUnlock
        );
        Regist(
            "v62 Chapter 2 LV 45 - 체인 오퍼 그룹 변경",
            "Chapter 2 LV45 진행에 v62 RemoteConfig를 적용합니다. CO_GROUP=102. 2챕터부터 재시작.",
            static () => Co_ChangePresetChapter2Lv45(applyV62ReviewSetting: true)
        );
        RegistCheat_CutsceneGroupPreset(cheats, ECheatGroup.Preset);
        Regist(
            "Chapter 1 Clear",
            "챕터 1 클리어 직전 상태. 레벨 23·메인퀘 142·발전기/룬스톤 완료·어빌리티·재화·동료 101 Lv2. 적용 후 게임 종료(직접 재실행 필요).",
            Co_ChangePresetChapter1Clear
        );
        Regist(
            "Chapter 2 LV45",
            "챕터 2 Lv45(경험치 99%)·챕1 NPC/룬스톤/발전기 완료·모든 어빌리티 MAX. Lv46 존 해금 테스트용. 적용 후 게임 종료(직접 재실행 필요).",
            static () => Co_ChangePresetChapter2Lv45(applyV62ReviewSetting: false)
        );
        Regist(
            "Chapter 2 Tour",
            "모든 어빌리티 MAX, Special Tier 5, Ancient 초월 MAX. 적용 후 게임 종료(직접 재실행 필요).",
            Co_ChangePresetChapter2Tour
        );
        foreach (var preset in QaLevelPreset.All)
            Regist(
                $"QA 구간 LV{preset.Level}",
                $"챕터{preset.Chapter} 존{preset.MaxZoneId}·레벨 {preset.Level}·보간 능력치/특수 등급 {preset.SpecialTier}/동료 3종/슬롯 "
                    + $"{preset.SlotCount}·재화(챕1 클리어 값). 막힘 확인용. 적용 후 게임 종료(직접 재실행 필요).",
                () => Co_ChangePresetQaLevel(preset)
            );
        RegistCheat_QaRemoteConfigSets(cheats);
    }

    // ---- one at a time, a step a frame

    private void ChangePreset(IEnumerator preset)
    {
        // A running preset is stopped before the slot is reused, so that two never write to the
        // save at once. What the stopped one has already written stays.
        StopPreset();
        App.SwapCoroutine(ref _coChangePreset, Co_ChangePresetWithLoading(preset));
    }

    private void StopPreset()
    {
        // The pattern also matches null, so this returns both when no preset was started and when
        // the last one has ended.
        if (_coChangePreset is not { IsOver: false })
            return;
        App.ReleaseCoroutine(ref _coChangePreset);
        // The stopped routine no longer reaches its own hide call, so the loading screen is taken
        // down here.
        SimpleLoading.HidePartsOfScreen();
    }

    private static IEnumerator Co_ChangePresetWithLoading(IEnumerator preset)
    {
        SimpleLoading.ShowPartsOfScreen();
        // The inner preset runs to its end before the loading screen is hidden.
        yield return preset;
        SimpleLoading.HidePartsOfScreen();
    }

    private static IEnumerator Co_ChangePresetQaLevel(QaLevelPreset preset)
    {
        BeginPreset(preset.Level);
        yield return null;

        // Chapter 2 levels get the finished quests, runestones and stations of chapter 1. Within
        // chapter 1 only the expedition quest is completed, and only from zone 5: a preset for
        // zone 4 gets neither.
        if (preset.Chapter > 1)
        {
            DEV_ApplyChapter1ClearQuestProgress();
            DEV_CollectChapter1Runestones();
            DEV_ApplyChapter1ClearGeneratorQuest();
        }
        else if (preset.MaxZoneId >= 5)
            DEV_CompleteExpeditionUnlockQuest();
        yield return null;

        SetAbilities(EAbilityCategory.Normal, Power, preset.NormalLevels);
        AbilityManager.DEV_GradeUpForced(EAbilityCategory.Special, preset.SpecialTier);
        SetAbilities(EAbilityCategory.Special, Nimble_Step, preset.SpecialLevels);
        yield return null;

        // Zip pairs by position and stops at the shorter list: levels [2, 3] would give ally 101
        // level 2 and ally 302 level 3, and leave out 303.
        foreach (var (id, level) in ((int[])[101, 302, 303]).Zip(preset.AllyLevels))
            CollectAlly(id, level);
        AllyManagementManager.DEV_OpenSlot(preset.SlotCount);
        DEV_SetChapter1ClearCurrencies();
        // The first range stops at zone 8 however far the preset goes. With chapter 2 and zone 13
        // this opens 1 to 8 and then 11 to 13, and with chapter 1 and zone 4 just 1 to 4.
        DEV_UnlockZoneRange(1, Math.Min(preset.MaxZoneId, QaPresetChapter1LastZoneId));
        if (preset.Chapter > 1)
            DEV_UnlockZoneRange(Chapter2FirstZoneId, preset.MaxZoneId);
        SetPlace(preset.MaxZoneId, preset.Chapter);
        CountBlessings();
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.NormalUpgrade);
        TabViewManager.ForcedActiveTab(ETabContentType.Ability_Normal);
        if (preset.Level >= 20)
            UnlockAbilityTabs(s_chapter1ClearTabs);
        QuitAfterPreset();
    }

    /// <summary>The seventh level-up opens the helpers' shop.</summary>
    private static IEnumerator Co_ChangePresetV62BotShopUnlock()
    {
        BeginPreset(7);
        yield return null;

        // Going from level 1 to 7 takes six level-ups, so the next one is the seventh.
        // AddEventCount adds to what is there, so old counts must be cleared first or the total
        // would pass six.
        SaveDataManager.GetData<EventCollectorSaveData>()?.ClearDataByType(LevelUp);
        EventCollector.AddEventCount(LevelUp, 6);
        SetAbilities(EAbilityCategory.Normal, Power, [20, 10, 5, 5, 2, 2]);
        DEV_UnlockZoneRange(1, 4);
        SetPlace(zoneId: 4, chapter: 1);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.NormalUpgrade);
        TabViewManager.ForcedActiveTab(ETabContentType.Ability_Normal);
        ApplyCommonSetting();
        ApplyRemoteOverride();
        QuitAfterPreset();
    }

    private static IEnumerator Co_ChangePresetChapter1Clear()
    {
        BeginPreset(23);
        UserManager.Cheat_ExpUp(0.2f);
        yield return null;

        DEV_ApplyChapter1ClearQuestProgress();
        yield return null;

        DEV_CollectChapter1Runestones();
        DEV_ApplyChapter1ClearGeneratorQuest();
        yield return null;

        DEV_SetChapter1ClearCurrencies();
        // Levels are matched by position from Power on: Power gets 217, the ability with the next
        // number 164, and so on for seven abilities.
        SetAbilities(EAbilityCategory.Normal, Power, [217, 164, 30, 206, 30, 10, 2]);
        AbilityManager.DEV_GradeUpForced(EAbilityCategory.Special, 4);
        AbilityManager.DEV_AddLevel(EAbilityCategory.Special, Gun_Speed, 15);
        AbilityManager.DEV_AddLevel(EAbilityCategory.Special, HP_Regen, 15);
        DEV_SetAllAbilitiesMax(EAbilityCategory.PurpleAmber);
        yield return null;

        CollectAlly(101, 2);
        UnlockButtons();
        UnlockAbilityTabs(s_chapter1ClearTabs);
        QuitAfterPreset();
    }

    private static IEnumerator Co_ChangePresetChapter2Lv45(bool applyV62ReviewSetting)
    {
        BeginPreset(45);
        UserManager.Cheat_ExpUp(0.99f);
        yield return null;

        DEV_ApplyChapter1NpcAndGeneratorQuestsOnly();
        DEV_CollectChapter1Runestones();
        DEV_ApplyChapter1ClearGeneratorQuest();
        yield return null;

        // Yielding the nested coroutine makes the chapter change wait until every ability is set.
        yield return Co_SetAllAbilitiesMax();
        SetChapter(2);
        // Two buttons share this preset. The flag adds the common settings and remote overrides,
        // which must come before FinishChangePreset because that ends the game.
        if (applyV62ReviewSetting)
        {
            ApplyCommonSetting();
            ApplyRemoteOverride();
        }
        FinishChangePreset();
    }

    private static IEnumerator Co_ChangePresetChapter2Tour()
    {
        BeginPreset(MaxPlayerLevel);
        yield return Co_SetAllAbilitiesMax();
        foreach (var talent in StaticsTalent.GetAllInSheetOrder())
        {
            // Talents beyond the player's top level of 50 are passed over without costing a frame.
            // The rest open one per frame, which spreads the work.
            if (talent.Level > MaxPlayerLevel)
                continue;
            TalentManager.DEV_Open(talent.ID);
            yield return null;
        }
        // Pairs of ally id and level. The nine ids in the spread list all get level 20.
        IEnumerable<(int, int)> friends =
        [
            (302, 8),
            (303, 6),
            (304, 6),
            (401, 2),
            .. ((int[])[501, 502, 503, 504, 505, 506, 507, 508, 601]).Select(static id => (id, 20)),
        ];
        foreach (var (id, level) in friends)
            CollectAlly(id, level);
        AllyManagementManager.DEV_OpenSlot(6);
        BuildingManager.DEV_ActiveAll();
        SetChapter(2);
        FinishChangePreset();
    }

    private static IEnumerator Co_SetAllAbilitiesMax()
    {
        // The work is split over two frames: Normal first, then the four other categories, with
        // the grades of Special and Ancient raised before their levels are set.
        DEV_SetAllAbilitiesMax(EAbilityCategory.Normal);
        yield return null;

        AbilityManager.DEV_GradeUpForced(EAbilityCategory.Special, SpecialMaxTierLevel);
        AbilityManager.DEV_GradeUpForced(EAbilityCategory.Ancient, AncientMaxGradeLevel);
        EAbilityCategory[] categories =
        [
            EAbilityCategory.Special,
            EAbilityCategory.PurpleAmber,
            EAbilityCategory.Mutant,
            EAbilityCategory.Ancient,
        ];
        foreach (var category in categories)
            DEV_SetAllAbilitiesMax(category);
        yield return null;
    }

    // ---- how they begin and end

    private static void BeginPreset(int level)
    {
        // The tutorial is marked complete before the level is set, so each preset starts from a
        // player who is past it.
        RenewOnboardingManager.CompleteTutorialOnboarding();
        SetLevel(level, out _);
    }

    private static void FinishChangePreset()
    {
        // The stage is only ever raised: 4 becomes 11, while 15 stays 15.
        if (User.Stage < Chapter2FirstZoneId)
            User.Stage = Chapter2FirstZoneId;
        User.Save();
        UnlockButtons();
        UnlockAbilityTabs(s_chapter2TourTabs);
        QuitAfterPreset();
    }

    /// <summary>What lies behind the player has been shown to him.</summary>
    private static void QuitAfterPreset()
    {
        // The comparison is strict. At level 45 a zone that opens at 44 is counted as opened, but
        // one that opens at 45 is not, so that one still counts as new.
        foreach (var zone in StageHelper.GetAllZoneDefs())
            if (zone.UnlockLevel < UserManager.Level)
                EventCollector.CountOnce(Open_SpecificZone, zone.ID);
        QuitSaved();
    }

    private static void QuitSaved()
    {
        // Saves must be flushed before Quit, since the steps of a preset only reserve theirs with
        // a delay and the process may end before it has passed.
        SaveDataManager.FlushAllDatas();
        Hide();
        Application.Quit();
    }

    // ---- a new player

    private void ApplyV62NewUserPreset()
    {
        // The reset comes first so that the flag and the overrides written after it outlive it.
        // The restart is last and lets the new state take hold.
        CheatResetData();
        Preferences.Set(KEY_COMMON_SETTING, 1);
        ApplyRemoteOverride();
        InvokeCheatResetRestart(quitOnDevice: true);
    }

    /// <summary>The documents of the old player are no longer written: the new one gets it when he comes.</summary>
    private static void TryApplyCommonSettingOfNewUser()
    {
        if (!Preferences.Has(KEY_COMMON_SETTING))
            return;
        // The flag is removed before the settings are applied, so they are given once and later
        // calls return at the check above.
        Preferences.Delete(KEY_COMMON_SETTING);
        ApplyCommonSetting();
    }

    private static void ApplyCommonSetting()
    {
        User.NoAds = true;
        User.Save();
        SkipAdverts(true);
        DEV_SetCurrencyAmount(ECurrencyType.Meat, 1000);
        DEV_SetCurrencyAmount(ECurrencyType.Gem, 4000);
    }
}
