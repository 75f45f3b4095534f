using System.Numerics;

namespace Tallgrove.Game;

/// <summary>The numbers and hints that float over the field.</summary>
public sealed partial class TextView : UIBase
{
    [Set] private RequireLevelText _requireLevelText = null!;
    [Set] private RewardText _rewardText = null!;

    private int _figures;

    public void Show_Damage(SceneObject target, AttackData data, float multiplierScale) => Take<DamageText>(EUIPoolType.Pool_Damage).Alive()?.Show(target, data, multiplierScale, _figures++);
    public void Show_Exp(SceneObject target, int exp) => Take<ExpText>(EUIPoolType.Pool_Exp).Alive()?.Show(target, exp);

    public void Show_Rewards(SceneObject target, IReadOnlyList<RewardInfo> rewards) => _rewardText.Show(target, rewards);

    public void Show_RequireLevel(Vector3 target, int level)
    {
        if (StageHelper.DEV_IsFilmUiHideActive || UserManager.Level >= level)
            return;
        _requireLevelText.Show(target, level);
    }

    private T? Take<T>(EUIPoolType type) where T : FloatingText
    {
        if (StageHelper.DEV_IsFilmUiHideActive || !UIPool.IsReady || UIPool.Get(type) is not T text)
            return null;
        text.Object.SetParent(RTF_Root.Object, keepPlace: false);
        return text;
    }
}

/// <summary>At a closed way: from which level on it opens. Whoever keeps running against it keeps reading.</summary>
public sealed class RequireLevelText : PoppingText
{
    private const float MAX_SHOWING_TIME = 2;

    [Set] private Label TMP_requireLevelText = null!;

    public void Show(Vector3 target, int requireLevel)
    {
        if (Object.ActiveSelf)
        {
            StayAgain();
            return;
        }
        TMP_requireLevelText.Text = LocaleKey.LEVEL_REQUIRED.Locale(requireLevel);
        Begin(null, target);
        Object.SetActive(true);
        OnMove();
    }

    protected override void OnMove()
    {
        MoveTo(new Vector2(GetWayAside(0, 0), 0));
        if (!Pop(MAX_SHOWING_TIME, 1))
            Object.SetActive(false);
    }
}

/// <summary>What somebody has got on the way: it rises over him while he runs on.</summary>
public sealed class RewardText : PoppingText
{
    private const float SHOWING_TIME = 2.2f, ABOVE_HEAD = 230, RISE = 60;

    [Set] private List<RewardView> _rewards = [];

    public void Show(SceneObject target, IReadOnlyList<RewardInfo> rewards)
    {
        for (var i = 0; i < _rewards.Count; i++)
        {
            _rewards[i].Object.SetActive(i < rewards.Count);
            if (i < rewards.Count)
                _rewards[i].Set(rewards[i]);
        }
        AudioHelper.PlaySFX(SoundData.Confetti);
        Begin(target, target.Position);
        Object.SetActive(true);
        OnMove();
    }

    protected override void OnMove()
    {
        MoveTo(new Vector2(GetWayAside(ABOVE_HEAD, ABOVE_HEAD + RISE), ABOVE_HEAD + RISE * Math.Min(1, Age / SHOWING_TIME)));
        if (!Pop(SHOWING_TIME, 1))
            Object.SetActive(false);
    }
}
