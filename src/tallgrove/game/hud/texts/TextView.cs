using System.Numerics;

namespace Tallgrove.Game;

/// <summary>The numbers and hints that float over the field.</summary>
public sealed partial class TextView : UIBase
{
    private const float SHRINKS_BY = 0.05f;
    private const float SMALLEST = 0.7f;

    [Set]
    private RequireLevelText _requireLevelText = null!;

    /// <summary>The more are there already, the smaller: they would hide each other, and who is bitten.</summary>
    public void Show_Damage(SceneObject target, AttackData data, float multiplierScale)
    {
        var share = MathF.Max(1 - SHRINKS_BY * RTF_Root.Object.Children.Count, SMALLEST);
        Take<DamageText>(EUIPoolType.Pool_Damage).Alive()?.Show(target, data, multiplierScale * share);
    }

    public void Show_Exp(SceneObject target, int exp) => Take<ExpText>(EUIPoolType.Pool_Exp).Alive()?.Show(target, exp);

    public void Show_RequireLevel(Vector3 target, int level)
    {
        if (StageHelper.DEV_IsFilmUiHideActive || UserManager.Level >= level)
            return;
        _requireLevelText.Show(target, level);
    }

    private T? Take<T>(EUIPoolType type)
        where T : FloatingText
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

    [Set]
    private Label TMP_requireLevelText = null!;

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
