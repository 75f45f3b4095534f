/*
 * Determines which test group the player is in and hands out the row that tells each part of the
 * balance which group of rows to use. GetABTestDef asks ABTestID for the number and looks it up in
 * StaticsABTest, with a default row to fall back on. ABTestID prefers the fetched remote value,
 * then the number saved on the device, then whatever the remote table holds before a fetch. Only
 * the fetched answer is cached in memory.
 */
namespace Tallgrove.Core;

/// <summary>Which group of rows each part of the balance uses.</summary>
public sealed class ABTestDef(ABTestData rawData) : DefBase<ABTestData>(rawData)
{
    public int AbilityCostGroup => _rawData.ability_cost_group;
    public int AbilityValueGroup => _rawData.ability_value_group;
    public int AllyAtkGroup => _rawData.ally_atk_group;
    public int AllySkillGroup => _rawData.ally_skill_group;
    public int AllyTagGroup => _rawData.ally_tag_group;
    public int AllyUpgradeGroup => _rawData.ally_upgrade_group;
    public int EnemyUnitGroup => _rawData.enemy_unit_group;
    public int GachaRewardGroup => _rawData.gacha_reward_group;
    public int LevelExpGroup => _rawData.level_exp_group;
    public int SkillEffectGroup => _rawData.skill_effect_group;
}

public sealed class StaticsABTest : StaticsBase<StaticsABTest, ABTestDef, ABTestData>
{
    protected override ABTestDef GenerateDef(ABTestData rawData) => new(rawData);
}

/// <summary>The group of players that this one belongs to. What was fetched once holds for this run and until the next fetch.</summary>
public static class StaticsABTestHelper
{
    private const string KEY_AB_TEST_ID = "qeth_ati";
    private const int DEFAULT_AB_TEST_ID = 101;

    private static int? _cachedABTestID;

    /// <summary>
    /// Registered in the static constructor, so the reset is in place before an id can be cached.
    /// </summary>
    static StaticsABTestHelper() => Restart.Register(() => _cachedABTestID = null);

    public static int ABTestID
    {
        get
        {
            if (_cachedABTestID is { } known)
                return known;
            if (DataBase.IsRemoteConfigFetched)
            {
                // Only an id that was read properly is saved. After a failure the default is used
                // for this run, while the number saved earlier stays.
                if (TryRead(out var fetched))
                    Preferences.Set(KEY_AB_TEST_ID, fetched);
                _cachedABTestID = fetched;
                return fetched;
            }
            // Not cached, so that the fetched id takes over as soon as the fetch is done.
            if (Preferences.GetInt(KEY_AB_TEST_ID) is > 0 and var last)
                return last;
            Preferences.Delete(KEY_AB_TEST_ID);
            // The result can be ignored, because TryRead sets the default id when it fails. This
            // id is neither cached nor saved.
            TryRead(out var shipped);
            return shipped;
        }
    }

    public static ABTestDef? GetABTestDef()
    {
        var id = ABTestID;
        if (StaticsABTest.Get(id) is { } def)
            return def;
        // An id without a row falls back to row 101. The caller gets null only if that one is
        // missing too.
        def = StaticsABTest.Get(DEFAULT_AB_TEST_ID);
        if (def is null)
            Log.Error($"[StaticsABTestHelper] ABTestDef를 찾을 수 없습니다. ABTestID={id}, DEFAULT_AB_TEST_ID={DEFAULT_AB_TEST_ID}");
        else
            Log.Warning($"[StaticsABTestHelper] ABTestID({id})에 데이터가 없어 Default({DEFAULT_AB_TEST_ID})를 사용합니다.");
        return def;
    }

    private static bool TryRead(out int id)
    {
        var raw = RemoteConfig.AB_TEST_ID.GetRemoteConfigValue();
        id = raw.IntValue();
        // Ids start at 1, so 0 or -3 counts as a failure and becomes 101.
        if (id > 0)
            return true;
        Log.Error($"[StaticsABTestHelper] AB_TEST_ID 파싱 실패. raw='{raw}', LAST_RESORT_AB_TEST_ID({DEFAULT_AB_TEST_ID}) 사용.");
        id = DEFAULT_AB_TEST_ID;
        return false;
    }
}
