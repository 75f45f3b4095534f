/*
 * Holds ready-made sets of remote configuration values as text, each a run of KEY=value pairs
 * closed by a semicolon. Variants and Events are two separate lists, and each of their sets is a
 * shared constant followed by the pairs that are its own. The day marks stay in the text as they
 * are, since nothing here replaces them; whoever applies a set has to put in the days and split
 * the pairs first. The variants use only {S} and {M2}, while the events also need {E}, and B1
 * needs {M1} as well.
 */
namespace Tallgrove.Developer;

/// <summary>
/// Values of the remote configuration that testers set together. "{S}", "{M1}", "{M2}" and "{E}" stand for days around the one on which it
/// is done.
/// </summary>
internal sealed record QaRemoteConfigSet(string Name, string Description, string Entries)
{
    /// <summary>
    /// Goes in front of each variant's own pairs, so it has to end with a semicolon, or its last
    /// pair would run into MAIN_UI_VER. These are plain strings, not interpolated ones, which is
    /// why {S} and {M2} survive as text. No key here appears again in a variant's own part; keep it
    /// so, or the result would hang on which of two equal keys is taken. A key whose value differs
    /// between variants belongs in the variants: AB_IR_HE_EC_WEIGHT is 1 in the first three and 0
    /// in the last two.
    /// </summary>
    private const string EveryVariant =
        "ADSP_ETC_ON=1;ADSP_ETC_GROUP=204;CP_POP_NEST_AB=1;CP_POP_UPG_AB=1;CO_ON=1;CO_START_DAY={S};CO_END_DAY={M2};RVBUFF_ENABLE=1;EC_RV_POP_ON=1;"
        + "QUEST_UI_VER=1;OTO_POPUP_ID=100001;DEG_COST_GROUP=213;CIM_ON=1;AB_AUTOHUNT_ON=1;AB_VO_ON=1;AB_HE_FR_ON=1;AB_HE_BT_ON=1;AB_ATTEND_ON=1;AB_MSC_ON=1;"
        + "AB_SE1_ON=1;AB_SE1_ID=10001;AB_SE1_SD={S};AB_SE1_ED={M2};AB_SE2_ON=1;AB_SE2_ID=10010;AB_SE2_SD={S};AB_SE2_ED={M2};AB_CMK_ON=1;AB_CMK_SD={S};"
        + "AB_CMK_ED={M2};SEVEN_DAY_CARNIVAL_BUTTON_NEXTRUSH_ENABLE=1;AB_SE_ON=1;AB_SP_CL_RV_ON=1;AB_RVSK_ON=2;MVF_ON=1;AO_MV=58.2.0;IAP_CIS=58.2.0;"
        + "ADS_NR=58.2.0;USPATH_A=0;USPATH_I=0;";

    /// <summary>
    /// Goes in front of each event's own pairs and needs its closing semicolon for the same reason.
    /// It can hold AB_LPB1_ON and AB_LPB2_ON because both are 0 in all five events, whereas
    /// variants ④ and ⑤ each turn one on. An event's own part names the switches of both AB_LHU,
    /// AB_LE and AB_LMA slots and of the carnival, also those that are 0, so a set states what is
    /// off as well as what is on. In B1 the first AB_LHU slot runs from {S} to {M1} and the second
    /// from {M1} to {M2}, so one begins on the day the other ends.
    /// </summary>
    private const string QaEventCommonSet =
        "AB_HE_FR_ON=1;AB_HE_BT_ON=1;AB_LE_EXC=3;AB_LPRD_CT=10;AB_IR_HE_EC_WEIGHT=1;AB_LPB1_ON=0;AB_LPB2_ON=0;SEVEN_DAY_CARNIVAL_BUTTON_NEXTRUSH_ENABLE=1;";

    /// <summary>Which game a player sees.</summary>
    public static readonly QaRemoteConfigSet[] Variants =
    [
        new(
            "①",
            "화면 버전 2 · 인트로 A Long(201) · 패키지 오퍼 103 · 광고형 체인 오퍼(102) · 챕터팩 7 · 가입일 헌팅 그룹3 · 이스터 테마 2001 + 공통 AB(퀘스트 UI·미니맵 이동·자동 "
                + "사냥·VIP·돌발 몬스터·상점 닫기 RV·광고 스킵 등) 켬",
            EveryVariant
                + "MAIN_UI_VER=2;AB_IR_HE_EC_WEIGHT=1;CHAP_PACK_GROUP=7;CO_GROUP=102;CUTSCENE_GROUP=201;PO_GROUP=103;LS_ON=0;LS_TIER=1;LS_COUNT=0;"
                + "AB_LHU_INCORPORATION_GRP=3;AB_LHU1_ON=0;AB_LHU2_ON=0;AB_LPB1_ON=0;AB_LPB2_ON=0;AB_LE1_ON=1;AB_LE1_ID=2001;AB_LE1_SD={S};AB_LE1_ED={M2};AB_LE2_ON=0;"
                + "AB_LMA1_ON=0;AB_LMA2_ON=0;SEVEN_DAY_CARNIVAL_ENABLE=0;"
        ),
        new(
            "②",
            "화면 버전 1 · 인트로 A Short(202) · 패키지 오퍼 102 · 유료형 체인 오퍼(202) · 챕터팩 7 · 헌팅 일정 슬롯1 · 이스터 테마 101 + 공통 AB 켬",
            EveryVariant
                + "MAIN_UI_VER=1;AB_IR_HE_EC_WEIGHT=1;CHAP_PACK_GROUP=7;CO_GROUP=202;CUTSCENE_GROUP=202;PO_GROUP=102;LS_ON=0;LS_TIER=1;LS_COUNT=0;"
                + "AB_LHU_INCORPORATION_GRP=0;AB_LHU1_ON=1;AB_LHU1_ID=100;AB_LHU1_SD={S};AB_LHU1_ED={M2};AB_LHU2_ON=0;AB_LPB1_ON=0;AB_LPB2_ON=0;AB_LE1_ON=0;AB_LE2_ON=1;"
                + "AB_LE2_ID=101;AB_LE2_SD={S};AB_LE2_ED={M2};AB_LMA1_ON=0;AB_LMA2_ON=0;SEVEN_DAY_CARNIVAL_ENABLE=0;"
        ),
        new(
            "③",
            "화면 버전 2 · 인트로 B Long(203) · 패키지 오퍼 101 · 광고형 체인 오퍼 · 기존 챕터팩 5 · 헌팅 일정 슬롯2 · 각성 1 + 공통 AB 켬",
            EveryVariant
                + "MAIN_UI_VER=2;AB_IR_HE_EC_WEIGHT=1;CHAP_PACK_GROUP=5;CO_GROUP=102;CUTSCENE_GROUP=203;PO_GROUP=101;LS_ON=0;LS_TIER=1;LS_COUNT=0;"
                + "AB_LHU_INCORPORATION_GRP=0;AB_LHU1_ON=0;AB_LHU2_ON=1;AB_LHU2_ID=200;AB_LHU2_SD={S};AB_LHU2_ED={M2};AB_LPB1_ON=0;AB_LPB2_ON=0;AB_LE1_ON=0;AB_LE2_ON=0;"
                + "AB_LMA1_ON=1;AB_LMA1_ID=1;AB_LMA1_SD={S};AB_LMA1_ED={M2};AB_LMA2_ON=0;SEVEN_DAY_CARNIVAL_ENABLE=0;"
        ),
        new(
            "④",
            "화면 버전 2 · 인트로 B Short(204) · 패키지 오퍼 103 · 광고형 체인 오퍼 · 저금통 슬롯1 · 각성 2 + 공통 AB 켬",
            EveryVariant
                + "MAIN_UI_VER=2;AB_IR_HE_EC_WEIGHT=0;CHAP_PACK_GROUP=7;CO_GROUP=102;CUTSCENE_GROUP=204;PO_GROUP=103;LS_ON=0;LS_TIER=1;LS_COUNT=0;"
                + "AB_LHU_INCORPORATION_GRP=0;AB_LHU1_ON=0;AB_LHU2_ON=0;AB_LPB1_ON=1;AB_LPB1_ID=100;AB_LPB1_SD={S};AB_LPB1_ED={M2};AB_LPB2_ON=0;AB_LE1_ON=0;AB_LE2_ON=0;"
                + "AB_LMA1_ON=0;AB_LMA2_ON=1;AB_LMA2_ID=2;AB_LMA2_SD={S};AB_LMA2_ED={M2};SEVEN_DAY_CARNIVAL_ENABLE=0;"
        ),
        new(
            "⑤",
            "화면 버전 2 · 기존 인트로(101) · 패키지 오퍼 103 · 광고형 체인 오퍼 · 저금통 슬롯2 · 카니발 · 저사양 안내 + 공통 AB 켬",
            EveryVariant
                + "MAIN_UI_VER=2;AB_IR_HE_EC_WEIGHT=0;CHAP_PACK_GROUP=7;CO_GROUP=102;CUTSCENE_GROUP=101;PO_GROUP=103;LS_ON=1;LS_TIER=3;LS_COUNT=1;"
                + "AB_LHU_INCORPORATION_GRP=0;AB_LHU1_ON=0;AB_LHU2_ON=0;AB_LPB1_ON=0;AB_LPB2_ON=1;AB_LPB2_ID=100;AB_LPB2_SD={S};AB_LPB2_ED={M2};AB_LE1_ON=0;AB_LE2_ON=0;"
                + "AB_LMA1_ON=0;AB_LMA2_ON=0;SEVEN_DAY_CARNIVAL_ENABLE=1;"
        ),
    ];

    /// <summary>What is on, and when.</summary>
    public static readonly QaRemoteConfigSet[] Events =
    [
        new(
            "B1",
            "이스터 부활절 테마(1 → 대체 2) · 헌팅 일정 슬롯1(ID 100) → 슬롯2(ID 200) 차례로",
            QaEventCommonSet
                + "AB_LHU_INCORPORATION_GRP=0;AB_LHU1_ON=1;AB_LHU1_ID=100;AB_LHU1_SD={S};AB_LHU1_ED={M1};AB_LHU2_ON=1;AB_LHU2_ID=200;AB_LHU2_SD={M1};AB_LHU2_ED={M2};"
                + "AB_LE1_ON=1;AB_LE1_ID=1;AB_LE1_SD={S};AB_LE1_ED={E};AB_LE2_ON=0;AB_LMA1_ON=0;AB_LMA2_ON=0;SEVEN_DAY_CARNIVAL_ENABLE=0;"
        ),
        new(
            "B2",
            "이스터 운석 테마(1001 → 1002) · 헌팅 가입일 그룹1 · 각성 동시 진행",
            QaEventCommonSet
                + "AB_LHU_INCORPORATION_GRP=1;AB_LHU1_ON=0;AB_LHU2_ON=0;AB_LE1_ON=1;AB_LE1_ID=1001;AB_LE1_SD={S};AB_LE1_ED={E};AB_LE2_ON=0;AB_LMA1_ON=1;AB_LMA1_ID=1;"
                + "AB_LMA1_SD={S};AB_LMA1_ED={E};AB_LMA2_ON=0;SEVEN_DAY_CARNIVAL_ENABLE=0;"
        ),
        new(
            "B3",
            "이스터 할로윈 테마(1101 → 1102) · 헌팅 가입일 그룹2 · 카니발 동시 진행",
            QaEventCommonSet
                + "AB_LHU_INCORPORATION_GRP=2;AB_LHU1_ON=0;AB_LHU2_ON=0;AB_LE1_ON=1;AB_LE1_ID=1101;AB_LE1_SD={S};AB_LE1_ED={E};AB_LE2_ON=0;AB_LMA1_ON=0;AB_LMA2_ON=0;"
                + "SEVEN_DAY_CARNIVAL_ENABLE=1;SEVEN_DAY_CARNIVAL_START_CONDITION=7.5;"
        ),
        new(
            "B4",
            "이스터 에그 수집형 테마(101 → 102, 슬롯2) · 헌팅 가입일 그룹3",
            QaEventCommonSet
                + "AB_LHU_INCORPORATION_GRP=3;AB_LHU1_ON=0;AB_LHU2_ON=0;AB_LE1_ON=0;AB_LE2_ON=1;AB_LE2_ID=101;AB_LE2_SD={S};AB_LE2_ED={E};AB_LMA1_ON=0;AB_LMA2_ON=0;"
                + "SEVEN_DAY_CARNIVAL_ENABLE=0;"
        ),
        new(
            "B5",
            "이스터 크리스마스 테마(2001 → 2002) · 헌팅 가입일 그룹4 · 각성 + 카니발 동시 진행",
            QaEventCommonSet
                + "AB_LHU_INCORPORATION_GRP=4;AB_LHU1_ON=0;AB_LHU2_ON=0;AB_LE1_ON=1;AB_LE1_ID=2001;AB_LE1_SD={S};AB_LE1_ED={E};AB_LE2_ON=0;AB_LMA1_ON=1;AB_LMA1_ID=1;"
                + "AB_LMA1_SD={S};AB_LMA1_ED={E};AB_LMA2_ON=0;SEVEN_DAY_CARNIVAL_ENABLE=1;SEVEN_DAY_CARNIVAL_START_CONDITION=7.5;"
        ),
    ];
}
