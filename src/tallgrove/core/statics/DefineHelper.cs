/*
 * Looks up a design value by key: first a tester's override in the preferences, but only in a
 * developer's build, then the StaticDefine row, and at last an empty text. DefineHelper reads
 * through the same path and turns the text into a number, so overrides reach its callers too.
 */
using System.Reflection;

namespace Tallgrove;

/// <summary>Single numbers of the game's design. In a developer's build a tester's own value wins.</summary>
public static class WrappedStaticDefine
{
    public static string GetValue(string? staticDefineKey)
    {
        if (string.IsNullOrEmpty(staticDefineKey))
            return "";
        if (BuildSetting.IS_DEV && HasOverride(staticDefineKey))
            return GetOverridedStaticDefineValue(staticDefineKey);
        return DataBase.Get<StaticDefine>(staticDefineKey)?.value ?? "";
    }

    public static void ApplyOverride(string staticDefineKey, string value) => Preferences.Set(ConvertToOverrideKey(staticDefineKey), value);

    public static bool HasOverride(string staticDefineKey) => GetOverridedStaticDefineValue(staticDefineKey).Length > 0;

    /// <summary>
    /// Stores an empty text, which HasOverride takes for none; an override can therefore never set
    /// a value to empty.
    /// </summary>
    public static void RevertOverride(string staticDefineKey) => ApplyOverride(staticDefineKey, "");

    public static string GetOverridedStaticDefineValue(string staticDefineKey) =>
        Preferences.GetText(ConvertToOverrideKey(staticDefineKey));

    public static string ConvertToOverrideKey(string staticDefineKey) => "SD_" + staticDefineKey;

    public static void ClearAll()
    {
        // IsLiteral keeps only the constants, and their names serve as the keys to revert.
        var keys = typeof(StaticDefine).GetFields(BindingFlags.Static | BindingFlags.Public).Where(static field => field.IsLiteral);
        foreach (var key in keys)
            RevertOverride(key.Name);
    }
}

public static class DefineHelper
{
    public static string GetDefineString(string key) => WrappedStaticDefine.GetValue(key);

    /// <summary>
    /// A missing key or a text that is no number gives 0.
    /// </summary>
    public static int GetDefineInt(string key) => GetDefineString(key).IntValue();

    public static float GetDefineFloat(string key) => GetDefineString(key).FloatValue();
}
