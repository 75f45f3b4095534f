/*
 * Checks coupon claiming: one code pays 50 gems a single time, near misses pay nothing, and the
 * used mark must outlive the fixture's Again. Two further tests look below CouponManager, at the
 * decrypted table with its rewards and at the trie alone. The claiming tests compare gems before
 * and after, so they don't depend on the starting amount.
 */
namespace Tallgrove.Tests.Services;

public sealed class CouponTests() : GameFixture(Load)
{
    private const string Code = "BIGSNACK";

    private static int Gems => CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem);

    [Fact]
    public void ACodePaysOnceAlsoWhenTheGameIsKilledRightAfter()
    {
        var before = Gems;
        Assert.True(CouponManager.ClaimCoupon(Code));
        Assert.Equal(before + 50, Gems);

        // The test plays no time between the claim and this, so the gems and the used mark can't
        // rely on a later timed save.
        Again();

        Assert.Equal(before + 50, Gems);
        Assert.True(CouponManager.IsUsed(Code));
        Assert.False(CouponManager.ClaimCoupon(Code));
        Assert.Equal(before + 50, Gems);
    }

    [Fact]
    public void OnlyTheWholeCodeCounts()
    {
        var before = Gems;
        Assert.All(
            [Code.ToLowerInvariant(), Code + " ", Code[..^1], "", new string('A', 10_000), "\ud800"],
            static code => Assert.False(CouponManager.ClaimCoupon(code))
        );
        Assert.Equal(before, Gems);
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void EachCodeOfTheTableGivesSomething() =>
        Assert.All(
            StaticsCoupon.GetAll(),
            static coupon =>
            {
                Assert.NotEmpty(CouponAESCryptoUtility.DecryptString(coupon.EncryptedCode));
                Assert.All(coupon.RewardGroup!, static reward => Assert.True(reward.RewardInfo.Value > 0));
            }
        );

    [Fact]
    public void ATrieKnowsWholeTextsOnly()
    {
        var trie = new Trie<bool>();
        trie.Insert("ab", true);
        trie.Insert("abc", true);
        // "ab" is both a stored text and the way to "abc", so it must be found, while "a" is only
        // a way and gives the default, false.
        Assert.Equal([false, true, true, false], new[] { "a", "ab", "abc", "abcd" }.Select(trie.GetValue));
        trie.Clear();
        Assert.False(trie.GetValue("ab"));
    }
}
