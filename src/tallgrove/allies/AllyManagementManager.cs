namespace Tallgrove.Allies;

public sealed class AllyDef(AllyData rawData) : DefBase<AllyData>(rawData)
{
    public string Name => _rawData.name;
    public string NameLocaleKey => _rawData.name_locale;
    public string ThumbnailPath => _rawData.thumbnail_path;
    public EAllyRarityType Rarity { get; } = Enum.IsDefined((EAllyRarityType)rawData.rarity) ? (EAllyRarityType)rawData.rarity : EAllyRarityType.Unknown;
}

public sealed class StaticsAlly : StaticsBase<StaticsAlly, AllyDef, AllyData>
{
    public static AllyDef? GetDef(int id) => Get(id);

    protected override AllyDef GenerateDef(AllyData rawData) => new(rawData);
}

/// <summary>One of the player's friends, or one who may become one.</summary>
public interface IAllyInst
{
    string Name { get; }
    string LocalizedName { get; }
    EAllyRarityType RarityType { get; }
}

public sealed class AllyInst(AllyDef def) : IAllyInst
{
    public string Name => def.Name;
    public string LocalizedName => def.NameLocaleKey.Locale();
    public EAllyRarityType RarityType => def.Rarity;
}

/// <summary>The player's friends. Nobody has joined yet.</summary>
public static class AllyManagementManager
{
    public static bool IsOnboardingPlaying => false;

    public static IAllyInst? GetAlly(int allyID)
    {
        if (StaticsAlly.GetDef(allyID) is { } def)
            return new AllyInst(def);
        Log.Error($"AllyID({allyID})에 해당하는 동료는 존재하지 않습니다.");
        return null;
    }

    public static bool IsCollected(int allyID) => false;
    public static bool HasAllyOfRarity(EAllyRarityType rarity) => false;

    public static bool TryAddAllyExp(int allyID, int addedExp, EEarnLocationType earnLocation, string? earnDetail, int fromEggID, bool autoCollect,
        AnalyticsHelper.RewardReceipt? receipt) => false;
}

public static class AllyHelper
{
    private const string DEFAULT_THUMBNAIL_PATH = "Icons/Rewards/Ally";

    public static string GetRarityText(EAllyRarityType rarity) => rarity switch
    {
        EAllyRarityType.Common => LocaleKey.ALLY_RARITY_COMMON.Locale(),
        EAllyRarityType.Uncommon => LocaleKey.ALLY_RARITY_UNCOMMON.Locale(),
        EAllyRarityType.Rare => LocaleKey.ALLY_RARITY_RARE.Locale(),
        EAllyRarityType.Epic => LocaleKey.ALLY_RARITY_EPIC.Locale(),
        EAllyRarityType.Legendary => LocaleKey.ALLY_RARITY_LEGENDARY.Locale(),
        EAllyRarityType.Mythic => LocaleKey.ALLY_RARITY_MYTHIC.Locale(),
        _ => "",
    };

    public static Sprite? GetDefaultAllyThumbnail() => SimpleResourcePool<Sprite>.GetResource(DEFAULT_THUMBNAIL_PATH);
}
