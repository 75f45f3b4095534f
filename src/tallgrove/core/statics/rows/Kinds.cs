namespace Corvane.Statics;

public class BotAbilityData : Data
{
    public int bot_ability_category, bot_ability_type, max_level, order, upgrade_group_id, value_unit_type;
    public string desc_locale = "", thumbnail_path = "", title_locale = "";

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

    private T Parse<T>(string column, int value) where T : struct, Enum
    {
        var member = (T)Enum.ToObject(typeof(T), value);
        if (Enum.IsDefined(member))
            return member;
        _log.Error(nameof(ParseJson), $"{column}={value}를 {typeof(T).Name}로 파싱할 수 없음. 데이터id={id}");
        return default;
    }
}

public class HuntingSpecialOfferProduct : Data
{
    public int forced_popup_count, forced_popup_inteval, group_id, offer_type, product_category, purchase_days, purchase_limit,
        showing_condition_offer_type, showing_group, start_day;
    public bool forced_popup;
    public string button_path = "", popup_path = "", show_popup_sound_key = "", show_product_sound_key = "";

    private static readonly Dictionary<EEventSpecialOfferType, HuntingSpecialOfferProduct> _dataByOfferType =
        Restart.Emptied(new Dictionary<EEventSpecialOfferType, HuntingSpecialOfferProduct>());

    public EShopCategory ShopCategory { get; private set; }
    public EEventSpecialOfferType OfferType { get; private set; }

    public override void ParseJson()
    {
        if (Enum.IsDefined((EShopCategory)product_category))
            ShopCategory = (EShopCategory)product_category;
        if (Enum.IsDefined((EEventSpecialOfferType)offer_type))
            OfferType = (EEventSpecialOfferType)offer_type;
        _dataByOfferType.TryAdd(OfferType, this);
    }

    public static HuntingSpecialOfferProduct? GetDataByOfferType(EEventSpecialOfferType type)
    {
        if (_dataByOfferType.TryGetValue(type, out var data))
            return data;
        Log.Error($"[HuntingSpecialOfferProduct.GetDataByOfferType] EEventSpecialOfferType : {type}에 해당하는 데이터가 시트 상에 존재하지 않습니다. 시트를 다시 확인해주세요.");
        return null;
    }
}
