/*
 * Manages what the player sees of trial visits: one ally standing in the field, one button per
 * trial, and one shared popup. The manager is asked for the state of each visit, and Refresh and
 * Update carry changes into the views that exist. The field ally's trigger opens a small get view,
 * which like the buttons leads to the popup through AllyTrialManager. Remove ends a single visit,
 * while Release takes down everything.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>All that one sees of a visit: the friend in the field, its button, and the popup in which one becomes it.</summary>
public sealed class AllyTrialViewController(AllyTrialManager manager)
{
    private const string GETVIEW_PATH = "AllyTrial/AllyTrialGetView";

    /// <summary>From where the player comes into the chapter.</summary>
    private static readonly Vector3 s_besideThePlayer = new(2, 0, -7);

    private readonly Dictionary<int, AllyTrialButtonView> _buttons = [];
    private AllyTrialBehaviour? _behaviour;
    private AllyTrialGetView? _getView;
    private AllyTrialPopup? _popup;
    /// <summary>
    /// Set by ShowPopup and read by TellButton, so it holds for both the showing and the hiding of
    /// the same popup.
    /// </summary>
    private bool _suppressControlPanel;

    // ---- in the field

    /// <summary>The first who comes stands there.</summary>
    public void CreateBehaviour(AllyTrialDef def)
    {
        // While one ally stands, later calls do nothing. Without a player or a loadable template
        // nothing is created, and a later call may still succeed.
        if (
            _behaviour.Exists()
            || !StageHelper.GetPlayer().Exists(out var player)
            || !Assets.Load<AllyTrialBehaviour>(def.BehaviourPath).Exists(out var template)
        )
            return;
        _behaviour = Templates.Copy(template);
        // The offset is added to where the player stands at this moment: from (10, 0, 10) the ally
        // appears at (12, 0, 3). It does not follow afterwards.
        _behaviour.Object.Position = player.Object.Position + s_besideThePlayer;
        _behaviour.Init();
        _behaviour.Show(def);
        _behaviour.RegisterEnterTriggerEvent(ShowGetView);
        _behaviour.RegisterExitTriggerEvent(HideGetView);
    }

    public void ReleaseBehaviour()
    {
        // The get view is attached to the ally's UITransform, so it is hidden before the ally
        // goes.
        HideGetView();
        _behaviour.Alive()?.Release();
        _behaviour.Alive()?.Object.Destroy();
        _behaviour = null;
    }

    public bool TryShowIntro(int trialId)
    {
        // Only one ally can stand in the field, so a trial that has just a button gets false and
        // the caller learns that no intro was played.
        if (!_behaviour.Exists() || _behaviour.TrialId != trialId)
            return false;
        _behaviour.ShowIntro();
        return true;
    }

    private void ShowGetView()
    {
        // No offer is made during tag time. The check runs only on entering the trigger, so
        // someone already inside must leave and come back to see the view.
        if (!_behaviour.Exists() || AllyTagManager.IsPlayTagTime)
            return;
        _getView = _getView.Alive() ?? Templates.Copy(Assets.Load<AllyTrialGetView>(GETVIEW_PATH)!);
        var id = _behaviour.TrialId;
        _getView.Show(
            _behaviour.UITransform,
            (manager.HasCompletedFreeTrial(id) ? LocaleKey.GET : LocaleKey.FREE_TRIAL).Locale(),
            () => AllyTrialManager.ShowAllyTrialPopup(id, null, suppressControlPanel: false)
        );
    }

    private void HideGetView() => _getView.Alive()?.Hide();

    // ---- on the main screen

    public void CreateButtonView(AllyTrialDef def)
    {
        // Keeps one button per trial: a second one would replace the first in the dictionary, and
        // Remove and Release could no longer reach it.
        if (_buttons.ContainsKey(def.ID))
            return;
        if (!ObjectUtil.LoadAndInstantiate<AllyTrialButtonView>(def.ButtonPath, null).Exists(out var button))
            return;
        // The callbacks read _popup when they are called, not now, because the popup may not have
        // been created yet.
        var context = new AllyTrialButtonView.IngameButtonContext(
            () => Show(immediately: false),
            () => Show(immediately: true),
            () => _popup?.Hide(skipAnim: true),
            () => manager.GetRemainTime(def.ID)
        );
        button.Init(context);
        _buttons[def.ID] = button;

        void Show(bool immediately) => AllyTrialManager.ShowAllyTrialPopup(def.ID, null, suppressControlPanel: false, immediately);
    }

    public void Refresh()
    {
        foreach (var (id, button) in _buttons)
            button.SetEnableFreeTrial(!manager.HasCompletedFreeTrial(id));
        if (_behaviour.Exists())
            _behaviour.ShowExclamationMark(!manager.HasCompletedFreeTrial(_behaviour.TrialId));
        if (_popup is { IsShowing: true })
            _popup.RefreshButtons();
    }

    public void Update()
    {
        if (_popup is { IsShowing: true })
            _popup.UpdateRemainTime();
    }

    // ---- the popup

    public void ShowPopup(int trialId, EAllyTrialPopupIntent intent, bool suppressControlPanel, bool immediately = false)
    {
        // The popup is created on first use and then kept. A failed creation, a popup already
        // showing or an unknown trial ends the call, so a second request never replaces the visit
        // on display.
        if (
            _popup is null && !PopupManager.TryCreatePopup(MakeContext(), out _popup)
            || _popup is null or { IsShowing: true }
            || manager.Find(trialId) is not { } visit
        )
            return;
        // without a list nobody could load it
        if (!ChapterDownloadManager.IsExtraDownloaded && AssetBundleManager.Instance.BundleNames.Count > 0)
        {
            OverlayButtonManager.CloseActivePopupAndControlPanel();
            ChapterDownloadManager.ShowExtraPopUpView(
                onAccept: null,
                onReject: null,
                onFailed: null,
                EDownloadPopupMode.Optional,
                EDownloadContentType.AwakeningEvent,
                useScheduler: true
            );
            return;
        }
        HideGetView();
        // Flag and data must be in place before Show, because OnShow leads to TellButton, which
        // reads both, and the popup draws itself from the data.
        _suppressControlPanel = suppressControlPanel;
        var data = _popup.Data;
        (data.Visit, data.Intent, data.Manager) = (visit, intent, manager);
        _popup.Show(immediately, onHide: manager.OnPopupHidden);
    }

    private AllyTrialPopup.PopupContext MakeContext() =>
        new()
        {
            OnShow = () => TellButton(static button => button.NotifyShowPopupViewOnNormal()),
            OnHide = () => TellButton(static button => button.NotifyHidePopupViewOnNormal()),
        };

    public void HidePopup()
    {
        if (_popup is { IsShowing: true })
            _popup.Hide();
    }

    private void TellButton(Action<AllyTrialButtonView> tell)
    {
        // The visit may have no button, or a destroyed one; then nobody is told.
        if (!_suppressControlPanel && _popup?.Data.Visit is { } visit && _buttons.TryGetValue(visit.Id, out var button) && button.Exists())
            tell(button);
    }

    // ---- the visit is over

    /// <returns>Whether the player was looking at its popup.</returns>
    public bool Remove(int trialId)
    {
        // Remembered before hiding, since IsShowing no longer gives the answer afterwards. The ID
        // is compared so that the end of one visit does not close the popup of another.
        var isSeen = _popup is { IsShowing: true } && _popup.Data.Visit?.Id == trialId;
        if (isSeen)
        {
            _popup!.Hide(skipAnim: true);
            OverlayButtonManager.CloseActivePopupAndControlPanel();
        }
        // Comes after the popup is hidden, so that an OnHide raised by it still finds the button.
        if (_buttons.Remove(trialId, out var button))
            button.Alive()?.Release();
        if (_behaviour.Exists() && _behaviour.TrialId == trialId)
            ReleaseBehaviour();
        return isSeen;
    }

    public void Release()
    {
        ReleaseBehaviour();
        PopupManager.DestroyPopup(ref _popup);
        foreach (var button in _buttons.Values)
            button.Alive()?.Release();
        _buttons.Clear();
        _getView.Alive()?.Object.Destroy();
        _getView = null;
    }
}
