/*
 * Lets a tester override remote configuration and StaticDefine values, key by key in two filtered
 * lists or many at once from presets. Both lists are a CheatKeyList that gets its reading,
 * applying and reverting as delegates. A preset is text of KEY=value entries:
 * ApplyQaRemoteConfigSet fills in its dates and splits it, and ApplyIfThere checks each entry
 * against s_choices before it becomes an override. The preset buttons then quit the game, while
 * ApplyRemoteOverride runs the same path without quitting.
 */
using System.Globalization;

namespace Tallgrove.Developer;

/// <summary>Switches of the game, one by one or in sets.</summary>
public sealed partial class CheatInitializer
{
    /// <summary>Where the groups are that a key chooses from: one that no table has would leave the player nothing to do.</summary>
    private static readonly Dictionary<string, Func<int, bool>> s_choices = new()
    {
        [RemoteConfig.AB_LHU1_ID] = HasRow<HuntingEventData>,
        [RemoteConfig.AB_LHU2_ID] = HasRow<HuntingEventData>,
        [RemoteConfig.AB_LPB1_ID] = HasRow<PiggyBankEvent>,
        [RemoteConfig.AB_LPB2_ID] = HasRow<PiggyBankEvent>,
        [RemoteConfig.AB_SE1_ID] = HasRow<SaleEventData>,
        [RemoteConfig.AB_SE2_ID] = HasRow<SaleEventData>,
        [RemoteConfig.AB_TEST_ID] = HasRow<ABTestData>,
        [RemoteConfig.ADSP_ETC_GROUP] = static group => Array.Exists(DataBase.GetValues<AdSupplyEtcData>(), row => row.group_id == group),
        [RemoteConfig.BS_UPGRADE_GROUP] = static group =>
            Array.Exists(DataBase.GetValues<BotAbilityUpgradeData>(), row => row.group == group),
        [RemoteConfig.CO_GROUP] = static group => Array.Exists(DataBase.GetValues<ChainOfferData>(), row => row.group_id == group),
        [RemoteConfig.CUTSCENE_GROUP] = StaticsCutscene.HasGroup,
        [RemoteConfig.OTO_POPUP_ID] = HasRow<PromotionalOfferPopupData>,
        [RemoteConfig.PO_GROUP] = static group => Array.Exists(DataBase.GetValues<PromotionalOfferData>(), row => row.group_id == group),
        [RemoteConfig.QUEST_GROUP] = static group => Array.Exists(DataBase.GetValues<RenewalQuestData>(), row => row.group == group),
        [RemoteConfig.RVBUFF_GROUP] = static group => Array.Exists(DataBase.GetValues<BuffRVData>(), row => row.group == group),
    };

    /// <summary>
    /// The two names must differ, so that each list has a filter preference of its own.
    /// </summary>
    private const string PreferenceRemoteFilter = "DC_RCF";
    private const string PreferenceDefineFilter = "DC_SDF";

    private void RegistCheat_RemoteConfig(CheatManager<ECheatGroup> cheats) =>
        new CheatKeyList(
            new(cheats, ECheatGroup.RemoteConfig),
            typeof(RemoteConfig),
            PreferenceRemoteFilter,
            static key => key.GetRemoteConfigValue(),
            RemoteConfigOverrideManager.HasOverride,
            RemoteConfigOverrideManager.ApplyOverride,
            RemoteConfigOverrideManager.RevertOverride,
            RemoteConfig.AB_LHU_INCORPORATION_GRP
        ).Register("해당 글자를 포함한 리모트 컨피그의 키들만 출력되도록 필터링합니다.", RemoteConfigOverrideManager.ClearAll);

    /// <summary>
    /// The same list as for the remote configuration, but with WrappedStaticDefine behind each
    /// step, so the two kinds of override are applied and cleared apart from each other.
    /// </summary>
    private void RegistCheat_StaticDefine(CheatManager<ECheatGroup> cheats) =>
        new CheatKeyList(
            new(cheats, ECheatGroup.StaticDefine),
            typeof(StaticDefine),
            PreferenceDefineFilter,
            WrappedStaticDefine.GetValue,
            WrappedStaticDefine.HasOverride,
            WrappedStaticDefine.ApplyOverride,
            WrappedStaticDefine.RevertOverride
        ).Register("해당 글자를 포함한 StaticDefine 키들만 출력되도록 필터링합니다.", WrappedStaticDefine.ClearAll);

    private void RegistCheat_QaRemoteConfigSets(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.Preset);
        // Each lambda keeps its own set, and the entries are still raw text at this point. Their
        // date marks are filled in on the click, not when the menu is built.
        foreach (var set in QaRemoteConfigSet.Variants)
            menu.Button(
                $"QA AB 다 켜기 {set.Name}",
                $"{set.Description}. 리모트컨피그를 덮어쓰고 게임 종료(직접 재실행 필요).",
                () => ApplyQaRemoteConfigSetAndQuit(set.Entries)
            );
        foreach (var set in QaRemoteConfigSet.Events)
            menu.Button(
                $"QA 이벤트 다 켜기 {set.Name}",
                $"{set.Description} · 공통: 필드 러시·보너스 타임 켬, 교환 전용 3일. 일정은 누른 날 기준. 리모트컨피그를 덮어쓰고 게임 종료(직접 재실행 필요).",
                () => ApplyQaRemoteConfigSetAndQuit(set.Entries)
            );
    }

    /// <summary>Dates count from today.</summary>
    private static void ApplyQaRemoteConfigSetAndQuit(string set)
    {
        // The overrides must be in before QuitSaved, which ends the session; the tester then
        // starts the game again by hand.
        ApplyQaRemoteConfigSet(set, Time.UtcNow.Date);
        QuitSaved();
    }

    /// <summary>
    /// today comes from the caller, so every date in a set counts from the same day. Entries are
    /// applied from left to right, so for a repeated key the last valid one is applied last.
    /// </summary>
    internal static void ApplyQaRemoteConfigSet(string set, DateTime today)
    {
        // Marks are replaced in the whole text before it is split. If today is the 10th, {S}
        // becomes the 9th, {M1} the 16th, {M2} the 23rd and {E} the 30th.
        foreach (var (mark, days) in (ReadOnlySpan<(string, int)>)[("{S}", -1), ("{M1}", 6), ("{M2}", 13), ("{E}", 20)])
            set = set.Replace(mark, ToConfigDate(today.AddDays(days)), StringComparison.Ordinal);
        // Only the first equals sign divides an entry, so a value may contain more of them. An
        // entry without one, or with nothing before it, is skipped, which also covers the empty
        // piece after a closing semicolon.
        foreach (var entry in set.Split(';'))
            if (entry.IndexOf('=') is > 0 and var end)
                ApplyIfThere(entry[..end].Trim(), entry[(end + 1)..].Trim());
    }

    private static void ApplyIfThere(string key, string value)
    {
        // A key that s_choices doesn't list is applied unchecked. For a listed one the value is
        // read as a number and must be found in its table, or the key keeps what it has. Add is
        // false for a pair seen before, so the same warning is logged once.
        if (!s_choices.TryGetValue(key, out var has) || has(value.IntValue()))
            RemoteConfigOverrideManager.ApplyOverride(key, value);
        else if (s_toldMissing.Add(key + value))
            Log.Warning($"[Cheat] {key} stays as it is: the tables have nothing for {value}.");
    }

    /// <summary>What the presets of a build test begin with.</summary>
    private static void ApplyRemoteOverride()
    {
        // Read once for both calls, so midnight can't fall between them and give the two sets
        // different days.
        var today = DateTimeHelper.UtcNow.Date;
        // The end day is worked out here because the furthest mark reaches only 20 days. It is
        // plain digits and slashes by the time the marks are replaced, so it passes through
        // untouched.
        ApplyQaRemoteConfigSet(
            "AB_TEST_ID=201;CHAP_PACK_GROUP=7;CO_ON=1;CO_START_DAY={S};CO_END_DAY=" + ToConfigDate(today.AddDays(60)),
            today
        );
        // Keys with an entry in s_choices, such as CO_GROUP or QUEST_GROUP, take effect only if
        // the tables have that group; switches such as LS_ON are applied without a check.
        ApplyQaRemoteConfigSet(
            "CO_GROUP=102;CO_ACTIVE_DAYS=3;CO_GAP_DAYS=1;RVBUFF_ENABLE=0;RVBUFF_GROUP=1;EC_RV_POP_ON=1;QUEST_UI_VER=1;PO_GROUP=103;CP_POP_NEST_AB=1;"
                + "OTO_POPUP_ID=100001;MAIN_UI_VER=2;ADSP_ETC_ON=1;CIM_ON=1;LS_ON=1;LS_TIER=3;BS_UPGRADE_GROUP=103;DEG_COST_GROUP=213;CUTSCENE_GROUP=201;QUEST_GROUP=201;ADSP_ETC_GROUP=204",
            today
        );
    }

    /// <summary>
    /// The invariant culture matters: in a custom format the slash stands for the culture's own
    /// date separator, and some cultures count years by another calendar.
    /// </summary>
    private static string ToConfigDate(DateTime date) => date.ToString("yyyy/MM/dd", CultureInfo.InvariantCulture);
}
