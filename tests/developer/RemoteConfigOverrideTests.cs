/*
 * Follows an override through RemoteConfigOverrideManager: applied, kept in Preferences, brought
 * back by Init and reverted. ReadRows puts the table back to its own value, 0, so a 5 read
 * afterwards can only come from the stored override. The theory stores damaged text instead and
 * expects Init to go on with no overrides.
 */
namespace Tallgrove.Tests.Developer;

public sealed class RemoteConfigOverrideTests : IDisposable
{
    private const string KEY = RemoteConfig.AB_SE_ON;

    private readonly Stage _stage = new();

    public RemoteConfigOverrideTests() => ReadRows();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void ATestersValueWinsInEveryRunUntilItIsTakenBack()
    {
        RemoteConfigOverrideManager.Init();
        RemoteConfigOverrideManager.ApplyOverride(KEY, "5");
        RemoteConfigOverrideManager.ApplyOverride("NO_SUCH_KEY", "1");
        Assert.Equal(5, KEY.RemoteConfigToInt());

        // Stands for a new run: the rows say 0 again, and Init has to lay the stored 5 over them.
        ReadRows();
        RemoteConfigOverrideManager.Init();
        Assert.Equal(5, KEY.RemoteConfigToInt());
        // The key without a row was not taken, so the count is one, not two.
        Assert.Equal("1 overrides", RemoteConfigOverrideManager.GetFormattedOverrides());

        RemoteConfigOverrideManager.RevertOverride(KEY);
        Assert.False(RemoteConfigOverrideManager.HasOverride(KEY));
        // Reverting drops the override but leaves the value in the table as it was, so 5 is still
        // read here.
        Assert.Equal("5", RemoteConfigOverrideManager.GetValue(KEY));
    }

    /// <summary>
    /// In turn: broken JSON, a key without a value, the same key twice, and no key list.
    /// </summary>
    [Theory]
    [InlineData("{ broken")]
    [InlineData("""{"keys":["AB_SE_ON"],"values":[]}""")]
    [InlineData("""{"keys":["AB_SE_ON","AB_SE_ON"],"values":["1","2"]}""")]
    [InlineData("""{"keys":null,"values":[]}""")]
    public void DamagedOverridesCountAsNone(string stored)
    {
        Preferences.Set("RemoteConfig_LocalStorage", stored);
        RemoteConfigOverrideManager.Init();
        Assert.Equal("No overrides", RemoteConfigOverrideManager.GetFormattedOverrides());
        Assert.Equal(0, KEY.RemoteConfigToInt());
    }

    private static void ReadRows()
    {
        RemoteConfigCacher.Clear();
        DataBase.Parse<RemoteConfig>("""[{"key":"string","value":"string"},{"key":"AB_SE_ON","value":"0"}]"""u8);
        DataBase.SetInitialized();
    }
}
