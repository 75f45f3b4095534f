using System.Security.Cryptography;
using System.Text;

namespace Tallgrove.Services;

/// <summary>
/// Makes of a code what stands in the table. The same code always gives the same text, and so is found without anybody
/// knowing it.
/// </summary>
public static class CouponAESCryptoUtility
{
    private const int KEY_BYTES = 32;

    /// <summary>Part of the table's form: 16 times nothing.</summary>
    private static readonly byte[] s_start = new byte[16];

    /// <exception cref="CryptographicException">The maker's key has another length.</exception>
    public static string EncryptString(string text)
    {
        using var aes = Create();
        return Convert.ToBase64String(aes.EncryptCbc(Encoding.UTF8.GetBytes(text), s_start));
    }

    public static string DecryptString(string text)
    {
        using var aes = Create();
        return Encoding.UTF8.GetString(aes.DecryptCbc(Convert.FromBase64String(text), s_start));
    }

    private static Aes Create()
    {
        var key = Encoding.UTF8.GetBytes(BuildSetting.COUPON_KEY);
        if (key.Length != KEY_BYTES)
            throw new CryptographicException($"CouponKey in Corvane/BuildSetting needs {KEY_BYTES} letters");
        var aes = Aes.Create();
        aes.Key = key;
        return aes;
    }
}

public sealed class CouponDef(CouponData rawData) : DefBase<CouponData>(rawData)
{
    public int GroupID => _rawData.group_id;
    public string EncryptedCode => _rawData.encrypted_code;

    /// <summary>None: it gives nothing.</summary>
    public CouponRewardGroup? RewardGroup { get; private set; }

    public override void ExcutePostProcessing() => RewardGroup = StaticsCouponReward.GetGroup(_rawData.reward_group_id);
}

/// <summary>The codes that are good at the same time.</summary>
public sealed class CouponGroup
{
    private readonly Trie<CouponDef> _trie = new();

    public CouponGroup(IEnumerable<CouponDef> coupons)
    {
        foreach (var coupon in coupons)
            _trie.Insert(coupon.EncryptedCode, coupon);
    }

    public CouponDef? Get(string encryptedCode) => _trie.GetValue(encryptedCode);
}

public sealed class StaticsCoupon : StaticsBaseWithGroups<StaticsCoupon, CouponDef, CouponData, CouponGroup>
{
    protected override CouponDef GenerateDef(CouponData rawData) => new(rawData);

    protected override int GroupOf(CouponDef def) => def.GroupID;

    protected override CouponGroup GenerateGroup(int groupID, IEnumerable<CouponDef> defs) => new(defs);
}

public sealed class CouponRewardDef(CouponRewardData rawData) : DefBase<CouponRewardData>(rawData)
{
    public int GroupID => _rawData.group_id;

    /// <summary>Nothing when nobody knows its kind.</summary>
    public RewardInfo RewardInfo { get; } =
        Enum.IsDefined((ERewardType)rawData.reward_type)
            ? new((ERewardType)rawData.reward_type, rawData.reward_param, rawData.reward_amount)
            : default;
}

/// <summary>In the order of their rows.</summary>
public sealed class CouponRewardGroup(int groupID, IEnumerable<CouponRewardDef> rows) : DefGroup<CouponRewardDef>(rows)
{
    public int GroupID => groupID;
}

public sealed class StaticsCouponReward : StaticsBaseWithGroups<StaticsCouponReward, CouponRewardDef, CouponRewardData, CouponRewardGroup>
{
    protected override CouponRewardDef GenerateDef(CouponRewardData rawData) => new(rawData);

    protected override int GroupOf(CouponRewardDef def) => def.GroupID;

    protected override CouponRewardGroup GenerateGroup(int groupID, IEnumerable<CouponRewardDef> defs) => new(groupID, defs);
}
