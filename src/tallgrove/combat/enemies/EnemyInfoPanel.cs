/*
 * Borrows a panel from the pool for one enemy and passes numbers on to its view. Show first
 * releases any earlier panel, so one is held at most. The view's OnHide leads back to Release, and
 * until the next Show the other calls do nothing.
 */
namespace Tallgrove.Combat;

/// <summary>The panel over an enemy, from the first blow until it hides by itself.</summary>
internal sealed class EnemyInfoPanel
{
    private readonly Action _release;
    private EnemyInfoPanelPoolObj? _holder;
    private EnemyInfoView? _view;

    public EnemyInfoPanel() => _release = Release;

    public bool IsShown => _view.Exists();

    public void Show(SceneObject place, float heightOffsetPerCamHeight, bool stepsAside)
    {
        Release();
        if (!UIPool.IsReady || UIPool.Get(EUIPoolType.Pool_EnemyInfoPanel) is not EnemyInfoPanelPoolObj holder)
            return;
        _holder = holder;
        holder.SetParentAndScale(place, heightOffsetPerCamHeight);
        holder.StepsAside = stepsAside;
        _view = holder.GetEnemyInfoView();
        // A holder without a view is still kept, so Release can return it.
        if (_view.Exists())
            _view.OnHide += _release;
    }

    public void SetInfo(int curHP, int maxHP, float damageMin, float damageMax, List<DropItemInfo>? drops, bool backHpAnim) =>
        _view.Alive()?.SetInfo(curHP, maxHP, damageMin, damageMax, drops, backHpAnim);

    public void SetDifficulty(EEnemyDifficultyType type) => _view.Alive()?.SetDifficulty(type);

    public void Hide() => _view.Alive()?.Hide();

    public void Release()
    {
        // Unsubscribed before the return, or the view's next user would trigger this Release.
        if (_view.Exists())
            _view.OnHide -= _release;
        UIPool.Return(EUIPoolType.Pool_EnemyInfoPanel, _holder);
        (_view, _holder) = (null, null);
    }
}
