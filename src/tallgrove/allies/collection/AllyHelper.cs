namespace Tallgrove.Allies;

/// <summary>How friends are shown everywhere.</summary>
public static class AllyHelper
{
    public const string UNKNOWN_ALLY_THUMBNAIL_PATH = "Thumbnails/Quest/any_ally_quest";
    public const string DEFAULT_ALLY_THUMBNAIL_PATH = "Ally/Thumbnail/Default";
    public const string DEFAULT_ALLY_BTN_THUMBNAIL_PATH = "Ally/Thumbnail/Btn_Zuvi_Default";
    public const string DEFAULT_ALLY_MODEL_PATH = "Ally/Model/Raptor_Default";
    /// <summary>
    /// The colour of Common and also the answer for a rarity without a look.
    /// </summary>
    private const string WHITE = "#FFFFFF";

    /// <param name="CosmicColour">On the cosmic egg's dark ground.</param>
    private sealed record Look(string TextKey, string Card, string Colour, string CosmicColour);

    /// <summary>
    /// A rarity missing here, such as Unknown, gets the fallbacks of the methods below. A new
    /// rarity needs an entry to have a name and a card.
    /// </summary>
    private static readonly Dictionary<EAllyRarityType, Look> s_looks = new()
    {
        [EAllyRarityType.Common] = new(LocaleKey.ALLY_RARITY_COMMON, "Gacha/Card/CARD_01", WHITE, WHITE),
        [EAllyRarityType.Uncommon] = new(LocaleKey.ALLY_RARITY_UNCOMMON, "Gacha/Card/CARD_02", "#49E700", "#E2FF00"),
        [EAllyRarityType.Rare] = new(LocaleKey.ALLY_RARITY_RARE, "Gacha/Card/CARD_03", "#00DAFF", "#00DAFF"),
        [EAllyRarityType.Epic] = new(LocaleKey.ALLY_RARITY_EPIC, "Gacha/Card/CARD_04", "#F690FF", "#F690FF"),
        [EAllyRarityType.Legendary] = new(LocaleKey.ALLY_RARITY_LEGENDARY, "Gacha/Card/CARD_05", "#FF4300", "#FF9417"),
        [EAllyRarityType.Mythic] = new(LocaleKey.ALLY_RARITY_MYTHIC, "Gacha/Card/CARD_06", "#FFD53B", "#FFD53B"),
    };

    /// <summary>
    /// The table holds the locale key, which is translated at each call, so the text follows the
    /// language in use.
    /// </summary>
    public static string GetRarityText(EAllyRarityType rarity) => s_looks.GetValueOrDefault(rarity)?.TextKey.Locale() ?? "";

    /// <summary>
    /// Returns the key itself, still to be translated; an unknown ID gives an empty one.
    /// </summary>
    public static string GetAllyNameLocaleKey(int allyID) => StaticsAlly.GetDef(allyID)?.NameLocale ?? "";

    /// <summary>
    /// The name as the table has it, not translated.
    /// </summary>
    public static string GetAllyName(int allyID) => StaticsAlly.GetDef(allyID)?.Name ?? "";

    /// <summary>
    /// Null without a look, in which case no resource is asked for.
    /// </summary>
    public static Sprite? GetAllyCardSprite(EAllyRarityType rarity) =>
        s_looks.GetValueOrDefault(rarity) is { } look ? SimpleResourcePool<Sprite>.GetResource(look.Card) : null;

    public static string GetAllyCardColorHex(EAllyRarityType rarity) => s_looks.GetValueOrDefault(rarity)?.Colour ?? WHITE;

    /// <summary>
    /// Differs from the normal colour for Uncommon and Legendary only: Legendary is #FF9417 here
    /// instead of #FF4300.
    /// </summary>
    public static string GetAllyCardColorHexOnlyCosmic(EAllyRarityType rarity) => s_looks.GetValueOrDefault(rarity)?.CosmicColour ?? WHITE;

    public static Sprite? GetUnknownAllyThumbnail() => SimpleResourcePool<Sprite>.GetResource(UNKNOWN_ALLY_THUMBNAIL_PATH);

    public static Sprite? GetDefaultAllyThumbnail() => SimpleResourcePool<Sprite>.GetResource(DEFAULT_ALLY_THUMBNAIL_PATH);

    /// <summary>
    /// LoadBtnThumbnail falls back to this when the friend's own picture does not load.
    /// </summary>
    public static Sprite? GetDefaultAllyBtnThumbnail() => SimpleResourcePool<Sprite>.GetResource(DEFAULT_ALLY_BTN_THUMBNAIL_PATH);

    /// <summary>The friend as it stands, without a card.</summary>
    public static Sprite? LoadBtnThumbnail(AllyDef ally) =>
        ResourceLoader.Load<Sprite>(ally.BtnThumbnailPath) ?? GetDefaultAllyBtnThumbnail();

    /// <summary>Stands in for a friend who has not been downloaded yet.</summary>
    public static RaptorModel? GetDefaultAllyModel() => Assets.Load<RaptorModel>(DEFAULT_ALLY_MODEL_PATH);
}
