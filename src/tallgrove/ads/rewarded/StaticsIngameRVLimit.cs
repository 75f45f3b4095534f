/*
 * Answers how many videos may pay for a currency, an ability upgrade, the egg collector, a bot
 * trial or cargo, out of one row of limits. OnInit picks that row by remote config, and the static
 * getters read it afterwards. Nothing is counted here: callers compare the limit with their own
 * count. A negative number lifts the limit for a currency but forbids an ability upgrade, so the
 * two must not be mixed up.
 */
namespace Tallgrove.Ads;

public sealed class IngameRVLimitDef(IngameRVLimitData rawData) : DefBase<IngameRVLimitData>(rawData)
{
    public IngameRVLimitData Data => _rawData;
}

/// <summary>How many videos may pay for each thing before the player has to wait.</summary>
public sealed class StaticsIngameRVLimit : StaticsBase<StaticsIngameRVLimit, IngameRVLimitDef, IngameRVLimitData>
{
    private const int DEFAULT_LIMIT_GROUP_ID = 1;

    private IngameRVLimitData? _limitData;

    private static IngameRVLimitData? Limits => Instance._limitData;

    /// <summary>Negative: no limit.</summary>
    public static int GetCurrencyWatchLimit(ECurrencyType currency) =>
        Limits is not { } limits
            ? 0
            : currency switch
            {
                ECurrencyType.Meat => limits.meat_limit,
                ECurrencyType.Amber => limits.amber_limit,
                ECurrencyType.Gem => limits.gemRV_limit,
                ECurrencyType.Lapis => limits.lapis_limit,
                ECurrencyType.GoatBell => limits.goat_bell_limit,
                ECurrencyType.PteroWing => limits.ptero_wing_limit,
                _ => -1,
            };

    /// <summary>-1: none may.</summary>
    public static int GetAbilityUpgradeLimit(EAbilityCategory category) =>
        Limits is not { } limits
            ? -1
            : category switch
            {
                EAbilityCategory.Normal => limits.upgrade_limit,
                EAbilityCategory.Special => limits.special_upgrade_limit,
                EAbilityCategory.PurpleAmber => limits.purple_amber_upgrade_limit,
                EAbilityCategory.Mutant => limits.mutant_upgrade_limit,
                EAbilityCategory.Ancient => limits.ancient_upgrade_limit,
                _ => -1,
            };

    /// <summary>
    /// Without a row this is 0, and so are the two limits below.
    /// </summary>
    public static int GetEggCollectorLimit() => Limits?.egg_collector_limit ?? 0;

    public static int GetBotTrialLimit() => Limits?.bot_trial_limit ?? 0;

    public static int GetCargoRVLimit() => Limits?.cargoRV_limit ?? 0;

    protected override IngameRVLimitDef GenerateDef(IngameRVLimitData rawData) => new(rawData);

    protected override bool OnInit()
    {
        // The configured id may name a row that the table lacks. Row 1 then takes its place, after
        // an error that names the id asked for.
        var id = RemoteConfigCacher.GetInt(RemoteConfig.IG_RV_LIMIT_GROUP, DEFAULT_LIMIT_GROUP_ID);
        _limitData = OnGet(id)?.Data;
        if (_limitData is null)
        {
            Log.Error($"[StaticsIngameRVLimit] IngameRVLimitData is null. ID: {id}");
            _limitData = OnGet(DEFAULT_LIMIT_GROUP_ID)?.Data;
        }
        // False only when neither the configured row nor row 1 is there.
        return _limitData is not null;
    }
}
