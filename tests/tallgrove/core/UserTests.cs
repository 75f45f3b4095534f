/*
 * Checks how the static User profile is loaded from and written to the document "UserData". A test
 * either plants a text there with FileSaveUtil or starts without one, has User.Init read it, and
 * looks at User's members or at the stored text. Setting a member changes memory, and User.Save
 * carries it to the document, so a second Init shows what was really kept.
 */
using Corvane.Core;

namespace Tallgrove.Tests.Core;

public sealed class UserTests : GameFixture
{
    [Fact]
    public void ANewProfileIsWrittenAtOnceAndChangesWhenSaved()
    {
        User.Init(dataClear: true);
        Assert.Contains("\"country\":\"US\"", FileSaveUtil.Load("UserData"));
        var coins = new List<int>();
        User.OnChangedCoinEvent += coins.Add;
        User.Coin = 7;
        // A negative balance becomes 0 and is announced as such, so the listener has heard 7 and
        // then 0.
        User.Coin = -5;
        User.AUTH_UID = "first";
        // The first id stays: after the reload it is still "first".
        User.AUTH_UID = "second";
        User.TotalIaaRev = float.NaN;
        User.BigCoin = System.Numerics.BigInteger.Pow(10, 40);
        User.IncreaseSkinCnt(150, 2);
        User.Save();
        User.Stage = 9; // never saved

        Again();
        User.Init(dataClear: true);
        Assert.Equal([7, 0], coins);
        Assert.Equal(("first", 1, 2, 0), (User.AUTH_UID, User.Stage, User.GetSkinCnt(150), User.GetSkinCnt(151)));
        Assert.Equal(System.Numerics.BigInteger.Pow(10, 40), User.BigCoin);
    }

    [Theory]
    [InlineData("20", 15)]
    [InlineData("5.5", 5.5)]
    [InlineData("NaN", 0)]
    [InlineData("soon", 0)]
    public void TheClocksOffsetStaysWithinReason(string stored, double hours)
    {
        // An offset of 20 hours is cut to 15, 5.5 is kept, and text that yields no finite number
        // counts as 0.
        FileSaveUtil.Save("UserData", $$"""{"banner_total_cnt":[0],"timeOffsetStr":"{{stored}}"}""");
        User.Init(dataClear: true);
        Assert.Equal(hours, (User.LocalNow - User.UtcNow).TotalHours, 6);
    }

    [Fact]
    public void BannersAreCountedAnewEachDay()
    {
        User.Init(dataClear: true);
        User.IncreaseBannerCount(3);
        User.IncreaseBannerCount(3);
        User.IncreaseBannerCount(99);
        Assert.Equal((2, 2), (User.GetBannerCount(3), User.GetDailyBannerCount(3)));
        Stage.Skip(TimeSpan.FromDays(1));
        Assert.Equal((2, 0), (User.GetBannerCount(3), User.GetDailyBannerCount(3)));
    }

    [Fact]
    public void NothingOfAProfileIsLostThatSomebodyHoldsOrANewerVersionWrote()
    {
        FileSaveUtil.Save("UserData", """{"fb_id":null,"stage":5,"no_ads":true,"pearls":7}""");
        using (SaveDataTests.Hold("UserData"))
        {
            User.Init(dataClear: true);
            // The document is held and cannot be replaced now, so this 2 must not displace the
            // stored 5.
            User.Stage = 2;
            User.Save();
        }
        User.Init(dataClear: true);
        User.AUTH_UID = "me";
        User.Save();
        Assert.Equal(5, User.Stage);
        // A key that User does not know has to survive its loading and saving.
        Assert.Contains("\"pearls\":7", FileSaveUtil.Load("UserData"));
    }

    [Theory]
    [InlineData("{\"level\":", true)]
    [InlineData("no base64", false)]
    public void ADamagedProfileBeginsAnewAndIsKeptBeside(string text, bool isEncoded)
    {
        FileSaveUtil.Save("UserData", text, useEncodeData: isEncoded);
        User.Init(dataClear: true);
        Assert.Equal(1, User.Level);
        Assert.Single(Stage.Errors);
        Assert.True(File.Exists(FileSaveUtil.GetFullPath("UserData", true) + ".damaged"));
    }
}
