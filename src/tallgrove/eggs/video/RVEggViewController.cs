/*
 * Owns the indicator that points to the golden egg and the popup that offers it, both made at
 * first need and used again. RVEggManager sets the target and shows the popup. A touch on the
 * hatch button goes to the function given at construction, which reports whether the egg is gone,
 * and only then is the popup hidden.
 */
namespace Tallgrove.Eggs;

/// <summary>Points to the golden egg, and asks whether the player wants it.</summary>
public sealed class RVEggViewController(Action<Action<bool>> tryObtainSpawnedEggOnCurrentChapter)
{
    private const string PATH_BEHAVIOUR = "RVEgg/RVEggViewController";
    private const string PATH_RVEGG_INDICATOR_VIEW = "RVEgg/RVEggIndicatorView";

    private SceneObject? _host;
    private RVEggIndicatorView? _indicatorView;
    private RVEggPopup? _popup;

    /// <summary>
    /// RVEggManager also asks this before it lets an overdue egg end.
    /// </summary>
    public bool IsShowingPopupView => _popup is { IsShowing: true };

    public void SetIndicatorTarget(SceneObject? player, SceneObject nest, Sprite sprite)
    {
        if (!_indicatorView.Exists())
            CreateIndicator();
        _indicatorView.Alive()?.SetTarget(player, nest, sprite);
    }

    public void ClearIndicatorTarget() => _indicatorView.Alive()?.ClearTarget();

    /// <summary>
    /// Concerns the indicator's host; the popup is not touched.
    /// </summary>
    public void SetVisible(bool isVisible)
    {
        if (!_host.Exists())
            return;
        if (isVisible)
            _host.GetOrAdd<CanvasGroup>().Show(blocksRaycasts: true, interactable: true);
        else
            _host.GetOrAdd<CanvasGroup>().Hide(blocksRaycasts: false, interactable: false);
    }

    public void ShowPopupView(GachaEggDef egg, int obtainedCount, int dailyCount)
    {
        // The popup has to be made first, as the later tests use it. One that is already showing
        // keeps its contents.
        if (
            _popup is null && !PopupManager.TryCreatePopup(new RVEggPopup.PopupContext { OnHatch = OnTouchHatch }, out _popup)
            || _popup.IsShowing
            || Assets.Load<Sprite>(egg.NonOutlineSpritePath) is not { } picture
        )
            return;
        _popup.Data.EggThumbnailSprite = picture;
        (_popup.Data.RemainCount, _popup.Data.ConditionCount) = (obtainedCount, dailyCount);
        _popup.Show();
    }

    public void Release()
    {
        _host.Alive()?.Destroy();
        PopupManager.DestroyPopup(ref _popup);
    }

    private void OnTouchHatch() =>
        tryObtainSpawnedEggOnCurrentChapter(isGone =>
        {
            // The answer may come after a whole video, when the popup could already be closed.
            if (isGone && IsShowingPopupView)
                _popup!.Hide();
        });

    private void CreateIndicator()
    {
        // Both templates are needed before anything is copied, so there is never a host without
        // its indicator. After a failure the next SetIndicatorTarget tries again.
        if (
            !Assets.Load<SceneObject>(PATH_BEHAVIOUR).Exists(out var template)
            || !Assets.Load<RVEggIndicatorView>(PATH_RVEGG_INDICATOR_VIEW).Exists(out var view)
        )
            return;
        _host = template.Copy();
        // The host outlives the scene, which is why Release has to destroy it.
        _host.KeepWhenScenesChange();
        _indicatorView = Templates.Copy(view, _host);
        _indicatorView.Init();
    }
}

public sealed partial class RVEggIndicatorView : EdgePointerView
{
    [Set]
    private Image? _icon = null;

    public void SetTarget(SceneObject? player, SceneObject nest, Sprite sprite)
    {
        _icon.Alive()?.Sprite = sprite;
        SetTarget(player, nest);
    }
}
