/*
 * Runs the enemy book: it builds the entries from the tables and the save, opens the popups and
 * pays out rewards. OnPreInit has to fill _saveData, _entries and _progress before anything else
 * here is used; OnPostProcessing later adds the button and starts the onboarding. Kills arrive
 * through EnemyManager's event and may light the button's dot. The popups call back into the claim
 * methods, which move a step in the entry and in the save data together and then hand the rewards
 * to RewardManager. Closing the book clears the "new" marks and saves.
 */
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>The book of bites: everybody whom the player has beaten, with presents for those who are beaten often.</summary>
public sealed class CodexManager : ManagerBase<CodexManager>
{
    private const EEarnLocationType EARN_LOCATION = EEarnLocationType.codex;
    private const string BUTTON_PATH = "Codex/Prefabs/CodexButtonView";
    private const string DETAIL_CLAIM_ALL = "claim_all";
    private const string DETAIL_BOX = "box";
    private const string DETAIL_CARD = "card";

    private static readonly Vector3 s_cinematicStartScale = new(3);

    private CodexSaveData _saveData = null!;
    /// <summary>
    /// The popup and the chest count work on these same CodexEntry objects, so a step taken here
    /// shows in both without copying.
    /// </summary>
    private List<CodexEntry> _entries = [];
    private CodexProgress _progress = null!;
    private CodexMainPopup? _mainPopup;
    private CodexDetailPopup? _detailPopup;
    private CodexButtonView? _codexButtonView;
    private CodexOnboardingController _onboarding = null!;
    private ScheduleTicket? _showTicket;

    /// <summary>When the chapter stands: puts the button on the main screen.</summary>
    public static void PostProcessing() => Instance?.OnPostProcessing();

    /// <summary>When its turn comes.</summary>
    public static void ShowCodexView() => Instance?.ScheduleShowCodexView();

    /// <summary>How many chests were opened.</summary>
    public static int GetBoxOpenCnt() => Instance?._saveData.CurProgressStep ?? 0;

    public static bool IsShowing => IsInited && Instance is { _mainPopup.IsShowing: true };

    /// <summary>In the order of the book: by place, and visitors last.</summary>
    internal static IReadOnlyList<CodexEntry> Entries => Instance?._entries ?? [];

    // what a guide can point at, while it is there
    internal Button? Button => _codexButtonView.Alive()?.Button;
    internal CodexMainView? MainView => _mainPopup?.ShownView;
    internal CodexDetailPopupView? DetailView => _detailPopup?.ShownView;

    internal CodexEntry? Find(int unitID) => _entries.Find(entry => entry.UnitID == unitID);

    /// <summary>
    /// Decides the button's dot: an openable chest, a claimable entry, or an unlocked entry not yet
    /// seen.
    /// </summary>
    private bool HasNews => _progress.CanClaimReward || _entries.Exists(static entry => entry.HasNews);
    /// <summary>
    /// Two conditions: the steps taken over all entries reach the defined threshold, and at least
    /// one entry has something to claim.
    /// </summary>
    private bool CanClaimAll =>
        _entries.Sum(static entry => entry.CurStep) >= DefineHelper.GetDefineInt(StaticDefine.CODEX_CLAIM_ALL_STEP)
        && _entries.Exists(static entry => entry.CanClaimReward);

    protected override bool OnPreInit()
    {
        if (SaveDataManager.GetData<CodexSaveData>() is not { } saveData)
        {
            Logger.Error(nameof(OnPreInit), "CodexSaveData가 없습니다.");
            return false;
        }
        _saveData = saveData;
        // False sorts before true, so entries with a group below 1 go last: groups 2, 0, 1 become
        // 1, 2, 0. Within a group, zone and then place in the zone decide.
        _entries =
        [
            .. StaticsCodex
                .GetGroups()
                .Select(group => new CodexEntry(group, saveData.GetEntryStep(group.UnitID), saveData.GetEntryNew(group.UnitID)))
                .OrderBy(static entry => entry.Group < 1)
                .ThenBy(static entry => entry.Group)
                .ThenBy(static entry => entry.ZoneID)
                .ThenBy(static entry => entry.OrderInZone),
        ];
        // The total is summed anew at each read, so a step just taken counts for the chest at
        // once.
        _progress = new CodexProgress(saveData.CurProgressStep, () => _entries.Sum(static entry => entry.CurStep));
        _onboarding = new CodexOnboardingController(this);
        EnemyManager.OnKilledEnemyEvent += OnKilledEnemy;
        // Both popups must come into being for the start to succeed; if the first fails, the
        // second is not tried.
        return PopupManager.TryCreatePopup(
                new CodexMainPopup.PopupContext
                {
                    ShowEntry = ShowCodexDetailView,
                    ClaimAll = OnClickClaimAll,
                    ClaimBox = OnClickProgressRewardButton,
                    CanClaimAll = () => CanClaimAll,
                },
                out _mainPopup
            ) && PopupManager.TryCreatePopup(new CodexDetailPopup.PopupContext { Claim = OnClickEntryRewardButton }, out _detailPopup);
    }

    protected override void OnRelease()
    {
        EnemyManager.OnKilledEnemyEvent -= OnKilledEnemy;
        _onboarding.Release();
        _showTicket?.Cancel();
        // Needed here too, because the manager can be released while the book is open and
        // OnHideCodexView has not run.
        InteractionHelper.Unregister(IsCodexClosed);
        PopupManager.DestroyPopup(ref _detailPopup);
        PopupManager.DestroyPopup(ref _mainPopup);
        IngameButtonManager.RemoveButtonContext(EIngameButtonType.Codex);
        _codexButtonView.Alive()?.Release();
    }

    private void OnPostProcessing()
    {
        // The button comes first: the onboarding tries to start straight away and asks whether
        // this button is shown.
        InitCodexButton();
        // The walk is skipped only for a save from before the onboarding version whose player has
        // already opened the book.
        _onboarding.PostProcessing(_saveData.NeedsOnboardingMigration && _saveData.IsOnboardingDone);
    }

    private void InitCodexButton()
    {
        // A second call keeps the living button instead of adding another.
        if (_codexButtonView.Exists())
            return;
        if (!Assets.Load<CodexButtonView>(BUTTON_PATH).Exists(out var template))
        {
            Logger.Error(nameof(InitCodexButton), $"CodexButtonView 로드 실패. 경로={BUTTON_PATH}");
            return;
        }
        var button = _codexButtonView = Templates.Copy(template);
        button.Init(new CodexButtonView.IngameButtonContext(ScheduleShowCodexView, () => HasNews));
        IngameButtonManager.AddButtonContext(
            EIngameButtonType.Codex,
            onSetActiveButton: null,
            button.SetAlpha,
            () => button.RectTransformSelf,
            s_cinematicStartScale,
            button
        );
        button.Refresh();
    }

    private void OnKilledEnemy(EEnemyType enemyType)
    {
        // A kill can only add news, so a dot that is already lit needs no refresh, and only the
        // beaten enemy's entry is checked.
        if (_codexButtonView is { IsDestroyed: false, IsReddotActive: false } button && Find((int)enemyType) is { HasNews: true })
            button.Refresh();
        // Asked at each kill, since a kill is what can make the onboarding's target claimable.
        _onboarding.TryStart();
    }

    // ---- the book

    private void ScheduleShowCodexView()
    {
        // Pressing several times leaves one request waiting, not several.
        _showTicket?.Cancel();
        if (CodexOnboardingController.IsPlaying) // it holds the turn that we would wait for
        {
            OnShowCodexView();
            return;
        }
        _showTicket = GlobalScheduler.Schedule(OnShowCodexView, static () => true, ESchedulePriority.Low);
    }

    private void OnShowCodexView()
    {
        // Leaves when there is no popup as well as when it is already showing.
        if (_mainPopup is not { IsShowing: false })
            return;
        InteractionHelper.Register(IsCodexClosed);
        (_mainPopup.Data.Entries, _mainPopup.Data.Progress) = (_entries, _progress);
        _mainPopup.Show(onHide: OnHideCodexView);
    }

    /// <summary>Whoever was seen in the book is not new any more.</summary>
    private void OnHideCodexView()
    {
        InteractionHelper.Unregister(IsCodexClosed);
        // Enemies still locked stay new, so that they can report themselves once they are first
        // beaten. The filter runs while the flags change, but the list itself is not altered.
        foreach (var entry in _entries.Where(static entry => entry.IsNew && entry.IsUnlocked))
        {
            entry.IsNew = false;
            _saveData.SetEntryNew(entry.UnitID, false);
        }
        _saveData.IsOnboardingDone = true;
        _saveData.Save();
        _codexButtonView.Alive()?.Refresh();
    }

    private void ShowCodexDetailView(CodexEntry entry)
    {
        // The book's page takes one entry at a time; a second card pressed while it shows is
        // ignored.
        if (_detailPopup is not { IsShowing: false })
            return;
        _detailPopup.Data.Entry = entry;
        // A claim made on the page changes cards, chest and the claim-all state, so the book is
        // redrawn when the page closes.
        _detailPopup.Show(onHide: () => _mainPopup!.RefreshView(isNextChest: false));
    }

    /// <summary>Hatchers and chests wait.</summary>
    private static bool IsCodexClosed() => !IsShowing;

    // ---- presents

    private void OnClickEntryRewardButton(CodexEntry entry)
    {
        if (!entry.CanClaimReward)
            return;
        // The reward has to be read before TakeStep; afterwards entry.Reward belongs to the next
        // step.
        List<RewardInfo> rewards = [entry.Reward];
        TakeStep(entry);
        Pay(rewards, ((EEnemyType)entry.UnitID).ToString());
    }

    private void OnClickClaimAll()
    {
        var rewards = new List<RewardInfo>();
        foreach (var entry in _entries)
        {
            // One entry can pay several steps. With goals 10, 20, 30 and 35 kills: 35 >= 10 pays,
            // 25 >= 20 pays, 5 < 30 stops, which makes two rewards at step 2.
            while (entry.CanClaimReward)
            {
                rewards.Add(entry.Reward);
                TakeStep(entry);
            }
        }
        Pay(rewards, DETAIL_CLAIM_ALL);
        RewardResultView.ShowAsGrouped(rewards, () => _mainPopup!.RefreshView(isNextChest: false));
    }

    private void OnClickProgressRewardButton()
    {
        if (!_progress.CanClaimReward)
            return;
        // RewardInfos is evaluated lazily against CurStep. Copying it into a list now keeps this
        // chest's presents; read after the next line, it would give those of the next chest.
        List<RewardInfo> rewards = [.. _progress.RewardInfos];
        // The running value and the saved one move together, or the chest would stand elsewhere
        // after a restart.
        _saveData.CurProgressStep = _progress.CurStep = StaticsCodexProgress.GetNextProgressStep(_progress.CurStep);
        Pay(rewards, DETAIL_BOX);
        RewardResultView.Show(rewards, () => _mainPopup!.RefreshView(isNextChest: true));
    }

    private void TakeStep(CodexEntry entry)
    {
        // The entry caps the step itself, so the save takes the value it arrived at. This only
        // changes memory; Pay asks for the write.
        entry.IncreaseStep();
        _saveData.SetEntryStep(entry.UnitID, entry.CurStep);
    }

    /// <summary>What was taken is written with what it pays.</summary>
    private void Pay(List<RewardInfo> rewards, string detail)
    {
        _saveData.ReserveSave();
        RewardManager.Receive(
            rewards,
            EARN_LOCATION,
            detail,
            showAllyPopup: true,
            toldDetail: detail == DETAIL_BOX ? DETAIL_BOX : DETAIL_CARD
        );
    }
}
