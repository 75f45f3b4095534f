/*
 * Keeps the list of running passes and ties each one to a tab of the page and to one of two
 * buttons with a red dot and a guide hand. OnPreInit registers the three permanent passes, makes
 * the buttons and then listens for finished quests; passes of events come and go through
 * RegisterPass and UnregisterPass. When a pass raises Changed or a quest ends, Refresh reads the
 * whole list again and sets both buttons. Buttons, tabs and ShowPass all open a page through
 * OnShowPass, so the damage guard is taken and given back in one place.
 */
using System.Numerics;

namespace Tallgrove.LiveOps;

/// <summary>
/// All passes that the player has: three for good, behind one button, and those of events, behind another. Each is a tab of
/// the page.
/// </summary>
public sealed class PassManager : ManagerBase<PassManager>
{
    private const string PERMANENT_PASS_BTN_VIEW_PREFAB_PATH = "MetaFeature/BattlePass/PermanentPassBtnView";
    private const string LIMITED_PASS_BTN_VIEW_PREFAB_PATH = "MetaFeature/BattlePass/LimitedPassBtnView";

    private readonly List<PassBase> _passes = [];
    private PermanentPassBtnView? _permanentPassBtnView;
    private LimitedPassBtnView? _limitedPassBtnView;

    /// <summary>For events, while they run. One of each type.</summary>
    public static void RegisterPass(PassBase? pass)
    {
        // Without an inited manager the call is dropped and not queued, so a pass that comes too
        // early gets no tab.
        if (IsInited && pass is not null)
            Instance!.OnRegisterPass(pass);
    }

    /// <summary>Its page closes. The event itself releases it.</summary>
    public static void UnregisterPass(PassBase? pass)
    {
        if (IsInited && pass is not null)
            Instance!.OnUnregisterPass(pass);
    }

    /// <summary>
    /// Category and type must both match. Unlike ShowPass it also returns a locked pass, and it
    /// gives null when there is no manager.
    /// </summary>
    public static PassBase? GetPass(EPassCategory category, EPassType type)
    {
        if (Instance is { } manager)
            foreach (var pass in manager._passes)
                if (pass.PassCategory == category && pass.PassType == type)
                    return pass;
        return null;
    }

    /// <summary>Opens its page. A pass that the player cannot see yet opens nothing.</summary>
    public static void ShowPass(EPassType type) =>
        Instance?.OnShowPass(Instance._passes.Find(pass => pass.PassType == type && pass.IsUnlocked), skipAnimation: false, null);

    /// <summary>
    /// A type without an arm here becomes Unknown, and OnRegisterPass then refuses the pass. A new
    /// EPassType needs its arm before it can be registered.
    /// </summary>
    internal static ETabContentType GetTabContentTypeFromPassType(EPassType type) =>
        type switch
        {
            EPassType.Battle => ETabContentType.Pass_Battle,
            EPassType.Evolution => ETabContentType.Pass_Evolution,
            EPassType.Amber => ETabContentType.Pass_Amber,
            EPassType.Awakening => ETabContentType.LimitedPass_Awakening,
            EPassType.Egg => ETabContentType.LimitedPass_Egg,
            EPassType.Easter => ETabContentType.LimitedPass_Easter,
            EPassType.Meteor => ETabContentType.LimitedPass_Meteor,
            EPassType.Halloween => ETabContentType.LimitedPass_Halloween,
            EPassType.Christmas => ETabContentType.LimitedPass_Christmas,
            _ => ETabContentType.Unknown,
        };

    // ---- beginning and end

    protected override bool OnPreInit()
    {
        // The order counts: OnClickPassButton opens the first pass of a category, so the permanent
        // button leads to BattlePass.
        foreach (var pass in (PassBase[])[new BattlePass(), new EvolutionPass(), new AmberPass()])
            OnRegisterPass(pass);
        InitPassButtons();
        EventCollector.RegistListener(EGlobalEventType.CompleteQuest, OnCompleteQuest);
        // The refreshes during registration found no buttons yet, so this one gives them their
        // first state.
        Refresh();
        return true;
    }

    protected override void OnRelease()
    {
        EventCollector.UnregistListener(EGlobalEventType.CompleteQuest, OnCompleteQuest);
        IngameButtonManager.RemoveButtonContext(EIngameButtonType.PermanentPass);
        TabViewManager.UnregisterTabViewCinematic(EIngameButtonType.PermanentPass);
        // Loops over a copy, because OnUnregisterPass takes the pass out of _passes while the loop
        // runs.
        foreach (var pass in _passes.ToArray())
        {
            OnUnregisterPass(pass);
            // Comes after the page is closed and the tab is gone. Passes of events that are still
            // in the list are released here too.
            pass.Release();
        }
        // The buttons go last, since each OnUnregisterPass above still refreshes them.
        _permanentPassBtnView.Alive()?.Release();
        _limitedPassBtnView.Alive()?.Release();
    }

    private void OnRegisterPass(PassBase pass)
    {
        var tab = GetTabContentTypeFromPassType(pass.PassType);
        // Checked before Init, so a refused pass is neither inited nor listened to.
        if (tab == ETabContentType.Unknown || _passes.Exists(known => known.PassType == pass.PassType))
            return;
        pass.Init();
        pass.Changed += Refresh;
        _passes.Add(pass);
        // The tab gets functions instead of values, so lock, red dot and hand are worked out
        // whenever it asks. Only a LaterPass can show its hand on the tab; that of BattlePass
        // shows on the button alone.
        TabViewManager.RegisterTabContext(
            tab,
            onDone => OnShowPass(pass, skipAnimation: true, onDone),
            pass.HidePassPopupPopup,
            () => pass.IsUnlocked,
            () => pass.HasRedDot,
            () => pass is LaterPass { IsGuideHandActived: true }
        );
        Refresh();
    }

    private void OnUnregisterPass(PassBase pass)
    {
        // A pass that was refused or has already left stops here. Otherwise it would take away the
        // tab of the registered pass of the same type.
        if (!_passes.Remove(pass))
            return;
        pass.Changed -= Refresh;
        pass.HidePassPopupPopup();
        TabViewManager.UnregisterTabContext(GetTabContentTypeFromPassType(pass.PassType));
        Refresh();
    }

    // ---- the pages

    /// <summary>Nobody bites the player while one is open.</summary>
    private void OnShowPass(PassBase? pass, bool skipAnimation, Action? onDone)
    {
        // onDone runs even when nothing opens, so that a caller who waits for it is not left
        // hanging.
        if (pass is null or { IsViewShowing: true })
        {
            onDone?.Invoke();
            return;
        }
        // Taken before the page opens and expired only in the last callback below. That callback
        // has to run when the page closes, or the player stays beyond harm.
        var safety = CharacterBase.DisableDamage();
        pass.ShowPassPopupView(
            skipAnimation,
            onDone,
            () =>
            {
                safety.Expire();
                // LaterPass sets HasSeenPass without raising Changed, so the hand on the button is
                // brought up to date here.
                Refresh();
            }
        );
    }

    private void OnClickPassButton(EPassCategory category)
    {
        // Takes the first pass of the category without asking IsUnlocked. If there is none,
        // OnShowPass gets null and opens nothing.
        if (!EggHatcherManager.CheckOpeningEgg())
            OnShowPass(_passes.Find(pass => pass.PassCategory == category), skipAnimation: false, null);
    }

    // ---- the buttons

    private void InitPassButtons()
    {
        // Only the permanent button is handed to IngameButtonManager and the cinematic; Refresh
        // itself switches the limited one on and off. If a prefab is missing the field stays null,
        // and Refresh passes over it.
        if (MakeButton<PermanentPassBtnView>(PERMANENT_PASS_BTN_VIEW_PREFAB_PATH, EPassCategory.Permanent).Exists(out var button))
        {
            _permanentPassBtnView = button;
            IngameButtonManager.AddButtonContext(
                EIngameButtonType.PermanentPass,
                button.Object.SetActive,
                button.SetAlpha,
                () => button.RectTransformSelf,
                Vector3.One,
                button
            );
            TabViewManager.RegisterTabViewCinematic(
                EIngameButtonType.PermanentPass,
                button.RectTransformSelf,
                () => button.Exists() && button.IsActive,
                () => button.SetActiveGuideHand(false)
            );
        }
        _limitedPassBtnView = MakeButton<LimitedPassBtnView>(LIMITED_PASS_BTN_VIEW_PREFAB_PATH, EPassCategory.Limited);
    }

    private T? MakeButton<T>(string path, EPassCategory category)
        where T : PassBtnViewBase
    {
        if (!Assets.Load<T>(path).Exists(out var template))
        {
            Logger.Error(nameof(MakeButton), $"프리팹을 로드할 수 없습니다. path={path}");
            return null;
        }
        var button = Templates.Copy(template);
        button.Init(new PassBtnViewBase.IngameButtonContext(() => OnClickPassButton(category)));
        return button;
    }

    /// <summary>
    /// IsUnlocked of a LaterPass is worked out from finished quests, so a quest can change the
    /// buttons without any pass raising Changed. It is a named method so that OnRelease can
    /// unregister the same handler.
    /// </summary>
    private void OnCompleteQuest(IEventInfo info) => Refresh();

    private void Refresh()
    {
        Refresh(_permanentPassBtnView, EPassCategory.Permanent);
        Refresh(_limitedPassBtnView, EPassCategory.Limited);
        // The limited button is seen only while at least one limited pass is registered.
        _limitedPassBtnView.Alive()?.Object.SetActive(_passes.Exists(static pass => pass.PassCategory == EPassCategory.Limited));
    }

    private void Refresh(PassBtnViewBase? button, EPassCategory category)
    {
        if (!button.Exists())
            return;
        // A locked pass does not count: if only a locked EvolutionPass has a red dot, the button
        // shows none.
        button.SetActiveRedDot(_passes.Exists(pass => pass.PassCategory == category && pass.IsUnlocked && pass.HasRedDot));
        button.SetActiveGuideHand(_passes.Exists(pass => pass.PassCategory == category && pass.IsUnlocked && pass.IsGuideHandActived));
    }

    // ---- for developers

    /// <summary>As if the player had come that far.</summary>
    internal static void DEV_UnlockPass(EPassType type)
    {
        // Only a locked LaterPass gets the quest counted; any other type goes straight on. With an
        // UnlockQuestID of 0 the pass stays locked, and ShowPass below opens nothing.
        if (GetPass(EPassCategory.Permanent, type) is LaterPass { IsUnlocked: false } pass)
            EventCollector.AddEventCount(EGlobalEventType.CompleteQuest, eventParam: pass.UnlockQuestID);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.PermanentPass);
        ShowPass(type);
    }
}
