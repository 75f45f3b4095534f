namespace Tallgrove.Tests.Tables;

public sealed class RemoteNumberTests() : GameFixture(static _ => UI.Tables.Load())
{
    /// <summary>Somebody holds a key down too long where the values are set, for everybody.</summary>
    [Theory]
    [InlineData("2147483647")]
    [InlineData("-2147483648")]
    public void AnAbsurdNumberStopsNoManager(string absurd)
    {
        foreach (var row in DataBase.GetValues<RemoteConfig>(DataBase.TYPE_BY.KEY))
            if (double.TryParse(row.value, out _) && row.value is not ("0" or "1" or "101")) // switches, and groups that are looked up
                row.value = absurd;
        Load(Stage);
        Stage.Play(2);
        Assert.DoesNotContain(Stage.Errors, static error => error.Contains("Exception"));
    }
}
