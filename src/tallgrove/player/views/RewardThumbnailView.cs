/*
 * Finds and shows reward pictures, with variants for allies and abilities. An owner asks Fits
 * about the reward's type and then calls Show or Hide. Show sets the picture and switches the
 * object on, while the variants switch it off when they find no such ally or no ability picture.
 * GetRewardThumbnail resolves the sprite through the static definitions and keeps the outcome in a
 * shared cache keyed by type, param and sub-icon.
 */
namespace Tallgrove.Player;

/// <summary>The picture of a reward, for the kinds that it is for.</summary>
public class RewardThumbnailView : BehaviourBase
{
    /// <summary>Also keeps what was not found, so that nobody looks twice.</summary>
    private static readonly Dictionary<(ERewardType Type, int Param, int SubIcon), Sprite?> _rewardThumbnails = Restart.Emptied(
        new Dictionary<(ERewardType, int, int), Sprite?>()
    );

    [Set]
    private List<ERewardType> _types = [];

    [Set]
    protected Image _thumbnailImg = null!;

    public bool Fits(ERewardType type) => _types.Contains(type);

    /// <param name="subIconNum">Another picture of the same reward; 0: the usual one.</param>
    public virtual void Show(ERewardType type, int param, int subIconNum, bool useNativeSize)
    {
        SetPicture(_thumbnailImg, GetRewardThumbnail(type, param, subIconNum));
        // Has to follow the picture, whose size it takes.
        if (useNativeSize)
            _thumbnailImg.SetNativeSize();
        Object.SetActive(true);
    }

    public void Hide() => Object.SetActive(false);

    public static Sprite? GetRewardThumbnail(ERewardType type, int param, int subIconNum = 0)
    {
        // A known ally goes past the cache; an unknown one goes on to the definition of its type.
        if (type == ERewardType.Ally && StaticsAlly.GetDef(param) is { } friend)
            return Assets.Load<Sprite>(friend.ThumbnailPath);
        if (StaticsRewardInfo.GetDef(type) is not { } def)
            return null;
        // Param and sub-icon make no difference to such a type, so they are zeroed to share one
        // cache entry: 3 with 2 and 7 with 0 both become 0 with 0.
        if (!def.UseThumbnailByParam)
            (param, subIconNum) = (0, 0);
        if (_rewardThumbnails.TryGetValue((type, param, subIconNum), out var known))
            return known;
        // The path Icon/{0} with the param text A and sub-icon 2 becomes Icon/A_2.
        var path = def.UseThumbnailByParam
            ? def.ThumbnailPath.Replace("{0}", type.GetParamAsString(param), StringComparison.Ordinal)
            : def.ThumbnailPath;
        if (subIconNum != 0)
            path += $"_{subIconNum}";
        var sprite = Assets.Load<Sprite>(path);
        if (sprite is null)
            Log.Warning($"[RewardThumbnailView - GetRewardThumbnail] 해당 경로에 파일이 존재하지 않습니다. 경로 : {path}");
        // A missing sub-icon falls back to the usual picture, which is then stored under the
        // sub-icon's key as well. With sub-icon 0 there is nothing left to try, so the method
        // calls itself once at most.
        return _rewardThumbnails[(type, param, subIconNum)] = sprite ?? (subIconNum == 0 ? null : GetRewardThumbnail(type, param));
    }

    /// <summary>A picture that is missing leaves its place empty.</summary>
    protected static void SetPicture(Image image, Sprite? sprite) => (image.Sprite, image.Enabled) = (sprite, sprite is not null);
}

/// <summary>A friend on the card of its rarity.</summary>
public sealed class RewardThumbnailView_Ally : RewardThumbnailView
{
    public override void Show(ERewardType type, int param, int subIconNum, bool useNativeSize)
    {
        if (StaticsAlly.GetDef(param) is { } def)
            Get<CharacterCard>()!.SetCard(def.Rarity, GetRewardThumbnail(type, param));
        Object.SetActive(StaticsAlly.GetDef(param) is not null);
    }
}

public sealed class RewardThumbnailView_Ability : RewardThumbnailView
{
    /// <summary>
    /// Takes the first definition of this type. No definition, or one with an empty path, gives
    /// null without a load.
    /// </summary>
    public static Sprite? GetThumbnail(EAbilityType type) =>
        StaticsAbility.GetAll().FirstOrDefault(def => def.AbilityType == type)?.ThumbnailPath is { Length: > 0 } path
            ? ResourceLoader.Load<Sprite>(path)
            : null;

    public override void Show(ERewardType type, int param, int subIconNum, bool useNativeSize)
    {
        var sprite = GetThumbnail((EAbilityType)param);
        SetPicture(_thumbnailImg, sprite);
        Object.SetActive(sprite is not null);
    }
}
