/*
 * Holds two kinds of table rows whose number columns are turned into enum properties by ParseJson,
 * so those properties hold their defaults until it has run. Bot abilities go through a shared
 * checked conversion that logs bad numbers. Special offers are also indexed by offer type for
 * GetDataByOfferType.
 */
namespace Corvane.Statics;

public class BotAbilityData : Data
{
    public int bot_ability_category;
    public int bot_ability_type;
    public int max_level;
    public int order;
    public int upgrade_group_id;
    public int value_unit_type;
    public string desc_locale = "";
    public string thumbnail_path = "";
    public string title_locale = "";

    private static readonly LogClassPrinter _log = new("BotAbilityData", "235106");

    public EBotAbilityCategory BotAbilityCategory { get; private set; }
    public EBotAbilityType BotAbilityType { get; private set; }
    public EValueUnit ValueUnit { get; private set; }

    public override void ParseJson()
    {
        BotAbilityCategory = Parse<EBotAbilityCategory>(nameof(bot_ability_category), bot_ability_category);
        BotAbilityType = Parse<EBotAbilityType>(nameof(bot_ability_type), bot_ability_type);
        ValueUnit = Parse<EValueUnit>(nameof(value_unit_type), value_unit_type);
    }

    /// <summary>
    /// Turns one column into an enum member. The column's name is passed only for the log, where
    /// the error is reported under ParseJson, its caller.
    /// </summary>
    private T Parse<T>(string column, int value)
        where T : struct, Enum
    {
        // Enum.ToObject takes any number without complaint, so the check that follows is what
        // keeps undefined values out of the properties.
        var member = (T)Enum.ToObject(typeof(T), value);
        if (Enum.IsDefined(member))
            return member;
        _log.Error(nameof(ParseJson), $"{column}={value}를 {typeof(T).Name}로 파싱할 수 없음. 데이터id={id}");
        return default;
    }
}

public class HuntingSpecialOfferProduct : Data
{
    public int forced_popup_count;
    public int forced_popup_inteval;
    public int group_id;
    public int offer_type;
    public int product_category;
    public int purchase_days;
    public int purchase_limit;
    public int showing_condition_offer_type;
    public int showing_group;
    public int start_day;
    public bool forced_popup;
    public string button_path = "";
    public string popup_path = "";
    public string show_popup_sound_key = "";
    public string show_product_sound_key = "";

    private static readonly Dictionary<EEventSpecialOfferType, HuntingSpecialOfferProduct> _dataByOfferType = Restart.Emptied(
        new Dictionary<EEventSpecialOfferType, HuntingSpecialOfferProduct>()
    );

    public EShopCategory ShopCategory { get; private set; }
    public EEventSpecialOfferType OfferType { get; private set; }

    public override void ParseJson()
    {
        // A number that is no member leaves the property at its default, and nothing is logged.
        if (Enum.IsDefined((EShopCategory)product_category))
            ShopCategory = (EShopCategory)product_category;
        if (Enum.IsDefined((EEventSpecialOfferType)offer_type))
            OfferType = (EEventSpecialOfferType)offer_type;
        // Must come after OfferType is set, since that is the key. The first row of a type stays,
        // and later ones are dropped silently.
        _dataByOfferType.TryAdd(OfferType, this);
    }

    /// <summary>
    /// Callers must expect null: a type without a row is logged as an error and not replaced by
    /// another offer.
    /// </summary>
    public static HuntingSpecialOfferProduct? GetDataByOfferType(EEventSpecialOfferType type)
    {
        if (_dataByOfferType.TryGetValue(type, out var data))
            return data;
        Log.Error(
            $"[HuntingSpecialOfferProduct.GetDataByOfferType] EEventSpecialOfferType : {type}에 해당하는 데이터가 시트 상에 존재하지 않습니다. 시트를 다시 확인해주세요."
        );
        return null;
    }
}
