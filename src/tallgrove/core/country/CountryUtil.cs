/*
 * Finds the player's country by asking a web service or, when no service address is set, from the
 * region of the system. Both ways lead to ParseCountryCode, which turns a two-letter code into the
 * enumeration by its place in a table; ToCode uses the same table backwards. A failure on either
 * way ends as Unknown and not as an exception.
 */
using System.Globalization;

namespace Tallgrove.Core;

/// <summary>In which country the player is. Asked anew each time.</summary>
public static class CountryUtil
{
    /// <summary>
    /// The number of a member is its index in s_codes, so both must change together: Korea is 2,
    /// and s_codes[2] is KR. A member put in the middle without its code would shift all that
    /// follow.
    /// </summary>
    public enum ECountry
    {
        Unknown,
        UnitedStates,
        Korea,
        Japan,
        China,
        UnitedKingdom,
        France,
        Germany,
        Italy,
        Spain,
        Russia,
        Brazil,
        Mexico,
        Canada,
        Australia,
        Singapore,
        Malaysia,
        Indonesia,
        Thailand,
        Vietnam,
        Philippines,
        HongKong,
        Taiwan,
        India,
        Pakistan,
        Bangladesh,
        Nepal,
        SriLanka,
        Myanmar,
        Iran,
        Iraq,
        SaudiArabia,
        UnitedArabEmirates,
        Oman,
        Qatar,
        Bahrain,
        Kuwait,
        Lebanon,
        Israel,
        Egypt,
        Nigeria,
        Kenya,
        SouthAfrica,
        Turkey,
        Greece,
    }

    private const float LONGEST_ANSWER = 10;

    /// <summary>One for each country, in the order of the enumeration.</summary>
    private static readonly string[] s_codes = (
        "-- US KR JP CN GB FR DE IT ES RU BR MX CA AU SG MY ID TH VN PH HK TW IN PK BD NP LK MM "
        + "IR IQ SA AE OM QA BH KW LB IL EG NG KE ZA TR GR"
    ).Split(' ');

    /// <summary>Calls back once, in a later frame. Without a service to ask, the system's region is the answer.</summary>
    public static void TryGetCurrentCountry(Action<ECountry> doneCallback)
    {
        if (BuildSetting.COUNTRY_SERVICE_URL.Length == 0)
            MainThreadDispatcher.Enqueue(() => doneCallback(OfSystem()));
        else
            Web.Get(BuildSetting.COUNTRY_SERVICE_URL, LONGEST_ANSWER, answer => doneCallback(Read(answer)));
    }

    /// <summary>
    /// No code at all gives UnitedStates, but a code outside the table gives Unknown, because
    /// IndexOf returns -1 and Max lifts it to 0. So "kr" becomes KR, index 2, Korea.
    /// </summary>
    public static ECountry ParseCountryCode(string? countryCode) =>
        string.IsNullOrEmpty(countryCode)
            ? ECountry.UnitedStates
            : (ECountry)Math.Max(0, Array.IndexOf(s_codes, countryCode.ToUpperInvariant()));

    /// <summary>None: nobody knows.</summary>
    public static string? ToCode(ECountry country) => country == ECountry.Unknown ? null : s_codes[(int)country];

    private static ECountry OfSystem()
    {
        try
        {
            return ParseCountryCode(RegionInfo.CurrentRegion.TwoLetterISORegionName);
        }
        catch (ArgumentException) // a system without a region
        {
            return ECountry.Unknown;
        }
    }

    private static ECountry Read(WebAnswer answer)
    {
        if (!answer.IsSuccess)
        {
            Log.Error($"IP 정보 조회 실패: {answer.Error}");
            return ECountry.Unknown;
        }
        if (SaveDataJsonReader.Parse(answer.Text, out var fault) is not { } info)
        {
            Log.Error($"JSON 파싱 오류: {fault}");
            return ECountry.Unknown;
        }
        // An empty code must not get to ParseCountryCode, which would answer UnitedStates; here it
        // ends as Unknown.
        if (info.Text("country") is { Length: > 0 } code)
            return ParseCountryCode(code);
        Log.Warning("IP 정보에서 국가 코드를 찾을 수 없습니다.");
        return ECountry.Unknown;
    }
}
