/*
 * Shows the patch notes by itself when the stored version differs from the running one, and on
 * demand from the side menu. OnPreInit decides whether a showing is scheduled and OnPostInit adds
 * the menu entry, each under its own define. Both ways lead to OnShowPatchNotePopup, and closing
 * the popup stores the version, so that the next start schedules nothing.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Services;

/// <summary>Of which version the player has read the notes.</summary>
public sealed class PatchNoteSaveData : SaveDataBase
{
    private const string KEY_LAST_SHOWN_VERSION = "lsv";

    private string _lastShownVersion = "";

    public override string Filename => "patch_note";
    public override int Version => 0;
    public override bool BelongsToDevice => true;

    /// <summary>
    /// Only equality counts: going back to an older version makes its notes unread again.
    /// </summary>
    public bool HasShownForCurrentVersion => _lastShownVersion == Application.Version;

    public void MarkAsShown()
    {
        _lastShownVersion = Application.Version;
        ReserveSave();
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion) => _lastShownVersion = node.Text(KEY_LAST_SHOWN_VERSION);

    protected override void OnSave(JsonObject node)
    {
        if (_lastShownVersion.Length > 0)
            node[KEY_LAST_SHOWN_VERSION] = _lastShownVersion;
    }
}

/// <summary>Tells what is new after an update, once. The side menu tells it at any time.</summary>
public sealed class PatchNoteManager : ManagerBase<PatchNoteManager>
{
    private const string PATH_PATCH_NOTE_ICON = "Icons/Settings/PatchNote";

    private PatchNoteSaveData _saveData = null!;
    private ScheduleTicket? _scheduleTicket;
    /// <summary>
    /// True from the opening until OnPopupClosed; the scheduler is given a check on it.
    /// </summary>
    private bool _isShowingPopup;

    public static void ShowPatchNotePopup() => Instance?.OnShowPatchNotePopup();

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        // Still true, so that the manager comes up without a scheduled showing and the menu can
        // offer the notes.
        if (DefineHelper.GetDefineInt(StaticDefine.PATCH_NOTE_AUTO_ENABLE) != 1 || _saveData.HasShownForCurrentVersion)
            return true;
        // Marked without a popup, so rising to level 2 does not bring up the notes of this same
        // version later.
        if (UserManager.Level <= 1) // to a newcomer all is new
            _saveData.MarkAsShown();
        else
            _scheduleTicket = GlobalScheduler.ScheduleUnasked(static () => true, OnShowPatchNotePopup, () => !_isShowingPopup);
        return true;
    }

    protected override bool OnPostInit()
    {
        if (DefineHelper.GetDefineInt(StaticDefine.PATCH_NOTE_BUTTON_ENABLE) == 1)
            SideMenuManager.RegisterSideMenu(
                ESideMenuContentType.PatchNote,
                OnShowPatchNotePopup,
                PATH_PATCH_NOTE_ICON,
                LocaleKey.POPUP_PATCHNOTE_TITLE
            );
        return true;
    }

    protected override void OnRelease() => GlobalScheduler.CancelSchedule(_scheduleTicket);

    private void OnShowPatchNotePopup()
    {
        // Nothing is marked here, so the version stays unread.
        if (CommonGuideManager.IsShowingGuideTextPopup) // it explains something else
            return;
        // Set before the popup is opened, so that OnPopupClosed has the last word even if it were
        // called at once.
        _isShowingPopup = true;
        CommonGuideManager.ShowGuideTextPopup(
            EGuidePopupMode.OneGuide,
            LocaleKey.POPUP_PATCHNOTE_TITLE,
            LocaleKey.POPUP_PATCHNOTE_DESC_TITLE,
            DefineHelper.GetDefineString(StaticDefine.PATCH_NOTE_LOCALE_KEY),
            onComplete: OnPopupClosed
        );
    }

    /// <summary>
    /// Runs for a popup opened from the menu too, so reading the notes there also counts.
    /// </summary>
    private void OnPopupClosed()
    {
        _isShowingPopup = false;
        _saveData.MarkAsShown();
    }
}
