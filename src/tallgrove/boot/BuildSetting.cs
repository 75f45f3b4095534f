namespace Tallgrove.Boot;

/// <summary>What differs between builds. The values lie in content/Corvane/BuildSetting.</summary>
public static class BuildSetting
{
#if IS_DEV
    public const bool IS_DEV = true;
#else
    public const bool IS_DEV = false;
#endif

    public const string STATIC_DATA_SERVER_URL = "";
    public const string STATIC_SHEET_NAME = "tallgrove";

    /// <summary>Answers with the caller's country as JSON. None: the system is asked.</summary>
    public static string COUNTRY_SERVICE_URL => "";
}
