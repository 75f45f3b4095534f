/*
 * Shows the golden egg in one of a chapter's nests and lets the player ask for it by standing
 * there. RVEggNestController gathers the nests in Init; in UpdateCon it first lets RVEggManager
 * spawn an egg if one is due, then RefreshNests makes the nests match what the manager says.
 * RVEggNest builds the egg, fills its gauge while the player is near, and calls back to open the
 * popup. The nests only display: whether an egg lies there is decided by the manager's segment.
 */
namespace Tallgrove.Eggs;

public sealed class RVEggProgressView : StandingGauge;

/// <summary>A decorated nest. It is only there while a golden egg lies in it.</summary>
public sealed class RVEggNest : BehaviourBase
{
    /// <summary>
    /// Looked for in the name of the egg type, whatever its case, to choose the special decoration.
    /// </summary>
    private const string EVENT_CONDITION_WORD = "easter";
    private const float DEACTIVATE_WAIT_TIME = 1;

    private static readonly int ANIM_ACTIVATE = Animator.Hash("activate");

    [Set]
    private Animator? _anim = null;

    [Set]
    private SceneObject? _eggPivotTF = null;

    [Set]
    private SceneObject? _decoDefault = null;

    [Set]
    private SceneObject? _decoSpecial = null;

    [Set]
    private int _conditionLevel = 0;

    [Set]
    private TriggerReceiver? _triggerReceiver = null;

    [Set]
    private RVEggProgressView? _progressView = null;

    private Egg? _spawnedEgg;
    private Action? _onInteracted;
    /// <summary>
    /// Below 0 the nest is not leaving; otherwise the seconds until it is hidden.
    /// </summary>
    private float _leavesIn = -1;
    /// <summary>
    /// Set once the gauge has been full, and cleared when the player leaves or the nest empties.
    /// Without it the popup would come again and again for a player who stays.
    /// </summary>
    private bool _isInteracted;

    /// <summary>From this level on an egg may lie here.</summary>
    public int ConditionLevel => _conditionLevel;
    public bool HasSpawnedEgg => _spawnedEgg.Exists();

    /// <summary>
    /// False while the nest is leaving, even for the same egg, so that RefreshNests sets it up anew
    /// instead of trusting a nest about to vanish.
    /// </summary>
    public bool CheckSpawnedEgg(int eggID) => _spawnedEgg.Alive()?.ID == eggID && _leavesIn < 0;

    public void Init(Action onInteracted)
    {
        _onInteracted = onInteracted;
        if (_triggerReceiver.Exists())
            _triggerReceiver.OnPlayerLeft += StopInteracting;
        _progressView.Alive()?.ClearView();
        Object.SetActive(false);
    }

    public void Release()
    {
        if (_triggerReceiver.Exists())
            _triggerReceiver.OnPlayerLeft -= StopInteracting;
        // At once, because the delayed way needs further updates to finish.
        Deactivate(immediately: true);
        _onInteracted = null;
    }

    public void Activate(GachaEggDef eggDef)
    {
        // Has to come before the new egg is made, or it would destroy that one. It also stops a
        // departure under way and switches the object off, so that switching it on below calls
        // OnEnable again.
        Deactivate(immediately: true);
        _spawnedEgg = EggGenerator.Generate(eggDef, _eggPivotTF.Alive() ?? Object);
        var isSpecial = eggDef.EggType.ToString().Contains(EVENT_CONDITION_WORD, StringComparison.OrdinalIgnoreCase);
        _decoSpecial.Alive()?.SetActive(isSpecial);
        _decoDefault.Alive()?.SetActive(!isSpecial);
        // Last, so that egg and decoration are in place when OnEnable starts the animation.
        Object.SetActive(true);
    }

    /// <param name="immediately">So it always goes while its land is hidden.</param>
    public void Deactivate(bool immediately)
    {
        // The countdown runs in OnUpdate, which can't be relied on while the object is hidden.
        immediately |= !Object.ActiveInHierarchy;
        // RefreshNests calls this each frame until the egg is gone. The test of _leavesIn keeps
        // those calls from starting the wait over, which would leave the nest there for good.
        if (!immediately && _leavesIn < 0 && HasSpawnedEgg)
        {
            _leavesIn = DEACTIVATE_WAIT_TIME;
            _anim.Alive()?.SetTrigger(ANIM_ACTIVATE);
        }
        if (!immediately)
            return;
        _leavesIn = -1;
        _spawnedEgg.Alive()?.Object.Destroy();
        _spawnedEgg = null;
        StopInteracting();
        Object.SetActive(false);
    }

    /// <summary>An egg has come, or its land was hidden: then the animator begins anew.</summary>
    protected override void OnEnable() => _anim.Alive()?.SetTrigger(ANIM_ACTIVATE);

    protected override void OnUpdate()
    {
        if (_leavesIn >= 0 && (_leavesIn -= Time.Delta) < 0)
            Deactivate(immediately: true);
        else if (
            !_isInteracted
            && _leavesIn < 0
            && HasSpawnedEgg
            && _progressView.Exists()
            && _triggerReceiver is { IsDestroyed: false, IsPlayerHere: true }
            && FieldAttention.CanServe
        )
            Fill(_progressView);
    }

    /// <summary>Once for each visit.</summary>
    private void Fill(RVEggProgressView view)
    {
        view.UpdateView(Time.Delta);
        if (!view.IsFull)
            return;
        // Emptied before the callback, so the next visit starts from nothing.
        view.ClearView();
        _isInteracted = true;
        Guard.TellAll(_onInteracted);
    }

    /// <summary>
    /// Runs when the player leaves, so a half-filled gauge is lost and the stay must be unbroken.
    /// </summary>
    private void StopInteracting()
    {
        _isInteracted = false;
        _progressView.Alive()?.ClearView();
    }
}

/// <summary>Where golden eggs may lie in a chapter.</summary>
public sealed class RVEggNestController : BehaviourBase
{
    private readonly List<RVEggNest> _nests = []; // by their place in the chapter: documents know them by it
    private RVEggNest? _spawnedNest;

    public void Init()
    {
        Object.GetAllInChildren(_nests, includeInactive: true);
        foreach (var nest in _nests)
            nest.Init(RVEggManager.ShowPopupView);
        RVEggManager.OnChangeInfoGroup += RefreshAtOnce;
        RefreshAtOnce();
    }

    public void Release()
    {
        // The event is static and would keep calling this controller after its release.
        RVEggManager.OnChangeInfoGroup -= RefreshAtOnce;
        RVEggManager.ClearIndicatorTarget();
        foreach (var nest in _nests)
            nest.Alive()?.Release();
        _nests.Clear();
        _spawnedNest = null;
    }

    /// <summary>Every frame.</summary>
    public void UpdateCon()
    {
        if (_nests.Count == 0)
            return;
        // Spawning comes before the refresh, so a new egg is seen in the same frame. An index of
        // -1 means that no nest is open at the player's level.
        if (RVEggManager.HasObtainableEgg() && RVEggManager.HasSpawnableEgg() && CalculateNextNestIndex() is >= 0 and var index)
            RVEggManager.TrySpawnEgg(index);
        RefreshNests(immediately: false);
    }

    private void RefreshAtOnce() => RefreshNests(immediately: true);

    /// <summary>
    /// Picks among the open nests in one pass, without listing them. If Dice.Range leaves out its
    /// upper end, the chances are equal: of three, the last replaces the choice with 1/3, and each
    /// earlier one is kept with 1/2 * 2/3 = 1/3.
    /// </summary>
    private int CalculateNextNestIndex()
    {
        var (level, found, chosen) = (UserManager.Level, 0, -1);
        for (var i = 0; i < _nests.Count; i++)
            if (_nests[i].Exists() && _nests[i].ConditionLevel <= level && Dice.Range(0, ++found) == 0)
                chosen = i;
        return chosen;
    }

    private void RefreshNests(bool immediately)
    {
        // Once the daily count is used up there is no info, so the nests empty although the
        // segment may still hold an egg.
        var info = RVEggManager.HasObtainableEgg() ? RVEggManager.AddGetInfo(Chapter.CurrentChapter) : null;
        var egg = info?.GetSpawnedEggData();
        // The index may come from a save, so it is checked against the nests that are here now.
        var wanted =
            egg is not null && info!.SpawnedPointIndex >= 0 && info.SpawnedPointIndex < _nests.Count
                ? _nests[info.SpawnedPointIndex].Alive()
                : null;
        // The usual case in most frames: the right egg already lies in the right nest, and
        // activating it again would rebuild it.
        if (wanted.Exists() && wanted.CheckSpawnedEgg(egg!.ID) && wanted == _spawnedNest)
            return;
        foreach (var nest in _nests)
            if (nest != wanted && nest is { IsDestroyed: false, HasSpawnedEgg: true })
                nest.Deactivate(immediately);
        if (wanted.Exists())
        {
            wanted.Activate(egg!);
            RVEggManager.SetIndicatorTarget(wanted.Object);
        }
        else if (_spawnedNest.Exists())
            RVEggManager.ClearIndicatorTarget();
        _spawnedNest = wanted;
    }
}
