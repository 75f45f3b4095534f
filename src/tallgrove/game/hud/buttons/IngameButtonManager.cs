using System.Collections;
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>
/// Which buttons the player has earned. Each is announced once: its icon flies to its place. A feature makes its button,
/// registers it here, and need not ask when to show it.
/// </summary>
public sealed class IngameButtonManager : ManagerBase<IngameButtonManager>
{
    private const float SAVE_DELAY = 0.3f;

    /// <summary>By the number of its type: it is asked every frame, and code compiled ahead boxes an enum to look for it.</summary>
    private readonly OrderedDictionary<int, IngameButtonInst> _dict = [];

    private IngameButtonSaveData _saveData = null!;
    private ScheduleTicket? _cinematicTicket;
    private Routine? _coAnnounce;
    private Routine? _coRefresh;
    private Action<EIngameButtonType>? _onChangeButtonUnlock;

    private bool IsPlaying => _coRefresh is { IsOver: false } || ContentUnlockCinematicManager.IsPlaying;

    public static bool IsUnlock(EIngameButtonType type)
    {
        if (!IsInited)
            return false;
        if (Instance!._dict.TryGetValue((int)type, out var inst))
            return inst.IsUnlock;
        Log.Error($"{type} 타입의 버튼 인스턴스가 업습니다.");
        return false;
    }

    /// <summary>It has been announced, too.</summary>
    public static bool IsShown(EIngameButtonType type) => IsInited && Instance!._dict.GetValueOrDefault((int)type) is { IsShown: true };

    /// <param name="onSetActiveButton">Shows or hides the button.</param>
    /// <param name="cinematicStartScale">Of the icon before it flies to the button.</param>
    public static void AddButtonContext(
        EIngameButtonType type,
        Action<bool>? onSetActiveButton,
        Action<float>? onSetAlpha,
        Func<RectTransform?>? onGetButtonRTF,
        Vector3 cinematicStartScale,
        IIngameButton? button
    )
    {
        if (!IsInited || !Instance!._dict.TryGetValue((int)type, out var inst))
            return;
        if (button.Exists())
            onSetActiveButton += button.SetManagedActive;
        inst.SetContext(new IngameButtonContext(onSetActiveButton, onSetAlpha, onGetButtonRTF, cinematicStartScale));
        inst.SetActiveButton(inst.IsShown);
    }

    public static void RemoveButtonContext(EIngameButtonType type)
    {
        if (!IsInited || !Instance!._dict.TryGetValue((int)type, out var inst))
            return;
        inst.SetActiveButton(false);
        inst.SetContext(null);
    }

    public static void RegistOnChangeButtonUnlock(Action<EIngameButtonType> callback) => Existing?._onChangeButtonUnlock += callback;

    public static void UnregistOnChangeButtonUnlock(Action<EIngameButtonType> callback) => Existing?._onChangeButtonUnlock -= callback;

    /// <summary>At once, without a word.</summary>
    public static void DEV_UnlockForced(EIngameButtonType type)
    {
        if (Instance is not { } manager || !manager._dict.TryGetValue((int)type, out var inst))
            return;
        manager._saveData.SetUnlock(inst.ID, true);
        manager._saveData.SetPlayedCinematic(inst.ID, true);
        manager._saveData.ReserveSave(SAVE_DELAY);
        inst.SetActiveButton(true);
        Guard.TellAll(manager._onChangeButtonUnlock, type);
    }

    protected override bool OnPreInit()
    {
        if (!DataBase.Initialized)
        {
            Logger.Error(nameof(OnPreInit), "Corvane.Statics.DataBase가 초기화되지 않았습니다.");
            return false;
        }
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        foreach (var def in StaticsIngameButton.GetAll())
            _dict[(int)def.Type] = new IngameButtonInst(def, _saveData, Play);
        return true;
    }

    protected override void OnRelease()
    {
        _coAnnounce?.Stop();
        GlobalScheduler.CancelSchedule(_cinematicTicket);
        _coRefresh?.Stop();
        foreach (var inst in _dict.Values)
            inst.Release();
    }

    /// <summary>The player has earned it. It is announced together with all that wait, but not over a page that he has opened.</summary>
    private void Play(IngameButtonInst earned)
    {
        _saveData.SetUnlock(earned.ID, true);
        if (_coAnnounce is { IsOver: false } || !_dict.Values.Any(static inst => inst.WaitsForCinematic))
            return;
        _saveData.ReserveSave(SAVE_DELAY);
        _coAnnounce = Application.StartRoutine(Co_Announce());
    }

    /// <summary>Again for those over which the player has opened a page.</summary>
    private IEnumerator Co_Announce()
    {
        do
        {
            _cinematicTicket = GlobalScheduler.ScheduleLook(
                () => _coRefresh = Application.StartRoutine(CoPlayAll()),
                () => !IsPlaying,
                ESchedulePriority.Medium
            );
            do yield return null;
            while (GlobalScheduler.IsTicketValid(_cinematicTicket));
        } while (_dict.Values.Any(static inst => inst.WaitsForCinematic));
    }

    private IEnumerator CoPlayAll()
    {
        do yield return null;
        while (ZoneManager.IsNameShown); // the land that brings it comes first
        while (!FieldAttention.IsCovered && _dict.Values.FirstOrDefault(static inst => inst.WaitsForCinematic) is { } inst)
        {
            if (inst.CanPlayCinematic)
                PlayCinematic(inst);
            Guard.TellAll(_onChangeButtonUnlock, inst.ButtonType);
            while (ContentUnlockCinematicManager.IsPlaying)
                yield return null;
            if (!inst.IsPlayedCinematic)
                OnCompleteCinematic(inst);
        }
        foreach (var inst in _dict.Values)
        {
            inst.SetActiveButton(inst.IsShown);
            if (inst.IsShown)
                inst.SetAlpha(1);
        }
        OverlayButtonManager.RefreshAllStacksAfterRestore();
    }

    private void PlayCinematic(IngameButtonInst inst)
    {
        var scale = inst.Context!.CinematicStartScale;
        ContentUnlockCinematicManager.Play(
            new ContentUnlockCinematicRequest
            {
                IconPrefab = inst.IconOrigin,
                LocalizedTitle = inst.LocalizedTitle,
                Destination = inst.Context.ButtonRTF,
                ArrivalType = ECinematicArrivalType.Land,
                IconStartScale = scale with { Z = 1 },
                OnStart = () => OnStartCinematic(inst),
                OnComplete = () => OnCompleteCinematic(inst),
            }
        );
    }

    /// <summary>The button takes its place unseen, so that the icon knows where to fly.</summary>
    private static void OnStartCinematic(IngameButtonInst inst)
    {
        StageHelper.CancelJoypadInput();
        inst.SetActiveButton(true);
        inst.SetAlpha(0);
        OverlayButtonManager.FlushSort();
    }

    private void OnCompleteCinematic(IngameButtonInst inst)
    {
        _saveData.SetPlayedCinematic(inst.ID, true);
        _saveData.ReserveSave(SAVE_DELAY);
        EventCollector.AddEventCount(EGlobalEventType.CompleteIngameButtonCinematic, eventParam: inst.ID);
        OverlayButtonManager.RefreshAllStacksAfterRestore();
    }
}
