/*
 * Numbers the things an event can need, so that rows of data can refer to them, and leads from
 * sound keys to the sounds that are picked from several. LiveOpsResourceDef compares these numbers
 * with raw data, so a changed number no longer matches rows written with the old one. GetAudioType
 * subtracts one fixed distance, hence 1901 to 1909 and EAudio 1 to 9 must keep the same order
 * without gaps.
 */
namespace Tallgrove.LiveOps;

/// <summary>What an event needs. The thousands say whose it is: 1 the hunt's, 2 a sale's, 3 the egg feast's.</summary>
public enum ELiveOpsResourceKey
{
    Unknown = -1,

    Hunting_Chapter = 1101,
    Hunting_Building = 1102,
    Hunting_Enemy = 1103,
    Hunting_GoldEnemy = 1104,
    Hunting_GoldBossEnemy = 1105,
    Hunting_FieldRushObject = 1106,
    Hunting_Popup_Main = 1201,
    Hunting_Popup_End = 1202,
    Hunting_FieldRushMainImage = 1203,
    Hunting_BonusTimeMainImage = 1204,
    Hunting_Button_Main = 1301,
    Hunting_Button_BonusTime = 1302,
    Hunting_ShopProduct_EventCurrency = 1401,
    Hunting_Locale_FieldRush = 1501,
    Hunting_Locale_BonusTime = 1502,
    Hunting_Sound_Show_BestBubble = 1901,
    Hunting_Sound_Show_BuyButton = 1902,
    Hunting_Sound_Animate_BuyButton = 1903,
    Hunting_Sound_Shine_BuyButton = 1904,
    Hunting_Sound_Die_Enemy = 1905,
    Hunting_Sound_Hit_Enemy = 1906,
    Hunting_Sound_Get_Item = 1907,
    Hunting_Sound_Claim_Reward = 1908,
    Hunting_Sound_Show_RankPopup = 1909,
    Hunting_Sound_FieldRushPopupShow = 1910,

    Sale_Popup_Start = 2201,
    Sale_ShopTag = 2301,

    Easter_EventNest = 3101,
    Easter_PassView = 3201,
    Easter_PathInfo = 3202,
    Easter_ShopProduct_Special = 3401,
}

/// <summary>Sounds of which an event has several to choose from.</summary>
public enum EAudio
{
    None = -1,
    BestBubble = 1,
    Show_BuyButton = 2,
    Animate_BuyButton = 3,
    Shine_BuyButton = 4,
    Die_Enemy = 5,
    Hit_Enemy = 6,
    Get_Item = 7,
    Claim_Reward = 8,
    Show_RankPopup = 9,
    Hit_EnemyDragonfly = 100,
    Hit_EnemySpino = 101,
}

public static class LiveOpsResourceKeyExtension
{
    /// <summary>
    /// 1901 - 1 = 1900, so Hunting_Sound_Hit_Enemy, 1906, becomes 6, which is Hit_Enemy.
    /// </summary>
    private const int FIRST_PLAYER = (int)ELiveOpsResourceKey.Hunting_Sound_Show_BestBubble - (int)EAudio.BestBubble;

    /// <summary>
    /// A sound key beyond 1909, such as Hunting_Sound_FieldRushPopupShow, gives None, and its rows
    /// are then reached by resource key alone.
    /// </summary>
    public static EAudio GetAudioType(this ELiveOpsResourceKey key) =>
        key is >= ELiveOpsResourceKey.Hunting_Sound_Show_BestBubble and <= ELiveOpsResourceKey.Hunting_Sound_Show_RankPopup
            ? (EAudio)((int)key - FIRST_PLAYER)
            : EAudio.None;
}
